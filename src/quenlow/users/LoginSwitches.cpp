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

namespace Quenlow {

namespace {

/// A few times round any dialog before the log-in.
constexpr int MostSteps = 12;
/// So long after a touch nobody is typing any more.
constexpr TimeSpan Abandoned = std::chrono::minutes(1);

}

void LoginSwitches::Init(View& dialog) {
    _dialog = &dialog;
    const Ref<Window> window = dialog.Window();
    _window = window;
    window->ScanManager()->KeepsSettings = true;
    window->EventManager()->AddLink(this);
}

bool LoginSwitches::HandleKeyDown(KeyDownEvent& key) {
    const Ref<Window> window = _window.Lock();
    const Ref<ScanManager> scanning = window->ScanManager();
    const Ref<EventManager> events = window->EventManager();
    _touch.reset();
    if (scanning->ScanType() != ScanType::Disabled || key.IsRepeat() || !key.Text().isEmpty())
        return false;
    for (const QString& name : window->UserManager()->SwitchUsers()) {
        scanning->ReloadSettings(window->UserManager()->SettingsOf(name));
        if (events->IsScanNextKey(key.KeyInfo()) || events->IsScanSelectKey(key.KeyInfo())) {
            Started(name);
            return true;
        }
    }
    scanning->ReloadSettings(nullptr);
    return false;
}

bool LoginSwitches::HandleCommand(const CommandInfo& info) {
    const Ref<Window> window = _window.Lock();
    const Ref<ScanManager> scanning = window->ScanManager();
    if (info == ScanManager::ScanSelectCommand())
        _steps = 0;
    if (info != ScanManager::ScanCommand() || scanning->ScanType() != ScanType::DoubleSwitch || ++_steps <= MostSteps)
        return false;
    // Whoever goes round and round has no second switch to choose with.
    const QString name = window->UserManager()->SwitchUsers().value(0);
    const Ref<Preferences> settings = window->UserManager()->SettingsOf(name);
    if (settings && settings->ScanType() == ScanType::SingleSwitch) {
        scanning->ReloadSettings(settings);
        Started(name);
    }
    return false;
}

void LoginSwitches::PeriodicAction() {
    if (Engine::Scene::Current()->Input().PointerWentDown())
        _touch.emplace();
    const Ref<NativeControl> touched = _touch ? NativeControl::FocusControl() : nullptr;
    if (!touched || touched->Owner() != _dialog.Live())
        return;
    if (!touched.As<TextBox>())
        return touched->RemoveFocus();
    if (_touch->IsDue(*_window.Lock(), Abandoned))
        touched->RemoveFocus();
}

}
