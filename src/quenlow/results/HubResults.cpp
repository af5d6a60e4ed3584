/*
 * Turns rows from the hub into runs. LoadAll lists the runs of a student from their rows alone,
 * without answers, and keeps the rows; View and Print later find a run's row again by its id, so
 * loading must come first. Fetch completes a single run: it asks for the answers, the program and
 * the student one after the other, then has Add merge the answers into the tree. Requests are
 * awaited in routines, and callbacks report how they ended.
 */
#include "results/HubResults.h"

#include "files/Error.h"
#include "files/XmlDocument.h"
#include "host/Window.h"
#include "hub/HubRequest.h"
#include "results/ResultSound.h"
#include "results/Results.h"
#include "users/UserIcon.h"

#include <algorithm>
#include <map>
#include <set>

namespace Quenlow {

namespace {

// Type "G" becomes a group, "R" a scored response, and anything else a plain text. Scores and
// times that the row lacks count as 0.
Ref<ResultItem> ItemOf(const HubResultItem& row) {
    const int partial = row.score_partial.value_or(0), total = row.score_total.value_or(0);
    Ref<ResultItem> item;
    if (row.type == "G") {
        const Ref<ResultGroup> group = Make<ResultGroup>();
        group->Partial = partial;
        group->Total = total;
        group->SetTimeTaken(row.time_taken.value_or(0));
        item = group;
    } else if (row.type == "R") {
        item = Make<ResultResponse>(row.text, partial, total);
    } else {
        // Recordings never leave their device.
        item = Make<ResultItem>(row.type == "S" ? QStringLiteral("(recording)") : row.text);
    }
    // Names the row by run, group and place: "A7", 3 and 4 give "A7-3-4".
    item->HubId = QStringLiteral("%1-%2-%3").arg(row.results_id).arg(row.group_id).arg(row.sort);
    return item;
}

/// The lines of a run by the numbers that the hub gives them: their places in the run, a group before all that is in
/// it.
struct Lines {
    std::map<int, pugi::xml_node> byNumber;
    /// Each with the number of its group.
    std::set<std::pair<int, int>> known;

