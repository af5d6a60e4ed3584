/*
 * Draws a slider from a bar, a fill and a knob, and turns the mouse and the arrow keys into a
 * number. Input and changed limits go through SetValue, which brings the number into range, moves
 * the parts and queues the command if it really changed. PlaceParts turns the value into
 * positions, and SlideTo does the reverse. The caption follows the slider's bounds and shares its
 * look and visibility.
 */
#include "controls/Slider.h"

#include "controls/GroupBox.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "geometry/RectUtils.h"
#include "host/KeyEvent.h"
#include "resources/Embedded.h"

#include <algorithm>
#include <cmath>

namespace Quenlow {

namespace {

/// The height of the bar; the knob is as high as the slider.
constexpr double BarHeight = 14;
/// How much of its range a slider without whole values moves with one key.
constexpr double KeyStep = 0.1;

}

// Making and placing

void Slider::Init(View& owner, FontDef* font, double width, double height) {
    NativeControl::Init(owner, *CreateImage(), font);
    // Called on the base by name: the slider's own SetBackColor tints the bar, which doesn't exist
    // yet.
    NativeControl::SetBackColor(Colors::Transparent());
    SetSize({width, height});
    _bar = Make<Sprite>(owner, *Embedded::GetEmbeddedSprite("box2.png"));
    _fill = Make<Sprite>(owner, *Embedded::GetEmbeddedSprite("box1.png"));
    _knob = Make<Sprite>(owner, *Embedded::RadioOff());
    for (const Ref<NativeSprite>& part : {_bar, _fill, _knob}) {
        part->SetIgnoreMouse(true);
        part->MoveWith(this, 0, 0, 0);
    }
    PlaceParts();
}

void Slider::Init(View& owner, double width) {
    Init(owner, nullptr, width, DefaultHeight);
}

void Slider::Init(GroupBox& group, TextResource* caption, double width) {
    // The group box must have a font, as its height becomes that of the slider.
    Init(*group.Owner(), group.Font(), width, group.Font()->Height());
    const double spacing = SideCaption::DefaultSpacing(Font());
    // While the group box places the slider, _caption has no label yet, so Follow doesn't move the
    // caption meanwhile.
    _caption.SetLabel(group.AutoPlaceWithCaption(*this, caption, spacing, SideCaption::GroupBoxSpacing), spacing);
}

void Slider::Init(Text& caption, double width) {
    Init(*caption.Owner(), caption.Font(), width, caption.Font()->Height());
    PlaceWithCaption(&caption);
}

void Slider::PlaceWithCaption(Text* label, std::optional<double> captionSpacing) {
    _caption.SetLabel(label, captionSpacing.value_or(SideCaption::DefaultSpacing(Font())));
    _caption.PlaceControl(*this);
}

void Slider::PlaceParts() {
    // Without a range the share is 0, which also avoids dividing by zero.
    const double share = _max > _min ? (_value - _min) / (_max - _min) : 0;
    // The knob is as wide as it is high, so it travels the width less one knob. At 120 by 20 and a
    // share of 0.25, it starts at 25 and the fill ends at 35, under its middle.
    const double knob = Height(), left = share * (Width() - knob);
    const double bar = std::min(BarHeight, Height()), top = RectUtils::Centered(bar, Height());
    _bar->SetBounds({0, top, Width(), bar});
    _fill->SetBounds({0, top, left + knob / 2, bar});
    _knob->SetBounds({left, 0, knob, knob});
}

void Slider::OnBoundsChanged() {
    NativeControl::OnBoundsChanged();
    PlaceParts();
    _caption.Follow(*this);
}

// The value

void Slider::SetValue(double value) {
    // Rounds before clamping, so rounding can't lead past an end. std::clamp needs ends in order;
    // if the minimum is above the maximum, as between two calls that set them, the value becomes
    // the minimum.
    value = std::clamp(_wholeValues ? std::round(value) : value, _min, std::max(_min, _max));
    // No change, no command. Setting the same value again is silent.
    if (value == _value)
        return;
    _value = value;
    PlaceParts();
    if (const Ref<View> view = Owner(); view && _valueChanged)
        view->QueueCommand(_valueChanged.SubCommand(_value));
}

void Slider::SetMinValue(double value) {
    _min = value;
    SetValue(_value);
    // SetValue returns early if the value still fits, but the knob has to move all the same: 5 is
    // half of 0 to 10, yet a quarter of 0 to 20.
    PlaceParts();
}

void Slider::SetMaxValue(double value) {
    _max = value;
    SetValue(_value);
    PlaceParts();
}

void Slider::SetWholeValues(bool whole) {
    _wholeValues = whole;
    SetValue(_value);
}

void Slider::SlideTo(Point mouse) {
    const Rect bounds = ActualBounds();
    const double knob = bounds.Height, way = bounds.Width - knob;
    // Brings the middle of the knob under the mouse. With the slider at 100, 120 wide and 20 high,
    // a mouse at 160 gives (160 - 100 - 10) / 100, half the range. A slider no wider than its knob
    // has no way to go and keeps its value.
    if (way > 0)
        SetValue(_min + std::clamp((mouse.X - bounds.X - knob / 2) / way, 0.0, 1.0) * (_max - _min));
}

void Slider::OnMouseDown(Point mouse, int clicks) {
    NativeControl::OnMouseDown(mouse, clicks);
    SlideTo(mouse);
}

void Slider::OnMouseMove(Point mouse) {
    NativeControl::OnMouseMove(mouse);
    SlideTo(mouse);
}

bool Slider::OnFocusedKeyDown(KeyDownEvent& key) {
    const KeyInfo pressed = key.KeyInfo();
    if (pressed != KeyInfo::Left() && pressed != KeyInfo::Right())
        return false;
    // From 0 to 5 a key moves it by 0.5, or by 1 with whole values.
    const double step = _wholeValues ? 1 : KeyStep * (_max - _min);
    SetValue(_value + (pressed == KeyInfo::Left() ? -step : step));
    // The key counts as used even at an end, where the value stays.
    return true;
}

// The look

void Slider::SetBackColor(Quenlow::Color color) {
    _backColor = color;
    UpdateColors();
}

void Slider::SetColor(Quenlow::Color color) {
    _fillColor = color;
    UpdateColors();
}

void Slider::SetHandleColor(Quenlow::Color color) {
    _handleColor = color;
    UpdateColors();
}

// Needs the parts that Init makes. The chosen colours are kept while the slider is inactive, so
// they come back when it is active again.
void Slider::UpdateColors() {
    _bar->SetBackColor(Active() ? _backColor : DisabledColor);
    _fill->SetBackColor(Active() ? _fillColor : DisabledColor);
    _knob->SetBackColor(Active() ? _handleColor : DisabledColor);
    _caption.SetActive(Active());
}

void Slider::SetActive(bool active) {
    NativeControl::SetActive(active);
    UpdateColors();
}

void Slider::SetVisible(bool visible) {
    NativeControl::SetVisible(visible);
    _caption.SetVisible(visible);
}

void Slider::SetRolloverHelp(TextResource* help) {
    NativeControl::SetRolloverHelp(help);
    _caption.SetRolloverHelp(help);
}

}
