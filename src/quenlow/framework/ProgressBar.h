#pragma once

#include "framework/CanvasSprite.h"

namespace Quenlow {

/// A bar that fills up, with its value written on it, such as "30 / 100".
class ProgressBar : public CanvasSprite {
public:
    enum class Alignment { Left, Center, Right };

    void Init(View& view, double width, double height);

    int Value() const { return _value; }
    void SetValue(int value);
    // These show with the next value.
    int Min = 0;
    int Max = 100;
    Quenlow::Color Background = Colors::White();
    Quenlow::Color Bar = Colors::Red();
    /// Stands between the value and the greatest one; null means "/".
    Ref<TextResource> Divider;

    const Ref<FontDef>& Font() const { return _font; }
    /// Takes the typeface; the size follows that of the bar.
    void SetFont(const FontDef& font);
    Alignment TextAlignment() const { return _alignment; }
    void SetTextAlignment(Alignment alignment);
    void ShowText(bool show);

protected:
    ~ProgressBar() override;

private:
    void UpdateText();

    Ref<FontDef> _font;
    int _value = 0;
    Alignment _alignment = Alignment::Right;
    Ref<Text> _text;
};

}
