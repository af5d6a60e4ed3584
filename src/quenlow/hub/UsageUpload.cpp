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
    static const QStringList columns{"student_id", "software_id", "year", "month", "day", "start", "stop"};
    return columns;
}

AuroraRequest Find(const QVariantList& values) {
    return {AuroraRequest::Software,
            QStringLiteral("select usage_id from usage_data where %1 = ? limit 1").arg(Columns().join(" = ? and ")),
            values};
}

/// The hub makes the key. The account is the student's own, whichever the device belongs to by now; minutes of a
/// student whom the hub has lost stand in none.
AuroraRequest Insert(const QVariantList& values) {
    const QString marks = QStringLiteral(", ?").repeated(values.size());
    return {AuroraRequest::Software,
            QStringLiteral("insert into usage_data (usage_id, hub_id, %1) values (uuid(), "
                           "coalesce((select hub_id from students where student_id = ?), '')%2)")
                .arg(Columns().join(", "), marks),
            QVariantList{values.first()} + values};
}

/// Everybody who took part and is on the hub.
QStringList StudentsOf(const UsageData& data, const Window& window) {
    QStringList ids = data.StudentIds;
    const QStringList names = data.Users();
    if (ids.isEmpty())
        ids.resize(names.size());
    for (qsizetype i = 0; i < ids.size(); ++i)
        if (const Ref<UserIcon> student = window.UserManager()->UserIconFromString(names.value(i));
            student && ids[i].isEmpty())
            ids[i] = student->HubStudentId;
    ids.removeAll(QString());
    return ids;
}

/// One row for each student.
Engine::Routine SendRecord(Ref<Window> window, QDate month, UsageData data, Ref<HubRun> run) {
    const QStringList students = StudentsOf(data, *window);
    QString key;
    for (const QString& student : students) {
        const QVariantList values{student,  window->HubId(), month.year(), month.month(),
                                  data.Day, data.Start,      data.Stop};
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
    if (window->HubId().isEmpty())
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
