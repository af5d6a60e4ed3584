/*
 * Lets the student pay from a wallet of stacks, one for each kind of money. AskFor opens a round
 * with an amount and the money there is, Take moves a piece from its stack to the hand, and Undo
 * returns the last one. Paying passes the total of the hand to OnPay; TakeHand then empties the
 * hand and sets _isPaying, which blocks Take and Undo until the next AskFor. After each change of
 * the hand, ShowHand brings the amount and the buttons up to date.
 */
#include "velloro/TillScreen.h"

#include "framework/Sprite.h"
#include "host/ScanGroup.h"
#include "motion/MoveTo.h"
#include "resources/Embedded.h"
#include "suite/Amount.h"
#include "suite/KopButton.h"
#include "suite/MoneyPile.h"
#include "suite/SpokenDisplay.h"
#include "velloro/MoneyStack.h"
#include "velloro/VlCommand.h"
#include "velloro/VlResources.h"

#include <algorithm>
#include <ranges>

namespace Velloro {

using namespace Quenlow;
using Kopari::AllCurrency;
using Kopari::Amount;
using Kopari::KopButton;
using Kopari::SpokenDisplay;
using Kopari::TillType;

namespace {

// Money in the hand lies over the displays but under the buttons, so a full counter can't hide
// Undo and Pay.
constexpr int DisplayZ = 100, HandZ = 1000, ButtonZ = 2000;

/// Stacks that stand above each other, with even gaps between them.
struct Column {
    int stacks = 0;
    double pictures = 0;
    double y = 0;

