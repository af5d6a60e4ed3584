/*
 * Keeps a student's runs in two places: each run whole in an XML file of its own, and a short line
 * for it in a log that groups the lines by activity. Saving writes the file first and the line
 * second, so a break between the two loses no answers, and GetResults enters lines for files that
 * have none before it reads the log. Deleting removes recordings, file and line in that order. A
 * single run that isn't found in the log can be fetched from the hub. Other documents and voice
 * recordings are stored with the same helpers.
 */
#include "results/XmlDataRepository.h"

#include "files/Error.h"
#include "files/FilePath.h"
#include "files/XmlDocument.h"
#include "files/XmlUtils.h"
#include "host/Window.h"
#include "hub/HubRequest.h"
#include "resources/Sound.h"
#include "resources/SoundResource.h"
#include "resources/TextResource.h"
#include "results/HubResults.h"
#include "users/UserIcon.h"

#include <QDir>
#include <QFileInfo>
#include <QSet>
#include <QUuid>

#include <algorithm>

namespace Quenlow {

namespace {

constexpr QLatin1String ResultsFolder("Results"), Log("Results");
/// The log's own form, on every device.
constexpr QLatin1String DateForm("MM/dd/yyyy HH:mm:ss");

// Names may come with or without their ending: "a" and "a.xml" lead to the same file.
QString DataPath(const QString& user, const QString& folder, const QString& name) {
    return FilePath::GetUserPath(user,
                                 folder + '/' + name + (name.endsWith(".xml", Qt::CaseInsensitive) ? "" : ".xml"));
}

/// A file among the student's results.
QString PathOf(const UserIcon& user, const QString& name) {
    return DataPath(user.ToString(), ResultsFolder, name);
}

QString SoundPath(const QString& fileIdentifier) {
    return FilePath::GetPath("VoiceData", fileIdentifier + ".wav");
}

bool Write(const QString& path, const XmlDocument& document) {
    if (path.isEmpty())
        return false;
    // Not the student's own folder, too: whoever was deleted doesn't come back.
    QDir().mkdir(QFileInfo(path).path());
    return FilePath::SaveXDocument(path, document);
}

// The log

Ref<XmlDocument> LoadLog(const UserIcon& user) {
    // A log without a root is missing or unreadable and begins anew here. That happens in memory;
    // the disk sees it when a caller writes the log.
    const Ref<XmlDocument> log = FilePath::LoadLog(PathOf(user, Log));
    if (log->Root())
        return log;
    const pugi::xml_node root = log->Native().append_child("results");
    XmlUtils::SetAttribute(root, "title", Window::MainWindow()->ProgramTitle()->Text());
    XmlUtils::SetAttribute(root, "user", user.ToString());
    return log;
}

pugi::xml_node FindLine(const XmlDocument& log, const QString& id) {
    // Looks through the whole log, not through one activity, and gives an empty node when there is
    // no such line.
    return log.Root().find_node([&id](const pugi::xml_node& node) {
        return XmlUtils::Name(node) == "result" && XmlUtils::GetAttribute(node, "id") == id;
    });
}

/// False when none of them was there.
bool RemoveLines(const XmlDocument& log, const QSet<QString>& ids) {
    // Collected first and removed afterwards, since removing a line while its siblings are being
    // walked would break the walk.
    std::vector<pugi::xml_node> lines;
    for (const pugi::xml_node& activity : log.Root())
        for (const pugi::xml_node& line : activity)
            if (ids.contains(XmlUtils::GetAttribute(line, "id")))
                lines.push_back(line);
    for (const pugi::xml_node& line : lines)
        line.parent().remove_child(line);
    return !lines.empty();
}

pugi::xml_node ActivityOf(const XmlDocument& log, const QString& name) {
    // Case doesn't count, so "Reading" and "reading" share one element, which keeps the name it
    // was made with. A new activity goes to the end of the log.
    pugi::xml_node activity = log.Root().find_child([&name](const pugi::xml_node& node) {
        return XmlUtils::GetAttribute(node, "name").compare(name, Qt::CaseInsensitive) == 0;
    });
    if (!activity) {
        activity = log.Root().append_child("activity");
        XmlUtils::SetAttribute(activity, "name", name);
    }
    return activity;
}

/// What only the log and the run's own file know of a run.
void WriteKind(const pugi::xml_node& node, const Results& results) {
    // The general type isn't written, because TypeOf takes a missing attribute for it. An
    // attribute that a line already has is left alone then, not cleared.
    if (results.ResultType == Results::DataType::Voice)
        XmlUtils::SetAttribute(node, "type", "Voice");
    if (!results.Category.isEmpty())
        XmlUtils::SetAttribute(node, "category", results.Category);
}

/// What the line knows beyond this stays: its key on the hub, its kind and a title of its own.
void WriteLine(const pugi::xml_node& line, const Results& results) {
    const auto set = [&line](const char* name, const QString& value) { XmlUtils::SetAttribute(line, name, value); };
    // The line's own key wins, so results that don't know theirs can't wipe it out.
    const QString hubId = XmlUtils::GetAttribute(line, "HubId");
    set("date", results.StartTime.toString(DateForm));
    set("timeTaken", QString::number(results.TimeTaken()));
    set("activity", results.Activity);
    set("problems", QString::number(results.Problems));
    set("score", QString::number(results.WholeScore()));
    set("id", results.Id);
    set("HubId", hubId.isEmpty() ? results.HubId : hubId);
    set("Hub_AllUploaded", results.Hub_AllUploaded ? "true" : "false");
    WriteKind(line, results);
}

/// Invalid for what isn't in the log's form. Qt's reader of any form takes most of the time that a long log needs.
QDateTime ReadDate(const pugi::xml_node& node) {
    // Each part has a fixed place: in "03/09/2024 07:05:30" the month starts at 0, the day at 3,
    // the year at 6, the hour at 11, the minute at 14 and the second at 17. Letters in place of a
    // month or day are read as 0, which makes the date invalid.
    const QString text = XmlUtils::GetAttribute(node, "date");
    const auto number = [&text](int at, int digits) { return QStringView(text).mid(at, digits).toInt(); };
    if (text.size() != DateForm.size())
        return {};
    const QDate day(number(6, 4), number(0, 2), number(3, 2));
    const QTime time(number(11, 2), number(14, 2), number(17, 2));
    // Where summer time begins, an hour is left out; it may have been written in another time zone.
    const QDateTime date(day, time);
    // On a day when clocks go from 2 to 3, a time of 02:30 doesn't exist and is read as 03:30. An
    // invalid day stays invalid here, too.
    return date.isValid() ? date : QDateTime(day, time.addSecs(3600));
}

Results::DataType TypeOf(const pugi::xml_node& line) {
    // The type may be written as a name or as a number, and a missing one is general. An unknown
    // one is reported and treated as general, so the run stays in the lists.
    const QString type = XmlUtils::GetAttribute(line, "type", "General");
    if (type == "Voice" || type == "1")
        return Results::DataType::Voice;
    if (type != "General" && type != "0")
        Error::WriteLine("Unknown type of results: " + type);
    return Results::DataType::General;
}

/// The run as its own file tells it; null when that is none.
Ref<Results> ReadRun(UserIcon& user, const QString& id) {
    const Ref<Results> results = Make<Results>(&user, QString(), QString());
    results->Id = id;
    const Ref<XmlDocument> file = XmlDataRepository::LoadResultsXml(*results);
    if (XmlUtils::Name(file->Root()) != "result")
        return nullptr;
    // Type, category and date are read here, as SaveRun adds them to the file beside what
    // Serialize writes.
    results->ResultType = TypeOf(file->Root());
    results->Category = XmlUtils::GetAttribute(file->Root(), "category");
    results->StartTime = ReadDate(file->Root());
    // A file without a readable date takes the time at which it was last changed, so that the run
    // still gets a place in the order and a date in its line.
    if (!results->StartTime.isValid())
        results->StartTime = QFileInfo(PathOf(user, id)).lastModified();
    results->Deserialize(file->Root());
    return results;
}

/// Enters the runs that have a file but no line: they go on, the program was killed meanwhile, or the log was damaged.
bool AddMissingLines(const XmlDocument& log, UserIcon& user) {
    // The log lies in the same folder as the runs, so its own name counts as known and it isn't
    // taken for one of them.
    QSet<QString> known{Log};
    for (const pugi::xml_node& activity : log.Root())
        for (const pugi::xml_node& line : activity)
            known.insert(XmlUtils::GetAttribute(line, "id"));
    std::vector<Ref<Results>> missing;
    const QDir folder(FilePath::GetUserPath(user.ToString(), ResultsFolder));
    for (const QString& file : folder.entryList({"*.xml"}, QDir::Files, QDir::Unsorted))
        if (const QString id = file.chopped(4); !known.contains(id))
            if (const Ref<Results> results = ReadRun(user, id))
                missing.push_back(results);
    // From old to new, because each line is put at the top of its activity: of two runs at 9:00
    // and 10:00, the later one is entered last and ends up first, as if both had been saved in the
    // usual way.
    std::ranges::sort(missing, {}, [](const Ref<Results>& results) { return results->StartTime; });
    for (const Ref<Results>& results : missing)
        WriteLine(ActivityOf(log, results->Activity).prepend_child("result"), *results);
    return !missing.empty();
}

/// Null for a line that can't be understood.
Ref<Results> ReadLine(const pugi::xml_node& line, UserIcon& user, const QString& programTitle) {
    // Taken from the element around the line, not from the line's own attribute.
    const QString activity = XmlUtils::GetAttribute(line.parent(), "name");
    const Ref<Results> results = Make<Results>(&user, programTitle, activity, XmlUtils::GetAttribute(line, "category"));
    results->StartTime = ReadDate(line);
    results->SetTimeTaken(XmlUtils::GetLongAttribute(line, "timeTaken", 0));
    results->DisplayTitle = XmlUtils::GetAttribute(line, "displayTitle");
    results->Id = XmlUtils::GetAttribute(line, "id");
    results->HubId = XmlUtils::GetAttribute(line, "HubId");
    results->Hub_AllUploaded = XmlUtils::GetBoolAttribute(line, "Hub_AllUploaded", false);
    // Problems and score are read straight into the results while they are checked. When one of
    // them fails, the half-filled object is dropped.
    const bool isWhole = results->StartTime.isValid() && XmlUtils::TryGetInt(line, "problems", results->Problems) &&
                         XmlUtils::TryGetDouble(line, "score", results->Score);
    return isWhole && !activity.isEmpty() ? results : nullptr;
}

/// Writes the run's own file.
bool SaveRun(Results& results) {
    // Also turns away results without a user, whom the lines below take for granted.
    if (!XmlDataRepository::MayBeStored(results))
        return false;
    const Ref<XmlDocument> file = Make<XmlDocument>();
    const pugi::xml_node run = results.Serialize(file->Native());
    // A log that must be made anew would miss these.
    XmlUtils::SetAttribute(run, "date", results.StartTime.toString(DateForm));
    WriteKind(run, results);
    const QString id = XmlDataRepository::SaveData(*file, results.Id, ResultsFolder, results.User->ToString());
    if (id.isEmpty())
        return false;
    // Set after the write has succeeded, so a failed save leaves the results as they were. On a
    // first save this is the new id, which SaveLine needs to find or enter the line.
    results.Id = id;
    return true;
}

/// Puts the run at the top of its activity.
bool SaveLine(const Results& results, const Ref<XmlDocument>& log) {
    // The window may be that of a single activity.
    if (!results.ProgramTitle.isEmpty())
        XmlUtils::SetAttribute(log->Root(), "title", results.ProgramTitle);
    // The line may stand anywhere in the log. It is moved rather than added again, so saving a run
    // twice leaves one line, now at the top.
    pugi::xml_node activity = ActivityOf(*log, results.Activity);
    const pugi::xml_node line = FindLine(*log, results.Id);
    WriteLine(line ? activity.prepend_move(line) : activity.prepend_child("result"), results);
    return Write(PathOf(*results.User, Log), *log);
}

}

bool XmlDataRepository::Save(Results& results) {
    // Without a file no line is written. If just the line fails, the answer is false though the
    // file is there, and AddMissingLines enters the run later.
    return SaveRun(results) && SaveLine(results, LoadLog(*results.User));
}

bool XmlDataRepository::SaveAnswers(Results& results) {
    if (!SaveRun(results))
        return false;
    const Ref<XmlDocument> log = LoadLog(*results.User);
    // A run that has no line yet gets none here, and that counts as success. One that has a line
    // gets it brought up to date and moved to the top.
    return !FindLine(*log, results.Id) || SaveLine(results, log);
}

bool XmlDataRepository::MayBeStored(const Results& results) {
    if (!results.User)
        return false;
    const UserIcon& user = *results.User;
    // A run without an id has no file yet, so the student's folder is asked about instead.
    return !FilePath::IsMissing(results.Id.isEmpty() ? FilePath::GetUserPath(user.ToString(), {})
                                                     : PathOf(user, results.Id));
}

// The runs must all belong to one student, since the log is chosen by the user of the first.
void XmlDataRepository::Delete(const std::vector<Ref<Results>>& runs) {
    if (runs.empty())
        return;
    QSet<QString> ids;
    for (const Ref<Results>& run : runs) {
        // The names of the recordings stand in the run's file, so it must be read before it is
        // deleted. A run without a file yields an empty document and thus no recordings.
        const Ref<XmlDocument> file = LoadResultsXml(*run);
        for (const pugi::xpath_node& sound : file->Root().select_nodes(".//sound[@filename]"))
            DeleteSound(XmlUtils::GetAttribute(sound.node(), "filename"));
        if (ResultsExist(*run))
            FilePath::Delete(PathOf(*run->User, run->Id));
        ids.insert(run->Id);
    }
    const UserIcon& user = *runs.front()->User;
    const Ref<XmlDocument> log = LoadLog(user);
    // Written once for all runs together, and not at all when none of them had a line.
    if (RemoveLines(*log, ids))
        Write(PathOf(user, Log), *log);
}

std::vector<Ref<Results>> XmlDataRepository::GetResults(UserIcon& user, std::optional<Results::DataType> type,
                                                        std::optional<QDate> day) {
    std::vector<Ref<Results>> found;
    const Ref<XmlDocument> log = LoadLog(user);
    // Even a mere query can write to the disk here, so that the files needn't be read again next
    // time.
    if (AddMissingLines(*log, user))
        Write(PathOf(user, Log), *log);
    const QString title = XmlUtils::GetAttribute(log->Root(), "title");
    // The runs come activity by activity in the order of the log, not sorted by date as a whole.
    // An empty type or day lets everything through; lines that can't be understood are skipped but
    // stay in the log.
    for (const pugi::xml_node& activity : log->Root().children("activity"))
        for (const pugi::xml_node& line : activity.children("result"))
            if (!type || TypeOf(line) == *type)
                if (const Ref<Results> results = ReadLine(line, user, title);
                    results && (!day || results->StartTime.date() == *day))
                    found.push_back(results);
    return found;
}

// User and id are taken by value because the routine is suspended while it waits for the hub, and
// references could outlive what the caller passed.
Engine::Routine XmlDataRepository::GetResult(Ref<UserIcon> user, QString id, GetResultDelegate result) {
    Ref<Results> found;
    // Only general runs are looked through, so the id of a voice run isn't found here and goes on
    // to the hub.
    for (const Ref<Results>& results : GetResults(*user, Results::DataType::General))
        if (!id.isEmpty() && results->Id == id)
            found = results;
    if (found) {
        found->Load();
    } else if (!id.isEmpty()) {
        HubResult run;
        run.results_id = id;
        const AuroraRequest findRun = HubRows::Find(run, {"results_id"});
        const HubReply reply = co_await HubRequest(findRun);
        if (reply.Found()) {
            found = HubResults::Read(reply.First<HubResult>());
            found->User = user;
        }
    }
    // Runs from the log and from the hub are both brought up to date before they are handed over.
    // With an empty id, or when the hub has no such run, the result is null, and the hub is asked
    // for no update.
    if (found) {
        const Ref<Engine::RunningRoutine> updating = Window::RunRoutine(found->UpdateFromHub());
        co_await Engine::FinishTogether(updating);
    }
    result(found);
}

bool XmlDataRepository::ResultsExist(const Results& results) {
    // User and id are tested first, as the path is built from both; an empty id would name a file
    // ".xml".
    return results.User && !results.Id.isEmpty() && FilePath::FileExists(PathOf(*results.User, results.Id));
}

Ref<XmlDocument> XmlDataRepository::LoadResultsXml(const Results& results) {
    // Without a file the document is empty rather than null, so ReadRun and Delete can look at its
    // root without a test.
    return ResultsExist(results) ? FilePath::LoadXDocument(PathOf(*results.User, results.Id)) : Make<XmlDocument>();
}

// Other documents

QString XmlDataRepository::SaveData(const XmlDocument& document, const QString& fileId, const QString& folder,
                                    const QString& user) {
    // An empty id asks for a new document, which gets 32 hexadecimal digits as its name. The
    // caller must keep the returned id to find it again; an empty one tells that writing failed.
    const QString id = fileId.isEmpty() ? QUuid::createUuid().toString(QUuid::Id128) : fileId;
    return Write(DataPath(user, folder, id), document) ? id : QString();
}

void XmlDataRepository::DeleteData(const QString& fileId, const QString& folder, const QString& user) {
    if (!fileId.isEmpty())
        FilePath::Delete(DataPath(user, folder, fileId));
}

// Recordings

Ref<Sound> XmlDataRepository::LoadSound(View& view, const QString& fileIdentifier) {
    if (fileIdentifier.isEmpty() || !FilePath::FileExists(SoundPath(fileIdentifier)))
        return nullptr;
    const Ref<Sound> sound =
        Make<Sound>(&view, Make<SoundResource>(SoundPath(fileIdentifier), SoundType::UserRecording));
    // A recording without any length is treated like a missing one, so callers have just null to
    // test for.
    return sound->Duration() > TimeSpan::zero() ? sound : nullptr;
}

void XmlDataRepository::DeleteSound(const QString& fileIdentifier) {
    FilePath::Delete(SoundPath(fileIdentifier));
}

}
