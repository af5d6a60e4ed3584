/*
 * Puts a sprite into a view's tree of elements and ties it to what it carries: icon, caption,
 * balloon, fade and movement. Pointer events come from the scene node to the OnPointer methods,
 * are turned into window coordinates and go on to the OnMouse methods; there, presses and releases
 * climb from sprite to sprite, while enter and exit switch the rollover. Init has to come first,
 * since it creates the icon cell that SetIcon and OnBoundsChanged use unchecked. Purge takes the
 * sprite out of its view, and OnDestroyed drops what is left when the node goes.
 */
#include "framework/NativeSprite.h"

#include "controls/Caption.h"
#include "framework/CanvasSprite.h"
#include "framework/FontDef.h"
#include "framework/IconCell.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "framework/Tooltip.h"
#include "framework/View.h"
#include "host/Window.h"
#include "motion/Animation.h"
#include "motion/MoveTo.h"
#include "resources/HighlightResource.h"
#include "resources/SpriteResource.h"
#include "resources/TextResource.h"

#include <stdexcept>

namespace Quenlow {

NativeSprite::NativeSprite() = default;
NativeSprite::~NativeSprite() = default;

void NativeSprite::Init(View& owner, Engine::Graphic& native) {
    NativeElement::Init(native);
    _owner = &owner;
    owner.Add(this);
    _iconCell = Make<Quenlow::IconCell>(*this);
    SceneObject()->SetPointerHandler(this);
}

void NativeSprite::Init(View& owner, Quenlow::Size size) {
    const Ref<Engine::Graphic> image = CreateImage();
    Init(owner, *image);
    SetSize(size);
}

// The parent decides: a view is the answer itself, another element is asked for its own owner. An
// attached sprite thus follows its carrier into that one's view, and `_owner` counts only while
// there is no parent.
Ref<View> NativeSprite::Owner() const {
    const Ref<NativeElement> parent = Parent();
    if (!parent)
        return _owner.Lock();
    const Ref<View> view = parent.As<View>();
    return view ? view : parent->Owner();
}

// Null when the parent is another kind of element, which is where presses and releases stop
// climbing.
Ref<NativeSprite> NativeSprite::MovingWith() const {
    return Parent().As<NativeSprite>();
}

void NativeSprite::MoveWith(NativeSprite* parent, double x, double y, int z) {
    // For a null parent, Owner() is still found through the old one, so a detached sprite stays in
    // the view it was last shown in.
    if (parent)
        SetParent(parent);
    else
        SetParent(Owner());
    Place(x, y, z);
}

void NativeSprite::MoveWith(NativeSprite* parent, const Rect& bounds, int z, BoundsFit fit, BoundsJustify justify) {
    // Attaches the sprite with its present place first, so that the fitting already happens under
    // the new parent.
    MoveWith(parent, X(), Y(), Z());
    PlaceWithBounds(bounds, z, fit, justify);
}

void NativeSprite::MoveWith(NativeSprite& parent, int z, BoundsFit fit, BoundsJustify justify) {
    MoveWith(&parent, Rect(parent.Size()), z, fit, justify);
}

// Without a resource or a graphic nothing happens, and the earlier picture stays.
void NativeSprite::SetResource(SpriteResource* resource) {
    if (const Ref<Engine::Graphic> native = Native(); resource && native)
        resource->LoadNative(*native, *SceneObject());
}

void NativeSprite::SetClippedByView(bool clipped) {
    _clippedByView = clipped;
    if (const Ref<View> view = Owner())
        view->SetClipping(*this, clipped);
}

void NativeSprite::SetIcon(NativeSprite* icon, const Rect& bounds, double opacity) {
    _iconCell->SetBounds(bounds);
    _iconCell->SetOpacity(opacity);
    _iconCell->SetIcon(icon, true);
}

void NativeSprite::SetIcon(SpriteResource* icon, const Rect& bounds, double opacity) {
    const Ref<Sprite> sprite = icon ? Make<Sprite>(*Owner(), *icon) : nullptr;
    // The cast picks the virtual overload, so a derived class that overrides it receives these
    // icons too. A null resource arrives there as a null sprite.
    SetIcon(static_cast<NativeSprite*>(sprite), bounds, opacity);
}

void NativeSprite::SetIcon(Canvas* icon, const Rect& bounds, double opacity) {
    const Ref<CanvasSprite> sprite = icon ? Make<CanvasSprite>(*Owner(), *icon) : nullptr;
    SetIcon(static_cast<NativeSprite*>(sprite), bounds, opacity);
}

Ref<Caption> NativeSprite::Caption() const {
    return _captionInfo;
}

Ref<Text> NativeSprite::CaptionText() const {
    return _captionText;
}

// There are three cases: a limited width without ScaleToFit wraps the text, one with ScaleToFit
// shrinks the font, and a MaxWidth of 0 or less leaves both alone. The caller makes sure that
// there is an owner.
Ref<Text> NativeSprite::MakeCaptionText(const Quenlow::Caption& caption) {
    View& view = *Owner();
    Ref<FontDef> font = caption.Font;
    if (caption.MaxWidth > 0 && !caption.ScaleToFit)
        return Make<Text>(view, caption.Text, caption.MaxWidth, TextJustify::Center, font, caption.Color);
    if (caption.MaxWidth > 0) {
        const double width = font->MeasureString(caption.Text, -1, TextJustify::Left).Width;
        // A text 150 wide with a limit of 100 turns font size 20 into 13, as 13.3 is cut off. The
        // size never drops below 1, and a text that fits keeps its font.
        if (caption.MaxWidth < width)
            font = Make<FontDef>(*font, std::max(1, int(caption.MaxWidth / width * font->Size())));
    }
    return Make<Text>(view, caption.Text, font, caption.Color);
}

void NativeSprite::SetCaption(Quenlow::Caption* caption) {
    if (const Ref<Text> before = std::exchange(_captionText, nullptr))
        before->Purge();
    // Kept even when the sprite has no view, so Caption() still returns it although no text is
    // made.
    _captionInfo = caption;
    if (!caption || !Owner())
        return;
    _captionText = MakeCaptionText(*caption);
    _captionText->SetBackColor(caption->Background);
    // The text lies above the sprite and would otherwise take the pointer from it.
    _captionText->SetIgnoreMouse(true);

    Point place = caption->Offset;
    const bool shifted = int(place.X) != 0 || int(place.Y) != 0;
    // Centres the text in the caption's own box, or in the whole sprite if there is neither a box
    // nor an offset. A text of 80 by 20 on a sprite of 200 by 60 lands at (60, 20). With an offset
    // of (10, 5) and a box of 100 by 40 it lands at (20, 15); without the box, the offset itself
    // is its place.
    if (!shifted || !caption->Size.IsEmpty()) {
        const Quenlow::Size box = caption->Size.IsEmpty() ? Size() : caption->Size;
        place = place + Point((box.Width - _captionText->Width()) / 2, (box.Height - _captionText->Height()) / 2);
    }
    // Without HasShadow the text keeps the shadow setting it was made with.
    if (caption->HasShadow)
        _captionText->SetTextShadow(true);
    _captionText->MoveWith(this, place.X, place.Y, CaptionZ);
}

void NativeSprite::OnPointerDown(QPointF at, int clicks) {
    // An element without a window, such as a purged one, drops the event.
    if (const Ref<Quenlow::Window> window = Window())
        OnMouseDown(window->GetLocation(at), clicks);
}

void NativeSprite::OnPointerUp(QPointF at) {
    if (const Ref<Quenlow::Window> window = Window())
        OnMouseUp(window->GetLocation(at));
}

void NativeSprite::OnPointerEnter(QPointF at) {
    if (const Ref<Quenlow::Window> window = Window())
        OnMouseEnter(window->GetLocation(at));
}

void NativeSprite::OnPointerExit(QPointF at) {
    if (const Ref<Quenlow::Window> window = Window())
        OnMouseExit(window->GetLocation(at));
}

void NativeSprite::OnPointerMove(QPointF at) {
    if (const Ref<Quenlow::Window> window = Window())
        OnMouseMove(window->GetLocation(at));
}

void NativeSprite::OnMouseDown(Point mouse, int clicks) {
    NativeElement::OnMouseDown(mouse, clicks);
    // Looked up after the sprite's own handling, so a parent changed there already counts. Each
    // sprite passes the press on in the same way.
    if (const Ref<NativeSprite> above = MovingWith())
        above->OnMouseDown(mouse, clicks);
}

void NativeSprite::OnMouseUp(Point mouse) {
    NativeElement::OnMouseUp(mouse);
    if (const Ref<NativeSprite> above = MovingWith())
        above->OnMouseUp(mouse);
}

// Unlike presses, enter and exit are not passed on to the sprite above.
void NativeSprite::OnMouseEnter(Point mouse) {
    NativeElement::OnMouseEnter(mouse);
    SetRollover(true);
}

void NativeSprite::OnMouseExit(Point mouse) {
    NativeElement::OnMouseExit(mouse);
    SetRollover(false);
}

void NativeSprite::SetVisible(bool visible) {
    NativeElement::SetVisible(visible);
    // A hidden sprite must not leave its balloon behind.
    if (!visible)
        SetRollover(false);
}

Ref<TextResource> NativeSprite::RolloverHelp() const {
    return _rolloverHelp;
}

void NativeSprite::SetRolloverHelp(TextResource* help) {
    // Only stored here; the next SetRollover decides by it whether a balloon is shown.
    _rolloverHelp = help;
}

void NativeSprite::SetRollover(bool rollover) {
    // A sprite that ignores the mouse never counts as rolled over. Without a help text the state
    // is still kept, just without a balloon, and a repeated call leaves an existing balloon in
    // place.
    _rollover = rollover && !IgnoreMouse();
    const Ref<TextResource> help = RolloverHelp();
    if (!_rollover || !help)
        PurgeTooltip();
    else if (!_toolTip)
        _toolTip = Make<Tooltip>(*this);
}

void NativeSprite::PurgeTooltip() {
    // The field is cleared before the purge, so code reached from there no longer finds the
    // balloon.
    if (const Ref<Tooltip> balloon = std::exchange(_toolTip, nullptr))
        balloon->Purge();
}

// In all these overloads the type of the third argument decides: a double is a speed, a TimeSpan a
// duration. The movement is not stored here; `_moveHandler` is set through SetMoveHandler.
Ref<MoveTo> NativeSprite::MoveTo(double x, double y, double speed, const CommandInfo& finish) {
    return Make<Quenlow::MoveTo>(*this, x, y, speed, finish);
}

Ref<MoveTo> NativeSprite::MoveTo(double x, double y, double speed, MoveAcceleration acceleration,
                                 const CommandInfo& finish) {
    return Make<Quenlow::MoveTo>(*this, x, y, speed, acceleration, finish);
}

Ref<MoveTo> NativeSprite::MoveTo(double x, double y, double speed, TimeSpan delay, MoveAcceleration acceleration,
                                 const CommandInfo& finish) {
    return Make<Quenlow::MoveTo>(*this, x, y, speed, delay, acceleration, finish);
}

Ref<MoveTo> NativeSprite::MoveTo(double x, double y, TimeSpan duration, const CommandInfo& finish) {
    return Make<Quenlow::MoveTo>(*this, x, y, duration, finish);
}

Ref<MoveTo> NativeSprite::MoveTo(double x, double y, TimeSpan duration, MoveAcceleration acceleration,
                                 const CommandInfo& finish) {
    return Make<Quenlow::MoveTo>(*this, x, y, duration, acceleration, finish);
}

Ref<MoveTo> NativeSprite::MoveTo(double x, double y, TimeSpan duration, TimeSpan delay, MoveAcceleration acceleration,
                                 const CommandInfo& finish) {
    return Make<Quenlow::MoveTo>(*this, x, y, duration, delay, acceleration, finish);
}

Ref<MoveHandler> NativeSprite::MoveHandler() const {
    return _moveHandler;
}

void NativeSprite::SetMoveHandler(Quenlow::MoveHandler* handler) {
    _moveHandler = handler;
}

bool NativeSprite::IsMoving() const {
    return bool(_moveHandler);
}

Ref<SpriteOpacityAnimation> NativeSprite::Fade(double toOpacity, TimeSpan duration, const CommandInfo& finish) {
    // Two fades at once would both change the opacity, so the earlier one ends first. The weak
    // reference is null once that fade is gone.
    if (const Ref<SpriteOpacityAnimation> before = _fadeTo.Lock())
        before->Stop();
    const Ref<SpriteOpacityAnimation> fade = Make<SpriteOpacityAnimation>(*this, duration, toOpacity);
    _fadeTo = fade;
    // Connected before Begin, so that even a fade that ends immediately queues its command. The
    // view is looked up at the end and may differ from the one at the start.
    if (finish)
        fade->Completed.Add(this, [this, finish] {
            if (const Ref<View> view = Owner())
                view->QueueCommand(finish);
        });
    fade->Begin();
    return fade;
}

// Projects two opposite corners of the upright sprite and derives the scale from their vertical
// distance alone. With a height of 50, projected corners at Y 40 and 65 give a scale of 0.5. It
// needs an owner and a height other than zero.
std::pair<Point, double> NativeSprite::SeenAt(double x, double y, double z, double scale) const {
    const Ref<View> view = Owner();
    const double right = scale / 2 * Width(), up = scale / 2 * Height();
    const Point topLeft = view->PerspectiveProjection(x - right, y, z + up);
    const Point bottomRight = view->PerspectiveProjection(x + right, y, z - up);
    return {topLeft, (bottomRight.Y - topLeft.Y) / Height()};
}

void NativeSprite::PlaceIn3D(double x, double y, double z, double scale) {
    const auto [place, seenScale] = SeenAt(x, y, z, scale);
    SetScale(seenScale);
    SetLocation(place);
}

Ref<ScaleAnimation> NativeSprite::MoveIn3D(double x, double y, double z, double scale, TimeSpan duration) {
    // The target is worked out once, so a perspective changed on the way has no effect on it.
    const auto [place, seenScale] = SeenAt(x, y, z, scale);
    const Ref<ScaleAnimation> scaling = ScaleTo(seenScale, duration);
    MoveTo(place.X, place.Y, duration);
    return scaling;
}

std::int64_t NativeSprite::UniqueId() const {
    static std::int64_t last = 0;
    // 0 marks a sprite that has not been asked yet; a number once given stays.
    if (_uniqueId == 0)
        _uniqueId = ++last;
    return _uniqueId;
}

Ref<HighlightResource> NativeSprite::HighlightInfo() const {
    return _highlightInfo;
}

void NativeSprite::SetHighlightInfo(HighlightResource* highlight) {
    _highlightInfo = highlight;
}

void NativeSprite::SetHighlightShape(HighlightShape shape) {
    // Shares the field with SetHighlightInfo, so the later call wins.
    _highlightInfo = SpriteResource::GetHighlightResource(shape);
}

void NativeSprite::OnBoundsChanged() {
    NativeElement::OnBoundsChanged();
    _iconCell->UpdateIcon();
}

void NativeSprite::Purge() {
    if (Destroyed())
        return;
    // Holds the sprite until the method ends, even if its removal from the view drops the last
    // other reference.
    const Ref<NativeSprite> self = this;
    const Ref<View> owner = Owner();
    // Hiding also ends the rollover and with it the balloon.
    SetVisible(false);
    if (owner)
        owner->Remove(this);
    if (const Ref<Text> caption = std::exchange(_captionText, nullptr))
        caption->Purge();
    if (_iconCell)
        _iconCell->PurgeIcon();
    NativeElement::Purge();
}

void NativeSprite::OnDestroyed() {
    // The node can also go with something above it, without a Purge of this sprite, so balloon and
    // icon are released here as well. Handler and tag are let go because one that refers back to
    // the sprite would keep both alive.
    PurgeTooltip();
    _moveHandler = nullptr;
    _tag = nullptr;
    if (_iconCell)
        _iconCell->PurgeIcon();
    NativeElement::OnDestroyed();
}

}
