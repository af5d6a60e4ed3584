#pragma once

#include "lumbrey/MoneyView.h"
#include "lumbrey/VendingGenerator.h"

namespace Lumbrey {

class NextButton;
class VendingMachine;

/// The student buys something from a vending machine: the coins in the slot must add up to the exact price.
class VendingView : public MoneyView {
public:
    void Init(Kopari::KopWindow& window);

    bool HandleCommand(const CommandInfo& command) override;

    // For the machine.
    using MoneyView::DragManager;
    using MoneyView::ScanCurrency;
    using MoneyView::SetScanCurrency;

protected:
    Ref<Quenlow::SpeechResource> IntroSpeech() const override;
    Ref<ProblemGenerator> GetProblemGenerator(const LuCoinSet& coins) override;
    bool SetProblem(const std::vector<int>& values, const std::vector<int>& differentCoins) override;
    void PlaceCoins(const std::vector<int>& values, bool link) override;
    bool IsOnItsWay(const LuCoin& coin) const override;
    /// What lies on the table, from the largest coin on: "$1, (2) 25¢".
    QString GetDisplayList() const;

private:
    bool HandleMachine(const CommandInfo& command);
    void Send(LuCoin& coin);
    void OnInserted(LuCoin& coin);
    /// Back on the table at once, where it can be used again.
    void Replace(LuCoin& coin);
    /// How many coins the rest of the price takes; nothing when they can't pay it exactly.
    std::optional<int> CoinsForRest() const;
    /// The student can begin the payment again, twice; then only the next problem is left.
    void OnWrongPayment();
    void ResetPayment();
    /// The first payment is the answer.
    void NotePayment();
    void FreezeBoard();

    VendingActivity _activity = VendingActivity::Normal;
    Ref<VendingGenerator> _generator;
    Ref<VendingMachine> _machine;
    Ref<NextButton> _next;
    Ref<Quenlow::Button> _reset;
    /// The coins that have been used up in this payment.
    std::vector<Ref<LuCoin>> _used;
    /// The rest can't be paid any more.
    bool _failed = false;
    int _problemCount = 0;
};

}
