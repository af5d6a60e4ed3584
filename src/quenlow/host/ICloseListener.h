#pragma once

namespace Quenlow {

class View;

/// Is told by a view that it closes.
class ICloseListener {
public:
    virtual ~ICloseListener() = default;
    virtual void ViewClosing(View& view) = 0;
};

}
