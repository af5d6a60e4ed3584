#pragma once

#include "core/Event.h"
#include "core/TimeSpan.h"
#include "host/IKeyDownHandler.h"
#include "host/IKeyUpHandler.h"
#include "host/IPeriodical.h"
#include "host/KeyInfo.h"

#include <initializer_list>

namespace Quenlow {

class IScannable;
class View;
class Window;
enum class ScanType;

/// Finds out who is there while nobody has logged in. Each dialog before the log-in has this, so that nobody is stuck
/// in front of it, or logged in as somebody else.
///
/// Whoever touches the screen or types has hands: all keys are his, and there is no frame, until he has gone. Everybody
/// else has switches, and the frame waits for them, so that no press chooses what it was to pass. Whoever then lets it
/// stand has one switch, and it moves by itself. Whoever presses another key has two, and it waits again.
class LoginSwitches : public Object, public IKeyDownHandler, public IKeyUpHandler, public IPeriodical {
public:
    /// So long after its last press a switch has gone.
    void Init(View& dialog, TimeSpan switchGone = std::chrono::minutes(1));

    /// Scanning goes by the settings of the student with this name now; an empty name is the guest's.
    Event<const QString&> Started;

    /// Nobody knows who comes next. Only where nobody has two switches, the frame may move by itself all the time.
    void AwaitAnybody();
    /// Somebody has logged out, and may still be letting go of a switch.
    void IgnoreHeldKey();
    /// Whether a hand has pressed something a moment ago.
    bool SeesHand() const;

    bool Destroyed() const override { return !_dialog.Live(); }
    /// No control has use for the key.
    bool HandleKeyDown(KeyDownEvent& key) override;
    void HandleKeyUp(KeyUpEvent& key) override;
    void PeriodicAction() override;

private:
    struct Press {
        KeyInfo key;
        TimeSpan at = TimeSpan::min();
        /// What the frame was on then.
        Weak<IScannable> item;
    };

    /// Scans as the first student needs it who has so many switches, with these keys; false when there is none.
    bool StartFor(ScanType switches, std::initializer_list<KeyInfo> keys);
    /// Whether a switch sends this key. If it is somebody else's than scanning is set for, it is set for him.
    bool TakesAsSwitch(KeyInfo key);
    void WatchSwitches();
    void WatchHands();

    Weak<View> _dialog;
    Weak<Window> _window;
    TimeSpan _switchGone{};
    /// Of a switch, and the last one before it with another key.
    Press _lastPress, _otherPress;
    /// How often the last key has moved the frame since.
    int _steps = 0;
    /// Somebody has logged out with it, and is still letting go.
    int _leavingKey = 0;
    TimeSpan _lastHand{};
    /// It goes on with what a switch has begun to type.
    bool _isHelping = false;
};

}
