#pragma once

#include "core/Ref.h"
#include "core/TimeSpan.h"

namespace Quenlow {

/// The kinds of events that can be taken out of the queue together.
enum class EventType { MouseMove, MouseDown, MouseUp, KeyDown, KeyUp, KeyPress, MoveEnd, SoundOut, Command };

/// Something that waits in the event manager's queue until its time has come.
class BaseEvent : public Object {
public:
    void Init();

    /// When it was made, on the window's clock.
    TimeSpan When() const { return _when; }
    void SetWhen(TimeSpan when) { _when = when; }
    TimeSpan DelayBeforeHandling() const { return _delay; }
    void SetDelayBeforeHandling(TimeSpan delay) { _delay = delay; }

    virtual bool IsReadyToHandle() const;

private:
    TimeSpan _when{};
    TimeSpan _delay{};
};

}
