/*
 * Builds the trunk, limbs and clothes of a figure as a tree of sprites, and makes it sit, point,
 * clap and step. Init hangs the pieces on the body, a shoulder or the shirt and enters them in
 * _pieces, where the other methods find them by id. The arms for hanging, pointing and clapping
 * exist from the start and are shown or hidden, whereas the jeans are replaced when the figure
 * sits down or gets up.
 */
#include "avatars/AvatarBody.h"

#include "avatars/Avatar.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "motion/Animation.h"

#include <cmath>

namespace Quenlow {

namespace {

/// What feet come up when the figure sits down.
constexpr double SeatHeight = 63;
// The shirt has 4, so it lies over standing jeans and under sitting ones.
constexpr int StandingJeansZ = 3, SittingJeansZ = 5;
/// Of clapping hands, in degrees.
constexpr double ApartAngle = 20, TogetherAngle = -4.5;

}

void AvatarBody::Init(Quenlow::Avatar& owner) {
    _avatar = &owner;
    Sprite::Init(*owner.Owner(), *AvatarLayer::BodyFront());
    using Layer = AvatarLayer;
    const Ref<Sprite> left =
        Add(Ids::ShoulderLeft, "ShoulderL", *Layer::ShoulderLeft(), *this, 1, Layer::ShoulderLeftPivot);
    const Ref<Sprite> right =
        Add(Ids::ShoulderRight, "ShoulderR", *Layer::ShoulderRight(), *this, 1, Layer::ShoulderRightPivot);
    Add(Ids::ArmLeft, "ArmL", *Layer::ArmLeft(), *left, 4, Layer::ArmLeftPivot);
    Add(Ids::ArmRight, "ArmR", *Layer::ArmRight(), *right, 4, Layer::ArmRightPivot);
    Add(Ids::ArmLeftClap, "Clap Left", *Layer::ArmLeftClap(), *this, 15, Layer::ArmLeftClapPivot);
    Add(Ids::ArmRightClap, "Clap Right", *Layer::ArmRightClap(), *this, 15, Layer::ArmRightClapPivot);
    Add(Ids::ArmPoint, "Arm Point", *Layer::ArmPoint(), *this, 0);
    const Ref<Sprite> shirt = Add(Ids::Shirt, "Shirt", *Layer::BoyShirt(), *this, 4);
    Add(Ids::ShirtPoint, "Point", *Layer::BoyShirtPoint(), *shirt, 1);
    Add(Ids::ShirtSleeve, "Sleeve", *Layer::BoyShirtSleeve(), *shirt, 1);
    Add(Ids::Pants, "Jeans", *Layer::Jeans(), *this, StandingJeansZ);
    Add(Ids::Shoes, "Shoes", *Layer::Shoes(), *this, 2);
    Add(Ids::Legs, "Legs", *Layer::Legs(), *this, 1);
    Show({Ids::ArmLeftClap, Ids::ArmRightClap, Ids::ArmPoint, Ids::ShirtPoint}, false);
}

Ref<Sprite> AvatarBody::Add(Ids id, const QString& name, SpriteResource& picture, Sprite& parent, int z) {
    const Ref<Sprite> piece = Make<Sprite>(*Owner(), picture);
    piece->SetName(name);
    // A picture knows its place in the figure, but a child needs it within its parent. With the
    // body at y 200, a shoulder at 210 and an arm at 250, the arm gets 250 - 200 - 10 = 40.
    Quenlow::Point place = picture.DefaultPos() - Location();
    if (&parent != this)
        place = place - parent.Location();
    piece->MoveWith(&parent, place.X, place.Y, z);
    _pieces[id] = piece;
    return piece;
}

Ref<Sprite> AvatarBody::Add(Ids id, const QString& name, SpriteResource& picture, Sprite& parent, int z,
                            Quenlow::Point pivot) {
    const Ref<Sprite> limb = Add(id, name, picture, parent, z);
    limb->SetRotateCenter(pivot);
    return limb;
}

Ref<Sprite> AvatarBody::GetLayer(Ids id) const {
    // The body itself isn't in _pieces. Ids that were never added, such as those of the head, give
    // null.
    if (id == Ids::Body)
        return const_cast<AvatarBody*>(this);
    const auto piece = _pieces.find(id);
    return piece == _pieces.end() ? nullptr : piece->second;
}

void AvatarBody::Show(std::initializer_list<Ids> pieces, bool visible) {
    // Takes ids that Init has added; another one would enter a null piece here and then use it.
    for (const Ids id : pieces)
        _pieces[id]->SetVisible(visible);
}

void AvatarBody::SetSit(bool sit) {
    // Shoes and legs move by a relative amount below, so the same state twice must do nothing.
    if (std::exchange(_sit, sit) == sit)
        return;
    // Held here because Add puts the new jeans under the same id, while the old ones still have to
    // give their colour and be purged.
    const Ref<Sprite> before = _pieces[Ids::Pants];
    const Ref<Sprite> jeans = sit ? Add(Ids::Pants, "Jeans", *AvatarLayer::JeansSit(), *this, SittingJeansZ)
                                  : Add(Ids::Pants, "Jeans", *AvatarLayer::Jeans(), *this, StandingJeansZ);
    jeans->SetBackColor(before->BackColor());
    before->Purge();
    for (const Ids id : {Ids::Shoes, Ids::Legs})
        _pieces[id]->Place(_pieces[id]->X(), _pieces[id]->Y() + (sit ? -SeatHeight : SeatHeight));
}

void AvatarBody::SetPoint(bool point) {
    _point = point;
    Show({Ids::ShoulderRight, Ids::ShirtSleeve, Ids::ArmRight}, !point);
    Show({Ids::ArmPoint, Ids::ShirtPoint}, point);
}

void AvatarBody::SetIsClapping(bool clapping) {
    if (const Ref<Text> name = CaptionText())
        name->SetVisible(!clapping);
    Show({Ids::ArmLeft, Ids::ArmRight}, !clapping);
    Show({Ids::ArmLeftClap, Ids::ArmRightClap}, clapping);
    if (clapping)
        OnClap(0);
}

// Turns the clapping arms but doesn't show them; that is up to SetIsClapping.
void AvatarBody::Clap(TimeSpan duration) {
    const Ref<StepAnimation> clap = Make<StepAnimation>(
        *this, duration, [this](double step) { OnClap(step); }, 1, 0);
    clap->SetAutoReverse(true);
    clap->Begin();
}

void AvatarBody::OnClap(double step) {
    // Step 0 gives 20 degrees and step 1 gives -4.5, and the right arm mirrors the left.
    const double angle = Between(ApartAngle, TogetherAngle, step);
    _pieces[Ids::ArmLeftClap]->SetRotate(angle);
    _pieces[Ids::ArmRightClap]->SetRotate(-angle);
}

void AvatarBody::SetAltColors(Quenlow::Color skin, Quenlow::Color shirt, Quenlow::Color pants, Quenlow::Color shoes) {
    // Done separately, as the loop doesn't reach the body. Shoulders, arms and legs fall through
    // to the skin colour.
    SetBackColor(skin);
    for (const auto& [id, piece] : _pieces)
        piece->SetBackColor(id == Ids::Shirt || id == Ids::ShirtPoint || id == Ids::ShirtSleeve ? shirt
                            : id == Ids::Pants                                                  ? pants
                            : id == Ids::Shoes                                                  ? shoes
                                                                                                : skin);
}

double AvatarBody::DistancePerStride() const {
    const Ref<Quenlow::Avatar> avatar = _avatar.Live();
    // A body 100 wide in a figure at scale 0.5 makes strides of 100 * 0.5 * 0.4 = 20. Once the
    // figure is gone, the scale counts as 1.
    return Width() * (avatar ? avatar->ScaleX() : 1) * 0.4;
}

TimeSpan AvatarBody::GetTravelTime(double distance) const {
    // With strides of 20, a distance of -60 takes three times TimePerStride, the same as 60.
    return FromSeconds(ToSeconds(TimePerStride()) * std::abs(distance) / DistancePerStride());
}

void AvatarBody::UpdateBodyCaption() {
    const Ref<Text> name = CaptionText();
    if (!name)
        return;
    // The name is scaled about its own middle, so it stays centred when the body gets narrower.
    name->SetScaleCenter({name->Width() / 2, name->ScaleCenter().Y});
    name->SetScaleX(ScaleX());
}

// Needs a distance that isn't negative, since fmod keeps the sign. With strides of 20, a distance
// of 50 adds 50 / 20 / 2 = 1.25, which takes the cycle from 0 to 0.25.
void AvatarBody::OnMove(double distance) {
    // A cycle is a step with each foot.
    _walkCycle = std::fmod(_walkCycle + distance / DistancePerStride() / 2, 1);
}

}
