#pragma once

#include "core/Ref.h"
#include "geometry/Color.h"

#include <optional>

namespace Quenlow {

class FontDef;
class NativeControl;
class Text;
class TextResource;

/// The caption to the left of a control. It goes where the control goes.
class SideCaption {
public:
    /// Above and below a control with a caption that a group box places.
    static constexpr double GroupBoxSpacing = 6;
    /// How far a caption stands from its control, unless something else is asked for.
    static double DefaultSpacing(const FontDef* font);

    Ref<Text> Label() const { return _label; }
    /// Takes a caption that has its place already, in place of the one before.
    void SetLabel(Text* label, double spacing);
    /// Puts the control beside the caption.
    void PlaceControl(NativeControl& control) const;
    /// Puts the caption beside the control.
    void Follow(const NativeControl& control) const;

    void SetActive(bool active) const;
    void SetVisible(bool visible) const;
    void SetRolloverHelp(TextResource* help) const;
    void Purge();

private:
    Ref<Text> _label;
    double _spacing = 0;
};

}
