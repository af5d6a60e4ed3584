#pragma once

namespace Quenlow {

/// Can be put out of use and back, such as a button that makes no sense at the moment.
class IActive {
public:
    virtual ~IActive() = default;
    virtual bool Active() const = 0;
    virtual void SetActive(bool active) = 0;
};

}
