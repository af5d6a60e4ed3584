#pragma once

#include "framework/View.h"
#include "host/IOverlay.h"

namespace Quenlow {

class Achievement;
class Text;

/// Tells a student of something achieved: a band in the middle of the screen that floats up and fades away. Whatever
/// the student is doing goes on below it.
class AchievementNotice : public View, public IOverlay {
public:
    void Init(Quenlow::Window& window, Achievement& achievement);

private:
    /// Starts to float and to fade.
    void Main();

    Ref<Text> _label;
};

}
