#pragma once

#include "framework/CanvasSprite.h"

namespace Quenlow {

/// A row of dots near the bottom of the window that shows how far something has come. A dot can be pressed to get
/// there.
class ProgressDots : public CanvasSprite {
public:
    static constexpr double Border = 5;
    static constexpr double Diameter = 12;

    void Init(View& owner, int dots, double width);

    /// Marks a position; one above the number of dots hides them all.
    void UpdateProgress(int position);
    int Current() const { return _current; }
    int Max() const { return _max; }
    void SetMax(int dots);
    /// Calls the listener with the dot that was pressed. Only with a listener do the dots take presses.
    void SetOnDotSelect(Object* listener, Event<int>::Handler onDotSelect);

    // These show with the next position.
    /// Marks only the current dot, not those before it.
    bool OnlyShowCurrent = false;
    Quenlow::Color FillColor = Colors::Transparent();
    Quenlow::Color SelectedColor = Colors::White();

    void OnMouseDown(Point mouse, int clicks) override;

private:
    int _max = 0;
    int _current = 0;
    Event<int> _onDotSelect;
    /// Where each dot takes presses.
    std::vector<Rect> _dots;
};

}
