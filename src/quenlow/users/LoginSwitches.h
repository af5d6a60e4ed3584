#pragma once

#include "core/Event.h"
#include "core/TimeSpan.h"
#include "host/ICommandHandler.h"
#include "host/IKeyDownHandler.h"
#include "host/IKeyUpHandler.h"
#include "host/IPeriodical.h"
#include "host/KeyInfo.h"

#include <functional>
#include <optional>

namespace Quenlow {

class Preferences;
class TextBox;
class View;
class Window;

/// Tells the switches of students who still have to log in from everybody's hands. Each dialog before the log-in has
/// this, so that nobody is stuck in front of it, or logged in as somebody else.
///
/// A switch that nobody has waited for starts scanning, with the settings of somebody whose switch it can be. Scanning
/// stays as it is then, whoever becomes the window's user before the log-in.
///
/// A hand on the mouse, the screen or the keys is no switch: all keys are the hand's, and there is no highlight. It
/// comes back with a press of a switch when nothing has the focus, or by itself when the hand has gone.
class LoginSwitches : public Object,
                      public IKeyDownHandler,
                      public IKeyUpHandler,
                      public ICommandHandler,
                      public IPeriodical {
public:
    void Init(View& dialog);

    /// Scanning goes by the settings of the student with this name now; an empty name is the guest's.
    Event<const QString&> Started;

    /// Whether a hand has pressed something a moment ago.
    bool SeesHand() const { return _lastHand.has_value(); }

    bool Destroyed() const override { return !_dialog.Live(); }
    /// A key that no control has taken may be a switch's.
    bool HandleKeyDown(KeyDownEvent& key) override;
    /// Notes who wants to choose, and nothing is there. Whoever sends two keys has two switches.
    void HandleKeyUp(KeyUpEvent& key) override;
    /// Watches how scanning gets on; leaves all commands to others.
    bool HandleCommand(const CommandInfo& info) override;
    /// Watches the hands, and takes the focus from what they have left behind. A text box keeps it longer.
    void PeriodicAction() override;

private:
    struct Press {
        KeyInfo key;
        TimeSpan at{};
    };

    /// Whether a switch sends this key. Somebody else's than scanning is set for makes it start anew, for him.
    bool TakesAsSwitch(KeyInfo key);
    /// Makes scanning start anew for the first student with a switch whose settings fit; false when there is none.
    bool StartFor(const std::function<bool(const Preferences&)>& fits);
    void NoteHand();
    /// Whoever only leads on, or only chooses, has no second switch.
    void NoteStep();

    Weak<View> _dialog;
    Weak<Window> _window;
    /// The last one since scanning has started for somebody.
    Press _lastPress;
    /// How often a switch was pressed, or scanning has moved on, since something was chosen.
    int _steps = 0;
    /// When a hand has last pressed something; nothing once it has gone.
    std::optional<TimeSpan> _lastHand;
    /// That was on the screen or the mouse, not on the keys.
    bool _isFinger = false;
    /// When a switch has last chosen something.
    TimeSpan _lastChoice{};
    /// Where a switch types. Whoever lends a hand there leaves it to the switch.
    Weak<TextBox> _chosenText;
};

}
