/*
 * Pairs a user's name with an optional picture and makes sprites from them. The name is the
 * identity: Same compares nothing else, and the avatar's file is looked up by it. Where there is
 * no usable picture, CreateSprite draws a silhouette coloured by the name.
 */
#include "users/UserIcon.h"

#include "framework/Sprite.h"
#include "host/FilePath.h"
#include "resources/SpriteResource.h"
#include "resources/TextResource.h"

namespace Quenlow {

namespace {

/// A head and shoulders in a colour that always belongs to this name, for who has no picture.
Ref<SpriteResource> Silhouette(const QString& name) {
    // Unsigned arithmetic may wrap around here without harm. The remainder picks one of twelve
    // hues, 30 degrees apart: "Ann" gives 65985, remainder 9, hue 270. Different names can share a
    // hue.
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

}

void UserIcon::Init(const QString& name, SpriteResource* icon) {
    _name = Make<TextResource>(name);
    _icon = icon;
}

QString UserIcon::ToString() const {
    return _name->Text();
}

// Two null icons count as the same, one null icon and a user don't.
bool UserIcon::Same(const UserIcon* a, const UserIcon* b) {
    return a && b ? a->ToString() == b->ToString() : !a && !b;
}

bool UserIcon::HasAvatar() const {
    return FilePath::UserFileExists(ToString(), "Avatar.xml");
}

Ref<NativeSprite> UserIcon::CreateSprite(View& view, double width, double height) const {
    const bool hasPicture = _icon && _icon->BitmapSource();
    const Ref<Sprite> sprite = Make<Sprite>(view, hasPicture ? *_icon : *Silhouette(ToString()));
    // The 1.0 keeps small pictures from being enlarged. One of 400 x 200 in a space of 100 x 100
    // is scaled by 0.25 to 100 x 50.
    const double scale = std::min({1.0, width / sprite->Width(), height / sprite->Height()});
    sprite->SetSize({sprite->Width() * scale, sprite->Height() * scale});
    sprite->SetHighlightShape(HighlightShape::Rect);
    return sprite;
}

}
