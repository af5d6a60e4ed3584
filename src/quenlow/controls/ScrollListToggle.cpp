/*
 * Gives a row two pictures, taken from two sprite resources, and swaps the source of its icon when
 * the state changes.
 */
#include "controls/ScrollListToggle.h"

#include "controls/ScrollList.h"
#include "controls/ScrollListTreeItem.h"
#include "engine/Image.h"
#include "framework/Sprite.h"
#include "resources/SpriteResource.h"

namespace Quenlow {

namespace {

// A resource without pictures gives null.
Ref<Engine::Picture> FirstPicture(SpriteResource& resource) {
    const std::vector<Ref<Engine::Picture>> pictures = resource.SpritesSource();
    return pictures.empty() ? nullptr : pictures.front();
}

}

ScrollListToggle::~ScrollListToggle() = default;

void ScrollListToggle::Init(ScrollList& list, SpriteResource& up, SpriteResource& down, TextResource* text,
                            Object* info) {
    _up = FirstPicture(up);
    _down = FirstPicture(down);
    // The icon is made from `up`, which agrees with _isDown being false at the start.
    ScrollListItem::Init(list, &up, text, info);
}

void ScrollListToggle::Init(ScrollListTreeItem& owner, SpriteResource& up, SpriteResource& down, TextResource* text,
                            Object* info) {
    _up = FirstPicture(up);
    _down = FirstPicture(down);
    ScrollListItem::Init(owner, &up, text, info);
}

void ScrollListToggle::SetIsDown(bool down) {
    _isDown = down;
    // The state is kept even if there is no icon or its native element is no image; then there is
    // just nothing to redraw.
    if (const Ref<Engine::Image> image = Icon() ? Icon()->Native().As<Engine::Image>() : nullptr)
        image->SetSource(down ? _down : _up);
}

}
