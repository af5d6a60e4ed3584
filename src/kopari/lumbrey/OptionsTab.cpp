/*
 * Builds the options page from top to bottom and carries the choices of its two lists from the
 * preferences and back. Init fills the lists and then selects what is stored; OnOk writes the
 * selections back. The check boxes are bound to their preferences directly, so OnOk leaves them
 * out. HandleCommand keeps the help text below the lists in step with the vending list.
 */
#include "lumbrey/OptionsTab.h"

#include "controls/CheckBox.h"
#include "controls/GroupBox.h"
#include "controls/TabControl.h"
#include "framework/Text.h"
#include "lumbrey/Container.h"
#include "lumbrey/LuActivity.h"
#include "lumbrey/LuLanguage.h"
#include "lumbrey/LuPreferences.h"
#include "lumbrey/OptionDropList.h"
#include "suite/KopEnglish.h"

namespace Lumbrey {

using namespace Quenlow;
using Kopari::KopEnglish;
using Words = LuSystemLanguage::Options;

void OptionsTab::Init(Kopari::KopWindow& window, Quenlow::TabControl& tabs) {
    TabView::Init(tabs);
    _prefs = LuActivity::Preferences(window);
    const Ref<Kopari::KopPreferences>& suite = window.Settings();
    if (!suite->HasOneActivity) {
        const Ref<CheckBox> enable = Make<CheckBox>(*this, KopEnglish::Settings::EnableLumbrey());
        enable->SetPreference(*suite->Enabled("Lumbrey"));
        enable->SetRolloverHelp(KopEnglish::HelpText::EnableLumbrey());
        PlaceNext(*enable);
    }
    const Ref<CheckBox> simpleMode = Make<CheckBox>(*this, Words::SimpleMode());
    simpleMode->SetPreference(*_prefs->SimpleMode());
    simpleMode->SetRolloverHelp(Words::HelpText::SimpleMode());
    PlaceNext(*simpleMode);

    Texts containers;
    for (const Container& container : Container::Containers())
        containers.push_back(container.Text);
    _matchContainer = AddList(Words::Match(), Words::Container(), Words::HelpText::Container(), containers);
    _vendingActivity = AddList(Words::Vending(), Words::Activity(), Words::HelpText::Activity(),
                               {Words::Simple(), Words::Normal(), Words::Advanced()});
    _activityHelp = Make<Text>(*this, TextResource::Empty());
    _activityHelp->SetTextJustify(TextJustify::Left);
    PlaceNext(*_activityHelp);
    // Both lists are set last, when the help text that HandleCommand writes into exists. SetOption
    // also makes them report row numbers, which is what OnOk stores.
    _matchContainer->SetOption(_prefs->MatchContainer());
    _vendingActivity->SetOption(_prefs->VendingActivity());
}

void OptionsTab::PlaceNext(NativeSprite& part) {
    constexpr double X = 25, Spacing = 18;
    part.Place(X, _y, 100);
    // The height is read once: a part 30 high at 18 puts the next one at 66, and growing later
    // moves nothing.
    _y += part.Height() + Spacing;
}

Ref<OptionDropList> OptionsTab::AddList(const Ref<TextResource>& title, const Ref<TextResource>& caption,
                                        const Ref<TextResource>& help, const Texts& choices) {
    const Ref<GroupBox> box = Make<GroupBox>(*this, title, 400, 0);
    const Ref<OptionDropList> list = Make<OptionDropList>(*box, Make<TextResource>(caption->Text() + ':'), choices, 144,
                                                          5 * DropList::GetHeight(*box->Font()));
    list->SetRolloverHelp(help);
    PlaceNext(*box);
    return list;
}

bool OptionsTab::HandleCommand(const CommandInfo& command) {
    // Before Init has made the list no command can be its own, so the null test comes first.
    if (!_vendingActivity || command != _vendingActivity->SelectionCommand())
        return false;
    const Ref<TextResource> help[] = {Words::AboutSimple(), Words::AboutNormal(), Words::AboutAdvanced()};
    // The clamp keeps the index inside the three texts: -1 reads the first, 3 the last.
    _activityHelp->SetValue(help[std::clamp(_vendingActivity->Selection(), 0, 2)]);
    return true;
}

bool OptionsTab::OnOk() {
    _prefs->SetMatchContainer(int(_matchContainer->LongValue()));
    _prefs->SetVendingActivity(int(_vendingActivity->LongValue()));
    return TabView::OnOk();
}

}
