#pragma once

#include "framework/View.h"

namespace Quenlow {

class DropList;
class ScrollList;

/// The open list of a drop list. It lies above everything until an entry is chosen or the user presses beside it.
class DropListPopup : public View {
public:
    /// The list is at most so high, and as wide as its longest entry.
    void Init(DropList& owner, double height);

    void OnMouseDown(Point mouse, int clicks) override;

private:
    /// Below the closed box, or above it where there is more room.
    void Place(const Rect& box, double height);

    Weak<DropList> _dropList;
    Ref<ScrollList> _choices;
    TimeSpan _openedAt{};
};

}
