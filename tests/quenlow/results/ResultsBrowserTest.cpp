/*
 * Works the teacher's results browser with clicks, first on runs stored on the device, then on the
 * same runs fetched from a hub. Add() stores runs with a chosen date and score, and Rows() and
 * Usable() turn the screen into strings to compare. HubResultsTest joins a teacher and Ann to a
 * test hub; Send() brings the stored runs there and OpenHub() shows them. Whatever talks to the
 * hub needs RunWithNetwork(), since answers arrive only while the stage keeps running. Several
 * tests make the hub fail and check what the list then claims.
 */
#include "results/ResultsBrowser.h"
#include "Network.h"
#include "controls/Button.h"
#include "controls/CheckBox.h"
#include "controls/ModalDialog.h"
#include "controls/ScrollList.h"
#include "controls/ScrollListItem.h"
#include "framework/View.h"
#include "hub/Hub.h"
#include "hub/HubDialogs.h"
#include "hub/ResultsUpload.h"
#include "hub/TestHub.h"
#include "resources/SystemLanguage.h"
#include "results/HubResults.h"
#include "results/Results.h"
#include "results/TeacherTest.h"
#include "results/XmlDataRepository.h"
#include "users/SystemPreferences.h"

namespace Quenlow {

namespace {

/// What Ann did in two weeks, as her teacher finds it.
class ResultsBrowserTest : public TeacherTest {
protected:
    void Add(const QString& activity, const QString& category, const char* time, int right, int problems) {
        // The device's date is `start` plus the time already gone, so that time is taken off to
        // land exactly on `time`.
        stage.Device().start = QDateTime::fromString(time, "yyyy-MM-dd HH:mm").addMSecs(-Milliseconds());
        const Ref<Results> results = Make<Results>(ann, "Kopari", activity, category);
        // The first `right` answers are correct and the rest wrong: 2 of 4 give 50%.
        for (int problem = 0; problem < problems; ++problem)
            results->AddResponse("$1.25", problem < right);
        ASSERT_TRUE(results->Store());
    }
    // The runs aren't stored in order of date, and one category lies inside another, so that
    // sorting and nesting can be seen.
    void AddAll() {
        Add("Sort", "Coins", "2026-03-02 09:05", 3, 4);
        Add("Sort", "Coins", "2026-03-04 13:30", 4, 4);
        Add("Sort", "Coins/Level 2", "2026-03-03 10:00", 1, 3);
        Add("Match", "", "2026-03-04 09:00", 2, 4);
    }
    qint64 Milliseconds() { return std::chrono::duration_cast<std::chrono::milliseconds>(stage.Device().now).count(); }
    /// The list of the page that is shown.
    Ref<ScrollList> List() { return ListIn(*window->TopView()); }
    static Ref<ScrollList> ListIn(const View& view) {
        // A view's own sprites come first, then its visible parts, each searched in the same way.
        // Null if there is no list.
        for (const Ref<NativeSprite>& sprite : view.GetSprites())
            if (const Ref<ScrollList> list = sprite.As<ScrollList>())
                return list;
        for (const Ref<View>& part : view.GetViews())
            if (const Ref<ScrollList> list = part->Visible() ? ListIn(*part) : nullptr)
                return list;
        return nullptr;
    }
    /// The list's rows, indented.
    std::string Rows() {
        // The top level has no dots; "..Level 2" is a row of the third level.
        QStringList rows;
        for (const Ref<ScrollListItem>& row : List()->Items())
            rows += QString(row->TreeLevel() - 1, '.') + row->Display();
        return rows.join(" | ").toStdString();
    }
    void Select(int row) {
        const Rect bounds = List()->GetItem(row)->ActualBounds();
        stage.Click(bounds.X + 100, bounds.Y + bounds.Height / 2);
        stage.Run(700ms);
    }
    /// What can be pressed beside the list.
    std::string Usable() {
        // Takes everything active in the view that owns the list, in the order of its sprites. A
        // button that is shown but can't be pressed is missing here.
        QStringList captions;
        for (const Ref<NativeSprite>& sprite : List()->Owner()->GetSprites()) {
            const Ref<Button> button = sprite.As<Button>();
            const Ref<CheckBox> box = sprite.As<CheckBox>();
            if (button && button->Active())
                captions += button->Caption()->Text->Text();
            else if (box && box->Active())
                captions += box->Text()->Text();
        }
        return captions.join(", ").toStdString();
    }
    size_t Stored() { return XmlDataRepository::GetResults(*ann).size(); }
};

}

TEST_F(ResultsBrowserTest, ListsByActivityOrDate) {
    AddAll();
    OpenResults();
    stage.Save("results-browser.png");
    // Groups are in alphabetical order, and runs within a group have the newest first. Match has
    // no category, so its run stands directly below it; Level 2 follows the runs of Coins itself.
    EXPECT_EQ(Rows(), "Match | .3/4/26 9:00 AM | Sort | .Coins | ..3/4/26 1:30 PM | ..3/2/26 9:05 AM | ..Level 2 | "
                      "...3/3/26 10:00 AM");
    Click("Sort by date");
    stage.Save("results-by-date.png");
    EXPECT_EQ(Rows(), "3/4/26 | .1:30 PM | .9:00 AM | 3/3/26 | .10:00 AM | 3/2/26 | .9:05 AM");
    Select(1);
    Click("Delete");
    // The row shows only a time here, so the question adds activity, category and date. Listed by
    // activity, it names just the date.
    EXPECT_TRUE(stage.Shows("Are you sure you want to delete: Sort - Coins - 3/4/26 1:30 PM?"));
}

TEST_F(ResultsBrowserTest, OpensOne) {
    AddAll();
    OpenResults();
    Select(1);
    stage.Save("results-selected.png");
    Click("View");
    stage.Save("results-view.png");
    EXPECT_TRUE(stage.Shows("Score: 50%"));
    Click("OK");
    Select(1);
    EXPECT_TRUE(stage.Shows("Score: 50%")) << "a second press opens it";
}

TEST_F(ResultsBrowserTest, PrintsOne) {
    AddAll();
    OpenResults();
    Select(1);
    Click("Print");
    Click("View");
    Click("Print");
    // One document from the list and one from the opened run.
    EXPECT_EQ(stage.Device().opened.size(), 2u);
    // The device now refuses to open the document, which the teacher must be told.
    stage.Device().opensUrls = false;
    Click("Print");
    EXPECT_TRUE(stage.Shows(SystemLanguage::Teacher::PrintFailed()->Text()));
}

TEST_F(ResultsBrowserTest, WithoutResultsOnlyOkReacts) {
    // Presses the row with the message too: it must not enable anything.
    const auto check = [this] {
        Select(0);
        EXPECT_EQ(Rows(), "No Results");
        EXPECT_EQ(Usable(), "OK");
    };
    OpenResults();
    check();
    Click("OK");
    Add("Match", "", "2026-03-04 09:00", 2, 4);
    OpenResults();
    // Row 0 is the group, which can only be deleted as a whole; its run in row 1 can also be
    // viewed and printed.
    Select(0);
    EXPECT_EQ(Usable(), "OK, Delete All, Sort by date");
    Select(1);
    EXPECT_EQ(Usable(), "OK, Delete, View, Print, Sort by date");
    // OK confirms the question. With its only run the group disappears as well.
    for (const char* button : {"Delete", "OK"})
        Click(button);
    check();
}

TEST_F(ResultsBrowserTest, DeletesOneOrAGroup) {
    AddAll();
    OpenResults();
    Select(1);
    Click("Delete");
    EXPECT_TRUE(stage.Shows("Are you sure you want to delete: 3/4/26 9:00 AM?"));
    stage.Save("results-delete.png");
    Click("Cancel");
    EXPECT_EQ(Stored(), 4);
    // Cancel has left the row selected, so Delete works without another Select().
    Click("Delete");
    Click("OK");
    EXPECT_EQ(Stored(), 3);
    // Match had no other run and is gone, which makes Sort row 0. Deleting that group takes the
    // runs of its categories too, at all levels.
    EXPECT_EQ(Rows(), "Sort | .Coins | ..3/4/26 1:30 PM | ..3/2/26 9:05 AM | ..Level 2 | ...3/3/26 10:00 AM");

    Select(0);
    Click("Delete All");
    EXPECT_TRUE(stage.Shows("Are you sure you want to delete all the results in this group?"));
    Click("OK");
    EXPECT_EQ(Stored(), 0);
    EXPECT_EQ(Rows(), "No Results");
    stage.Save("results-none.png");
    EXPECT_EQ(stage.ErrorLog(), "");
}

namespace {

/// The same, as the hub has it.
class HubResultsTest : public ResultsBrowserTest {
protected:
    // The window comes first, then the hub's dialogs, then the account to join. Ann gets the same
    // id on the device and in `student`, so that runs sent from the one are found through the
    // other.
    void SetUp() override {
        ResultsBrowserTest::SetUp();
        Hub::AddTo(window->Dialogs());
        AddHubDialogs(window->Dialogs());
        const QString account = hub.AddTeacher("Ms Smith", "secret");
        window->SystemPreferences()->JoinHub(account, {}, "Ms Smith", "secret", false);
        student.username = "Ann";
        student.student_id = hub.AddStudent(account, student.username);
        ann->HubStudentId = student.student_id;
    }
    /// Brings all that is on the device to the hub.
    void Send() {
        // Each run is sent completely before the next begins.
        for (const Ref<Results>& results : XmlDataRepository::GetResults(*ann)) {
            const Ref<Engine::RunningRoutine> sending =
                Window::RunRoutine(ResultsUpload::Send(results, Make<HubRun>()));
            ASSERT_TRUE(RunWithNetwork(stage, [&] { return sending->Finished(); }));
        }
    }
    // Returns when the loading text is gone, whether the list or an error took its place.
    void OpenHub() {
        Make<ResultsBrowser>(*window, student);
        EXPECT_TRUE(WaitWhile("Loading Results…"));
        stage.Run(1s);
    }
    bool WaitWhile(const QString& text) {
        return RunWithNetwork(stage, [&] { return !stage.Shows(text); });
    }
    /// With their scores.
    QStringList Runs() {
        QStringList runs;
        // Rows of groups carry no Results and are skipped.
        for (const Ref<ScrollListItem>& row : List()->Items())
            if (const Ref<Results> results = row->Info().As<Results>())
                runs += results->GetSortString() + ' ' + results->GetDateString(true) + ' ' + results->GetScoreString();
        return runs;
    }
    /// A run with two problems, of which each took its time.
    Ref<Results> AddProblems() {
        const Ref<Results> results = Make<Results>(ann, "Kopari", "Tezzaro", "Quiz");
        for (const char* name : {"Problem: 1", "Problem: 2"}) {
            const Ref<ResultGroup> problem = Make<ResultGroup>();
            problem->AddItem(name);
            // Passes before the first answer, so each problem takes 75 s and the average is 1m
            // 15s.
            stage.Device().now += 75s;
            // The special characters have to survive storing, sending and showing.
            problem->AddResponse("Quarter placed in <Dimes> & more", false);
            problem->AddResponse("Dime", true);
            results->Add(*problem);
        }
        EXPECT_TRUE(results->Store());
        return results;
    }

