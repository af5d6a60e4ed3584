/*
 * Turns presses, keys and elapsed time into clicks, and keeps looks and speech in step with them.
 * The input handlers end in Click, which turns down repeats of a trembling hand and presses that
 * the button can't take. An ordinary button then goes down until OnFrame lets it up after
 * _clickDelay, while a push button changes sides and stays. ShowState passes a new state on to
 * picture, size and caption. A long press speaks instead of sending the command. OnFrame runs the
 * timers for release, long press and speech, so these depend on its being called.
 */
#include "controls/Button.h"

#include "engine/Image.h"
#include "engine/Scene.h"
#include "engine/Texture.h"
#include "files/Error.h"
#include "framework/Canvas.h"
#include "framework/IconCell.h"
#include "framework/LookAndFeel.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "host/EventManager.h"
#include "host/KeyEvent.h"
#include "host/ScanGroup.h"
#include "host/ScanManager.h"
#include "host/ScanType.h"
#include "host/Window.h"
#include "resources/ButtonResource.h"
#include "resources/Embedded.h"
#include "resources/HighlightResource.h"
#include "resources/Sound.h"
#include "resources/SoundResource.h"
#include "users/Preferences.h"

namespace Quenlow {

using Engine::TremblingHand;

namespace {

constexpr Color CaptionEdge(24, 32, 38);
/// How long the pointer rests on a button before it is spoken.
constexpr TimeSpan RolloverSpeechDelay = std::chrono::milliseconds(1500);

/// The last click, after which all buttons rest, and the press that it came from.
struct ClickRest {
    // The minimum stands for no click yet. Resting adds the pause to these times instead of
    // subtracting them from now, which would overflow here.
    TimeSpan clicked = TimeSpan::min(), pressed = TimeSpan::min();
};
/// A hand that goes to another shortcut key doesn't tremble, so each has a rest of its own. All else shares the first.
using ClickRests = std::map<int, ClickRest>;

bool IsSwitchScanning(const Window& window) {
    const Ref<ScanManager> scanning = window.ScanManager();
    return scanning && scanning->ScanType() != ScanType::Disabled;
}

/// The look that a picture of a sheet is for: the last part of its name, or else its place in the sheet.
int StateOfPicture(const QString& pictureName, int index, const SpriteResource& sheet) {
    // The order is that of ButtonState, because the position in this list becomes the state:
    // "ok_Down" gives 1. A name that ends in a bar, such as "ok_", is looked up whole.
    static const QStringList names = {"up", "down", "rollover", "disabled"};
    const qsizetype bar = pictureName.lastIndexOf('_');
    const QString name = bar >= 0 && bar + 1 < pictureName.size() ? pictureName.mid(bar + 1) : pictureName;
    if (name.isEmpty())
        return index;
    if (const qsizetype known = names.indexOf(name.toLower()); known >= 0)
        return int(known);
    bool isNumber = false;
    const int number = name.toInt(&isNumber);
    // Not checked for its range here; GetSpriteStates turns down numbers that are no state.
    if (isNumber)
        return number;
    Error::WriteLine("Undefined button state: " + sheet.FullPathname() + ", " + name);
    return index;
}

}

void Button::Init(View& view, Engine::Graphic& graphic) {
    NativeControl::Init(view, graphic, LookAndFeel::Fonts::Buttons::Big());
    // Without a main window the click sound stays null and clicks are silent.
    if (const Ref<Quenlow::Window> window = Window::MainWindow())
        _clickSound = window->ClickSound();
    SetVisualState(ButtonState::Up);
}

void Button::Init(View& view, Quenlow::Canvas& canvas) {
    Init(view, *canvas.CreateNative());
    _canvas = &canvas;
}

void Button::Init(View& view, SpriteResource* picture) {
    Init(view, picture ? *picture->CreateNative() : *CreateImage());
    if (!picture)
        return;
    SetResource(picture);
    if (picture->Type() == SpriteType::Image) {
        _spriteStates = GetSpriteStates(picture);
        // Needed again, as the first call in the basic Init came before the pictures of the states
        // were known.
        SetVisualState(ButtonState::Up);
    }
    SetHighlightInfo(picture->HighlightInfo());
    HighlightArea = picture->HighlightArea();
    // Whoever uses the shared exit picture gets the Escape key with it.
    if (picture == Embedded::ExitButton())
        SetKeyCommand(KeyInfo::Escape());
}

void Button::Init(View& view, Quenlow::Size size, SpriteResource* picture) {
    Init(view, picture);
    SetSize(size);
}

void Button::Init(View& view, ButtonResource* button) {
    Init(view, static_cast<SpriteResource*>(button));
    if (!button)
        return;
    SetButtonCaption(button->Caption());
    if (const Ref<SoundResource> speech = button->ScanSpeakSound())
        SetScanSpeakSound(speech);
}

void Button::SetClickSound(Sound* sound) {
    _clickSound = sound;
}

void Button::SetCanvas(Quenlow::Canvas* canvas) {
    _canvas = canvas;
}

std::map<ButtonState, Ref<Engine::Picture>> Button::GetSpriteStates(SpriteResource* sheet) {
    std::map<ButtonState, Ref<Engine::Picture>> states;
    if (!sheet)
        return states;
    const std::vector<Ref<Engine::Picture>> pictures = sheet->SpritesSource();
    // The sheet has no separate looks, so its first picture serves as Up. With a single entry
    // SetVisualState never changes the picture and shows a disabled button by its opacity.
    if (pictures.size() == 1 || (!sheet->FramesAreLooks && !pictures.empty()))
        return {{ButtonState::Up, pictures.front()}};
    for (int index = 0; index < int(pictures.size()); ++index) {
        const Ref<Engine::Picture>& picture = pictures[size_t(index)];
        const int state = StateOfPicture(picture->Name(), index, *sheet);
        const QString place = sheet->FullPathname() + ", " + QString::number(state);
        if (state < int(ButtonState::Up) || state > int(ButtonState::Disabled))
            Error::WriteLine("Invalid button state: " + place);
        else if (!states.emplace(ButtonState(state), picture).second)
            Error::WriteLine("Duplicate button state: " + place);
    }
    return states;
}

// Pressing

void Button::OnMouseDown(Point mouse, int clicks) {
    // A press that follows a release starts a new list. Further presses before the release add
    // their places, and OnMouseMove compares the pointer with each of them.
    if (!std::exchange(_clickStart, Window::Now()))
        _pressedAt.clear();
    _pressedAt.push_back(mouse);
    _pressCounted = _isLongPress = _isDragged = false;
    NativeControl::OnMouseDown(mouse, clicks);
    if (!_clickAtPress)
        return;
    Click(false);
    // While buttons rest, the release has another chance.
    _pressCounted = _downTimer.has_value();
}

void Button::OnMouseUp(Point mouse) {
    const bool hasListened = std::exchange(_isLongPress, false);
    // The long press has itself begun a rest, which would swallow the click of this release.
    if (hasListened && _isDragged)
        EndRest();
    // After a long press, the release clicks only if the pointer was dragged in the meantime. A
    // click already made at the press isn't repeated, and an empty point makes none.
    if ((!hasListened || _isDragged) && _clickStart && !_pressCounted && !mouse.IsEmpty())
        Click(false);
    // Cleared last, because Click reads the time of the press through PressedAt.
    _clickStart.reset();
}

void Button::OnMouseMove(Point mouse) {
    NativeControl::OnMouseMove(mouse);
    if (!_clickAfterDrag)
        return;
    /// How far a finger trembles that rests.
    constexpr double Tremor = 40;
    // While it is on the thing, it may have come down at one end of its trembling and be at the other.
    const double reach = ActualBounds().Contains(mouse) ? 2 * Tremor : Tremor;
    // A pointer 60 away from the place of the press is still near while over the button, where the
    // reach is 80, but counts as dragged outside it, where the reach is 40. Coming back near any
    // press undoes the drag.
    const auto isNear = [&](Point place) { return (mouse - place).Magnitude() <= reach; };
    _isDragged = std::ranges::none_of(_pressedAt, isNear);
}

bool Button::OnFocusedKeyDown(KeyDownEvent& key) {
    if (!key.IsPress())
        return false;
    // The key counts as handled even if Click turns it down.
    Click(false);
    return true;
}

void Button::OnFrame() {
    if (_clickStart && !_isLongPress && !_isDragged && Window::Now() - *_clickStart > _longPressDelay &&
        (HasSpeech() || RolloverHelp())) {
        // Set before the click, so that holding on doesn't set off another long press in the next
        // frame.
        _isLongPress = true;
        Click(true);
    }
    NativeControl::OnFrame();
    UpdateSpeech();
    if (!_downTimer || Window::Now() < *_downTimer)
        return;
    _downTimer.reset();
    if (_pushButton)
        return;
    SetState(PushState::Up);
    // Otherwise Click has already sent the command at the press.
    if (!_clickAfterCommand)
        OnCommand();
}

void Button::EndRest() {
    // Drops the rest that all presses without a shortcut key share; the rests of the shortcut keys
    // stay.
    Window::State<ClickRests>().erase(0);
}

TimeSpan Button::PressedAt() const {
    // Without a mouse press under way, as with a key, the press counts as happening now.
    return _clickStart.value_or(Window::Now());
}

// Not a mere question: an answer of false also begins a new rest.
bool Button::Resting() {
    ClickRest& rest = Window::State<ClickRests>()[Window::MainWindow()->EventManager()->ShortcutKey()];
    const TimeSpan now = Window::Now(), press = PressedAt();
    // Both times have to be close to the last click. If the pause were 300 ms and the last click
    // was pressed at 1000 and made at 1200, one pressed at 1250 and made at 1280 would rest, but
    // one pressed at 1400 and made at 1450 would count. A click that rests doesn't prolong the
    // rest.
    if (now <= rest.clicked + TremblingHand::Pause && press <= rest.pressed + TremblingHand::Pause)
        return true;
    rest = {now, press};
    return false;
}

void Button::Click(bool longPress) {
    // Holds on to the button in case a call below lets go of it.
    const Ref<Button> self = this;
    // A press on a button that takes no clicks makes the others rest, too.
    if (!_ignoreDebounce && Resting())
        return;
    // A button that can only be pushed in takes no further click while it is down.
    const bool stuck = _pushButton && _onlyPush && _state == PushState::Down;
    const bool accepted = WantsClicks() && !stuck;
    // Speech stops even if the button then refuses the click.
    StopSpeakSound();
    if (!accepted || _downTimer)
        return;
    if (!_ignoreDebounce)
        Engine::Scene::Current()->Input().Hand().NoteChange(_takesSteps ? TremblingHand::Pause
                                                                        : TremblingHand::Longest);

    // Remembered before the view and the command have their turn, so that a push button changes
    // from the side on which the press found it.
    const PushState before = _state;
    if (!longPress) {
        // Set before SetRollover, which then leaves the look of an ordinary button alone. While
        // the timer runs, further clicks are refused.
        if (!_pushButton)
            _downTimer = Window::Now() + _clickDelay;
        SetRollover(false);
    }
    if (const Ref<View> view = Owner())
        view->OnButtonClick();
    // A long press ends here, without command, change of state or click sound.
    if (longPress) {
        OnLongPress();
        return;
    }
    if (_clickAfterCommand || _pushButton)
        OnCommand();
    // If the click has made the button inactive, it keeps its disabled look.
    if (Active())
        SetState(_pushButton && before == PushState::Down ? PushState::Up : PushState::Down);
    PlayClickSound();
}

void Button::OnCommand() {
    if (const Ref<View> view = Owner())
        view->QueueCommand(_command);
}

void Button::PlayClickSound() {
    if (_clickSound)
        _clickSound->Play();
}

// Looks

void Button::ShowState(ButtonState state) {
    SetVisualState(state);
    SetScaleState(state);
    SetCaptionState(state);
}

void Button::SetState(PushState state) {
    // Does nothing if the state stays the same. A button let up while inactive looks disabled, not
    // up.
    if (std::exchange(_state, state) != state)
        ShowState(state == PushState::Down ? ButtonState::Down : Active() ? ButtonState::Up : ButtonState::Disabled);
}

void Button::SetActive(bool active) {
    const Ref<Engine::Node>& node = SceneObject();
    // The node's readiness to take hits serves as the record of whether the button is active, so
    // setting the same value again changes nothing.
    if (!node || node->BlocksHits() == active)
        return;
    NativeControl::SetActive(active);
    // Scanning must not go on pointing at a button that can no longer be chosen.
    if (const Ref<Quenlow::Window> window = Window(); !active && window && IsSwitchScanning(*window))
        if (window->ScanManager()->CurrentScannable() == static_cast<IScannable*>(this))
            window->ScanManager()->ClearHighlights();
    ShowState(active ? ButtonState::Up : ButtonState::Disabled);
    UpdateShadow();
}

void Button::SetShadow(bool shadow) {
    _shadow = shadow;
    UpdateShadow();
}

void Button::UpdateShadow() {
    // _shadow keeps the wish while the button is inactive, so the shadow returns with
    // SetActive(true).
    NativeControl::SetShadow(_shadow && Active());
}

bool Button::WantsRollover() const {
    return _wantsRollover && !(_pushButton && _onlyPush && _state == PushState::Down);
}

void Button::SetWantsRollover(bool wants) {
    _wantsRollover = wants;
    if (!wants)
        SetRollover(false);
}

void Button::SetRollover(bool rollover) {
    NativeControl::SetRollover(rollover && WantsRollover());
    // The rollover itself is already noted, but a running click or a disabled button keeps its
    // look.
    if (_downTimer || !Active())
        return;
    const ButtonState look = Rollover() ? ButtonState::Rollover : ButtonState::Up;
    // A push button that is down keeps its picture and size; just its caption follows the pointer.
    if (!_pushButton || _state == PushState::Up) {
        SetVisualState(look);
        SetScaleState(look);
    }
    SetCaptionState(look);
}

void Button::SetColorWhenUp(Quenlow::Color color) {
    // Forgetting the old colour first lets Darken take the new one as the colour to return to, and
    // shade it again if the button was dark.
    const bool dark = std::exchange(_colorWhenUp, std::nullopt).has_value();
    SetBackColor(color);
    Darken(dark);
}

void Button::Darken(bool dark) {
    // _colorWhenUp has a value exactly while the button is dark. Without this check, darkening
    // twice would save the dark shade as the colour to return to.
    if (dark == _colorWhenUp.has_value())
        return;
    if (dark)
        _colorWhenUp = BackColor();
    SetBackColor(dark ? ButtonColors::Shades(*_colorWhenUp).Down : *std::exchange(_colorWhenUp, std::nullopt));
}

void Button::SetVisualState(ButtonState state) {
    Darken(_darkensWhenDown && state == ButtonState::Down);
    if (_spriteStates.empty())
        return;
    const bool hasDisabled = _spriteStates.contains(ButtonState::Disabled);
    if (const Ref<Engine::Image> image = Native().As<Engine::Image>(); image && _spriteStates.size() > 1) {
        // A state without a picture of its own shows the Up picture.
        const auto found = _spriteStates.find(_spriteStates.contains(state) ? state : ButtonState::Up);
        if (found != _spriteStates.end())
            image->SetSource(found->second);
    }
    const bool disabled = state == ButtonState::Disabled;
    // Without a disabled picture the whole button is dimmed. With one, the picture tells enough
    // and just the icon is dimmed below.
    SetOpacity(disabled && !hasDisabled ? _disabledOpacity : 1);
    if (const Ref<NativeSprite> icon = IconCell().Icon())
        icon->SetOpacity(IconCell().Opacity() * (disabled && hasDisabled ? _disabledIconOpacity : 1));
}

void Button::SetScaleState(ButtonState state) {
    if (!_scaleState)
        return;
    if (state == ButtonState::Down)
        ScaleTo(_scaleState->Down, _scaleState->DownDuration);
    else if (state == ButtonState::Rollover)
        ScaleTo(_scaleState->Rollover, _scaleState->RolloverDuration);
    else
        ScaleTo(_scaleState->Normal, _scaleState->NormalDuration);
}

void Button::SetScaleState(std::optional<ButtonScaleState> sizes) {
    _scaleState = sizes;
    if (sizes)
        SetScalePivot(BoundsJustify::MiddleCenter);
    // Goes to the new size at once, where SetScaleState(ButtonState) takes a duration. Without
    // sizes the scale returns to 1.
    SetScale(!sizes ? 1 : _state == PushState::Down ? sizes->Down : sizes->Normal);
}

void Button::SetCaptionState(ButtonState state) {
    const Ref<ButtonCaption> caption = Caption().As<ButtonCaption>();
    const Ref<Text> label = CaptionText();
    if (!caption || !label)
        return;
    const auto choose = [state](const ButtonColors& colors) {
        // Indexed by ButtonState, so the order has to match: up, down, rollover, disabled.
        const Quenlow::Color looks[] = {colors.Up, colors.Down, colors.Highlight, colors.Disabled};
        return looks[int(state)];
    };
    // A fully transparent colour means that the label keeps the one it has.
    if (const Quenlow::Color color = choose(caption->Colors); color.A > 0)
        label->SetColor(color);
    if (const std::optional<ButtonColors>& backgrounds = caption->BackgroundColors())
        label->SetBackColor(choose(*backgrounds));
    if (state == ButtonState::Disabled)
        label->SetTextShadow(false);
    else if (caption->HasShadow)
        label->SetTextShadow(true);
}

void Button::SetCaption(Quenlow::Caption* caption) {
    SetButtonCaption(ButtonCaption::FromCaption(caption));
}

void Button::SetButtonCaption(ButtonCaption* caption) {
    NativeControl::SetCaption(caption);
    const Ref<Text> label = CaptionText();
    if (!caption || !label)
        return;
    label->SetTextOutlineColor(CaptionEdge);
    label->SetTextOutline(_captionOutline);
    const double top = caption->Offset.Y;
    // On a button 100 high, a label 30 high at an offset of 80 ends at 110 and so hangs below. It
    // is then pulled up by 20.
    if (caption->Background.A > 50 && top > 0 && top + label->Height() > Height()) {
        // A band that hangs below the button belongs to it: it takes presses, and lies half behind it.
        label->SetIgnoreMouse(false);
        label->MoveWith(this, label->X(), label->Y() - 20, -6);
    }
    SetCaptionState(Active() ? ButtonState::Up : ButtonState::Disabled);
}

// Switch scanning and speech

Ref<ScanGroup> Button::ScanParent() const {
    return _scanParent.Lock();
}

void Button::SetScanParent(ScanGroup* parent) {
    _scanParent = parent;
}

bool Button::WantsToScan() const {
    // Scanning passes over a button that is down or still moving.
    return _wantsRollover && WantsClicks() && _state == PushState::Up && !IsMoving();
}

void Button::SetScanSpeakSounds(const std::vector<Ref<SoundResource>>& sounds) {
    _scanSpeakSounds = sounds;
}

void Button::SetScanSpeakSound(SoundResource* sound) {
    _scanSpeakSounds.clear();
    if (sound)
        _scanSpeakSounds.push_back(sound);
}

bool Button::HasSpeech() const {
    return !ScanSpeakSounds().empty() || dynamic_cast<const ICustomAuditoryScannable*>(this);
}

bool Button::CanSpeak() const {
    const Ref<View> view = Owner();
    return view && view->Window() && !view->IsTransitioning();
}

void Button::OnMouseEnter(Point mouse) {
    const Ref<Quenlow::Window> window = Window();
    const Ref<Preferences> preferences = window ? window->ProgramPreferences() : nullptr;
    // Just starts the wait; UpdateSpeech speaks when it is over. With switch scanning on, the
    // pointer starts no speech.
    if (preferences && preferences->AuditoryRollover() && !IsSwitchScanning(*window) && Active() && WantsRollover() &&
        HasSpeech())
        _speakTimer = Window::Now() + RolloverSpeechDelay;
    NativeControl::OnMouseEnter(mouse);
}

void Button::OnMouseExit(Point mouse) {
    // Speech from a long press goes on when the pointer leaves; speech from resting on the button
    // stops.
    if (!_playingLongPress)
        StopSpeakSound();
    NativeControl::OnMouseExit(mouse);
}

void Button::UpdateSpeech() {
    if (_speakSound && (!CanSpeak() || !_speakSound->IsPlayingAny()))
        StopSpeakSound();
    if (!_speakTimer)
        return;
    if (!Rollover()) {
        _speakTimer.reset();
    } else if (Window::Now() >= *_speakTimer && !Sound::IsAnybodySpeaking()) {
        _speakTimer.reset();
        OnLongPress();
        // OnLongPress has set this, but here the speech comes from resting the pointer and must
        // stop when the pointer leaves.
        _playingLongPress = false;
    }
}

void Button::OnLongPress() {
    if (_speakSound || !HasSpeech() || !CanSpeak())
        return;
    _playingLongPress = true;
    if (auto* custom = dynamic_cast<ICustomAuditoryScannable*>(this)) {
        // The sound belongs to the control that supplied it, so StopSpeakSound lets it go without
        // purging it.
        _ownsSpeakSound = false;
        _speakSound = custom->StartAuditorySound();
        return;
    }
    _ownsSpeakSound = true;
    std::vector<Ref<Sound>> sounds;
    for (const Ref<SoundResource>& speech : ScanSpeakSounds()) {
        if (!speech)
            continue;
        sounds.push_back(Make<Sound>(Owner(), speech));
        sounds.back()->SetAuditoryScanningBehavior(AuditoryScanningBehaviorType::PauseScanning);
    }
    _speakSound = Sound::Chain(sounds);
    if (_speakSound)
        _speakSound->Play();
}

void Button::StopSpeakSound() {
    _playingLongPress = false;
    _speakTimer.reset();
    // Emptied before the purge, so that a further call finds nothing left to stop.
    const Ref<Sound> sound = std::exchange(_speakSound, nullptr);
    if (sound && _ownsSpeakSound)
        sound->Purge();
}

void Button::Purge() {
    // Let go but not purged, since it came from the window or from SetClickSound and others may be
    // using it.
    _clickSound = nullptr;
    StopSpeakSound();
    NativeControl::Purge();
}

}
