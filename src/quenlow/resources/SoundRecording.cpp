/*
 * Records from a microphone into a clip that the inherited voice can play at once.
 * StartRecording() borrows the timer of Sound to end after the longest time allowed. Stop(),
 * FinishPlayback() and Purge() all go through StopRecording() first, which fixes _length, the
 * count of samples that playing, testing and saving rely on.
 */
#include "resources/SoundRecording.h"

#include "engine/Clip.h"
#include "engine/Microphone.h"
#include "engine/Voice.h"
#include "files/Error.h"
#include "files/FilePath.h"
#include "resources/WavFile.h"

#include <algorithm>
#include <cmath>
#include <span>

namespace Quenlow {

using Engine::Microphone;

namespace {

/// Softer than this, on average, is only noise.
constexpr int Silence = 150;

int RateFor(const QString& device) {
    const Microphone::RateRange rates = Microphone::Current()->Rates(device);
    if (rates.lowest == 0 && rates.highest == 0)
        return SoundRecording::Khz44;
    // Takes the rate nearest to 44100 that the device offers: 16000 for 8000 to 16000, 48000 for
    // 48000 to 96000.
    return std::max(rates.lowest, std::min(rates.highest, SoundRecording::Khz44));
}

}

void SoundRecording::Init(View* view, int maxSeconds, const QString& device) {
    Sound::Init(view, 100);
    _device = device;
    if (!HasValidSoundInput())
        return;
    _frequency = RateFor(device);
    _recordingMaxSize = maxSeconds;
}

QStringList SoundRecording::Devices() {
    return Microphone::Current()->Devices();
}

bool SoundRecording::HasValidSoundInput() {
    if (!Microphone::Current()->Allowed())
        Microphone::Current()->AskToListen();
    return !Devices().isEmpty();
}

void SoundRecording::StartRecording() {
    // While this is 0, RecordingSize() asks the microphone how far it has come.
    _length = 0;
    if (!Audio())
        return;
    Audio()->SetClip(Microphone::Current()->Start(_device, _recordingMaxSize, _frequency));
    _needsCleanup = true;
    // With -1 there is no position to wait for, so the time alone ends the recording.
    StartTimer(std::chrono::seconds(_recordingMaxSize), -1);
}

bool SoundRecording::IsRecording() const {
    return Microphone::Current()->IsRecording(_device);
}

void SoundRecording::StopRecording() {
    // The flag lets a second call do nothing, so the length once noted stays.
    if (!std::exchange(_needsCleanup, false) || !Audio() || !Audio()->Clip())
        return;
    const bool runs = IsRecording();
    // Read before End(). A microphone that has stopped by itself counts as having filled the whole
    // clip.
    _length = runs ? Microphone::Current()->Position(_device) : int(Audio()->Clip()->Samples().size());
    if (runs)
        Microphone::Current()->End(_device);
}

void SoundRecording::Stop() {
    StopRecording();
    Sound::Stop();
}

void SoundRecording::FinishPlayback() {
    StopRecording();
    Sound::FinishPlayback();
}

void SoundRecording::Purge() {
    StopRecording();
    Sound::Purge();
}

void SoundRecording::Play() {
    // Plays just the recorded part of the clip. The size is taken before the other Play() stops a
    // recording that still runs.
    if (ReadyPlayback(true))
        Play(0, RecordingSize());
}

double SoundRecording::RecordingSize() const {
    if (!Audio() || !Audio()->Clip())
        return 0;
    const Engine::Clip& clip = *Audio()->Clip();
    const int count = _length > 0     ? _length
                      : IsRecording() ? Microphone::Current()->Position(_device)
                                      : int(clip.Samples().size());
    // Samples of all channels are counted: 88200 at a rate of 44100 with 2 channels make 1 s.
    return double(count) / clip.Rate() / clip.Channels();
}

bool SoundRecording::DidRecordingWork() {
    if (!Audio() || !Audio()->Clip())
        return false;
    StopRecording();
    if (_length <= 0)
        return false;
    double squares = 0;
    for (const double sample : std::span(Audio()->Clip()->Samples()).first(size_t(_length)))
        squares += sample * sample;
    // This is the root of the mean square, cut to a whole number: samples of 300 and -300 give 300
    // and pass, while 150.9 becomes 150 and doesn't.
    return int(std::sqrt(squares / _length)) > Silence;
}

void SoundRecording::Save(const QString& filename) {
    // Has to come first, so that _length is final when the samples are cut to it.
    StopRecording();
    if (!Audio() || !Audio()->Clip()) {
        Error::WriteLine("SoundRecording.Save no audio");
        return;
    }
    const Engine::Clip& clip = *Audio()->Clip();
    const QString name = filename.endsWith(".wav", Qt::CaseInsensitive) ? filename : filename + ".wav";
    // "lists/word" becomes folder "lists" and file "word.wav". Without a slash this is -1, which
    // gives an empty folder and the whole name.
    const qsizetype slash = name.lastIndexOf('/');
    FilePath::Write(FilePath::GetPath(name.left(std::max<qsizetype>(slash, 0)), name.mid(slash + 1), true),
                    WavFile::Encode(std::span(clip.Samples()).first(size_t(_length)), clip.Channels(), clip.Rate()));
}

}
