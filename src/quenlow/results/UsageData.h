#pragma once

#include <QString>
#include <QStringList>

#include <pugixml.hpp>

namespace Quenlow {

/// A stretch of time in which somebody used the program, within one day.
struct UsageData {
    static constexpr int MinutesPerDay = 24 * 60;

    /// A student's name, or those of a group joined by commas; empty for the guest.
    QString User;
    /// Of the month.
    int Day = 0;
    /// Minutes after midnight.
    int Start = -1, Stop = -1;
    /// Its key on the hub; empty until it was sent there.
    QString HubId;
    /// Who they were on the hub when it was recorded, in the order of `Users`; empty for those whom it didn't know. A
    /// name may belong to another student later.
    QStringList StudentIds;

    static UsageData Read(const pugi::xml_node& element);
    void Write(pugi::xml_node element) const;

    bool Valid() const;
    int Minutes() const { return Stop - Start; }
    /// Everybody who took part; the guest's name is empty.
    QStringList Users() const;
    /// The same people in the same minutes.
    bool IsSameTime(const UsageData& other) const;
};

}
