/*
 * Builds a balloon with the help text of a sprite and opens it beside that sprite. `Init` measures
 * the text first, since the balloon takes its size, then lets `PlaceBeside` choose among four
 * sides by room and by how many controls would be covered. The same choice sets the arrow and the
 * point from which the balloon grows. `KeepInside` has the last word on the position.
 */
#include "framework/Tooltip.h"

#include "controls/KeyNavigation.h"
#include "controls/NativeControl.h"
#include "framework/LookAndFeel.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "geometry/RectUtils.h"
#include "host/Window.h"
#include "motion/Animation.h"
#include "resources/Embedded.h"

#include <algorithm>
#include <climits>

namespace Quenlow {

namespace {

/// How far the arrow reaches into the balloon.
constexpr double Overlap = 6;

/// The space around the text, and between the balloon and the edges of the screen.
double VPadding() {
    // Measured in spaces of the help font, so the margins grow with the letters.
    return LookAndFeel::Fonts::RolloverHelp()->SpaceWidth();
}
double HPadding() {
    return 2 * VPadding();
}

/// How many controls beside the target a balloon would hide.
int CountHidden(const NativeElement& above, const NativeElement& target, const Rect& balloon) {
    int hidden = 0;
    for (const Ref<NativeElement>& child : above.ChildElements()) {
        // Skips the whole branch: what lies inside a hidden element or inside the target does not
        // count.
        if (!child->Visible() || child.Get() == &target)
            continue;
        if (child.As<NativeControl>() && child->ActualBounds().IntersectsWith(balloon))
            ++hidden;
        // Goes on below a control too, so a covered control and a covered one within it count as
        // two.
        hidden += CountHidden(*child, target, balloon);
    }
    return hidden;
}

Rect KeepInside(Rect box, const Rect& screen) {
    // The right edge comes before the left, so a box too wide for the screen ends up at the left,
    // where its text begins. With a screen to 800 and a padding of 8, a box 100 wide at 750 moves
    // to 692.
    if (box.Right() > screen.Right())
        box.X = screen.Right() - box.Width - HPadding();
    if (box.Left() < screen.Left())
        box.X = screen.Left() + HPadding();
    if (box.Bottom() > screen.Bottom())
        box.Y = screen.Bottom() - box.Height - VPadding();
    if (box.Top() < screen.Top())
        box.Y = screen.Top() + VPadding();
    return box;
}

}

void Tooltip::Init(NativeSprite& target) {
    NativeElement::Init(*Embedded::Tooltip()->CreateNative());
    const Ref<Quenlow::Window> window = target.Window();
    const Ref<View> view = target.Owner();
    // Without a window and a view there is nothing to attach to, and the balloon stays without
    // content.
    if (!window || !view)
        return;
    const Ref<Text> text =
        Make<Text>(*view, target.RolloverHelp(), LookAndFeel::Fonts::RolloverHelp(), Colors::White());
    text->SetPadding({HPadding(), VPadding()});
    text->SetParent(this);
    text->Place(0, 0, 1);
    // Must follow the padding, which is part of the text's size, and precede `PlaceBeside`, which
    // reads the balloon's size.
    SetSize(text->Size());
    const Ref<Sprite> arrow = Make<Sprite>(*view, *Embedded::TooltipArrow());
    arrow->SetParent(this);

    SetParent(window);
    const Rect screen = window->VisibleBounds();
    SetLocation(KeepInside(PlaceBeside(target, screen, *arrow), screen).Location());
    SetIgnoreMouse(true);
    // Starts from nothing only after the pivot is chosen, so that the animation opens the balloon
    // from the side facing the target.
    SetScale(0);
    Make<ScaleAnimation>(*this, ScaleUpDuration, 1.0)->Begin(ScaleUpDelay);
}

Ref<View> Tooltip::Owner() const {
    return nullptr;
}

Rect Tooltip::PlaceBeside(const NativeSprite& sprite, const Rect& screen, Sprite& arrow) {
    const Rect target = sprite.ActualBounds();
    // The part of the arrow that sticks out: one 16 high keeps the balloon 10 away from the
    // target.
    const double width = Width(), height = Height(), reach = arrow.Height() - Overlap;
    const double x = RectUtils::Centered(width, target.X, target.Width);
    const double y = RectUtils::Centered(height, target.Y, target.Height);
    const double arrowX = (width - arrow.Width()) / 2, arrowY = (height - arrow.Width()) / 2;
    // The room a side must offer: arrow, balloon and the margin to the edge of the screen.
    const double upright = reach + height + VPadding(), sideways = reach + width + HPadding();
    const struct {
        bool hasRoom;
        Point place, arrow;
        double turn;
        BoundsJustify growsFrom;
    } sides[] = {
        {target.Top() - screen.Top() >= upright,
         {x, target.Top() - height - reach},
         {arrowX, height - Overlap},
         0,
         BoundsJustify::BottomCenter},
        {screen.Bottom() - target.Bottom() > upright,
         {x, target.Bottom() + reach},
         {arrowX, -reach},
         180,
         BoundsJustify::TopCenter},
        {screen.Right() - target.Right() > sideways,
         {target.Right() + reach, y},
         {-reach, arrowY},
         90,
         BoundsJustify::MiddleLeft},
        {target.Left() - screen.Left() > sideways,
         {target.Left() - width - reach, y},
         {width - Overlap, arrowY},
         270,
         BoundsJustify::MiddleRight},
    };
    const Ref<View> page = KeyNavigation::PageOf(*sprite.Owner());
    // The first of equals wins, so the order above, below, right, left is also the preference.
    // With 2 controls hidden above and none below or to the right, it goes below. If no side has
    // room, all tie at `INT_MAX` and it goes above, to be pushed back onto the screen by `Init`.
    const auto* side = std::ranges::min_element(sides, {}, [&](const auto& s) {
        // Counts at the corrected position, which is where `Init` will really put the balloon.
        return s.hasRoom ? CountHidden(*page, sprite, KeepInside({s.place, Size()}, screen)) : INT_MAX;
    });
    arrow.SetRotatePivot(BoundsJustify::MiddleCenter);
    arrow.SetRotate(side->turn);
    arrow.SetLocation(side->arrow);
    SetScalePivot(side->growsFrom);
    return {side->place, Size()};
}

}
