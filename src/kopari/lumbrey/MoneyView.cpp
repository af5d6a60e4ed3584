/*
 * Runs a game from its first problem to the reward or an early exit. Making the page leads through
 * SetOptions to NextProblem, which asks the generator for coin values, lets the derived game lay
 * out the problem, then puts the coins on the table and into scanning. From there commands drive
 * it: choosing a coin, the end of a drag, of the introduction or of a sound, and leaving. The
 * solved flag, the progress value and the pending results together decide whether leaving stores
 * the run or drops it.
 */
#include "lumbrey/MoneyView.h"

#include "controls/Button.h"
#include "framework/Text.h"
#include "host/ScanGroup.h"
#include "lumbrey/CoinJourney.h"
#include "lumbrey/CoinPlacement.h"
#include "lumbrey/LuCoin.h"
#include "lumbrey/LuResources.h"
#include "lumbrey/ProblemGenerator.h"
#include "lumbrey/StaticSound.h"
#include "motion/DragManager.h"
#include "resources/Sound.h"
#include "results/XmlDataRepository.h"
#include "suite/KopProgress.h"
#include "suite/KopResources.h"
#include "suite/KopSpeechBalloon.h"
#include "suite/SpokenAmount.h"

namespace Lumbrey {

using namespace Quenlow;
using Kopari::KopEnglish;
using Kopari::KopResources;

void MoneyView::Init(Kopari::KopWindow& window, PageId page, TextResource* resultsName) {
    BaseView::Init(window);
    _options = MoneyOptions(page);
    _options.SetFromPreferences(*Settings(), *Prefs());
    _coinSet = LuCoinSet::CreateSet(window, true);
    _progress = Make<Kopari::KopProgress>(*this, _options.Problems);
    LayoutBounds.Height = _progress->Y() - LayoutBounds.Y;
    _dragManager = Make<Quenlow::DragManager>(*this);
    if (resultsName && !window.IsUserGuest())
        _results = Make<Results>(window.User(), KopEnglish::Title()->Text(), KopEnglish::Lumbrey()->Text(),
                                 resultsName->Text());
    window.ScanManager()->RemoveHighlightsOnPause = true;
}

void MoneyView::OnMade() {
    SetOptions(_options);
}

void MoneyView::SetOptions(const MoneyOptions& options) {
    _options = options;
    _problems = GetProblemGenerator(*_coinSet);
    if (_problems)
        _problems->SetHighestLevel(_options.Level);
    _progress->SetValue(0);
    NextProblem();
}

void MoneyView::Purge() {
    EndIntro();
    EndSpeech();
    if (const Ref<Quenlow::Window> window = Window())
        window->ScanManager()->RemoveHighlightsOnPause = false;
    BaseView::Purge();
}

// --- The introduction ---

void MoneyView::AfterTransition() {
    AskAgain();
    if (_intro)
        PauseScanning(true);
}

void MoneyView::EndIntro() {
    // Emptying _intro first makes a second call do nothing, so scanning that was paused for
    // another reason isn't resumed by it.
    if (const Ref<Kopari::KopSpeechBalloon> intro = std::exchange(_intro, nullptr)) {
        intro->Purge();
        PauseScanning(false);
    }
}

void MoneyView::AskAgain() {
    if (const Ref<SpeechResource> speech = IntroSpeech(); speech && !_intro && !_solved)
        _intro = Make<Kopari::KopSpeechBalloon>(*this, *speech, _introFinished);
}

// --- The problems ---

bool MoneyView::IsLastProblem() const {
    // With five problems this holds while the fifth is shown. The first test matters when the
    // maximum is 0, as the value is 0 before the first problem too.
    return _progress->Value() >= 1 && _progress->Value() == _progress->Max();
}

bool MoneyView::IsOnItsWay(const LuCoin& coin) const {
    return !coin.Destroyed() && (!coin.Visible() || coin.MoveHandler().As<CoinJourney>());
}

bool MoneyView::MayBeSolvedSoon() const {
    return IsLastProblem() && !_solved &&
           std::ranges::any_of(_coins, [this](const Ref<LuCoin>& coin) { return IsOnItsWay(*coin); });
}

void MoneyView::NextProblem() {
    if (!_problems)
        return;
    if (IsLastProblem()) {
        EndRun();
        QueuePage(PageId::Reward);
        return;
    }
    EndAnswers();
    if (_results)
        _problemResults = Make<ResultGroup>();
    SetScanCurrency(nullptr);
    _progress->SetValue(_progress->Value() + 1);
    std::vector<int> differentCoins;
    // The generator learns from the count whether the problem just finished went without a
    // mistake, so the count is cleared only afterwards.
    const std::vector<int> values = _problems->NextProblem(IncorrectAttempts == 0, differentCoins);
    IncorrectAttempts = 0;
    _solved = false;
    // SetProblem comes before PlaceCoins, so a game can still set CoinBounds for this problem.
    // _linked must be known before SetScanCurrency, which keeps linked coins out of scanning.
    _linked = SetProblem(values, differentCoins);
    PlaceCoins(values, _linked);
    if (_linked && !_coins.empty())
        SetScanCurrency(_coins.front(), false);
    NoteChange();
    PauseScanning(false, ScanningDelay::Reset);
}

void MoneyView::EndRun() {
    EndAnswers();
    // Taking _results away makes the run end once: a later EndRun returns early, and a later
    // GiveUpRun finds nothing to delete.
    const Ref<Results> results = std::exchange(_results, nullptr);
    if (!results)
        return;
    // No call to the generator's NextProblem follows the last problem, so its outcome is passed on
    // here, before the highest level is read.
    _problems->CheckLevel(IncorrectAttempts == 0);
    // The settings may have changed since the run began.
    _options.SetFromPreferences(*Settings(), *Prefs());
    if (_problems->MaxLevel() > 0)
        _options.Level = _problems->HighestLevel();
    _options.Save();
    results->Save(true);
}

bool MoneyView::OnTabFocus(NativeControl* current, bool forward) {
    if (!BaseView::OnTabFocus(current, forward))
        return false;
    // The focus went from a hidden control to the way out, so it is moved on once more from there.
    if (current && !current->Visible() && NativeControl::FocusControl() == ExitButton())
        BaseView::OnTabFocus(ExitButton(), forward);
    return true;
}

void MoneyView::GiveUpRun() {
    const Ref<Results> results = std::exchange(_results, nullptr);
    _problemResults = nullptr;
    if (results && !results->Id.isEmpty())
        XmlDataRepository::Delete(*results);
}

void MoneyView::EndAnswers() {
    if (const Ref<ResultGroup> problem = std::exchange(_problemResults, nullptr))
        problem->End();
}

void MoneyView::AddResults(const QString& text, const QString& response, bool correct) {
    if (!_problemResults)
        return;
    // The group joins the results with its first answer, so a problem left unanswered leaves no
    // empty group. The test has to come before anything is added.
    const bool isFirst = _problemResults->Items().empty();
    if (!text.isEmpty())
        _problemResults->AddItem(text);
    _problemResults->AddResponse(response, correct);
    if (isFirst)
        _results->Add(*_problemResults);
    _results->StoreAnswers();
}

// --- Coins ---

const std::vector<Ref<LuCoin>>& MoneyView::GetCoins(const std::vector<int>& values, bool asTheyFall) {
    // Canadian coins always show the side that tells them apart.
    const int OnTheirBacks = _coinSet->IsUs() ? 25 : 0;
    for (const Ref<LuCoin>& coin : std::exchange(_coins, {}))
        coin->Purge();
    const bool upright = !asTheyFall || _options.SimpleMode;
    for (const int value : values) {
        const Ref<LuCoin> coin = _coinSet->GetCoin(*this, value, !upright);
        if (!upright && Random::Next(100) < OnTheirBacks)
            coin->SetIsFlipped(!coin->IsFlipped());
        coin->SetWantsFlips(false);
        _coins.push_back(coin);
    }
    if (asTheyFall)
        Random::Shuffle(_coins);
    return _coins;
}

void MoneyView::PlaceCoins(const std::vector<int>& values, bool link) {
    const bool anywhere = int(CoinBounds.Width) == 0 || int(CoinBounds.Height) == 0;
    std::vector<Quenlow::Size> sizes;
    for (const Ref<LuCoin>& coin : GetCoins(values, true))
        sizes.push_back(coin->Size());
    std::vector<Ref<LuCoin>> inOrder;
    // The heap gives each coin's index along with its position, and its order becomes that of
    // _coins and of scanning. When linked, only the first coin can be dragged and the others
    // follow: with it at (100, 200), one at (130, 190) keeps an offset of (30, -10).
    for (const auto& [index, at] : CoinPlacement::Heap(sizes, anywhere ? SafeBounds() : CoinBounds)) {
        const Ref<LuCoin> coin = _coins[size_t(index)];
        coin->Place(at.X, at.Y, CoinLayer);
        if (link && !inOrder.empty())
            coin->MoveWith(inOrder.front(), at.X - inOrder.front()->X(), at.Y - inOrder.front()->Y(), 1);
        else
            _dragManager->AddDrag(*coin);
        Scanning()->Add(coin);
        inOrder.push_back(coin);
    }
    _coins = inOrder;
    // Who chooses the first thing that lights up shall not be led out.
    Scanning()->Add(ExitButton());
}

QString MoneyView::ListCoins() const {
    std::vector<Ref<LuCoin>> coins = _coins;
    std::ranges::stable_sort(coins, {}, [](const Ref<LuCoin>& coin) { return coin->Value(); });
    QStringList names;
    for (const Ref<LuCoin>& coin : coins)
        names += coin->MoneyDataInfo()->DisplayName();
    return names.join(", ");
}

Ref<LuCoin> MoneyView::ScanCurrency() const {
    return _scanCurrency.Live();
}

// Scanning has two states. With a coin chosen, the coins on the table drop out; with null they
// come back, unless they are linked. The old frame goes first, so no more than one is shown.
void MoneyView::SetScanCurrency(LuCoin* coin, bool highlight) {
    if (const Ref<NativeSprite> old = std::exchange(_scanHighlight, nullptr))
        old->Purge();
    _scanCurrency = coin;
    if (coin && highlight) {
        _scanHighlight = coin->CreateHighlight(Color(200, 255, 255, 255));
        Raise(*coin);
    }
    // Coins that move together are always chosen, also on their way.
    for (const Ref<LuCoin>& each : _coins)
        each->SetWantsToScan(!coin && !_linked);
    ResetScanning();
}

void MoneyView::Select(LuCoin& coin) {
    LuCoin& chosen = _linked ? *_coins.front() : coin;
    // One that lies in a holder already is hidden.
    if (!chosen.IsMoving() && chosen.Visible())
        SetScanCurrency(&chosen, !_linked);
}

void MoneyView::Raise(LuCoin& coin) {
    // Each raise takes a higher layer, 30001, then 30002, so the latest coin lies above those
    // raised before. Coins below CoinLayer and the one being dragged keep their place.
    if (coin.Z() >= CoinLayer && _dragManager->DragItem() != &coin)
        coin.SetZ(CoinLayer + ++_raised);
}

void MoneyView::PauseScanning(bool pause, ScanningDelay delay) {
    // A pause gets through at any time, but resuming is ignored during a drag; the drag manager's
    // CommandReturn resumes later.
    if (pause || !_dragManager->IsDragging())
        BaseView::PauseScanning(pause, delay);
}

bool MoneyView::HandleCommand(const CommandInfo& command) {
    if (command == ScanManager::ScanCommand()) {
        if (const Ref<LuCoin> coin = command.As<LuCoin>())
            Raise(*coin);
        return false;
    }
    if (command == _introFinished) {
        EndIntro();
        return true;
    }
    if (command == _speak) {
        // Meanwhile there may be something else to say.
        if (_sound && command.As<Sound>() == _sound)
            BeginSpeech();
        return true;
    }
    if (command == _dragManager->CommandReturn()) {
        PauseScanning(false);
        return true;
    }
    if (command == Currency::SelectCommand()) {
        const Ref<LuCoin> coin = command.As<LuCoin>();
        const bool isOnTable =
            coin && !coin->Destroyed() && std::find(_coins.begin(), _coins.end(), coin) != _coins.end();
        if (isOnTable)
            Select(*coin);
        return isOnTable;
    }
    if (command == ExitButton()->Command()) {
        // Nobody leaves with a coin in the hand.
        if (_dragManager->IsDragging())
            return true;
        // The exit is put off while a coin under way could still solve the last problem: the same
        // command comes back every 50 milliseconds, until the problem is solved or no coin is
        // under way.
        if (MayBeSolvedSoon()) {
            constexpr TimeSpan NextLook = std::chrono::milliseconds(50);
            QueueCommand(command, NextLook);
            return true;
        }
        // Once the last problem is solved the run is whole, even if the praise is cut short, so it
        // is stored; otherwise what is stored already is deleted.
        if (_solved && IsLastProblem())
            EndRun();
        else
            GiveUpRun();
    }
    return BaseView::HandleCommand(command);
}

// --- Speech ---

bool MoneyView::IsSpeaking() const {
    return _sound && _sound->IsPlayingAny();
}

void MoneyView::BeginSpeech() {
    StaticSound::KillSound();
    _sound->Play();
}

void MoneyView::EndSpeech() {
    StaticSound::PurgeSound(std::exchange(_sound, nullptr));
}

void MoneyView::PlayFeedback(bool positive) {
    using Feedback = KopResources::Sounds::Feedback;
    EndIntro();
    EndSpeech();
    _sound =
        Make<Sound>(this, positive ? Feedback::GetRandomPositiveFeedback() : Feedback::GetRandomNegativeFeedback());
    if (positive) {
        _solved = true;
        _sound->SetFinishCommand(_positiveFeedbackEnded);
        // There is nothing to choose until the next problem comes.
        PauseScanning(true);
    }
    // The sound waits until what is playing now is over. It goes along in the command, so that one
    // replaced meanwhile is recognised and not played.
    QueueCommand(_speak.SubCommand(_sound), StaticSound::TimeLeft());
}

void MoneyView::Play(const Text& text, const CommandInfo& finish, TimeSpan silenceBefore) {
    constexpr TimeSpan SilentTime = std::chrono::seconds(1);
    EndSpeech();
    const QString words = text.ToString();
    if (words == "=")
        _sound = Make<Sound>(this, LuResources::Speech::EqualsSign());
    else if (words == "+")
        _sound = Make<Sound>(this, LuResources::Speech::PlusSign());
    else
        _sound = Kopari::SpokenAmount::Of(*this, words);
    // Without a sound nothing would report the end, so the finish command is queued with a
    // second's delay and the caller goes on as usual.
    if (!_sound) {
        if (finish)
            QueueCommand(finish, SilentTime);
        return;
    }
    if (finish)
        StaticSound::SetSoundCommand(*_sound, finish);
    _sound->SetSilenceBefore(silenceBefore);
    BeginSpeech();
}

}
