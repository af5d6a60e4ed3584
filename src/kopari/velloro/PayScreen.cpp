#include "velloro/PayScreen.h"

#include "controls/MessageBox.h"
#include "resources/Sound.h"
#include "resources/SystemLanguage.h"
#include "suite/Amount.h"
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
}

void PayScreen::OnPay(int cents) {
    if (cents < Owed()) {
        const Ref<MessageBox> box =
            Make<MessageBox>(*Window(), SystemLanguage::User::Warning(), English::YouHaventPaidEnoughMoneyYet(),
                             CommandInfo::Create(), CommandInfo(), MessageBox::Wording::OkCancel);
        box->SetStartupSpeech(VlResources::Sounds::YouHaventPaidEnoughMoneyYet());
        return;
    }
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
    GetLastSoundInSpeechQueue()->SetFinishCommand(_changeNamed);
    PlaySpeech();
}

void PayScreen::ShowChange() {
    constexpr double NoteX = 972, CoinMiddle = 1092, NoteWidth = 240, StepUp = 16;
    constexpr int TopZ = 1000;
    // A till gives all kinds of change, also pieces that the student doesn't pay with.
    int left = _change;
    const Wallet change = Wallet::Break(left, AllPieces(Currency().Country), Breaking::Fewest);
    double y = 240;
    int z = TopZ;
    for (const Ref<MoneyStack>& stack : Stacks()) {
        stack->AdjustTo(stack->Count() + change.Count(stack->Kind()));
        stack->SetActive(false);
        for (const Ref<NativeSprite>& piece : stack->NewPieces()) {
            piece->SetScale(CounterScale);
            piece->Place(piece->Width() >= NoteWidth ? NoteX : CoinMiddle - piece->Width() * CounterScale / 2, y, z--);
            y -= StepUp;
        }
    }
}

void PayScreen::PeriodicAction() {
    if (_isFillingWallet && !IsMoneyMoving())
        Leave();
}

void PayScreen::Leave() {
    _isFillingWallet = false;
    _trip->SettleWith(CountMoney());
    QueueCommand(VlCommand::LoadPage(Page::Shop));
}

void PayScreen::OnExit() {
    QueueCommand(VlCommand::LoadPage(Page::Intro));
}

}
