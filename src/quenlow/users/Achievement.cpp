/*
 * Keeps a yes-or-no value under "Achievements"; a change is stored, the file saved, then the main
 * window told by a queued command.
 */
#include "users/Achievement.h"

#include "host/Window.h"
#include "users/Preferences.h"

namespace Quenlow {

void Achievement::Init(Preferences& preferences, const QString& key, TextResource& label) {
    BoolPreference::Init(preferences, "Achievements", key, false);
    _label = &label;
}

void Achievement::SetValue(const bool& value) {
    // Earning it again changes nothing, so it isn't shown twice.
    if (value == Value())
        return;
    BoolPreference::SetValue(value);
    if (const Ref<BasePreferences> file = File())
        file->Save(true);
    if (const Ref<Window> window = Window::MainWindow())
        window->QueueCommand(Command().SubCommand(this));
}

}
