#pragma once

#include "host/ICommandHandler.h"
#include "suite/KopView.h"
#include "velloro/Wallet.h"

namespace Quenlow {
class Sprite;
}

namespace Kopari {
class KopButton;
class SpokenDisplay;
}

namespace Velloro {

using Quenlow::CommandInfo;
using Quenlow::Ref;

class MoneyStack;

/// A till with an amount on its display. The student takes money out of the wallet, may put the last piece back, and
/// pays with what is in the hand.
class TillScreen : public Kopari::KopView, public Quenlow::ICommandHandler {
public:
    void Init(Quenlow::Window& owner);

    /// In cents.
    int Owed() const { return _owed; }

    bool HandleCommand(const CommandInfo& command) override;
    bool OnKey(Quenlow::KeyInfo key) override;
    void AskAgain() override;

protected:
    /// How large money on the counter is drawn: notes fit there on a narrow screen, too.
    static constexpr double CounterScale = 0.8;
    /// Where it lies.
    static constexpr Quenlow::Rect Counter{969, 152, 222, 400};

    /// Comes when the page is on the screen: begins with the first amount.
    virtual void OnStart() = 0;
    /// The student pays with so many cents.
    virtual void OnPay(int cents) = 0;
    virtual void OnExit() = 0;

    /// Asks for an amount, with this money in the wallet.
    void AskFor(int cents, const Wallet& money);
    /// Says what is owed.
    void SayOwed();
    /// Takes the money out of the student's hand. From now on nothing can be pressed but Exit.
    void TakeHand();

    /// In the order in which change is counted, from the largest.
    const std::vector<Ref<MoneyStack>>& Stacks() const { return _stacks; }
    /// What is in the wallet on the page.
    Wallet CountMoney() const;
    /// Lays out the wallet: coins in one column, notes in the other.
    void PositionMoney(bool animated);
    bool IsMoneyMoving() const;
    const Ref<Kopari::Amount>& Display() const { return _display; }

private:
    /// A piece of money in the hand, and the stack it came from.
    struct MoneyNode {
        Ref<MoneyStack> Stack;
        Ref<Quenlow::Sprite> Money;
    };

    void AddDisplays();
    void AddWallet();
    void AddButtons();
    void Take(Kopari::CurrencyType kind);
    void Undo();
    int HandTotal() const;
    void PositionHand();
    /// Shows what is in the hand, and the buttons that need something there.
    void ShowHand();
    void SayHand();

    int _owed = 0;
    bool _isPaying = false;
    Ref<Kopari::Amount> _display, _handAmount;
    Ref<Kopari::SpokenDisplay> _owedScreen, _handScreen;
    std::vector<Ref<MoneyStack>> _stacks;
    std::vector<MoneyNode> _hand;
    Ref<Kopari::KopButton> _btnUndo, _btnPay;

    const CommandInfo _take = CommandInfo::Create();
    const CommandInfo _undo = CommandInfo::Create();
    const CommandInfo _pay = CommandInfo::Create();
    const CommandInfo _askQuit = CommandInfo::Create();
    const CommandInfo _quit = CommandInfo::Create();
};

}
