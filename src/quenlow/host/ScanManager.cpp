/*
 * Moves a highlight over the items of the top view, chooses what is highlighted and names items
 * aloud. PeriodicAction calls ScanNext once _scanTimer has run out; ScanNext asks _order for the
 * next item, and ScanSelect leaves its choice in _lastSelect for the step that follows. Spoken
 * names take a detour: PlayScanAudio puts the item into _toBeNamed, and SayNameInTurn starts its
 * sound when nothing in _pauseDuring is playing. Stepping and selecting both compare the top view
 * with _currentView first and start anew if it has changed.
 */
#include "host/ScanManager.h"

#include "framework/Video.h"
#include "framework/View.h"
#include "host/EventManager.h"
#include "host/Window.h"
#include "resources/Sound.h"
#include "users/Preferences.h"

#include <algorithm>

namespace Quenlow {

namespace {

/// Before the first item of a view, and after a group was entered.
constexpr TimeSpan ShortDelay = std::chrono::milliseconds(250);
/// After an item was selected, before the next step: hands that press twice would choose what has just come up, and
/// that may be the way out.
constexpr TimeSpan SecondPress = std::chrono::seconds(1);
/// Until the only thing to choose is named again.
constexpr TimeSpan RepeatAfter = std::chrono::seconds(10);
/// With two switches nothing moves and nobody speaks before the student does something. After so long a wait the page
/// says its request again, then after twice the time, and twice that.
constexpr TimeSpan Patience = std::chrono::seconds(20);
constexpr int MostReminders = 3;
/// Of a spoken cue while something else can be heard, in percent.
constexpr int QuietVolume = 40;

template <class T>
bool Remove(std::vector<Weak<T>>& list, const T* item) {
    // Looked up before erasing, because the erasure also takes out dead entries and so its count
    // would say nothing about this item. A null item gives false, yet the dead entries still go.
    const bool listed = item && std::any_of(list.begin(), list.end(), [&](const auto& entry) { return entry == item; });
    std::erase_if(list, [&](const auto& entry) { return entry == item || !entry.Live(); });
    return listed;
}

template <class T>
void Append(std::vector<Weak<T>>& list, T& item) {
    // Taking the item out first keeps it from standing in the list twice, so one later Remove is
    // enough.
    Remove(list, &item);
    list.push_back(&item);
}

// The cue itself is left out: if it is on the list too, it must not hold scanning back or make
// itself quiet.
bool IsOtherPlaying(const std::vector<Weak<Sound>>& sounds, const Sound* cue) {
    return std::any_of(sounds.begin(), sounds.end(), [cue](const Weak<Sound>& entry) {
        const Ref<Sound> sound = entry.Live();
        return sound && sound != cue && sound->IsPlayingAny();
    });
}

}

void ScanManager::Init(Quenlow::Window& window) {
    _window = &window;
    if (const Ref<EventManager> events = window.EventManager())
        events->AddLink(this);
}

void ScanManager::Dispose() {
    // Purge leads here as well, so a second call has to do nothing.
    if (std::exchange(_disposed, true))
        return;
    if (const Ref<Quenlow::Window> window = Window(); window && window->EventManager())
        window->EventManager()->RemoveLink(this);
}

QString ScanManager::ToString() const {
    const auto name = [](const Ref<View>& view) { return view ? view->Name() : QString(); };
    return "Scan Manager:" + name(Owner()) + ";" + name(CurrentView()) + ";";
}

// Asked of the window each time, so it can differ from CurrentView as soon as another view comes
// to the top.
Ref<View> ScanManager::Owner() const {
    const Ref<Quenlow::Window> window = Window();
    return window ? window->TopView() : nullptr;
}

void ScanManager::ReloadSettings(Preferences* preferences) {
    // Stays disabled without preferences; the delays and the kind of cue then keep their earlier
    // values.
    _scanType = ScanType::Disabled;
    if (preferences) {
        Debounce = preferences->Debounce();
        AutoScanDelay = preferences->AutoScanDelay();
        AuditoryCues = preferences->AuditoryCue();
        _scanType = preferences->ScanType();
        _device = preferences->ScanningDevice();
    }
    // Has to follow the new settings, since the timer is computed from them.
    ResetScanning();
    // Frames are drawn anew in the colour that the user has chosen.
    if (const Ref<View> view = Owner())
        view->Scanning()->Purge();
}

void ScanManager::SetScanType(Quenlow::ScanType type) {
    _scanType = type;
    ResetScanning();
}

// A manually initiated scan steps by itself even if the scan type is Disabled.
bool ScanManager::StepsByItself() const {
    return ManuallyInitiatedScan || _scanType == ScanType::SingleSwitch;
}

void ScanManager::ResetScanningTimer(ScanningDelay reason) {
    if (!StepsByItself())
        return;
    const TimeSpan debounce = FromSeconds(Debounce);
    const TimeSpan step = FromSeconds(ManuallyInitiatedScan ? ManualScanDelay : AutoScanDelay);
    // Only a selection makes the switch rest: a step must leave the student time to press.
    if (reason == ScanningDelay::AfterScanSelect || reason == ScanningDelay::AfterGroupSelect)
        _debounceTimer = Window::Now() + debounce;
    // With a debounce of 0.5 s and a step of 2 s, a normal step waits 2 s and an entered group 0.5
    // s. With a debounce of 3 s both wait 3 s, so no step comes while presses are still ignored.
    switch (reason) {
    case ScanningDelay::Reset:
    case ScanningDelay::AfterNewView:
    case ScanningDelay::AfterScanIsBusy:
        return ResetScanningTimer(ShortDelay);
    case ScanningDelay::AfterGroupSelect:
        return ResetScanningTimer(std::max(debounce, ShortDelay));
    case ScanningDelay::Normal:
    case ScanningDelay::AfterScanSelect:
    case ScanningDelay::SoundScan:
        return ResetScanningTimer(std::max(debounce, step));
    }
}

void ScanManager::ResetScanningTimer(TimeSpan span) {
    // The rest after a selection outlasts shorter delays. If a choice opens a new view that asks
    // for 250 ms, the first step there still waits until the full second of SecondPress is over.
    _scanTimer = std::max(Window::Now() + span, _restUntil);
    Window::DelaySleepTimer(span);
}

bool ScanManager::WaitingForDebounce() const {
    return Window::Now() < _debounceTimer;
}

void ScanManager::SetHighlight(IScannable* item, bool on) {
    // The group around an item draws its frame, so nothing happens for null or for an item without
    // a group.
    if (const Ref<ScanGroup> group = item ? item->ScanParent() : nullptr)
        group->SetHighlight(item, on);
}

void ScanManager::ClearHighlights() {
    SetHighlight(CurrentScannable(), false);
}

void ScanManager::ResetScanning() {
    // While scanning is off, it is the focus whose name is said.
    if (_scanType != ScanType::Disabled || CurrentScannable())
        StopScanAudio();
    // Must come before _current is emptied, as it finds the frame to remove through _current. A
    // selected item is no longer in _current and needs its own call.
    ClearHighlights();
    SetHighlight(_lastSelect.Live(), false);
    _current = _lastSelect = nullptr;
    ResetLastScanAudible();
    const Ref<View> view = Owner();
    // Set together with the start of _order, so that the remembered view and the levels in _order
    // belong to each other.
    _currentView = view;
    _order.Start(view ? view->Scanning().Get() : nullptr);
    ResetScanningTimer(ScanningDelay::Reset);
}

void ScanManager::ScanNext() {
    if (_paused || Yields() || WaitingForDebounce())
        return;
    const Ref<View> view = Owner();
    if (view && view->IsTransitioning())
        return ResetScanningTimer(ScanningDelay::AfterNewView);
    if (view != CurrentView())
        ResetScanning();
    // Set before anything is looked for, so the next attempt comes after a full step even if
    // nothing can be highlighted now.
    ResetScanningTimer(ScanningDelay::Normal);

    const Ref<IScannable> before = CurrentScannable();
    // Taken out here, so a selection influences one step. That step goes back to the selected item
    // if it still has a group and wants to be scanned; the one after it asks _order again.
    const Ref<IScannable> selected = std::exchange(_lastSelect, nullptr).Live();
    const bool returns = selected && selected->ScanParent() && selected->WantsToScan();
    Ref<IScannable> next = returns ? selected : _order.Next(ScanCycles);
    if (!next && view)
        next = view->WayOut();
    if (before != next || !returns)
        SetHighlight(before, false);
    // PlayScanAudio reads the item from _current, so this has to be set before the cue.
    _current = next;
    SetHighlight(next, true);
    if (!next)
        return;
    const bool stays = next == before && !returns;
    // A lone item that was named at 0 s, with steps every 2 s, passes here silently at 2, 4, 6 and
    // 8 s and is named again from 10 s on.
    if (stays && StepsByItself() && Window::Now() < _cued + RepeatAfter)
        return;
    // Who steps by hand hears each step. Where there is nothing else to choose, its name comes again now and then.
    if (stays || !StepsByItself())
        _lastScanAudio = nullptr;
    _cued = Window::Now();
    PlayScanAudio();
    // Naming a lone item again is no new step, so no command goes out for it. A step made by hand
    // queues one even if the highlight stays.
    if (!stays || !StepsByItself())
        QueueCommand(ScanCommand(), next);
}

bool ScanManager::ScanSelect() {
    // The press counts as handled although it chooses nothing, so the caller doesn't take it for
    // an unused one.
    if (WaitingForDebounce())
        return true;
    // What lies below a dialog that has just opened can't be chosen any more.
    if (Owner() != CurrentView())
        ResetScanning();
    _lastSelect = nullptr;
    Ref<IScannable> item = CurrentScannable();
    // Also the way out after the reset above, which has emptied _current: the first press in a new
    // view selects nothing.
    if (!item)
        return false;
    StopScanAudio();
    ClearHighlights();

    Ref<ScanGroup> group = item.As<ScanGroup>();
    // Goes down through groups that aren't entered as such. If a box has one button that can be
    // chosen, the press selects that button straight away. Where no member wants to be scanned,
    // the group itself remains the choice.
    while (group && group->ScansIndividually()) {
        const std::vector<Ref<IScannable>> members = group->List();
        const auto wanting =
            std::find_if(members.begin(), members.end(), [](const auto& m) { return m->WantsToScan(); });
        if (wanting == members.end())
            break;
        item = *wanting;
        group = item.As<ScanGroup>();
    }
    _lastSelect = item;
    _current = nullptr;
    if (group)
        _order.Enter(*group);
    else
        _restUntil = Window::Now() + SecondPress;
    // Comes after _restUntil is set, because the timer takes it into account, and before the item
    // acts, because its action may bring up another view.
    ResetScanningTimer(group ? ScanningDelay::AfterGroupSelect : ScanningDelay::AfterScanSelect);
    item->ScanSelect();
    // The top view is asked for again, as the item's action may have changed it.
    if (const Ref<View> view = Owner(); view && !group && ResetOnSelect)
        _order.Start(view->Scanning());
    QueueCommand(ScanSelectCommand(), item);
    // With one switch the first member comes by the timer instead.
    if (group && (ManuallyInitiatedScan || _scanType == ScanType::DoubleSwitch))
        ScanNext();
    return true;
}

void ScanManager::QueueCommand(const CommandInfo& command, const Ref<IScannable>& item) {
    if (const Ref<Quenlow::Window> window = Window())
        window->QueueCommand(command.SubCommand(item));
}

void ScanManager::ScanHighlightIfScanningEnabled(IScannable* item) {
    if (!item || _scanType == ScanType::Disabled)
        return;
    if (Owner() != CurrentView())
        ResetScanning();
    // An item that is no stop on the current levels leaves highlight, sound and timer as they are.
    if (!_order.GoTo(*item))
        return;
    StopScanAudio();
    ClearHighlights();
    // A selection still remembered would draw the next step back to it instead of going on behind
    // this item.
    SetHighlight(std::exchange(_lastSelect, nullptr).Live(), false);
    _current = item;
    SetHighlight(item, true);
    ResetScanningTimer(ScanningDelay::Normal);
}

void ScanManager::YieldTo(Object* hand) {
    // Reporting the same hand again must not start scanning anew each time.
    if (_hand.Get() == hand)
        return;
    _hand = hand;
    ResetScanning();
}

// Other sounds hold back the steps only if cues are spoken; with a plain blip scanning goes on
// while they play.
bool ScanManager::Paused() const {
    return _paused || Yields() || (AuditoryCues == AuditoryCueType::Speech && IsPausedDuringPlayback());
}

bool ScanManager::AutoScanning() const {
    return StepsByItself() && !Paused();
}

bool ScanManager::SpeaksByItself() const {
    return _scanType == ScanType::SingleSwitch && AuditoryCues == AuditoryCueType::Speech;
}

void ScanManager::NotePress() {
    // RemindWhoWaits then finds another view than the one it remembers and begins its wait afresh.
    _waitsIn = nullptr;
    // Whoever goes on with keys or with a finger has no use for the name of what Tab had come to.
    if (_scanType == ScanType::Disabled)
        StopScanAudio();
}

void ScanManager::RemindWhoWaits() {
    const Ref<View> view = Owner();
    if (_scanType != ScanType::DoubleSwitch || _paused || Yields() || _waitsIn.Get() != view.Get()) {
        _waitsIn = view;
        _waitsSince = Window::Now();
        _reminders = 0;
        return;
    }
    // _waitsSince isn't moved by a reminder, so they fall due 20, 40 and 80 s after the wait
    // began. One that meets somebody speaking isn't counted and comes later.
    if (!view || _reminders >= MostReminders || Window::Now() < _waitsSince + Patience * (1 << _reminders) ||
        Sound::IsAnybodySpeaking())
        return;
    ++_reminders;
    view->AskAgain();
}

void ScanManager::PeriodicAction() {
    RemindWhoWaits();
    const Ref<View> view = Owner();
    // While scanning is held up the timer is pushed ahead again and again, so no overdue step
    // comes at the moment it goes on.
    if (!AutoScanning() || !view || view->IsTransitioning())
        return ResetScanningTimer(ScanningDelay::AfterNewView);
    if (_scanningSound && _scanningSound->IsPlayingAny())
        return;
    // The cue has ended. Dropping it restarts the timer: with a step of 2 s, a name that takes 1.5
    // s leads to the next step after about 3.5 s.
    if (_scanningSound)
        return StopScanAudio();
    if (Window::Now() > _scanTimer)
        ScanNext();
}

void ScanManager::SetPaused(bool paused) {
    _paused = paused;
    if (!paused)
        return ResetScanningTimer(ScanningDelay::Normal);
    if (!RemoveHighlightsOnPause || _scanType == ScanType::Disabled)
        return;
    // The place in _order is kept, so in the same view scanning later goes on behind the last
    // stop.
    ClearHighlights();
    _current = nullptr;
    StopScanAudio();
}

void ScanManager::StopScanAudio() {
    // A name that is still waiting is dropped too, even if no sound has begun.
    _toBeNamed = nullptr;
    const Ref<Sound> cue = std::exchange(_scanningSound, nullptr);
    if (!cue)
        return;
    for (Ref<Sound> sound = cue; sound; sound = sound->Next()) {
        sound->Stop();
        // Sounds that the item started itself belong to it and are stopped, but not purged.
        if (_ownsScanningSound)
            sound->Purge();
    }
    // The student has the full time to press after having heard the item.
    ResetScanningTimer(ScanningDelay::Normal);
}

void ScanManager::PlayScanAudio() {
    const Ref<IScannable> item = CurrentScannable();
    if (AuditoryCues == AuditoryCueType::None || !item || item == _lastScanAudio.Live())
        return;
    if (const Ref<NativeSprite> sprite = item.As<NativeSprite>()) {
        const Ref<View> view = sprite->Owner();
        // Returns before _lastScanAudio is set, so the item can still be named once its view is
        // shown and at rest.
        if (!view || !view->Visible() || view->IsTransitioning())
            return;
    }
    _lastScanAudio = item;
    StopScanAudio();
    // The blip isn't kept in _scanningSound: it plays at once, and StopScanAudio doesn't cut it
    // off.
    if (AuditoryCues == AuditoryCueType::Sound)
        Sound::Blip()->Play();
    else
        Name(item);
    ResetScanningTimer(ScanningDelay::Normal);
}

void ScanManager::Name(IScannable* item) {
    StopScanAudio();
    _toBeNamed = item;
}

void ScanManager::SayNameInTurn() {
    const Ref<IScannable> item = _toBeNamed.Live();
    if (!item || IsPausedDuringPlayback())
        return;
    // Emptied before the check of the view, so a name that a dialog has overtaken is lost, not
    // postponed. _named remembers it in case the sound is interrupted.
    _named = std::exchange(_toBeNamed, nullptr);
    // A dialog may have opened meanwhile.
    const Ref<NativeSprite> sprite = item.As<NativeSprite>();
    const Ref<View> view = sprite ? sprite->Owner() : nullptr;
    if (view && !Window()->CanViewAcceptKeydown(*view))
        return;
    if (const auto speaker = item.As<ICustomAuditoryScannable>()) {
        _scanningSound = speaker->StartAuditorySound();
        _ownsScanningSound = false;
    }
    // Reached with a null sound if the item has no speaker of its own or that speaker started
    // nothing; its recordings are tried then.
    if (!_scanningSound)
        SpeakItem(*item, IsQuietDuringPlayback() ? QuietVolume : 100);
    // A key has no word.
    if (!_scanningSound)
        Sound::Blip()->Play();
}

void ScanManager::SpeakItem(const IScannable& item, int volume) {
    const Ref<Quenlow::Window> window = Window();
    std::vector<Ref<Sound>> sounds;
    for (const Ref<SoundResource>& recording : item.ScanSpeakSounds()) {
        // Missing recordings are skipped and the rest still spoken.
        if (!recording || !window)
            continue;
        sounds.push_back(Make<Sound>(window.Get(), recording.Get()));
        sounds.back()->SetAuditoryScanningBehavior(AuditoryScanningBehaviorType::PlayWhileScanning);
        sounds.back()->SetVolume(volume);
    }
    _scanningSound = Sound::Chain(sounds);
    _ownsScanningSound = true;
    if (_scanningSound)
        _scanningSound->Play();
}

bool ScanManager::IsPausedDuringPlayback() const {
    return IsOtherPlaying(_pauseDuring, _scanningSound);
}

bool ScanManager::IsQuietDuringPlayback() const {
    return IsOtherPlaying(_quietDuring, _scanningSound) ||
           std::any_of(_quietDuringVideo.begin(), _quietDuringVideo.end(), [](const Weak<Video>& entry) {
               const Ref<Video> video = entry.Live();
               // A film counts until it has finished, whether or not it can be heard at the
               // moment.
               return video && !video->Finished();
           });
}

void ScanManager::AddPauseDuringPlayback(Sound& sound) {
    // A name that is interrupted is said again afterwards. The same recording may go on with a whole text.
    if (_scanningSound && (_scanningSound == &sound || _scanningSound->IsPlayingAny())) {
        // Has to come first, because it empties _toBeNamed. Then the interrupted name is put back,
        // and SayNameInTurn says it from its beginning when the sound is over.
        StopScanAudio();
        _toBeNamed = _named;
    }
    Append(_pauseDuring, sound);
}

bool ScanManager::RemovePauseDuringPlayback(Sound* sound) {
    return Remove(_pauseDuring, sound);
}

void ScanManager::AddQuietDuringPlayback(Sound& sound) {
    // Unlike a pause, this doesn't bring the interrupted name back.
    StopScanAudio();
    Append(_quietDuring, sound);
}

void ScanManager::AddQuietDuringPlayback(Video& video) {
    StopScanAudio();
    Append(_quietDuringVideo, video);
}

bool ScanManager::RemoveQuietDuringPlayback(Sound* sound) {
    return Remove(_quietDuring, sound);
}

bool ScanManager::RemoveQuietDuringPlayback(Video* video) {
    return Remove(_quietDuringVideo, video);
}

}
