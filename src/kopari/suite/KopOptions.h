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
    /// The activities are those that a student must be left with one of; none for a program that has no choice.
    void Init(KopWindow& window, Quenlow::TabControl& tabs, const KopWindow::Activities& activities);

    bool OnOk() override;
    bool HandleCommand(const CommandInfo& command) override;

private:
    void AddLists();
    void AddCurrency();
    /// The dollar bill of one country is the two-dollar coin of the other.
    void UpdateCountry();
    void Warn(Quenlow::TextResource* text);
    /// Answers the activities that a student can't have with so few coins.
    KopWindow::Activities SwitchOffWithoutCoins();

    Ref<KopPreferences> _settings;
    KopWindow::Activities _activities;
    Ref<Quenlow::DropList> _country, _quizProblems;
    Ref<Quenlow::GroupBox> _currency;
    Ref<Quenlow::CheckBox> _dollarBill;
};

}
