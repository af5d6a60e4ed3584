#pragma once

#include "core/Ref.h"
#include "core/TimeSpan.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <vector>

namespace Quenlow::Engine {

class RunningRoutine;

/// A procedure that goes on over many frames. Write it as a free or static function that takes everything by value,
/// and ask after each wait whether its screen still exists.
class Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, nullptr)) {}
    ~Routine() {
        if (_handle)
            _handle.destroy();
    }

private:
    friend class RunningRoutine;
    explicit Routine(Handle handle) : _handle(handle) {}

    Handle _handle;
};

/// Where in a frame a waiting routine goes on.
enum class RoutineStep { Frame, EndOfFrame };

struct Routine::promise_type {
    RoutineStep step = RoutineStep::Frame;
    /// Asked once per frame; the routine goes on when it answers true.
    std::function<bool()> ready;
    std::exception_ptr failure;

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { failure = std::current_exception(); }
};

/// `co_await Until(condition)`: goes on in the first frame in which the condition holds.
class Until {
public:
    explicit Until(const std::function<bool()>& ready) : _ready(ready) {}

    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle handle) {
        handle.promise().ready = std::move(_ready);
        handle.promise().step = _step;
    }
    void await_resume() const {}

protected:
    /// Not for a lambda behind `co_await`: g++ 12 destroys twice what it keeps. Make it a `std::function` with a name.
    explicit Until(std::function<bool()>&& ready, RoutineStep step = RoutineStep::Frame)
        : _ready(std::move(ready)), _step(step) {}

private:
    std::function<bool()> _ready;
    RoutineStep _step = RoutineStep::Frame;
};

/// `co_await NextFrame()`
class NextFrame : public Until {
public:
    NextFrame() : Until(nullptr) {}
};

/// `co_await EndOfFrame()`: goes on when the frame has been drawn and can be read.
class EndOfFrame : public Until {
public:
    EndOfFrame() : Until(nullptr, RoutineStep::EndOfFrame) {}
};

/// Names a routine that was started, to stop it or to wait for it.
class RunningRoutine : public Object {
public:
    void Init(Routine routine) { _handle = std::exchange(routine._handle, nullptr); }

    bool Finished() const { return !_handle; }
    /// The routine never goes on; its locals are gone after the current step.
    void Stop() { _stopped = true; }

protected:
    ~RunningRoutine() override;

private:
    friend class RoutineRunner;

    void Resume();

    Routine::Handle _handle;
    bool _stopped = false;
    bool _running = false;
};

/// `co_await Finish(handle)`: waits for another routine.
class Finish : public Until {
public:
    explicit Finish(Ref<RunningRoutine> other) : Until([other] { return !other || other->Finished(); }) {}
};

/// `co_await FinishTogether(handle)`: waits for another routine, and stops it when nobody waits any more.
class FinishTogether : public Until {
public:
    explicit FinishTogether(Ref<RunningRoutine> other);
};

/// `co_await FinishWithin(handle, time)`: waits for another routine, which goes on when the time is over.
class FinishWithin : public Until {
public:
    FinishWithin(Ref<RunningRoutine> other, TimeSpan time);
};

/// Steps all routines of a program once per frame.
class RoutineRunner {
public:
    /// The first step runs at once.
    Ref<RunningRoutine> Start(Routine routine);
    void Run(RoutineStep step);

private:
    std::vector<Ref<RunningRoutine>> _routines;
};

}

/// What a routine is given by reference may be gone when it goes on; so may a lambda, or the object of a method.
template <class... Parameters>
struct std::coroutine_traits<Quenlow::Engine::Routine, Parameters...> {
    static_assert((!std::is_reference_v<Parameters> && ...), "a routine takes everything by value");
    using promise_type = Quenlow::Engine::Routine::promise_type;
};
