#pragma once

#include "controls/NativeControl.h"

namespace Quenlow {

class TalkingText;

/// The arrow beside a talking text that has it read aloud, by a press or by a key.
class PlaySprite : public NativeControl {
public:
    enum class PlayColorType { Up, Down, Rollover };
    /// Of a text that can't be used, and of what belongs to it.
    static constexpr double InactiveOpacity = 0.5;

    void Init(View& owner, double height);
    void Init(TalkingText& owner, double height);

    /// What a finger and a key do.
    void Press();
    void SetIsPlaying(bool playing);
    PlayColorType PlayColor() const { return _color; }
    void SetPlayColor(PlayColorType color);
    /// An arrow that isn't drawn is pressed for the sake of what lies on it.
    bool IsDrawn() const { return _isDrawn; }
    void SetIsDrawn(bool drawn);
    /// A pale arrow can't be used.
    void SetActive(bool active) override;

    /// Queued on the text's view, instead of reading the text.
    CommandInfo AlternativeCommand;

    void OnMouseDown(Point mouse, int clicks) override;
    void OnMouseEnter(Point mouse) override;
    void OnMouseExit(Point mouse) override;
    bool OnFocusedKeyDown(KeyDownEvent& key) override;
    Ref<NativeSprite> CreateHighlight(Quenlow::Color color) override;
    /// The text says how it begins, a choice what it is.
    Ref<IScannable> SpokenItem() override;

private:
    Weak<TalkingText> _text;
    PlayColorType _color = PlayColorType::Up;
    bool _isDrawn = true;
    bool _playing = false;
    bool _pointedAt = false;
};

}
