#pragma once

#include "controls/Caption.h"
#include "controls/NativeControl.h"
#include "engine/TremblingHand.h"
#include "host/IScannable.h"
#include "host/KeyInfo.h"
#include "host/PushState.h"

#include <map>

namespace Quenlow {

namespace Engine {
class Picture;
}
class ButtonResource;
class Sound;
class SoundResource;

/// How a button looks at the moment.
enum class ButtonState { Up, Down, Rollover, Disabled };

/// What students and teachers press. A short press or a switch queues the button's command on its view; a press longer
/// than half a second speaks the button and never clicks it, unless the button has nothing to say. After a click all
/// buttons rest until a calm hand presses again, however long it stays down.
class Button : public NativeControl, public IScannable {
public:
    static constexpr double DefaultDisabledOpacity = 0.5;
    static constexpr double DefaultIconDisabledOpacity = 0.75;
    static constexpr TimeSpan DefaultClickDelay = std::chrono::milliseconds(50);
    /// A finger that lies there for longer only listens.
    static constexpr TimeSpan LongPress = std::chrono::milliseconds(500);

    void Init(View& view, Engine::Graphic& graphic);
    void Init(View& view, Canvas& canvas);
    /// Without a picture it is a plain area, coloured by `BackColor`.
    void Init(View& view, SpriteResource* picture);
    void Init(View& view, Quenlow::Size size, SpriteResource* picture);
    /// Takes over the caption and the speech of the resource, too.
    void Init(View& view, ButtonResource* button);

    /// Queued on the view when the button was clicked; every button starts with one of its own.
    const CommandInfo& Command() const { return _command; }
    void SetCommand(const CommandInfo& command) { _command = command; }
    /// Presses the button, as a student does. A long press speaks it.
    virtual void Click(bool longPress);
    /// The next press counts, however soon after the last one: the hand has gone on in between.
    static void EndRest();
    /// Whether the button takes clicks at the moment.
    virtual bool WantsClicks() const { return _wantsClicks && Active() && Visible(); }
    virtual void SetWantsClicks(bool wants) { _wantsClicks = wants; }

    /// A toggle: each click changes its state and queues the command at once.
    bool PushButton() const { return _pushButton; }
    void SetPushButton(bool push) { _pushButton = push; }
    /// A toggle that can only be pushed in, like the keys of an old radio.
    bool OnlyPush() const { return _onlyPush; }
    void SetOnlyPush(bool only) { _onlyPush = only; }
    virtual PushState State() const { return _state; }
    virtual void SetState(PushState state);

    /// Queues the command at the click instead of when the button comes up again.
    bool ClickAfterCommand() const { return _clickAfterCommand; }
    void SetClickAfterCommand(bool at) { _clickAfterCommand = at; }
    /// Clicks as soon as it is pressed, so that a press of any length counts.
    bool ClickAtPress() const { return _clickAtPress; }
    void SetClickAtPress(bool at) { _clickAtPress = at; }
    /// People drag it to where they want it. However long they have held it before, they have chosen it; a finger that
    /// stays or comes back only listens.
    void SetClickAfterDrag(bool after) { _clickAfterDrag = after; }
    /// How long a clicked button stays down.
    TimeSpan ClickDelay() const { return _clickDelay; }
    void SetClickDelay(TimeSpan delay) { _clickDelay = std::max(delay, TimeSpan::zero()); }
    TimeSpan LongPressDelay() const { return _longPressDelay; }
    void SetLongPressDelay(TimeSpan delay) { _longPressDelay = delay; }
    /// Neither rests after other buttons' clicks nor makes them rest.
    bool IgnoreDebounce() const { return _ignoreDebounce; }
    void SetIgnoreDebounce(bool ignore) { _ignoreDebounce = ignore; }
    /// Whoever taps on wants to get further, as with an arrow that turns pages: such taps count again when the buttons
    /// have rested.
    void SetTakesSteps(bool takes) { _takesSteps = takes; }
    /// The key that people expect to press this button. Escape does so wherever the focus is; the others are only
    /// noted.
    KeyInfo KeyCommand() const { return _keyCommand; }
    void SetKeyCommand(KeyInfo key) { _keyCommand = key; }
    /// The window's click, unless another one is set.
    Ref<Sound> ClickSound() const { return _clickSound; }
    void SetClickSound(Sound* sound);

    /// The pictures of the looks, for a button made from several.
    const std::map<ButtonState, Ref<Engine::Picture>>& SpriteStates() const { return _spriteStates; }
    /// Sorts a sheet's pictures by the last part of their names ("play_Down"), those without a name by their order.
    static std::map<ButtonState, Ref<Engine::Picture>> GetSpriteStates(SpriteResource* sheet);
    /// The drawing the button was made from.
    Ref<Quenlow::Canvas> Canvas() const { return _canvas; }
    void SetCanvas(Quenlow::Canvas* canvas);
    virtual void SetVisualState(ButtonState state);
    void SetScaleState(ButtonState state);
    void SetCaptionState(ButtonState state);
    /// Makes the button grow and shrink with its looks.
    const std::optional<ButtonScaleState>& ScaleState() const { return _scaleState; }
    void SetScaleState(std::optional<ButtonScaleState> sizes);
    /// Its colour is darker while it is down, for a button that has no picture for that.
    void SetDarkensWhenDown(bool darkens) { _darkensWhenDown = darkens; }
    /// Its colour, or the one that it gets back when it comes up again.
    void SetColorWhenUp(Quenlow::Color color);
    /// Of the whole button while it is inactive and has no picture for that.
    double DisabledOpacity() const { return _disabledOpacity; }
    void SetDisabledOpacity(double opacity) { _disabledOpacity = opacity; }
    /// Of the icon while the button is inactive and has a picture for that.
    double DisabledIconOpacity() const { return _disabledIconOpacity; }
    void SetDisabledIconOpacity(double opacity) { _disabledIconOpacity = opacity; }

