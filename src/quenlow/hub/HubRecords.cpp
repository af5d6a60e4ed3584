#include "hub/HubRecords.h"

#include "engine/Scene.h"
#include "files/Error.h"
#include "hub/HubRequest.h"
#include "hub/HubUtils.h"

namespace Quenlow {

namespace {

/// One field of each row.
std::vector<int> Column(const HubReply& reply, int HubUsageData::*field) {
    std::vector<int> values;
    for (const HubUsageData& row : reply.All<HubUsageData>())
        values.push_back(row.*field);
    return values;
}

Engine::Routine SaveCloudEnabled(HubSoftwarePreferences row, Aurora::QueryResult queryResult) {
    const AuroraRequest find = HubRows::Find(row, {"student_id", "software_id"});
    const HubReply found = co_await HubRequest(find);
    if (found.Failed()) {
        queryResult(find, {}, found.error);
        co_return;
    }
    if (found.Found())
        Error::WriteLine("Already existed!!!");
    row.date = HubUtils::Never();
    const QStringList columns{"student_id", "software_id", "cloud_enabled", "date"};
    const AuroraRequest insert = HubRows::Insert(row, columns);
    const Ref<Engine::RunningRoutine> writing = Engine::Scene::RunRoutine(
        found.Found() ? row.UpdateCloudEnabled(queryResult) : Aurora::QueryEnumerator(insert, queryResult));
    co_await Engine::Finish(writing);
}

}

Ref<Engine::RunningRoutine> HubUsageData::GetUsageYears(const QString& hubId, UsageYearsResult result) {
    const AuroraRequest request(DatabaseName, "select distinct year from usage_data where hub_id = ? order by year",
                                {hubId});
    return HubRequest::Start(request, [result](const HubReply& reply) { result(Column(reply, &HubUsageData::year)); });
}

Ref<Engine::RunningRoutine> HubUsageData::GetUsageMonths(const QString& hubId, int year, UsageMonthsResult result) {
    const AuroraRequest request(DatabaseName,
                                "select distinct month from usage_data where hub_id = ? and year = ? order by month",
                                {hubId, year});
    return HubRequest::Start(
        request, [year, result](const HubReply& reply) { result(year, Column(reply, &HubUsageData::month)); });
}

Ref<Engine::RunningRoutine> HubUsageData::GetUsageData(const QString& hubId, int year, int month,
                                                       UsageDataResult result) {
    const AuroraRequest request(DatabaseName,
                                "select * from usage_data where hub_id = ? and year = ? and month = ? "
                                "order by year, month, day, start",
                                {hubId, year, month});
    return HubRequest::Start(request, [=](const HubReply& reply) { result(year, month, reply.All<HubUsageData>()); });
}

Ref<Engine::RunningRoutine> HubUsageData::DeleteMonth(const QString& hubId, int year, int month,
                                                      UsageDeleteResult result) {
    const AuroraRequest request(DatabaseName, "delete from usage_data where hub_id = ? and year = ? and month = ?",
                                {hubId, year, month});
    return HubRequest::Start(request, [=](const HubReply& reply) { result(year, month, reply.error); });
}

Engine::Routine HubSoftwarePreferences::UpdateCloudEnabled(Aurora::QueryResult queryResult) const {
    return Aurora::QueryEnumerator(HubRows::Update(*this, {"student_id", "software_id"}, {"cloud_enabled"}),
                                   queryResult);
}

Engine::Routine HubSoftwarePreferences::SaveNewCloudEnabled(Aurora::QueryResult queryResult) const {
    return SaveCloudEnabled(*this, queryResult);
}

Ref<Engine::RunningRoutine> HubUserLoginLog::InsertLoginEntry(const QString& userId, bool success,
                                                              Aurora::QueryResult queryResult) {
    const HubUserLoginLog row{HubUtils::NewId(), userId, HubUtils::Now(), success};
    return Aurora::Query(HubRows::Insert(row), queryResult);
}

Ref<Engine::RunningRoutine> HubUserDownloadLog::InsertDownloadLogEntry(const QString& userId, const QString& s3key,
                                                                       Aurora::QueryResult queryResult) {
    const HubUserDownloadLog row{HubUtils::NewId(), userId, s3key, HubUtils::Now()};
    return Aurora::Query(HubRows::Insert(row), queryResult);
}

}
