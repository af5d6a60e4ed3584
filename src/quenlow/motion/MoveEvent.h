#pragma once

#include "framework/NativeSprite.h"
#include "host/BaseEvent.h"

namespace Quenlow {

/// A sprite has come to the end of its move.
class MoveEvent : public BaseEvent {
public:
    void Init(NativeSprite& sprite) {
        BaseEvent::Init();
        _sprite = &sprite;
    }

    const Ref<NativeSprite>& Sprite() const { return _sprite; }

private:
    Ref<NativeSprite> _sprite;
};

}
