#include "hub/Hub.h"

#include "avatars/AvatarPreferences.h"
#include "engine/Scene.h"
#include "host/Window.h"
#include "hub/HubConnect.h"
#include "hub/HubDialogs.h"
#include "hub/HubLogin.h"
#include "hub/HubScript.h"
#include "hub/ResultsUpload.h"
#include "hub/SharedSettings.h"
#include "hub/StudentSync.h"
#include "results/Results.h"
#include "users/Preferences.h"
#include "users/SystemPreferences.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

namespace Quenlow {

namespace {

Engine::Routine EnterWithSettings(Ref<Window> window, Ref<UserIcon> student) {
    const Ref<HubRun> run = Make<HubRun>();
    const Ref<Engine::RunningRoutine> entering = Window::RunRoutine(StudentSync::Attach(window, student, run));
    co_await Engine::Finish(entering);
    // Otherwise whatever he does here first would count for more than what he has done elsewhere.
    window->SetUser(student);
    const Ref<Engine::RunningRoutine> meeting =
        Window::RunRoutine(SharedSettings::Exchange(window->ProgramPreferences(), run));
    co_await Engine::Finish(meeting);
}

}

void Hub::AddTo(Dialogs& dialogs) {
    if (!HubScript::HasHub())
        return;
    SetCurrent(Make<Hub>());
    AddHubDialogs(dialogs);
    dialogs.HubLogin = [](Window& window, const CommandInfo& success, const CommandInfo& cancel) {
        Make<HubLogin>(window, success, cancel);
    };
    dialogs.HubLogoff = [](Window& window, const CommandInfo& finished) { Make<HubConnect>(window, finished); };
    dialogs.HubConnect = [](Window& window, const CommandInfo& finished, bool verified) {
        Make<HubConnect>(window, finished, verified);
    };
}

bool Hub::HasNews(Window& window) {
    const Ref<Hub> hub = Current().As<Hub>();
    return hub && (hub->_missedSome || hub->_underway > 0 || window.ProgramPreferences()->HubDirty);
}

std::vector<Ref<UserIcon>> Hub::StudentsWithNews(Window& window) {
    std::vector<Ref<UserIcon>> students;
    if (const Ref<Hub> hub = Current().As<Hub>())
        for (const QString& name : hub->_waiting)
            if (const Ref<UserIcon> student = window.UserManager()->UserIconFromString(name);
                student && !UserIcon::Same(student, window.User()))
                students.push_back(student);
    if (window.User())
        students.push_back(window.User());
    return students;
}

void Hub::NoteAllSent(Window& window) {
    if (const Ref<Hub> hub = Current().As<Hub>()) {
        hub->_missedSome = false;
        hub->_waiting.clear();
    }
    window.ProgramPreferences()->HubDirty = false;
}

void Hub::NoteMissed(const QString& student) {
    _missedSome = true;
    if (!student.isEmpty())
        _waiting.insert(student);
}

void Hub::Send(const UserIcon* student, const std::function<Engine::Routine(Ref<HubRun>)>& work) {
    const Ref<Window> window = Window::MainWindow();
    if (!window || !window->UsesHub())
        return;
    const QString name = student ? student->ToString() : QString();
    if (!Engine::Scene::Current()->Device().HasNetwork())
        return NoteMissed(name);
    const Ref<HubRun> run = Make<HubRun>();
    ++_underway;
    Window::RunRoutine(Follow(this, name, run, Window::RunRoutine(work(run))));
}

Engine::Routine Hub::Follow(Ref<Hub> hub, QString student, Ref<HubRun> run, Ref<Engine::RunningRoutine> sending) {
    co_await Engine::Finish(sending);
    --hub->_underway;
    if (run->Failed())
        hub->NoteMissed(student);
    const Ref<Window> window = Window::MainWindow();
    if (window && hub->_underway == 0 && !hub->_missedSome)
        window->ProgramPreferences()->HubDirty = false;
}

void Hub::UploadSettings(Preferences& preferences, bool common, bool program) {
    Send(Window::MainWindow()->User(),
         [&](const Ref<HubRun>& run) { return SharedSettings::Send(&preferences, common, program, run); });
}

void Hub::UploadSettings(SystemPreferences& preferences) {
    Send(nullptr, [&](const Ref<HubRun>& run) { return SharedSettings::Send(&preferences, run); });
}

void Hub::UploadResults(Results& results) {
    Send(nullptr, [&](const Ref<HubRun>& run) { return ResultsUpload::Send(&results, run); });
}

void Hub::UploadAvatar(AvatarPreferences& look) {
    Send(look.Student(), [&](const Ref<HubRun>& run) { return SharedSettings::Send(&look, run); });
}

Engine::Routine Hub::AskPassword(const QString& password, std::shared_ptr<bool> isRight) {
    return HubLogin::CheckPassword(password, isRight);
}

Engine::Routine Hub::EnterStudent(Ref<UserIcon> student) {
    return EnterWithSettings(Window::MainWindow(), student);
}

Engine::Routine Hub::MeetStudent(Ref<UserIcon> student, Ref<HubRun> run) {
    return Meet(this, student, run);
}

Engine::Routine Hub::Meet(Ref<Hub> hub, Ref<UserIcon> student, Ref<HubRun> run) {
    // An answer from before a change that is on its way would undo it here.
    const std::function<bool()> isQuiet = [hub] { return hub->_underway == 0; };
    co_await Engine::Until(isQuiet);
    if (run->Lost())
        co_return;
    const Ref<Engine::RunningRoutine> meeting =
        Window::RunRoutine(StudentSync::Meet(Window::MainWindow(), student, run));
    co_await Engine::Finish(meeting);
}

}
