#pragma once

#include "framework/Sprite.h"

namespace Quenlow {

class TalkingText;

/// The arrow beside a talking text that has it read aloud.
class PlaySprite : public Sprite {
public:
    enum class PlayColorType { Up, Down, Rollover };

    void Init(View& owner, double height);
    void Init(TalkingText& owner, double height);

    void SetIsPlaying(bool playing);
    PlayColorType PlayColor() const { return _color; }
    void SetPlayColor(PlayColorType color);
    /// A pale arrow can't be used.
    void SetActive(bool active);

    /// Queued on the text's view, instead of reading the text.
    CommandInfo AlternativeCommand;

    void OnMouseDown(Point mouse, int clicks) override;
    void OnMouseEnter(Point mouse) override;
    void OnMouseExit(Point mouse) override;

private:
    Weak<TalkingText> _text;
    PlayColorType _color = PlayColorType::Up;
    bool _playing = false;
    bool _pointedAt = false;
};

}
