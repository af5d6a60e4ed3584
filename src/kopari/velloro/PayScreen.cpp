/*
 * Takes a payment from the amount owed to the change in the wallet. After OnPay, the steps wait
 * for speech and movement: the end of the thanks brings _thanked and with it GiveChange, the end
 * of the named amount brings _changeNamed and sends the money to the wallet, and PeriodicAction
 * leaves once nothing moves. _change carries the amount through these steps.
 */
#include "velloro/PayScreen.h"

#include "resources/Sound.h"
#include "suite/Amount.h"
#include "suite/MoneyPile.h"
#include "velloro/MoneyStack.h"
#include "velloro/Trip.h"
#include "velloro/VlCommand.h"
#include "velloro/VlResources.h"

namespace Velloro {

using namespace Quenlow;

void PayScreen::Init(Quenlow::Window& owner, Trip& trip) {
    _trip = &trip;
    TillScreen::Init(owner);
}

void PayScreen::OnStart() {
    AskFor(_trip->Owed(), _trip->Money());
    SayOwed();
}

void PayScreen::OnPay(int cents) {
    if (cents < Owed()) {
        Warn(English::YouHaventPaidEnoughMoneyYet(), {VlResources::Sounds::YouHaventPaidEnoughMoneyYet()});
        return;
    }
    // Paying 1000 for 735 leaves 265. An exact payment leaves 0, and GiveChange then goes straight
    // to Leave.
    _change = cents - Owed();
    TakeHand();
    StopSpeech();
    QueueSpeech(*VlResources::Sounds::ThankYou())->SetFinishCommand(_thanked);
    PlaySpeech();
}

bool PayScreen::HandleCommand(const CommandInfo& command) {
    if (command == _thanked) {
        GiveChange();
    } else if (command == _changeNamed) {
        PositionMoney(true);
        _isFillingWallet = true;
    } else {
        return TillScreen::HandleCommand(command);
    }
    return true;
}

void PayScreen::GiveChange() {
    if (_change == 0) {
        Leave();
        return;
    }
    Display()->SetAmount(_change, Kopari::TillType::Change);
    ShowChange();
    StopSpeech();
    QueueSpeech(*VlResources::Sounds::YourChangeIs());
    QueueSpeechAmount(_change);
    // Hangs on the last sound in the queue, so that the whole amount is heard before the money
    // moves.
    GetLastSoundInSpeechQueue()->SetFinishCommand(_changeNamed);
    PlaySpeech();
}

void PayScreen::ShowChange() {
    constexpr int LowestZ = 900;
    // A till gives all kinds of change, also pieces that the student doesn't pay with.
    int left = _change;
    const Wallet change = Wallet::Break(left, AllPieces(Currency().Country), Breaking::Fewest);
    std::vector<Ref<NativeSprite>> money;
    std::vector<Kopari::MoneyOnCounter> pieces;
    for (const Ref<MoneyStack>& stack : Stacks()) {
        stack->AdjustTo(stack->Count() + change.Count(stack->Kind()));
        // Has to follow AdjustTo, which makes a stack active when its first piece arrives.
        stack->SetActive(false);
        for (const Ref<NativeSprite>& piece : stack->NewPieces()) {
            piece->SetScale(CounterScale);
            money.push_back(piece);
            pieces.emplace_back(*stack->Picture(), CounterScale);
        }
    }
    // The places come in the order of the pieces, so money and pieces must be filled in step.
    const std::vector<Kopari::PlaceOnCounter> places = Kopari::SpreadMoney(pieces, Counter);
    for (size_t i = 0; i < money.size(); ++i)
        money[i]->Place(places[i].Corner.X, places[i].Corner.Y, LowestZ + places[i].Z);
}

void PayScreen::PeriodicAction() {
    if (_isFillingWallet && !IsMoneyMoving())
        Leave();
}

void PayScreen::Leave() {
    // Cleared first, so that the next PeriodicAction doesn't leave a second time.
    _isFillingWallet = false;
    // The stacks took in the change in ShowChange, so it is part of this count.
    _trip->SettleWith(CountMoney());
    QueueCommand(VlCommand::LoadPage(Page::Shop));
}

void PayScreen::OnExit() {
    QueueCommand(VlCommand::LoadPage(Page::Intro));
}

}
