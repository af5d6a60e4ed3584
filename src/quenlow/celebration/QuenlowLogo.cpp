/*
 * Plays the entrance of the logo as a chain of animations, each step started by the completion of
 * the one before. Init loads the pictures, sets them at their tilted starting poses and fades in
 * the first; then the hand appears, the parts turn to 0 degrees together, the last picture grows,
 * and the finishing command is queued. The parts are attached to the logo, directly or through
 * another part, so they follow its place.
 */
#include "celebration/QuenlowLogo.h"

#include "framework/View.h"
#include "motion/Animation.h"
#include "resources/Embedded.h"
#include "resources/Sound.h"
#include "resources/SoundResource.h"

namespace Quenlow {

namespace {

constexpr TimeSpan Second = std::chrono::seconds(1);

/// Turns a part about a point of its own picture.
void Tilt(NativeElement& part, Point center, double degrees) {
    part.SetRotateCenter(center);
    part.SetRotate(degrees);
}

}

void QuenlowLogo::Init(View& owner, const CommandInfo& finish, std::optional<Point> centeredAt, double scale,
                       bool music) {
    Sprite::Init(owner, *Embedded::GetEmbeddedSprite("quenlow2.png"));
    _finish = finish;
    SetOpacity(0);
    SetScale(scale);
    if (music)
        _music = Make<Sound>(&owner, Embedded::GetEmbeddedSound("quenlowLogo.mp3", SoundType::Music));

    _hand = Make<Sprite>(owner, *Embedded::GetEmbeddedSprite("quenlow1.png"));
    _quenlow = Make<Sprite>(owner, *Embedded::GetEmbeddedSprite("quenlow3.png"));
    _company = Make<Sprite>(owner, *Embedded::GetEmbeddedSprite("quenlow4.png"));
    _hand->SetOpacity(0);
    _quenlow->SetOpacity(0);
    const Point center = centeredAt.value_or(Point(owner.Width() / 2, owner.Height() / 2));
    // Centres by the scaled width of _quenlow, which therefore has to exist by now, but by the
    // logo's own height. Around x = 400, a width of 400 at scale 0.5 starts at 300.
    Place(center.X - _quenlow->Width() * scale / 2, center.Y - Height() * scale / 2, 4);
    _hand->MoveWith(this, 0, 0, 1);
    _quenlow->MoveWith(this, 0, 0, 2);
    _company->MoveWith(_quenlow, 0, 0, -1);

    Tilt(*this, {114, 129}, -67);
    Tilt(*_hand, {57, 28}, 70);
    Tilt(*_quenlow, {108, 57}, 67);
    _company->SetScaleCenter({248, 86});
    // Hidden by its size, not by its opacity as the others are; ShowQuenlowCompany lets it grow to
    // 0.9.
    _company->SetScale(0);
    if (_music)
        _music->Play();
    Fade(1, Second)->Completed.Add(this, [this] { FadeInHand(); });
}

void QuenlowLogo::FadeInHand() {
    _hand->Fade(0.5, Second / 2)->Completed.Add(this, [this] { PushUpLogo(); });
}

void QuenlowLogo::PushUpLogo() {
    Make<RotationAnimation>(*this, Second, 0)->Begin();
    Make<RotationAnimation>(*_quenlow, Second, 0)->Begin();
    _quenlow->Fade(0.5, Second);
    const Ref<RotationAnimation> hand = Make<RotationAnimation>(*_hand, Second, 0);
    // The three turns last equally long, so it is enough that one of them leads on.
    hand->Completed.Add(this, [this] { ShowQuenlowCompany(); });
    hand->Begin();
}

void QuenlowLogo::ShowQuenlowCompany() {
    _quenlow->Fade(1, Second);
    _hand->Fade(1, Second);
    const Ref<ScaleAnimation> company = Make<ScaleAnimation>(*_company, Second, 0.9);
    company->SetAccelerationRatio(1);
    company->Completed.Add(this, [this] { Finished(); });
    company->Begin();
}

void QuenlowLogo::Finished() {
    // The finished logo stands for another quarter of a second. Without a view or a command,
    // nothing is queued.
    if (const Ref<View> view = Owner(); view && _finish)
        view->QueueCommand(_finish, std::chrono::milliseconds(250));
}

void QuenlowLogo::Purge() {
    // Parts that were never made, or are already purged, are null and passed over.
    for (Ref<Sprite>* part : {&_hand, &_quenlow, &_company})
        if (const Ref<Sprite> picture = std::exchange(*part, nullptr))
            picture->Purge();
    if (const Ref<Sound> music = std::exchange(_music, nullptr))
        music->Purge();
    Sprite::Purge();
}

}
