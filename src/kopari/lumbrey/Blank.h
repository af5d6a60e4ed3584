#pragma once

#include "controls/Button.h"
#include "lumbrey/BaseView.h"

namespace Lumbrey {

/// Nothing but the backdrop, for a program that nobody is logged in to.
class Blank : public BaseView {
public:
    void Init(Kopari::KopWindow& window) {
        BaseView::Init(window);
        ExitButton()->SetVisible(false);
    }
};

}
