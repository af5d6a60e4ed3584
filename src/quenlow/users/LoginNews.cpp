/*
 * Fetches a student's changes from the hub with one coroutine at a time. `_run` is the token that
 * ties a coroutine to its fetch: replacing or clearing it makes the older coroutine end without
 * raising `Arrived`. A press in the active dialog starts the next fetch once the last one isn't
 * fresh.
 */
#include "users/LoginNews.h"

#include "engine/Scene.h"
#include "framework/View.h"
#include "host/EventManager.h"
#include "host/Window.h"
#include "hub/HubRun.h"
#include "users/HubSync.h"
#include "users/UserIcon.h"

namespace Quenlow {

void LoginNews::Init(View& dialog) {
    _dialog = &dialog;
    dialog.Window()->EventManager()->AddLink(this);
}

void LoginNews::Follow(UserIcon* student) {
    _student = student;
    Fetch();
}

void LoginNews::Fetch() {
    Stop();
    // An invalid start is never fresh, so without a network the next press tries again.
    _start = {};
    const bool isOnHub = _student && !_student->HubStudentId.isEmpty() && Window::MainWindow()->UsesHub();
    if (!isOnHub || !Engine::Scene::Current()->Device().HasNetwork())
        return;
    _start = Engine::Scene::Current()->Device().Today();
    _run = Make<HubRun>();
    Window::RunRoutine(Meet(this, _student, _run));
}

// The references are parameters by value, so the coroutine's frame keeps all three alive while it
// is suspended.
Engine::Routine LoginNews::Meet(Ref<LoginNews> news, Ref<UserIcon> student, Ref<HubRun> run) {
    const Ref<Engine::RunningRoutine> meeting = Window::RunRoutine(HubSync::Current()->MeetStudent(student, run));
    co_await Engine::Finish(meeting);
    // They may start scanning, which would take a teacher who types above the dialog for a switch.
    const std::function<bool()> isUncovered = [news, run] {
        return news->_run != run || news->_dialog.Lock()->IsActive();
    };
    co_await Engine::Until(isUncovered);
    if (news->_run != run)
        co_return;
    // `_run` is cleared first, so a handler of `Arrived` already finds `IsComing()` false.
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
    // 59 seconds are fresh, 60 are not. A clock set back by an hour gives -3600, which `abs` makes
    // stale.
    return _start.isValid() && std::abs(_start.secsTo(Engine::Scene::Current()->Device().Today())) < Seconds;
}

void LoginNews::PeriodicAction() {
    const Engine::Input& input = Engine::Scene::Current()->Input();
    const bool isPress = input.PointerWentDown() || !input.KeysDown().empty();
    if (isPress && !IsFresh() && _dialog.Lock()->IsActive())
        Fetch();
}

}
