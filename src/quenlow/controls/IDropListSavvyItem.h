#pragma once

#include "geometry/Color.h"

namespace Quenlow {

/// Something in a drop list that wants to be written in a colour of its own.
class IDropListSavvyItem {
public:
    virtual ~IDropListSavvyItem() = default;
    virtual Color GetForegroundColor() const = 0;
};

}
