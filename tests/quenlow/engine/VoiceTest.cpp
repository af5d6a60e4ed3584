/*
 * Plays silent clips on the stage's clock and checks where the voice stands, then loads and
 * decodes sounds to check their loudness and what happens to bad ones. A voice moves on only as
 * the stage runs frames, so positions can be compared almost exactly.
 */
#include "Stage.h"

#include "engine/Clip.h"
#include "engine/Log.h"
#include "engine/Voice.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>
#include <sndfile.h>

namespace Quenlow::Engine {

namespace {

Ref<Clip> Silence(double seconds, int channels = 1) {
    // The length is cut to whole frames before it is multiplied by the channels, so each channel
    // gets the same number of samples.
    return Make<Clip>(std::vector<std::int16_t>(size_t(seconds * 8000) * channels), channels, 8000);
}

class VoiceTest : public testing::Test {
protected:
    Stage stage;
    Ref<Voice> voice = Make<Voice>();
};

}

TEST_F(VoiceTest, TakesItsTimeWithoutADevice) {
    voice->Play();
    EXPECT_FALSE(voice->IsPlaying()) << "there is nothing to play";

    // Two channels hold twice the samples but last no longer: 9600 frames at 8000 a second are 1.2
    // seconds.
    voice->SetClip(Silence(1.2, 2));
    voice->Play();
    stage.Run(1184ms);
    EXPECT_TRUE(voice->IsPlaying());
    EXPECT_DOUBLE_EQ(voice->Position(), 1.184);
    // This frame reaches the end. The voice stops by itself, and its position stays at the length
    // of the clip.
    stage.Frame();
    EXPECT_FALSE(voice->IsPlaying());
    EXPECT_DOUBLE_EQ(voice->Position(), 1.2);

    voice->Play();
    stage.Run(160ms);
    EXPECT_DOUBLE_EQ(voice->Position(), 0.16) << "after the end it begins anew";
    voice->Stop();
    EXPECT_EQ(voice->Position(), 0);
    voice->Resume();
    EXPECT_FALSE(voice->IsPlaying()) << "only a paused voice goes on";
}

TEST_F(VoiceTest, PausesJumpsAndRepeats) {
    voice->SetClip(Silence(2));
    // A position set before playing is where the voice begins.
    voice->SetPosition(1);
    voice->Play();
    stage.Run(160ms);
    voice->Pause();
    stage.Run(10s);
    EXPECT_FALSE(voice->IsPlaying());
    EXPECT_DOUBLE_EQ(voice->Position(), 1.16);
    voice->Resume();
    stage.Run(160ms);
    EXPECT_DOUBLE_EQ(voice->Position(), 1.32);

    voice->SetLooping(true);
    // Set while the voice is playing. 1.9 + 0.16 = 2.06 passes the end at 2, and the 0.06 left
    // over is kept.
    voice->SetPosition(1.9);
    stage.Run(160ms);
    EXPECT_TRUE(voice->IsPlaying());
    EXPECT_NEAR(voice->Position(), 0.06, 1e-9);
}

TEST_F(VoiceTest, RestsWhileTheProgramIsInTheBackground) {
    voice->SetClip(Silence(2));
    voice->Play();
    stage.Run(160ms);
    stage.Scene().SetInFront(false);
    stage.Run(30s);
    // In the background the voice still counts as playing, only its position stands still.
    EXPECT_TRUE(voice->IsPlaying());
    const double rested = voice->Position();
    // The tablet wakes the program after a long sleep without any frame.
    stage.Device().now += 1h;
    stage.Scene().SetInFront(true);
    stage.Run(160ms);
    EXPECT_NEAR(rested, 0.16, 0.02);
    EXPECT_NEAR(voice->Position(), rested + 0.16, 0.02);
}

TEST(ClipTest, IsAsLoudAsItWasRecorded) {
    const QTemporaryDir folder;
    std::vector<float> tone(8000);
    for (size_t i = 0; i < tone.size(); ++i)
        tone[i] = 0.25f * std::sin(0.3f * float(i));
    for (const int format : {SF_FORMAT_OGG | SF_FORMAT_VORBIS, SF_FORMAT_FLAC | SF_FORMAT_PCM_16,
                             SF_FORMAT_WAV | SF_FORMAT_PCM_16, SF_FORMAT_WAV | SF_FORMAT_FLOAT}) {
        // The name has no extension and is used for all formats, so the loader has to go by the
        // content.
        const QString path = folder.filePath("tone");
        SF_INFO info{0, 8000, 1, format, 0, 0};
        SNDFILE* file = sf_open(qPrintable(path), SFM_WRITE, &info);
        sf_write_float(file, tone.data(), sf_count_t(tone.size()));
        sf_close(file);
        const Ref<Clip> clip = Clip::Load(path);
        ASSERT_TRUE(clip) << std::hex << format;
        // A quarter of full scale is 0.25 * 32768 = 8192 in 16 bits, whichever format the file
        // had. The margin allows for lossy coding.
        EXPECT_NEAR(std::ranges::max(clip->Samples()), 8192, 400) << std::hex << format;
    }
}

TEST(ClipTest, WhatIsNoSoundIsLoggedAndGivesNone) {
    QStringList log;
    Log::SetHook([&](LogKind, const QString& text) { log.push_back(text); });
    EXPECT_FALSE(Clip::Load("/no/such/sound.wav"));
    EXPECT_FALSE(Clip::Decode("This is no sound.", "letter"));
    EXPECT_FALSE(Clip::Decode({}, "nothing"));
    Log::SetHook({});
    // One entry for each failure. The test has to stop here if there are fewer, as the entries are
    // read by index below.
    ASSERT_EQ(log.size(), 3);
    EXPECT_TRUE(log[0].contains("/no/such/sound.wav"));
    EXPECT_TRUE(log[1].contains("letter"));
}

}
