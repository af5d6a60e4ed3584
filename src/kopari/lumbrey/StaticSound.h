#pragma once

#include "framework/NativeSprite.h"

namespace Quenlow {
class CommandInfo;
class Sound;
class SpeechResource;
class TalkingText;
class TalkingView;
struct TimeCode;
}

namespace Lumbrey {

/// The one sound that things speak or ring with when students press them: a new one cuts the last one off. A sound
/// means the sounds that follow it, too.
class StaticSound {
public:
    /// Does nothing while this owner's last sound is still playing. The sound that is cut off counts as finished, so
    /// whoever waits for it goes on; one that was handed over is purged instead.
    static void PlaySound(Quenlow::NativeSprite* owner, Quenlow::Sound* sound, bool handOver);
    /// The command comes at the end, at once when the student has silenced such sounds.
    static void PlaySound(Quenlow::NativeSprite* owner, Quenlow::Sound& sound, bool handOver,
                          const Quenlow::CommandInfo& finish);
    /// Has a text read itself aloud: the whole of it, or a part of another view's recording.
    static void PlaySound(Quenlow::NativeSprite* owner, Quenlow::TalkingText& text);
    static void PlaySound(Quenlow::NativeSprite* owner, Quenlow::TalkingText& text, Quenlow::TalkingView& view,
                          Quenlow::TimeCode time);
    /// Says an amount in cents for its owner, unless that or the page itself is still speaking.
    static void SpeakAmount(Quenlow::NativeSprite& owner, int cents);
    static void Speak(Quenlow::NativeSprite& owner, Quenlow::SpeechResource& words);
    /// Purges what is playing, whoever owns it.
    static void KillSound();
    /// While it is mute nothing plays, and no command comes.
    static bool Mute();
    static void SetMute(bool mute);

    static bool IsPlaying();
    static bool IsPlaying(const Quenlow::NativeSprite* owner);
    /// Until what is playing is over.
    static Quenlow::TimeSpan TimeLeft();
    static Quenlow::Ref<Quenlow::NativeSprite> Owner();

    /// The command comes when the last of the sounds is over.
    static void SetSoundCommand(Quenlow::Sound& first, const Quenlow::CommandInfo& command);
    static void PurgeSound(Quenlow::Sound* first);
};

}
