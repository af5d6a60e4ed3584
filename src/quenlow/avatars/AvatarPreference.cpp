/*
 * Draws one part of a figure as one or two sprites that move with it, and draws them anew when
 * another choice is set. Init and an accepted SetValue both end in the virtual UpdateValue, which
 * removes the old sprites, looks the value up and has Show make new ones. For eyes the override
 * adds a blink animation, which stops before the old sprites go and starts again on the new ones.
 */
#include "avatars/AvatarPreference.h"

#include "avatars/Avatar.h"
#include "avatars/AvatarPreferences.h"
#include "core/Random.h"
#include "files/Error.h"
#include "framework/View.h"
#include "motion/Animation.h"

namespace Quenlow {

namespace {

constexpr TimeSpan BlinkPause = std::chrono::seconds(3), BlinkDuration = std::chrono::milliseconds(250);
/// What is left to see of a closed eye.
constexpr double ClosedHeight = 2;

}

void AvatarPreference::Init(Quenlow::Avatar& avatar, const QString& key, AvatarChoices& choices, int z,
                            const QString& defaultValue, AvatarChoices* choices2, int z2) {
    _avatar = &avatar;
    _choices = &choices;
    _z = z;
    _choices2 = choices2;
    _z2 = z2;
    StringPreference::Init(*avatar.Preferences(), key, defaultValue);
    // Comes last because it needs the figure, the tables of choices and the stored value.
    UpdateValue();
}

// Empty and "none" pass without a lookup, since they show nothing. A refused value leaves both the
// setting and the pictures as they were.
void AvatarPreference::SetValue(const QString& value) {
    if (!value.isEmpty() && value != None() && !_choices->Find(value))
        return Error::WriteLine("AvatarPreference missing key: " + value);
    StringPreference::SetValue(value);
    UpdateValue();
}

void AvatarPreference::SetOffset(Point offset) {
    // Layers move by the difference: from an offset of 5 to one of 8 is a step of 3. Eyes that
    // ride on their whites are skipped below, or they would move twice.
    const Point step = offset - std::exchange(_offset, offset);
    // What lies in another layer moves with that.
    for (const Ref<Quenlow::Sprite>& layer : {_sprite, _layer2})
        if (layer && layer->MovingWith() == Avatar())
            layer->SetLocation(layer->Location() + step);
}

Ref<Sprite> AvatarPreference::Show(SpriteResource* picture, const QString& name, int z) const {
    if (!picture)
        return nullptr;
    const Ref<Quenlow::Avatar> avatar = Avatar();
    const Ref<Quenlow::Sprite> sprite = Make<Quenlow::Sprite>(*avatar->Owner(), *picture);
    sprite->SetName(name);
    const Point place = picture->DefaultPos() + _offset;
    sprite->MoveWith(avatar, place.X, place.Y, z);
    return sprite;
}

void AvatarPreference::UpdateValue() {
    for (Ref<Quenlow::Sprite>* layer : {&_sprite, &_layer2})
        if (const Ref<Quenlow::Sprite> before = std::exchange(*layer, nullptr))
            before->Purge();
    const Ref<Quenlow::Avatar> avatar = Avatar();
    const QString value = Value();
    if (!avatar)
        return;
    if (!value.isEmpty() && value != None()) {
        Ref<SpriteResource> picture = _choices->Find(value);
        // A choice of another version of the program stays in the file.
        if (!picture) {
            Error::WriteLine("AvatarPreference.UpdateValue  not found: " + value);
            // The first choice stands in, so the table must not be empty.
            picture = _choices->All().front().second;
        }
        _sprite = Show(picture, Key(), _z);
        _layer2 = Show(_choices2 ? _choices2->Find(value) : nullptr, Key() + "2", _z2);
    }
    avatar->OnPartChanged();
}

void AvatarEyePreference::UpdateValue() {
    // The animation works on a sprite that the next call purges.
    StopBlink();
    AvatarPreference::UpdateValue();
    if (!Sprite())
        return Error::WriteLine("AvatarEyePreference missing eyes " + Value());
    if (Layer2())
        Sprite()->MoveWith(Layer2(), 0, 0, 1);
    if (const Ref<Quenlow::Avatar> avatar = Avatar(); avatar && avatar->CanBlink())
        StartBlink();
}

void AvatarEyePreference::StartBlink() {
    const auto& centers = AvatarLayer::Head::EyesPupilY();
    const auto known = centers.find(Value());
    // Eyes without an entry close around their middle; a centre of zero or less means no blinking.
    const double center = known == centers.end() ? Sprite()->Height() / 2 : known->second;
    if (center <= 0)
        return;
    const Ref<Quenlow::Sprite>& eyes = Layer2() ? Layer2() : Sprite();
    eyes->SetScaleCenter({0, center});
    // Goes from nearly closed to open: eyes 40 high start at 2 / 40 = 0.05 of their height.
    _blink = Make<ScaleAnimation>(*eyes, ScaleType::ScaleY, BlinkDuration, ClosedHeight / Sprite()->Height(), 1.0);
    // The random part is drawn once for these eyes, so figures shown together don't blink in step.
    _blink->SetBeginTime(BlinkPause + FromSeconds(Random::NextDouble()));
    // Opens the eyes at once, and closes them again after the pause.
    _blink->Completed.Add(this, [this] { _blink->Begin(); });
    _blink->Begin();
}

void AvatarEyePreference::StopBlink() {
    if (const Ref<ScaleAnimation> blink = std::exchange(_blink, nullptr))
        blink->Stop();
}

}
