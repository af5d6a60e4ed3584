/*
 * Keeps a leaning stack of equal pieces of money: the button itself is the front piece, and the
 * sprites in _behind are the others. AdjustTo sets the count and leaves new pieces at Outside, so
 * a change of count has to be followed by a step that places them, as SetPosition does. Select and
 * PutBack do both. The count isn't stored: it follows from the visibility of the button and the
 * size of _behind.
 */
#include "velloro/MoneyStack.h"

#include "framework/Sprite.h"
#include "framework/View.h"
#include "geometry/Colors.h"
#include "host/Window.h"
#include "motion/MoveTo.h"
#include "suite/KopResources.h"

#include <algorithm>

namespace Velloro {

using namespace Quenlow;

namespace {

constexpr Point Outside{-200, -200};

/// Coins lie above notes, and dearer ones above cheaper ones.
int DepthOf(CurrencyType kind) {
    // Relies on the order of the enum: whatever comes before LoBill is a coin. LoBill gets 10 and
    // the kind after it 20, while a coin with the value 2 gets 70.
    const int place = int(kind), firstNote = int(CurrencyType::LoBill);
    return place < firstNote ? 50 + 10 * place : 10 + 10 * (place - firstNote);
}

/// Where the last piece was taken from a stack. For a while, taps there mean that stack, and nothing that it covered.
class LeftPlace : public NativeSprite {
public:
    void Init(View& page, const Rect& place, int z) {
        NativeSprite::Init(page, place.Size());
        SetBackColor(Colors::Transparent());
        Place(place.X, place.Y, z);
    }
    void OnFrame() override {
        NativeSprite::OnFrame();
        if (Quenlow::Window::Now() > _until)
            Purge();
    }

private:
    TimeSpan _until = Quenlow::Window::Now() + Engine::TremblingHand::Longest;
};

}

void MoneyStack::Init(View& page, Kopari::CountryType country, CurrencyType kind) {
    _kind = kind;
    _picture = Kopari::KopResources::Money::Of(country, kind);
    Button::Init(page, Quenlow::Size(_picture->Width, _picture->Height), _picture);
    _picture->ShowTellingSide(*this);
    SetScanSpeakSounds(_picture->ScanSpeech);
    SetClickAfterCommand(true);
    SetClickAfterDrag(true);
    SetShadow(true);
    SetActive(false);
    SetVisible(false);
}

Ref<Sprite> MoneyStack::MakePiece() {
    const Ref<Sprite> piece = Make<Sprite>(*Owner(), *_picture);
    piece->SetFrame(_picture->TellingSide);
    piece->SetSize(Size());
    piece->SetShadow(true);
    piece->SetIgnoreMouse(true);
    piece->SetLocation(Outside);
    return piece;
}

void MoneyStack::AdjustTo(int count) {
    // Each call ends the time in which the left place catches taps. It may have purged itself by
    // then, which is why it is held weakly.
    if (const Ref<NativeSprite> place = std::exchange(_leftPlace, nullptr).Live())
        place->Purge();
    if ((count > 0) != Visible()) {
        // Only a stack that was empty sends its front piece outside; otherwise the button keeps
        // its place.
        if (count > 0)
            SetLocation(Outside);
        SetActive(count > 0);
        SetVisible(count > 0);
    }
    // The button counts as one piece: a count of 4 needs 3 sprites behind it, and counts of 1 and
    // 0 need none.
    const size_t behind = size_t(std::max(count - 1, 0));
    while (_behind.size() < behind) {
        const Ref<Sprite> piece = MakePiece();
        piece->SetIgnoreMouse(false);
        // MakePiece gives pieces that ignore the mouse. These have to listen and pass everything
        // on to the button, so that a press anywhere on the stack acts on its front.
        piece->MouseDown.Add(this, [this](NativeElement&, Point mouse, int clicks) { OnMouseDown(mouse, clicks); });
        piece->MouseUp.Add(this, [this](NativeElement&, Point mouse) { OnMouseUp(mouse); });
        piece->MouseMove.Add(this, [this](NativeElement&, Point mouse) { OnMouseMove(mouse); });
        _behind.push_back(piece);
    }
    // The sprite next to the button goes first. The others can then close the gap by moving one
    // place forward, as they do in Select.
    while (_behind.size() > behind) {
        _behind.front()->Purge();
        _behind.erase(_behind.begin());
    }
}

std::vector<Ref<NativeSprite>> MoneyStack::Pieces() {
    std::vector<Ref<NativeSprite>> pieces(_behind.begin(), _behind.end());
    if (Visible())
        pieces.insert(pieces.begin(), this);
    return pieces;
}

std::vector<Ref<NativeSprite>> MoneyStack::NewPieces() {
    std::vector<Ref<NativeSprite>> pieces = Pieces();
    // The location is the only mark of a new piece, so it stops being new as soon as it is placed.
    std::erase_if(pieces, [](const Ref<NativeSprite>& piece) { return piece->Location() != Outside; });
    return pieces;
}

void MoneyStack::SetPosition(Point front, bool animated) {
    constexpr double Speed = 55, StepRight = 10, WalletEdge = 734;
    // The lower a stack stands, the steeper it leans. Many pieces stand closer, so that all are in the wallet.
    const double reach = StepRight * (Count() - 1), room = WalletEdge - front.X - Width();
    // With the front at 600 and a width of 50, there is room for 84. Fifteen pieces would reach
    // 140, so both parts of the step shrink to 0.6 and each piece stands 6 to the right of the one
    // before.
    const double squeeze = reach > room ? room / reach : 1;
    const Point step(squeeze * StepRight, -squeeze * ((front.Y + 50) / 50 + 1));
    int depth = DepthOf(_kind) + Count();
    Point place = front;
    for (const Ref<NativeSprite>& piece : Pieces()) {
        // A movement from an earlier call would otherwise go on towards its old goal.
        if (const Ref<Quenlow::MoveHandler> movement = piece->MoveHandler())
            movement->Stop();
        piece->SetZ(depth--);
        if (animated && piece->Location() != place) {
            piece->MoveTo(place.X, place.Y, Speed);
            // Change comes from the counter at another scale and gets its full size on the way.
            piece->ScaleTo(1, std::chrono::milliseconds(300));
        } else {
            piece->SetLocation(place);
        }
        place = place + step;
    }
}

bool MoneyStack::IsMoving() const {
    return Button::IsMoving() ||
           std::ranges::any_of(_behind, [](const Ref<Sprite>& piece) { return piece->IsMoving(); });
}

// Needs at least one piece. The front and the bounds of the backmost piece are read before
// AdjustTo, which may purge that very piece.
Ref<Sprite> MoneyStack::Select() {
    const Ref<Sprite> taken = MakePiece();
    taken->SetLocation(Location());
    const Point front = Location();
    const Rect left = Pieces().back()->Bounds();
    AdjustTo(Count() - 1);
    SetPosition(front, true);
    // Has to come after AdjustTo, which would purge it. The pieces of the stack lie at least one
    // above DepthOf, so they still get their own taps.
    _leftPlace = Make<LeftPlace>(*Owner(), left, DepthOf(_kind)).Get();
    return taken;
}

void MoneyStack::PutBack() {
    // Read first, since AdjustTo moves the button outside when the stack was empty.
    const Point front = Location();
    AdjustTo(Count() + 1);
    SetPosition(front, false);
}

void MoneyStack::Purge() {
    // The pieces behind and the left place are sprites of the page in their own right, so they
    // have to be purged here.
    AdjustTo(0);
    Button::Purge();
}

}