    // Numbers elements depth first. `last` is shared by all levels of the recursion, so no number
    // comes twice. With the run as 0, a first group is 1, its two answers are 2 and 3, and the
    // next group is 4; `known` then holds (0,1), (1,2), (1,3) and (0,4).
    void Add(const pugi::xml_node& element, int& last) {
        const int number = last;
        byNumber[number] = element;
        for (const pugi::xml_node& child : element) {
            if (child.type() != pugi::node_element)
                continue;
            known.emplace(number, ++last);
            Add(child, last);
        }
    }
};

// Takes the row by value and the run as a Ref, since both must last while the routine waits for
// replies.
Engine::Routine FetchRun(HubResult row, Ref<Results> results, std::function<void(bool)> fetched) {
    const AuroraRequest answers = HubResults::ItemsOf(row.results_id);
    const HubReply items = co_await HubRequest(answers);
    // Nothing has been written to the run yet, so it stays as it was when the answers can't be
    // fetched.
    if (items.Failed()) {
        Error::WriteLine("Results from the hub: " + items.error);
        fetched(false);
        co_return;
    }
    HubResultSoftware program;
    program.software_id = row.software_id;
    const AuroraRequest findProgram = HubRows::Find(program, {"software_id"});
    const HubReply programs = co_await HubRequest(findProgram);
    HubResultStudent student;
    student.student_id = row.student_id;
    const AuroraRequest findStudent = HubRows::Find(student, {"student_id"});
    const HubReply students = co_await HubRequest(findStudent);

    results->ProgramTitle = programs.First<HubResultSoftware>().title;
    results->User = Make<UserIcon>(students.First<HubResultStudent>().username);
    HubResults::Add(*results, items.All<HubResultItem>());
    fetched(true);
}

}

// A single run

Ref<Results> HubResults::Read(const HubResult& row) {
    const Ref<Results> results = Make<Results>(nullptr, QString(), row.activity, row.category);
    // Both ids are the hub's: RowOf and Delete go by Id.
    results->Id = results->HubId = row.results_id;
    results->StartTime = row.date.toLocalTime();
    results->SetTimeTaken(row.time_taken);
    results->Problems = row.problems;
    results->Score = row.score;
    return results;
}

Ref<Engine::RunningRoutine> HubResults::Fetch(const HubResult& row, Results& results,
                                              std::function<void(bool)> fetched) {
    return Window::RunRoutine(FetchRun(row, &results, std::move(fetched)));
}

AuroraRequest HubResults::ItemsOf(const QString& resultsId) {
    return {
        AuroraRequest::Software, "select * from result_item where results_id = ? order by group_id, sort", {resultsId}};
}

// Merges by way of XML: the run is written to a document, missing rows are added there, and the
// whole is read back. Rows whose pair of group and place is already there are skipped, so adding
// the same answers again changes nothing.
void HubResults::Add(Results& results, std::vector<HubResultItem> items) {
    const Ref<XmlDocument> document = Make<XmlDocument>();
    const pugi::xml_node root = results.Serialize(document->Native());
    Lines lines;
    int last = 0;
    lines.Add(root, last);
    // Groups come before what is in them.
    std::ranges::sort(items, {}, &HubResultItem::sort);
    bool isAnyNew = false;
    for (const HubResultItem& row : items) {
        if (lines.known.contains({row.group_id, row.sort}))
            continue;
        // A row whose group isn't found goes directly below the run. Each new element is entered
        // under its own number, so that later rows find it: a group with sort 1 takes in the rows
        // with group_id 1. That is why the order by sort matters.
        const auto group = lines.byNumber.find(row.group_id);
        lines.byNumber[row.sort] = ItemOf(row)->Serialize(group == lines.byNumber.end() ? root : group->second);
        isAnyNew = true;
    }
    // With nothing new, or with too many levels, the document is dropped and the run keeps its old
    // tree.
    if (isAnyNew && !document->HasTooManyLevels())
        results.Deserialize(root);
}

// All runs

Engine::Routine HubResults::LoadAll(Ref<HubResults> source, Loaded loaded) {
    // The Ref keeps the source alive while the routine waits.
    const QVariantList student{source->_student.student_id};
    const AuroraRequest findRows(AuroraRequest::Software, "select * from results where student_id = ?", student);
    const HubReply rows = co_await HubRequest(findRows);
    if (rows.Failed()) {
        Error::WriteLine("Results from the hub: " + rows.error);
        // Null means failure; a student without runs gives an empty list instead.
        loaded(nullptr);
        co_return;
    }
    const AuroraRequest findPrograms(AuroraRequest::Software, "select * from software");
    const HubReply programs = co_await HubRequest(findPrograms);
    std::map<QString, QString> titles;
    for (const HubResultSoftware& program : programs.All<HubResultSoftware>())
        titles[program.software_id] = program.title;

    source->_rows = rows.All<HubResult>();
    std::vector<Ref<Results>> runs;
    for (const HubResult& row : source->_rows) {
        // An unknown program yields an empty title here, and its id is shown in its place.
        const QString title = titles[row.software_id];
        runs.push_back(Read(row));
        runs.back()->ProgramTitle = title.isEmpty() ? row.software_id : title;
    }
    // Points to a local list, which is gone once the routine ends; the receiver must copy what it
    // keeps.
    loaded(&runs);
}

void HubResults::Load(Loaded loaded) {
    // Without a student id nothing is asked, and the empty list is reported before Load returns.
    const std::vector<Ref<Results>> none;
    if (_student.student_id.isEmpty())
        loaded(&none);
    else
        Window::RunRoutine(LoadAll(this, std::move(loaded)));
}

void HubResults::Delete(const std::vector<Ref<Results>>& runs, Deleted deleted) {
    // Each run has a request of its own and is reported by itself, so some may fail while others
    // succeed. The callback holds the run until its reply comes.
    for (const Ref<Results>& run : runs) {
        const AuroraRequest request(AuroraRequest::Software, "delete from results where results_id = ?", {run->Id});
        HubRequest::Start(request, [run, deleted](const HubReply& reply) {
            if (reply.Failed())
                Error::WriteLine("HubResultsDialog.DeleteResult error: " + reply.error);
            deleted(*run, !reply.Failed());
        });
    }
}

HubResult HubResults::RowOf(const Results& results) const {
    // Only for runs from the latest load: the id must be among the kept rows.
    return *std::ranges::find(_rows, results.Id, &HubResult::results_id);
}

void HubResults::View(Window& window, Results& results) {
    HubResult row = RowOf(results);
    window.ViewHubResults(row, true);
}

void HubResults::Print(Window& window, Results& results) {
    HubResult row = RowOf(results);
    window.PrintHubResults(row);
}

}
