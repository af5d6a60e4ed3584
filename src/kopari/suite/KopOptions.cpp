/*
 * Fills the suite's options page from the stored settings and writes it back on OK. OnOk stores
 * first and then judges the stored money: too few pieces are refused with a warning, a
 * single-activity program asks its one activity, and a suite switches off the activities that
 * can't work with the money. A change of country in between only renames one check box.
 */
#include "suite/KopOptions.h"

#include "controls/Alert.h"
#include "controls/CheckBox.h"
#include "controls/DropList.h"
#include "controls/GroupBox.h"
#include "controls/TabControl.h"
#include "resources/SpeechResource.h"
#include "resources/SystemLanguage.h"
#include "suite/KopEnglish.h"

#include <algorithm>

namespace Kopari {

using namespace Quenlow;

namespace {

using Words = KopEnglish::Settings;

constexpr double Top = 23;
constexpr int ListZ = 100;

/// The texts are those of Lumbrey, but they hold for each activity.
Ref<TextResource> TextAbout(const Activity& activity, const Ref<TextResource>& text) {
    // Swaps the name inside the text: for an activity titled Velloro, "Lumbrey will be disabled"
    // becomes "Velloro will be disabled".
    return text->ReplaceText(KopEnglish::Lumbrey()->Text(), activity.Title()->Text()->Text());
}

}

void KopOptions::Init(KopWindow& window, Quenlow::TabControl& tabs, const KopWindow::Activities& activities) {
    TabView::Init(tabs);
    _settings = window.Settings();
    _activities = activities;
    AddLists();
    AddCurrency();
    // Has to come last, since it reads _country and changes _dollarBill, which the two calls
    // before it create.
    UpdateCountry();
}

void KopOptions::AddLists() {
    constexpr double OpenHeight = 350;
    const std::vector<DropListItem> countries{Words::UnitedStates(), Words::Canada()};
    _country = Make<DropList>(*this, Words::CountryList(), countries, 250, OpenHeight);
    _country->SetRolloverHelp(KopEnglish::HelpText::ChooseCurrencyCountry());
    _country->Place(170, Top, ListZ);
    _country->SetSelection(_settings->UsCurrency() ? 0 : 1);

    std::vector<DropListItem> lengths;
    for (const int length : {5, 10, 20, 30, 40, 50})
        lengths.push_back(Make<TextResource>(QString::number(length)));
    _quizProblems = Make<DropList>(*this, Words::QuizProblemsList(), lengths, 150, OpenHeight);
    _quizProblems->SetRolloverHelp(KopEnglish::HelpText::QuizProblems());
    _quizProblems->Place(270, Top + _country->Height() + DefaultFont()->Height() / 2, ListZ);
    // A length that isn't in the list stays as it is until another one is chosen.
    _quizProblems->SetSelection(-1);
    // Shows the raw number, say 12, which the list doesn't offer; QuizProblems() would hide a
    // stored 0 behind the default.
    _quizProblems->SetSelectionText(QString::number(_settings->StoredQuizProblems()->Value()));
}

void KopOptions::AddCurrency() {
    using enum CurrencyType;
    _currency = Make<GroupBox>(*this, Words::Currency(), 300, 0);
    _currency->SetRolloverHelp(KopEnglish::HelpText::Currency());
    _currency->Place(500, Top);
    const std::pair<Ref<TextResource>, CurrencyType> pieces[] = {
        {Words::Bills20(), Twenty}, {Words::Bills10(), Ten},         {Words::Bills5(), Five},
        {Words::Bills1(), LoBill},  {Words::Coins100(), DollarCoin}, {Words::Coins25(), Quarter},
        {Words::Coins10(), Dime},   {Words::Coins5(), Nickel},       {Words::Coins1(), Penny}};
    for (const auto& [caption, type] : pieces) {
        const Ref<CheckBox> box = _currency->AddCheckBox(caption);
        box->SetPreference(*_settings->Money(type));
        // Kept because its caption depends on the country; the setting behind it is the same for
        // both.
        if (type == LoBill)
            _dollarBill = box;
    }
}

void KopOptions::UpdateCountry() {
    const bool unitedStates = _country->SelectionData() == Words::UnitedStates();
    _dollarBill->SetText(unitedStates ? Words::Bills1() : Words::Coins200());
}

bool KopOptions::HandleCommand(const CommandInfo& command) {
    if (command != _country->SelectionCommand())
        return false;
    UpdateCountry();
    return true;
}

void KopOptions::Warn(TextResource* text) {
    Make<Alert>(*Window(), SystemLanguage::Teacher::Warning(), text, CommandInfo::Create(), CommandInfo(),
                MessageBox::Wording::OkCancel);
}

void KopOptions::Store() {
    if (const Ref<Object> country = _country->SelectionData())
        _settings->SetCountry(country == Words::Canada() ? CountryType::Canada : CountryType::UnitedStates);
    bool isNumber = false;
    // Text that isn't a number leaves the stored length as it was.
    if (const int problems = _quizProblems->SelectionText().toInt(&isNumber); isNumber)
        _settings->StoredQuizProblems()->SetValue(problems);
    TabView::OnOk();
}

bool KopOptions::OnOk() {
    // Must come before the checks, which read the money from the settings and not from the
    // controls.
    Store();
    const StudentMoney money = _settings->Currency();
    if (money.Coins() + money.Bills() < KopPreferences::FewestPieces) {
        Warn(Words::AtLeast3Currency());
        return false;
    }
    if (!_settings->HasOneActivity)
        return SwitchOffWithout(money);
    // Takes the first activity directly, so a single-activity program must hand Init a list that
    // isn't empty.
    if (_activities.front()->IsPossibleWith(money))
        return true;
    Warn(TextAbout(*_activities.front(), Words::AtLeast3CoinsFunction()));
    return false;
}

bool KopOptions::SwitchOffWithout(const StudentMoney& money) {
    const auto isEnabled = [this](const Ref<Activity>& each) { return _settings->Enabled(each->Id())->Value(); };
    KopWindow::Activities switchedOff;
    for (const Ref<Activity>& activity : _activities)
        if (isEnabled(activity) && !activity->IsPossibleWith(money)) {
            _settings->Enabled(activity->Id())->SetValue(false);
            switchedOff.push_back(activity);
        }
    // Reads the settings again after the loop, so activities that were off before count as well.
    // An empty list passes, as there is none to keep.
    if (!_activities.empty() && std::ranges::none_of(_activities, isEnabled)) {
        Warn(Words::AtLeast1Program());
        return false;
    }
    // Names the activities one by one only when another is left; otherwise the single message
    // above stands for them.
    for (const Ref<Activity>& activity : switchedOff)
        Warn(TextAbout(*activity, Words::AtLeast3CoinsDisable()));
    return true;
}

}
