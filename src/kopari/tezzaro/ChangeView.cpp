/*
 * Runs a sale at the register as a chain of steps, with at most one of them held in _subPage.
 * EnterSubPage purges the old step and makes the next, and through Ask a step hands the page to
 * the student. Presses on keys, displays and money come back as commands to HandleCommand, which
 * offers them to the step first, then to speech, then to Enter and Undo. Enter leads to
 * CheckAnswer, which compares _amountEntered with the step's CorrectAmount. The flags
 * _buttonsActive and _speaksAmounts decide what is answered at the moment.
 */
#include "tezzaro/ChangeView.h"

#include "controls/Button.h"
#include "framework/Sprite.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "motion/MoveTo.h"
#include "resources/Embedded.h"
#include "suite/KopButton.h"
#include "suite/SpokenAmount.h"
#include "suite/SpokenDisplay.h"
#include "tezzaro/CashEntry.h"
#include "tezzaro/ChangeBack.h"
#include "tezzaro/MoneyInfo.h"
#include "tezzaro/TzCommand.h"
#include "tezzaro/TzResources.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

namespace Tezzaro {

using namespace Quenlow;
using Kopari::Amount;
using Kopari::CurrencyType;
using Kopari::KopButton;
using Kopari::SpokenDisplay;
using Kopari::TillType;

namespace {

// A single amount stands at CustomerLine, y 41; for a subtraction it moves up to y 9, and the
// second line stands 40 below it at y 49.
constexpr Point RegisterLine{533, 73}, CustomerLine{714, 41}, UpperLine{714, 9}, LowerLine{714, 49};
// LowerScreen is the lower part of CustomerScreen: both end at y 107 (23 + 84 and 66 + 41). It is
// shown only together with the second line.
constexpr Rect RegisterScreen{522, 58, 177, 78}, CustomerScreen{706, 23, 182, 84}, LowerScreen{706, 66, 182, 41};
constexpr int DisplayZ = 15;
constexpr int TriesBeforeTelling = 3;

}

// AddKeys has to come before AddDisplays as far as scanning goes: AddToScanning tolerates screens
// that don't exist yet. The first sale waits for the main function, when all parts are in place.
void ChangeView::Init(Quenlow::Window& owner, TzPreferences& options) {
    KopView::Init(owner, *TzResources::Graphics::Register());
    _options = &options;
    AddRegister();
    AddKeys();
    AddDisplays();
    SetMainFunction([this] { OnStart(); });
}

void ChangeView::AddRegister() {
    using Pictures = TzResources::Graphics;
    _drawer = Make<Sprite>(*this, *Pictures::RegisterDrawer());
    _drawer->Place(246, 381, 1);
    _drawerTop = Make<Sprite>(*this, *Pictures::RegisterDrawerTop());
    _drawerTop->Place(298, 300, 50);
    _drawerFront = Make<Sprite>(*this, *Pictures::RegisterDrawerFront());
    _drawerFront->Place(246, 593, 50);
    SetDrawerVisible(false);

    // The receipt is a child of this view, so its tape positions count from the view's top. At
    // Down, y 90 in a height of 104, only its upper 14 units lie within the view.
    const Ref<View> aboveSlot = Make<View>(*this, Rect(392, 48, 75, 104));
    aboveSlot->SetBackColor(Colors::Transparent());
    aboveSlot->SetZ(1);
    _receipt = Make<Sprite>(*aboveSlot, *Pictures::Receipt());
    SetTapePosition(TapePosition::Down);
}

void ChangeView::AddKeys() {
    using Names = TzResources::Sounds::Buttons;
    _exit = Make<KopButton>(*this, Embedded::ExitButton(), Names::Exit(), _askQuit, KeyInfo::Escape());
    _exit->Place(210, 50, 1000);
    _undoKey = Make<KopButton>(*this, TzResources::Buttons::Undo(), Names::Undo(), _undo, KeyInfo::F11());
    _enterKey = Make<KopButton>(*this, TzResources::Buttons::Enter(), Names::Enter(), _enter, KeyInfo::F12());
    _undoKey->SetVisible(false);
    _enterKey->SetVisible(false);
    // Both keys must exist by now, since PlaceKey compares the key it gets with _enterKey. Without
    // a plate they go to their places on the page itself.
    PlaceEnterAndUndo(nullptr);
}

void ChangeView::AddDisplays() {
    using Fonts = Kopari::KopResources::Fonts;
    _registerDisplay = Make<Amount>(*this, Fonts::LcdBlack, true, RegisterLine.X, RegisterLine.Y, DisplayZ);
    _customerDisplay = Make<Amount>(*this, Fonts::LcdGreen, true, CustomerLine.X, CustomerLine.Y, DisplayZ);
    _secondLine = Make<Amount>(*this, Fonts::LcdGreen, true, LowerLine.X, LowerLine.Y, DisplayZ);
    for (const Ref<Amount>& display : {_registerDisplay, _customerDisplay, _secondLine})
        display->SetVisible(false);
    _registerScreen = AddScreen(RegisterScreen, _registerDisplay->Command());
    _customerScreen = AddScreen(CustomerScreen, _customerDisplay->Command());
    _lowerScreen = AddScreen(LowerScreen, _secondLine->Command());
    _lowerScreen->SetVisible(false);
}

Ref<SpokenDisplay> ChangeView::AddScreen(const Rect& bounds, const CommandInfo& pressed) {
    const Ref<SpokenDisplay> screen = Make<SpokenDisplay>(*this, bounds.Size());
    // One layer above the letters, at 16 over 15, so that the screen lies in front of the amount
    // it belongs to.
    screen->Place(bounds.X, bounds.Y, DisplayZ + 1);
    // The command is captured by value because the handler outlives this call. It is the display's
    // own command, so a press on the screen ends in SayTouched like one on the letters.
    screen->MouseDown.Add(this, [this, pressed](NativeElement&, Point, int) { QueueCommand(pressed); });
    return screen;
}

// --- The course of a sale ---

void ChangeView::OnStart() {
    EnterSubPage(SubPage::CashEntry);
}

void ChangeView::EnterSubPage(SubPage page) {
    // _subPage is emptied before the old step is purged, so no command or key can reach a step
    // that is being cleared away. Its Purge must be done before the next step puts its things on
    // the page.
    if (const Ref<ChangeSubPage> before = std::exchange(_subPage, nullptr))
        before->Purge();
    SetDrawerVisible(false);
    RemoveMoney();
    // Wrong tries count for one step only; the next starts again with all of them.
    _triesWrong = 0;
    // Only CashEntry draws a new sale, while CashBack goes on with the one in _sale. If no sale
    // can be drawn, _subPage stays null, which is why HandleCommand and OnKey test it.
    if (page == SubPage::CashBack)
        _subPage = Make<ChangeBack>(*this);
    else if (DrawSale())
        _subPage = Make<CashEntry>(*this);
}

void ChangeView::QueueSubPage(SubPage page, TimeSpan delay) {
    // The page travels as the value of the command, and HandleCommand reads it from there. Going
    // through the queue lets a step ask for its successor without being purged in the middle of
    // its own call.
    QueueCommand(_loadSubPage.SubCommand(page), delay);
}

bool ChangeView::DrawSale() {
    using Words = English::Settings;
    const std::optional<Problem> sale = Problem::Draw(Currency());
    // Without a sale, Sale() still answers a default Problem instead of the previous customer's.
    _sale = sale.value_or(Problem());
    if (!sale) {
        // There is nothing to do but to leave.
        Scanning()->SetWantsToScan(true);
        // Largest tells the two cases apart: if it finds a denomination, the trouble is that one
        // alone is too few; otherwise none is on.
        Warn(Currency().Largest(true) ? Words::YouMustHaveAtLeast2Denominations()
                                      : Words::YouDontHaveAnyDenominationsSelected());
    }
    return sale.has_value();
}

void ChangeView::OnChangeBackFinish() {
    RemoveMoney();
    QueueSubPage(SubPage::CashEntry, std::chrono::seconds(1));
}

void ChangeView::OnExit() {
    QueueCommand(TzCommand::LoadPage(Page::Intro));
}

// --- What the student does ---

bool ChangeView::HandleCommand(const CommandInfo& command) {
    // The order matters: the step may take any command for itself, and touched amounts are spoken
    // even while Enter and Undo rest. What nobody takes is answered with false.
    if (_subPage && _subPage->HandleCommand(command))
        return true;
    if ((_speaksAmounts && SayTouched(command)) || (_buttonsActive && HandleKey(command)))
        return true;
    if (const SubPage* page = command.Value<SubPage>(); page && command == _loadSubPage)
        EnterSubPage(*page);
    else if (command == _askQuit)
        AskToStop(_quit);
    else if (command == _quit)
        OnExit();
    else if (command == _registerDisplay->MessageFinished())
        _registerDisplay->SetMessageString(nullptr);
    else if (command == _customerDisplay->MessageFinished())
        _customerDisplay->SetMessageString(nullptr);
    else
        return false;
    return true;
}

bool ChangeView::OnKey(KeyInfo key) {
    // A finger may press Enter and a key beside it, such as Undo: the first one counts.
    if (_enterKey->State() == PushState::Down)
        return key != _exit->KeyCommand();
    if (_subPage && _subPage->OnKey(key))
        return true;
    const bool isEnter = key == KeyInfo::Enter() || key == KeyInfo::KeypadEnter() || key.Ascii() == '=' ||
                         key == _enterKey->KeyCommand();
    const bool isUndo = key == KeyInfo::Backspace() || key == _undoKey->KeyCommand();
    const Ref<KopButton> button = isEnter ? _enterKey : isUndo ? _undoKey : nullptr;
    // A key that takes no clicks at the moment is left unhandled, so others may still use it.
    if (!button || !button->WantsClicks())
        return false;
    // Enter pressed while Undo is held is swallowed: it does nothing, yet counts as handled.
    if (!isEnter || _undoKey->State() == PushState::Up)
        button->Type();
    return true;
}

bool ChangeView::HandleKey(const CommandInfo& command) {
    if (command == _enter)
        CheckAnswer();
    else if (command == _undo)
        _subPage->OnUndo();
    else
        return false;
    return true;
}

bool ChangeView::SayTouched(const CommandInfo& command) {
    for (const Ref<Amount>& display : {_registerDisplay, _customerDisplay, _secondLine})
        if (command == display->Command()) {
            Speak(*display);
            return true;
        }
    // AddMoney puts the type of the piece into its command. The type alone isn't enough, as other
    // commands may carry one too; it has to be _sayMoney as well.
    const CurrencyType* piece = command.Value<CurrencyType>();
    if (!piece || command != _sayMoney)
        return false;
    StopSpeech();
    QueueSpeechAmount(Currency().Value(*piece));
    PlaySpeech();
    return true;
}

Ref<SpeechResource> ChangeView::LeadOf(const Amount& display) const {
    using Sounds = TzResources::Sounds;
    switch (display.GetTillType()) {
    case TillType::Tendered:
        return Sounds::YouHaveSelected();
    case TillType::Change:
        return Sounds::YouOwe();
    case TillType::Total:
        return Sounds::TheCustomerOwes();
    case TillType::None:
        break;
    }
    // Without a till type the sign decides. ShowSubtraction relies on this: for 500 paid and 320
    // due, the lines hold 500 and -320, and are introduced as what was paid and what is owed.
    // QueueAmount drops the sign before it is spoken.
    return display.GetAmount() < 0 ? Sounds::TheCustomerOwes() : Sounds::TheyPaid();
}

void ChangeView::QueueAmount(const Amount& display) {
    const bool isEntered = display.GetTillType() == TillType::Tendered;
    QueueSpeech(*LeadOf(display));
    // The customer's display may not show yet what the student has entered.
    QueueSpeechAmount(isEntered ? _amountEntered : std::abs(display.GetAmount()));
    if (isEntered)
        QueueSpeech(*TzResources::Sounds::SoFar());
}

void ChangeView::Speak(Amount& display) {
    StopSpeech();
    PulseSprite(display);
    QueueAmount(display);
    PlaySpeech();
    if (display.GetTillType() == TillType::Tendered)
        SpeechTells(*_registerDisplay);
}

void ChangeView::SetSpeaksAmounts(bool speaks) {
    _speaksAmounts = speaks;
    NameScreens();
}

void ChangeView::NameScreens() {
    const auto name = [this](SpokenDisplay& screen, const Amount& display, bool speaks) {
        // A null name tells that a screen has nothing to say, which holds for all three while
        // amounts aren't spoken.
        screen.SetName(speaks && _speaksAmounts ? LeadOf(display).Get() : nullptr);
    };
    // With nothing entered the register's screen has no name. The customer's has none while it
    // repeats what was entered, which the register's already says.
    name(*_registerScreen, *_registerDisplay, _amountEntered > 0);
    name(*_customerScreen, *_customerDisplay, _customerDisplay->GetTillType() != TillType::Tendered);
    name(*_lowerScreen, *_secondLine, true);
}

void ChangeView::CheckAnswer() {
    // In a quiz any amount goes to OnEnter, so the step itself has to judge it if that matters.
    if (IsQuiz() || _amountEntered == _subPage->CorrectAmount())
        _subPage->OnEnter();
    else
        WarnAboutAnswer();
}

void ChangeView::WarnAboutAnswer() {
    using Sounds = TzResources::Sounds;
    std::vector<Ref<SpeechResource>> speech{Sounds::ThatsNotTheCorrectAmount()};
    // The first and second wrong amounts only get the warning. The third makes the count 3, which
    // isn't below the limit, so the right amount is told and counting starts over at 0.
    if (++_triesWrong < TriesBeforeTelling) {
        Warn(English::ThatIsNotTheCorrectAmount(), speech);
        return;
    }
    _triesWrong = 0;
    const int cents = _subPage->CorrectAmount();
    speech.push_back(Sounds::TheCorrectAmountIs());
    std::ranges::copy(Kopari::SpokenAmount::Clips(cents), std::back_inserter(speech));
    Warn(English::TheCorrectAmountIs()->ReplaceText("%s", AmountToString(cents)), speech);
}

// --- Displays, receipt and drawer ---

void ChangeView::SetAmountEntered(int cents) {
    _amountEntered = cents;
    _registerDisplay->SetAmount(cents, TillType::Tendered);
    // The first amount above 0 gives the register's screen its name, and going back to 0 takes it
    // away.
    NameScreens();
}

void ChangeView::ShowToCustomer(int cents, TillType type) {
    _customerDisplay->SetAmount(cents, type);
    _customerDisplay->SetLocation(CustomerLine);
    _customerDisplay->SetVisible(true);
    _secondLine->SetVisible(false);
    _lowerScreen->SetVisible(false);
}

void ChangeView::ShowSubtraction() {
    // The type must be None, or LeadOf would choose its words by the till type instead of the
    // sign.
    _customerDisplay->SetTillType(TillType::None);
    _customerDisplay->SetAmount(_sale.Tendered);
    _customerDisplay->SetLocation(UpperLine);
    _secondLine->SetAmount(-_sale.Due);
    _secondLine->SetVisible(true);
    _lowerScreen->SetVisible(true);
}

void ChangeView::Ask(SpeechResource& request, bool withAmounts) {
    _registerDisplay->SetVisible(true);
    // Kept so that AskAgain can repeat the request later, with the same choice about amounts.
    _request = &request;
    _requestHasAmounts = withAmounts;
    SayRequest();
    // _subPage must be set, so a step can ask only once EnterSubPage has stored it, not while it
    // is still being made.
    _subPage->SetActive(true);
    SetSpeaksAmounts(true);
    NoteChange();
}

void ChangeView::SayRequest() {
    StopSpeech();
    QueueSpeech(*_request);
    // Only visible displays are read out, so the second line is heard in a subtraction and skipped
    // when the customer's amount stands alone.
    if (_requestHasAmounts)
        for (const Ref<Amount>& display : {_customerDisplay, _secondLine})
            if (display->Visible())
                QueueAmount(*display);
    // The amounts can be read on the display.
    PlaySpeech(_request->Text()->NativeText());
}

void ChangeView::AskAgain() {
    // While Enter and Undo rest the student has nothing to answer, so the request isn't repeated.
    if (_buttonsActive)
        SayRequest();
}

void ChangeView::SetTapePosition(TapePosition position) {
    _receipt->Place(0, double(position), 1);
}

void ChangeView::SlideTape(TapePosition position, const CommandInfo& finish) {
    constexpr double Speed = 1;
    _receipt->MoveTo(0, double(position), Speed, finish);
}

void ChangeView::SetDrawerVisible(bool visible) {
    for (const Ref<Sprite>& part : {_drawer, _drawerTop, _drawerFront})
        part->SetVisible(visible);
}

// --- Keys and money ---

void ChangeView::PlaceKey(Button& key, int column, int row, Sprite* plate) {
    constexpr double Width = 103, Height = 90;
    constexpr Point OnPlate{23, 57}, OnPage{827, 215};
    constexpr int AboveMoney = 2000;
    const Point corner = plate ? OnPlate : OnPage;
    key.SetScaleState(ButtonScaleState{1, 0.9, 1});
    // Digits and Undo count in the order in which they were typed, also when the program stutters.
    key.SetClickAfterCommand(&key != _enterKey.Get());
    // Enter, at column 2 and row 3, lands at 229, 327 on the plate with layer 12, and at 1033, 485
    // on the page with layer 2012. The large offset keeps it above the money there.
    key.MoveWith(plate, corner.X + Width * column, corner.Y + Height * row,
                 row + 4 * column + 1 + (plate ? 0 : AboveMoney));
    AddToScanning(key);
}

void ChangeView::AddToScanning(Button& key) {
    // The screens and the exit are added again after each key, which keeps them behind it in the
    // order. During AddKeys the screens are still null and are left out.
    Scanning()->Add(&key);
    for (const Ref<SpokenDisplay>& screen : {_customerScreen, _lowerScreen, _registerScreen})
        if (screen)
            Scanning()->Add(screen.Get());
    Scanning()->Add(_exit);
}

void ChangeView::PlaceEnterAndUndo(Sprite* plate) {
    PlaceKey(*_undoKey, 0, 3, plate);
    PlaceKey(*_enterKey, 2, 3, plate);
}

void ChangeView::SetButtonsActive(bool active) {
    _buttonsActive = active;
    // While they rest, a switch would find nothing but the way out.
    Scanning()->SetWantsToScan(active);
    _undoKey->SetActive(active);
    _enterKey->SetActive(active);
}

Ref<KopButton> ChangeView::MakeMoneyButton(SpriteResource& picture) {
    const Ref<KopButton> button = Make<KopButton>(*this, *picture.CreateNative());
    button->SetResource(&picture);
    button->SetHighlightInfo(picture.HighlightInfo());
    button->HighlightArea = picture.HighlightArea();
    return button;
}

Ref<Button> ChangeView::AddMoney(CurrencyType type) {
    const Ref<Kopari::MoneyResource> picture = MoneyInfo::Of(Currency().Country, type).Graphics;
    const Ref<Button> piece = MakeMoneyButton(*picture);
    picture->ShowTellingSide(*piece);
    piece->SetSize({picture->Width, picture->Height});
    // This command is the only record of what the piece is. Both SayTouched and TakeMoney read the
    // type from it, so it must not be replaced.
    piece->SetCommand(_sayMoney.SubCommand(type));
    piece->SetShadow(true);
    piece->SetScanSpeakSounds(picture->ScanSpeech);
    _money.push_back(piece);
    return piece;
}

void ChangeView::OnFrame() {
    KopView::OnFrame();
    // On its way to the counter money answers nothing: a press there is meant for what it passes.
    for (const Ref<Button>& piece : _money)
        piece->SetIgnoreMouse(piece->IsMoving());
}

int ChangeView::TakeMoney() {
    if (_money.empty())
        return 0;
    // The last piece laid down goes first: after 25 and then 10 cents, this answers 10, then 25.
    // The local reference keeps the piece alive after it has left the list, so its command can
    // still be read.
    const Ref<Button> piece = _money.back();
    _money.pop_back();
    piece->Purge();
    return Currency().Value(*piece->Command().Value<CurrencyType>());
}

void ChangeView::RemoveMoney() {
    // The values are dropped and _amountEntered stays as it is; whoever shows the sum has to set
    // it separately.
    while (!_money.empty())
        TakeMoney();
}

}
