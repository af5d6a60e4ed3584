#pragma once

#include "host/UsageEvent.h"
#include "results/UsageData.h"

#include <QDate>

#include <vector>

namespace Quenlow {

/// How long each student uses the program. There is a file for each month, with a record for each stretch of use. One
/// that lasts over midnight becomes two.
class Usage {
public:
    /// Somebody logs in or off, or the program goes to the background and comes back. The name counts for log-ins only:
    /// it is that of the student or group, and empty for the guest.
    static void HandleEvent(UsageEvent event, const QString& user = {});

    // --- What was recorded ---

    /// The first days of all months with records, in their order.
    static std::vector<QDate> GetMonths();
    static bool HasUsageData() { return !GetMonths().empty(); }
    static std::vector<UsageData> GetData(QDate month);
    /// False when there are no records of that month.
    static bool Delete(QDate month);

    // --- What the hub has got of it ---

    /// True when the last upload left nothing to send and nothing has been recorded since.
    static bool IsUploaded(QDate month);
    /// The hub has this record under that key. One that has gone on in the meantime must be sent again.
    static void SetUploaded(QDate month, const UsageData& data, const QString& hubId);
    /// Notes whether there is anything left to send.
    static void EndUpload(QDate month);
};

}
