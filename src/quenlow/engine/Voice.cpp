/*
 * Plays clips through OpenAL, or by the scene's clock where there is no sound. A single Output
 * owns the device and lends out sources; a Channel borrows one while a Voice plays and gives it
 * back in its destructor. Opening the device again ends all sources lent before, which a Channel
 * notices by the number of the opening. The end of a clip is noticed only when Position() is
 * asked, so Play(), Pause() and IsPlaying() all go through it.
 */
#include "engine/Voice.h"

#include "engine/Assets.h"
#include "engine/Clip.h"
#include "engine/Log.h"
#include "engine/Scene.h"

#include <QCoreApplication>
#include <QFile>
#include <QTimer>

#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>
#include <cmath>
#include <vector>

namespace Quenlow::Engine {

namespace {

/// What was mixed last must reach the ear before the device rests.
constexpr std::chrono::milliseconds RestAfter{1000};

/// The machine's sound device. It lends out sources, and rests while nobody has one.
class Output {
public:
    static Output& Get() {
        static Output output;
        return output;
    }
    ~Output() { Close(); }

    bool Open();
    /// 0 when the device can't play.
    ALuint Borrow();
    void Return(ALuint source);
    void Hold(bool hold);
    /// Changes when the device was lost and opened again, which ends all sources.
    int Opening() const { return _opening; }

private:
    void Close();
    bool Connected() const;
    void Rest(bool rest);

    ALCdevice* _device = nullptr;
    ALCcontext* _context = nullptr;
    // Sources that were given back. They are lent again before new ones are generated.
    std::vector<ALuint> _idle;
    int _opening = 0;
    // `_lent` counts the sources that are out now. `_everLent` only grows, so a waiting timer can
    // tell whether anything was borrowed since.
    int _lent = 0, _everLent = 0;
    bool _resting = false, _held = false;
};

bool Output::Open() {
    Close();
    // Counts even when opening fails below: the channels of the old device are dead either way and
    // must not touch their sources any more.
    ++_opening;
    // As OpenAL is set up on Debian, a headset that is plugged in later would stay silent.
    if (!qEnvironmentVariableIsSet("ALSOFT_CONF"))
        qputenv("ALSOFT_CONF", QFile::encodeName(Assets::File("Embedded/sound", AssetKind::Data)));
    _device = alcOpenDevice(nullptr);
    _context = _device ? alcCreateContext(_device, nullptr) : nullptr;
    if (_context && alcMakeContextCurrent(_context))
        return true;
    // Leaves `_device` null, so that Connected() is false and the next Borrow() tries again.
    Close();
    return false;
}

void Output::Close() {
    // The sources go with their context. Channels that still hold one don't return it, so the
    // count starts afresh, too.
    _idle.clear();
    _lent = 0;
    _resting = false;
    // A context has to be let go before it is destroyed, and destroyed before its device is
    // closed.
    alcMakeContextCurrent(nullptr);
    if (_context)
        alcDestroyContext(std::exchange(_context, nullptr));
    if (_device)
        alcCloseDevice(std::exchange(_device, nullptr));
}

bool Output::Connected() const {
    // Without the extension an open device counts as connected.
    ALCint connected = _device != nullptr;
    if (_device && alcIsExtensionPresent(_device, "ALC_EXT_disconnect"))
        alcGetIntegerv(_device, ALC_CONNECTED, 1, &connected);
    return connected;
}

void Output::Rest(bool rest) {
    if (rest == _resting || !_device || !alcIsExtensionPresent(_device, "ALC_SOFT_pause_device"))
        return;
    const char* name = rest ? "alcDevicePauseSOFT" : "alcDeviceResumeSOFT";
    // Pausing and resuming take the same argument and return nothing, so one function type does
    // for both.
    reinterpret_cast<LPALCDEVICEPAUSESOFT>(alcGetProcAddress(_device, name))(_device);
    _resting = rest;
}

ALuint Output::Borrow() {
    if (!Connected() && !Open())
        return 0;
    ALuint source = 0;
    if (_idle.empty()) {
        // Clears an older error, so that the check below speaks of this call alone.
        alGetError();
        alGenSources(1, &source);
        if (alGetError() != AL_NO_ERROR)
            return 0;
    } else {
        source = _idle.back();
        _idle.pop_back();
    }
    ++_lent;
    ++_everLent;
    // Wakes the device up, unless it is held; then the source is heard after Hold(false).
    Rest(_held);
    return source;
}

void Output::Hold(bool hold) {
    _held = hold;
    // Ending the hold doesn't wake a device from which nobody has a source.
    Rest(hold || _lent == 0);
}

void Output::Return(ALuint source) {
    _idle.push_back(source);
    // A timer needs the application, which may be gone when the last voices end.
    if (--_lent > 0 || !QCoreApplication::instance())
        return;
    // If the count was 5 here and a source is borrowed within the second, it is 6 when the timer
    // fires, and the device stays awake.
    QTimer::singleShot(RestAfter, [everLent = _everLent] {
        if (everLent == Get()._everLent)
            Get().Rest(true);
    });
}

}

/// A borrowed source of the device that plays one clip.
class Voice::Channel {
public:
    explicit Channel(const Engine::Clip& clip) : _source(Output::Get().Borrow()), _opening(Output::Get().Opening()) {
        if (!_source)
            return;
        _rate = clip.Rate();
        alGenBuffers(1, &_buffer);
        alBufferData(_buffer, clip.Channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, clip.Samples().data(),
                     ALsizei(clip.Samples().size() * sizeof(std::int16_t)), _rate);
        alSourcei(_source, AL_BUFFER, ALint(_buffer));
    }
    ~Channel() {
        // The source went with the old context, and its number may belong to another channel by
        // now.
        if (!Alive())
            return;
        alSourceStop(_source);
        // OpenAL doesn't delete a buffer that is still attached to a source.
        alSourcei(_source, AL_BUFFER, 0);
        alDeleteBuffers(1, &_buffer);
        Output::Get().Return(_source);
    }

