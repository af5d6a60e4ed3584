#pragma once

#include "controls/DropList.h"

#include <QStringList>

namespace Quenlow {

class UserIcon;

/// The list of students in the log-in dialog. A switch steps only through those who work with one: with anybody else
/// chosen, whoever needs the switch could go no further.
class NameList : public DropList {
public:
    Ref<UserIcon> Selected() const { return SelectionData().As<UserIcon>(); }
    /// The entry with that name, whatever blanks are around it and whatever letters are capitals; -1 for none. The
    /// on-screen keyboard has no accents and one apostrophe, so they only count where two names differ by nothing else.
    int FindName(const QString& typed) const;

    /// The names of all who work with a switch, as `UserManager` knows them.
    const QStringList& SwitchUsers() const;
    /// Somebody's settings are others by now.
    void ForgetSwitchUsers() { _switchUsers.reset(); }

    void ScanSelect() override {
        // Settings that couldn't be read may be back.
        ForgetSwitchUsers();
        SetSelection(NextForSwitch());
    }
    bool WantsToScan() const override;

private:
    /// -1 when there is nobody else.
    int NextForSwitch() const;

    /// It takes a look into the settings of everybody, so it is made only when it is needed.
    mutable std::optional<QStringList> _switchUsers;
    mutable TimeSpan _lookedAt{};
};

}
