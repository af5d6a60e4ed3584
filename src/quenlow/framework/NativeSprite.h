#pragma once

#include "framework/NativeElement.h"
#include "host/CommandInfo.h"
#include "motion/MoveAcceleration.h"

namespace Quenlow {

class Canvas;
class Caption;
class HighlightResource;
class IconCell;
class MoveHandler;
class MoveTo;
class SpriteOpacityAnimation;
class SpriteResource;
class Text;
class TextResource;
class Tooltip;
enum class HighlightShape;

/// What screens are made of: a picture, a text, a control or a coin. It lives in a view, hears the pointer, and can
/// carry a caption, an icon and a help text.
class NativeSprite : public NativeElement, public Engine::PointerHandler {
public:
    /// Where a caption lies above its sprite.
    static constexpr int CaptionZ = 100;

    NativeSprite();
    void Init(View& owner, Engine::Graphic& native);
    void Init(View& owner, Quenlow::Size size);

    Ref<View> Owner() const override;
    /// The sprite that this one moves, fades and disappears with.
    Ref<NativeSprite> MovingWith() const;
    /// Attaches the sprite to another one, or to its view when there is none.
    void MoveWith(NativeSprite* parent, double x, double y, int z);
    void MoveWith(NativeSprite* parent, const Rect& bounds, int z, BoundsFit fit, BoundsJustify justify);
    void MoveWith(NativeSprite& parent, int z, BoundsFit fit, BoundsJustify justify);

    virtual void SetResource(SpriteResource* resource);
    /// Whether the view cuts off what reaches beyond it.
    virtual bool ClippedByView() const { return _clippedByView; }
    virtual void SetClippedByView(bool clipped);
    /// A colour that derived sprites give a meaning to; the picture's tint is `BackColor`.
    virtual Quenlow::Color Color() const { return _color; }
    virtual void SetColor(Quenlow::Color color) { _color = color; }

    virtual void SetIcon(NativeSprite* icon, const Rect& bounds, double opacity);
    void SetIcon(SpriteResource* icon, const Rect& bounds, double opacity);
    void SetIcon(Canvas* icon, const Rect& bounds, double opacity);
    void SetIcon(NativeSprite* icon) { SetIcon(icon, Rect::Empty(), 1); }
    Quenlow::IconCell& IconCell() const { return *_iconCell; }

    virtual Ref<Quenlow::Caption> Caption() const;
    virtual void SetCaption(Quenlow::Caption* caption);
    Ref<Text> CaptionText() const;

    void OnMouseDown(Point mouse, int clicks) override;
    void OnMouseUp(Point mouse) override;
    void OnMouseEnter(Point mouse) override;
    void OnMouseExit(Point mouse) override;
    void SetVisible(bool visible) override;

    /// Shown in a balloon while the pointer rests on the sprite.
    virtual Ref<TextResource> RolloverHelp() const;
    virtual void SetRolloverHelp(TextResource* help);
    virtual bool Rollover() const { return _rollover; }
    virtual void SetRollover(bool rollover);

    /// Moves the sprite; speeds are units in 1/24 second. `finish` is queued on its view at the end.
    Ref<Quenlow::MoveTo> MoveTo(double x, double y, double speed, const CommandInfo& finish = {});
    Ref<Quenlow::MoveTo> MoveTo(double x, double y, double speed, MoveAcceleration acceleration,
                                const CommandInfo& finish = {});
    Ref<Quenlow::MoveTo> MoveTo(double x, double y, double speed, TimeSpan delay, MoveAcceleration acceleration,
                                const CommandInfo& finish = {});
    Ref<Quenlow::MoveTo> MoveTo(double x, double y, TimeSpan duration, const CommandInfo& finish = {});
    Ref<Quenlow::MoveTo> MoveTo(double x, double y, TimeSpan duration, MoveAcceleration acceleration,
                                const CommandInfo& finish = {});
    Ref<Quenlow::MoveTo> MoveTo(double x, double y, TimeSpan duration, TimeSpan delay, MoveAcceleration acceleration,
                                const CommandInfo& finish = {});
    /// The movement that has hold of the sprite.
    Ref<Quenlow::MoveHandler> MoveHandler() const;
    void SetMoveHandler(Quenlow::MoveHandler* handler);
    virtual bool IsMoving() const;

    /// Stands it upright on the floor that the view shows in perspective, with `x`, `y`, `z` in its middle.
    void PlaceIn3D(double x, double y, double z, double scale);
    /// Brings it there; the scaling that is returned ends together with the movement.
    Ref<ScaleAnimation> MoveIn3D(double x, double y, double z, double scale, TimeSpan duration);

    /// Changes the opacity over time and ends an earlier fade. `finish` is queued on the view at the end.
    Ref<SpriteOpacityAnimation> Fade(double toOpacity, TimeSpan duration, const CommandInfo& finish = {});

    /// How switch scanning frames the sprite, and which part of it.
    Ref<HighlightResource> HighlightInfo() const;
    void SetHighlightInfo(HighlightResource* highlight);
    void SetHighlightShape(HighlightShape shape);
    std::optional<Rect> HighlightArea;

    /// Counts the sprites in the order in which they were first asked, from 1 on.
    std::int64_t UniqueId() const;
    /// Whatever its user wants to find again by the sprite.
    Ref<Object> Tag() const { return _tag && !_tag->Destroyed() ? _tag : nullptr; }
    void SetTag(Object* tag) { _tag = tag; }

    void OnBoundsChanged() override;
    void Purge() override;
    void OnDestroyed() override;

protected:
    ~NativeSprite() override;

    void OnPointerDown(QPointF at, int clicks) override;
    void OnPointerUp(QPointF at) override;
    void OnPointerEnter(QPointF at) override;
    void OnPointerExit(QPointF at) override;
    void OnPointerMove(QPointF at) override;

private:
    void PurgeTooltip();
    /// The place and the scale that show it at a place of the view's floor.
    std::pair<Point, double> SeenAt(double x, double y, double z, double scale) const;
    Ref<Text> MakeCaptionText(const Quenlow::Caption& caption);

    Weak<View> _owner;
    Ref<Quenlow::IconCell> _iconCell;
    Ref<Quenlow::Caption> _captionInfo;
    Ref<Text> _captionText;
    Ref<Tooltip> _toolTip;
    Ref<TextResource> _rolloverHelp;
    Ref<HighlightResource> _highlightInfo;
    Ref<Quenlow::MoveHandler> _moveHandler;
    Weak<SpriteOpacityAnimation> _fadeTo;
    Ref<Object> _tag;
    mutable std::int64_t _uniqueId = 0;
    Quenlow::Color _color;
    bool _rollover = false;
    bool _clippedByView = true;
};

}
