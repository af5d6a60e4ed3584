#include "tezzaro/OptionsTab.h"

#include "controls/CheckBox.h"
#include "controls/GroupBox.h"
#include "controls/TabControl.h"
#include "suite/KopEnglish.h"
#include "tezzaro/English.h"

namespace Tezzaro {

using namespace Quenlow;
using Texts = English::Settings;

void OptionsTab::Init(Kopari::KopPreferences& suite, TzPreferences& options, Quenlow::TabControl& tabs) {
    TabView::Init(tabs);
    _suite = &suite;
    _enable = Make<CheckBox>(*this, Texts::EnableTezzaro());
    _enable->SetPreference(*suite.Enabled("Tezzaro"));
    _enable->SetRolloverHelp(Kopari::KopEnglish::HelpText::EnableTezzaro());
    PlaceNext(*_enable);
    _keypad =
        AddGroup(Texts::Keypad(), Texts::ReverseOrder(), English::HelpText::ReverseOrder(), *options.ReverseKeypad());
    _changeBack = AddGroup(Texts::ChangeBack(), Texts::CalculateOwnChange(), English::HelpText::CalculateOwnChange(),
                           *options.CalcOwnChangeBack());
}

Ref<GroupBox> OptionsTab::AddGroup(const Words& title, const Words& caption, const Words& help,
                                   BoolPreference& setting) {
    const Ref<GroupBox> group = Make<GroupBox>(*this, title, 375, 0);
    const Ref<CheckBox> box = group->AddCheckBox(caption);
    box->SetPreference(setting);
    box->SetRolloverHelp(help);
    PlaceNext(*group);
    return group;
}

void OptionsTab::PlaceNext(NativeSprite& part) {
    constexpr double X = 25;
    part.Place(X, _y);
    _y += part.Height() + DefaultFont()->Height();
}

bool OptionsTab::OnOk() {
    _enable->PreferenceUpdate();
    _keypad->PreferenceUpdate();
    _changeBack->PreferenceUpdate();
    _suite->Save(true);
    return true;
}

}
