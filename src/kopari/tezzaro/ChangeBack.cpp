/*
 * Handles the step of a sale in which the student gives change from the drawer. Commands sent when
 * a sound or slide ends lead from the printed tape to the open drawer; from there each click on a
 * pile runs Give, and Undo takes pieces back. The pieces lie in the screen's Money and their sum
 * in its AmountEntered, and both have to change together. Enter locks the drawer and ends the step
 * after the thanks.
 */
#include "tezzaro/ChangeBack.h"

#include "controls/Button.h"
#include "framework/Sprite.h"
#include "motion/Animation.h"
#include "motion/MoveTo.h"
#include "resources/Sound.h"
#include "suite/MoneyPile.h"
#include "suite/SpokenAmount.h"
#include "tezzaro/MoneyInfo.h"
#include "tezzaro/TzResources.h"

namespace Tezzaro {

using namespace Quenlow;
using Kopari::CurrencyType;
using Kopari::SpokenAmount;
using Kopari::TillType;
using Sounds = TzResources::Sounds;

namespace {

constexpr TimeSpan SlideTime = std::chrono::seconds(1);
/// On the counter, notes are drawn smaller than they are.
constexpr double SmallNote = 0.85;

}

void ChangeBack::Init(ChangeView& screen) {
    ChangeSubPage::Init(screen);
    SetActive(false);
    // Enter and Undo stay hidden until Give has put down a piece.
    ShowKeys(false);
    if (screen.IsQuiz()) {
        screen.SetTapePosition(TapePosition::Up);
        screen.ShowToCustomer(0, TillType::Tendered);
    }
    // A quiz skips the slide and the ringing and goes straight to OpenDrawer.
    screen.PlayFx(*Sounds::Fx::Receipt2(), screen.IsQuiz() ? _hasRung : _printed);
}

void ChangeBack::ShowKeys(bool show) {
    for (const Ref<Kopari::KopButton>& key : {Screen().EnterKey(), Screen().UndoKey()}) {
        key->SetVisible(show);
        key->SetActive(show);
    }
}

bool ChangeBack::HandleCommand(const CommandInfo& command) {
    const CurrencyType* type = command.Value<CurrencyType>();
    if (command == _printed)
        Screen().SlideTape(TapePosition::Up, _tapeIsUp);
    else if (command == _tapeIsUp)
        Ring();
    else if (command == _hasRung)
        OpenDrawer();
    else if (command == _isOpen) {
        // Give adds to this sum, so it has to start at zero.
        Screen().SetAmountEntered(0);
        Screen().Ask(*Sounds::GiveTheCustomerTheirChange(), true);
    } else if (type && command == _take)
        Give(*type);
    else if (command == _handedOver)
        Screen().OnChangeBackFinish();
    else
        return false;
    return true;
}

// --- The drawer ---

void ChangeBack::Ring() {
    Screen().ShowToCustomer(0, TillType::Tendered);
    Screen().PlayFx(*Sounds::Fx::Register(), _hasRung);
}

void ChangeBack::OpenDrawer() {
    if (Screen().Options()->CalcOwnChangeBack()->Value())
        Screen().ShowSubtraction();
    else
        Screen().ShowToCustomer(Screen().Sale().Change(), TillType::Change);
    Screen().SetDrawerVisible(true);
    for (const CurrencyType type : Kopari::AllCurrency)
        if (Screen().Currency().IsOn(type))
            AddToDrawer(type);
    // Who has given the last piece comes to Enter next.
    for (const Ref<Kopari::KopButton>& key : {Screen().UndoKey(), Screen().EnterKey()})
        Screen().AddToScanning(*key);
    Screen().PlayFx(*Sounds::Fx::CashDrawer(), _isOpen);
}

void ChangeBack::AddToDrawer(CurrencyType type) {
    // Notes reach under the register; nothing lies on the coins, nor on the frame that scanning draws around them.
    constexpr int NoteZ = 20, CoinZ = 60;
    ChangeView& screen = Screen();
    const MoneyInfo& info = MoneyInfo::Of(screen.Currency().Country, type);
    const Ref<Kopari::KopButton> pile = screen.MakeMoneyButton(*info.DrawerGraphics);
    pile->SetCommand(_take.SubCommand(type));
    pile->SetClickAfterDrag(true);
    pile->SetActive(false);
    pile->SetPushButton(true);
    pile->SetOnlyPush(true);
    pile->SetScanSpeakSounds(info.Graphics->ScanSpeech);
    // F1 is the penny and F9 the twenty. The keys go by type, so pieces that are switched off
    // don't move the others.
    pile->SetKeyCommand(KeyInfo::F(1 + int(type)));
    Point place = MoneyInfo::PlaceInDrawer(screen.Currency(), type);
    if (info.Graphics->IsCoin) {
        // A second coin on top makes it a pile.
        pile->SetSize({info.Graphics->Width, info.Graphics->Height * MoneyInfo::LyingCoin});
        // The coin is drawn flattened, so a round outline wouldn't fit it.
        pile->SetHighlightInfo(SpriteResource::GetHighlightResource(HighlightShape::RoundedRect26));
        pile->HighlightArea.reset();
        const Ref<Sprite> top = Make<Sprite>(screen, *info.Graphics);
        info.Graphics->ShowTellingSide(*pile);
        info.Graphics->ShowTellingSide(*top);
        top->SetSize(pile->Size());
        // Clicks have to go through to the pile, which holds the command.
        top->SetIgnoreMouse(true);
        // A width of 100 gives 3; a width of 40 would give 1 and is raised to 2.
        const double thickness = std::max(2, int(0.035 * pile->Width()));
        top->MoveWith(pile, 0, -thickness, 1);
        // Moves the lower coin down, so that the upper one gets the place in the drawer.
        place.Y += thickness;
    }
    pile->Place(place.X, place.Y, info.Graphics->IsCoin ? CoinZ : NoteZ);
    screen.AddToScanning(*pile);
    _drawer[type] = pile;
}

bool ChangeBack::OnKey(KeyInfo pressed) {
    for (const auto& [type, pile] : _drawer)
        if (pile->KeyCommand() == pressed && pile->WantsClicks()) {
            pile->Type();
            return true;
        }
    return false;
}

void ChangeBack::SetActive(bool active) {
    for (const auto& [type, pile] : _drawer)
        pile->SetActive(active);
    Screen().SetButtonsActive(active);
}

void ChangeBack::Purge() {
    for (const auto& [type, pile] : _drawer)
        pile->Purge();
    _drawer.clear();
}

// --- The change ---

void ChangeBack::Give(CurrencyType type) {
    ChangeView& screen = Screen();
    const Ref<Button> pile = _drawer[type];
    // Comes before the checks, so that the pile is up again even when no piece is given.
    pile->SetState(PushState::Up);
    const int given = screen.AmountEntered() + screen.Currency().Value(type);
    const int before = int(screen.Money().size());
    // With 9950 cents given, a quarter still fits, but a dollar would go past 9999 and is refused.
    if (before == MostPieces || given > SpokenAmount::MostCents)
        return;
    const Ref<Button> piece = screen.AddMoney(type);
    // Whoever only hears the names mustn't take it for money of the drawer.
    std::vector<Ref<SoundResource>> name = piece->ScanSpeakSounds();
    name.insert(name.begin(), Sounds::YouHaveSelected());
    piece->SetScanSpeakSounds(name);
    // The piece begins at the pile, so that SpreadOut lets it slide from there to its place.
    piece->SetLocation(pile->Location());
    if (screen.Currency().IsCoin(type))
        Make<ScaleAnimation>(*piece, ScaleType::ScaleY, SlideTime, 1, MoneyInfo::LyingCoin)->Begin();
    else
        piece->SetScale(SmallNote);
    SpreadOut();
    ShowKeys(true);
    screen.SetAmountEntered(given);
}

void ChangeBack::SpreadOut() {
    // Between the upper edge and the key Enter.
    constexpr Rect Counter{954, 13, 240, 460};
    constexpr int LowestZ = 1010;
    const std::vector<Ref<Button>>& money = Screen().Money();
    std::vector<Kopari::MoneyOnCounter> pieces;
    for (const Ref<Button>& piece : money) {
        // Relies on each piece in Money carrying its type as the value of its command; without one
        // this would dereference null.
        const CurrencyType type = *piece->Command().Value<CurrencyType>();
        const Kopari::MoneyResource& picture = *MoneyInfo::Of(Screen().Currency().Country, type).Graphics;
        // The scales have to match those of the pieces that Give puts down, or the places are
        // reckoned for the wrong size: a note 200 high counts as 170.
        pieces.emplace_back(picture, picture.IsCoin ? 1 : SmallNote);
    }
    const std::vector<Kopari::PlaceOnCounter> places = Kopari::SpreadMoney(pieces, Counter);
    for (size_t i = 0; i < money.size(); ++i) {
        // The order in depth changes at once, while places change by sliding; a piece that is
        // already in place gets no new movement.
        money[i]->SetZ(LowestZ + places[i].Z);
        if (money[i]->Location() != places[i].Corner)
            money[i]->MoveTo(places[i].Corner.X, places[i].Corner.Y, SlideTime);
    }
}

void ChangeBack::OnUndo() {
    const int cents = Screen().TakeMoney();
    // With nothing taken back, the sum and the keys stay as they are and no sound is played.
    if (cents == 0)
        return;
    SpreadOut();
    // Enter goes away with the last piece, so that an empty counter can't be confirmed by it.
    ShowKeys(!Screen().Money().empty());
    Screen().SetAmountEntered(Screen().AmountEntered() - cents);
    Screen().PlayFx(*Sounds::Fx::Eraser());
}

void ChangeBack::OnEnter() {
    // Comes first, so that the drawer takes no more clicks while the thanks are spoken.
    SetActive(false);
    Screen().OnChangeGiven();
    Screen().SetSpeaksAmounts(false);
    Screen().StopSpeech();
    // The command is tied to the end of the speech, so OnChangeBackFinish waits until the thanks
    // have been heard. Older speech is stopped before this is queued, so that it doesn't hold up
    // the thanks.
    Screen().QueueSpeech(*Sounds::ThankYou())->SetFinishCommand(_handedOver);
    Screen().PlaySpeech();
}

}
