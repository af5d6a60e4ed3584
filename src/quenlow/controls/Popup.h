#pragma once

#include "framework/View.h"
#include "geometry/Colors.h"
#include "geometry/Padding.h"

namespace Quenlow {

class DialogResource;
class NativeSprite;

/// A framed box that floats above a page, with an inner area of its own colour.
class Popup : public View {
public:
    void Init(Quenlow::Window& window, const Rect& bounds, DialogResource& frame, Color backColor, Color clientColor,
              Color defaultFontColor);
    /// A plain box without an inner area.
    void Init(Quenlow::Window& window, double x, double y, double width, double height);

    /// Where the popup was when it opened.
    const Rect& ClickBounds() const { return _clickBounds; }
    void SetClickBounds(const Rect& bounds) { _clickBounds = bounds; }
    /// Colours the inner area.
    void SetClientFill(Color color);

    void OnBoundsChanged() override;

private:
    Rect _clickBounds;
    Ref<NativeSprite> _client;
    /// From the popup's edges to the inner area.
    Padding _padding = Padding::Empty();
};

}
