/*
 * Brings the saved runs of students to the hub: one row for the run itself and one for each line
 * in it. Send lets one upload of a run go at a time, removes an outdated copy, enters the run,
 * brings its numbers up to date and then sends the lines that have no HubId yet. The HubIds are
 * the memory between uploads: what failed keeps an empty one and is tried again next time. SendAll
 * does this for one run after the other, and the shared HubRun tells when to stop.
 */
#include "hub/ResultsUpload.h"

#include "host/Window.h"
#include "hub/HubRecords.h"
#include "results/ResultSound.h"
#include "results/XmlDataRepository.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

#include <algorithm>
#include <limits>
#include <set>

namespace Quenlow {

namespace {

/// The runs that are being sent. The same one sent twice at a time would stand on the hub twice.
struct Underway {
    // Shared, so that a routine can hold on to the set by itself while it waits or sends.
    std::shared_ptr<std::set<QString>> runs = std::make_shared<std::set<QString>>();
};

// Marks a run as underway for as long as this object lives. As a local of the routine it takes the
// mark away however the routine ends, be it by an early co_return or by being stopped.
class Sending {
public:
    Sending(std::shared_ptr<std::set<QString>> runs, const QString& run) : _runs(std::move(runs)), _run(run) {
        _runs->insert(_run);
    }
    // A copy would take the mark away when it's destroyed, while the original is still sending.
    Sending(const Sending&) = delete;
    ~Sending() { _runs->erase(_run); }

private:
    std::shared_ptr<std::set<QString>> _runs;
    QString _run;
};

/// A line that the hub hasn't got yet.
struct Line {
    Ref<ResultItem> item;
    HubResultItem row;
    // The names of the fields that the insert writes; the rest of the row is left out of the
    // statement.
    QStringList fields;
};

/// The hub's numbers end after 24 days.
int TimeTaken(const ResultGroup& group) {
    // The limit is 2147483647 milliseconds: 30 days, which are 2592000000, are sent as that limit.
    return int(std::min<qint64>(group.TimeTaken(), std::numeric_limits<int>::max()));
}

// Makes the row of one line, with the type "R" for a response, "G" for a group and "T" for
// everything else. A response carries its scores and its text, a group its time but no text.
Line LineOf(const Ref<ResultItem>& item, const QString& runId, int group, int number) {
    Line line{item, {}, {"results_id", "group_id", "sort", "type"}};
    HubResultItem& row = line.row;
    row.results_id = runId;
    row.group_id = group;
    row.sort = number;
    row.type = "T";
    if (const Ref<ResultResponse> response = item.As<ResultResponse>()) {
        row.type = "R";
        row.score_partial = response->Partial;
        row.score_total = response->Total;
        line.fields += {"score_partial", "score_total"};
    }
    if (const Ref<ResultGroup> inner = item.As<ResultGroup>()) {
        row.type = "G";
        row.time_taken = TimeTaken(*inner);
        line.fields += "time_taken";
    } else {
        row.text = item->Text;
        line.fields += "text";
    }
    return line;
}

/// The lines are numbered in their order, and each knows the number of what it belongs to. `last` is the number of the
/// group itself, and that of its last line afterwards.
void AddNewLines(const ResultGroup& group, const QString& runId, int& last, std::vector<Line>& lines) {
    // `last` moves on with each line, so the group's own number must be kept. For the items A, G
    // with B and C inside, and D, the numbers are A 1, G 2, B 3, C 4, D 5; B and C belong to 2,
    // the others to 0.
    const int number = last;
    for (const Ref<ResultItem>& item : group.Items()) {
        // Lines that are skipped below use up a number too, so a line's number doesn't depend on
        // what has been sent already.
        ++last;
        // Voices stay on the device.
        if (item.As<ResultSound>())
            item->HubId = "IGNORE_FOR_PRIVACY";
        // A group that the hub knows is still searched, since new lines may have been added inside
        // it.
        if (item->HubId.isEmpty())
            lines.push_back(LineOf(item, runId, number, last));
        if (const Ref<ResultGroup> inner = item.As<ResultGroup>())
            AddNewLines(*inner, runId, last, lines);
    }
}

HubResult RowOf(const Results& results) {
    HubResult row;
    row.hub_id = "";
    row.results_id = results.Id;
    row.software_id = Window::MainWindow()->HubId();
    // Without a user the id stays empty, and CanSend then refuses the run.
    row.student_id = results.User ? results.User->HubStudentId : QString();
    row.date = results.StartTime.toUTC();
    row.time_taken = TimeTaken(results);
    row.activity = results.Activity;
    row.category = results.Category;
    row.problems = results.Problems;
    row.score = results.Score;
    return row;
}

// There is nothing to send for a run that is closed or has no items, and none is sent while the
// student or the program has no id on the hub.
bool CanSend(const Results& results, const HubResult& row) {
    return !results.Hub_AllUploaded && !results.Items().empty() && !row.student_id.isEmpty() &&
           !row.software_id.isEmpty();
}

// Clears the keys of the item and of everything inside it, so that AddNewLines takes all of it for
// new.
void ForgetKeys(ResultItem& item) {
    item.HubId.clear();
    if (const auto* group = dynamic_cast<const ResultGroup*>(&item))
        for (const Ref<ResultItem>& inner : group->Items())
            ForgetKeys(*inner);
}

/// Takes everything of the run off the hub, so that it's sent anew. What can't be deleted is tried again next time.
Engine::Routine DeleteOld(Ref<Results> results, Ref<HubRun> run) {
    const QVariantList id{results->HubId};
    for (const char* table : {"results", "result_item"}) {
        const AuroraRequest request(AuroraRequest::Software,
                                    QStringLiteral("delete from %1 where results_id = ?").arg(QLatin1String(table)),
                                    id);
        const HubReply reply = co_await HubRequest(request);
        // If the second delete fails after the first went well, keys and flag stay as they are,
        // and next time both are done again; deleting rows that are gone does no harm.
        if (!run->Check(reply, "Results.UpdateToHub failed: "))
            co_return;
    }
    ForgetKeys(*results);
    // Cleared only when both deletes went well. Send reads this flag to learn whether it may go
    // on.
    results->Hub_ReplacesOld = false;
}

Engine::Routine SendLines(std::vector<Line> lines, Ref<HubRun> run) {
    for (const auto& [item, row, fields] : lines) {
        // These four fields identify a line on the hub, so a line whose earlier answer got lost is
        // found and not entered twice.
        const QStringList keys{"results_id", "group_id", "sort", "type"};
        const AuroraRequest find = HubRows::Find(row, keys);
        const AuroraRequest insert = HubRows::Insert(row, fields);
        const HubReply entered = co_await HubFindOrInsert(find, insert);
        if (run->Check(entered, "Results.UpdateToHub error: "))
            item->HubId = QStringLiteral("%1-%2-%3").arg(row.results_id).arg(row.group_id).arg(row.sort);
        if (run->Lost())
            co_return;
    }
}

}

Engine::Routine ResultsUpload::Send(Ref<Results> results, Ref<HubRun> run) {
    const QString id = results->Id;
    const std::shared_ptr<std::set<QString>> underway = Window::State<Underway>().runs;
    const std::function<bool()> isFree = [underway, id] { return !underway->contains(id); };
    // Another upload of the same run may be going on. There is no co_await between the end of this
    // wait and the mark below, so the routine doesn't pause with the run unmarked.
    co_await Engine::Until(isFree);
    const Sending sending(underway, id);
    results->Load();
    const HubResult row = RowOf(*results);
    // Checked only after the wait: the upload that was waited for may have closed the run.
    if (!CanSend(*results, row))
        co_return;
    if (results->Hub_ReplacesOld && !results->HubId.isEmpty()) {
        const Ref<Engine::RunningRoutine> deleting = Window::RunRoutine(DeleteOld(results, run));
        co_await Engine::Finish(deleting);
        // Still set, so the old rows couldn't all be deleted; sending now would mix old and new
        // lines.
        if (results->Hub_ReplacesOld)
            co_return;
    }

    std::vector<Line> lines;
    int last = 0;
    AddNewLines(*results, row.results_id, last, lines);
    // Remembered before HubId is set below, because the end of the routine asks whether the hub
    // knew the run beforehand.
    const bool isKnown = !results->HubId.isEmpty();
    bool hasNewNumbers = isKnown && !lines.empty();
    if (!isKnown) {
        const AuroraRequest find = HubRows::Find(row, {"results_id"});
        const AuroraRequest insert = HubRows::Insert(row);
        const HubReply entered = co_await HubFindOrInsert(find, insert);
        if (!run->Check(entered, "Results.UpdateToHub failed: "))
            co_return;
        results->HubId = row.results_id;
        // Its first answers may have been sent while the others waited for room on the disk.
        const HubResult sent = entered.First<HubResult>();
        // The row found may be an older one. Scores are compared without their fractions: 87.4 and
        // 87.9 count as the same, 87.9 and 88.0 don't.
        hasNewNumbers = sent.problems != row.problems || int(sent.score) != int(row.score);
    }
    if (hasNewNumbers) {
        // Before the lines: as long as one of them is missing, the run's numbers are sent again.
        const AuroraRequest update = HubRows::Update(row, {"results_id"}, {"date", "problems", "score"});
        const HubReply updated = co_await HubRequest(update);
        if (!run->Check(updated, "Results.UpdateHub update sql error: "))
            co_return;
    }
    const Ref<Engine::RunningRoutine> sendingLines = Window::RunRoutine(SendLines(lines, run));
    co_await Engine::Finish(sendingLines);
    // Only the next upload, which finds nothing left, closes the case.
    results->Hub_AllUploaded = isKnown && lines.empty();
    // Reached even when lines failed or the network was lost, so the keys of the lines that did
    // arrive are kept and those aren't sent again.
    XmlDataRepository::Save(*results);
}

Engine::Routine ResultsUpload::SendAll(Ref<Window> window, Ref<HubRun> run) {
    const std::vector<Ref<UserIcon>> students = window->UserManager()->ListUserIcons();
    for (const Ref<UserIcon>& student : students) {
        const std::vector<Ref<Results>> all = XmlDataRepository::GetResults(*student, Results::DataType::General);
        for (const Ref<Results>& results : all) {
            if (results->Hub_AllUploaded)
                continue;
            const Ref<Engine::RunningRoutine> sending = Window::RunRoutine(Send(results, run));
            // Waiting here keeps the uploads one after the other. A run that fails doesn't hold up
            // the next one, unless the network is lost.
            co_await Engine::Finish(sending);
            if (run->Lost())
                co_return;
        }
    }
}

}
