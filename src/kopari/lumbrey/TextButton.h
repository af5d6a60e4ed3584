#pragma once

#include "controls/Button.h"

namespace Lumbrey {

/// An arrow that plays something, with its words beside it. Both are pressed as one.
class TextButton : public Quenlow::Button {
public:
    void Init(Quenlow::View& view, const QString& words);

    /// The arrow and the words, with some room around them, from the corner of the arrow.
    const Quenlow::Rect& ButtonBounds() const { return _buttonBounds; }

private:
    Quenlow::Rect _buttonBounds;
};

}
