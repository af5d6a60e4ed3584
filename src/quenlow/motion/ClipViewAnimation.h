#pragma once

#include "host/ICloseListener.h"
#include "motion/Animation.h"

namespace Quenlow {

/// Shows a view through an opening that moves and grows, while the view itself stands still. The opening is counted
/// from the view's top left corner.
class ClipViewAnimation final : public RectAnimation, public ICloseListener {
public:
    void Init(View& view, TimeSpan duration, const Rect& to, const Rect& from);

    /// Puts the view back to where it was.
    void Stop() override;
    void ViewClosing(View&) override { Stop(); }

protected:
    void Step(double step) override;

private:
    /// Holds the view while the animation runs.
    Weak<View> _clip;
    Weak<View> _view;
    Point _place;
};

}
