#pragma once

#include "core/Event.h"
#include "engine/Routine.h"

#include <QDateTime>

namespace Quenlow {

class HubRun;
class UserIcon;

/// Fetches what a student has changed on other devices while he is still at the log-in dialog. As soon as he is in, his
/// settings are in use, and nothing may come any more.
class LoginNews : public Object {
public:
    void Init() {}

    /// The student is the current one. Without a hub or a network there is nothing to come.
    void Fetch(UserIcon& student);
    /// Nothing comes any more.
    void Stop();
    bool IsComing() const { return bool(_run); }
    /// Whether it was fetched just now. The dialog may have been open since the last lesson.
    bool IsFresh() const;
    /// All is there.
    Event<> Arrived;

private:
    static Engine::Routine Follow(Ref<LoginNews> news, Ref<UserIcon> student, Ref<HubRun> run);

    Ref<HubRun> _run;
    QDateTime _start;
};

}
