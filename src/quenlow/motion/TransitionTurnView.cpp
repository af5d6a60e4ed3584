/*
 * Shows a page turn with three half-page sprites and a shadow. `Init` cuts the halves from
 * pictures of the old and the new page, and `Turn` then poses them for one angle. A pose depends
 * on the angle and on what `Init` stored, not on earlier turns, so angles may come in any order
 * once `Init` has run.
 */
#include "motion/TransitionTurnView.h"

#include "engine/Texture.h"
#include "framework/Sprite.h"
#include "geometry/Colors.h"
#include "geometry/NumberUtils.h"
#include "resources/SpriteResource.h"

#include <algorithm>
#include <cmath>

namespace Quenlow {

namespace {

// The division drops a fraction, so both halves are equally wide: of 801 columns each gets 400 and
// the last is left out.
QImage LeftHalf(const QImage& page) {
    return page.copy(0, 0, page.width() / 2, page.height());
}

QImage RightHalf(const QImage& page) {
    return page.copy(page.width() / 2, 0, page.width() / 2, page.height());
}

/// Gets darker towards the outer edge of the page, with a line of light just before it.
QImage ShadowPicture(double width) {
    // Three columns are the least that keep the black, white and black pixels below apart.
    const int columns = std::max(3, int(width));
    QImage picture(columns, 1, QImage::Format_ARGB32);
    for (int x = 1; x < columns - 2; ++x)
        picture.setPixelColor(x, 0, QColor::fromRgbF(0, 0, 0, x / float(columns)));
    picture.setPixelColor(0, 0, Qt::black);
    picture.setPixelColor(columns - 2, 0, Qt::white);
    picture.setPixelColor(columns - 1, 0, Qt::black);
    return picture;
}

}

void TransitionTurnView::Init(IViewContainer& container, bool forward, const Rect& page, int z, const QImage& oldPage,
                              const QImage& newPage) {
    _forward = forward;
    _startZ = z;
    _half = page.Width / 2;
    // A page at 60 gets 60 of room above it, one at 300 gets 100, and one above the container's
    // edge gets none.
    _offsetY = std::clamp(page.Y, 0.0, 100.0);
    View::Init(container, Rect(page.X, page.Y - _offsetY, page.Width, page.Height + _offsetY));
    SetBackColor(Colors::Transparent());

    const Ref<Sprite> left = AddHalf(LeftHalf(oldPage), "leftOld", 0, 0);
    const Ref<Sprite> right = AddHalf(RightHalf(oldPage), "rightOld", _half, 100);
    _front = forward ? right : left;
    _back = AddHalf(forward ? LeftHalf(newPage) : RightHalf(newPage), "backNew", 0, 100);
    _shadow = AddHalf(ShadowPicture(_half), "shadow", _half, 101);
    // Either way the turn begins with the old half in front, lying flat.
    Turn(forward ? 0 : -180);
}

Ref<Sprite> TransitionTurnView::AddHalf(const QImage& picture, const QString& name, double x, int z) {
    const Ref<Engine::Texture> texture = Make<Engine::Texture>(picture);
    const Ref<SpriteResource> resource = Make<SpriteResource>(*texture, name);
    const Ref<Sprite> sprite = Make<Sprite>(*this, *resource);
    sprite->SetSize({_half, Height() - _offsetY});
    sprite->Place(x, _offsetY, z);
    return sprite;
}

void TransitionTurnView::Turn(double degrees) {
    const bool isRight = degrees >= -90;
    const double angle = NumberUtils::DegreesToRadians(degrees);
    const double width = std::abs(std::cos(angle)), rise = std::abs(std::sin(angle)) / 4;
    // 0 when flat and 90 on edge: -30 and -150 both give 30.
    const double steepness = isRight ? -degrees : degrees + 180;

    const bool showsFront = isRight == _forward;
    _front->SetVisible(showsFront);
    _back->SetVisible(!showsFront);
    const Ref<Sprite> turning = (showsFront ? _front : _back).Lock();

    // The half narrows about its own middle, so it is moved to stay at the fold.
    const QTransform skew(width, isRight ? -rise : rise, 0, 1, 0, 0);
    // With a half of 400 at -60 degrees, `width` is 0.5 and `gap` 100. Placed at 300, the narrowed
    // half covers 400 to 600 and so touches the fold.
    const double gap = _half * (1 - width) / 2;
    turning->Place(isRight ? _half - gap : gap, _offsetY - _half * rise / 2);
    turning->Skew(skew);
    _shadow->SetLocation(turning->Location());
    // Mirrored on the right, so that the same end of the shadow lies at the fold on both sides.
    _shadow->Skew(isRight ? QTransform::fromScale(-1, 1) * skew : skew);
    _shadow->SetOpacity(steepness * 2 / 255);
    SetZ(_startZ + 50 + int(steepness));
}

}
