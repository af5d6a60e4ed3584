#include "users/LoginSwitches.h"

#include "controls/ScrollList.h"
#include "controls/TextBox.h"
#include "engine/Scene.h"
#include "framework/View.h"
#include "host/EventManager.h"
#include "host/KeyEvent.h"
#include "host/ScanManager.h"
#include "host/Window.h"
#include "users/Preferences.h"
#include "users/UserManager.h"

#include <algorithm>

namespace Quenlow {

namespace {

/// So long after its last press a hand has gone. It may still look for a letter to type, or for a name in a list.
constexpr TimeSpan HandGone = std::chrono::seconds(10), ReaderGone = std::chrono::minutes(1);
/// Who lends a hand where a switch types soon leaves the keys to it.
constexpr TimeSpan HelperGone = std::chrono::seconds(5);
/// Who has pressed a switch and lets the frame stand for so long waits for it to move by itself.
constexpr TimeSpan LetsStand = std::chrono::seconds(5);
/// A switch that types has gone so long after its last press: the frame may take minutes to get to a letter.
constexpr TimeSpan TypistGone = std::chrono::minutes(10);
/// A few times round the log-in. Whoever has only led the frame on so often can't wait for it.
constexpr int MostSteps = 13;
/// What switches send, whoever they belong to.
constexpr int SwitchKeys[] = {Engine::KeySpace, Engine::KeyReturn, '1', '2', '3', '4', '5'};

/// A key that no switch sends was pressed.
bool IsTyping(const Engine::Input& input) {
    const auto isSwitch = [](const Engine::Input::KeyPress& press) {
        return std::ranges::count(SwitchKeys, press.key);
    };
    return !input.KeysDown().empty() && std::ranges::none_of(input.KeysDown(), isSwitch);
}

}

void LoginSwitches::Init(View& dialog, TimeSpan switchGone) {
    _dialog = &dialog;
    _switchGone = switchGone;
    const Ref<Window> window = dialog.Window();
    _window = window;
    window->ScanManager()->KeepsSettings = true;
    window->EventManager()->AddLink(this);
}

bool LoginSwitches::SeesHand() const {
    return _window.Lock()->ScanManager()->Yields();
}

bool LoginSwitches::StartFor(ScanType switches, std::initializer_list<KeyInfo> keys) {
    const Ref<Window> window = _window.Lock();
    for (const QString& name : window->UserManager()->SwitchUsers()) {
        const Ref<Preferences> settings = window->UserManager()->SettingsOf(name);
        const auto sends = [&](KeyInfo key) { return EventManager::IsSwitchOf(*settings, key); };
        if (!settings || settings->ScanType() != switches || !std::ranges::all_of(keys, sends))
            continue;
        window->ScanManager()->ReloadSettings(settings);
        Started(name);
        return true;
    }
    return false;
}

// Switches

void LoginSwitches::AwaitAnybody() {
    _lastPress = _otherPress = {};
    if (_window.Lock()->ScanManager()->ScanType() == ScanType::SingleSwitch)
        StartFor(ScanType::DoubleSwitch, {});
}

void LoginSwitches::IgnoreHeldKey() {
    for (const int key : SwitchKeys)
        if (Engine::Scene::Current()->Input().KeyHeld(key))
            _leavingKey = key;
}

bool LoginSwitches::TakesAsSwitch(KeyInfo key) {
    const Ref<EventManager> events = _window.Lock()->EventManager();
    return events->IsScanNextKey(key) || events->IsScanSelectKey(key) || StartFor(ScanType::DoubleSwitch, {key}) ||
           StartFor(ScanType::SingleSwitch, {key});
}

void LoginSwitches::HandleKeyUp(KeyUpEvent& key) {
    if (key.KeyInfo().Equals(std::exchange(_leavingKey, 0)))
        return;
    const Ref<ScanManager> scanning = _window.Lock()->ScanManager();
    // While scanning is off, the teacher may type a password.
    if (SeesHand() || scanning->ScanType() == ScanType::Disabled || !TakesAsSwitch(key.KeyInfo()))
        return;
    const bool movesByItself = scanning->ScanType() == ScanType::SingleSwitch;
    const Press press{key.KeyInfo(), Window::Now(), scanning->CurrentScannable()};
    if (press.key != _lastPress.key) {
        _otherPress = std::exchange(_lastPress, press);
        _steps = 0;
        if (movesByItself)
            StartFor(ScanType::DoubleSwitch, {press.key, _otherPress.key});
    } else if (movesByItself || press.item.Live() != _lastPress.item.Live()) {
        // Whoever presses and changes nothing lets the frame stand, too.
        _lastPress = press;
        ++_steps;
    }
}

void LoginSwitches::WatchSwitches() {
    if (_lastPress.key == KeyInfo() || SeesHand())
        return;
    const Ref<Window> window = _window.Lock();
    const TimeSpan now = Window::Now(), longAgo = now - (window->GetKeyboard() ? TypistGone : _switchGone);
    if (_lastPress.at < longAgo) {
        // Whoever comes next has no use for what was being typed.
        if (const Ref<NativeControl> text = NativeControl::FocusControl())
            text->RemoveFocus();
        return AwaitAnybody();
    }
    const bool waits = _lastPress.at < now - LetsStand || _steps > MostSteps;
    const bool hasOne = waits && _otherPress.at < longAgo;
    // If nobody has such a switch, there is no need to look again soon.
    if (hasOne && window->ScanManager()->ScanType() == ScanType::DoubleSwitch &&
        !StartFor(ScanType::SingleSwitch, {_lastPress.key}))
        _otherPress.at = now;
}

// Hands

bool LoginSwitches::HandleKeyDown(KeyDownEvent& key) {
    if (key.IsRepeat())
        return false;
    const Ref<Window> window = _window.Lock();
    const Ref<NativeControl> focused = NativeControl::FocusControl();
    if (!key.Text().isEmpty() || !TakesAsSwitch(key.KeyInfo())) {
        // A hand that has rested goes on where it was.
        const Ref<NativeControl> left = NativeControl::LastFocusOf(*window->TopView());
        return left && !focused && !SeesHand() && !key.KeyInfo().Equals(Engine::KeyTab) && left->Focus() &&
               left->HandleKeyDown(key);
    }
    window->ScanManager()->YieldTo(nullptr);
    // Somebody has left it behind: a text that is full of what the switch sends, or what another switch would press.
    if (focused)
        focused->RemoveFocus();
    if (window->EventManager()->IsScanNextKey(key.KeyInfo()))
        window->ScanManager()->ScanNext();
    return true;
}

void LoginSwitches::WatchHands() {
    const Ref<Window> window = _window.Lock();
    const Engine::Input& input = Engine::Scene::Current()->Input();
    const bool isSwitchTyping = window->GetKeyboard() && (!SeesHand() || _isHelping);
    // Who taps the switch's on-screen keyboard has no use for the keys.
    if (IsTyping(input) || (input.PointerWentDown() && !isSwitchTyping)) {
        _isHelping = isSwitchTyping;
        _lastHand = Window::Now();
        return window->ScanManager()->YieldTo(this);
    }
    const Ref<NativeControl> focused = NativeControl::FocusControl();
    const bool isReading = focused.As<TextBox>() || focused.As<ScrollList>();
    if (!SeesHand() || Window::Now() < _lastHand + (_isHelping ? HelperGone : isReading ? ReaderGone : HandGone))
        return;
    window->ScanManager()->YieldTo(nullptr);
    // The next key may be a switch's, which would only press that.
    if (focused && !_isHelping && !window->UserManager()->SwitchUsers().isEmpty())
        focused->RemoveFocus();
}

void LoginSwitches::PeriodicAction() {
    WatchHands();
    WatchSwitches();
}

}
