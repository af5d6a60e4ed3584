/*
 * Ties a stored colour to the layers it tints: both Init and SetValue end in a pass that paints
 * whichever of these layers the figure has.
 */
#include "avatars/AvatarColorPreference.h"

#include "avatars/Avatar.h"
#include "avatars/AvatarPreferences.h"
#include "framework/Sprite.h"

namespace Quenlow {

void AvatarColorPreference::Init(Avatar& avatar, const QString& key, const std::vector<AvatarLayer::Ids>& layers,
                                 Color defaultColor) {
    _avatar = &avatar;
    _layers = layers;
    _defaultColor = defaultColor;
    ColorPreference::Init(*avatar.Preferences(), key, defaultColor);
    UpdateColors();
}

void AvatarColorPreference::SetValue(const Color& color) {
    // Stored first, since UpdateColors paints with Value() and not with the argument.
    ColorPreference::SetValue(color);
    UpdateColors();
}

void AvatarColorPreference::UpdateColors() {
    const Ref<Avatar> avatar = _avatar.Live();
    if (!avatar)
        return;
    for (const AvatarLayer::Ids layer : _layers)
        if (const Ref<Sprite> sprite = avatar->GetLayerSprite(layer))
            sprite->SetBackColor(Value());
}

}
