#pragma once

#include "users/Preference.h"

namespace Quenlow {

class Sound;
class View;

/// A recording that belongs to a student's settings. The file holds its name.
class SoundPreference : public StringPreference {
public:
    void Init(BasePreferences& file, const QString& key) { Init(file, DefaultCategory(), key); }
    void Init(BasePreferences& file, const QString& category, const QString& key) {
        StringPreference::Init(file, category, key, "");
    }

    /// The name only changes with the recording.
    void SetValue(const QString&) override {}
    bool SoundExists() const { return !Value().isEmpty(); }
    /// Null without a recording.
    Ref<Sound> GetSound(View* view) const;
    /// Keeps this recording in place of the old one, which stays when the new one can't be kept. Null deletes it.
    void SetSound(const Sound* sound);
    void ClearSound();
};

}
