/*
 * Lets a student pay an exact price at a vending machine and decides when a payment has gone
 * wrong. The machine reports through commands on the page, which HandleMachine turns into coins
 * put back or used up, a noted result, and the next or reset button. After a coin goes in,
 * CoinsForRest tells whether the rest can still be paid; if not, OnWrongPayment counts an attempt.
 * _used and _failed last for one payment, while IncorrectAttempts is kept through ResetPayment.
 */
#include "lumbrey/VendingView.h"

#include "geometry/RectUtils.h"
#include "host/ScanGroup.h"
#include "lumbrey/LuActivity.h"
#include "lumbrey/LuResources.h"
#include "lumbrey/NextButton.h"
#include "lumbrey/VendingMachine.h"
#include "motion/DragManager.h"
#include "motion/MoveHandler.h"
#include "resources/JoinedSpeech.h"
#include "suite/KopButton.h"
#include "suite/KopProgress.h"

#include <algorithm>
#include <functional>
#include <map>

namespace Lumbrey {

using namespace Quenlow;

namespace {

/// After so many payments that couldn't be completed the student goes on to the next problem.
constexpr int MostPayments = 3;
/// What is asked for stands above the dots.
constexpr double RequestHeight = 44;

Ref<TextResource> ResultsName(VendingActivity activity) {
    const QString name = LuSystemLanguage::Options::Vending()->Text();
    return Make<TextResource>(activity == VendingActivity::Simple     ? name + " (Simple)"
                              : activity == VendingActivity::Advanced ? name + " (Advanced)"
                                                                      : name);
}

}

void VendingView::Init(Kopari::KopWindow& window) {
    // Read before the base is set up, because the name for the results depends on it.
    _activity = VendingActivity(LuActivity::Preferences(window)->VendingActivity());
    MoneyView::Init(window, PageId::Vending, ResultsName(_activity));
    const Rect safe = SafeBounds();
    _machine = Make<VendingMachine>(*this);
    _machine->Place(safe.Right() - Gap - _machine->Width(), safe.Y + Gap, 10);
    DragManager()->AddDrop(*_machine);

    const Ref<ButtonResource> next = LuResources::Buttons::Next();
    _next = Make<NextButton>(*Progress(), *next, *next);
    _next->SetDoneCommand(_next->NextCommand());
    _next->SetScanSpeak(LuResources::Speech::Next(), LuResources::Speech::Done());
    _reset = Make<Kopari::KopButton>(*this, LuResources::Buttons::Reset(), LuResources::Speech::Reset(),
                                     CommandInfo::Create(), KeyInfo());
    const double machineBottom = _machine->Bounds().Bottom();
    const double y = RectUtils::Centered(_reset->Height(), machineBottom, Progress()->Y() - machineBottom);
    _next->Place(safe.Right() - Gap - _next->Width(), y, 10);
    _reset->Place(safe.Right() - Gap - _reset->Width(), y, 10);

    // Whoever misses a coin shall not be led out.
    const double top = ExitButton()->Bounds().Bottom() + Gap;
    const double left = safe.X + FrameWidth;
    CoinBounds = {left, top, _machine->X() - Gap - left, Progress()->Y() - RequestHeight - top};
}

Ref<SpeechResource> VendingView::IntroSpeech() const {
    const Ref<SpeechResource> intro = LuResources::Speech::VendingIntro();
    // The price can be read on the machine.
    return Make<JoinedSpeech>(std::vector{intro, _machine->SpokenPrice()}, intro->Text());
}

Ref<ProblemGenerator> VendingView::GetProblemGenerator(const LuCoinSet& coins) {
    // Kept as its own type, because SetProblem takes the item and the price from it and ignores
    // the values it is handed.
    _generator = Make<VendingGenerator>(coins, _activity);
    return _generator;
}

bool VendingView::SetProblem(const std::vector<int>&, const std::vector<int>&) {
    _machine->Sell(*_generator->Item().Image(), _generator->Price());
    _next->Show(false);
    _reset->SetVisible(false);
    _used.clear();
    _failed = false;
    return false;
}

void VendingView::PlaceCoins(const std::vector<int>& values, bool link) {
    _next->AddToScanning(*Scanning());
    Scanning()->Add(_reset);
    Scanning()->Add(_machine);
    MoneyView::PlaceCoins(values, link);
    _machine->AddDisplays(*Scanning());
    Scanning()->Add(ExitButton());
    // The introduction has the first one.
    if (Progress()->Value() > 1)
        _machine->SayPrice();
}

bool VendingView::HandleCommand(const CommandInfo& command) {
    if (command == _next->NextCommand()) {
        NextProblem();
        return true;
    }
    if (command == _reset->Command()) {
        ResetPayment();
        return true;
    }
    return HandleMachine(command) || MoneyView::HandleCommand(command);
}

// An insert or reject command without a coin matches nothing here and goes on to the base class.
// So does the first choice of a coin; choosing the one that is already chosen sends it to the
// slot.
bool VendingView::HandleMachine(const CommandInfo& command) {
    const Ref<LuCoin> coin = command.As<LuCoin>();
    const Ref<LuCoin> chosen = ScanCurrency();
    if (command == VendingMachine::OpeningCommand()) {
        NotePayment();
        SetSolved();
        // A helper may have paid before it was over.
        EndIntro();
        _reset->SetVisible(false);
        FreezeBoard();
        // Scanning rests while the door moves; OpenCommand resumes it once the next button is
        // there.
        PauseScanning(true);
    } else if (command == VendingMachine::OpenCommand()) {
        _next->Show(true);
        PauseScanning(false, ScanningDelay::Reset);
    } else if (command == VendingMachine::InsertCommand() && coin)
        OnInserted(*coin);
    else if (command == VendingMachine::RejectCommand() && coin)
        Replace(*coin);
    else if (chosen && (command == VendingMachine::ScanSelectCommand() ||
                        (command == Currency::ScanSelectCommand() && coin == chosen)))
        Send(*chosen);
    else
        return false;
    return true;
}

// Scanning stays paused while the coin travels. OnInserted or Replace resumes it, or ResetPayment
// when the coin is given up on its way.
void VendingView::Send(LuCoin& coin) {
    if (DragManager()->IsDragging())
        return;
    SetScanCurrency(nullptr);
    _machine->Fetch(coin);
    PauseScanning(true);
}

void VendingView::OnInserted(LuCoin& coin) {
    // All money may have been given back in the same moment.
    if (coin.Visible())
        return;
    if (_activity == VendingActivity::Normal)
        Replace(coin);
    else
        _used.push_back(&coin);
    // Asked after the coin has gone into _used, or it would count as still to be spent. An empty
    // result is not greater than MostCoins, so after a failure OnWrongPayment alone decides about
    // the reset button.
    const std::optional<int> needed = CoinsForRest();
    if (!needed)
        OnWrongPayment();
    // Who has begun with pennies needn't go on with them.
    if (needed > VendingGenerator::MostCoins)
        _reset->SetVisible(true);
    PauseScanning(false, ScanningDelay::Reset);
}

void VendingView::Replace(LuCoin& coin) {
    coin.SetVisible(true);
    DragManager()->MoveBack(&coin, false);
    PauseScanning(false);
}

// With a price of 35 and 25 paid, 10 is left. If the table has a 25 and a 5, the normal activity
// needs two coins, since the 5 comes back after use; in the others it can be spent only once and
// the result is empty.
std::optional<int> VendingView::CoinsForRest() const {
    std::vector<int> coins;
    for (const Ref<LuCoin>& coin : Coins())
        if (std::ranges::find(_used, coin) == _used.end())
            coins.push_back(coin->Value());
    return VendingGenerator::FewestCoins(_machine->Price() - _machine->Total(), coins,
                                         _activity == VendingActivity::Normal);
}

// A coin that is used up stays away from the table, so it must not pass for one that is still
// travelling.
bool VendingView::IsOnItsWay(const LuCoin& coin) const {
    return MoneyView::IsOnItsWay(coin) && !std::ranges::count(_used, &coin, &Ref<LuCoin>::Get);
}

QString VendingView::GetDisplayList() const {
    std::map<int, int, std::greater<>> counts;
    for (const Ref<LuCoin>& coin : Coins())
        ++counts[coin->Value()];
    QStringList names;
    for (const auto& [value, count] : counts) {
        const QString name = CoinSet()->GetByValue(value)->DisplayName();
        names += count > 1 ? QStringLiteral("(%1) %2").arg(count).arg(name) : name;
    }
    return names.join(", ");
}

// _failed makes a payment count once, however many coins follow. The first two failures bring the
// reset button, the third ends the problem with the next button. NotePayment must come before the
// increment, as it does nothing once IncorrectAttempts is above zero.
void VendingView::OnWrongPayment() {
    if (std::exchange(_failed, true))
        return;
    NotePayment();
    const bool isPatient = ++IncorrectAttempts < MostPayments;
    _reset->SetVisible(isPatient);
    if (isPatient)
        return;
    SetSolved();
    _next->Show(true);
}

void VendingView::ResetPayment() {
    const auto isRefused = [](const VendingMachine::Inserted& coin) { return !coin.Accepted; };
    // A failed payment was counted by OnWrongPayment already, and the test for zero keeps it from
    // counting twice. The machine's list is read here, before its Reset gives the coins up.
    if (IncorrectAttempts == 0 && std::ranges::any_of(_machine->InsertedMoney(), isRefused)) {
        // A coin that was too much isn't forgotten.
        NotePayment();
        ++IncorrectAttempts;
    }
    for (const Ref<LuCoin>& coin : Coins()) {
        if (const Ref<Quenlow::MoveHandler> movement = coin->MoveHandler())
            movement->Stop();
        // Being visible also makes OnInserted ignore an insert command for this coin that is still
        // in the queue.
        coin->SetVisible(true);
        DragManager()->MoveBack(coin, false);
    }
    _used.clear();
    _failed = false;
    _reset->SetVisible(false);
    _machine->Reset();
    PauseScanning(false, ScanningDelay::Reset);
}

void VendingView::FreezeBoard() {
    for (const Ref<LuCoin>& coin : Coins()) {
        coin->SetIgnoreMouse(true);
        coin->SetActive(false);
    }
}

// Refused coins are listed and added up too, and a single one makes the answer wrong. For a price
// of 35, 25 and 10 are right; 25, a refused 25 and 10 are noted as wrong with a sum of 60.
void VendingView::NotePayment() {
    if (IncorrectAttempts > 0)
        return;
    QStringList names;
    int sum = 0;
    bool allAccepted = true;
    for (const VendingMachine::Inserted& coin : _machine->InsertedMoney()) {
        names += coin.Name;
        sum += coin.Value;
        allAccepted &= coin.Accepted;
    }
    AddResults("Problem: " + QString::number(++_problemCount), _machine->PriceText() + " paid with " + names.join(", "),
               allAccepted && sum == _machine->Price());
}

}
