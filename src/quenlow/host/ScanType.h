#pragma once

namespace Quenlow {

/// How many switches a student uses in place of the pointer.
enum class ScanType {
    Disabled,
    /// The highlight moves by itself, the switch selects.
    SingleSwitch,
    /// One switch moves the highlight, the other selects.
    DoubleSwitch
};

}
