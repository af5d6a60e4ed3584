#pragma once

namespace Quenlow {

class SoundEvent;

/// Is told of every sound that is announced.
class ISoundHandler {
public:
    virtual ~ISoundHandler() = default;
    virtual void SoundOut(SoundEvent& sound) = 0;
};

}
