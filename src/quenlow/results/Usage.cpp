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
#include <QTimeZone>

#include <algorithm>

namespace Quenlow {

namespace {

constexpr QLatin1String Folder("Usage");
/// Who is away for longer begins a new stretch.
constexpr std::chrono::minutes LongestBreak(3);

/// The clock on the wall and the program's own, read at the same time.
struct Clocks {
    /// As if there were no summer time: its days always have 24 hours.
    QDateTime wall;
    /// Stands still while the computer sleeps, and nobody sets it.
    TimeSpan program;

    static Clocks Read() {
        Engine::Platform& device = Engine::Scene::Current()->Device();
        const QDateTime today = device.Today();
        return {{today.date(), today.time(), QTimeZone::utc()}, device.Now()};
    }
};

int MinuteOf(const QDateTime& time) {
    return time.time().msecsSinceStartOfDay() / 60'000;
}

/// A record as it stands in the file of its month, if it does, and where it has to end.
struct Change {
    QDate date;
    UsageData record;
    int stop;
};

/// The stretch that is going on.
struct Running {
    std::optional<QString> user;
    QDateTime since;
    /// Where its record ends in the file; negative while there is none.
    int stored = -1;
    /// When the program went to the background, while it is there.
    std::optional<QDateTime> away;
    /// As they were last seen.
    Clocks clocks;
    Ref<Engine::RunningRoutine> watch;
    /// What couldn't be written yet, as on a full disk.
    std::vector<Change> waiting;

    void Begin(const QDateTime& at) {
        since = at;
        stored = -1;
    }
    /// As it stands in the file.
    UsageData Record() const { return {*user, since.date().day(), MinuteOf(since), stored, {}, {}}; }
    bool IsChangedBy(const Change& change) const {
        return user && change.date == since.date() && change.record.IsSameTime(Record());
    }
};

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

/// Tests false when it isn't there.
pugi::xml_node Find(const pugi::xml_node& root, const UsageData& data) {
    return root.find_child([&data](const pugi::xml_node& node) { return UsageData::Read(node).IsSameTime(data); });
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

/// Writes a record in its month's file, or takes it out when it has no end. False when it can't be written.
bool Write(const Window& window, const Change& change) {
    const Ref<XmlDocument> document = FilePath::LoadLog(PathOf(change.date));
    pugi::xml_node root = document->Root();
    pugi::xml_node record = Find(root, change.record);
    UsageData data = change.record;
    data.Stop = change.stop;
    if (data.Stop <= data.Start) {
        if (!record)
            return true;
        root.remove_child(record);
    } else {
        if (!root)
            root = MakeRoot(*document, window, change.date);
        if (record)
            record.remove_attribute("HubId");
        data.Write(record ? record : root.append_child("Data"));
    }
    // The hub hasn't got all of it any more.
    XmlUtils::SetAttribute(root, "Hub_AllUploaded", "false");
    return FilePath::SaveXDocument(PathOf(change.date, true), *document);
}

void StoreWaiting(const Window& window, Running& running) {
    while (!running.waiting.empty() && Write(window, running.waiting.front())) {
        if (running.IsChangedBy(running.waiting.front()))
            running.stored = running.waiting.front().stop;
        running.waiting.erase(running.waiting.begin());
    }
}

void Store(const Window& window, Running& running, int stop) {
    // What waits of this stretch ends too early by now.
    std::erase_if(running.waiting, [&](const Change& change) { return running.IsChangedBy(change); });
    Change change{running.since.date(), running.Record(), stop};
    change.record.StudentIds = HubIdsOf(change.record.Users(), window);
    if (Write(window, change))
        running.stored = stop;
    else
        running.waiting.push_back(change);
}

void Save(const Window& window, Running& running, const QDateTime& now) {
    // A clock can be set back by a few seconds.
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
        running.Begin({now.date(), QTime(0, 0), QTimeZone::utc()});
    }
    Store(window, running, MinuteOf(now));
}

/// Where the wall's clock jumps, the stretch ends and another one begins: the computer slept, somebody set the clock,
/// or summer time has begun or ended.
void FollowClocks(const Window& window, Running& running) {
    const Clocks before = std::exchange(running.clocks, Clocks::Read());
    const auto passed = std::chrono::duration_cast<std::chrono::milliseconds>(running.clocks.program - before.program);
    const QDateTime withoutJump = before.wall.addMSecs(passed.count());
    const std::chrono::seconds jump(withoutJump.secsTo(running.clocks.wall));
    if (jump <= LongestBreak && jump > -std::chrono::minutes(1))
        return;
    if (!running.away)
        Save(window, running, withoutJump);
    running.Begin(running.clocks.wall);
    if (running.away)
        running.away = running.since;
}

Engine::Routine Watch() {
    while (true) {
        // The system looks into its files each time that it is asked for the time of day.
        const TimeSpan next = Window::Now() + std::chrono::seconds(1);
        const std::function<bool()> isTime = [next] { return Window::Now() >= next; };
        co_await Engine::Until(isTime);
        const Ref<Window> window = Window::MainWindow();
        Running& running = Window::State<Running>();
        if (!window || !running.user)
            co_return;
        FollowClocks(*window, running);
    }
}

}

void Usage::HandleEvent(UsageEvent event, const QString& user) {
    const Ref<Window> window = Window::MainWindow();
    if (!window)
        return;
    Running& running = Window::State<Running>();
    StoreWaiting(*window, running);
    FollowClocks(*window, running);
    const QDateTime now = running.clocks.wall;
    if (event == UsageEvent::Resume) {
        if (running.away && std::chrono::seconds(running.away->secsTo(now)) > LongestBreak)
            running.Begin(now);
        running.away.reset();
        return;
    }
    Save(*window, running, running.away.value_or(now));
    if (event == UsageEvent::Suspend) {
        running.away = now;
    } else if (event == UsageEvent::Login) {
        running.user = user;
        running.Begin(now);
        running.away.reset();
        if (!running.watch || running.watch->Finished())
            running.watch = Window::RunRoutine(Watch());
    } else {
        running.user.reset();
    }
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
