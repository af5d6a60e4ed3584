#include "users/LoginNews.h"

#include "engine/Scene.h"
#include "host/Window.h"
#include "hub/HubRun.h"
#include "users/HubSync.h"
#include "users/UserIcon.h"

namespace Quenlow {

void LoginNews::Fetch(UserIcon& student) {
    Stop();
    _start = {};
    const bool hasHub = Window::MainWindow()->UsesHub() && Engine::Scene::Current()->Device().HasNetwork();
    if (!hasHub || student.HubStudentId.isEmpty())
        return;
    _start = Engine::Scene::Current()->Device().Today();
    _run = Make<HubRun>();
    Window::RunRoutine(Follow(this, &student, _run));
}

Engine::Routine LoginNews::Follow(Ref<LoginNews> news, Ref<UserIcon> student, Ref<HubRun> run) {
    const Ref<Engine::RunningRoutine> meeting = Window::RunRoutine(HubSync::Current()->MeetStudent(student, run));
    co_await Engine::Finish(meeting);
    if (news->_run != run)
        co_return;
    news->Stop();
    news->Arrived();
}

void LoginNews::Stop() {
    if (const Ref<HubRun> run = std::exchange(_run, nullptr))
        run->SetLost();
}

bool LoginNews::IsFresh() const {
    // By the calendar: a device that sleeps has no other clock.
    constexpr qint64 Seconds = 60;
    return _start.isValid() && std::abs(_start.secsTo(Engine::Scene::Current()->Device().Today())) < Seconds;
}

}