    void SetButtonCaption(ButtonCaption* caption);
    void SetCaption(Quenlow::Caption* caption) override;
    /// Captions get a dark edge from now on, for a button whose colour is too light for white letters.
    void SetCaptionOutline(bool outline) { _captionOutline = outline; }
    bool Shadow() const override { return _shadow; }
    void SetShadow(bool shadow) override;
    void SetActive(bool active) override;
    void SetRollover(bool rollover) override;
    /// Whether the button changes its look under the pointer.
    virtual bool WantsRollover() const;
    virtual void SetWantsRollover(bool wants);

    /// Blank and Enter press the button that visibly has the focus.
    bool OnFocusedKeyDown(KeyDownEvent& key) override;

    // Switch scanning.
    Rect ActualBounds() const override { return NativeControl::ActualBounds(); }
    Ref<ScanGroup> ScanParent() const override;
    void SetScanParent(ScanGroup* parent) override;
    /// Spoken when scanning reaches the button, on a long press, and when the pointer rests on it.
    std::vector<Ref<SoundResource>> ScanSpeakSounds() const override { return _scanSpeakSounds; }
    virtual void SetScanSpeakSounds(const std::vector<Ref<SoundResource>>& sounds);
    virtual void SetScanSpeakSound(SoundResource* sound);
    void ScanSelect() override { Click(false); }
    bool WantsToScan() const override;
    virtual void SetWantsToScan(bool wants) { _wantsClicks = wants; }
    Ref<NativeSprite> CreateHighlight(Quenlow::Color color) override { return NativeControl::CreateHighlight(color); }
    void OnScanStateChanged(bool) override {}
    void StopSpeakSound();

    void OnMouseDown(Point mouse, int clicks) override;
    void OnMouseUp(Point mouse) override;
    void OnMouseEnter(Point mouse) override;
    void OnMouseExit(Point mouse) override;
    void OnMouseMove(Point mouse) override;
    void OnFrame() override;
    void Purge() override;

protected:
    /// The click was accepted: queues the command.
    virtual void OnCommand();
    virtual void PlayClickSound();
    /// When the press began that clicks it. Keys and switches click at once.
    TimeSpan PressedAt() const;
    /// Speaks the button.
    virtual void OnLongPress();

private:
    /// Whether all buttons rest; if not, they do so from now on.
    bool Resting();
    void ShowState(ButtonState state);
    void Darken(bool dark);
    void UpdateShadow();
    bool HasSpeech() const;
    /// The button's view is on the screen and stands still.
    bool CanSpeak() const;
    void UpdateSpeech();

    CommandInfo _command = CommandInfo::Create();
    Ref<Sound> _clickSound;
    KeyInfo _keyCommand;
    std::map<ButtonState, Ref<Engine::Picture>> _spriteStates;
    Ref<Quenlow::Canvas> _canvas;
    std::optional<ButtonScaleState> _scaleState;
    Weak<ScanGroup> _scanParent;
    std::vector<Ref<SoundResource>> _scanSpeakSounds;

    PushState _state = PushState::Up;
    bool _clickAfterCommand = false;
    bool _clickAtPress = false;
    bool _clickAfterDrag = false;
    /// The current press has clicked already.
    bool _pressCounted = false;
    /// The current press has spoken the button.
    bool _isLongPress = false;
    /// Where the fingers of the current press came down, and whether one has gone on from there with the button.
    std::vector<Point> _pressedAt;
    bool _isDragged = false;
    bool _pushButton = false;
    bool _onlyPush = false;
    bool _ignoreDebounce = false;
    bool _takesSteps = false;
    bool _wantsClicks = true;
    bool _wantsRollover = true;
    bool _shadow = false;
    bool _captionOutline = false;
    bool _darkensWhenDown = false;
    /// Its colour before it darkened.
    std::optional<Quenlow::Color> _colorWhenUp;
    double _disabledOpacity = DefaultDisabledOpacity;
    double _disabledIconOpacity = DefaultIconDisabledOpacity;

    TimeSpan _clickDelay = DefaultClickDelay;
    TimeSpan _longPressDelay = LongPress;
    /// When the current press began.
    std::optional<TimeSpan> _clickStart;
    /// When a clicked button comes up again.
    std::optional<TimeSpan> _downTimer;

    /// When a button under a resting pointer is spoken.
    std::optional<TimeSpan> _speakTimer;
    /// What speaks at the moment: sounds of the button's own, or one that somebody else made and plays.
    Ref<Sound> _speakSound;
    bool _ownsSpeakSound = false;
    /// Speech that was asked for by a long press goes on when the pointer leaves.
    bool _playingLongPress = false;
};

}
