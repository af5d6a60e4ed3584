#pragma once

#include "framework/NativeSprite.h"

namespace Quenlow {
class Sound;
}

namespace Lumbrey {

/// The one sound that things speak or ring with when students press them: a new one cuts the last one off. A sound
/// means the sounds that follow it, too.
class StaticSound {
public:
    /// Does nothing while this owner's last sound is still playing. The sound that is cut off counts as finished, so
    /// whoever waits for it goes on; one that was handed over is purged instead.
    static void PlaySound(Quenlow::NativeSprite* owner, Quenlow::Sound* sound, bool handOver);
    /// Says an amount in cents for its owner, unless that is still speaking.
    static void SpeakAmount(Quenlow::NativeSprite& owner, int cents);
    /// Purges what is playing, whoever owns it.
    static void KillSound();

    static bool IsPlaying();
    static bool IsPlaying(const Quenlow::NativeSprite* owner);
    static Quenlow::Ref<Quenlow::NativeSprite> Owner();

    /// The command comes when the last of the sounds is over.
    static void SetSoundCommand(Quenlow::Sound& first, const Quenlow::CommandInfo& command);
    static void PurgeSound(Quenlow::Sound* first);
};

}
