/*
 * Shows one coin of a tray enlarged beside buttons with its names. The base's Init first provides
 * the coin set; then the tray is filled, and its first coin is displayed. With no problem
 * generator the base never deals coins of its own, so those in the tray stay. Speaking a name
 * deactivates the other buttons and pauses scanning until the end of the sound comes back as a
 * command, which undoes both.
 */
#include "lumbrey/Name.h"

#include "geometry/RectUtils.h"
#include "host/ScanGroup.h"
#include "lumbrey/Arrow.h"
#include "lumbrey/LuCoin.h"
#include "lumbrey/LuResources.h"
#include "lumbrey/StaticSound.h"
#include "lumbrey/TextButton.h"
#include "suite/KopProgress.h"
#include "suite/KopResources.h"
#include "suite/SpokenAmount.h"

namespace Lumbrey {

using namespace Quenlow;

namespace {

constexpr double TrayHeight = 185;
constexpr int TrayZ = 90, CoinZ = 100, LargeZ = 200;
/// Between the names, and between them and the edge of the page.
constexpr double NameGap = 32;

}

void Name::Init(Kopari::KopWindow& window) {
    MoneyView::Init(window, PageId::Name, nullptr);
    Progress()->SetVisible(false);
    LayOutTray();
    Display(*Coins().front());
}

Ref<SpeechResource> Name::IntroSpeech() const {
    return LuResources::Speech::NameIntro();
}

void Name::LayOutTray() {
    const std::vector<Ref<LuCoin>>& coins = GetCoins(CoinSet()->Values(), false);
    // Three gaps plus one per coin: the row itself needs one gap fewer than there are coins, which
    // leaves two at either end. With a gap of 10 and coins 50, 60 and 70 wide this gives 240; the
    // row is then centred as 240 - 40 = 200, which is 180 and two gaps.
    double width = 3 * Gap;
    for (const Ref<LuCoin>& coin : coins)
        width += coin->Width() + Gap;
    const Ref<Sprite> tray = Make<Sprite>(*this, *LuResources::Images::CoinTray());
    tray->SetSize({std::max(width, tray->Width()), TrayHeight});
    tray->Place(RectUtils::Centered(tray->Width(), Width()), LayoutBounds.Bottom() - TrayHeight - Gap, TrayZ);
    _tray = tray->Bounds();

    double x = _tray.X + RectUtils::Centered(width - 4 * Gap, _tray.Width);
    for (const Ref<LuCoin>& coin : coins) {
        coin->Place(x, RectUtils::Centered(coin->Height(), _tray.Y, _tray.Height), CoinZ);
        coin->SetCommand(_choose.SubCommand(coin));
        Scanning()->Add(coin);
        x += coin->Width() + Gap;
    }
    Scanning()->Add(ExitButton());

    const Ref<Arrow> arrow = Make<Arrow>(*this);
    // The area begins at the tray's top but is 40 shorter, so the arrow sits 20 above the tray's
    // middle.
    const Rect beside(SafeBounds().X, _tray.Y, _tray.X - SafeBounds().X, TrayHeight - 40);
    const Rect place = RectUtils::Centered(arrow->Size(), beside);
    arrow->Place(place.X, place.Y, CoinZ);
}

void Name::Display(LuCoin& coin) {
    if (_chosen) {
        _chosen->SetWantsToScan(true);
        _chosen->SetHighlight(false);
        _large->Purge();
    }
    _chosen = &coin;
    _chosen->SetWantsToScan(false);
    _chosen->SetHighlight(true);

    _large = coin.GetEnlarged();
    // The names have to be in place first, since the large coin keeps clear of them. Adding it to
    // scanning after them also puts it between the small coin and the names.
    ShowNames(*coin.MoneyDataInfo());
    Scanning()->AddAfter(&coin, _large);

    constexpr double Shift = 45;
    const double middle = SafeBounds().X + SafeBounds().Width / 3 + Shift;
    _large->Place(std::min(middle - _large->Width() / 2, _names.front()->X() - NameGap - _large->Width()),
                  (_tray.Y - _large->Height()) / 2, LargeZ);
}

void Name::ShowNames(const LuCoinInfo& kind) {
    StaticSound::KillSound();
    for (const Ref<TextButton>& name : std::exchange(_names, {}))
        name->Purge();
    _nextName = 0;
    // Starting at minus one gap cancels the gap after the last name: three buttons 60 high give 3
    // * 92 - 32 = 244.
    double width = 0, height = -NameGap;
    for (int i = 0; i < kind.Names().size(); ++i) {
        const Ref<TextButton> name = Make<TextButton>(*this, kind.Names()[i]);
        const std::vector<Ref<SpeechResource>> speech = kind.GetNameSpeech(i);
        name->SetScanSpeakSounds({speech.begin(), speech.end()});
        name->SetClickSound(nullptr);
        width = std::max(width, name->ButtonBounds().Width);
        height += name->ButtonBounds().Height + NameGap;
        _names.push_back(name);
    }
    const Rect safe = SafeBounds();
    // The names begin two thirds across, or further left if the widest wouldn't fit.
    const double x = std::min(safe.X + safe.Width * 2 / 3, safe.Right() - width - NameGap);
    double y = (_tray.Y - height) / 2;
    IScannable* before = _chosen;
    for (const Ref<TextButton>& name : _names) {
        name->Place(x, y + RectUtils::Centered(name->Height(), name->ButtonBounds().Height), CoinZ);
        y += name->ButtonBounds().Height + NameGap;
        Scanning()->AddAfter(before, name);
        before = name;
    }
}

bool Name::HandleCommand(const CommandInfo& command) {
    if (command == _choose) {
        if (const Ref<LuCoin> coin = command.As<LuCoin>())
            Display(*coin);
        PauseScanning(false, ScanningDelay::Reset);
        return true;
    }
    if (command == _spoken) {
        OnSpoken();
        return true;
    }
    // A coin is only looked at; nothing is waiting for it.
    if (command == Currency::SelectCommand())
        return true;
    // With three names, presses say 0, 1, 2 and then 0 again. A press while something is spoken is
    // swallowed and doesn't skip a name.
    if (command == _large->FlipCommand()) {
        if (!StaticSound::IsPlaying()) {
            Speak(_nextName);
            _nextName = (_nextName + 1) % _names.size();
        }
        return true;
    }
    for (size_t i = 0; i < _names.size(); ++i)
        if (command == _names[i]->Command()) {
            Speak(i);
            return true;
        }
    return MoneyView::HandleCommand(command);
}

void Name::Speak(size_t index) {
    const Ref<TextButton> speaking = _names[index];
    // Speech that doesn't begin has no end to wait for either.
    if (StaticSound::IsPlaying(speaking))
        return;
    const Ref<Sound> speech = Kopari::SpokenAmount::Chain(*this, _chosen->MoneyDataInfo()->GetNameSpeech(int(index)));
    for (const Ref<TextButton>& name : _names)
        name->SetActive(name == speaking);
    EndIntro();
    PauseScanning(true);
    StaticSound::SetSoundCommand(*speech, _spoken);
    StaticSound::PlaySound(speaking, speech, true);
}

void Name::OnSpoken() {
    for (const Ref<TextButton>& name : _names)
        name->SetActive(true);
    PauseScanning(false);
}

}
