#pragma once

#include "core/Ref.h"

#include <QDate>
#include <QStringList>

#include <functional>
#include <vector>

namespace Quenlow {

/// Where the minutes of use in a report come from: this device, or the hub.
class UsageSource : public Object {
public:
    /// A stretch of use on one day of a month.
    struct Record {
        int day, minutes;
        /// Everybody who took part; the guest's name is empty.
        QStringList users;
    };

    // Each calls back once: with null when what was asked for can't be had, and with false when the month is still
    // there.

    /// The first days of all months with records, in their order.
    virtual void GetMonths(std::function<void(const std::vector<QDate>* months)> result) = 0;
    virtual void GetData(QDate month, std::function<void(const std::vector<Record>* records)> result) = 0;
    virtual void Delete(QDate month, std::function<void(bool isGone)> finished) = 0;
};

}
