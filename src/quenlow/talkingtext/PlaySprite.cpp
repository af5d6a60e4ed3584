/*
 * Draws an arrow whose back colour shows what the reading of a text is doing, and turns a press of
 * the mouse or of a key into a call of Press. Press hands the click to the text, or queues
 * AlternativeCommand on the text's view. The colour follows from the stored colour type, from
 * being drawn and from being active, so the setters of these end in SetPlayColor, which works it
 * out anew. The text is held weakly and looked up for each use.
 */
#include "talkingtext/PlaySprite.h"

#include "framework/View.h"
#include "geometry/Colors.h"
#include "host/KeyEvent.h"
#include "resources/Embedded.h"
#include "resources/SpriteResource.h"
#include "talkingtext/TalkingText.h"

namespace Quenlow {

namespace {

constexpr double WidthProportion = 1.46, HeightProportion = 1.365;
constexpr Color UpColor{200, 110, 111, 110}, DownColor{200, 2, 252, 3}, RolloverColor{200, 248, 246, 89};

}

void PlaySprite::Init(View& owner, double height) {
    const Ref<SpriteResource> picture = Embedded::PlayArrow();
    NativeControl::Init(owner, *picture->CreateNative());
    SetResource(picture);
    // With a height of 20 the arrow is 29.2 wide and 27.3 high.
    SetSize({height * WidthProportion, height * HeightProportion});
    // The picture leaves a margin around the arrow.
    HighlightArea = Rect(Width() * 0.11, Height() * 0.07, Width() * 0.84, Height() * 0.86);
    SetPlayColor(PlayColorType::Up);
    SetWantsFocus(false);
}

void PlaySprite::Init(TalkingText& owner, double height) {
    Init(*owner.Owner(), height);
    _text = &owner;
    SetWantsFocus(true);
}

void PlaySprite::SetPlayColor(PlayColorType color) {
    // Kept even while another colour is shown, so that SetIsDrawn and SetActive can pass it in
    // again and get the right one back.
    _color = color;
    SetBackColor(!_isDrawn                                 ? Colors::Transparent()
                 : !Active() || color == PlayColorType::Up ? UpColor
                 : color == PlayColorType::Down            ? DownColor
                                                           : RolloverColor);
}

void PlaySprite::SetIsDrawn(bool drawn) {
    _isDrawn = drawn;
    SetPlayColor(_color);
}

void PlaySprite::SetIsPlaying(bool playing) {
    _playing = playing;
    const Ref<TalkingText> text = _text.Live();
    // Playing goes before the pointer: a text that starts to play turns the arrow to Down even
    // with the mouse on it.
    SetPlayColor(playing                                    ? PlayColorType::Down
                 : _pointedAt || (text && text->Rollover()) ? PlayColorType::Rollover
                                                            : PlayColorType::Up);
}

void PlaySprite::SetActive(bool active) {
    NativeControl::SetActive(active);
    SetOpacity(active ? 1 : InactiveOpacity);
    SetPlayColor(_color);
}

void PlaySprite::Press() {
    const Ref<TalkingText> text = _text.Live();
    if (!text || !text->Owner())
        return;
    if (AlternativeCommand)
        text->Owner()->QueueCommand(AlternativeCommand);
    else
        text->ClickPlay();
}

void PlaySprite::OnMouseDown(Point mouse, int clicks) {
    // Keeps the arrow alive until the method ends, whatever the press sets off.
    const Ref<PlaySprite> self = this;
    NativeControl::OnMouseDown(mouse, clicks);
    // A hand that trembles would stop at once what it has started.
    if (clicks == 1)
        Press();
}

bool PlaySprite::OnFocusedKeyDown(KeyDownEvent& key) {
    if (!key.IsPress())
        return false;
    Press();
    return true;
}

Ref<IScannable> PlaySprite::SpokenItem() {
    return _text.Live();
}

Ref<NativeSprite> PlaySprite::CreateHighlight(Quenlow::Color color) {
    const Ref<TalkingText> text = _text.Live();
    return text ? text->CreateHighlight(color) : NativeControl::CreateHighlight(color);
}

void PlaySprite::OnMouseEnter(Point mouse) {
    // Without a text there is nothing to play, so the arrow keeps its colour.
    if (_text) {
        _pointedAt = true;
        SetPlayColor(PlayColorType::Rollover);
    }
    NativeControl::OnMouseEnter(mouse);
}

void PlaySprite::OnMouseExit(Point mouse) {
    if (_text) {
        _pointedAt = false;
        SetPlayColor(_playing ? PlayColorType::Down : PlayColorType::Up);
    }
    NativeControl::OnMouseExit(mouse);
}

}
