#pragma once

namespace Quenlow {

/// The way of a stroke over the screen; `Up` leads towards its top.
enum class SwipeDirection { Left, Right, Up, Down };

}
