#include "hub/UsageUpload.h"

#include "host/Window.h"
#include "results/Usage.h"
#include "users/SystemPreferences.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

namespace Quenlow {

namespace {

/// The columns that tell one record from all others.
const QStringList& Columns() {
    static const QStringList columns{"hub_id", "software_id", "year", "month", "day", "student_id", "start", "stop"};
    return columns;
}

AuroraRequest Find(const QVariantList& values) {
    return {AuroraRequest::Software,
            QStringLiteral("select usage_id from usage_data where %1 = ? limit 1").arg(Columns().join(" = ? and ")),
            values};
}

/// The hub makes the key.
AuroraRequest Insert(const QVariantList& values) {
    const QString marks = QStringLiteral(", ?").repeated(values.size());
    return {AuroraRequest::Software,
            QStringLiteral("insert into usage_data (usage_id, %1) values (uuid()%2)").arg(Columns().join(", "), marks),
            values};
}

/// One record for each student who took part and is on the hub.
Engine::Routine SendRecord(Ref<Window> window, QDate month, UsageData data, Ref<HubRun> run) {
    const QStringList names = data.Users();
    QString key;
    for (const QString& name : names) {
        const Ref<UserIcon> student = window->UserManager()->UserIconFromString(name);
        if (!student || student->HubStudentId.isEmpty())
            continue;
        const QVariantList values{window->SystemPreferences()->Hub_Id(),
                                  window->HubId(),
                                  month.year(),
                                  month.month(),
                                  data.Day,
                                  student->HubStudentId,
                                  data.Start,
                                  data.Stop};
        const AuroraRequest find = Find(values);
        const AuroraRequest insert = Insert(values);
        const HubReply entered = co_await HubFindOrInsert(find, insert);
        if (!run->Check(entered, "Usage.HubUpdate error: "))
            co_return;
        key = entered.rows.empty() ? key : entered.rows.front()["usage_id"].toString();
    }
    if (!key.isEmpty())
        Usage::SetUploaded(month, data, key);
}

Engine::Routine SendMonth(Ref<Window> window, QDate month, Ref<HubRun> run) {
    const std::vector<UsageData> records = Usage::GetData(month);
    for (const UsageData& data : records) {
        if (data.User.isEmpty() || !data.HubId.isEmpty())
            continue;
        const Ref<Engine::RunningRoutine> sending = Window::RunRoutine(SendRecord(window, month, data, run));
        co_await Engine::Finish(sending);
        if (run->Lost())
            co_return;
    }
    Usage::EndUpload(month);
}

}

Engine::Routine UsageUpload::SendAll(Ref<Window> window, Ref<HubRun> run) {
    if (window->SystemPreferences()->Hub_Id().isEmpty() || window->HubId().isEmpty())
        co_return;
    const std::vector<QDate> months = Usage::GetMonths();
    for (const QDate month : months) {
        // A month goes one exchange after it was sent, so that there is never a moment without either copy.
        if (Usage::IsUploaded(month)) {
            Usage::Delete(month);
            continue;
        }
        const Ref<Engine::RunningRoutine> sending = Window::RunRoutine(SendMonth(window, month, run));
        co_await Engine::Finish(sending);
        if (run->Lost())
            co_return;
    }
}

}
