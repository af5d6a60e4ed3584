/*
 * Has coins sorted into one holder for each kind and then adds up the amounts. SetProblem prepares
 * the places, and the holders answer with commands: a judged coin is recorded and, if right,
 * purged, while an accepted one renews the amount shown. When no coin remains, either a spoken sum
 * or a mere pause begins. The sum is a chain in which the end of each term's speech brings on the
 * next, and it ends in the same pause. Timer and skip button both lead to EndProblem, which clears
 * up and asks for the next problem.
 */
#include "lumbrey/Sort.h"

#include "framework/Text.h"
#include "geometry/RectUtils.h"
#include "host/ScanGroup.h"
#include "lumbrey/LuResources.h"
#include "lumbrey/PeriodicalTimer.h"
#include "lumbrey/ProblemGenerator.h"
#include "lumbrey/StaticSound.h"
#include "motion/DragManager.h"
#include "motion/MoveTo.h"
#include "suite/KopButton.h"

namespace Lumbrey {

using namespace Quenlow;

namespace {

constexpr ButtonColors AmountColors{Colors::White(), Colors::LightGray(), Colors::Yellow(), Colors::Gray()};
constexpr auto PauseAfterSum = std::chrono::seconds(2);
constexpr int SumZ = 4000;
constexpr double WidestGap = 72;
/// Of an amount that flies into the sum, in units in 1/24 second.
constexpr double SumSpeed = 30;
constexpr auto GrowTime = std::chrono::milliseconds(150);

}

void Sort::Init(Kopari::KopWindow& window) {
    MoneyView::Init(window, PageId::Sort, LuSystemLanguage::Options::Sort());
    _pause = Make<PeriodicalTimer>(*this, PauseAfterSum);
    _skipButton = Make<Kopari::KopButton>(*this, LuResources::Buttons::Next(), LuResources::Speech::Next(),
                                          CommandInfo::Create(), KeyInfo());
    // Mirrors the exit button: as far from the right edge as that one is from the left.
    _skipButton->Place(Width() - ExitButton()->X() - _skipButton->Width(), ExitButton()->Y(), ExitButton()->Z());
    _skipButton->SetVisible(false);
    Scanning()->AddFirst(_skipButton);
}

Ref<SpeechResource> Sort::IntroSpeech() const {
    return LuResources::Speech::SortIntro();
}

Ref<ProblemGenerator> Sort::GetProblemGenerator(const LuCoinSet& coins) {
    using Levels = std::vector<ProblemGenerator::Level>;
    // Answers lead no higher than level 6, which is {5, 10}: five kinds among ten coins.
    constexpr int MaxLevel = 6;
    const Levels levels{{2, 4}, {2, 6}, {3, 6}, {3, 8}, {4, 8}, {4, 10}, {5, 10}, {5, 12}};
    return Make<ProblemGenerator>(coins.Values(), levels, MaxLevel);
}

bool Sort::SetProblem(const std::vector<int>& values, const std::vector<int>& differentCoins) {
    _remainingCoins = int(values.size());
    _tried.clear();
    // Places are kept while the number of kinds stays the same; only their coins are exchanged
    // below.
    if (_places.size() != differentCoins.size())
        SetPlaces(differentCoins.size());
    for (size_t i = 0; i < _places.size(); ++i) {
        const Place& place = _places[i];
        place.Holder->Set(*CoinSet()->GetByValue(differentCoins[i]));
        // Kept places may still be inactive, with their amounts hidden, from the last sum.
        place.Holder->SetActive(true);
        place.Amount->SetVisible(true);
        ShowAmount(place);
    }
    return false;
}

void Sort::SetPlaces(size_t count) {
    for (; _places.size() > count; _places.pop_back()) {
        const Place& last = _places.back();
        // The holder is withdrawn as a drop target before it is purged, so that no coin can be
        // dropped on a dead one.
        DragManager()->RemoveDrop(last.Holder);
        last.Amount->Purge();
        last.Holder->Purge();
    }
    while (_places.size() < count) {
        _places.push_back({Make<CoinHolder>(*this), Make<Button>(*this, LuResources::Buttons::Border())});
        DragManager()->AddDrop(*_places.back().Holder);
    }
    LayOutPlaces();
}

void Sort::LayOutPlaces() {
    // The places are made alike, so the first one gives the sizes for all; there must be at least
    // one.
    const Quenlow::Size holder = _places.front().Holder->Size();
    const Quenlow::Size amount = _places.front().Amount->Size();
    // The free width is split into one gap more than there are holders: 600 of room and three
    // holders of 100 leave 300 / 4 = 75.
    const double gap = (LayoutBounds.Width - holder.Width * double(_places.size())) / double(_places.size() + 1);
    const double y = LayoutBounds.Bottom() - holder.Height - amount.Height - Gap;
    double x = LayoutBounds.X + gap;
    for (const Place& place : _places) {
        place.Holder->Place(x, y);
        place.Amount->Place(x + RectUtils::Centered(amount.Width, holder.Width), y + holder.Height + Gap / 2);
        Scanning()->Add(place.Holder);
        x += holder.Width + gap;
    }
    const double left = ExitButton()->Bounds().Right() + Gap;
    // A coin that slips a little under the finger isn't put into a holder.
    const double top = LayoutBounds.Y + FrameWidth;
    // Coins get the room between the exit button and the same margin on the right, down to a Gap
    // above the holders.
    CoinBounds = {left, top, Width() - 2 * left, y - Gap - top};
}

void Sort::ShowAmount(const Place& place) {
    const Ref<TextResource> amount = Make<TextResource>(LuCoinSet::Convert(place.Holder->Total(), false, false));
    place.Amount->SetButtonCaption(
        Make<ButtonCaption>(amount, LuResources::Fonts::Sort(), AmountColors, CaptionShadow::False));
}

bool Sort::HandleCommand(const CommandInfo& command) {
    if (command == _termArrived || command == _termSpoken) {
        // The sum may have been skipped meanwhile.
        const Ref<Text> term = command.As<Text>();
        if (term && !term->Destroyed())
            command == _termArrived ? SpeakTerm(*term) : OnTermSpoken(*term);
        return true;
    }
    if (command == _pause->TimerCommand() || command == _skipButton->Command()) {
        // A timer command may still be queued when the skip button has ended the problem. With no
        // pause running and no sum left it does nothing, so the next problem isn't skipped as
        // well.
        if (_pause->Running() || !_sum.empty())
            EndProblem();
        return true;
    }
    for (const Place& place : _places)
        if (command == place.Amount->Command()) {
            StaticSound::SpeakAmount(*place.Amount, place.Holder->Total());
            return true;
        }
    return HandleHolder(command) || MoneyView::HandleCommand(command);
}

bool Sort::HandleHolder(const CommandInfo& command) {
    if (const auto* result = command.Value<CoinHolder::Result>()) {
        OnJudged(*result);
        return true;
    }
    const Ref<CoinHolder> holder = command.As<CoinHolder>();
    if (holder && command == CoinHolder::AcceptCommand()) {
        OnAccepted(*holder);
        return true;
    }
    const Ref<LuCoin> chosen = ScanCurrency();
    // Selecting a holder means something only when scanning has chosen a coin and none is being
    // dragged. Otherwise the command is passed on to MoneyView.
    if (!holder || command != CoinHolder::SelectCommand() || !chosen || DragManager()->IsDragging())
        return false;
    SetScanCurrency(nullptr);
    holder->Fetch(*chosen);
    // OnAccepted lets scanning go on.
    PauseScanning(true);
    return true;
}

void Sort::OnJudged(const CoinHolder::Result& result) {
    const Ref<LuCoin> coin = result.Coin.Lock();
    const Ref<CoinHolder> holder = result.Holder.Lock();
    // The result holds both weakly, so either may be gone by now.
    if (!coin || !holder)
        return;
    if (result.Correct) {
        // The holder shows a copy that slides down. Whoever leaves meanwhile has sorted them all.
        coin->Purge();
        if (std::ranges::all_of(Coins(), &LuCoin::Destroyed, &Ref<LuCoin>::Get))
            SetSolved();
    } else {
        ++IncorrectAttempts;
    }
    // Only the first try of a coin goes into the results. A coin first put wrong and then right
    // stays recorded as wrong, though later mistakes still raise IncorrectAttempts.
    if (std::ranges::any_of(_tried, [&](const Weak<LuCoin>& tried) { return tried == coin.Get(); }))
        return;
    // While nothing has been tried, this is the problem's first result: it alone gets the title,
    // and the number rises once for each problem.
    const QString title = _tried.empty() ? "Problem: " + QString::number(++_problemCount) : QString();
    const QString name = coin->MoneyDataInfo()->DisplayName();
    _tried.push_back(coin);
    AddResults(title, result.Correct ? name : name + " placed in " + holder->Label(), result.Correct);
}

void Sort::OnAccepted(const CoinHolder& holder) {
    // The amount is renewed before the coins are counted down, because BeginSum copies the
    // captions.
    for (const Place& place : _places)
        if (place.Holder.Get() == &holder)
            ShowAmount(place);
    if (--_remainingCoins == 0)
        OnAllSorted();
    PauseScanning(false, ScanningDelay::Reset);
}

void Sort::OnAllSorted() {
    if (Prefs()->SortAnimation()->Value())
        BeginSum();
    else
        _pause->Start();
}

void Sort::BeginSum() {
    ExitButton()->SetVisible(false);
    _skipButton->SetVisible(true);
    int total = 0;
    for (const Place& place : _places) {
        place.Holder->SetActive(false);
        total += place.Holder->Total();
        // Every amount but the first has a plus before it: three places give a + b + c = total,
        // seven terms.
        if (!_sum.empty())
            AddToSum("+");
        const Ref<Text> caption = place.Amount->CaptionText();
        const Ref<Text> amount = AddToSum(caption->ToString());
        // The copy takes over the caption's place before that is hidden, so the amount seems to
        // fly off by itself. Amounts are thus visible from the start, signs and total are not, and
        // ShowTerm tells them apart by that.
        amount->SetLocation(caption->AbsoluteInView());
        amount->SetVisible(true);
        place.Amount->SetVisible(false);
    }
    AddToSum("=");
    AddToSum(LuCoinSet::Convert(total, false, true));
    // Waits for the last term, since the gaps depend on the width of all.
    SpreadSum();
    ShowTerm(*_sum.front().Text);
}

Ref<Text> Sort::AddToSum(const QString& text) {
    const Ref<Text> term = Make<Text>(*this, Make<TextResource>(text), LuResources::Fonts::Sort(), Colors::White());
    term->SetZ(SumZ);
    term->SetVisible(false);
    term->SetScalePivot(BoundsJustify::MiddleCenter);
    // Position and scale are filled in by SpreadSum.
    _sum.push_back({term, 0, 1});
    return term;
}

void Sort::SpreadSum() {
    double width = 0;
    for (const Term& term : _sum)
        width += term.Text->Width();
    const Rect room = SafeBounds();
    // Seven terms 640 wide in a room of 1000 get gaps of 360 / 8 = 45, and the first begins at 45.
    // Short sums stop at the widest gap and stand in the middle.
    const double gap = std::min((room.Width - width) / double(_sum.size() + 1), WidestGap);
    double x = room.X + RectUtils::Centered(width + gap * double(_sum.size() - 1), room.Width);
    // Terms grow about their middle, by at most three quarters of a gap on each side. At a gap of
    // 45, one 135 wide grows to 1.5 times its size, about 34 to each side; one 60 wide would reach
    // 2.125 and is held at 2.
    for (Term& term : _sum) {
        // What is being spoken grows, without touching its neighbours.
        term.SpokenScale = std::min(2.0, 1 + 1.5 * gap / term.Text->Width());
        term.X = x;
        x += term.Text->Width() + gap;
    }
}

std::vector<Sort::Term>::iterator Sort::FindTerm(const Text& text) {
    // Callers use the result without a test. That holds because EndProblem purges the terms it
    // takes out, and HandleCommand drops the commands of destroyed ones.
    return std::ranges::find(_sum, &text, [](const Term& term) { return term.Text.Get(); });
}

void Sort::ShowTerm(Text& text) {
    const auto term = FindTerm(text);
    const double y = CoinBounds.Y + RectUtils::Centered(text.Height(), CoinBounds.Height);
    if (!text.Visible()) {
        text.Place(term->X, y);
        text.SetVisible(true);
        SpeakTerm(text);
    } else if (term == _sum.begin()) {
        // Scanning comes to the button that skips the sum, and names it.
        text.MoveTo(term->X, y, SumSpeed, _termArrived.SubCommand(&text));
    } else {
        // Nobody says anything in the middle of the sum.
        const TimeSpan way = MoveTo::DurationFromSpeed(text, {term->X, y}, SumSpeed);
        // Flight and silence last equally long, so the amount is spoken as it lands and needs no
        // arrival command.
        text.MoveTo(term->X, y, way);
        SpeakTerm(text, way);
    }
}

void Sort::SpeakTerm(Text& text, TimeSpan silenceBefore) {
    // Growth is spread over the flight, if there is one, and ends 150 ms after it.
    text.ScaleTo(FindTerm(text)->SpokenScale, silenceBefore + GrowTime);
    Play(text, _termSpoken.SubCommand(&text), silenceBefore);
}

void Sort::OnTermSpoken(Text& text) {
    text.ScaleTo(1, GrowTime);
    const auto term = FindTerm(text);
    // The total is the last term; after it the pause runs, and its command ends the problem.
    if (std::next(term) == _sum.end())
        _pause->Start();
    else
        ShowTerm(*std::next(term)->Text);
}

void Sort::EndProblem() {
    _pause->Stop();
    EndSpeech();
    StaticSound::KillSound();
    // The list is emptied before the first text is purged, so nothing can find a dead term in it.
    for (const Term& term : std::exchange(_sum, {}))
        term.Text->Purge();
    ExitButton()->SetVisible(true);
    _skipButton->SetVisible(false);
    NextProblem();
}

}
