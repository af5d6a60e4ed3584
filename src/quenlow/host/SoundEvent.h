#pragma once

#include "host/BaseEvent.h"
#include "resources/SoundType.h"
#include "resources/TextResource.h"

namespace Quenlow {

/// A sound is being played; those who can't hear it may show its caption.
class SoundEvent : public BaseEvent {
public:
    void Init(TextResource& caption, SoundType type, TimeSpan length) {
        BaseEvent::Init();
        _caption = &caption;
        _type = type;
        _length = length;
    }

    const Ref<TextResource>& Caption() const { return _caption; }
    SoundType Type() const { return _type; }
    TimeSpan Length() const { return _length; }

private:
    Ref<TextResource> _caption;
    SoundType _type = SoundType::None;
    TimeSpan _length{};
};

}
