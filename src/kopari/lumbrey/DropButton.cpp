/*
 * Passes presses and coins on to the page. Click notes the moment of choice and leaves the rest to
 * KopButton, to which Init has given a command that carries this target. Coins come in through
 * HandleDrop, whether a finger lets them go or a journey begun by Fetch ends here. The page is
 * held weakly, so Click, WantsToScan and HandleDrop first look whether it still lives.
 */
#include "lumbrey/DropButton.h"

#include "geometry/RectUtils.h"
#include "lumbrey/CoinJourney.h"
#include "lumbrey/LuResources.h"
#include "lumbrey/Match.h"
#include "lumbrey/StaticSound.h"
#include "motion/DragManager.h"
#include "suite/KopResources.h"
#include "suite/SpokenAmount.h"

namespace Lumbrey {

using namespace Quenlow;

namespace {

/// Of coins that a switch has sent here, in units in 1/24 second.
constexpr double FetchSpeed = 20;

}

const CommandInfo& DropButton::SelectCommand() {
    static const CommandInfo command = CommandInfo::Create();
    return command;
}

void DropButton::Init(Match& page, ButtonResource& picture) {
    KopButton::Init(page, &picture);
    _page = &page;
    SetCommand(SelectCommand().SubCommand(this));
    page.DragManager()->AddDrop(*this);
}

void DropButton::SetAmount(int cents) {
    _amount = cents;
    SetButtonCaption(Make<ButtonCaption>(Make<TextResource>(AmountText()), LuResources::Fonts::Match(),
                                         DefaultButtonColors, CaptionShadow::True));
    // The caption and the spoken clips are renewed together from the same cents, so that what is
    // read and what is heard agree.
    const std::vector<Ref<SpeechResource>> speech = Kopari::SpokenAmount::Clips(cents);
    SetScanSpeakSounds({speech.begin(), speech.end()});
    // Whoever works with the keys still stands here.
    if (VisibleFocus() == this)
        SayName();
}

QString DropButton::AmountText() const {
    return LuCoinSet::Convert(_amount, false, false);
}

void DropButton::Fetch(LuCoin& coins) {
    const Rect place = RectUtils::Centered(coins.Size(), Bounds());
    // The handler takes the same way as a drop by hand. Coins that are caught on the way never get
    // here, so the page hears nothing of them.
    Make<CoinJourney>(coins, place.X, place.Y, FetchSpeed)->Arrived.Add(this, [this](LuCoin& arrived) {
        HandleDrop(arrived);
    });
}

void DropButton::Click(bool longPress) {
    const Ref<Match> page = _page.Live();
    if (!page || page->DragManager()->IsDragging())
        return;
    // A finger that has lain there for longer only listens: then a switch or a key has chosen.
    const TimeSpan now = Quenlow::Window::Now(), pressed = PressedAt();
    // If LongPress were 1 second, a press at 10.0 that clicks at 10.2 would count as chosen at
    // 10.0. A click at 12.0 would count from 12.0, as the old press didn't cause it.
    _chosenAt = now - pressed > LongPress ? now : pressed;
    KopButton::Click(longPress);
}

void DropButton::PlayClickSound() {
    StaticSound::SpeakAmount(*this, _amount);
}

bool DropButton::WantsToScan() const {
    const Ref<Match> page = _page.Live();
    return page && page->ScanCurrency() && AcceptDrops();
}

bool DropButton::HandleDrop(NativeSprite& sprite) {
    const Ref<Match> page = _page.Live();
    auto* coins = dynamic_cast<LuCoin*>(&sprite);
    if (!page || !coins)
        return false;
    // The answer is true whatever the page makes of the coins: it only says that they were coins
    // and that the page was there to take them.
    page->HandleDrop(*coins, *this);
    return true;
}

}
