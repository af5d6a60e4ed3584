#pragma once

namespace Quenlow {

/// A page that reads itself aloud. It falls silent when the program goes to the background.
class ITalking {
public:
    virtual ~ITalking() = default;
    virtual void StopAudio() = 0;
};

}
