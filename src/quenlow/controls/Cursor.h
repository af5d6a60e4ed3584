#pragma once

#include "framework/NativeSprite.h"

namespace Quenlow {

/// The blinking line that shows where the next letter goes.
class Cursor : public NativeSprite {
public:
    static constexpr double DefaultWidth = 1;
    /// How long it is shown, and then hidden.
    static constexpr TimeSpan BlinkTime = std::chrono::milliseconds(500);

    void Init(View& view, double height);

    /// An inactive cursor is hidden.
    bool Active() const { return _active; }
    void SetActive(bool active);
    /// Shows the cursor and lets it blink from the start; each move does so by itself.
    void ResetBlink();

    void OnFrame() override;
    void OnBoundsChanged() override;

private:
    void Show(bool shown);

    /// When it next appears or disappears.
    TimeSpan _blink{};
    bool _active = false;
    bool _shown = false;
};

}
