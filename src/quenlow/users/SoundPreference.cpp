/*
 * Keeps a recording in the data repository and only its name in the setting.
 */
#include "users/SoundPreference.h"

#include "framework/View.h"
#include "resources/Sound.h"
#include "results/XmlDataRepository.h"

namespace Quenlow {

Ref<Sound> SoundPreference::GetSound(View* view) const {
    return view && SoundExists() ? XmlDataRepository::LoadSound(*view, Value()) : nullptr;
}

void SoundPreference::SetSound(const Sound* sound) {
    const QString name = sound ? XmlDataRepository::SaveSound(*sound) : QString();
    // The new recording is saved before the old one is deleted, so a failure here leaves the old
    // one in place.
    if (sound && name.isEmpty())
        return;
    ClearSound();
    // The class's own SetValue does nothing, so the base is called by name.
    StringPreference::SetValue(name);
}

void SoundPreference::ClearSound() {
    if (SoundExists())
        XmlDataRepository::DeleteSound(Value());
    StringPreference::SetValue("");
}

}
