#pragma once

#include "lumbrey/BaseView.h"

namespace Lumbrey {

/// The title picture. After a while, or at a press, the student is asked to log in.
class SplashScreen : public BaseView {
public:
    void Init(Kopari::KopWindow& window);

    void OnMouseDown(Quenlow::Point mouse, int clicks) override;

protected:
    void AfterTransition() override;
};

}
