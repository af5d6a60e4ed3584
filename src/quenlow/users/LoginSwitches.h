#pragma once

#include "core/Event.h"
#include "core/TimeSpan.h"
#include "host/ICommandHandler.h"
#include "host/IKeyDownHandler.h"
#include "host/IPeriodical.h"
#include "users/Abandonment.h"

#include <optional>

namespace Quenlow {

class View;
class Window;

/// The switches of students who still have to log in. Each dialog before the log-in has this, so that nobody is stuck
/// in front of it: a switch that nobody has waited for starts scanning, with the settings of somebody whose switch it
/// can be. Scanning stays as it is then, whoever becomes the window's user before the log-in.
class LoginSwitches : public Object, public IKeyDownHandler, public ICommandHandler, public IPeriodical {
public:
    void Init(View& dialog);

    /// Scanning goes by the settings of the student with this name now; an empty name is the guest's.
    Event<const QString&> Started;

    bool Destroyed() const override { return !_dialog.Live(); }
    bool HandleKeyDown(KeyDownEvent& key) override;
    /// Watches how scanning gets on; leaves all commands to others.
    bool HandleCommand(const CommandInfo& info) override;
    /// Takes the focus from what a finger has touched, since a switch would only press that again. A text box keeps it
    /// for a while.
    void PeriodicAction() override;

private:
    Weak<View> _dialog;
    Weak<Window> _window;
    /// How often scanning has moved on since something was chosen.
    int _steps = 0;
    /// Since the screen was last touched; nothing once a key was pressed.
    std::optional<Abandonment> _touch;
};

}
