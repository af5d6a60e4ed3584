#include "framework/Tooltip.h"

#include "framework/LookAndFeel.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "geometry/RectUtils.h"
#include "host/Window.h"
#include "motion/Animation.h"
#include "resources/Embedded.h"

#include <algorithm>

namespace Quenlow {

namespace {

/// How far the arrow reaches into the balloon.
constexpr double Overlap = 6;

/// The space around the text, and between the balloon and the edges of the screen.
double VPadding() {
    return LookAndFeel::Fonts::RolloverHelp()->SpaceWidth();
}
double HPadding() {
    return 2 * VPadding();
}

Rect KeepInside(Rect box, const Rect& screen) {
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
    if (!window || !view)
        return;
    const Ref<Text> text =
        Make<Text>(*view, target.RolloverHelp(), LookAndFeel::Fonts::RolloverHelp(), Colors::White());
    text->SetPadding({HPadding(), VPadding()});
    text->SetParent(this);
    text->Place(0, 0, 1);
    SetSize(text->Size());
    const Ref<Sprite> arrow = Make<Sprite>(*view, *Embedded::TooltipArrow());
    arrow->SetParent(this);

    SetParent(window);
    const Rect screen = window->VisibleBounds();
    SetLocation(KeepInside(PlaceBeside(target.ActualBounds(), screen, *arrow), screen).Location());
    SetIgnoreMouse(true);
    SetScale(0);
    Make<ScaleAnimation>(*this, ScaleUpDuration, 1.0)->Begin(ScaleUpDelay);
}

Ref<View> Tooltip::Owner() const {
    return nullptr;
}

Rect Tooltip::PlaceBeside(const Rect& target, const Rect& screen, Sprite& arrow) {
    const double width = Width(), height = Height(), reach = arrow.Height() - Overlap;
    const double x = RectUtils::Centered(width, target.X, target.Width);
    const double y = RectUtils::Centered(height, target.Y, target.Height);
    const double arrowX = (width - arrow.Width()) / 2, arrowY = (height - arrow.Width()) / 2;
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
    const auto* side = std::find_if(std::begin(sides), std::end(sides), [](const auto& s) { return s.hasRoom; });
    if (side == std::end(sides))
        side = sides;
    arrow.SetRotatePivot(BoundsJustify::MiddleCenter);
    arrow.SetRotate(side->turn);
    arrow.SetLocation(side->arrow);
    SetScalePivot(side->growsFrom);
    return {side->place, Size()};
}

}