    TestHub hub;
    HubResultStudent student;
};

}

TEST_F(HubResultsTest, ShowsTheSameAsTheDeviceThatSentIt) {
    // Nine days with two runs each make 18. The remainders mix activities, categories and scores
    // from 0 to 4 of 4.
    for (QDate day(2026, 2, 26); day < QDate(2026, 3, 7); day = day.addDays(1))
        for (const char* time : {" 09:05", " 13:30"})
            Add(day.day() % 3 ? "Sort" : "Match", day.day() % 2 ? "Coins" : "Coins/Level 2",
                (day.toString("yyyy-MM-dd") + time).toUtf8(), day.day() % 5, 4);
    Send();
    OpenResults();
    const QStringList runs = Runs();
    const std::string rows = Rows();
    EXPECT_EQ(runs.size(), 18);
    Click("Sort by date");
    const std::string rowsByDate = Rows();
    Click("OK");

    OpenHub();
    stage.Save("results-hub.png");
    EXPECT_EQ(Runs().join('\n').toStdString(), runs.join('\n').toStdString());
    // The hub's list has one level more, with Kopari on top, so every other row moves in by one.
    // By date there is no such level and the rows are equal.
    EXPECT_EQ(Rows(), "Kopari | ." + QString::fromStdString(rows).replace(" | ", " | .").toStdString());
    Click("Sort by date");
    stage.Save("results-hub-by-date.png");
    EXPECT_EQ(Rows(), rowsByDate);
}

TEST_F(HubResultsTest, OpensAndPrintsOneLikeTheDevice) {
    const Ref<Results> results = AddProblems();
    Send();
    // Waits until the run is shown, takes a picture and closes the dialog, so that the next one
    // opens over the same screen.
    const auto look = [this](ModalDialog& dialog) {
        EXPECT_TRUE(WaitWhile("Loading Results…"));
        stage.Run(1s);
        const QImage picture = stage.Picture();
        dialog.Close();
        stage.Run(1s);
        return picture;
    };
    const QImage device = look(*window->ViewResults(*results, true));
    // From here on only the hub has the run.
    XmlDataRepository::Delete(*results);
    OpenHub();
    // Rows 0 to 2 are Kopari, Tezzaro and Quiz; the run is row 3.
    Select(3);
    Click("Print");
    // The list doesn't hold the problems of a run, so printing waits for the network.
    EXPECT_TRUE(RunWithNetwork(stage, [&] { return stage.Device().opened.size() == 1; }));
    Click("View");
    EXPECT_TRUE(WaitWhile("Loading Results…"));
    stage.Run(1s);
    stage.Save("results-hub-view.png");
    EXPECT_TRUE(stage.Shows("Ave Time: 1m 15s"));
    EXPECT_TRUE(stage.Shows("Quarter placed in <Dimes> & more"));
    Click("OK");
    const Ref<View> browser = window->TopView();
    // The browser would otherwise be behind the dialog and the pictures would differ.
    browser->Close();
    stage.Run(1s);
    HubResult run = HubJson::To<HubResult>(hub.Query("select * from results").front());
    EXPECT_EQ(look(*window->ViewHubResults(run, true)), device);

    // All requests from the next one on break off, so the dialog opens without its problems.
    hub.FailFrom(1, HubFailure::Cut);
    window->ViewHubResults(run, true);
    EXPECT_TRUE(WaitWhile("Loading Results…"));
    stage.Run(1s);
    stage.Save("results-hub-view-failed.png");
    EXPECT_TRUE(stage.Shows("Failed to connect to the server."));
    Click("Print");
    // The one document is from the printing above.
    EXPECT_EQ(stage.Device().opened.size(), 1u) << "there is nothing to print";
}

TEST_F(HubResultsTest, WhatTheHubKeepsStaysInTheList) {
    AddAll();
    Send();
    OpenHub();
    const std::string all = Rows();
    // The last OK confirms the question; the answer of the hub is still to come.
    const auto remove = [this](int row, const char* button) {
        Select(row);
        Click(button);
        Click("OK");
    };
    const auto isTold = [this] {
        EXPECT_TRUE(RunWithNetwork(stage, [&] { return stage.Shows("Failed to connect to the server."); }));
        stage.Run(1s);
        stage.Save("results-hub-kept.png");
        Click("OK");
    };
    for (const HubFailure failure : {HubFailure::Exception, HubFailure::ErrorStatus}) {
        // Only the next request fails, which is the deletion.
        hub.FailAt(1, failure);
        // A second press on the same row would open it.
        Select(0);
        remove(2, "Delete");
        isTold();
        EXPECT_EQ(Rows(), all);
    }
    // Of three runs in the group two stay, and the group with them.
    hub.FailFrom(2, HubFailure::Exception);
    // Row 3 is Sort. Its newest run is deleted with the first request, the second fails, and the
    // list has to show exactly what the hub still has: two runs here and the one of Match.
    remove(3, "Delete All");
    isTold();
    EXPECT_EQ(Rows(), "Kopari | .Match | ..3/4/26 9:00 AM | .Sort | ..Coins | ...3/2/26 9:05 AM | ...Level 2 | "
                      "....3/3/26 10:00 AM");
    EXPECT_EQ(hub.Value("select count(*) from results"), "3");
    hub.Recover();
    // Row 0 is Kopari and holds everything that is left.
    remove(0, "Delete All");
    ASSERT_TRUE(RunWithNetwork(stage, [&] { return Rows() == "No Results"; }));
    EXPECT_EQ(Usable(), "OK");
}

TEST_F(HubResultsTest, WithoutAnAnswerNobodySaysThatThereAreNoResults) {
    OpenHub();
    EXPECT_EQ(Rows(), "No Results");
    Click("OK");
    // Without an answer the list shows the error, because "No Results" would claim something that
    // nobody knows.
    hub.FailFrom(1, HubFailure::Refused);
    OpenHub();
    EXPECT_EQ(Rows(), "Failed to connect to the server.");
    EXPECT_EQ(Usable(), "OK");
    Click("OK");
    // The hub still refuses here, so "No Results" shows that without an id its answer isn't
    // needed.
    student.student_id.clear();
    OpenHub();
    EXPECT_EQ(Rows(), "No Results");
}

TEST_F(HubResultsTest, AnAnswerMayComeWhenNobodyLooksAnyMore) {
    AddAll();
    Send();
    HubResult run = HubJson::To<HubResult>(hub.Query("select * from results").front());
    // Both close in the same moment they open, while their requests are still on the way.
    const std::function<void()> openings[] = {
        [&] { Make<ResultsBrowser>(*window, student)->Close(); },
        [&] { window->ViewHubResults(run, true)->Close(); },
    };
    for (const auto& openAndClose : openings) {
        hub.ForgetRequests();
        openAndClose();
        // Waiting for the requests makes sure that the hub was asked; the second after it lets the
        // answers reach a closed view.
        EXPECT_TRUE(RunWithNetwork(stage, [&] { return hub.RequestCount() >= 2; }));
        stage.Run(1s);
    }
    EXPECT_EQ(stage.ErrorLog(), "");
}

TEST_F(HubResultsTest, ARunTakesOverWhatOtherDevicesHaveSent) {
    const auto find = [this](const QString& id) {
        Ref<Results> found;
        // The routine writes to the local `found`, so it must have finished before this returns.
        // Null means that no run has this id.
        const Ref<Engine::RunningRoutine> finding =
            Window::RunRoutine(XmlDataRepository::GetResult(ann, id, [&](Results* result) { found = result; }));
        EXPECT_TRUE(RunWithNetwork(stage, [&] { return finding->Finished(); }));
        return found;
    };
    const Ref<Results> results = AddProblems();
    Send();
    hub.Query("update results set problems = 3");
    // As if other devices had added an answer to the first problem and a whole third problem.
    hub.Query("insert into result_item values (?, 1, 9, 'R', 'Nickel', 1, 1, null), (?, 0, 10, 'G', null, 1, 2, 4000), "
              "(?, 10, 11, 'T', 'Problem: 3', null, null, null), (?, 10, 12, 'R', 'Penny', 1, 2, null)",
              {results->Id, results->Id, results->Id, results->Id});
    // Two of three answers are 66% and four of seven 57%, both rounded down. The run's own time
    // stays at 2 * 75000 ms, because only its number of problems was changed on the hub.
    const QString lines = "Time: 150000ms\nScore: 57%\n"
                          "   Time: 75000ms\n   Score: 66%\n      Problem: 1\n"
                          "      Quarter placed in <Dimes> & more\n      Dime\n      Nickel\n"
                          "   Time: 75000ms\n   Score: 50%\n      Problem: 2\n"
                          "      Quarter placed in <Dimes> & more\n      Dime\n"
                          "   Time: 4000ms\n   Score: 50%\n      Problem: 3\n      Penny\n";
    EXPECT_EQ(find(results->Id)->ToString().toStdString(), lines.toStdString());
    // Finding the run has also updated the device's copy, whose problems are read only with
    // Load().
    const Ref<Results> stored = XmlDataRepository::GetResults(*ann).front();
    EXPECT_EQ(stored->Problems, 3);
    stored->Load();
    EXPECT_EQ(stored->ToString().toStdString(), lines.toStdString());

    XmlDataRepository::Delete(*results);
    // With the device's copy deleted, the run comes from the hub alone and must read the same.
    EXPECT_EQ(find(results->Id)->ToString().toStdString(), lines.toStdString());
    EXPECT_EQ(Stored(), 0) << "what was deleted doesn't come back";
    EXPECT_FALSE(find("unknown"));
    EXPECT_FALSE(find(""));
}

}
