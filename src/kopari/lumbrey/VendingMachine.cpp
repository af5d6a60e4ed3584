/*
 * Runs the vending machine: it shows an item behind a door, takes coins, and opens the door when
 * the exact price is paid. A coin that is fetched or dropped glides to the slot, where PutIn hides
 * it and sends a copy up out of sight. After a delay Judge either adds its value to the total or
 * sends the copy back down, and LetFall then drops the real coin off the page. These steps are
 * joined by commands that carry the copy and have to reach HandleCommand. The copy's tag leads
 * back to the real coin, which is the one the page is told about.
 */
#include "lumbrey/VendingMachine.h"

#include "framework/PlacementUtils.h"
#include "host/ScanGroup.h"
#include "lumbrey/CoinJourney.h"
#include "lumbrey/Extensions.h"
#include "lumbrey/LuResources.h"
#include "lumbrey/PriceDisplay.h"
#include "lumbrey/StaticSound.h"
#include "lumbrey/VendingView.h"
#include "motion/DragManager.h"
#include "motion/MoveHandler.h"
#include "resources/Sound.h"

namespace Lumbrey {

using namespace Quenlow;

namespace {

// Within the picture of the machine.
constexpr Rect Slot{198, 444.5, 182, 75}, PriceArea{388, 437.5, 168, 70}, TotalArea{28, 437.5, 168, 70};
constexpr Point DoorPlace{32.333, 30.667}, GlowPlace{201, 445.25};
constexpr double ItemMargin = 5;
constexpr Color PriceColor{8, 8, 8}, TotalColor{133, 233, 232};
// The item lies at 1 in the window, so the door at PartZ covers it until it slides away.
constexpr int PartZ = 10, SlotZ = 100, HighlightZ = 1000;

// Speeds in units in 1/24 second.
constexpr double CoinSpeed = 5, FallSpeed = 3 * CoinSpeed, FetchSpeed = 20, DoorSpeed = 10, CloseSpeed = 20;
// A dropped coin takes this long from wherever it was let go, while a fetched one travels at
// FetchSpeed.
constexpr auto GlideTime = std::chrono::milliseconds(250);
/// A coin has disappeared before it is judged, however short its sound is.
constexpr TimeSpan ShortestJudging = std::chrono::milliseconds(400);

}

// Like the commands below, it is made on first use and stays the same, so that sender and receiver
// can compare it.
const CommandInfo& VendingMachine::ScanSelectCommand() {
    static const CommandInfo command = CommandInfo::Create();
    return command;
}

const CommandInfo& VendingMachine::InsertCommand() {
    static const CommandInfo command = CommandInfo::Create();
    return command;
}

const CommandInfo& VendingMachine::RejectCommand() {
    static const CommandInfo command = CommandInfo::Create();
    return command;
}

const CommandInfo& VendingMachine::OpeningCommand() {
    static const CommandInfo command = CommandInfo::Create();
    return command;
}

const CommandInfo& VendingMachine::OpenCommand() {
    static const CommandInfo command = CommandInfo::Create();
    return command;
}

const CommandInfo& VendingMachine::CloseCommand() {
    static const CommandInfo command = CommandInfo::Create();
    return command;
}

void VendingMachine::Init(VendingView& page) {
    using Images = LuResources::Images;
    Sprite::Init(page, *Images::VendingMachine());
    _page = &page;
    _glow = Make<Sprite>(page, *Images::VendingGlow());
    _glow->MoveWith(this, GlowPlace.X, GlowPlace.Y, PartZ);
    _glow->SetVisible(false);
    _door = Make<Sprite>(page, *Images::VendingDoor());
    // The window clips what moves with it, so the door vanishes at its edge instead of sliding
    // across the machine.
    _window = AddOpening({DoorPlace, _door->Size()}, PartZ);
    _door->MoveWith(_window, 0, 0, PartZ);
    // This opening reaches down to the machine's lower edge, further than the area for drops, and
    // lets presses through.
    _slot = AddOpening({Slot.X, Slot.Y, Slot.Width, Height() - Slot.Y}, SlotZ);
    _slot->SetIgnoreMouse(true);
    _priceDisplay = Make<PriceDisplay>(*this, PriceArea, PriceColor, *LuResources::Speech::ItCosts());
    _totalDisplay = Make<PriceDisplay>(*this, TotalArea, TotalColor, *LuResources::Speech::YouHavePaid());
    _coinDrop = Make<Sound>(&page, LuResources::Sound::CoinDrop());
    _reject = Make<Sound>(&page, LuResources::Sound::Reject());
    _reveal = Make<Sound>(&page, LuResources::Sound::Reveal());
}

Ref<NativeSprite> VendingMachine::AddOpening(const Rect& bounds, int z) {
    const Ref<NativeSprite> opening = Make<NativeSprite>(*Owner(), bounds.Size());
    opening->SetBackColor(Colors::Transparent());
    opening->SceneObject()->SetClips(true);
    opening->MoveWith(this, bounds.X, bounds.Y, z);
    return opening;
}

void VendingMachine::Sell(SpriteResource& item, int price) {
    // Coins and total of the last sale must go before the new price is set, since Judge compares
    // the two.
    Reset();
    if (_item)
        _item->Purge();
    _item = Make<Sprite>(*Owner(), item);
    const Quenlow::Size window = _window->Size();
    const double scale = Extensions::GetScale(_item->Width(), _item->Height(),
                                              {window.Width - 2 * ItemMargin, window.Height - 2 * ItemMargin});
    // The size must be set before the item is placed, because its place is worked out from it:
    // centred, and standing on the window's lower edge.
    _item->SetSize({_item->Width() * scale, _item->Height() * scale});
    _item->MoveWith(_window, RectUtils::Centered(_item->Width(), window.Width), window.Height - _item->Height(), 1);
    _price = price;
    _priceDisplay->SetAmount(price);
}

void VendingMachine::Reset() {
    for (const Ref<LuCoin>& coin : std::exchange(_coins, {}))
        coin->Purge();
    // Copies that were waiting are purged, and HandleCommand turns their commands away, so they
    // would never count this down themselves.
    _judging = 0;
    _glow->SetVisible(false);
    _inserted.clear();
    _opened = false;
    SetTotal(0);
    if (const Ref<Quenlow::MoveHandler> movement = _door->MoveHandler())
        movement->Stop();
    // CloseCommand comes only when the door is moved shut; when it is put there at once, none is
    // sent.
    if (MoveReset)
        _door->MoveTo(0, 0, CloseSpeed, CloseCommand());
    else
        _door->Place(0, 0);
}

Ref<SpeechResource> VendingMachine::SpokenPrice() const {
    return _priceDisplay->Sentence();
}

void VendingMachine::SayPrice() {
    // Acts as a press on the display, so the price is said just as when the student asks for it.
    _priceDisplay->OnMouseDown({}, 1);
}

void VendingMachine::AddDisplays(ScanGroup& group) {
    group.Add(_priceDisplay);
    group.Add(_totalDisplay);
}

QString VendingMachine::PriceText() const {
    return _priceDisplay->ToString();
}

void VendingMachine::SetTotal(int cents) {
    _total = cents;
    _totalDisplay->SetAmount(cents);
}

void VendingMachine::QueueOnPage(const CommandInfo& command, TimeSpan delay) {
    if (const Ref<View> page = Owner())
        page->QueueCommand(command, delay);
}

Rect VendingMachine::DropArea() const {
    // From the machine's coordinates to those of the page: with the machine at 100, 20 the area
    // starts at 298, 464.5.
    return Slot.OffsetRect(X(), Y());
}

Point VendingMachine::PlaceInSlot(const LuCoin& coin) const {
    const Rect slot = DropArea();
    return {slot.X + RectUtils::Centered(coin.Width(), slot.Width), slot.Y};
}

void VendingMachine::Fetch(LuCoin& coin) {
    const Point place = PlaceInSlot(coin);
    Receive(*Make<CoinJourney>(coin, place.X, place.Y, FetchSpeed));
}

void VendingMachine::Receive(CoinJourney& journey) {
    journey.Arrived.Add(this, [this](LuCoin& coin) { PutIn(coin); });
}

bool VendingMachine::HandleDrop(NativeSprite& sprite) {
    auto* coin = dynamic_cast<LuCoin*>(&sprite);
    const Ref<VendingView> page = _page.Live();
    if (!coin || !page)
        return false;
    // A coin that was dragged here ends any choice made by scanning.
    page->SetScanCurrency(nullptr);
    const Point place = PlaceInSlot(*coin);
    Receive(*Make<CoinJourney>(*coin, place.X, place.Y, GlideTime));
    return true;
}

bool VendingMachine::HandleCommand(const CommandInfo& command) {
    const Ref<LuCoin> coin = command.As<LuCoin>();
    // A command may still be under way for a copy that Reset has purged; judging it would count it
    // towards the next sale.
    if (!coin || coin->Destroyed())
        return false;
    if (command == _judge)
        Judge(*coin);
    else if (command == _letFall)
        LetFall(*coin);
    else
        return false;
    return true;
}

void VendingMachine::PutIn(LuCoin& coin) {
    const Ref<LuCoin> copy = coin.GetAngle();
    copy->SetTag(&coin);
    // The slot has its own coordinates, so its corner is taken off and the copy starts exactly
    // where the coin was.
    copy->MoveWith(_slot, coin.X() - DropArea().X, coin.Y() - DropArea().Y, 1);
    copy->MoveTo(copy->X(), -2 * copy->Height(), CoinSpeed);
    coin.SetVisible(false);
    _coins.push_back(copy);
    ++_judging;
    _glow->SetVisible(true);
    // The price may still be being said.
    _coinDrop->Play();
    // A sound of 250 ms still gives 400 ms before the judging, and one of 600 ms gives 600.
    QueueOnPage(_judge.SubCommand(copy), std::max(_coinDrop->Duration(), ShortestJudging));
}

void VendingMachine::Judge(LuCoin& copy) {
    // The glow stays on while other coins are still waiting to be judged.
    _glow->SetVisible(--_judging > 0);
    // The total counts as it is now, not as it was when the coin went in. At 50 of 60 cents a 10
    // is taken and opens the door, while a 25 would make 75 and is rejected. Once the price is
    // reached, no further coin fits.
    const bool accepted = _total + copy.Value() <= _price;
    // Rejected coins are recorded too, with accepted set to false.
    _inserted.push_back({copy.Value(), copy.MoneyDataInfo()->DisplayName(), accepted});
    if (!accepted) {
        copy.MoveTo(copy.X(), 0, CoinSpeed, _letFall.SubCommand(&copy));
        _reject->Play();
        return;
    }
    SetTotal(_total + copy.Value());
    copy.SetVisible(false);
    // Queued before Open queues its own command, and with the real coin, not the copy.
    QueueOnPage(InsertCommand().SubCommand(copy.Tag()));
    if (_total == _price)
        Open();
}

void VendingMachine::LetFall(LuCoin& copy) {
    constexpr double BelowPage = 100;
    copy.SetVisible(false);
    // If the real coin is gone, nothing falls and no RejectCommand is sent.
    const Ref<LuCoin> coin = copy.Tag().As<LuCoin>();
    if (!coin)
        return;
    coin->SetVisible(true);
    // The coin was hidden at the slot and falls from there. On a page 600 high, a coin of 60 stops
    // at 640, out of sight.
    coin->MoveTo(coin->X(), Owner()->Height() - coin->Height() + BelowPage, FallSpeed,
                 RejectCommand().SubCommand(coin));
}

void VendingMachine::Open() {
    _opened = true;
    // This is sent as the door starts to move, and OpenCommand when it has slid away by its whole
    // width.
    QueueOnPage(OpeningCommand());
    _door->MoveTo(-_door->Width(), 0, DoorSpeed, OpenCommand());
    // The sound isn't handed over, because it is used again for each sale and would be purged when
    // the next one cuts it off.
    StaticSound::PlaySound(this, _reveal, false);
}

void VendingMachine::OnMouseDown(Point mouse, int clicks) {
    ScannableSprite::OnMouseDown(mouse, clicks);
    // A press on the slot selects it only while the page has a currency chosen for scanning.
    if (WantsToScan() && DropArea().Contains(mouse))
        ScanSelect();
}

void VendingMachine::ScanSelect() {
    QueueOnPage(ScanSelectCommand());
}

bool VendingMachine::WantsToScan() const {
    const Ref<VendingView> page = _page.Live();
    return page && page->ScanCurrency() && AcceptDrops();
}

Ref<NativeSprite> VendingMachine::CreateHighlight(Quenlow::Color color) {
    const Ref<Sprite> frame = Make<Sprite>(*Owner(), *LuResources::Images::VendingGlowHighlight());
    frame->SetBackColor(color);
    // The frame lies above everything else on the machine, so it has to let presses through.
    frame->SetIgnoreMouse(true);
    const Rect place = RectUtils::Centered(frame->Size(), _glow->Bounds());
    frame->MoveWith(this, place.X, place.Y, HighlightZ);
    return frame;
}

}
