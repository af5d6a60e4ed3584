/*
 * Runs the customer's payment and the student's typing on the change screen. Init starts a chain
 * in which the end of a sound or slide sends the command for the next step: _printed shows the
 * bill, and _nextPiece lays down a piece and comes back until _payment is empty and the question
 * is asked. Digits, Undo and Enter work on the amount held by the screen, so this page keeps no
 * sum of its own.
 */
#include "tezzaro/CashEntry.h"

#include "framework/Sprite.h"
#include "host/ScanGroup.h"
#include "motion/Animation.h"
#include "suite/KopButton.h"
#include "tezzaro/MoneyInfo.h"
#include "tezzaro/TzResources.h"

#include <algorithm>

namespace Tezzaro {

using namespace Quenlow;
using Kopari::CurrencyType;
using Kopari::KopButton;
using Kopari::TillType;

void CashEntry::Init(ChangeView& screen) {
    ChangeSubPage::Init(screen);
    _payment = SpreadOut(screen.Sale().Tendered);
    // SpreadOut lists the pieces in the order in which they are laid down, but LayDownNext takes
    // them from the end.
    std::ranges::reverse(_payment);
    AddKeypad();
    screen.SetAmountEntered(0);
    SetActive(false);
    screen.ShowToCustomer(0, TillType::Total);
    screen.SetTapePosition(TapePosition::Down);
    screen.PlayFx(*TzResources::Sounds::Fx::Receipt1(), _printed);
}

// --- The keypad ---

void CashEntry::AddKeypad() {
    ChangeView& screen = Screen();
    _plate = Make<Sprite>(screen, *TzResources::Graphics::Keypad());
    _plate->Place(804, 158, 60);
    screen.PlaceEnterAndUndo(_plate);
    screen.EnterKey()->SetVisible(true);
    screen.UndoKey()->SetVisible(true);
    for (int place = 0; place < 10; ++place)
        AddKey(place);
    // It grows out of the small keypad on the register.
    _plate->SetScaleCenter({-270, 12});
    _plate->SetScaleX(0.35);
    _plate->SetScaleY(0.27);
    _plate->ScaleTo(1, std::chrono::milliseconds(750));
}

/// The places are numbered like the keys of a calculator: 0 at the bottom, 7 8 9 at the top.
void CashEntry::AddKey(int place) {
    ChangeView& screen = Screen();
    // Place 7 comes to row 0, column 0, and place 1 to row 2, column 0; 0 sits alone in row 3
    // under the middle column.
    const int row = place == 0 ? 3 : 2 - (place - 1) / 3;
    const int column = place == 0 ? 1 : (place - 1) % 3;
    const bool reverse = place > 0 && screen.Options()->ReverseKeypad()->Value();
    // A reversed keypad counts from the top, as telephones do: place 7 gets digit 1, place 1 gets
    // 7, and 4 to 6 stay.
    const int digit = reverse ? 3 * row + column + 1 : place;
    const Ref<KopButton> key = Make<KopButton>(screen, TzResources::Buttons::Digits()[size_t(digit)],
                                               TzResources::Sounds::Digits()[size_t(digit)], _digit.SubCommand(digit),
                                               KeyInfo::NumPad()[size_t(digit)]);
    screen.PlaceKey(*key, column, row, _plate);
    if (place == 0)
        screen.Scanning()->AddAfter(screen.UndoKey().Get(), key.Get());
    _keys.push_back(key);
}

void CashEntry::SetActive(bool active) {
    for (const Ref<KopButton>& key : _keys)
        key->SetActive(active);
    Screen().SetButtonsActive(active);
    // Comes last, because for Undo it is the typed amount that decides, not the flag.
    NoteEntry();
}

void CashEntry::NoteEntry() {
    const bool begun = Screen().AmountEntered() > 0;
    Screen().UndoKey()->SetActive(begun);
    // Whoever types has counted, and needn't wait for each piece in each round.
    for (const Ref<Button>& piece : Screen().Money())
        if (begun)
            Screen().Scanning()->Remove(piece.Get());
        else
            Screen().AddToScanning(*piece);
}

void CashEntry::Type(int digit) {
    constexpr int FourDigits = 1000;
    const int before = Screen().AmountEntered();
    if (before >= FourDigits)
        return;
    // Digits come in as cents: 1, 2, 5 make 1, 12, 125, which is $1.25. Leading zeros don't use up
    // a digit, and as nothing is taken from 1000 up, 9999 is the most.
    Screen().SetAmountEntered(10 * before + digit);
    NoteEntry();
}

// Presses the key on the screen that has the same number, so that keyboard and touch share one way
// into Type. A key that takes no clicks leaves the press unhandled.
bool CashEntry::OnKey(KeyInfo pressed) {
    const auto key = std::ranges::find_if(_keys, [&](const Ref<KopButton>& button) {
        return pressed.IsDigit() && button->KeyCommand().NumericValue() == pressed.NumericValue();
    });
    if (key == _keys.end() || !(*key)->WantsClicks())
        return false;
    (*key)->Type();
    return true;
}

void CashEntry::OnUndo() {
    Screen().SetAmountEntered(Screen().AmountEntered() / 10);
    NoteEntry();
}

void CashEntry::OnEnter() {
    Screen().RemoveMoney();
    Screen().QueueSubPage(SubPage::CashBack);
}

void CashEntry::Purge() {
    // Enter and Undo belong to the screen and are used again by ChangeBack, so they leave the
    // plate before it is purged.
    Screen().PlaceEnterAndUndo(nullptr);
    _plate->Purge();
}

// --- The customer ---

bool CashEntry::HandleCommand(const CommandInfo& command) {
    if (const int* digit = command.Value<int>(); digit && command == _digit)
        Type(*digit);
    else if (command == _printed)
        ShowBill();
    else if (command == _nextPiece)
        LayDownNext();
    else
        return false;
    return true;
}

void CashEntry::ShowBill() {
    Screen().PlayFx(*TzResources::Sounds::Fx::Receipt2());
    Screen().SlideTape(TapePosition::Middle, _nextPiece);
    Screen().ShowToCustomer(Screen().Sale().Due, TillType::Total);
}

void CashEntry::LayDownNext() {
    constexpr int HighestZ = 10;
    if (_payment.empty()) {
        Screen().Ask(*TzResources::Sounds::CountTheMoneyAndEnterIt(), false);
        return;
    }
    const Piece next = _payment.back();
    _payment.pop_back();
    const Ref<Button> piece = Screen().AddMoney(next.Type);
    piece->SetClickDelay(std::chrono::milliseconds(350));
    // The count already includes this piece: the first lies at 9, the next at 8. Each goes behind
    // those before it, as the overlap in SpreadOut needs.
    piece->Place(next.Place.X, next.Place.Y, HighestZ - int(Screen().Money().size()));
    Screen().PlayFx(*TzResources::Sounds::Fx::Bloop(), _nextPiece);
}

std::vector<CashEntry::Piece> CashEntry::SpreadOut(int cents) const {
    constexpr double NotesX = 366, CoinsX = 600, Bottom = 752, Room = 360, Gap = 3;
    const Kopari::StudentMoney currency = Screen().Currency();
    std::vector<Piece> spread;
    for (const bool coins : {false, true}) {
        std::vector<CurrencyType> column = PiecesFor(currency, cents);
        std::erase_if(column, [&](CurrencyType type) { return currency.IsCoin(type) != coins; });
        const auto sizeOf = [&](CurrencyType type) {
            const Kopari::MoneyResource& picture = *MoneyInfo::Of(currency.Country, type).Graphics;
            return Size(picture.Width, picture.Height + Gap);
        };
        double height = 0;
        for (const CurrencyType type : column)
            height += sizeOf(type).Height;
        // Where the register leaves too little room, each piece is half hidden by the one in front of it.
        const double front = column.empty() ? 0 : sizeOf(column.front()).Height;
        // The front piece stays whole and the others share what is left. Five pieces of 120 are
        // 600 high, and (360 - 120) / (600 - 120) gives 0.5.
        const double squeeze = height > Room ? (Room - front) / (height - front) : 1;
        // Makes up for the squeezed first step, so that the front piece stands on Bottom. In the
        // same example y starts at 692, the pieces lie at 632, 572, 512, 452 and 392, and the
        // column is exactly 360 high.
        double y = Bottom - front * (1 - squeeze);
        for (const CurrencyType type : column) {
            y -= sizeOf(type).Height * squeeze;
            spread.push_back({type, {(coins ? CoinsX : NotesX) - sizeOf(type).Width / 2, y}});
        }
    }
    return spread;
}

}
