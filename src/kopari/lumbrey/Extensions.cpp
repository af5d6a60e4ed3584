/*
 * Helpers without any state of their own, which pages call to fit sprites, select rows, label
 * buttons and open packaged documents. The selecting and loading ones report through their result,
 * or through the log, when something isn't found.
 */
#include "lumbrey/Extensions.h"

#include "controls/Button.h"
#include "controls/DropList.h"
#include "controls/ScrollList.h"
#include "controls/ScrollListItem.h"
#include "files/Error.h"
#include "geometry/RectUtils.h"
#include "lumbrey/BaseView.h"
#include "resources/ResourceFile.h"
#include "resources/XmlResource.h"
#include "users/Preference.h"

namespace Lumbrey {

using namespace Quenlow;

// The smaller ratio wins, so that neither side sticks out: 200 by 100 in an area of 100 by 100
// gives min(0.5, 1) = 0.5.
double Extensions::GetScale(double width, double height, Quenlow::Size area) {
    return std::min(area.Width / width, area.Height / height);
}

void Extensions::Place(NativeSprite& sprite, const Rect& bounds, HorizontalAlignment across, VerticalAlignment down,
                       bool upScale, std::optional<double> scale) {
    const Quenlow::Size size = sprite.Size();
    const double fitting = GetScale(size.Width, size.Height, bounds.Size());
    // The part of the free room that lies before the sprite, and the point of the sprite that stays where it is.
    const double x = double(across) / 2, y = double(down) / 2;
    sprite.SetScaleCenter({size.Width * x, size.Height * y});
    // A scale that is passed in is taken as it is; then neither the fit nor upScale matters.
    sprite.SetScale(scale.value_or(upScale ? fitting : std::min(fitting, 1.0)));
    // Reckons with the unscaled size, which works because scaling leaves the scale centre in
    // place. A sprite 200 wide, centred in bounds 100 wide at 0, is put at -50; its centre lies at
    // 50, and at scale 0.5 it covers 0 to 100.
    sprite.SetLocation({bounds.X + (bounds.Width - size.Width) * x, bounds.Y + (bounds.Height - size.Height) * y});
}

bool Extensions::Select(ScrollList& list, const QString& text) {
    const Ref<ScrollListItem> row = list.FindItemByText(text);
    list.SetSelectedItem(row ? row : list.GetItem(0));
    return bool(row);
}

bool Extensions::Select(ScrollList& list, StringPreference& setting) {
    const bool found = Select(list, setting.Value());
    // The setting is only overwritten when its value wasn't found and a row is selected now;
    // without a selected row it keeps its old value.
    if (const Ref<ScrollListItem> first = list.SelectedItem(); first && !found)
        setting.SetValue(first->ToString());
    return found;
}

void Extensions::Select(DropList& list, const QString& value) {
    list.SetSelectionText(value);
}

void Extensions::SetCaption(Button& button, const Ref<FontDef>& font, const Ref<TextResource>& text,
                            TextResource* help) {
    button.SetButtonCaption(Make<ButtonCaption>(text, font, DefaultButtonColors, CaptionShadow::True));
    if (help)
        button.SetRolloverHelp(help);
}

Ref<XmlDocument> Extensions::GetXmlDocument(ResourceFile& file, const QString& folder, const QString& filename) {
    // Looks first, so that an XmlResource is only made for an entry that exists.
    if (file.VerifyResourceExists(folder, filename))
        return Make<XmlResource>(&file, folder, filename)->Document();
    Error::WriteLine(folder + '/' + filename + " doesn't exist in " + file.FullPathname());
    return nullptr;
}

}
