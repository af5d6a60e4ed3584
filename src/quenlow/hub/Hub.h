#pragma once

#include "host/Dialogs.h"
#include "hub/HubRun.h"
#include "users/HubSync.h"

#include <set>

namespace Quenlow {

/// The program's connection with the school's or family's account. What changes on the device goes there at once, if it
/// can; what couldn't be sent is noted, and goes with the next log-off or start.
class Hub : public HubSync {
public:
    void Init() {}
    /// Brings the hub into the program, if the program knows its address.
    static void AddTo(Dialogs& dialogs);

    /// Whether there is anything that the hub may not have got yet.
    static bool HasNews(Window& window);
    /// Those whose settings or looks are to be exchanged then; the current one is always among them.
    static std::vector<Ref<UserIcon>> StudentsWithNews(Window& window);
    /// An exchange has gone through without a failure.
    static void NoteAllSent(Window& window);

    void UploadSettings(Preferences& preferences, bool common, bool program) override;
    void UploadSettings(SystemPreferences& preferences) override;
    Engine::Routine EnterStudent(Ref<UserIcon> student) override;
    Engine::Routine MeetStudent(Ref<UserIcon> student, Ref<HubRun> run) override;
    Engine::Routine AskPassword(const QString& password, std::shared_ptr<bool> isRight) override;
    void UploadResults(Results& results) override;
    void UploadAvatar(AvatarPreferences& look) override;

private:
    /// Sends something without anybody waiting for it. The student is whose settings or look it is, if it's one.
    void Send(const UserIcon* student, const std::function<Engine::Routine(Ref<HubRun>)>& work);
    static Engine::Routine Meet(Ref<Hub> hub, Ref<UserIcon> student, Ref<HubRun> run);
    static Engine::Routine Follow(Ref<Hub> hub, QString student, Ref<HubRun> run, Ref<Engine::RunningRoutine> sending);
    void NoteMissed(const QString& student);

    int _underway = 0;
    /// Students whose settings or looks couldn't be sent.
    std::set<QString> _waiting;
    /// At the start nobody knows what the last time left behind.
    bool _missedSome = true;
};

}
