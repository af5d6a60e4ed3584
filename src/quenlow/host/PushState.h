#pragma once

namespace Quenlow {

/// Whether something that can be pressed is pressed.
enum class PushState { Up, Down };

}
