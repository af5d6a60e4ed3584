/*
 * Records through OpenAL into a clip, and keeps the microphone that the program currently uses.
 * Start creates the clip at its full length and begins to capture; the sound moves into it when
 * IsRecording, Position or End is called, so a caller has to keep asking for the clip to fill.
 */
#include "engine/Microphone.h"

#include "engine/Clip.h"
#include "engine/Log.h"

#include <AL/al.h>
#include <AL/alc.h>

#include <algorithm>

namespace Quenlow::Engine {

namespace {

/// The microphones that the sound library knows.
class DeviceMicrophone : public Microphone {
public:
    QStringList Devices() override;
    Ref<Clip> Start(const QString& device, int seconds, int rate) override;
    bool IsRecording(const QString& device) override;
    int Position(const QString& device) override;
    void End(const QString& device) override;

protected:
    ~DeviceMicrophone() override { Close(); }

private:
    /// Moves what was heard since the last time into the clip.
    void Collect();
    void Close();

    ALCdevice* _open = nullptr;
    QString _name;
    Ref<Clip> _clip;
    int _position = 0;
};

QStringList DeviceMicrophone::Devices() {
    QStringList names;
    // One name after the other, each with its closing zero; an empty one ends the list.
    for (const char* name = alcGetString(nullptr, ALC_CAPTURE_DEVICE_SPECIFIER); name && *name;
         name += qstrlen(name) + 1)
        names.push_back(QString::fromUtf8(name));
    return names;
}

Ref<Clip> DeviceMicrophone::Start(const QString& device, int seconds, int rate) {
    Close();
    const QByteArray name = device.toUtf8();
    // Ten seconds at 16000 make 160000 samples. Zero or negative values give no length, so no
    // device is opened and the call ends in the error below. The device's buffer is asked to hold
    // the whole clip, so rare calls to Collect needn't lose sound.
    const int length = std::max(0, seconds) * std::max(0, rate);
    if (length > 0)
        _open =
            alcCaptureOpenDevice(name.isEmpty() ? nullptr : name.constData(), ALCuint(rate), AL_FORMAT_MONO16, length);
    if (!_open) {
        Log::Write(LogKind::Error, QStringLiteral("Microphone.Start can't record from \"%1\"").arg(device));
        return nullptr;
    }
    _name = device;
    _position = 0;
    _clip = Make<Clip>(std::vector<std::int16_t>(size_t(length)), 1, rate);
    alcCaptureStart(_open);
    return _clip;
}

// Needs an open device, as its caller checks. With 500 samples waiting and room for 200, it takes
// 200 and closes the device.
void DeviceMicrophone::Collect() {
    ALCint waiting = 0;
    alcGetIntegerv(_open, ALC_CAPTURE_SAMPLES, 1, &waiting);
    const int left = int(_clip->Samples().size()) - _position;
    std::vector<std::int16_t> heard(size_t(std::min(waiting, left)));
    alcCaptureSamples(_open, heard.data(), ALCsizei(heard.size()));
    _clip->Write(size_t(_position), heard);
    _position += int(heard.size());
    if (_position == int(_clip->Samples().size()))
        Close();
}

// Drops this object's reference to the clip but leaves `_position`, so Position still tells the
// full length after the clip has filled up.
void DeviceMicrophone::Close() {
    _clip = nullptr;
    if (_open)
        alcCaptureCloseDevice(std::exchange(_open, nullptr));
}

bool DeviceMicrophone::IsRecording(const QString& device) {
    if (_open && device == _name)
        Collect();
    return _open && device == _name;
}

int DeviceMicrophone::Position(const QString& device) {
    // Called for its side effect: it collects what is waiting, so the position is current.
    IsRecording(device);
    return device == _name ? _position : 0;
}

void DeviceMicrophone::End(const QString& device) {
    // The check also fetches the last samples before the device closes.
    if (IsRecording(device))
        Close();
}

Ref<Microphone>& Chosen() {
    static Ref<Microphone> microphone;
    return microphone;
}

}

Ref<Microphone> Microphone::Current() {
    if (!Chosen())
        Chosen() = Make<DeviceMicrophone>();
    return Chosen();
}

void Microphone::SetCurrent(Microphone* microphone) {
    // Null brings the device's own microphones back at the next call of Current.
    Chosen() = microphone;
}

}
