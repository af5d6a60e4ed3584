#pragma once

#include "core/TimeSpan.h"
#include "host/CommandInfo.h"
#include "host/IPeriodical.h"

#include <functional>
#include <optional>
#include <vector>

namespace Quenlow {

class EventManager;
class Sound;
class SoundResource;

/// A step of a script.
class IScriptable {
public:
    virtual ~IScriptable() = default;

    virtual void Start() = 0;
    virtual void Stop() {}
    virtual bool IsFinished() { return true; }
};

/// Queues a command on the window.
class ScriptCommand : public Object, public IScriptable {
public:
    void Init(const CommandInfo& command) { _command = command; }
    void Start() override;

private:
    CommandInfo _command;
};

/// Calls a function.
class ScriptEvent : public Object, public IScriptable {
public:
    void Init(const std::function<void()>& handler) { _handler = handler; }
    void Start() override { _handler(); }

private:
    std::function<void()> _handler;
};

/// Waits.
class ScriptDelay : public Object, public IScriptable {
public:
    void Init(TimeSpan delay) { _delay = delay; }
    void Start() override;
    void Stop() override { _end.reset(); }
    bool IsFinished() override;

private:
    TimeSpan _delay{};
    std::optional<TimeSpan> _end;
};

/// Plays a sound to its end.
class ScriptSound : public Object, public IScriptable {
public:
    ScriptSound();
    void Init(SoundResource& sound);
    void Start() override;
    void Stop() override;
    bool IsFinished() override;

protected:
    ~ScriptSound() override;

private:
    Ref<SoundResource> _sound;
    Ref<Sound> _playing;
};

/// Goes through its steps one after another: spoken instructions, pauses, commands. Whoever starts it keeps it.
class Script : public Object, public IPeriodical {
public:
    Script();
    void Init();

    // Steps can be added while the script doesn't run.
    void Add(IScriptable& step);
    void Add(SoundResource& sound);
    void Add(TimeSpan delay);
    void Add(const CommandInfo& command);
    /// All steps of another script.
    void Add(const Script& script);

    const std::vector<Ref<IScriptable>>& List() const { return _list; }

    /// Begins with the first step. `finish` is queued after the last one.
    void Start(const CommandInfo& finish);
    /// Ends the script where it is; nothing is queued.
    void Stop();
    void Clear();

    /// A paused script stays at its step, though the step itself goes on.
    bool Paused = false;

    void PeriodicAction() override;

protected:
    ~Script() override;

private:
    void Finish();

    Weak<EventManager> _eventManager;
    std::vector<Ref<IScriptable>> _list;
    std::optional<size_t> _current;
    CommandInfo _finishCommand;
};

}
