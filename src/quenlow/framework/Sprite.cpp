/*
 * Runs a picture through its frames by the clock of the scene. `OnFrame` decides when a step is
 * due, `SetFrame` brings the wanted number back into the range according to the loop type, and
 * `UpdateFrame` puts the matching picture into the native image. The pictures come from a list or,
 * when that is empty, from named layers.
 */
#include "framework/Sprite.h"

#include "engine/Image.h"
#include "engine/Scene.h"
#include "framework/View.h"
#include "resources/HighlightResource.h"
#include "resources/SpriteResource.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>

namespace Quenlow {

void Sprite::Init(View& view, Engine::Graphic& graphic) {
    NativeSprite::Init(view, graphic);
    _frameEnd = Engine::Scene::Time() + OneFrameTime;
    FrameEnd = Frames() - 1;
}

void Sprite::Init(View& view, SpriteResource& resource) {
    const Ref<Engine::Graphic> graphic = resource.CreateNative();
    Init(view, *graphic);
    SetResource(&resource);
    if (resource.Type() == SpriteType::Image || resource.Type() == SpriteType::MultipleImages)
        SpritesSource = resource.SpritesSource();
    if (resource.Type() == SpriteType::MultipleImages)
        SpriteLayers = resource.SpriteLayers();
    if (const Ref<HighlightResource> highlight = resource.HighlightInfo())
        SetHighlightInfo(highlight);
    SetLocation(resource.DefaultPos());
    if (resource.Shadow)
        SetShadow(true);
    // Needs the pictures loaded above: the shorter `Init` counted the frames before there were any
    // and set the end to 0.
    SetFrameRange(0, Frames() - 1);
}

int Sprite::Frames() const {
    // A graphic without a list or layers counts as one frame, which makes `SetFrameInc` hold it
    // still.
    return std::max(1, int(SpritesSource.empty() ? SpriteLayers.size() : SpritesSource.size()));
}

void Sprite::SetFrameRange(int start, int end) {
    FrameStart = start;
    FrameEnd = end;
    SetFrame(start);
}

void Sprite::SetFrameDelay(int delay) {
    if (delay < 0)
        throw std::out_of_range("Sprite: FrameDelay");
    _frameDelay = delay;
}

void Sprite::MeetEnd() {
    if (const Ref<View> owner = Owner(); owner && FrameLoopCommand)
        owner->QueueCommand(FrameLoopCommand);
}

void Sprite::SetFrame(int frame) {
    const int end = std::min(FrameEnd + 1, Frames());
    if (frame >= end) {
        if (FrameLoop == LoopType::PingPong) {
            SetFrameInc(-1);
            // Turns round without showing the last frame twice: with frames 0 to 4, a step to 5
            // lands on 3.
            frame = end + _frameInc - 1;
        } else if (FrameLoop == LoopType::Cycle) {
            frame = FrameStart;
        } else {
            frame = end - 1;
            MeetEnd();
        }
    }
    if (frame < 0) {
        if (FrameLoop == LoopType::PingPong) {
            SetFrameInc(1);
            // Likewise -1 lands on 1, or on 0 when there is a single frame and the step stays 0.
            frame = _frameInc;
        } else if (FrameLoop == LoopType::Cycle) {
            frame = end - 1;
        } else {
            frame = 0;
            MeetEnd();
        }
    }
    if (frame == _frame)
        return;
    _frame = frame;
    UpdateFrame();
}

void Sprite::OnFrame() {
    // The due time stands still as well, so after a long pause the sprite moves on by one step,
    // not by all it missed.
    if (Pause)
        return;
    if (const TimeSpan now = Engine::Scene::Time(); _frameInc != 0 && now >= _frameEnd) {
        SetFrame(_frame + _frameInc);
        // A sprite that fell behind goes on from here instead of catching up.
        const TimeSpan duration = OneFrameTime * (_frameDelay + 1);
        // With a delay of 1 a frame lasts 2/24 s, about 83 ms. A step that comes 20 ms late still
        // counts from its due time, so the next follows after 63 ms and the pace holds.
        _frameEnd = (now - _frameEnd < duration ? _frameEnd : now) + duration;
    }
    NativeSprite::OnFrame();
}

void Sprite::UpdateFrame() {
    const Ref<Engine::Image> image = Native().As<Engine::Image>();
    if (!image)
        return;
    if (_frame < int(SpritesSource.size()))
        image->SetSource(SpritesSource[size_t(_frame)]);
    else if (_frame < int(SpriteLayers.size()))
        image->SetSource(std::next(SpriteLayers.begin(), _frame)->second);
}

void Sprite::OnDestroyed() {
    SpritesSource.clear();
    SpriteLayers.clear();
    NativeSprite::OnDestroyed();
}

}
