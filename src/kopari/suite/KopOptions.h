#pragma once

#include "controls/TabView.h"
#include "suite/KopWindow.h"

namespace Quenlow {
class CheckBox;
class DropList;
class GroupBox;
}

namespace Kopari {

/// The suite's page of the options: country, length of a quiz, and the pieces of money. It refuses what would leave a
/// student without money or without any activity.
class KopOptions : public Quenlow::TabView, public Quenlow::ICommandHandler {
public:
    /// The activities are those of which the student must keep one.
    void Init(KopWindow& window, Quenlow::TabControl& tabs, const KopWindow::Activities& activities);

    bool OnOk() override;
    bool HandleCommand(const CommandInfo& command) override;

private:
    void AddLists();
    void AddCurrency();
    /// The dollar bill of one country is the two-dollar coin of the other.
    void UpdateCountry();
    void Warn(Quenlow::TextResource* text);
    void Store();
    /// Switches off the activities for which the money isn't enough; false when nothing is left.
    bool SwitchOffWithout(const StudentMoney& money);

    Ref<KopPreferences> _settings;
    KopWindow::Activities _activities;
    Ref<Quenlow::DropList> _country, _quizProblems;
    Ref<Quenlow::GroupBox> _currency;
    Ref<Quenlow::CheckBox> _dollarBill;
};

}
