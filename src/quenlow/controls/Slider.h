#pragma once

#include "controls/NativeControl.h"
#include "controls/SideCaption.h"
#include "geometry/Colors.h"

namespace Quenlow {

class GroupBox;

/// Sets a number, such as a volume, by sliding a knob from left to right.
class Slider : public NativeControl {
public:
    static constexpr double DefaultHeight = 20;
    /// Of all parts while the slider is inactive.
    static constexpr Quenlow::Color DisabledColor = Colors::LightGray();

    void Init(View& owner, FontDef* font, double width, double height);
    void Init(View& owner, double width);
    /// Placed by the group box, with a caption to its left.
    void Init(GroupBox& group, TextResource* caption, double width);
    /// Beside a caption that has its place already.
    void Init(Text& caption, double width);

    Ref<Text> Label() const { return _caption.Label(); }
    /// Without a spacing it is the height of the font.
    void PlaceWithCaption(Text* label, std::optional<double> captionSpacing = {});

    /// Queued on the view with the new value (a `double`) at each change, also from code.
    const CommandInfo& ValueChangedCommand() const { return _valueChanged; }
    void SetValueChangedCommand(const CommandInfo& command) { _valueChanged = command; }
    double Value() const { return _value; }
    void SetValue(double value);
    double MinValue() const { return _min; }
    void SetMinValue(double value);
    double MaxValue() const { return _max; }
    void SetMaxValue(double value);
    /// Whether it rests on whole numbers only.
    bool WholeValues() const { return _wholeValues; }
    void SetWholeValues(bool whole);

    // These tint the parts: the bar, what lies left of the knob, and the knob.
    Quenlow::Color BackColor() const { return _backColor; }
    void SetBackColor(Quenlow::Color color);
    Quenlow::Color Color() const override { return _fillColor; }
    void SetColor(Quenlow::Color color) override;
    Quenlow::Color HandleColor() const { return _handleColor; }
    void SetHandleColor(Quenlow::Color color);

    void SetActive(bool active) override;
    void SetVisible(bool visible) override;
    void SetRolloverHelp(TextResource* help) override;

    void OnMouseDown(Point mouse, int clicks) override;
    void OnMouseMove(Point mouse) override;
    /// Arrow keys move the knob.
    bool OnFocusedKeyDown(KeyDownEvent& key) override;
    void OnBoundsChanged() override;

private:
    void SlideTo(Point mouse);
    void PlaceParts();
    void UpdateColors();

    CommandInfo _valueChanged = CommandInfo::Create();
    Ref<NativeSprite> _bar, _fill, _knob;
    SideCaption _caption;
    double _value = 0, _min = 0, _max = 1;
    bool _wholeValues = false;
    Quenlow::Color _backColor = Colors::White(), _fillColor = Colors::White(), _handleColor = Colors::White();
};

}
