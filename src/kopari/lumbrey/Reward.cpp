/*
 * Runs a show that is driven by the commands of its own animations. Init starts the praise and the
 * music and sends the coins off; each arrival leads to Burst, each departure is counted, and the
 * last departure calls Gather for the next run. The counts of arrived and gone coins keep the runs
 * in step, so Gather sets both to 0 before any coin moves.
 */
#include "lumbrey/Reward.h"

#include "core/Random.h"
#include "framework/Text.h"
#include "lumbrey/LuCoin.h"
#include "lumbrey/LuResources.h"
#include "motion/Animation.h"
#include "motion/MoveTo.h"
#include "resources/Sound.h"
#include "suite/KopResources.h"

namespace Lumbrey {

using namespace Quenlow;
using Kopari::KopResources;

namespace {

constexpr size_t Coins = 6;
constexpr int Runs = 4;
constexpr double Speed = 30;
constexpr int CoinZ = 900, PraiseZ = 9000;

}

void Reward::Init(Kopari::KopWindow& window) {
    BaseView::Init(window);
    _explosion = Make<Sound>(this, LuResources::Sound::CoinExplosion());
    AddPraise();
    AddCoins(window);
    // Needs the coins that AddCoins has just made.
    Gather();
    _music = Make<Sound>(this, LuResources::Music::Reward());
    _music->Play();
}

void Reward::AddPraise() {
    // There is nothing to go on with.
    Ref<SpeechResource> praise;
    do
        praise = KopResources::Sounds::Feedback::GetRandomPositiveFeedback();
    while (praise->Text() == Kopari::KopEnglish::Feedback::PleaseContinue());
    const Ref<Text> text = Make<Text>(*this, praise->Text(), LuResources::Fonts::Large(), Colors::White());
    text->Place((Width() - text->Width()) / 2, (Height() - text->Height()) / 2, PraiseZ);
    _praise = Make<Sound>(this, praise);
    _praise->Play();
}

void Reward::AddCoins(const Kopari::KopWindow& window) {
    const Ref<LuCoinSet> kinds = LuCoinSet::CreateSet(window, false);
    const std::vector<int> values = kinds->Values();
    for (size_t i = 0; i < Coins; ++i) {
        // The kinds repeat when there are fewer than six: four kinds give 0, 1, 2, 3, 0, 1.
        _coins.push_back(kinds->GetCoin(*this, values[i % values.size()], true));
        // They are only there to be looked at.
        _coins.back()->SetWantsToScan(false);
    }
}

void Reward::Gather() {
    constexpr double SideMargin = 100, TopMargin = 50, GatherOpacity = 0.7;
    // Compared before it is raised: the calls that find 0 to 3 start a run, and the one that finds
    // 4, after the fourth run, leaves the page.
    if (_runs++ == Runs) {
        QueuePage(PageId::Intro);
        return;
    }
    _arrived = _gone = 0;
    const Rect safe = SafeBounds();
    const double x = safe.X + SideMargin + Random::Next(int(safe.Width - 2 * SideMargin));
    const double y = safe.Y + TopMargin + Random::Next(int(safe.Height - 2 * TopMargin));
    for (const Ref<LuCoin>& coin : _coins) {
        coin->SetOpacity(GatherOpacity);
        // Whatever their size, the coins start with their centres at one point, 50 below the
        // bottom edge.
        coin->Place((Width() - coin->Width()) / 2, Height() + (100 - coin->Height()) / 2, CoinZ);
        // The command carries the coin, so that HandleCommand can tell Burst which one has
        // arrived.
        coin->MoveTo(x + coin->Width() / 2, y + coin->Height() / 2, Speed, _coinArrived.SubCommand(coin));
    }
}

void Reward::Burst(LuCoin& coin) {
    constexpr TimeSpan FadeDuration = std::chrono::seconds(1);
    // One explosion serves the whole run.
    if (_arrived++ == 0)
        _explosion->Play();
    const size_t place = size_t(std::find(_coins.begin(), _coins.end(), Ref<LuCoin>(&coin)) - _coins.begin());
    // Three go up and three go down: to the left, straight, and to the right.
    const int across = int(place % 3) - 1;
    const int down = place < 3 ? -1 : 1;
    const double x = across < 0 ? -coin.Width() : across > 0 ? Width() : coin.X();
    // A coin going sideways rises or falls as far as it is from the right edge. On a page 1000
    // wide, coin 0 at (300, 400) goes left and up to y = 400 - 700 = -300. The middle ones just
    // leave at the top or bottom.
    const double y = across != 0 ? coin.Y() + down * (Width() - coin.X()) : down < 0 ? -coin.Height() : Height();
    coin.MoveTo(x, y, Speed, _coinGone);
    // The fade waits for the last arrival, so that all coins fade together though some are already
    // on their way out.
    if (_arrived < Coins)
        return;
    for (const Ref<LuCoin>& each : _coins) {
        each->SetOpacity(1);
        each->Fade(0, FadeDuration);
    }
}

bool Reward::HandleCommand(const CommandInfo& command) {
    if (command == _coinArrived) {
        if (const Ref<LuCoin> coin = command.As<LuCoin>())
            Burst(*coin);
        return true;
    }
    if (command == _coinGone) {
        if (++_gone == Coins)
            Gather();
        return true;
    }
    return BaseView::HandleCommand(command);
}

void Reward::Purge() {
    // Sounds that Init hasn't made yet are null.
    for (const Ref<Sound>& sound : {_explosion, _praise, _music})
        if (sound)
            sound->Purge();
    BaseView::Purge();
}

}
