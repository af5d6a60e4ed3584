#pragma once

#include "avatars/AvatarLayer.h"
#include "users/Preference.h"

namespace Quenlow {

class Avatar;

/// A colour of an avatar, such as that of its hair. It tints several of its parts.
class AvatarColorPreference : public ColorPreference {
public:
    void Init(Avatar& avatar, const QString& key, const std::vector<AvatarLayer::Ids>& layers, Color defaultColor);

    void SetValue(const Color& color) override;
    Color DefaultColor() const { return _defaultColor; }
    /// Tints the parts as they are now.
    void UpdateColors();

private:
    Weak<Avatar> _avatar;
    std::vector<AvatarLayer::Ids> _layers;
    Color _defaultColor;
};

}
