/*
 * Steps coroutines through the frames. A suspended routine leaves a step and perhaps a condition
 * in its promise; Run looks at both and calls Resume, which destroys the coroutine once it is done
 * or stopped.
 */
#include "engine/Routine.h"

#include "engine/Log.h"
#include "engine/Scene.h"

#include <algorithm>

namespace Quenlow::Engine {

namespace {

/// Lives as long as somebody waits.
struct Waiting {
    Ref<RunningRoutine> other;

    // Copies of the condition share one Waiting, so `other` is stopped only when the last copy
    // goes.
    ~Waiting() {
        if (other)
            other->Stop();
    }
};

}

FinishTogether::FinishTogether(Ref<RunningRoutine> other)
    : Until([waiting = std::make_shared<Waiting>(std::move(other))] {
          return !waiting->other || waiting->other->Finished();
      }) {}

FinishWithin::FinishWithin(Ref<RunningRoutine> other, TimeSpan time)
    : Until([other, time, start = Scene::Time()] { return other->Finished() || Scene::Time() - start > time; }) {}

RunningRoutine::~RunningRoutine() {
    if (_handle)
        _handle.destroy();
}

void RunningRoutine::Resume() {
    _handle.promise().ready = nullptr;
    _running = true;
    _handle.resume();
    _running = false;
    if (const std::exception_ptr failure = _handle.promise().failure)
        Guarded("routine", [&] { std::rethrow_exception(failure); });
    // Stop only sets a flag, since a coroutine must not be destroyed while it runs; here it is
    // suspended.
    if (_handle.done() || _stopped) {
        _handle.destroy();
        _handle = nullptr;
    }
}

Ref<RunningRoutine> RoutineRunner::Start(Routine routine) {
    const Ref<RunningRoutine> running = Make<RunningRoutine>(std::move(routine));
    running->Resume();
    if (!running->Finished())
        _routines.push_back(running);
    return running;
}

void RoutineRunner::Run(RoutineStep step) {
    // A copy, since a step may start routines and so grow the list.
    const std::vector<Ref<RunningRoutine>> due = _routines;
    for (const Ref<RunningRoutine>& routine : due) {
        if (routine->Finished() || routine->_running)
            continue;
        if (routine->_stopped) {
            routine->_handle.destroy();
            routine->_handle = nullptr;
            continue;
        }
        Routine::promise_type& promise = routine->_handle.promise();
        // A missing condition, as NextFrame leaves it, counts as met.
        bool ready = promise.step == step;
        if (ready && promise.ready)
            Guarded("routine", [&] { ready = promise.ready(); });
        if (ready)
            routine->Resume();
    }
    std::erase_if(_routines, [](const Ref<RunningRoutine>& routine) { return routine->Finished(); });
}

}
