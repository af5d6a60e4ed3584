#pragma once

namespace Quenlow {

/// What the record of the program's use hears of.
enum class UsageEvent { Login, Logoff, Suspend, Resume, Quit };

}
