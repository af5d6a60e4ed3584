/*
 * Tests recording without a real microphone. ToneMicrophone makes the whole tone when it is
 * started and then only reports how much of it has been heard by the clock of the stage, so
 * lengths and endings are exact. The fixture puts it in place of the current microphone; the tests
 * run the stage to let time pass and look at the saved file, the finish commands, the test for
 * silence and the chosen rate.
 */
#include "resources/SoundWindow.h"

#include "engine/Clip.h"
#include "engine/Microphone.h"
#include "resources/SoundRecording.h"

#include <QtEndian>

#include <sndfile.h>

#include <cmath>

namespace Quenlow {

namespace {

/// Hears an even tone, in the time of the test's clock.
class ToneMicrophone : public Engine::Microphone {
public:
    QStringList Devices() override { return devices; }
    RateRange Rates(const QString&) override { return rates; }
    Ref<Engine::Clip> Start(const QString&, int seconds, int rate) override {
        // The buffer holds the longest recording asked for; what counts as recorded is decided by
        // Position.
        std::vector<std::int16_t> tone(size_t(seconds) * rate);
        for (size_t i = 0; i < tone.size(); ++i)
            tone[i] = std::int16_t(std::lround(loudness * std::sin(double(i) * 440 * 2 * M_PI / rate)));
        length = int(tone.size());
        usedRate = rate;
        startedAt = Engine::Scene::Current()->Now();
        runs = true;
        return Make<Engine::Clip>(std::move(tone), 1, rate);
    }
    bool IsRecording(const QString& device) override { return runs && Position(device) < length; }
    int Position(const QString&) override {
        // Rounded to whole samples and never beyond the buffer: 1.008 s at 44100 a second are
        // 44452.8, so 44453.
        return std::min(length, int(ToSeconds(Engine::Scene::Current()->Now() - startedAt) * usedRate + 0.5));
    }
    void End(const QString&) override { runs = false; }

    QStringList devices{"Headset"};
    RateRange rates;
    double loudness = 10'000;
    int length = 0, usedRate = 0;
    TimeSpan startedAt{};
    bool runs = false;
};

class RecordingTest : public SoundStage {
protected:
    // The stage is set up first, then the microphone is exchanged; TearDown takes it out again so
    // that no later test records with it.
    void SetUp() override {
        SoundStage::SetUp();
        Engine::Microphone::SetCurrent(microphone);
    }
    void TearDown() override { Engine::Microphone::SetCurrent(nullptr); }

