#pragma once

#include "framework/CanvasSprite.h"

namespace Quenlow {

enum class HighlightBoxStyle { Line, Dotted, Border };

/// A frame that marks something: a line, a row of dots, or a double line.
class HighlightBox : public CanvasSprite {
public:
    void Init(View& view, double width, double height, Quenlow::Color color, double thickness, HighlightBoxStyle style);
    /// In the colour of the theme.
    void Init(View& view, double width, double height, double thickness, HighlightBoxStyle style);

private:
    void DrawDots(Quenlow::Color color, double diameter);
};

}
