#include "hub/HubErrorLog.h"

#include "hub/HubRequest.h"
#include "hub/HubUtils.h"

namespace Quenlow {

Engine::Routine HubErrorLog::LogErrorToHub(QString hubId, QString version, QString error) {
    const QString now = HubUtils::ToSql(HubUtils::Now());
    const QVariantList key{hubId, version, error};
    const AuroraRequest find(AuroraRequest::Hub,
                             "select * from error_log where software_id = ? and software_version = ? and error = ? "
                             "limit 1",
                             key);
    const HubReply found = co_await HubRequest(find);
    if (found.Found()) {
        const QVariant id = found.rows.front()["error_id"].toVariant();
        bool isNumber = false;
        const int count = found.rows.front()["count"].toVariant().toInt(&isNumber);
        if (id.toString().isEmpty() || !isNumber)
            co_return;
        const QVariantList values{now, count + 1, id};
        const AuroraRequest update(AuroraRequest::Hub, "update error_log set date = ?, count = ? where error_id = ?",
                                   values);
        co_await HubRequest(update);
    } else if (found.FoundNothing()) {
        const QVariantList values{hubId, version, now, 1, error};
        const AuroraRequest insert(AuroraRequest::Hub,
                                   "insert into error_log (error_id, software_id, software_version, date, count, "
                                   "error) values (uuid(), ?, ?, ?, ?, ?)",
                                   values);
        co_await HubRequest(insert);
    }
}

}
