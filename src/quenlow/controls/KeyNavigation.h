#pragma once

#include "core/Ref.h"

#include <vector>

namespace Quenlow {

class NativeControl;
class View;
class Window;

/// How somebody who works with the keys alone gets around: Tab goes through all that can be pressed on a page or in a
/// dialog, Enter presses it, and Escape leaves.
class KeyNavigation {
public:
    /// Where Tab stops, in the order of reading. What stands in a group box or a view stays together. The control from
    /// which Tab goes on is always among them, also when it has disappeared.
    static std::vector<Ref<NativeControl>> Controls(const View& page, NativeControl* from = nullptr);
    /// The page or dialog that a view is part of.
    static Ref<View> PageOf(View& view);

    /// Where nothing hears the keys yet, Tab goes on where it was when the page was left, or behind a text box that
    /// Enter has finished, or else begins with the first or last control.
    static void Enter(const Window& window, bool forward);
    /// Presses the button that leads out.
    static void Leave(const Window& window);
};

}
