/*
 * Queues events and hands them to linked objects, choosing the receivers by the event's type.
 * Commands, key presses and events without a handler kind of their own stop at the first taker,
 * while key releases, sounds, finished moves and language changes go to everybody concerned. A key
 * press passes through switch scanning, then the check for trembling, then the focused control,
 * the top view and the other links, and last the keyboard navigation. The check for trembling also
 * records the press that `IsKeyAtWork` and `ShortcutKey` report, so it has to run before the
 * handlers that may ask for it.
 */
#include "host/EventManager.h"

#include "controls/Button.h"
#include "controls/KeyNavigation.h"
#include "controls/MenuBar.h"
#include "controls/TextBox.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "framework/Video.h"
#include "framework/View.h"
#include "host/CommandEvent.h"
#include "host/IEventHandler.h"
#include "host/IKeyUpHandler.h"
#include "host/ILanguageHandler.h"
#include "host/IPeriodical.h"
#include "host/ISoundHandler.h"
#include "host/KeyEvent.h"
#include "host/LanguageEvent.h"
#include "host/ScanManager.h"
#include "host/SoundEvent.h"
#include "host/Window.h"
#include "motion/IMoveHandler.h"
#include "motion/MoveEvent.h"
#include "users/Preferences.h"

#include <algorithm>
#include <climits>

