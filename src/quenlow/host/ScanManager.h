#pragma once

#include "core/TimeSpan.h"
#include "host/CommandInfo.h"
#include "host/IPeriodical.h"
#include "host/ScanOrder.h"
#include "host/ScanType.h"

namespace Quenlow {

class Preferences;
class Video;
class Window;
enum class AuditoryCueType;
enum class ScanDevice;

/// Why the time until the next automatic step begins anew.
enum class ScanningDelay { Reset, Normal, AfterScanSelect, AfterGroupSelect, AfterNewView, AfterScanIsBusy, SoundScan };

/// Lets students work with one or two switches: a highlight goes from item to item of the top view, by itself or with
/// the second switch, and the switch selects what is highlighted. Each window has one.
class ScanManager : public Object, public IPeriodical {
public:
    /// Queued on the window for each item that becomes highlighted or is selected; it carries the item.
    static const CommandInfo& ScanCommand() {
        static const CommandInfo command = CommandInfo::Create();
        return command;
    }
    static const CommandInfo& ScanSelectCommand() {
        static const CommandInfo command = CommandInfo::Create();
        return command;
    }

    void Init(Quenlow::Window& window);
    /// Takes over a user's settings and starts again; without any, scanning is off.
    void ReloadSettings(Preferences* preferences);

    Ref<Quenlow::Window> Window() const { return _window.Lock(); }
    /// The view that scanning belongs to: the top one.
    Ref<View> Owner() const;
    Ref<View> CurrentView() const { return _currentView.Live(); }
    Quenlow::ScanType ScanType() const { return _scanType; }
    void SetScanType(Quenlow::ScanType type);
    Quenlow::ScanDevice ScanningDevice() const { return _device; }

    /// In seconds: how long presses are ignored after a selection, so that a trembling hand selects once.
    double Debounce = 0;
    /// In seconds: the time between automatic steps.
    double AutoScanDelay = 0;
    AuditoryCueType AuditoryCues{};
    /// Steps automatically every `ManualScanDelay` seconds, whatever the number of switches.
    bool ManuallyInitiatedScan = false;
    double ManualScanDelay = 2;
    bool RemoveHighlightsOnPause = false;
    /// Starts with the first item again after each selection.
    bool ResetOnSelect = false;
    /// How often the members of an entered group are gone through before it is left.
    int ScanCycles = 3;
    /// Stays as it is until the next log-in, whoever becomes the window's user before that.
    bool KeepsSettings = false;

    /// The highlighted item.
    Ref<IScannable> CurrentScannable() const { return _current.Live(); }
    void SetCurrentScannable(IScannable* item) { _current = item; }
    virtual void ScanNext();
    /// False when there is nothing to select; then only a film that plays hears of the press.
    virtual bool ScanSelect();
    void ResetScanning();
    void ResetScanningTimer(ScanningDelay reason);
    void ResetScanningTimer(TimeSpan span);
    bool WaitingForDebounce() const;
    void ClearHighlights();
    void SetHighlight(IScannable* item, bool on);
    /// Goes on from this item, if scanning is on and comes by it where the student is now.
    void ScanHighlightIfScanningEnabled(IScannable* item);

    void StopScanAudio();
    /// Names an item as soon as the program has finished speaking; who is named next before that takes its turn.
    void Name(IScannable* item);
    /// Comes last in each frame: by then a text that speaks word by word has begun the next one.
    void SayNameInTurn();
    /// The next cue is heard even when it is the same as the last.
    void ResetLastScanAudible() { _lastScanAudio = nullptr; }

    /// A hand is at work, and a hand is no switch: there is no highlight, and the switch's keys are everybody's, as
    /// long as the object that has noticed the hand is in use. Null when the hand has gone.
    void YieldTo(Object* hand);
    bool Yields() const { return bool(_hand.Live()); }

    /// Paused by the program, by a hand, or by speech that students should hear before a name.
    bool Paused() const;
    void SetPaused(bool paused);
    bool AutoScanning() const;
    /// One choice after another is named without anybody pressing anything.
    bool SpeaksByItself() const;
    /// Something is playing that students should hear first: names wait, and so do steps that come by themselves.
    bool IsPausedDuringPlayback() const;
    /// Something is playing that spoken cues must not drown.
    bool IsQuietDuringPlayback() const;
    void AddPauseDuringPlayback(Sound& sound);
    bool RemovePauseDuringPlayback(Sound* sound);
    void AddQuietDuringPlayback(Sound& sound);
    void AddQuietDuringPlayback(Video& video);
    bool RemoveQuietDuringPlayback(Sound* sound);
    bool RemoveQuietDuringPlayback(Video* video);

    /// Somebody is at work: the switch, a hand or a key was pressed.
    void NotePress();

    void PeriodicAction() override;
    void Dispose();
    void Purge() { Dispose(); }
    QString ToString() const;

private:
    bool StepsByItself() const;
    void PlayScanAudio();
    void SpeakItem(const IScannable& item, int volume);
    void RemindWhoWaits();
    void QueueCommand(const CommandInfo& command, const Ref<IScannable>& item);

    Weak<Quenlow::Window> _window;
    Weak<View> _currentView;
    Quenlow::ScanType _scanType = ScanType::Disabled;
    Quenlow::ScanDevice _device{};
    ScanOrder _order;
    Weak<IScannable> _current, _lastSelect, _lastScanAudio;
    /// What is to be named when the program has finished speaking, and what was named last.
    Weak<IScannable> _toBeNamed, _named;
    TimeSpan _scanTimer{}, _debounceTimer{};
    /// When something was last named.
    TimeSpan _cued{};
    /// Until when no step comes by itself, whatever has changed on the screen.
    TimeSpan _restUntil{};
    /// Where and since when nobody has been at work, and how often the student was reminded since.
    Weak<View> _waitsIn;
    TimeSpan _waitsSince{};
    int _reminders = 0;
    Ref<Sound> _scanningSound;
    bool _ownsScanningSound = false;
    bool _paused = false;
    Weak<Object> _hand;
    bool _disposed = false;
    std::vector<Weak<Sound>> _pauseDuring, _quietDuring;
    std::vector<Weak<Video>> _quietDuringVideo;
};

}
