#pragma once

namespace Quenlow {

class KeyDownEvent;

/// Is offered pressed keys that neither switch scanning nor the focused control wanted. An element whose view lets
/// the pointer pass gets none.
class IKeyDownHandler {
public:
    virtual ~IKeyDownHandler() = default;
    /// True when the key was of use; nobody else is asked then.
    virtual bool HandleKeyDown(KeyDownEvent& key) = 0;
};

}
