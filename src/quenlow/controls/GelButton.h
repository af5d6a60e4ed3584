#pragma once

#include "controls/Button.h"

namespace Quenlow {

class GelButtonResource;

enum class ButtonStyle { Pill, PillMini, Jellybean };
enum class GelColor { Red, Yellow, Green, Blue };
enum class GelArrow { Left, Right };

/// The glossy, rounded button of the program's dialogs, in three shapes and the four colours of the theme. It carries a
/// caption, a picture or an arrow.
class GelButton : public Button {
public:
    static constexpr Quenlow::Size PillSize() { return {140, 52}; }
    static constexpr Quenlow::Size PillMiniSize() { return {116, 42}; }
    static constexpr Quenlow::Size JellybeanSize() { return {132, 132}; }

    void Init(View& view, GelColor color, ButtonStyle style, TextResource* caption);
    /// Without bounds the icon fills the button.
    void Init(View& view, GelColor color, ButtonStyle style, SpriteResource& icon, std::optional<Rect> iconBounds = {});
    void Init(View& view, GelColor color, ButtonStyle style, GelArrow arrow);

    /// The words on the button, in the size and colours of its kind; longer ones get smaller.
    void SetText(TextResource& text);

    void OnBoundsChanged() override;

protected:
    /// Its round ends stay in sight.
    Rect FocusArea() const override { return Rect(Size()).InflateRect(2); }

private:
    void AddBorder(SpriteResource& border);

    ButtonStyle _style = ButtonStyle::Pill;
    /// The line around the button; it follows the button's size.
    Ref<Engine::Node> _border;
};

}
