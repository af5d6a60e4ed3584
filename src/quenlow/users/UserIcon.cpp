#include "users/UserIcon.h"

#include "avatars/Avatar.h"
#include "avatars/AvatarBody.h"
#include "avatars/AvatarPreferences.h"
#include "files/FilePath.h"
#include "framework/Sprite.h"
#include "framework/View.h"
#include "geometry/Colors.h"
#include "host/Window.h"
#include "resources/SpriteResource.h"
#include "resources/TextResource.h"

namespace Quenlow {

namespace {

/// A head and shoulders in a colour that always belongs to this name, for who has no picture.
Ref<SpriteResource> Silhouette(const QString& name) {
    uint number = 0;
    for (const QChar c : name)
        number = number * 31 + c.unicode();
    const int hue = int(number % 12) * 30;
    const QString drawing = R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200">
        <circle cx="100" cy="100" r="96" fill="%1" stroke="%2" stroke-width="5"/>
        <path d="M36 168 C40 128 68 116 100 116 S160 128 164 168 A93 93 0 0 1 36 168 Z" fill="%3"/>
        <circle cx="100" cy="76" r="34" fill="%3"/></svg>)";
    const QString background = QColor::fromHsl(hue, 130, 130).name(), outline = QColor::fromHsl(hue, 130, 70).name();
    const QByteArray file = drawing.arg(background, outline, QColor::fromHsl(hue, 130, 235).name()).toUtf8();
    return Make<SpriteResource>(*Make<Engine::Texture>(file, name), name);
}

/// Head and shoulders of the student's avatar, as large as hair and hat leave room for.
Ref<NativeSprite> Portrait(View& view, UserIcon& student, Size size) {
    constexpr double ShouldersY = 180, Margin = 5, Middle = Avatar::AvatarWidth / 2;
    const double border = std::max(1.0, size.Width / 60);
    const Ref<NativeSprite> frame = Make<NativeSprite>(view, size);
    frame->SetBackColor(Colors::Black());
    frame->SetHighlightShape(HighlightShape::Rect);
    const Ref<NativeSprite> picture = Make<NativeSprite>(view, Size(size.Width - 2 * border, size.Height - 2 * border));
    picture->SceneObject()->SetClips(true);
    picture->MoveWith(frame, border, border, 1);

    const Ref<Avatar> avatar = Make<Avatar>(view, student, false);
    // The name would be cut, and stands beside the picture anyway.
    avatar->Body()->SetCaption(nullptr);
    const Rect head = avatar->HeadBounds();
    const double bottom = ShouldersY + (avatar->Wheelchair() ? Avatar::SeatDrop : 0);
    const double side = std::max({2 * (Middle - head.X), 2 * (head.Right() - Middle), bottom - head.Y}) + 2 * Margin;
    const double scale = picture->Width() / side;
    avatar->SetScale(scale);
    avatar->MoveWith(picture, (side / 2 - Middle) * scale, (Margin - head.Y) * scale, 1);
    return frame;
}

}

void UserIcon::Init(const QString& name, SpriteResource* icon) {
    _name = Make<TextResource>(name);
    _icon = icon;
}

QString UserIcon::ToString() const {
    return _name->Text();
}

bool UserIcon::Same(const UserIcon* a, const UserIcon* b) {
    return a && b ? a->ToString() == b->ToString() : !a && !b;
}

bool UserIcon::HasAvatar() const {
    return FilePath::UserFileExists(ToString(), AvatarPreferences::Filename());
}

Ref<NativeSprite> UserIcon::CreateSprite(View& view, double width, double height) {
    if (view.Window()->UseAvatars() && HasAvatar())
        return Portrait(view, *this, {width, height});
    const bool hasPicture = _icon && _icon->BitmapSource();
    const Ref<Sprite> sprite = Make<Sprite>(view, hasPicture ? *_icon : *Silhouette(ToString()));
    const double scale = std::min({1.0, width / sprite->Width(), height / sprite->Height()});
    sprite->SetSize({sprite->Width() * scale, sprite->Height() * scale});
    sprite->SetHighlightShape(HighlightShape::Rect);
    return sprite;
}

}
