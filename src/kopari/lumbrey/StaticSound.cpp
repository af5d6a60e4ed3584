/*
 * Plays one sound or spoken text at a time for a sprite, its owner, and keeps track of it in one
 * shared slot. Playing goes through MakeRoom, which refuses while the slot is mute or the same
 * owner is still being heard, and otherwise empties the slot and ends what was in it. A borrowed
 * sound that is cut off still sends its finish command, while one that was handed over is purged.
 * KillSound empties the slot as well, but carries the mute flag over.
 */
#include "lumbrey/StaticSound.h"

#include "host/Window.h"
#include "lumbrey/MoneyView.h"
#include "resources/Sound.h"
#include "suite/KopResources.h"
#include "suite/SpokenAmount.h"
#include "talkingtext/TalkingSound.h"
#include "talkingtext/TalkingText.h"
#include "talkingtext/TalkingView.h"

namespace Lumbrey {

using namespace Quenlow;

namespace {

// Owner and sound are weak, so a borrowed sound must be kept alive by its lender; one that was
// handed over is also held by kept. Sound and talking are never both set, because MakeRoom empties
// the slot before either is filled.
struct Slot {
    Weak<NativeSprite> owner;
    Weak<Sound> sound;
    /// The sound, when it was handed over.
    Ref<Sound> kept;
    Ref<TalkingSound> talking;
    bool mute = false;

    bool IsPlaying() const {
        const Ref<Sound> playing = sound.Live();
        return (playing && playing->IsPlayingAny()) || (talking && talking->IsPlaying());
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
    // Just the last sound's command is sent, the one that SetSoundCommand sets, so that a chain
    // counts as finished once.
    Window::MainWindow()->QueueCommand(last->FinishCommand());
}

/// Makes room for what this owner wants to play. False when it mustn't play now.
bool MakeRoom(NativeSprite* owner) {
    Slot& slot = Current();
    if (slot.mute || StaticSound::IsPlaying(owner))
        return false;
    // The new owner is in place before the old sound is stopped. Emptying the slot can't lose a
    // mute flag, as it was false to get here.
    const Slot before = std::exchange(slot, {});
    slot.owner = owner;
    if (before.talking)
        before.talking->Stop(true);
    if (before.kept)
        StaticSound::PurgeSound(before.kept);
    else
        Finish(before.sound.Live());
    return true;
}

}

void StaticSound::PlaySound(NativeSprite* owner, Sound* sound, bool handOver) {
    // MakeRoom runs first, so a null sound still cuts off the last one.
    if (!MakeRoom(owner) || !sound)
        return;
    Current().sound = sound;
    if (handOver)
        Current().kept = sound;
    sound->Play();
}

void StaticSound::PlaySound(NativeSprite* owner, Sound& sound, bool handOver, const CommandInfo& finish) {
    SetSoundCommand(sound, finish);
    PlaySound(owner, &sound, handOver);
}

void StaticSound::PlaySound(NativeSprite* owner, TalkingText& text) {
    if (const Ref<TalkingView> talker = text.Talker())
        PlaySound(owner, text, *talker, text.Duration());
}

void StaticSound::PlaySound(NativeSprite* owner, TalkingText& text, TalkingView& view, TimeCode time) {
    if (!MakeRoom(owner))
        return;
    Current().talking = view.TalkingSound();
    if (Current().talking)
        Current().talking->Play(&text, time);
}

void StaticSound::SpeakAmount(NativeSprite& owner, int cents) {
    Speak(owner, *Kopari::SpokenAmount::Clips(cents).front());
}

void StaticSound::Speak(NativeSprite& owner, SpeechResource& words) {
    const Ref<MoneyView> game = owner.Owner().As<MoneyView>();
    if (IsPlaying(&owner) || (game && game->IsSpeaking()))
        return;
    if (game)
        game->EndIntro();
    // Nothing else here holds the new sound, so it is handed over: the slot's weak reference alone
    // wouldn't keep it.
    PlaySound(&owner, Make<Sound>(owner.Owner(), &words), true);
}

void StaticSound::KillSound() {
    const Slot before = std::exchange(Current(), {});
    Current().mute = before.mute;
    PurgeSound(before.sound.Live());
    if (before.talking)
        before.talking->Stop(true);
}

bool StaticSound::Mute() {
    return Current().mute;
}

void StaticSound::SetMute(bool mute) {
    if (mute && IsPlaying())
        KillSound();
    Current().mute = mute;
}

bool StaticSound::IsPlaying() {
    return Current().IsPlaying();
}

// Without an owner this is false, so sounds played for nobody cut each other off instead of
// waiting.
bool StaticSound::IsPlaying(const NativeSprite* owner) {
    return owner && owner == Current().owner.Get() && IsPlaying();
}

TimeSpan StaticSound::TimeLeft() {
    Ref<Sound> playing = Current().sound.Live();
    if (!playing || !playing->IsPlayingAny())
        return {};
    // Earlier sounds of the chain may be over, so this goes on to the one that is playing, or to
    // the last.
    while (playing->Next() && !playing->IsPlaying())
        playing = playing->Next();
    return playing->TotalDuration() - playing->Position();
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
