/*
 * Plays sounds against the stage's clock and checks when and in which order their finish commands
 * reach the window. MakeSound() gives each sound a command with its name, and RunUntilFinished()
 * waits for that name. Commands are handled a frame after they are queued, so a check often runs a
 * frame first. Limits come in pairs, one just too short and one just long enough, which pins down
 * a duration from both sides.
 */
#include "resources/SoundWindow.h"

#include "host/ScanManager.h"

namespace Quenlow {

namespace {

// The unit of the tolerances below: 2s + 6 * Frame allows 2096 ms for the whole chain.
constexpr TimeSpan Frame = 16ms;

using SoundTest = SoundStage;

}

TEST_F(SoundTest, ChainedSoundsFollowWithoutAGap) {
    const Ref<Sound> three = MakeSound("three", Recording(1.2)), dollars = MakeSound("dollars", Recording(0.5)),
                     ten = MakeSound("ten", Recording(0.3));
    three->SetNext(dollars);
    dollars->SetNext(ten);
    EXPECT_EQ(three->TotalDuration(), TimeSpan(2s));

    const TimeSpan start = Window::Now();
    three->Play();
    // Stops at whichever comes first, so a chain that breaks off early fails the comparison below
    // instead of running to the time limit.
    EXPECT_TRUE(stage.RunUntil([&] { return !three->IsPlayingAny() || window->finished.contains("ten"); }));
    // Commands come in the next frame.
    stage.Frame();
    EXPECT_EQ(window->finished, QStringList({"three", "dollars", "ten"})) << "the chain counts as playing to its end";
    EXPECT_FALSE(three->IsPlayingAny()) << "and no longer";
    const auto took = [&](const char* name, TimeSpan from) { return window->finishedAt[name] - from; };
    EXPECT_GE(took("three", start), TimeSpan(1200ms));
    EXPECT_LE(took("three", start), 1200ms + 2 * Frame);
    EXPECT_LE(took("dollars", window->finishedAt["three"]), 500ms + 3 * Frame);
    EXPECT_LE(took("ten", start), 2s + 6 * Frame);
    stage.Run(3s);
    EXPECT_EQ(window->finished.size(), 3) << "each finishes once";
}

TEST_F(SoundTest, MusicGivesWayToSpeech) {
    const Ref<OpenSound> music = MakeSound("music", Recording(3, SoundType::Music));
    const Ref<Sound> word = MakeSound("word", Recording(1, SoundType::Speech)),
                     next = MakeSound("next", Recording(1, SoundType::Speech));
    const auto loudness = [&] { return music->Audio()->Volume(); };
    word->SetNext(next);
    music->Loop();
    stage.Run(1s);
    EXPECT_EQ(loudness(), 1);
    word->Play();
    stage.Run(150ms);
    EXPECT_NEAR(loudness(), 0.2, 1e-9) << "the first word is heard";
    // 1.15 s after Play() the first word of 1 s is over and the second is being heard.
    stage.Run(1s);
    EXPECT_NEAR(loudness(), 0.2, 1e-9) << "it doesn't come up between words";
    EXPECT_TRUE(RunUntilFinished("next"));
    // Halfway from 0.2 back to 1 is 0.6, which the two limits enclose; after 3 s the rise must be
    // complete.
    stage.Run(1500ms);
    EXPECT_GT(loudness(), 0.5);
    EXPECT_LT(loudness(), 0.7) << "it comes back softly";
    stage.Run(1500ms);
    EXPECT_EQ(loudness(), 1);

    word->Play();
    music->Loop();
    // No frame runs between Loop() and this check, so the music has to start at the lowered volume
    // and not be turned down afterwards.
    EXPECT_NEAR(loudness(), 0.2, 1e-9) << "music that begins together with speech begins softly";
}

TEST_F(SoundTest, OneVoiceSpeaksAtATime) {
    const Ref<Sound> owe = MakeSound("you owe", Recording(1, SoundType::Speech)),
                     amount = MakeSound("$5.00", Recording(1, SoundType::Speech)),
                     coin = MakeSound("quarter", Recording(1, SoundType::Speech)),
                     bell = MakeSound("bell", Recording(3));
    owe->SetNext(amount);
    bell->Play();
    owe->Play();
    stage.Run(500ms);
    // New speech ends the whole chain of the old one. Both of its commands are sent, even that of
    // "$5.00", which was never heard.
    coin->Play();
    EXPECT_FALSE(owe->IsPlayingAny());
    stage.Frame();
    EXPECT_EQ(window->finished, QStringList({"you owe", "$5.00"})) << "whoever waits for it goes on";
    EXPECT_TRUE(RunUntilFinished("quarter"));
    // The bell is an effect and not speech, so it plays on; its 3 s aren't over and it isn't among
    // the three finished.
    EXPECT_TRUE(bell->IsPlaying());
    EXPECT_EQ(window->finished.size(), 3) << "the rest isn't heard later";
}

TEST_F(SoundTest, WhatCannotBeHeardFinishesAtOnce) {
    // This setting silences effects only, so the speech below still takes its full second.
    window->ProgramPreferences()->SetSoundEffectsVolume(0);
    const Ref<SoundResource> nowhere = Make<SoundResource>("/no/such/voice.wav", SoundType::Speech);
    MakeSound("silenced", Recording(5))->Play();
    MakeSound("missing", nowhere)->Play();
    MakeSound("missing part", nowhere)->Play(1, 2);
    MakeSound("missing loop", nowhere)->Loop();
    MakeSound("speech", Recording(1, SoundType::Speech))->Play();
    stage.Frame(2);
    // The commands come in the order of the calls, whether the sound is muted or its recording is
    // missing, and even for a loop, which otherwise has no end.
    EXPECT_EQ(window->finished, QStringList({"silenced", "missing", "missing part", "missing loop"}));
    EXPECT_TRUE(RunUntilFinished("speech", 1100ms));
}

TEST_F(SoundTest, LoudnessFollowsTheUserAndTheRamp) {
    window->ProgramPreferences()->SetMusicVolume(40);
    const Ref<OpenSound> music = MakeSound("music", Recording(3, SoundType::Music));
    music->SetVolume(50);
    music->Loop();
    // The user's setting and the sound's own volume are multiplied: 0.4 * 0.5 = 0.2.
    EXPECT_NEAR(music->Audio()->Volume(), 0.2, 1e-9);
    window->ProgramPreferences()->SetMusicVolume(100);
    stage.Frame();
    EXPECT_NEAR(music->Audio()->Volume(), 0.5, 1e-9) << "the new setting counts at once";

    music->SetVolume(100);
    music->VolumeTo(0, 2s);
    // 496 ms are 31 frames of 16 ms, about a quarter of the ramp, so about a quarter of the volume
    // is gone. The 1520 ms that follow reach 2016 ms, just past its end.
    stage.Run(496ms);
    EXPECT_EQ(music->Volume(), 76);
    stage.Run(1520ms);
    EXPECT_EQ(music->Volume(), 0);
    // A negative duration counts as none: the next frame has the target volume.
    music->VolumeTo(80, -1s);
    stage.Frame();
    EXPECT_EQ(music->Volume(), 80);
    EXPECT_NEAR(music->Audio()->Volume(), 0.8, 1e-9);
    stage.Run(10s);
    EXPECT_TRUE(music->IsPlaying());
    // Stop() sends no command, unlike speech that is cut off by other speech.
    music->Stop();
    stage.Run(1s);
    EXPECT_TRUE(window->finished.isEmpty());
}

TEST_F(SoundTest, PartsAndPausesTakeTheirTime) {
    // Starts at 2 s; the second argument reaches far beyond the recording, which still ends at 3
    // s, so one second is left.
    MakeSound("last second", Recording(3))->Play(2, 99);
    EXPECT_FALSE(RunUntilFinished("last second", 990ms));
    EXPECT_TRUE(RunUntilFinished("last second", 50ms));

    const Ref<Sound> paused = MakeSound("paused", Recording(3));
    paused->Play();
    stage.Run(1s);
    paused->Pause();
    EXPECT_FALSE(paused->IsPlaying());
    EXPECT_FALSE(RunUntilFinished("paused", 10s));
    paused->Unpause();
    // One of three seconds was heard before the pause, and the 10 s of pause don't count. 1950 ms
    // are therefore too short and 100 ms more are enough.
    EXPECT_FALSE(RunUntilFinished("paused", 1950ms));
    EXPECT_TRUE(RunUntilFinished("paused", 100ms));

    const Ref<OpenSound> late = MakeSound("late", Recording(1));
    late->SetSilenceBefore(500ms);
    late->Play();
    stage.Run(400ms);
    // The silence before a sound belongs to its playing, although the device hasn't begun yet.
    EXPECT_TRUE(late->IsPlaying());
    EXPECT_FALSE(late->Audio()->IsPlaying());
    late->Pause();
    EXPECT_FALSE(RunUntilFinished("late", 2s));
    late->Unpause();
    // 400 of the 500 ms of silence had passed. 1050 ms suffice for the recording of 1 s, so the
    // remaining 100 ms of silence are not made up after a pause.
    EXPECT_TRUE(RunUntilFinished("late", 1050ms));
    late->Play();
    // The name is noted from the first time and would satisfy RunUntilFinished() at once. Played
    // again, the sound takes its silence anew: 450 + 1050 ms only just reach the 1.5 s, and 100 ms
    // more are enough.
    window->finished.clear();
    stage.Run(450ms);
    EXPECT_FALSE(RunUntilFinished("late", 1050ms));
    EXPECT_TRUE(RunUntilFinished("late", 100ms));

    const Ref<Sound> quiet = MakeSound("", Recording(1));
    quiet->SetFinishCommand({});
    quiet->Play();
    EXPECT_TRUE(quiet->IsPlaying());
    stage.Run(1100ms);
    EXPECT_TRUE(quiet->Finished()) << "without a command it follows the recording";
}

TEST_F(SoundTest, FinishesAlthoughTheDeviceFails) {
    const Ref<OpenSound> cut = MakeSound("cut", Recording(1));
    cut->Play();
    stage.Run(500ms);
    // The device stops halfway without the sound being told; the command must still come when the
    // other half would have ended.
    cut->Audio()->Stop();
    EXPECT_TRUE(RunUntilFinished("cut", 600ms));

    const Ref<OpenSound> away = MakeSound("away", Recording(1));
    away->Play();
    stage.Run(500ms);
    // Behind other programs the sound stands still. Half a second is left when the stage is in
    // front again, so 400 ms are too short and 300 more are enough.
    stage.Scene().SetInFront(false);
    EXPECT_FALSE(RunUntilFinished("away", 10s));
    stage.Scene().SetInFront(true);
    EXPECT_FALSE(RunUntilFinished("away", 400ms)) << "the rest is still to be heard";
    EXPECT_TRUE(RunUntilFinished("away", 300ms));

    const Ref<OpenSound> stuck = MakeSound("stuck", Recording(1));
    stuck->Play();
    const TimeSpan start = Window::Now();
    EXPECT_TRUE(stage.RunUntil([&] {
        // Set back in each round, the position never reaches the end. The sound waits longer than
        // its 1 s for the device, but gives up before 3 s.
        stuck->Audio()->SetPosition(0.5);
        return window->finished.contains("stuck");
    }));
    EXPECT_GT(Window::Now() - start, TimeSpan(1900ms)) << "a device that only stumbles gets its time";
    EXPECT_LT(Window::Now() - start, TimeSpan(3s));
}

TEST_F(SoundTest, ADestroyedSoundNeitherPlaysNorFinishes) {
    const Ref<Sound> first = MakeSound("first", Recording(0.5)), next = MakeSound("next", Recording(0.5)),
                     purged = MakeSound("purged", Recording(0.5)), ofView = MakeSound("of view", Recording(3));
    first->SetNext(next);
    first->Play();
    purged->Play();
    purged->Purge();
    purged->Play();
    EXPECT_FALSE(purged->IsPlaying());
    EXPECT_TRUE(stage.RunUntil([&] { return first->Finished(); }));
    // The chain has just gone on to this sound, so it is destroyed while it is its turn and its
    // command must not come.
    next->Purge();
    ofView->Play();
    stage.Run(1s);
    // A view takes its sounds with it.
    view->Purge();
    EXPECT_TRUE(ofView->Destroyed());
    stage.Run(5s);
    EXPECT_EQ(window->finished, QStringList("first"));
    EXPECT_FALSE(ofView->IsPlaying());
}

TEST_F(SoundTest, LivesUntilItHasFinished) {
    // Held for the whole test, so that the recording itself doesn't change the count of objects.
    const Ref<SoundResource> recording = Recording(0.5);
    stage.Run(3s); // start-up has its own things to forget
    const int before = Object::LiveCount();
    // Nobody keeps this Ref or the next one: a sound that plays has to hold itself until its end,
    // while the one never played goes at once.
    Make<Sound>(window, recording)->Play();
    MakeSound("forgotten", recording)->Play();
    MakeSound("never played", recording);
    stage.Run(250ms);
    EXPECT_GT(Object::LiveCount(), before);
    EXPECT_TRUE(RunUntilFinished("forgotten"));
    stage.Frame(3);
    EXPECT_EQ(Object::LiveCount(), before);
    EXPECT_EQ(Sound::Click(), Sound::Click());
    EXPECT_THROW(Make<Sound>(window, Ref<SoundResource>()), std::invalid_argument);
    EXPECT_THROW(Make<Sound>(Ref<View>(), recording), std::invalid_argument);
}

TEST_F(SoundTest, SpeechHoldsSpokenScanning) {
    // Scanning is spoken only with both settings, and only speech holds it, as the effect shows.
    window->ProgramPreferences()->SetScanType(ScanType::SingleSwitch);
    window->ProgramPreferences()->SetAuditoryCue(AuditoryCueType::Speech);
    const Ref<Sound> effect = MakeSound("effect", Recording(1)),
                     speech = MakeSound("speech", Recording(1, SoundType::Speech)),
                     skipped = MakeSound("skipped", Recording(1));
    effect->Play();
    EXPECT_FALSE(window->ScanManager()->IsPausedDuringPlayback());
    speech->Play();
    EXPECT_TRUE(window->ScanManager()->IsPausedDuringPlayback());
    EXPECT_TRUE(RunUntilFinished("speech"));
    EXPECT_FALSE(window->ScanManager()->IsPausedDuringPlayback());

    // While scanning is spoken such a sound isn't started at all, and its finish command doesn't
    // come either.
    skipped->SetAuditoryScanningBehavior(AuditoryScanningBehaviorType::SkipPlayback);
    skipped->Play();
    EXPECT_FALSE(skipped->IsPlaying());
    EXPECT_FALSE(RunUntilFinished("skipped", 3s));
}

}