namespace Quenlow {

namespace {

/// No hand presses twice in this time, but the contact of a switch may.
constexpr TimeSpan SwitchBounce = std::chrono::milliseconds(50);

template <class... Interfaces>
bool Implements(Object* object) {
    return (dynamic_cast<Interfaces*>(object) || ...);
}

/// Asks all handlers of a kind, in their order, until one answers true. A handler that throws has had its turn; that is
/// logged, and nobody else does the same thing again.
template <class Handler, class Ask>
bool Offer(const std::vector<Ref<Object>>& handlers, Ask ask) {
    for (const Ref<Object>& object : handlers) {
        Handler* handler = dynamic_cast<Handler*>(object.Get());
        // An earlier handler in the same round may have destroyed this one, although the list
        // still holds it.
        if (!handler || object->Destroyed())
            continue;
        // Stays true when `ask` throws, since the assignment is then not reached.
        bool handled = true;
        Engine::Guarded("event", [&] { handled = ask(*handler); });
        if (handled)
            return true;
    }
    return false;
}

// Each call is guarded by itself, so one handler that throws doesn't keep the event from the rest.
template <class Handler, class Call>
void TellAll(const std::vector<Ref<Object>>& handlers, Call call) {
    for (const Ref<Object>& object : handlers)
        if (Handler* handler = dynamic_cast<Handler*>(object.Get()); handler && !object->Destroyed())
            Engine::Guarded("event", [&] { call(*handler); });
}

/// An element whose view lets the pointer pass gets no keys either.
template <class Handler>
bool TakesKeys(Handler& handler) {
    // The handler interface knows nothing of views, hence the cast across to the element. A
    // handler that is no element, or has no owner, takes keys.
    const NativeElement* element = dynamic_cast<NativeElement*>(&handler);
    const Ref<View> owner = element ? element->Owner() : nullptr;
    return !owner || !owner->IgnoreMouse();
}

/// Keys that lead from one thing to the next.
bool LeadsOn(KeyInfo key) {
    static constexpr KeyInfo Arrows[] = {KeyInfo::Left(), KeyInfo::Right(), KeyInfo::Up(), KeyInfo::Down()};
    return key.Equals(Engine::KeyTab) || std::ranges::count(Arrows, key);
}

/// What the switches of a student send.
bool LeadsToNext(KeyInfo key, ScanType switches, ScanDevice device) {
    return switches == ScanType::DoubleSwitch &&
           key == (device == ScanDevice::AbleNet ? KeyInfo::Space() : KeyInfo::D1());
}
// A single switch may send D1 or Space whatever the device, and the device's own select keys count
// as well. With two switches D1 or Space is missing here, because `LeadsToNext` takes one of them,
// depending on the device.
bool Selects(KeyInfo key, ScanType switches, ScanDevice device) {
    if (switches == ScanType::Disabled)
        return false;
    if (switches == ScanType::SingleSwitch && (key == KeyInfo::D1() || key == KeyInfo::Space()))
        return true;
    if (device == ScanDevice::AbleNet)
        return key == KeyInfo::Enter();
    return key == KeyInfo::D2() || key == KeyInfo::D3() || key == KeyInfo::D4() || key == KeyInfo::D5();
}

bool IsOfType(const Object* event, EventType type) {
    switch (type) {
    case EventType::KeyDown:
        return dynamic_cast<const KeyDownEvent*>(event);
    case EventType::KeyUp:
        return dynamic_cast<const KeyUpEvent*>(event);
    case EventType::MoveEnd:
        return dynamic_cast<const MoveEvent*>(event);
    case EventType::SoundOut:
        return dynamic_cast<const SoundEvent*>(event);
    case EventType::Command:
        return dynamic_cast<const CommandEvent*>(event);
    // Flushing one of the remaining kinds takes nothing out of the queue.
    default:
        return false;
    }
}

}

void EventManager::Init(Window& window) {
    _window = &window;
}

void EventManager::AddLink(Object* link) {
    // Keeps an object from standing in the list twice and being told everything twice.
    RemoveLink(link);
    if (Implements<ICommandHandler, IEventHandler, IKeyDownHandler, IKeyUpHandler, IPeriodical, ISoundHandler,
                   IMoveHandler, ILanguageHandler, MenuBar>(link))
        _links.push_back(link);
}

void EventManager::RemoveLink(Object* link) {
    std::erase_if(_links, [link](const Weak<Object>& other) { return other.Get() == link; });
}

void EventManager::QueueEvent(BaseEvent* event) {
    if (event)
        _queue.push_back(event);
}

void EventManager::FlushEvents() {
    _queue.clear();
}

void EventManager::FlushEvents(EventType type) {
    std::erase_if(_queue, [type](const Ref<BaseEvent>& event) { return IsOfType(event.Get(), type); });
}

void EventManager::RemoveCommand(const CommandInfo& command) {
    std::erase_if(_queue, [&command](const Ref<BaseEvent>& event) {
        const Ref<CommandEvent> queued = event.As<CommandEvent>();
        // Commands are equal when their roots are, so two empty ones would match; the first test
        // makes an empty command remove nothing.
        return command && queued && queued->Command() == command;
    });
}

std::vector<Ref<Object>> EventManager::Handlers() {
    std::vector<Ref<Object>> handlers;
    // One pass does two things: it collects strong references and drops the links whose object is
    // gone. The copy keeps the handlers alive during a delivery and lets them link or unlink
    // others meanwhile. Somebody unlinked in the middle of a round is still asked in that round
    // unless destroyed.
    std::erase_if(_links, [&](const Weak<Object>& link) {
        handlers.push_back(link.Live());
        return !handlers.back();
    });
    std::erase(handlers, Ref<Object>());
    return handlers;
}

Ref<BaseEvent> EventManager::NextEvent() {
    // Takes the first ready event, not the first of the queue, so a delayed event doesn't hold up
    // those behind it.
    const auto ready = std::find_if(_queue.begin(), _queue.end(),
                                    [](const Ref<BaseEvent>& event) { return event->IsReadyToHandle(); });
    if (ready == _queue.end())
        return nullptr;
    const Ref<BaseEvent> event = *ready;
    _queue.erase(ready);
    return event;
}

void EventManager::OnHeartbeat() {
    const auto isReady = [this] {
        const Ref<Window> window = _window.Live();
        return window && window->IsReady();
    };
    if (!isReady())
        return;
    // The window is checked again before every event, because a delivery may close it or make it
    // unready; what is left then stays queued.
    while (const Ref<BaseEvent> event = isReady() ? NextEvent() : nullptr)
        Deliver(*event);
    TellAll<IPeriodical>(Handlers(), [](IPeriodical& periodical) { periodical.PeriodicAction(); });
}

void EventManager::ResizeMenuBar() {
    TellAll<MenuBar>(Handlers(), [](MenuBar& menuBar) { menuBar.OnLayoutButtons(); });
}

void EventManager::Deliver(BaseEvent& event) {
    const std::vector<Ref<Object>> handlers = Handlers();
    if (const auto* command = dynamic_cast<CommandEvent*>(&event))
        Offer<ICommandHandler>(handlers, [&](auto& handler) { return handler.HandleCommand(command->Command()); });
    else if (auto* keyDown = dynamic_cast<KeyDownEvent*>(&event))
        DeliverKeyDown(*keyDown);
    else if (auto* keyUp = dynamic_cast<KeyUpEvent*>(&event))
        TellAll<IKeyUpHandler>(handlers, [&](auto& handler) {
            // Releases go to everybody, also to those who didn't take the press, but not to
            // elements whose view lets the pointer pass.
            if (TakesKeys(handler))
                handler.HandleKeyUp(*keyUp);
        });
    else if (auto* sound = dynamic_cast<SoundEvent*>(&event))
        TellAll<ISoundHandler>(handlers, [&](auto& handler) { handler.SoundOut(*sound); });
    else if (auto* move = dynamic_cast<MoveEvent*>(&event))
        TellAll<IMoveHandler>(handlers, [&](auto& handler) { handler.MoveEnd(*move); });
    else if (const auto* language = dynamic_cast<LanguageEvent*>(&event))
        TellAll<ILanguageHandler>(handlers, [&](auto& handler) { handler.HandleLanguageChange(language->Info()); });
    else
        Offer<IEventHandler>(handlers, [&](auto& handler) { return handler.HandleEvent(event); });
}

void EventManager::DeliverKeyDown(KeyDownEvent& key) {
    if (const Ref<ScanManager> scanning = _window.Lock()->ScanManager())
        scanning->NotePress();
    // If scanning throws, this stays true and the key goes no further.
    bool handled = true;
    Engine::Guarded("scan key", [&] { handled = ScanWith(key); });
    // Keys that scanning took don't reach `IsStray`, so they leave no trace in `_lastKey` or
    // `_presses`.
    if (handled || IsStray(key))
        return;
    const auto ask = [&key](IKeyDownHandler& handler) { return TakesKeys(handler) && handler.HandleKeyDown(key); };
    // Whoever has the focus comes first, then what lies on top.
    const Ref<Object> focused = NativeControl::FocusControl(), top = _window.Lock()->TopView();
    if (Offer<IKeyDownHandler>({focused, top}, ask))
        return;
    std::vector<Ref<Object>> others = Handlers();
    // Compares with the two that were asked above, even if the focus has moved since, so that
    // neither gets the same key again.
    std::erase_if(others, [&](const Ref<Object>& other) { return other == focused || other == top; });
    if (Offer<IKeyDownHandler>(others, ask))
        return;
    if (key.KeyInfo().Equals(Engine::KeyTab))
        FocusFirstControl(key.KeyInfo().Modifier != KeyModifiers::Shift);
    else if (key.KeyInfo() == KeyInfo::Escape() && !key.IsRepeat())
        KeyNavigation::Leave(*_window.Lock());
}

// Decides whether a press is swallowed, and records it on the way. A press soon after the last one
// of the same key still belongs to the control or page that the earlier press was meant for. If
// something else is there now, Escape and the keys that press the focused control are dropped,
// while other keys pass.
bool EventManager::IsStray(const KeyDownEvent& key) {
    if (key.IsRepeat())
        return false;
    const Ref<NativeControl> focused = NativeControl::VisibleFocus();
    const Ref<Object> meant = focused ? Ref<Object>(focused) : _window.Lock()->TopView();
    const KeyInfo pressed = key.KeyInfo();
    const TimeSpan now = Window::Now();
    const bool isTyped = focused.As<TextBox>() && !key.IsEnter() && (pressed.IsAscii() || !pressed.Code);
    _lastKey = {key.IsPress() ? 0 : pressed.Code, now, isTyped};
    // A hand that types or goes on doesn't tremble.
    if (isTyped || LeadsOn(pressed)) {
        _presses.clear();
        Button::EndRest();
        return false;
    }
    KeyPress& last = _presses[pressed.Code];
    // Copied first, because `last` is a reference into the map and is overwritten below.
    const TimeSpan before = last.at;
    // Adds to the old time instead of subtracting it: a key pressed for the first time has
    // `TimeSpan::min()` here, and subtracting that would overflow.
    const bool isAgain = now <= before + Engine::TremblingHand::PauseBeforeOther;
    // Each press renews the time but keeps the first target. With a pause P, presses at 0, 0.9 P
    // and 1.8 P all count for what was there at 0.
    last = {now, isAgain ? last.meant : meant};
    if (isAgain && meant != last.meant.Live())
        return key.IsPress() || pressed == KeyInfo::Escape();
    // Buttons rest by themselves.
    return key.IsPress() && focused && !focused.As<Button>() && now < before + Engine::Input::ClickTime;
}

bool EventManager::IsKeyAtWork() const {
    constexpr TimeSpan AtWork = std::chrono::seconds(1);
    // A key at 3.0 s counts until just before 4.0 s. Typing a character ends this at once, because
    // it replaces the earlier key.
    return !_lastKey.isTyped && Window::Now() < _lastKey.at + AtWork;
}

int EventManager::ShortcutKey() const {
    // Equal times stand for the same frame, which relies on `Window::Now()` standing still while a
    // frame runs.
    return _lastKey.at == Window::Now() ? _lastKey.shortcut : 0;
}

void EventManager::FocusFirstControl(bool forward) {
    KeyNavigation::Enter(*_window.Lock(), forward);
}

bool EventManager::ScanWith(KeyDownEvent& key) {
    const Ref<Window> window = _window.Lock();
    // Every key is noted here, not just switches, so another key in between ends a bounce.
    // Swallowed presses count too: of presses of one switch at 100, 140 and 180 ms the last two
    // are both dropped, each being 40 ms after the one before.
    const SwitchPress press{key.KeyInfo().Code, Window::Now()}, last = std::exchange(_lastSwitch, press);
    if (!key.Text().isEmpty() || !IsSwitch(key.KeyInfo()))
        return false;
    // A switch is no keyboard: a press that is held, doubled or late types nothing and presses nothing.
    const bool bounces = press.code == last.code && press.at < last.at + SwitchBounce;
    if (key.IsRepeat() || bounces)
        return true;
    // The scan manager can be used without a check, because `IsSwitch` is false when there is
    // none.
    if (IsScanNextKey(key.KeyInfo()))
        window->ScanManager()->ScanNext();
    else if (!window->ScanManager()->ScanSelect())
        Offer<Video>(Handlers(), [&key](Video& film) { return film.HandleKeyDown(key); });
    return true;
}

bool EventManager::IsScanNextKey(KeyInfo key) const {
    const Ref<Window> window = _window.Lock();
    const Ref<ScanManager> scan = window ? window->ScanManager() : nullptr;
    return scan && LeadsToNext(key, scan->ScanType(), scan->ScanningDevice());
}

bool EventManager::IsScanSelectKey(KeyInfo key) const {
    const Ref<Window> window = _window.Lock();
    const Ref<ScanManager> scan = window ? window->ScanManager() : nullptr;
    return scan && Selects(key, scan->ScanType(), scan->ScanningDevice());
}

bool EventManager::IsSwitchOf(const Preferences& student, KeyInfo key) {
    return LeadsToNext(key, student.ScanType(), student.ScanningDevice()) ||
           Selects(key, student.ScanType(), student.ScanningDevice());
}

bool EventManager::IsSwitch(KeyInfo key) const {
    // The window is locked only after one of the two tests was true, and both need a window with a
    // scan manager.
    return (IsScanNextKey(key) || IsScanSelectKey(key)) && !_window.Lock()->ScanManager()->Yields();
}

bool EventManager::IsTyping(KeyInfo key) const {
    // A switch's key types nothing even while a text box has the focus, unless scanning yields.
    return NativeControl::FocusControl().As<TextBox>() && key.IsAscii() && !IsSwitch(key);
}

QString EventManager::HandlerInfo() const {
    QString info = QStringLiteral("Handler Count: %1\n").arg(_links.size());
    // Goes through the raw links, not through `Handlers`, which would drop the dead ones that are
    // to be listed here.
    for (const Weak<Object>& link : _links) {
        const Ref<Object> target = link.Live();
        const Ref<View> view = target.As<View>();
        const Ref<NativeElement> element = target.As<NativeElement>();
        const Ref<Object> place = view      ? view->ViewContainer().As<Object>()
                                  : element ? element->Owner().As<Object>()
                                            : nullptr;
        info += target ? QStringLiteral("%1 (%2)\n").arg(ClassName(*target), place ? ClassName(*place) : QString())
                       : QStringLiteral("not alive\n");
    }
    return info;
}

int EventManager::Compare(const Weak<Object>& a, const Weak<Object>& b) {
    const auto height = [](const Weak<Object>& link) {
        const Ref<NativeElement> element = link.Live().As<NativeElement>();
        return element ? element->AbsoluteZ() : INT_MIN;
    };
    // Gives -1 for heights 5 and 3, 1 for 3 and 5, and 0 for equal ones, so that the higher comes
    // first.
    return height(a) > height(b) ? -1 : height(a) < height(b);
}

}
