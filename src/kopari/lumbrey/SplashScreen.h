#pragma once

#include "lumbrey/BaseView.h"

namespace Lumbrey {

/// The title picture, until the window asks the student to log in. A press brings that forward.
class SplashScreen : public BaseView {
public:
    void Init(Kopari::KopWindow& window);

    void OnMouseDown(Quenlow::Point mouse, int clicks) override;
};

}
