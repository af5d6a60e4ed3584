/*
 * Builds the options page from the top down: Init adds the parts and PlaceNext gives each its
 * place. The order of the calls in Init is the order on the page, since _y only moves on. Each
 * check box is tied to its preference, so there is no step here that reads the boxes back.
 */
#include "tezzaro/OptionsTab.h"

#include "controls/CheckBox.h"
#include "controls/GroupBox.h"
#include "controls/TabControl.h"
#include "suite/KopEnglish.h"
#include "tezzaro/English.h"

#include <algorithm>

namespace Tezzaro {

using namespace Quenlow;
using Texts = English::Settings;

void OptionsTab::Init(Kopari::KopPreferences& suite, TzPreferences& options, Quenlow::TabControl& tabs) {
    TabView::Init(tabs);
    // With a single activity in the suite there is no box to switch it off, and the keypad group
    // moves up to the first place, at 18.
    if (!suite.HasOneActivity) {
        const Ref<CheckBox> enable = Make<CheckBox>(*this, Texts::EnableTezzaro());
        enable->SetPreference(*suite.Enabled("Tezzaro"));
        enable->SetRolloverHelp(Kopari::KopEnglish::HelpText::EnableTezzaro());
        PlaceNext(*enable);
    }
    AddGroup(Texts::Keypad(), Texts::ReverseOrder(), English::HelpText::ReverseOrder(), *options.ReverseKeypad());
    AddGroup(Texts::ChangeBack(), Texts::CalculateOwnChange(), English::HelpText::CalculateOwnChange(),
             *options.CalcOwnChangeBack());
}

void OptionsTab::AddGroup(const Words& title, const Words& caption, const Words& help, BoolPreference& setting) {
    const Ref<GroupBox> group = Make<GroupBox>(*this, title, 375, 0);
    const Ref<CheckBox> box = group->AddCheckBox(caption);
    box->SetPreference(setting);
    box->SetRolloverHelp(help);
    // Placed last, with its check box already in, because PlaceNext reads the group's height to
    // find where the next part goes.
    PlaceNext(*group);
}

void OptionsTab::PlaceNext(NativeSprite& part) {
    constexpr double X = 25;
    part.Place(X, _y);
    _y += part.Height() + DefaultFont()->Height();
}

int OptionsTab::PositionInList(const TextResource* item, const std::vector<Words>& list) {
    // Compares pointers, not letters: an equal text held by another resource is not found.
    const auto found = std::ranges::find(list, item, &Words::Get);
    return found == list.end() ? -1 : int(found - list.begin());
}

}