    // Shares the free height among the stacks and six gaps more, which also keeps an empty column
    // from dividing by zero. Two stacks of 88 leave 600, and 600 / 8 is 75. It changes with each
    // Add, so all stacks have to be added before it is used.
    double Gap() const {
        constexpr double Height = 776;
        return (Height - pictures) / (stacks + 6);
    }
    void Add(double height) {
        ++stacks;
        pictures += height;
    }
    /// The place of the next stack, from the lowest up.
    double Next(double height) { return y -= Gap() + height; }
};

/// The two-dollar coin lies with the notes, whose size it has.
bool LiesWithCoins(const Kopari::MoneyResource& picture) {
    // Values are in cents.
    return picture.IsCoin && picture.Value < 200;
}

}

// The buttons come last, because AddButtons puts the displays after the stacks in the scan group
// and calls ShowHand, which needs the displays and both buttons.
void TillScreen::Init(Quenlow::Window& owner) {
    KopView::Init(owner, *VlResources::Graphics::PayScreen());
    AddDisplays();
    AddWallet();
    AddButtons();
    SetMainFunction([this] { OnStart(); });
}

void TillScreen::AddDisplays() {
    _owedScreen = Make<SpokenDisplay>(*this, Quenlow::Size(178, 77));
    _owedScreen->SetName(VlResources::Sounds::YouOwe());
    _owedScreen->Place(784, 181, DisplayZ);
    _owedScreen->MouseDown.Add(this, [this](NativeElement&, Point, int) {
        // During payment the amount isn't said, just as in AskAgain.
        if (_isPaying)
            return;
        PulseSprite(*_display);
        SayOwed();
    });
    _display = _owedScreen->AddAmount(Colors::Black(), {16, 29});

    _handScreen = Make<SpokenDisplay>(*this, *VlResources::Graphics::AmtArrow());
    _handScreen->SetName(VlResources::Sounds::YouHaveSelected());
    _handScreen->Place(975, 25, DisplayZ);
    _handScreen->MouseDown.Add(this, [this](NativeElement&, Point, int) { SayHand(); });
    _handAmount = _handScreen->AddAmount(Colors::Black(), {20, 7});
}

void TillScreen::AddWallet() {
    // Every kind gets a stack, even one that the student has none of, as Take expects to find it.
    // The reversed order is turned round again in PositionMoney, so the first kind of AllCurrency
    // lies lowest in its column.
    for (const CurrencyType kind : AllCurrency | std::views::reverse) {
        const Ref<MoneyStack> stack = Make<MoneyStack>(*this, Currency().Country, kind);
        stack->SetCommand(_take.SubCommand(kind));
        Scanning()->Add(stack);
        _stacks.push_back(stack);
    }
}

void TillScreen::AddButtons() {
    using Names = VlResources::Sounds::Buttons;
    _btnUndo = Make<KopButton>(*this, VlResources::Buttons::Undo(), Names::Undo(), _undo, KeyInfo::F11());
    _btnUndo->Place(790, 577, ButtonZ);
    _btnPay = Make<KopButton>(*this, VlResources::Buttons::Pay(), Names::Pay(), _pay, KeyInfo::F12());
    _btnPay->Place(960, 577, ButtonZ);
    Scanning()->Add(_owedScreen.Get());
    Scanning()->Add(_handScreen.Get());
    Make<KopButton>(*this, Embedded::ExitButton(), Names::Exit(), _askQuit, KeyInfo::Escape())->Place(210, 50, ButtonZ);
    ShowHand();
}

bool TillScreen::HandleCommand(const CommandInfo& command) {
    if (const CurrencyType* kind = command.Value<CurrencyType>(); kind && command == _take)
        Take(*kind);
    else if (command == _undo)
        Undo();
    else if (command == _pay)
        OnPay(HandTotal());
    else if (command == _askQuit)
        AskToStop(_quit);
    else if (command == _quit)
        OnExit();
    else if (command == VlCommand::StopSpeech())
        StopSpeech();
    else
        return false;
    return true;
}

// Answers true when the key is used up here. The pay key is used up just while Undo is held down;
// otherwise it is left to the usual handling, while Undo is typed from here.
bool TillScreen::OnKey(KeyInfo key) {
    const bool isUndo = key == _btnUndo->KeyCommand();
    if (!isUndo && key != _btnPay->KeyCommand())
        return false;
    // A finger may press both keys: the first one counts.
    if ((isUndo ? _btnPay : _btnUndo)->State() == PushState::Down)
        return true;
    if (!isUndo || !_btnUndo->WantsClicks())
        return false;
    _btnUndo->Type();
    return true;
}

// --- The wallet ---

void TillScreen::AskFor(int cents, const Wallet& money) {
    _owed = cents;
    _isPaying = false;
    // TakeHand has switched scanning off, so it has to come back with the new round.
    Scanning()->SetWantsToScan(true);
    _display->SetAmount(cents, TillType::Total);
    for (const Ref<MoneyStack>& stack : _stacks) {
        stack->AdjustTo(money.Count(stack->Kind()));
        // An empty stack can't be pressed.
        stack->SetActive(stack->Count() > 0);
    }
    // A new round sets the stacks in place at once, without a slide.
    PositionMoney(false);
    NoteChange();
}

Wallet TillScreen::CountMoney() const {
    Wallet money;
    for (const Ref<MoneyStack>& stack : _stacks)
        money.Add(stack->Kind(), stack->Count());
    return money;
}

bool TillScreen::IsMoneyMoving() const {
    return std::ranges::any_of(_stacks, [](const Ref<MoneyStack>& stack) { return stack->IsMoving(); });
}

// Goes through the stacks twice: first to measure both columns, then to place them, since the gap
// depends on all the stacks in a column. Both passes leave out empty stacks, or the gaps would no
// longer fit.
void TillScreen::PositionMoney(bool animated) {
    constexpr double Bottom = 776, BesideNotes = 640, CoinsAlone = 412, BesideCoins = 220, NotesAlone = 340,
                     MiddleOfNote = 128;
    Column coins, notes;
    for (const Ref<MoneyStack>& stack : _stacks)
        if (stack->Count() > 0)
            (LiesWithCoins(*stack->Picture()) ? coins : notes).Add(stack->Height());
    for (Column* column : {&coins, &notes})
        column->y = Bottom - 1.5 * column->Gap();
    // A column that is alone moves toward the middle: coins from 640 to 412, notes from 220 to
    // 340.
    const double middleOfCoins = notes.stacks > 0 ? BesideNotes : CoinsAlone;
    const double edgeOfNotes = coins.stacks > 0 ? BesideCoins : NotesAlone;
    for (const Ref<MoneyStack>& stack : _stacks | std::views::reverse) {
        if (stack->Count() == 0)
            continue;
        const double radius = stack->Width() / 2, height = stack->Height();
        if (LiesWithCoins(*stack->Picture()))
            stack->SetPosition({middleOfCoins - radius, coins.Next(height)}, animated);
        else
            stack->SetPosition(
                {stack->Picture()->IsCoin ? edgeOfNotes + MiddleOfNote - radius : edgeOfNotes, notes.Next(height)},
                animated);
    }
}

// --- The hand ---

void TillScreen::Take(CurrencyType kind) {
    // The result is used without a test for the end, so the kind must be one for which AddWallet
    // made a stack.
    const auto stack = std::ranges::find(_stacks, kind, [](const Ref<MoneyStack>& s) { return s->Kind(); });
    if (_isPaying || (*stack)->Count() == 0)
        return;
    const Ref<Sprite> piece = (*stack)->Select();
    piece->ScaleTo(CounterScale, std::chrono::milliseconds(300));
    // The piece is kept with its stack: the stack gives its value to HandTotal and takes it back
    // in Undo. New pieces go to the end, where Undo looks for them.
    _hand.push_back({*stack, piece});
    PositionHand();
    ShowHand();
}

void TillScreen::Undo() {
    if (_isPaying || _hand.empty())
        return;
    // A copy, since the entry in _hand is gone after the next line.
    const MoneyNode last = _hand.back();
    _hand.pop_back();
    PlayFx(*VlResources::Sounds::Fx::Eraser());
    last.Money->Purge();
    last.Stack->PutBack();
    PositionHand();
    ShowHand();
}

// The pieces are removed and not put back on their stacks: this money is spent. HandTotal is 0
// afterwards, so the total has to be read before.
void TillScreen::TakeHand() {
    _isPaying = true;
    // Until there is money again, a switch would find nothing but the way out.
    Scanning()->SetWantsToScan(false);
    for (const Ref<MoneyStack>& stack : _stacks)
        stack->SetActive(false);
    if (!_hand.empty())
        PlayFx(*VlResources::Sounds::Fx::Eraser());
    for (const MoneyNode& piece : _hand)
        piece.Money->Purge();
    _hand.clear();
    ShowHand();
}

int TillScreen::HandTotal() const {
    int cents = 0;
    for (const MoneyNode& piece : _hand)
        cents += piece.Stack->Picture()->Value;
    return cents;
}

// Lays out the whole hand anew after each change, so pieces that were already there may move too.
// Each place belongs to the piece with the same index.
void TillScreen::PositionHand() {
    constexpr double Speed = 25;
    std::vector<Kopari::MoneyOnCounter> pieces;
    for (const MoneyNode& piece : _hand)
        pieces.emplace_back(*piece.Stack->Picture(), CounterScale);
    const std::vector<Kopari::PlaceOnCounter> places = Kopari::SpreadMoney(pieces, Counter);
    for (size_t i = 0; i < _hand.size(); ++i) {
        _hand[i].Money->SetZ(HandZ + places[i].Z);
        _hand[i].Money->MoveTo(places[i].Corner.X, places[i].Corner.Y, Speed);
    }
}

// With an empty hand the amount and both buttons are hidden and inactive, so nothing can be paid
// or undone.
void TillScreen::ShowHand() {
    const bool holdsMoney = !_hand.empty();
    _handAmount->SetAmount(HandTotal());
    _handScreen->SetVisible(holdsMoney);
    for (const Ref<KopButton>& button : {_btnUndo, _btnPay}) {
        button->SetVisible(holdsMoney);
        button->SetActive(holdsMoney);
    }
}

// --- What is said ---

void TillScreen::SayOwed() {
    StopSpeech();
    QueueSpeech(*VlResources::Sounds::YouOwe());
    QueueSpeechAmount(_owed);
    PlaySpeech();
}

// While the payment is handled there is no open question to repeat.
void TillScreen::AskAgain() {
    if (!_isPaying)
        SayOwed();
}

void TillScreen::SayHand() {
    PulseSprite(*_handAmount);
    StopSpeech();
    QueueSpeech(*VlResources::Sounds::YouHaveSelected());
    // Counted from the pieces themselves, the same sum that ShowHand writes on the display.
    QueueSpeechAmount(HandTotal());
    QueueSpeech(*VlResources::Sounds::SoFar());
    PlaySpeech();
    SpeechTells(*_handAmount);
}

}
