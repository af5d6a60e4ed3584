#include "users/LoginSwitches.h"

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

/// A few times round any dialog before the log-in, and twice round the on-screen keyboard.
constexpr int MostSteps = 13, MostStepsOnKeyboard = 100;
/// So long after its last press a hand has gone. In a text box it may be looking for the next letter.
constexpr TimeSpan HandGone = std::chrono::seconds(10), TypistGone = std::chrono::minutes(1);
/// Longer than anybody takes to the next letter.
constexpr TimeSpan SwitchGone = std::chrono::minutes(10);
/// From one switch to the other, and no time for somebody else to come.
constexpr TimeSpan OtherSwitch = std::chrono::seconds(5);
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

void LoginSwitches::Init(View& dialog) {
    _dialog = &dialog;
    const Ref<Window> window = dialog.Window();
    _window = window;
    window->ScanManager()->KeepsSettings = true;
    window->EventManager()->AddLink(this);
}

bool LoginSwitches::TakesAsSwitch(KeyInfo key) {
    const Ref<Window> window = _window.Lock();
    return window->EventManager()->IsScanNextKey(key) || window->EventManager()->IsScanSelectKey(key) ||
           StartFor([key](const Preferences& student) { return EventManager::IsSwitchOf(student, key); });
}

bool LoginSwitches::StartFor(const std::function<bool(const Preferences&)>& fits) {
    const Ref<Window> window = _window.Lock();
    // If nobody fits, the next look into all settings comes after as many steps again.
    _steps = 0;
    for (const QString& name : window->UserManager()->SwitchUsers()) {
        const Ref<Preferences> settings = window->UserManager()->SettingsOf(name);
        if (!settings || !fits(*settings))
            continue;
        _lastPress = {};
        window->ScanManager()->ReloadSettings(settings);
        Started(name);
        return true;
    }
    return false;
}

bool LoginSwitches::HandleKeyDown(KeyDownEvent& key) {
    if (key.IsRepeat() || !key.Text().isEmpty() || !TakesAsSwitch(key.KeyInfo()))
        return false;
    const Ref<Window> window = _window.Lock();
    _lastHand.reset();
    window->ScanManager()->YieldTo(nullptr);
    // Somebody has left it behind, and it is full of what the switch sends.
    if (const Ref<TextBox> text = NativeControl::FocusControl().As<TextBox>())
        text->RemoveFocus();
    if (window->EventManager()->IsScanNextKey(key.KeyInfo()))
        window->ScanManager()->ScanNext();
    return true;
}

bool LoginSwitches::HandleCommand(const CommandInfo& info) {
    if (info == ScanManager::ScanSelectCommand()) {
        _steps = 0;
        _lastChoice = Window::Now();
        if (const Ref<TextBox> text = info.As<TextBox>())
            _chosenText = text;
    }
    if (info == ScanManager::ScanCommand())
        NoteStep();
    return false;
}

void LoginSwitches::HandleKeyUp(KeyUpEvent& key) {
    const Ref<Window> window = _window.Lock();
    if (window->ScanManager()->Yields())
        return;
    const Press press{key.KeyInfo(), Window::Now()}, before = std::exchange(_lastPress, press);
    if (press.key == before.key && press.at < before.at + EventManager::SwitchBounce)
        return;
    if (window->ScanManager()->ScanType() != ScanType::SingleSwitch) {
        if (window->EventManager()->IsSwitch(press.key) && !window->ScanManager()->CurrentScannable())
            NoteStep();
    } else if (press.key != before.key && press.at < before.at + OtherSwitch) {
        StartFor([&](const Preferences& student) {
            return student.ScanType() == ScanType::DoubleSwitch && EventManager::IsSwitchOf(student, press.key) &&
                   EventManager::IsSwitchOf(student, before.key);
        });
    }
}

void LoginSwitches::NoteStep() {
    const Ref<Window> window = _window.Lock();
    const int most = window->GetKeyboard() ? MostStepsOnKeyboard : MostSteps;
    if (window->ScanManager()->ScanType() == ScanType::DoubleSwitch && ++_steps > most)
        StartFor([this](const Preferences& student) {
            return student.ScanType() == ScanType::SingleSwitch && EventManager::IsSwitchOf(student, _lastPress.key);
        });
}

void LoginSwitches::NoteHand() {
    const Engine::Input& input = Engine::Scene::Current()->Input();
    if (!input.PointerWentDown() && !IsTyping(input))
        return;
    const Ref<NativeControl> focused = NativeControl::FocusControl();
    if (focused && focused == _chosenText.Live())
        return;
    _chosenText = nullptr;
    _lastHand = Window::Now();
    _isFinger = input.PointerWentDown();
    _window.Lock()->ScanManager()->YieldTo(this);
}

void LoginSwitches::PeriodicAction() {
    NoteHand();
    if (Window::Now() - _lastChoice > SwitchGone)
        if (const Ref<TextBox> text = std::exchange(_chosenText, nullptr).Live())
            text->RemoveFocus();
    if (!_lastHand)
        return;
    const Ref<Window> window = _window.Lock();
    const Ref<NativeControl> focused = NativeControl::FocusControl();
    const bool isText = bool(focused.As<TextBox>());
    bool isLeftBehind = _isFinger && !isText && focused && focused->Owner() == _dialog.Live();
    if (Window::Now() - *_lastHand > (isText ? TypistGone : HandGone)) {
        _lastHand.reset();
        window->ScanManager()->YieldTo(nullptr);
        isLeftBehind = focused && !window->UserManager()->SwitchUsers().isEmpty();
    }
    // The next key may be a switch's, which would only press that again.
    if (isLeftBehind)
        focused->RemoveFocus();
}

}
