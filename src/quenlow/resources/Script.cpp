/*
 * Runs a list of steps one after another, moved on by PeriodicAction(), which asks the current
 * step whether it has finished and then starts the next. Script::_current is the index of the
 * running step, and empty when the script stands still. The last step leads to Finish(), which
 * queues the finish command on the main window.
 */
#include "resources/Script.h"

#include "host/EventManager.h"
#include "host/Window.h"
#include "resources/Sound.h"
#include "resources/SoundResource.h"

namespace Quenlow {

void ScriptCommand::Start() {
    Window::MainWindow()->QueueCommand(_command);
}

void ScriptDelay::Start() {
    _end = Window::Now() + _delay;
}

bool ScriptDelay::IsFinished() {
    if (_end && Window::Now() > *_end)
        _end.reset();
    return !_end;
}

ScriptSound::ScriptSound() = default;
ScriptSound::~ScriptSound() = default;

void ScriptSound::Init(SoundResource& sound) {
    _sound = &sound;
}

void ScriptSound::Start() {
    Stop();
    _playing = Make<Sound>(Window::MainWindow(), _sound);
    _playing->Play();
}

void ScriptSound::Stop() {
    if (!_playing)
        return;
    _playing->Stop();
    _playing->Purge();
    _playing = nullptr;
}

bool ScriptSound::IsFinished() {
    if (_playing && _playing->IsPlaying())
        return false;
    // Asking has an effect here: a sound that is over is stopped, purged and let go.
    Stop();
    return true;
}

Script::Script() = default;
Script::~Script() = default;

void Script::Init() {
    _eventManager = Window::MainWindow()->EventManager();
}

void Script::Add(IScriptable& step) {
    // A running script ignores new steps, so the index in _current keeps fitting the list.
    if (!_current)
        _list.push_back(&step);
}

void Script::Add(SoundResource& sound) {
    Add(*Make<ScriptSound>(sound));
}

void Script::Add(TimeSpan delay) {
    Add(*Make<ScriptDelay>(delay));
}

void Script::Add(const CommandInfo& command) {
    Add(*Make<ScriptCommand>(command));
}

void Script::Add(const Script& script) {
    // Goes through a copy, since a script may be added to itself and push_back would then upset
    // the loop.
    for (const Ref<IScriptable>& step : std::vector(script._list))
        Add(*step);
}

void Script::Start(const CommandInfo& finish) {
    Stop();
    _finishCommand = finish;
    if (_list.empty()) {
        Finish();
        return;
    }
    _eventManager->AddLink(this);
    _current = 0;
    _list.front()->Start();
}

void Script::PeriodicAction() {
    if (!_current || Paused || !_list[*_current]->IsFinished())
        return;
    if (++*_current == _list.size())
        Finish();
    else
        _list[*_current]->Start();
}

void Script::Finish() {
    _eventManager->RemoveLink(this);
    _current.reset();
    // Taken out before it is queued, so that it goes out once.
    const CommandInfo finish = std::exchange(_finishCommand, {});
    if (finish)
        Window::MainWindow()->QueueCommand(finish);
}

void Script::Stop() {
    if (_current)
        _list[*_current]->Stop();
    _current.reset();
    Paused = false;
}

void Script::Clear() {
    Stop();
    _list.clear();
    _finishCommand = {};
}

}
