#pragma once

namespace Quenlow {

class UserIcon;

/// Is told by the window that somebody else uses the program now.
class IUserListener {
public:
    virtual ~IUserListener() = default;
    /// Null stands for the guest.
    virtual void UserChanging(UserIcon* newUser) = 0;
};

}