    bool Alive() const { return _source && _opening == Output::Get().Opening(); }
    void SetLooping(bool looping) const {
        Set([&] { alSourcei(_source, AL_LOOPING, looping); });
    }
    void SetVolume(double volume) const {
        Set([&] { alSourcef(_source, AL_GAIN, float(volume)); });
    }
    bool Play(double from) const {
        alGetError();
        // Counted in samples: 1.5 s at a rate of 44100 is sample 66150.
        alSourcei(_source, AL_SAMPLE_OFFSET, ALint(from * _rate));
        alSourcePlay(_source);
        return alGetError() == AL_NO_ERROR;
    }
    // Nothing when the source has run out, and also when its device was lost; Voice::Position()
    // takes both for the end of the clip.
    std::optional<double> Position() const {
        if (!Alive())
            return {};
        ALint sample = 0, state = AL_STOPPED;
        // In this order: the place of a source that has just stopped reads as the beginning.
        alGetSourcei(_source, AL_SAMPLE_OFFSET, &sample);
        alGetSourcei(_source, AL_SOURCE_STATE, &state);
        return state == AL_PLAYING ? std::optional(double(sample) / _rate) : std::nullopt;
    }

private:
    void Set(const auto& change) const {
        if (Alive())
            change();
    }

    // `_source` must stand before `_opening`: members are initialised in the order of their
    // declaration, and Borrow() may open the device again and so change the number.
    ALuint _source, _buffer = 0;
    int _opening, _rate = 1;
};

Voice::Voice() = default;
Voice::~Voice() = default;

bool Voice::OpenDevice() {
    return Output::Get().Open();
}

void Voice::HoldDevice(bool hold) {
    Output::Get().Hold(hold);
}

void Voice::SetClip(Engine::Clip* clip) {
    Stop();
    _clip = clip;
}

void Voice::SetLooping(bool looping) {
    _looping = looping;
    if (_channel)
        _channel->SetLooping(looping);
}

void Voice::SetVolume(double volume) {
    volume = std::clamp(volume, 0.0, 1.0);
    if (_channel && volume != _volume)
        _channel->SetVolume(volume);
    _volume = volume;
}

std::optional<double> Voice::SilentPosition() const {
    const Ref<Scene> scene = Scene::Current();
    // Started at 1 s and running for 4 s, a clip of 3 s would stand at 5 s: when looping that is 2
    // s, otherwise it has run out.
    const double at = _from + (scene ? ToSeconds(scene->SoundTime() - _startedAt) : 0), length = _clip->Length();
    if (at < length)
        return at;
    return _looping ? std::optional(std::fmod(at, length)) : std::nullopt;
}

double Voice::Position() {
    if (_state != State::Playing)
        return _from;
    if (const std::optional<double> at = _channel ? _channel->Position() : SilentPosition())
        return *at;
    _state = State::Stopped;
    _channel = nullptr;
    return _from = _clip->Length();
}

void Voice::SetPosition(double seconds) {
    _from = std::clamp(seconds, 0.0, _clip ? _clip->Length() : 0.0);
    // A playing clip starts again at the new place; a paused one just keeps it for Resume().
    if (_state == State::Playing)
        Begin();
}

void Voice::Begin() {
    const Ref<Scene> scene = Scene::Current();
    _state = State::Playing;
    _startedAt = scene ? scene->SoundTime() : TimeSpan();
    // Gives the old source back first, so that the new channel can borrow the same one.
    _channel = nullptr;
    if (!scene || !scene->Device().HasSoundDevice())
        return;
    _channel = std::make_unique<Channel>(*_clip);
    // A source that was used before still has the looping and volume of its last clip.
    _channel->SetLooping(_looping);
    _channel->SetVolume(_volume);
    // Play() doesn't check the source itself, so Alive() is asked first. When either fails, the
    // clip goes on in silence by the clock.
    if (!_channel->Alive() || !_channel->Play(_from))
        _channel = nullptr;
}

void Voice::Play() {
    if (!_clip || IsPlaying())
        return;
    // Position() leaves the whole length here when a clip has run out.
    if (_from >= _clip->Length())
        _from = 0;
    Begin();
}

void Voice::Pause() {
    if (!IsPlaying())
        return;
    // Has to be asked while the state is still Playing; afterwards it would just return the old
    // `_from`.
    _from = Position();
    _state = State::Paused;
    _channel = nullptr;
}

void Voice::Resume() {
    if (_state == State::Paused)
        Begin();
}

void Voice::Stop() {
    _state = State::Stopped;
    _channel = nullptr;
    _from = 0;
}

bool Voice::IsPlaying() {
    // Called for its effect: it sets the state to Stopped when the clip has run out.
    Position();
    return _state == State::Playing;
}

}