    Ref<ToneMicrophone> microphone = Make<ToneMicrophone>();
};

}

TEST_F(RecordingTest, IsAWavFileForOtherPrograms) {
    const Ref<SoundRecording> recording = Make<SoundRecording>(view, 5, "Headset");
    recording->StartRecording();
    EXPECT_FALSE(recording->Finished());
    // This is 63 steps of 16 ms, so the recording ends exactly on a frame.
    stage.Run(1008ms);
    recording->Stop();
    // A second Stop must change nothing.
    recording->Stop();
    EXPECT_TRUE(recording->Finished());
    EXPECT_TRUE(recording->DidRecordingWork());
    EXPECT_NEAR(recording->RecordingSize(), 1.008, 1e-4);
    // A name without an ending gets ".wav"; one that has it, even in capitals, stays as it is.
    recording->Save("VoiceData/abc");
    recording->Save("LOUD.WAV");
    EXPECT_TRUE(FilePath::FileExists(FilePath::GetPath("", "LOUD.WAV")));

    const QString path = FilePath::GetPath("VoiceData", "abc.wav");
    const QByteArray file = FilePath::Read(path);
    // Each sample takes two bytes, so 44453 samples make 88906. The header adds 44; the size at
    // offset 4 leaves out the first 8 bytes of the file, hence 36 plus the data, and the one at
    // offset 40 covers the data alone.
    const int dataSize = int(std::lround(recording->RecordingSize() * 44100)) * 2;
    ASSERT_EQ(file.size(), 44 + dataSize);
    EXPECT_EQ(qFromLittleEndian<quint32>(file.constData() + 4), quint32(36 + dataSize));
    EXPECT_EQ(qFromLittleEndian<quint32>(file.constData() + 40), quint32(dataSize));

    // Read back with libsndfile, so the header is judged by a reader other than the program's own.
    // The highest sample equals the loudness of the tone, so nothing was scaled on the way.
    SF_INFO info{};
    SNDFILE* reader = sf_open(qPrintable(path), SFM_READ, &info);
    ASSERT_TRUE(reader) << sf_strerror(nullptr);
    std::vector<std::int16_t> samples(size_t(info.frames));
    sf_readf_short(reader, samples.data(), info.frames);
    sf_close(reader);
    EXPECT_EQ(info.format, SF_FORMAT_WAV | SF_FORMAT_PCM_16);
    EXPECT_EQ(info.channels, 1);
    EXPECT_EQ(info.samplerate, 44100);
    EXPECT_EQ(*std::max_element(samples.begin(), samples.end()), 10'000);
}

TEST_F(RecordingTest, EndsByItselfAndPlays) {
    const Ref<SoundRecording> recording = Make<SoundRecording>(view, 2, "Headset");
    recording->SetFinishCommand(CommandInfo::Create().SubCommand("recorded"));
    recording->StartRecording();
    // The recording lasts 2 s: nothing is reported at 1.99 s, and the command comes within the
    // next 50 ms.
    EXPECT_FALSE(RunUntilFinished("recorded", 1990ms));
    EXPECT_TRUE(RunUntilFinished("recorded", 50ms));
    EXPECT_EQ(recording->Duration(), TimeSpan(2s));

    // Replaces the first command, so the end of playing can be told from the end of recording.
    recording->SetFinishCommand(CommandInfo::Create().SubCommand("played"));
    recording->Play();
    EXPECT_FALSE(RunUntilFinished("played", 1990ms));
    EXPECT_TRUE(RunUntilFinished("played", 50ms));
}

TEST_F(RecordingTest, TellsSilenceFromSpeech) {
    const Ref<SoundRecording> recording = Make<SoundRecording>(view, 1, "Headset");
    EXPECT_FALSE(recording->DidRecordingWork());
    // The average of a sine is its height divided by the root of 2.
    for (const auto& [average, worked] : {std::pair(131, false), std::pair(163, true)}) {
        // The tone is about 185 high in the first round and 231 in the second, so the limit lies
        // between the averages 131 and 163.
        microphone->loudness = average * std::sqrt(2);
        recording->StartRecording();
        // Half of the recording is enough for an answer; it needn't have ended.
        stage.Run(500ms);
        EXPECT_EQ(recording->DidRecordingWork(), worked) << average;
    }
}

TEST_F(RecordingTest, TakesTheBestRateOfTheMicrophone) {
    // 44100 is preferred and drawn into the range of the device: a highest rate of 22050 gives
    // 22050, a lowest of 48000 gives 48000. A range of 0 to 0 sets no limit.
    const struct {
        Engine::Microphone::RateRange range;
        int rate;
    } cases[] = {{{0, 0}, 44100}, {{8000, 22050}, 22050}, {{48000, 96000}, 48000}, {{8000, 48000}, 44100}};
    for (const auto& [range, rate] : cases) {
        microphone->rates = range;
        Make<SoundRecording>(view, 1, "Headset")->StartRecording();
        EXPECT_EQ(microphone->usedRate, rate);
    }
    microphone->devices.clear();
    // Without any device there is nothing to record, and saving only writes to the log.
    const Ref<SoundRecording> none = Make<SoundRecording>(view, 1, "Headset");
    EXPECT_EQ(none->RecordingMaxSize(), 0);
    none->Save("nothing");
    EXPECT_TRUE(stage.ErrorLog().contains("SoundRecording.Save no audio"));
}

}
