#pragma once

#include "core/Event.h"
#include "engine/Routine.h"
#include "host/IPeriodical.h"

#include <QDateTime>

namespace Quenlow {

class HubRun;
class UserIcon;
class View;

/// Fetches what a student has changed on other devices while he is still at the log-in dialog. As soon as he is in, his
/// settings are in use, and nothing may come any more.
///
/// The dialog may have been open since the last lesson. Whoever comes to it then may have got a switch that this device
/// doesn't know yet, or lost a password that it asks for: any press fetches what is new.
class LoginNews : public Object, public IPeriodical {
public:
    void Init(View& dialog);

    /// Fetches the news of this student, who is the current one, from now on; nobody's for null.
    void Follow(UserIcon* student);
    /// Without a hub or a network there is nothing to come.
    void Fetch();
    /// What is on its way comes too late.
    void Stop();
    bool IsComing() const { return bool(_run); }
    /// Whether it was fetched just now.
    bool IsFresh() const;
    /// All is there, and no other dialog covers this one.
    Event<> Arrived;

    bool Destroyed() const override { return !_dialog.Live(); }
    void PeriodicAction() override;

private:
    static Engine::Routine Meet(Ref<LoginNews> news, Ref<UserIcon> student, Ref<HubRun> run);

    Weak<View> _dialog;
    Ref<UserIcon> _student;
    Ref<HubRun> _run;
    QDateTime _start;
};

}
