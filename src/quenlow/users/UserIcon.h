#pragma once

#include "core/Ref.h"

#include <QString>

namespace Quenlow {

class NativeSprite;
class SpriteResource;
class TextResource;
class View;

/// A student of this device: name, picture, and id on the hub. Called after what students look for in the log-in list.
class UserIcon : public Object {
public:
    /// The picture may be null.
    void Init(const QString& name, SpriteResource* icon = nullptr);

    const Ref<TextResource>& Name() const { return _name; }
    const Ref<SpriteResource>& Icon() const { return _icon; }
    /// The name, which is that of the student's folder, too.
    QString ToString() const;
    /// Empty for a student whom the hub doesn't know.
    QString HubStudentId;

    /// Users of the same name are the same student; two nulls are both the guest.
    static bool Same(const UserIcon* a, const UserIcon* b);
    friend bool operator==(const UserIcon& a, const UserIcon& b) { return Same(&a, &b); }

    /// Whether the student has chosen what he looks like.
    bool HasAvatar() const;
    /// Shows the student in a box of that size. In a program with avatars that is the head of the avatar, also when
    /// there is a picture from another program.
    Ref<NativeSprite> CreateSprite(View& view, double width, double height);

private:
    Ref<TextResource> _name;
    Ref<SpriteResource> _icon;
};

}
