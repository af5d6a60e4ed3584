/*
 * Reads and deletes an account's usage on the hub, month by month. GetMonths must have succeeded
 * before GetData, because it also fetches the names that GetData puts in place of student ids.
 * Both report a null pointer instead of a list when there is nothing to go by.
 */
#include "results/HubUsage.h"

#include "engine/Scene.h"
#include "files/Error.h"
#include "hub/HubRequest.h"
#include "hub/StudentNames.h"

namespace Quenlow {

Engine::Routine HubUsage::Load(Ref<HubUsage> source, std::function<void(const std::vector<QDate>*)> result) {
    const QVariantList account{source->_account};
    const AuroraRequest findStudents(AuroraRequest::Software,
                                     "select student_id, username from students where hub_id = ?", account);
    const HubReply students = co_await HubRequest(findStudents);
    const AuroraRequest findMonths(AuroraRequest::Software,
                                   "select distinct year, month from usage_data where hub_id = ? order by year, month",
                                   account);
    const HubReply found = co_await HubRequest(findMonths);
    // Without their names all students would count as guests.
    if (students.Failed() || found.Failed()) {
        Error::WriteLine("Usage from the hub: " + students.error + found.error);
        result(nullptr);
        co_return;
    }
    // Replaced only once both requests have succeeded, so a failure leaves the earlier names in
    // place.
    source->_names = StudentNames::Of(students.All<HubResultStudent>());
    std::vector<QDate> months;
    // Rows that make no real date, such as month 13, are passed over.
    for (const HubUsageData& row : found.All<HubUsageData>())
        if (const QDate month(row.year, row.month, 1); month.isValid())
            months.push_back(month);
    result(&months);
}

void HubUsage::GetMonths(std::function<void(const std::vector<QDate>*)> result) {
    Engine::Scene::RunRoutine(Load(this, std::move(result)));
}

void HubUsage::GetData(QDate month, std::function<void(const std::vector<Record>*)> result) {
    // Holds the object until the reply comes, since the names are looked up only then.
    const auto show = [source = Ref<HubUsage>(this), result](int, int, const std::vector<HubUsageData>& rows) {
        std::vector<Record> records;
        for (const HubUsageData& row : rows) {
            // A record that stops before it starts would give a negative time and is dropped; one
            // that stops as it starts counts with 0.
            if (row.day < 1 || row.stop < row.start)
                continue;
            // An id without a name gives an empty one, which stands for a guest.
            const auto name = source->_names.find(row.student_id);
            records.push_back(
                {row.day, row.stop - row.start, {name == source->_names.end() ? QString() : name->second}});
        }
        // A month without records isn't there at all: the answer hasn't come.
        result(records.empty() ? nullptr : &records);
    };
    HubUsageData::GetUsageData(_account, month.year(), month.month(), show);
}

void HubUsage::Delete(QDate month, std::function<void(bool)> finished) {
    // An empty error text means success.
    HubUsageData::DeleteMonth(_account, month.year(), month.month(), [finished](int, int, const QString& error) {
        if (!error.isEmpty())
            Error::WriteLine("Usage on the hub: " + error);
        finished(error.isEmpty());
    });
}

}
