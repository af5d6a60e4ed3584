/*
 * Runs the game in which coins go into the container that shows their worth. SetProblem works out
 * the sum and puts it on one container, with wrong but plausible amounts on the others. A coin
 * reaches a container by dragging, or by scanning through HandleCommand, and HandleDrop judges it.
 * A wrong drop brings the coins back for another try; after a correct one, the end of the positive
 * feedback leads to the next problem. The sum, the time of asking and the count of wrong attempts
 * are shared by these steps.
 */
#include "lumbrey/Match.h"

#include "geometry/RectUtils.h"
#include "host/ScanGroup.h"
#include "lumbrey/Container.h"
#include "lumbrey/DropButton.h"
#include "lumbrey/LuCoin.h"
#include "lumbrey/LuResources.h"
#include "lumbrey/ProblemGenerator.h"
#include "motion/DragManager.h"

#include <numeric>
#include <set>

namespace Lumbrey {

using namespace Quenlow;

namespace {

/// With so many kinds of coins there are four containers, otherwise two.
constexpr int KindsForFour = 5;
// Containers of both layouts use this same depth.
constexpr int TargetZ = 100;
/// What stays free around the containers; the exit button and the introduction need their room.
constexpr double SideMargin = 36, BottomMargin = 18, TopMargin = BottomMargin + 110;
/// After more wrong attempts than that, wrong containers disappear.
constexpr int PatientAttempts = 3;
/// Nobody sees a problem and answers it as quickly as that: such a press was meant for the one before.
constexpr auto QuickestAnswer = std::chrono::milliseconds(500);

}

void Match::Init(Kopari::KopWindow& window) {
    MoneyView::Init(window, PageId::Match, LuSystemLanguage::Options::Match());
    const Container& container = Container::Containers()[size_t(Prefs()->MatchContainer())];
    // Four kinds of coins give two containers, five give four.
    const int count = CoinSet()->Count() < KindsForFour ? 2 : 4;
    for (int i = 0; i < count; ++i) {
        _targets.push_back(Make<DropButton>(*this, *container.Image));
        Scanning()->Add(_targets.back());
    }
    // Comes after the containers, so that scanning offers the answers first.
    Scanning()->Add(ExitButton());
    const Rect room(LayoutBounds.X + SideMargin, LayoutBounds.Y + TopMargin, LayoutBounds.Width - 2 * SideMargin,
                    LayoutBounds.Height - TopMargin - BottomMargin);
    if (count == 2)
        LayOutTwo(room);
    else
        LayOutFour(room);
}

void Match::LayOutTwo(const Rect& room) {
    const Quenlow::Size size = _targets[0]->Size();
    const double y = RectUtils::Centered(size.Height, room.Y, room.Height);
    _targets[0]->Place(room.X, y, TargetZ);
    _targets[1]->Place(room.Right() - size.Width, y, TargetZ);
    // The coins get the space between the two containers, as high as the containers are and with a
    // gap on either side.
    CoinBounds =
        Rect(_targets[0]->Bounds().TopRight() + Point(Gap, 0), _targets[1]->Bounds().BottomLeft() - Point(Gap, 0));
}

void Match::LayOutFour(const Rect& room) {
    const Quenlow::Size size = _targets[0]->Size();
    const double right = room.Right() - size.Width, bottom = room.Bottom() - size.Height;
    // Clockwise from the top right, as scanning visits them.
    _targets[0]->Place(right, room.Y, TargetZ);
    _targets[1]->Place(right, bottom, TargetZ);
    _targets[2]->Place(room.X, bottom, TargetZ);
    _targets[3]->Place(room.X, room.Y, TargetZ);
    // The coins lie between the left and right columns. The area starts 50 below the top of the
    // room and reaches 72 into the lower row, so it is shorter than the room at both ends.
    CoinBounds = Rect(Point(room.X + size.Width + Gap, room.Y + 50), Point(right - Gap, bottom + 72));
}

Ref<SpeechResource> Match::IntroSpeech() const {
    return LuResources::Speech::MatchIntro();
}

Ref<ProblemGenerator> Match::GetProblemGenerator(const LuCoinSet& coins) {
    using Levels = std::vector<ProblemGenerator::Level>;
    return Make<ProblemGenerator>(
        coins.Values(), Levels{{1, 1}, {1, 2}, {1, 3}, {2, 2}, {2, 3}, {2, 4}, {3, 4}, {4, 4}, {3, 5}, {4, 6}, {4, 8}});
}

// Wrong amounts come from exchanging all coins of one kind for another kind. Coins of 1 and 5 are
// worth 6; with the kinds 1, 5, 10 and 25 the others are 2, 10, 11, 15, 26 and 30. The set drops
// duplicates, and the right amount is taken out because exchanging a kind for itself gives it
// again. The list can be shorter than count when there are few kinds, but it always has the right
// amount exactly once.
std::vector<int> Match::Amounts(const std::vector<int>& coins, const std::vector<int>& kinds, int count) {
    const int worth = std::accumulate(coins.begin(), coins.end(), 0);
    std::set<int> others;
    for (const int kind : coins)
        for (const int other : kinds)
            others.insert(worth + int(std::ranges::count(coins, kind)) * (other - kind));
    others.erase(worth);
    std::vector<int> amounts(others.begin(), others.end());
    Random::Shuffle(amounts);
    amounts.resize(std::min(amounts.size(), size_t(count - 1)));
    amounts.push_back(worth);
    // Without this second shuffle the right amount would always be the last.
    Random::Shuffle(amounts);
    return amounts;
}

bool Match::SetProblem(const std::vector<int>& values, const std::vector<int>&) {
    _askedAt = Quenlow::Window::Now();
    _worth = std::accumulate(values.begin(), values.end(), 0);
    const std::vector<int> amounts = Amounts(values, CoinSet()->Values(), int(_targets.size()));
    for (size_t i = 0; i < _targets.size(); ++i) {
        // Also brings back containers that HandleDrop hid during the last problem, and hides those
        // for which there is no amount.
        _targets[i]->SetVisible(i < amounts.size());
        if (i < amounts.size())
            _targets[i]->SetAmount(amounts[i]);
    }
    return true;
}

// Choosing a container by scanning needs a coin that was chosen before and no drag under way;
// anything else goes to MoneyView.
bool Match::HandleCommand(const CommandInfo& command) {
    if (command == PositiveFeedbackEnded()) {
        NextProblem();
        return true;
    }
    const Ref<DropButton> target = command.As<DropButton>();
    const Ref<LuCoin> chosen = ScanCurrency();
    if (command != DropButton::SelectCommand() || !target || !chosen || DragManager()->IsDragging())
        return MoneyView::HandleCommand(command);
    // The early press is swallowed, not passed on, and the chosen coin stays chosen. A press 400
    // ms after the problem appeared is ignored, one after 500 ms counts.
    if (target->ChosenAt() < _askedAt + QuickestAnswer)
        return true;
    // The coin is released and scanning paused while the container fetches it. HandleDrop undoes
    // both after a wrong answer.
    SetScanCurrency(nullptr);
    target->Fetch(*chosen);
    PauseScanning(true);
    return true;
}

void Match::HandleDrop(LuCoin& coins, DropButton& target) {
    const bool correct = target.Amount() == _worth;
    // Has to come before the count goes up: only an attempt with no wrong one before it enters the
    // results.
    if (IncorrectAttempts == 0)
        Record(target);
    // After a wrong answer the coins stay chosen, so a student who scans can go straight to
    // another container.
    SetScanCurrency(correct ? nullptr : &coins, false);
    PlayFeedback(correct);
    if (correct) {
        coins.Purge();
        return;
    }
    DragManager()->MoveBack(&coins, false);
    // The first three wrong containers stay; from the fourth wrong attempt on, the container just
    // tried disappears.
    if (++IncorrectAttempts > PatientAttempts)
        target.SetVisible(false);
    PauseScanning(false);
}

// Raises the problem number with each call, so calling it for later attempts too would count one
// problem several times.
void Match::Record(const DropButton& target) {
    const bool correct = target.Amount() == _worth;
    const QString worth = LuCoinSet::Convert(_worth, false, false);
    AddResults("Problem: " + QString::number(++_problemCount),
               correct ? worth : target.AmountText() + " placed in " + worth, correct);
}

}
