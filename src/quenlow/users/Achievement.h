#pragma once

#include "host/CommandInfo.h"
#include "resources/TextResource.h"
#include "users/Preference.h"

namespace Quenlow {

class Preferences;

/// Something that a student earns once and keeps, such as a badge. Earning it is saved at once and shown on the screen.
class Achievement : public BoolPreference {
public:
    /// Queued on the window, about the achievement that was earned.
    static const CommandInfo& Command() {
        static const CommandInfo command = CommandInfo::Create();
        return command;
    }

    /// Nobody starts with what the guest has earned.
    Achievement() { UsersInheritGuestValue = false; }
    void Init(Preferences& preferences, const QString& key, TextResource& label);

    /// What it is called when it is shown.
    const Ref<TextResource>& Label() const { return _label; }
    void SetLabel(TextResource* label) { _label = label; }

    void SetValue(const bool& value) override;
    /// What the hub knows was earned earlier, and is no news.
    void UpdateFromHub(const QString& text) override { BoolPreference::SetValue(FromText(text)); }

private:
    Ref<TextResource> _label;
};

}
