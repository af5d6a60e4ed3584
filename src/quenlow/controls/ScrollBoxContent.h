/*
 * A transparent sprite that holds what a box scrolls and gives its contents a weak way back to
 * that box.
 */
#pragma once

#include "controls/ScrollBox.h"

namespace Quenlow {

/// What a scroll box shows a part of.
class ScrollBoxContent : public NativeSprite {
public:
    void Init(Quenlow::ScrollBox& box, Quenlow::Size size) {
        NativeSprite::Init(*box.Owner(), size);
        SetName("ScrollContent");
        SetBackColor(Colors::Transparent());
        _box = &box;
    }

    Ref<Quenlow::ScrollBox> ScrollBox() const { return _box.Lock(); }
    // The origin when there is no box to ask.
    Point ScrollOffset() const { return _box ? _box->ScrollOffset() : Point(); }

private:
    Weak<Quenlow::ScrollBox> _box;
};

}
