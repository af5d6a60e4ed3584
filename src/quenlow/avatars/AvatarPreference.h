#pragma once

#include "avatars/AvatarLayer.h"
#include "framework/Sprite.h"
#include "users/Preference.h"

namespace Quenlow {

class Avatar;
class ScaleAnimation;

/// One part of an avatar, such as its nose: what was chosen for it, and the pictures that show that. An empty choice or
/// "none" shows nothing.
class AvatarPreference : public StringPreference {
public:
    static QString None() { return "none"; }

    /// A choice may have a second picture, in a layer of its own.
    void Init(Avatar& avatar, const QString& key, AvatarChoices& choices, int z, const QString& defaultValue,
              AvatarChoices* choices2 = nullptr, int z2 = 0);

    /// Shows another choice. One that doesn't exist is refused.
    void SetValue(const QString& value) override;

    const Ref<AvatarChoices>& Choices() const { return _choices; }
    /// Null for a part with one layer.
    const Ref<AvatarChoices>& Choices2() const { return _choices2; }
    /// Null while nothing is shown.
    const Ref<Quenlow::Sprite>& Sprite() const { return _sprite; }
    const Ref<Quenlow::Sprite>& Layer2() const { return _layer2; }

    /// The figure that the part belongs to; null when that is gone.
    Ref<Quenlow::Avatar> Avatar() const { return _avatar.Live(); }
    /// How far the part is from its usual place.
    void SetOffset(Point offset);

protected:
    /// Shows the choice anew.
    virtual void UpdateValue();

private:
    Ref<Quenlow::Sprite> Show(SpriteResource* picture, const QString& name, int z) const;

    Weak<Quenlow::Avatar> _avatar;
    Ref<AvatarChoices> _choices, _choices2;
    int _z = 0, _z2 = 0;
    Point _offset;
    Ref<Quenlow::Sprite> _sprite, _layer2;
};

/// The eyes: coloured ones on their whites. They blink every few seconds.
class AvatarEyePreference : public AvatarPreference {
public:
    void StopBlink();

protected:
    void UpdateValue() override;

private:
    void StartBlink();

    Ref<ScaleAnimation> _blink;
};

}
