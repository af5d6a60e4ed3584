/*
 * Runs one page that shows three neighbouring stores in a row and lets the student buy from the
 * middle one. Presses, keys and swipes arrive as commands in HandleCommand, or through OnSwipe,
 * and end in ShowStore, Walk, Select or Buy. The Trip holds the current store, the list and the
 * money; the page asks it afresh and keeps just the store fronts and the displays. While a walk is
 * under way, _leaving is set and blocks another one, until the _arrived command brings Arrive,
 * which clears it.
 */
#include "velloro/ShopScreen.h"

#include "avatars/Avatar.h"
#include "celebration/Fireworks.h"
#include "geometry/SwipeDirection.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "motion/MoveTo.h"
#include "resources/Embedded.h"
#include "suite/Amount.h"
#include "suite/KopButton.h"
#include "suite/SpokenDisplay.h"
#include "users/UserIcon.h"
#include "velloro/MallMap.h"
#include "velloro/ShopList.h"
#include "velloro/StoreFront.h"
#include "velloro/VlCommand.h"
#include "velloro/VlResources.h"

namespace Velloro {

using namespace Quenlow;
using Kopari::Amount;
using Kopari::KopButton;
using Kopari::SpokenDisplay;

namespace {

// The index of the current store in _fronts; 0 is its left neighbour and 2 its right one.
constexpr int Here = 1;
constexpr double StoreX = 240, StoreY = 182, StoreWidth = 798;
constexpr int StoreZ = 10, ButtonZ = 1000;

// Position 0 is the middle of the page, negative ones lie to the left. So 0 gives 240, 1 gives
// 1038 and -1 gives -558.
double XOf(int position) {
    return StoreX + StoreWidth * position;
}

}

// The order counts: ShowStore ends in OpenStore, which uses the wallet, the tag, the list and the
// pay and exit buttons, so all of these have to exist before it.
void ShopScreen::Init(Quenlow::Window& owner, VlPreferences& options, Trip& trip) {
    KopView::Init(owner, *VlResources::Graphics::ShopImg());
    _options = &options;
    _trip = &trip;
    AddAvatar();
    AddButtons();
    _wallet = AddDisplay(VlResources::Graphics::Wallet(), {367, 3}, &ShopScreen::SayWallet);
    _walletAmount = _wallet->AddAmount(Colors::White(), {34, 100});
    _walletAmount->SetAmount(trip.WalletTotal());
    _wallet->SetName(VlResources::Sounds::YouHave());
    _tag = AddDisplay(VlResources::Graphics::AmtTag(), {585, 72}, &ShopScreen::SaySelected);
    _tagAmount = _tag->AddAmount(Colors::Black(), {42, 24});
    AddList();
    ShowStore(trip.CurrentStore());
    if (trip.IsListComplete())
        SetMainFunction([this] { Celebrate(); });
    else
        SetMainFunction([this] { SayList(); });
}

void ShopScreen::AddAvatar() {
    const Ref<UserIcon> student = Window()->User();
    const Ref<NativeSprite> figure =
        student ? Ref<NativeSprite>(Make<Avatar>(*this, *student, true)) : Window()->CreateGuestAvatar(*this);
    // Without a figure the page works just the same, as nothing else refers to it.
    if (!figure)
        return;
    figure->SetScale(0.5);
    // The figure is decoration, and a press on it shouldn't be taken from what lies beneath.
    figure->SetIgnoreMouse(true);
    figure->Place(174, 435, 40);
}

void ShopScreen::AddButtons() {
    using Pictures = VlResources::Buttons;
    using Names = VlResources::Sounds::Buttons;
    // With a single open store there is nowhere to go: _btnPrev, _btnMap and _btnNext stay null,
    // and code that goes through the buttons has to check for that.
    const bool severalStores = _trip->OpenStores() > 1;
    // Tab leads from button to button; the arrows go where the stores are.
    if (severalStores) {
        _btnPrev = Make<KopButton>(*this, Pictures::Prev(), Names::LeftStore(), _prev, KeyInfo::Left());
        _btnPrev->Place(256, 639, ButtonZ);
        _btnMap = Make<KopButton>(*this, Pictures::Map(), Names::Map(), _map, KeyInfo());
        _btnMap->Place(392, 620, ButtonZ);
    }
    _btnPay = Make<KopButton>(*this, Pictures::Pay(), Names::Pay(), _pay, KeyInfo::F12());
    _btnPay->Place(574, 620, ButtonZ);
    if (severalStores) {
        _btnNext = Make<KopButton>(*this, Pictures::Next(), Names::RightStore(), _next, KeyInfo::Right());
        _btnNext->Place(770, 639, ButtonZ);
    }
    _btnExit = Make<KopButton>(*this, Embedded::ExitButton(), Names::Exit(), _askQuit, KeyInfo::Escape());
    _btnExit->Place(210, 50, ButtonZ);
}

void ShopScreen::AddList() {
    constexpr Rect Title{860, 30, 322, 52};
    constexpr int Z = 50;
    // The notepad with the lines lies one level below the title, so that a press on the title
    // reaches _list and has the whole list read.
    Make<ShopList>(*this, _trip->List())->Place(860, 16, Z);
    // A switch gets to the title, and has all of it read.
    _list = Make<SpokenDisplay>(*this, Title.Size());
    _list->Place(Title.X, Title.Y, Z + 1);
    _list->MouseDown.Add(this, [this](NativeElement&, Point, int) { SayList(); });
    _list->SetName(VlResources::Sounds::Buttons::Shop());
}

// The method to call is handed in as a member pointer and kept by the press handler, so the wallet
// and the tag share this code and differ in what they say.
Ref<SpokenDisplay> ShopScreen::AddDisplay(const Ref<SpriteResource>& picture, Point place, void (ShopScreen::*say)()) {
    const Ref<SpokenDisplay> display = Make<SpokenDisplay>(*this, *picture);
    display->Place(place.X, place.Y, 3);
    display->MouseDown.Add(this, [this, say](NativeElement&, Point, int) { (this->*say)(); });
    return display;
}

// Replaces shopping by the fireworks once the list is complete. The previous and next buttons may
// be null here, when one store is open.
void ShopScreen::Celebrate() {
    for (const Ref<Button>& button : {_btnPrev, _btnPay, _btnNext})
        if (button) {
            button->SetActive(false);
            button->SetVisible(false);
        }
    // From now on the exit button leaves at once; before, its command was _askQuit, which asks
    // first.
    _btnExit->SetCommand(_quit);
    const Ref<Fireworks> fireworks =
        Make<Fireworks>(*Window(), English::Congratulations(), English::YourListIsComplete(), _quit);
    fireworks->SetStartupSpeech(VlResources::Sounds::YourListIsComplete());
}

bool ShopScreen::HandleCommand(const CommandInfo& command) {
    const size_t* const place = command.Value<size_t>();
    const Shop* const store = command.Value<Shop>();
    // Each front creates a select command of its own. Comparing with the middle one means that a
    // press that was queued by a neighbour, or by a store that was just left, chooses nothing
    // here.
    if (place && command == _fronts[Here]->SelectCommand())
        Select(*place);
    else if (store && command == VlCommand::MapStore()) {
        // If the student picks the store where he already is, ShowStore does nothing and what was
        // chosen stays chosen, but the name is still said.
        ShowStore(StoreInfo::GetStore(*store));
        _fronts[Here]->SayName(FxTimeLeft());
    } else if (command == _prev)
        Walk(-1);
    else if (command == _next)
        Walk(1);
    else if (command == _arrived)
        Arrive();
    else if (command == _map)
        Make<MallMap>(*Window(), *_trip);
    else if (command == _pay)
        Buy();
    else if (command == _askQuit)
        AskToStop(_quit);
    else if (command == _quit)
        QueueCommand(VlCommand::LoadPage(Page::Intro));
    else if (command == VlCommand::StopSpeech())
        StopSpeech();
    else
        return false;
    return true;
}

// --- From store to store ---

Ref<StoreFront> ShopScreen::MakeFront(const Ref<StoreInfo>& store, int position) {
    const Ref<StoreFront> front = Make<StoreFront>(*this, *store);
    front->Place(XOf(position), StoreY, StoreZ);
    return front;
}

// Jumps to a store without sliding, at the start and from the map. At the start _fronts is empty,
// so the test for the current store must not stop the first call.
void ShopScreen::ShowStore(const Ref<StoreInfo>& store) {
    if (_leaving || (_fronts[Here] && store == _trip->CurrentStore()))
        return;
    for (const Ref<StoreFront>& front : _fronts)
        if (front)
            front->Purge();
    // The trip has to know the new store first, because PrevStore and NextStore are asked for its
    // neighbours right after.
    _trip->SetCurrentStore(store);
    _fronts = {MakeFront(_trip->PrevStore(), -1), MakeFront(store, 0), MakeFront(_trip->NextStore(), 1)};
    OpenStore();
    PlayFx(*VlResources::Sounds::Fx::Store());
}

// Slides the row by one store. Four fronts are on the page during the slide: the three in _fronts
// and the one in _leaving, which is the far neighbour and not the store that the student walks out
// of.
void ShopScreen::Walk(int way) {
    constexpr TimeSpan Duration = std::chrono::seconds(1);
    if (_leaving || _trip->OpenStores() < 2)
        return;
    // The bell has rung when the next store says its name.
    PlayFx(*VlResources::Sounds::Fx::Store());
    // The old store keeps its things in sight while it slides, but they no longer take clicks.
    // Arrive removes them.
    _fronts[Here]->Close();
    _trip->SetCurrentStore(way > 0 ? _trip->NextStore() : _trip->PrevStore());
    if (way > 0) {
        // Going right, the left neighbour becomes _leaving, the middle one moves to index 0 and
        // the right one to the middle. The new neighbour starts at position 2, out at 1836, and
        // slides to 1038.
        _leaving = std::exchange(_fronts[0], _fronts[1]);
        _fronts[1] = _fronts[2];
        _fronts[2] = MakeFront(_trip->NextStore(), 2);
    } else {
        _leaving = std::exchange(_fronts[2], _fronts[1]);
        _fronts[1] = _fronts[0];
        _fronts[0] = MakeFront(_trip->PrevStore(), -2);
    }
    // The shelf is filled before the slide starts, so the new store comes into view with its
    // things on it.
    OpenStore();
    // Going right it ends at position -2, going left at 2, one step beyond the outer neighbour.
    _leaving->MoveTo(XOf(-2 * way), StoreY, Duration);
    // Just the middle front carries the _arrived command, so that Arrive runs once for a walk and
    // not three times.
    for (int i = 0; i < 3; ++i)
        _fronts[size_t(i)]->MoveTo(XOf(i - Here), StoreY, Duration, i == Here ? _arrived : CommandInfo());
}

void ShopScreen::Arrive() {
    _fronts[Here]->SayName(FxTimeLeft());
    // One of the two neighbours is the store that was left and still has its shelf; for the other
    // one this does nothing. Clearing both saves knowing the direction.
    _fronts[0]->ClearShelf();
    _fronts[2]->ClearShelf();
    // Emptying _leaving is what allows the next walk.
    std::exchange(_leaving, nullptr)->Purge();
}

// Fills the middle store and starts with nothing chosen. Both ShowStore and Walk call it after
// they have set the current store and _fronts.
void ShopScreen::OpenStore() {
    _fronts[Here]->PutOut(_trip->Inventory(*_trip->CurrentStore()));
    // What stands on the shelf is scanned before the way out.
    for (const Ref<SpokenDisplay>& display : {_wallet, _tag, _list})
        Scanning()->Add(display.Get());
    Scanning()->Add(_btnExit);
    // The tag has no name while nothing is chosen; Select gives it one with the first thing and
    // takes it away with the last.
    _tag->SetName(nullptr);
    _tagAmount->SetAmount(0);
    _btnPay->SetActive(false);
}

// Answers false for a stroke that isn't meant as a turn. It needs at least one point.
bool ShopScreen::OnGesture(const std::vector<Point>& gesture) {
    constexpr double ShortestStroke = 115;
    const Point start = gesture.front();
    for (const Ref<Button>& button : {_btnPrev, _btnMap, _btnPay, _btnNext, _btnExit})
        if (button && button->ActualBounds().Contains(start))
            return false;
    if (_fronts[Here]->HasThingAt(start))
        return false;
    // Only the sideways distance between the first and the last point counts: from 400 to 500 is
    // too short, from 400 to 520 is enough.
    return std::abs(gesture.back().X - start.X) >= ShortestStroke && KopView::OnGesture(gesture);
}

bool ShopScreen::OnSwipe(SwipeDirection direction) {
    if (!IsActive() || (direction != SwipeDirection::Left && direction != SwipeDirection::Right))
        return false;
    // The row follows the finger: a swipe to the left brings in the store on the right. The swipe
    // counts as handled even when Walk refuses it.
    Walk(direction == SwipeDirection::Left ? 1 : -1);
    return true;
}

// --- Choosing and buying ---

void ShopScreen::Select(size_t place) {
    StoreFront& front = *_fronts[Here];
    // Null when the thing was put back or the place is empty. The price, the pay button and the
    // tag's name are brought up to date before that is tested, since putting back changes them
    // too.
    const StoreInv* chosen = front.Select(place);
    const bool hasChosen = !front.Selected().empty();
    _tagAmount->SetAmount(front.SelectedPrice());
    _btnPay->SetActive(hasChosen);
    _tag->SetName(hasChosen ? VlResources::Sounds::YouHaveSelected().Get() : nullptr);
    StopSpeech();
    if (!chosen)
        return;
    QueueSpeech(*chosen->Item->Speech);
    QueueSpeechAmount(chosen->Price);
    PlaySpeech();
    SpeechTells(*_tagAmount);
}

void ShopScreen::SayList() {
    StopSpeech();
    // The words are gathered beside the sounds, so that the text that goes with the speech names
    // the same things in the same order.
    QStringList words;
    for (const ShopListItem& entry : _trip->List())
        if (!entry.IsBought) {
            QueueSpeech(*entry.Item->ListSpeech());
            words += entry.Item->ListLabel();
        }
    PlaySpeech(words.join(", "));
}

void ShopScreen::Buy() {
    using Speech = VlResources::Sounds;
    // The places from Selected count along the inventory that OpenStore put out, bought things
    // included. Except for Done, each outcome gives a warning and leaves the student in the store
    // with his choice unchanged.
    switch (_trip->Buy(_fronts[Here]->Selected(), _options->ListOnly()->Value())) {
    case Sale::NotOnList:
        Warn(English::AnItemYouSelectedIsNotOnYourList(), {Speech::AnItemYouSelectedIs()});
        break;
    case Sale::OnlyOne:
        Warn(English::YouNeedOnlyOne(), {Speech::YouNeedOnlyOne()});
        break;
    case Sale::NothingSelected:
        Warn(English::YouMustFirstSelectAnItemToBuy(), {Speech::FirstSelectAnItemToBuy()});
        break;
    case Sale::NotEnoughMoney:
        Warn(English::YouDontHaveEnoughMoneyToPay(), {Speech::YouDontHaveEnoughMoney()});
        break;
    case Sale::Done:
        QueueCommand(VlCommand::LoadPage(Page::Pay));
        break;
    }
}

void ShopScreen::SayWallet() {
    PulseSprite(*_walletAmount);
    StopSpeech();
    QueueSpeech(*VlResources::Sounds::YouHave());
    QueueSpeechAmount(_trip->WalletTotal());
    PlaySpeech();
}

void ShopScreen::SaySelected() {
    PulseSprite(*_tagAmount);
    StopSpeech();
    QueueSpeech(*VlResources::Sounds::YouHaveSelected());
    // The amount is read back from the tag, which Select and OpenStore keep equal to the price of
    // what is chosen.
    QueueSpeechAmount(_tagAmount->GetAmount());
    QueueSpeech(*VlResources::Sounds::SoFar());
    PlaySpeech();
    SpeechTells(*_tagAmount);
}

}
