/*
 * Takes coins into a box and sorts out the wrong ones, step by step through commands that the
 * holder sends itself. A dropped or fetched coin travels to the slot, where TakeIn hides it and
 * lets a copy slide in. Judge then sends the copy either to the stack, which ends in Accept, or
 * back to the slot, which ends in ThrowOut and the return of the real coin. The page hears of the
 * judgment and of the acceptance by separate commands. Presses and switches go through Say and
 * Choose instead.
 */
#include "lumbrey/CoinHolder.h"

#include "controls/Button.h"
#include "framework/PlacementUtils.h"
#include "framework/Text.h"
#include "lumbrey/CoinJourney.h"
#include "lumbrey/LuResources.h"
#include "lumbrey/Sort.h"
#include "lumbrey/StaticSound.h"
#include "motion/DragManager.h"
#include "resources/Sound.h"

namespace Lumbrey {

using namespace Quenlow;

namespace {

/// The front, behind which coins disappear, within the picture.
constexpr Rect Front{0, 33, 176, 205};
/// The upper and lower edge of the slot, and where the bottom of a coin hovers before it slides in.
constexpr double SlotBottom = 53, SlotHeight = 40, HoverBottom = SlotBottom - SlotHeight / 3;
// Where the top of a copy comes to while it is being judged: 53 - 5 = 48, measured from the top of
// the holder.
constexpr double Inside = SlotBottom - 5;
/// The lower edge of the window in the front, behind which the coins pile up.
constexpr double StackBottom = 224;
/// Speeds inside the holder and on the way there, in units in 1/24 second.
constexpr double CoinSpeed = 5, FetchSpeed = 20;
constexpr auto PressedTime = std::chrono::milliseconds(500);
/// Coins in the holder lie below its front.
constexpr int FrontZ = 100, LabelZ = FrontZ + 2;
constexpr int HolderZ = 10;
constexpr Color Glow{150, 181, 230, 233};

// The copy is drawn scaled, so its plain height would put its lower edge in the wrong place.
double SeenHeight(const LuCoin& copy) {
    return copy.Height() * copy.ScaleY();
}

}

// Made at the first call and shared by all holders; the subcommand's argument tells which holder
// is meant.
const CommandInfo& CoinHolder::SelectCommand() {
    static const CommandInfo command = CommandInfo::Create();
    return command;
}

const CommandInfo& CoinHolder::ResultsCommand() {
    static const CommandInfo command = CommandInfo::Create();
    return command;
}

const CommandInfo& CoinHolder::AcceptCommand() {
    static const CommandInfo command = CommandInfo::Create();
    return command;
}

void CoinHolder::Init(Sort& page) {
    using Images = LuResources::Images;
    Sprite::Init(page, *Images::CoinHolderBack());
    _page = &page;
    SetHighlightInfo(Images::CoinHolderHighlight());
    SetZ(HolderZ);
    const auto addPart = [&](SpriteResource& picture, int z, bool visible) {
        const Ref<Sprite> part = Make<Sprite>(page, picture);
        part->MoveWith(this, RectUtils::Centered(part->Width(), Width()), RectUtils::Centered(part->Height(), Height()),
                       z);
        part->SetVisible(visible);
        return part;
    };
    _glow = addPart(*Images::CoinHolderHighlight(), 0, false);
    _glow->SetBackColor(Glow);
    addPart(*Images::CoinHolderUp(), FrontZ, true);
    // Lies one step above the raised front, so showing it is enough to cover that one, which stays
    // visible throughout.
    _frontDown = addPart(*Images::CoinHolderDown(), FrontZ + 1, false);
    ClickSound = Make<Sound>(&page, LuResources::Sound::Bing());
    _drop = Make<Sound>(&page, LuResources::Sound::CoinFlip());
    _bloop = Make<Sound>(&page, LuResources::Sound::Bloop());
}

void CoinHolder::Set(const LuCoinInfo& kind) {
    Empty();
    _value = kind.Value();
    // Without a click sound, Say speaks the value.
    ClickSound = nullptr;
    SetScanSpeakSounds(kind.GetValueSpeech());
    if (_label)
        _label->Purge();
    _label = Make<Text>(*Owner(), Make<TextResource>(kind.DisplayName()), LuResources::Fonts::Big(), Colors::Black());
    // A third of the free height goes above the label: in a holder 240 high, a label of 30 begins
    // at 70.
    _label->MoveWith(this, RectUtils::Centered(_label->Width(), Width()), (Height() - _label->Height()) / 3, LabelZ);
    _label->SetIgnoreMouse(true);
}

QString CoinHolder::Label() const {
    return _label ? _label->ToString() : QString();
}

// The list is emptied before the copies are purged. A command still under way for one of them is
// turned away by HandleCommand, so a coin from before can't count for the new value.
void CoinHolder::Empty() {
    for (const Ref<LuCoin>& coin : std::exchange(_coins, {}))
        coin->Purge();
    _right = _accepted = 0;
}

void CoinHolder::Say() {
    const Ref<Sort> page = _page.Live();
    if (!page || !_active)
        return;
    // The front comes up again by command after half a second, or earlier when the mouse leaves.
    _frontDown->SetVisible(true);
    page->QueueCommand(_release, PressedTime);
    if (ClickSound)
        StaticSound::PlaySound(this, ClickSound, false);
    else
        StaticSound::SpeakAmount(*this, _value);
}

void CoinHolder::Choose() {
    if (const Ref<Sort> page = _page.Live(); page && _active)
        page->QueueCommand(SelectCommand().SubCommand(this));
}

void CoinHolder::ScanSelect() {
    Say();
    Choose();
}

void CoinHolder::OnMouseDown(Point mouse, int clicks) {
    Sprite::OnMouseDown(mouse, clicks);
    _pressed = Quenlow::Window::Now();
    Say();
}

void CoinHolder::OnMouseUp(Point mouse) {
    Sprite::OnMouseUp(mouse);
    // The exchange clears the press in either case, so one press chooses at most once. OnFrame has
    // cleared it already if it lasted too long.
    if (std::exchange(_pressed, std::nullopt) && !mouse.IsEmpty())
        Choose();
}

void CoinHolder::OnFrame() {
    ScannableSprite::OnFrame();
    // A finger that rests only listens. A tap that ended while the program was busy has been heard before.
    if (_pressed && Quenlow::Window::Now() > *_pressed + Button::LongPress)
        _pressed.reset();
}

void CoinHolder::OnMouseEnter(Point mouse) {
    Sprite::OnMouseEnter(mouse);
    _glow->SetVisible(true);
}

void CoinHolder::OnMouseExit(Point mouse) {
    Sprite::OnMouseExit(mouse);
    _frontDown->SetVisible(false);
    _glow->SetVisible(false);
}

// A holder takes its turn only while the page has a coin chosen that could go into it.
bool CoinHolder::WantsToScan() const {
    const Ref<Sort> page = _page.Live();
    return page && page->ScanCurrency() && AcceptDrops();
}

Rect CoinHolder::DropArea() const {
    return Front.OffsetRect(X(), Y());
}

// The goal is worked out once, from where the holder stands now: the coin is centred, with its
// lower edge at the hovering height. A coin 60 high in a holder at Y = 200 goes to about 200 +
// 39.7 - 60 = 179.7.
void CoinHolder::Fetch(LuCoin& coin) {
    const double x = X() + RectUtils::Centered(coin.Width(), Width()), y = Y() + HoverBottom - coin.Height();
    Make<CoinJourney>(coin, x, y, FetchSpeed)->Arrived.Add(this, [this](LuCoin& arrived) { TakeIn(arrived); });
}

bool CoinHolder::HandleDrop(NativeSprite& sprite) {
    auto* coin = dynamic_cast<LuCoin*>(&sprite);
    const Ref<Sort> page = _page.Live();
    if (!coin || !page)
        return false;
    // The coin is on its way now, so it no longer counts as the one chosen by scanning.
    page->SetScanCurrency(nullptr);
    Fetch(*coin);
    return true;
}

void CoinHolder::TakeIn(LuCoin& coin) {
    const Ref<LuCoin> copy = coin.GetAngle();
    // The tag leads back from the copy to the real coin; Judge needs it for the result and
    // ThrowOut for the return.
    copy->SetTag(&coin);
    copy->MoveWith(this, coin.X() - X(), HoverBottom - SeenHeight(*copy), 1);
    copy->MoveTo(copy->X(), Inside, CoinSpeed, _judge.SubCommand(copy));
    // Listed from the start, so that Empty also removes a copy that is still sliding.
    _coins.push_back(copy);
    // It stays here, unseen, and comes from here if it is thrown out.
    coin.SetVisible(false);
}

bool CoinHolder::HandleCommand(const CommandInfo& command) {
    // This command carries no coin, so it must be handled before the test for one.
    if (command == _release) {
        _frontDown->SetVisible(false);
        return true;
    }
    // The reference keeps the copy alive during the step, even when ThrowOut takes it off the
    // list.
    const Ref<LuCoin> coin = command.As<LuCoin>();
    if (!coin || coin->Destroyed())
        return false;
    if (command == _judge)
        Judge(*coin);
    else if (command == _accept)
        Accept();
    else if (command == _throwOut)
        ThrowOut(*coin);
    else
        return false;
    return true;
}

void CoinHolder::Judge(LuCoin& copy) {
    const bool correct = copy.Value() == _value;
    if (correct) {
        // _right goes up at the judgment, not on arrival, so two coins sliding at the same time
        // get different places. The first lies at 224 with Z 1, the second one thickness higher
        // with Z 2.
        copy.SetZ(1 + _right);
        const double bottom = StackBottom - Currency::Thickness * _right++;
        copy.MoveTo(copy.X(), bottom - SeenHeight(copy), CoinSpeed, _accept.SubCommand(&copy));
    } else {
        // A wrong copy rises until its lower edge is one thickness above the hovering height, and
        // only then is it thrown out.
        copy.MoveTo(copy.X(), HoverBottom - Currency::Thickness - SeenHeight(copy), CoinSpeed,
                    _throwOut.SubCommand(&copy));
    }
    // Queued while the copy is still moving: a right coin is reported here first, and by
    // AcceptCommand once it lies in the stack.
    if (const Ref<View> page = Owner())
        page->QueueCommand(ResultsCommand().SubCommand(Result{this, copy.Tag().As<LuCoin>(), correct}));
}

void CoinHolder::Accept() {
    _drop->Play();
    // Total counts from this number, so a coin that is still sliding adds nothing yet.
    ++_accepted;
    if (const Ref<View> page = Owner())
        page->QueueCommand(AcceptCommand().SubCommand(this));
}

void CoinHolder::ThrowOut(LuCoin& copy) {
    _bloop->Play();
    // Fetched before the copy is purged. If the real coin or the page is gone, the copy still
    // disappears and nothing flies back.
    const Ref<LuCoin> coin = copy.Tag().As<LuCoin>();
    std::erase_if(_coins, [&](const Ref<LuCoin>& other) { return other.Get() == &copy; });
    copy.Purge();
    const Ref<Sort> page = _page.Live();
    if (!coin || !page)
        return;
    // TakeIn hid the coin at the slot, so it is shown there again before it flies back.
    coin->SetVisible(true);
    page->DragManager()->MoveBack(coin, true);
}

}
