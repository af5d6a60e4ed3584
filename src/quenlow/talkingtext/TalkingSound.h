#pragma once

#include "core/Ref.h"
#include "core/TimeSpan.h"
#include "host/CommandInfo.h"
#include "host/IPeriodical.h"
#include "talkingtext/TimeCode.h"

#include <optional>

namespace Quenlow {

class Sound;
class SoundResource;
class TalkingText;
class View;

/// One recording that several talking texts speak from, one at a time: whoever starts ends the one before.
class TalkingSound : public Object, public IPeriodical {
public:
    void Init(View& view, SoundResource* resource);
    /// Nothing can be heard any more, also by texts that keep the recording.
    virtual void Dispose();

    /// What plays the recording; null while there is nothing to play or no window to play it in.
    Ref<Sound> BaseSound();

    /// Plays from one second to another; false when there is nothing to play.
    virtual bool Play(TalkingText* caller, double start, double end);
    bool Play(TalkingText* caller, TimeCode time) { return Play(caller, time.AudioStart, time.AudioEnd); }
    bool PlaysFor(const TalkingText& text) const { return _nowPlaying.Get() == &text; }
    /// Ends the speech of the text that plays, and a pause. Without them only `force` stops the sound.
    virtual void Stop(bool force);
    virtual void Pause();
    virtual void Unpause();
    virtual bool IsPaused() const;
    virtual bool IsPlaying() const;
    virtual TimeSpan Position() const;
    virtual int Volume() const { return _volume; }
    virtual void SetVolume(int volume);

    /// Queues the command on the view in so many seconds, once.
    void StartTimer(double delay, const CommandInfo& command);
    void StopTimer();
    void PeriodicAction() override;

protected:
    ~TalkingSound() override;

private:
    Weak<View> _view;
    Ref<Sound> _sound;
    Ref<SoundResource> _resource;
    Weak<TalkingText> _nowPlaying;
    /// Also when that text has gone meanwhile.
    bool _playsForText = false;
    int _volume = 100;
    std::optional<TimeSpan> _timer;
    CommandInfo _timerCommand;
};

}
