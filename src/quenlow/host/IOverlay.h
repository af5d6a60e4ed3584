#pragma once

namespace Quenlow {

/// Marks a view that floats above all others and is only there to be seen, such as a notice: the pointer, the keys and
/// switch scanning go on with what lies below it.
class IOverlay {
public:
    virtual ~IOverlay() = default;
};

}
