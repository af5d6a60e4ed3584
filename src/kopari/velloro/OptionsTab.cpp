/*
 * Builds the options page of the activity and saves the choice of stores when it is accepted. Most
 * boxes and buttons are tied to a preference as they are made. The boxes for the stores aren't,
 * because together they stand for one set of flags: AddStores ticks them from the open stores, and
 * OnOk collects them through ChosenStores and writes the set back.
 */
#include "velloro/OptionsTab.h"

#include "controls/Alert.h"
#include "controls/CheckBox.h"
#include "controls/GroupBox.h"
#include "controls/RadioButton.h"
#include "controls/TabControl.h"
#include "resources/SystemLanguage.h"
#include "suite/KopEnglish.h"
#include "velloro/English.h"

namespace Velloro {

using namespace Quenlow;
using Words = English::Settings;
using Help = English::HelpText;

namespace {

constexpr double Left = 25, Top = 18, GroupWidth = 300;

}

void OptionsTab::Init(Kopari::KopPreferences& suite, VlPreferences& options, Quenlow::TabControl& tabs) {
    TabView::Init(tabs);
    _options = &options;
    const double line = DefaultFont()->Height();
    double y = Top;
    // With a single activity there is nothing to switch on or off. The box is left out, y stays at
    // Top, and the groups begin there.
    if (!suite.HasOneActivity) {
        const Ref<CheckBox> enable = Make<CheckBox>(*this, Words::EnableVelloro());
        enable->SetPreference(*suite.Enabled("Velloro"));
        enable->SetRolloverHelp(Kopari::KopEnglish::HelpText::EnableVelloro());
        enable->Place(Left, Top);
        y += enable->Height() + line;
    }
    AddShopMode(y);
    // AddShopMode has to run first: it makes _shopMode, whose height decides where the group for
    // the quiz begins.
    AddQuizMode(y + _shopMode->Height() + line);
    // Gets the same y as the shop mode, as it stands in a second column: the first one ends at 25
    // + 300 = 325, and this one begins at 350.
    AddStores(y);
}

void OptionsTab::AddShopMode(double y) {
    _shopMode = Make<GroupBox>(*this, Words::ShopMode(), GroupWidth, 0);
    const Ref<CheckBox> listOnly = _shopMode->AddCheckBox(Words::ListOnly());
    listOnly->SetPreference(*_options->ListOnly());
    listOnly->SetRolloverHelp(Help::ListOnly());
    const std::pair<int, Ref<TextResource>> sizes[] = {
        {1, Words::Items1()}, {3, Words::Items3()}, {6, Words::Items6()}};
    for (const auto& [size, caption] : sizes) {
        const Ref<RadioButton> button = _shopMode->AddRadioButton(caption);
        // The three buttons share one preference, and each stands for its size as text, such as
        // "3".
        button->PreferenceSet(*_options->ShopMode(), QString::number(size));
        button->SetRolloverHelp(Help::ListItems());
    }
    _shopMode->Place(Left, y);
}

void OptionsTab::AddQuizMode(double y) {
    const Ref<GroupBox> quizMode = Make<GroupBox>(*this, Words::QuizMode(), GroupWidth, 0);
    const Ref<CheckBox> exact = quizMode->AddCheckBox(Words::ExactAmount());
    exact->SetPreference(*_options->QuizExactAmount());
    exact->SetRolloverHelp(Help::ExactAmount());
    const Ref<CheckBox> small = quizMode->AddCheckBox(Words::TwentyOrLess());
    small->SetPreference(*_options->Quiz20OrLess());
    small->SetRolloverHelp(Help::Quiz20OrLess());
    quizMode->Place(Left, y);
}

void OptionsTab::AddStores(double y) {
    const Ref<GroupBox> stores = Make<GroupBox>(*this, Words::Stores(), 350, 0);
    stores->SetRolloverHelp(Help::Stores());
    const Shops open = _options->OpenStores();
    for (const Ref<StoreInfo>& store : StoreInfo::List()) {
        const Ref<CheckBox> box = stores->AddCheckBox(store->Name());
        box->SetSelected(open.testFlag(store->Id));
        // Kept by store, so that ChosenStores can read the boxes later without relying on their
        // order.
        _stores[store->Id] = box;
    }
    stores->Place(350, y);
}

Shops OptionsTab::ChosenStores() const {
    Shops chosen;
    // Starts from an empty set. A box without a tick passes false, which leaves its flag out.
    for (const auto& [store, box] : _stores)
        chosen.setFlag(store, box->Selected());
    return chosen;
}

bool OptionsTab::OnOk() {
    const Shops stores = ChosenStores();
    // An empty set of flags counts as false. Returning here leaves the saved stores as they were
    // and doesn't reach the base class.
    if (!stores) {
        Make<Alert>(*Window(), SystemLanguage::Teacher::Warning(), Words::AtLeastOneStore(), CommandInfo::Create(),
                    CommandInfo(), MessageBox::Wording::OkCancel);
        return false;
    }
    _options->SetOpenStores(stores);
    return TabView::OnOk();
}

}
