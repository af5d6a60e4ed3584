/*
 * Builds a dialog with nine numbered buttons in two columns and sorts them into nested scan
 * groups. A table gives the colour, column, number of buttons and group of each row; one pass over
 * it places and numbers the buttons and fills the groups. Buttons 1 and 6 go straight into the
 * dialog's own group, the others into three groups inside it.
 */
#include "host/ScanTest.h"

#include "controls/GelButton.h"
#include "host/ScanGroup.h"
#include "resources/Embedded.h"
#include "resources/TextResource.h"

namespace Quenlow {

void ScanTest::Init(Quenlow::Window& window) {
    ModalDialog::Init(window, Make<TextResource>("Scan Test"), 800, 600);
    constexpr double Top = 150, Gap = 15, BoxBorder = 6;
    constexpr int ButtonZ = 100;
    const Ref<ScanGroup> red = Make<ScanGroup>(*this, ScanGroupStyle::Individually);
    const Ref<ScanGroup> blue = Make<ScanGroup>(*this, ScanGroupStyle::Individually);
    const Ref<ScanGroup> green = Make<ScanGroup>(*this, ScanGroupStyle::ShowBox);
    green->HighlightInfo = Embedded::HighlightRRect26();
    green->BorderThickness = BoxBorder;

    const struct {
        GelColor color;
        double x;
        int buttons;
        Ref<ScanGroup> group;
    } rows[] = {{GelColor::Yellow, 250, 1, Scanning()},
                {GelColor::Red, 250, 2, red},
                {GelColor::Blue, 250, 2, blue},
                {GelColor::Yellow, 250, 1, Scanning()},
                {GelColor::Green, 500, 3, green}};
    int number = 0;
    Point place;
    for (const auto& row : rows) {
        // The place goes back to the top only when x changes: four rows share 250 and stack
        // buttons 1 to 6, then 500 starts a column with 7 to 9.
        if (row.x != place.X)
            place = {row.x, Top};
        for (int i = 0; i < row.buttons; ++i) {
            const Ref<TextResource> caption = Make<TextResource>(QString::number(++number));
            const Ref<Button> button = Make<GelButton>(*this, row.color, ButtonStyle::PillMini, caption);
            button->Place(place.X, place.Y, ButtonZ);
            place.Y += button->Height() + Gap;
            row.group->Add(button);
        }
        // The dialog's own group must not be added to itself.
        if (row.group != Scanning())
            Scanning()->Add(row.group);
    }
}

}
