#include "talkingtext/PlaySprite.h"

#include "framework/View.h"
#include "resources/Embedded.h"
#include "talkingtext/TalkingText.h"

namespace Quenlow {

namespace {

constexpr double WidthProportion = 1.46, HeightProportion = 1.365;
constexpr Color UpColor{200, 110, 111, 110}, DownColor{200, 2, 252, 3}, RolloverColor{200, 248, 246, 89};

}

void PlaySprite::Init(View& owner, double height) {
    Sprite::Init(owner, *Embedded::PlayArrow());
    SetSize({height * WidthProportion, height * HeightProportion});
    SetPlayColor(PlayColorType::Up);
}

void PlaySprite::Init(TalkingText& owner, double height) {
    Init(*owner.Owner(), height);
    _text = &owner;
}

void PlaySprite::SetPlayColor(PlayColorType color) {
    _color = color;
    SetBackColor(color == PlayColorType::Up ? UpColor : color == PlayColorType::Down ? DownColor : RolloverColor);
}

void PlaySprite::SetIsPlaying(bool playing) {
    _playing = playing;
    const Ref<TalkingText> text = _text.Live();
    SetPlayColor(playing                                    ? PlayColorType::Down
                 : _pointedAt || (text && text->Rollover()) ? PlayColorType::Rollover
                                                            : PlayColorType::Up);
}

void PlaySprite::SetActive(bool active) {
    SetBackColor(active ? UpColor : Color::AccentColor(UpColor));
}

void PlaySprite::OnMouseDown(Point mouse, int clicks) {
    const Ref<TalkingText> text = _text.Live();
    Sprite::OnMouseDown(mouse, clicks);
    if (!text || !text->Owner())
        return;
    SetPlayColor(PlayColorType::Down);
    if (AlternativeCommand)
        text->Owner()->QueueCommand(AlternativeCommand);
    else
        text->ClickPlay();
}

void PlaySprite::OnMouseEnter(Point mouse) {
    if (_text) {
        _pointedAt = true;
        SetPlayColor(PlayColorType::Rollover);
    }
    Sprite::OnMouseEnter(mouse);
}

void PlaySprite::OnMouseExit(Point mouse) {
    if (_text) {
        _pointedAt = false;
        SetPlayColor(_playing ? PlayColorType::Down : PlayColorType::Up);
    }
    Sprite::OnMouseExit(mouse);
}

}
