#include "results/Usage.h"

#include "engine/Scene.h"
#include "files/FilePath.h"
#include "files/XmlDocument.h"
#include "files/XmlUtils.h"
#include "host/Window.h"
#include "resources/TextResource.h"
#include "users/SystemPreferences.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

#include <QDir>
#include <QRegularExpression>

#include <algorithm>

namespace Quenlow {

namespace {

constexpr QLatin1String Folder("Usage");
/// Who is away for longer begins a new stretch.
constexpr qint64 LongestBreak = 3 * 60;

/// The stretch that is going on.
struct Running {
    std::optional<QString> user;
    QDateTime since;
    /// When the program went to the background, while it is there.
    std::optional<QDateTime> away;
};

int MinuteOf(const QDateTime& time) {
    return time.time().msecsSinceStartOfDay() / 60'000;
}

QString PathOf(QDate month, bool create = false) {
    return FilePath::GetPath(Folder, month.toString("yyyy.MM.'xml'"), create);
}

pugi::xml_node MakeRoot(XmlDocument& document, const Window& window, QDate date) {
    pugi::xml_node root = document.Native().append_child("Usage");
    XmlUtils::SetAttribute(root, "Program", window.ProgramTitle()->Text());
    XmlUtils::SetAttribute(root, "Year", QString::number(date.year()));
    XmlUtils::SetAttribute(root, "Month", QString::number(date.month()));
    return root;
}

/// The record as the file has it from an earlier time; tests false when it isn't there.
pugi::xml_node Find(const pugi::xml_node& root, const UsageData& data) {
    return root.find_child([&data](const pugi::xml_node& node) { return UsageData::Read(node).BeganWith(data); });
}

/// Nothing when the hub knows none of them.
QStringList HubIdsOf(const QStringList& names, const Window& window) {
    QStringList ids;
    for (const QString& name : names) {
        const Ref<UserIcon> student = window.UserManager()->UserIconFromString(name);
        ids += student ? student->HubStudentId : QString();
    }
    return ids.join(QString()).isEmpty() ? QStringList() : ids;
}

/// The guest's minutes stay on the device.
bool IsEveryRecordSent(const pugi::xml_node& root) {
    return std::ranges::all_of(root.children("Data"), [](const pugi::xml_node& node) {
        const UsageData data = UsageData::Read(node);
        return !data.Valid() || data.User.isEmpty() || !data.HubId.isEmpty();
    });
}

/// Writes a record in its month's file, or takes it out when it has no end.
void Store(const Window& window, const Running& running, int stop) {
    const QDate date = running.since.date();
    UsageData data{*running.user, date.day(), MinuteOf(running.since), stop, {}, {}};
    data.StudentIds = HubIdsOf(data.Users(), window);
    const Ref<XmlDocument> document = FilePath::LoadLog(PathOf(date));
    pugi::xml_node root = document->Root();
    pugi::xml_node record = Find(root, data);
    if (stop <= data.Start) {
        if (!record)
            return;
        root.remove_child(record);
    } else {
        if (!root)
            root = MakeRoot(*document, window, date);
        if (record)
            record.remove_attribute("HubId");
        data.Write(record ? record : root.append_child("Data"));
    }
    // The hub hasn't got all of it any more.
    XmlUtils::SetAttribute(root, "Hub_AllUploaded", "false");
    FilePath::SaveXDocument(PathOf(date, true), *document);
}

void Save(const Window& window, Running& running, const QDateTime& now) {
    // A clock that was set back tells nothing about the time in between.
    if (!running.user || !window.SystemPreferences()->TrackUsage() || now < running.since)
        return;
    const qint64 nights = running.since.date().daysTo(now.date());
    if (nights > 1) {
        // A device that was left on for days; nobody knows how long it was used.
        Store(window, running, -1);
        running.user.reset();
        return;
    }
    if (nights == 1) {
        Store(window, running, UsageData::MinutesPerDay);
        running.since = QDateTime(now.date(), QTime(0, 0));
    }
    Store(window, running, MinuteOf(now));
}

}

void Usage::HandleEvent(UsageEvent event, const QString& user) {
    const Ref<Window> window = Window::MainWindow();
    if (!window)
        return;
    Running& running = Window::State<Running>();
    const QDateTime now = Engine::Scene::Current()->Device().Today();
    if (event == UsageEvent::Resume) {
        if (running.away && running.away->secsTo(now) > LongestBreak)
            running.since = now;
        running.away.reset();
        return;
    }
    Save(*window, running, running.away.value_or(now));
    if (event == UsageEvent::Suspend)
        running.away = now;
    else if (event == UsageEvent::Login)
        running = {user, now, {}};
    else
        running.user.reset();
}

std::vector<QDate> Usage::GetMonths() {
    static const QRegularExpression name("^(\\d{4})\\.(\\d\\d)\\.xml$");
    std::vector<QDate> months;
    for (const QString& file : QDir(FilePath::GetPath(Folder, {})).entryList(QDir::Files)) {
        const QRegularExpressionMatch match = name.match(file);
        if (const QDate month(match.captured(1).toInt(), match.captured(2).toInt(), 1); month.isValid())
            months.push_back(month);
    }
    std::ranges::sort(months);
    return months;
}

std::vector<UsageData> Usage::GetData(QDate month) {
    const Ref<XmlDocument> document = FilePath::LoadLog(PathOf(month));
    std::vector<UsageData> records;
    for (const pugi::xml_node& node : document->Root().children("Data"))
        if (const UsageData data = UsageData::Read(node); data.Valid())
            records.push_back(data);
    return records;
}

bool Usage::Delete(QDate month) {
    const QString path = PathOf(month);
    if (!FilePath::FileExists(path))
        return false;
    FilePath::Delete(path);
    return true;
}

bool Usage::IsUploaded(QDate month) {
    const Ref<XmlDocument> document = FilePath::LoadLog(PathOf(month));
    return XmlUtils::GetBoolAttribute(document->Root(), "Hub_AllUploaded", false) &&
           IsEveryRecordSent(document->Root());
}

void Usage::SetUploaded(QDate month, const UsageData& data, const QString& hubId) {
    const Ref<XmlDocument> document = FilePath::LoadLog(PathOf(month));
    const pugi::xml_node record = Find(document->Root(), data);
    if (!record || UsageData::Read(record).Stop != data.Stop)
        return;
    XmlUtils::SetAttribute(record, "HubId", hubId);
    FilePath::SaveXDocument(PathOf(month), *document);
}

void Usage::EndUpload(QDate month) {
    const Ref<XmlDocument> document = FilePath::LoadLog(PathOf(month));
    if (!document->Root())
        return;
    XmlUtils::SetAttribute(document->Root(), "Hub_AllUploaded", IsEveryRecordSent(document->Root()) ? "true" : "false");
    FilePath::SaveXDocument(PathOf(month), *document);
}

}
