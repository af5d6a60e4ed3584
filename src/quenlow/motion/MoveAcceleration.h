#pragma once

namespace Quenlow {

/// Whether a movement speeds up at its start, slows down at its end, or both.
enum class MoveAcceleration { None, Accelerate, Decelerate, Both };

}
