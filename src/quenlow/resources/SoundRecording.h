#pragma once

#include "resources/Sound.h"

namespace Quenlow {

/// Records a student's voice and plays it back.
class SoundRecording : public Sound {
public:
    static constexpr int Khz44 = 44100;
    static constexpr int DefaultMaxSeconds = 5;

    /// `device` is one of `Devices()`, or empty for the usual microphone.
    void Init(View* view, int maxSeconds, const QString& device);

    static QStringList Devices();
    /// Whether there is a microphone. Asks the user for leave to listen when that is still missing.
    static bool HasValidSoundInput();

    /// Replaces what was recorded before. Ends by itself after `RecordingMaxSize()`, as a sound finishes.
    void StartRecording();
    bool IsRecording() const;
    /// Ends recording, or playing.
    void Stop() override;
    /// Whether there is more to hear than silence.
    bool DidRecordingWork();
    /// In seconds.
    double RecordingSize() const;
    /// In seconds; 0 when there was no microphone.
    int RecordingMaxSize() const { return _recordingMaxSize; }
    /// Writes a WAV file into the program's data folder. Throws `std::runtime_error` when that fails.
    void Save(const QString& filename);

    using Sound::Play;
    void Play() override;
    bool Finished() const override { return !IsRecording() && !IsPlaying(); }
    TimeSpan Duration() const override { return FromSeconds(RecordingSize()); }
    void Purge() override;

protected:
    void FinishPlayback() override;

private:
    /// Ends a recording and notes how long it has become.
    void StopRecording();

    /// Samples per second; 0 when there was no microphone.
    int _frequency = 0;
    QString _device;
    int _recordingMaxSize = 0;
    bool _needsCleanup = false;
    /// How many samples were recorded.
    int _length = 0;
};

}
