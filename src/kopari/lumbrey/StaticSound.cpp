#include "lumbrey/StaticSound.h"

#include "host/Window.h"
#include "resources/Sound.h"
#include "suite/KopResources.h"

namespace Lumbrey {

using namespace Quenlow;

namespace {

struct Slot {
    Weak<NativeSprite> owner;
    Weak<Sound> sound;
    /// The sound, when it was handed over.
    Ref<Sound> kept;

    bool IsPlaying() const {
        const Ref<Sound> playing = sound.Live();
        return playing && playing->IsPlayingAny();
    }
};

Slot& Current() {
    return Window::State<Slot>();
}

/// Ends what is playing as if it had come to its end.
void Finish(const Ref<Sound>& first) {
    if (!first || !first->IsPlayingAny())
        return;
    Ref<Sound> last;
    for (Ref<Sound> sound = first; sound; sound = sound->Next()) {
        sound->Stop();
        last = sound;
    }
    Window::MainWindow()->QueueCommand(last->FinishCommand());
}

}

void StaticSound::PlaySound(NativeSprite* owner, Sound* sound, bool handOver) {
    if (IsPlaying(owner))
        return;
    Slot& slot = Current();
    if (slot.kept)
        PurgeSound(slot.kept);
    else
        Finish(slot.sound.Live());
    slot = {owner, sound, handOver ? sound : nullptr};
    if (sound)
        sound->Play();
}

void StaticSound::SpeakAmount(NativeSprite& owner, int cents) {
    if (!IsPlaying(&owner))
        PlaySound(&owner, Kopari::SpokenAmount::Of(*owner.Owner(), cents), true);
}

void StaticSound::KillSound() {
    PurgeSound(Current().sound.Live());
    Current() = {};
}

bool StaticSound::IsPlaying() {
    return Current().IsPlaying();
}

bool StaticSound::IsPlaying(const NativeSprite* owner) {
    return owner && owner == Current().owner.Get() && IsPlaying();
}

Ref<NativeSprite> StaticSound::Owner() {
    return Current().owner.Live();
}

void StaticSound::SetSoundCommand(Sound& first, const CommandInfo& command) {
    Ref<Sound> last = &first;
    while (last->Next())
        last = last->Next();
    last->SetFinishCommand(command);
}

void StaticSound::PurgeSound(Sound* first) {
    for (Ref<Sound> sound = first; sound; sound = sound->Next())
        sound->Purge();
}

}
