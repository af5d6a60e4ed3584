#pragma once

#include "core/Ref.h"
#include "core/TimeSpan.h"
#include "engine/Routine.h"

#include <QString>

#include <memory>

namespace Quenlow {

class AvatarPreferences;
class HubRun;
class Preferences;
class Results;
class SystemPreferences;
class UserIcon;

/// The hub, as settings and students see it. As long as the program has none, no hub is in use.
class HubSync : public Object {
public:
    /// The running program's; null when it has none.
    static Ref<HubSync> Current();
    static void SetCurrent(HubSync* hub);
    /// So long people wait for a slow hub; then they can go on without it.
    static constexpr TimeSpan Patience = std::chrono::seconds(10);
    /// And so long whoever logs in waits for what he has changed elsewhere.
    static constexpr TimeSpan LoginPatience = std::chrono::seconds(2);

    /// Settings of the current student were changed: those that every program has, this program's own, or both.
    virtual void UploadSettings(Preferences& preferences, bool common, bool program) = 0;
    /// The rules for logging in on this device were changed.
    virtual void UploadSettings(SystemPreferences& preferences) = 0;
    /// Finds the student in the device's account on the hub, or enters a new one, and notes the id there in the
    /// student's settings and object. He becomes the current user, with the settings that he has on the hub.
    virtual Engine::Routine EnterStudent(Ref<UserIcon> student) = 0;
    /// Exchanges the settings and the look of the current student, who is about to log in. Once he has, they are in
    /// use: set the run lost then, and nothing changes them any more.
    virtual Engine::Routine MeetStudent(Ref<UserIcon> student, Ref<HubRun> run);
    /// Whether the device's account has this password by now. Without an answer it hasn't.
    virtual Engine::Routine AskPassword(const QString& password, std::shared_ptr<bool> isRight);
    /// The student has finished a run of an activity, which is stored already.
    virtual void UploadResults(Results&) {}
    /// The student has a new look, which is stored already.
    virtual void UploadAvatar(AvatarPreferences&) {}
};

}
