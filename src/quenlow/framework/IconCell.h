#pragma once

#include "framework/Cell.h"
#include "framework/NativeElement.h"
#include "geometry/Padding.h"
#include "geometry/TextJustify.h"

namespace Quenlow {

class FontDef;
class NativeSprite;
class SpriteResource;
class TextResource;

/// Keeps one icon, a picture or a text, fitted into a rectangle of an element.
class IconCell : public Object {
public:
    /// Without bounds the cell is the whole parent.
    void Init(NativeElement& parent, const Rect& bounds = Rect::Empty());
    void Init(NativeElement& parent, const Quenlow::Cell& cell);

    const Quenlow::Cell& Cell() const { return _cell; }
    Rect Bounds() const;
    void SetBounds(const Rect& bounds);
    /// What padding and scale leave of the bounds.
    Rect IconBounds() const;
    const Ref<NativeSprite>& Icon() const { return _icon; }
    bool Empty() const { return !_icon; }

    BoundsFit Fit() const { return _fit; }
    void SetFit(BoundsFit fit);
    BoundsJustify Justify() const { return _justify; }
    void SetJustify(BoundsJustify justify);
    Quenlow::Padding Padding() const { return _padding; }
    void SetPadding(const Quenlow::Padding& padding);
    double BoundsScale() const { return _boundsScale; }
    void SetBoundsScale(double scale);
    int Z() const { return _z; }
    void SetZ(int z);
    double Opacity() const { return _opacity; }
    void SetOpacity(double opacity);

    void SetIcon(SpriteResource* picture, bool ignoreMouse);
    void SetIcon(TextResource* text, FontDef* font, std::optional<Color> color = {},
                 std::optional<TextJustify> justify = {});
    void SetIcon(NativeSprite* icon, bool ignoreMouse);
    void PurgeIcon();

    /// Fits the icon anew, always or only when its rectangle has changed.
    void ForceUpdate();
    void UpdateIcon();

private:
    Ref<View> Owner() const;
    void Attach(NativeSprite& icon, bool ignoreMouse);

    Weak<NativeElement> _parent;
    Ref<NativeSprite> _icon;
    Quenlow::Cell _cell;
    BoundsFit _fit = BoundsFit::Fit;
    BoundsJustify _justify = BoundsJustify::MiddleCenter;
    Quenlow::Padding _padding = Quenlow::Padding::Empty();
    double _boundsScale = 1;
    int _z = 1;
    double _opacity = 1;
    std::optional<Rect> _iconBounds;
};

}
