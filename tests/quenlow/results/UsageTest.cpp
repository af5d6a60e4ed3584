/*
 * Checks how log-ins and breaks become records of minutes, and how the report shows them. The
 * first tests send events to Usage::HandleEvent at set times and read back the monthly files.
 * Later ones write such files themselves, mostly to work the dialog by clicks, and the last open
 * the same dialog over records on a test hub, whose answers may come late or fail. A record is a
 * day, a user and two minutes of that day. The stage has to run after a click before the boxes are
 * read.
 */
#include "results/Usage.h"
#include "Network.h"
#include "Shortage.h"
#include "controls/DropList.h"
#include "files/FilePath.h"
#include "framework/View.h"
#include "host/Window.h"
#include "hub/TestHub.h"
#include "results/HubUsage.h"
#include "results/UsageDialog.h"
#include "results/UsageDrawing.h"
#include "suite/KopWindow.h"
#include "users/SystemPreferences.h"
#include "users/UserManager.h"

#include <QUrl>

#include <gtest/gtest.h>

namespace Quenlow {

namespace {

using enum UsageEvent;

struct Step {
    QDateTime at;
    UsageEvent event;
    // Stays empty for events that name nobody; a Login with an empty name is the guest's.
    QString user = {};
};

QDateTime At(const char* time) {
    // A text in another form would give an invalid date, not an error.
    return QDateTime::fromString(time, "yyyy-MM-dd HH:mm");
}

/// A device with students, whose calendar the test sets.
class UsageTest : public testing::Test {
protected:
    /// From step to step time passes; where the calendar goes back, somebody has set it.
    void Play(const std::vector<Step>& steps) {
        TestPlatform& device = stage.Device();
        // Moves the calendar to the first step without letting time pass, so the gap between two
        // calls of Play counts for nothing.
        device.start = device.start.addMSecs(device.Today().msecsTo(steps.front().at));
        for (const Step& step : steps) {
            // Negative where the calendar goes back. From 2021-03-05 09:00 to 2021-02-05 08:00,
            // now gains nothing and start goes back 28 days and an hour. The running time itself
            // must not go backwards.
            const std::chrono::milliseconds passed(device.Today().msecsTo(step.at));
            device.now += std::max(passed, 0ms);
            device.start = device.start.addMSecs(std::min(passed, 0ms).count());
            Usage::HandleEvent(step.event, step.user);
        }
    }
    /// What the files hold: "2021-03 5 Ann 540-585".
    QStringList Records() {
        QStringList records;
        // Reads the files, so a stay that is still open or waits for room is not among the
        // records. The guest has an empty name, which leaves two spaces in a row.
        for (const QDate& month : Usage::GetMonths())
            for (const UsageData& data : Usage::GetData(month))
                records += QString("%1 %2 %3 %4-%5")
                               .arg(month.toString("yyyy-MM"))
                               .arg(data.Day)
                               .arg(data.User)
                               .arg(data.Start)
                               .arg(data.Stop);
        return records;
    }
    void Put(const QString& name, const QString& records) {
        const QString file = FilePath::GetPath("Usage", name, true);
        // Adds the root element, so tests pass the Data elements alone. Year and month are in the
        // file's name.
        FilePath::Write(file, ("<Usage Program=\"Kopari\">" + records + "</Usage>").toUtf8());
    }
    void Open() {
        stage.Run(1s);
        window->Dialogs().UsageReport(*window);
        stage.Run(1s);
    }
    // The first text is the one the box shows now: clicking it opens the list, and the entry can
    // be clicked once time has passed.
    void Choose(const QString& before, const QString& entry) {
        stage.Click(before);
        stage.Run(500ms);
        stage.Click(entry);
        stage.Run(500ms);
    }
    /// What stands in the boxes for year, month and user.
    std::string Shown() {
        QStringList texts;
        // Boxes without entries are passed over, so the text is empty once no month is left.
        for (const Ref<NativeSprite>& sprite : window->TopView()->GetSprites())
            if (const Ref<DropList> list = sprite.As<DropList>(); list && list->Count() > 0)
                texts += list->SelectionText();
        return texts.join(' ').toStdString();
    }

    Stage stage;
    Ref<Kopari::KopWindow> window = stage.Start<Kopari::KopWindow>(Kopari::KopWindow::Activities{});
};

}

TEST_F(UsageTest, RecordsMinutes) {
    // Times become minutes of the day: 09:00 is 540 and 09:45 is 585. A stay over midnight is cut
    // at 1440 and goes on from 0 on the next day, in the next month's file if need be.
    const struct {
        const char* what;
        // A Login also ends the stay before it: Ann's stops at 550, where the guest's begins. A
        // Logoff with nobody logged in adds nothing, and neither does a stay that starts and stops
        // in the same minute.
        std::vector<Step> steps;
        // A break of 3 minutes is counted through, as 540-560, while one of 4 splits the stay into
        // 540-550 and 554-560. After a Suspend, a late Quit doesn't lengthen the stay. The stays
        // left open for two and three days leave no record at all, nor does the one that ends
        // before it began.
        QStringList records;
    } cases[] = {
        {"a lesson",
         {{At("2021-03-05 09:00"), Login, "Ann"}, {At("2021-03-05 09:45"), Logoff}},
         {"2021-03 5 Ann 540-585"}},
        {"less than a minute", {{At("2021-03-05 09:00"), Login, "Ann"}, {At("2021-03-05 09:00"), Logoff}}, {}},
        {"the next student",
         {{At("2021-03-05 09:00"), Login, "Ann"}, {At("2021-03-05 09:10"), Login, ""}, {At("2021-03-05 09:15"), Quit}},
         {"2021-03 5 Ann 540-550", "2021-03 5  550-555"}},
        {"over midnight",
         {{At("2021-03-05 23:30"), Login, "Ann"}, {At("2021-03-06 00:20"), Logoff}},
         {"2021-03 5 Ann 1410-1440", "2021-03 6 Ann 0-20"}},
        {"over the month's end",
         {{At("2021-03-31 23:50"), Login, "Ann"}, {At("2021-04-01 00:10"), Logoff}, {At("2021-04-01 09:00"), Logoff}},
         {"2021-03 31 Ann 1430-1440", "2021-04 1 Ann 0-10"}},
        {"a log-in after the month's end",
         {{At("2021-03-31 12:00"), Login, "Ann"},
          {At("2021-03-31 12:10"), Logoff},
          {At("2021-04-01 12:00"), Login, "Ben"},
          {At("2021-04-01 12:10"), Logoff}},
         {"2021-03 31 Ann 720-730", "2021-04 1 Ben 720-730"}},
        {"left on for days",
         {{At("2021-03-05 09:00"), Login, "Ann"}, {At("2021-03-08 09:00"), Suspend}, {At("2021-03-08 09:09"), Logoff}},
         {}},
        {"left on for days, over a month's end",
         {{At("2021-03-30 09:00"), Login, "Ann"},
          {At("2021-03-30 09:30"), Suspend},
          {At("2021-03-30 09:31"), Resume},
          {At("2021-04-01 09:00"), Logoff}},
         {}},
        {"a short break",
         {{At("2021-03-05 09:00"), Login, "Ann"},
          {At("2021-03-05 09:10"), Suspend},
          {At("2021-03-05 09:13"), Resume},
          {At("2021-03-05 09:20"), Logoff}},
         {"2021-03 5 Ann 540-560"}},
        {"a long break",
         {{At("2021-03-05 09:00"), Login, "Ann"},
          {At("2021-03-05 09:10"), Suspend},
          {At("2021-03-05 09:14"), Resume},
          {At("2021-03-05 09:20"), Logoff}},
         {"2021-03 5 Ann 540-550", "2021-03 5 Ann 554-560"}},
        {"ended in the background",
         {{At("2021-03-05 09:00"), Login, "Ann"}, {At("2021-03-05 09:10"), Suspend}, {At("2021-03-05 17:00"), Quit}},
         {"2021-03 5 Ann 540-550"}},
        {"a clock set back",
         {{At("2021-03-05 09:00"), Login, "Ann"}, {At("2021-02-05 08:00"), Suspend}, {At("2021-02-05 08:01"), Quit}},
         {}},
    };
    for (const auto& [what, steps, records] : cases) {
        Play(steps);
        EXPECT_EQ(Records().join("; "), records.join("; ")) << what;
        // The files outlast a case, so its records would turn up in the next one.
        for (const QDate& month : Usage::GetMonths())
            Usage::Delete(month);
    }
}

TEST_F(UsageTest, WaitsForRoomOnTheDisk) {
    {
        // No file can be written while this object lives; the braces end the shortage before the
        // next Play.
        const Shortage disk(RLIMIT_FSIZE);
        Play({{At("2021-03-05 09:00"), Login, "Ann"},
              {At("2021-03-05 09:10"), Suspend},
              {At("2021-03-05 09:11"), Resume},
              {At("2021-03-05 09:30"), Login, "Ben"},
              {At("2021-03-05 09:40"), Logoff}});
        EXPECT_EQ(Records().size(), 0);
    }
    Play({{At("2021-03-05 10:00"), Login, "Ann"}});
    // The Login was enough to write what had waited. Ann's break of one minute is counted through,
    // so she has 540-570; her new stay is still open and not listed.
    EXPECT_EQ(Records().join("; "), "2021-03 5 Ann 540-570; 2021-03 5 Ben 570-580");
}

TEST_F(UsageTest, GoesOnWithARecordThatHasWaited) {
    Play({{At("2021-03-05 09:00"), Login, "Ann"}});
    // Play won't do for single steps, as it sets the calendar to its first step instead of letting
    // time pass up to it.
    const auto pass = [this](TimeSpan time, UsageEvent event) {
        stage.Device().now += time;
        Usage::HandleEvent(event, {});
    };
    for (int lesson = 0; lesson < 2; ++lesson) {
        {
            // The first Suspend of each lesson finds no room, the second one does. Both have to
            // carry on the same record, whether it has been written or still waits.
            const Shortage disk(RLIMIT_FSIZE);
            pass(10min, Suspend);
        }
        pass(1min, Resume);
        pass(10min, Suspend);
        pass(1min, Resume);
    }
    pass(10min, Logoff);
    // Each lesson takes 10 + 1 + 10 + 1 = 22 minutes. Two of them and the last ten end at 09:54,
    // which is 594, and all breaks are short enough to be counted through.
    EXPECT_EQ(Records().join("; ").toStdString(), "2021-03 5 Ann 540-594");
}

TEST_F(UsageTest, FollowsTheProgram) {
    stage.Run(1s);
    // From here on the window reports the events, not the test. A null user is the guest.
    window->OnLogin(nullptr);
    stage.Run(5min);
    // Going to the user management ends the guest's stay.
    window->QueueCommand(Window::Command::UserManagement());
    stage.Run(1s);
    EXPECT_EQ(Records().join("; "), "2026-03 2  540-545");
    window->SystemPreferences()->SetTrackUsage(false);
    window->OnLogin(nullptr);
    stage.Run(5min);
    window->QueueCommand(Window::Command::UserManagement());
    stage.Run(1s);
    // With tracking off the same steps add nothing; the one record is from before.
    EXPECT_EQ(Records().size(), 1);
}

TEST_F(UsageTest, ReadsOnlyWhatMakesSense) {
    Put("2020.11.xml", "");
    Put("2021.3.xml", "");
    Put("2021.13.xml", "");
    Put("2021.01.xml",
        R"(<Data User="Ann" Day="1" Start="10" Stop="20"/><Data User="Ann" Day="32" Start="10" Stop="20"/>
        <Data User="Ann" Day="1" Start="10"/><Data User="Ann" Day="1" Start="10" Stop="1441"/>)");
    // A month needs two digits and has to exist, so 2021.3 and 2021.13 are left out. A file
    // without records still counts as a month.
    EXPECT_EQ(Usage::GetMonths(), (std::vector{QDate(2020, 11, 1), QDate(2021, 1, 1)}));
    // Day 32, a missing Stop and a Stop of 1441 each cost only their own record. 1440, the end of
    // the day, is allowed, as stays over midnight need it.
    EXPECT_EQ(Records().join("; "), "2021-01 1 Ann 10-20");
}

TEST_F(UsageTest, ReportsAMonth) {
    // Lee, Ben was deleted since.
    for (const char* name : {"Ann", "Lee,Dora"})
        window->UserManager()->AddUser(name);
    Put("2020.12.xml", R"(<Data User="Ann" Day="24" Start="600" Stop="605"/>)");
    Put("2021.01.xml", R"(<Data User="Ann" Day="4" Start="600" Stop="719"/>)");
    Put("2021.02.xml",
        R"(<Data User="Ann" Day="1" Start="600" Stop="660"/><Data User="" Day="1" Start="700" Stop="760"/>
        <Data User="Lee, Ben" Day="3" Start="600" Stop="635"/><Data User="Lee,Dora" Day="3" Start="700" Stop="701"/>
        <Data User="Ann,Carla" Day="28" Start="540" Stop="750"/>)");
    Open();
    stage.Save("usage-report.png");
    // The report opens with the newest month, February: 60 + 60 + 35 + 1 + 210 = 366 minutes, or
    // 6:06.
    EXPECT_TRUE(stage.Shows("Total time: 6:06"));
    EXPECT_TRUE(stage.Shows("Hours"));

    // An empty user is listed as the guest. "Lee, Ben" keeps his full name although he is no
    // longer a user, while "Ann,Carla" is listed as Carla.
    const std::pair<const char*, const char*> users[] = {{"(guest)", "Total time: 1:00"},
                                                         {"Lee, Ben", "Total time: 0:35"},
                                                         {"Lee,Dora", "Total time: 0:01"},
                                                         {"Carla", "Total time: 3:30"}};
    QString before = "(all)";
    for (const auto& [user, total] : users) {
        Choose(before, user);
        EXPECT_TRUE(stage.Shows(total)) << user;
        // The box now shows this user, so that is the text to click for the next choice.
        before = user;
    }
    stage.Save("usage-of-carla.png");
}

TEST(UsageDrawing, NumbersStandApart) {
    for (const int hours : {1, 2, 8, 23, 60, 700, 1'000'000}) {
        // One minute less than the full hours, so the highest value lies just below a round
        // number: 59, 119, 479 and so on.
        const UsageDrawing chart({hours * 60 - 1}, {692, 578});
        std::vector<double> places{chart.plot.Bottom()};
        for (const UsageDrawing::Label& label : chart.labels)
            if (!label.isBelow)
                places.push_back(label.at.Y);
        // The bottom of the plot and at least two numbers above it.
        ASSERT_GE(places.size(), 3u) << hours;
        for (size_t i = 1; i < places.size(); ++i)
            EXPECT_GE(places[i - 1] - places[i], 18) << hours;
    }
}

TEST_F(UsageTest, FollowsAStudentFromMonthToMonth) {
    const QString ann = R"(<Data User="Ann" Day="4" Start="600" Stop="720"/>)";
    const QString ben = R"(<Data User="Ben" Day="5" Start="600" Stop="630"/>)";
    Put("2021.01.xml", ann);
    Put("2021.02.xml", ann + ben);
    Put("2021.03.xml", ann + ben);
    Open();
    Choose("(all)", "Ben");
    // This spot is the button for the month before, which keeps the chosen student if he has
    // records there.
    stage.Click(270, 408);
    stage.Run(1s);
    EXPECT_EQ(Shown(), "2021 02 Ben");

    stage.Click("Print");
    stage.Run(1s);
    ASSERT_EQ(stage.Device().opened.size(), 1u);
    const QByteArray document = FilePath::Read(QUrl(stage.Device().opened[0]).toLocalFile());
    // The line break keeps the "/Type /Pages" entry of a PDF from being counted as a page.
    EXPECT_EQ(document.count("/Type /Page\n"), 1);

    stage.Click("Delete");
    stage.Run(1s);
    // The question gives 120 + 30 minutes, although only Ben is chosen: deleting takes the whole
    // month.
    EXPECT_TRUE(stage.Shows("Total time: 2:30")) << "everybody's minutes go";
    stage.Click("No");
    stage.Run(1s);
    stage.Click(270, 408);
    stage.Run(1s);
    // Ben has no record in January, so the box falls back to Ann, the only one there.
    EXPECT_EQ(Shown(), "2021 01 Ann");
}

/// In some months only Ann has worked.
TEST_F(UsageTest, FollowsOnlyWhomTheTeacherHasChosen) {
    const QString ann = R"(<Data User="Ann" Day="4" Start="600" Stop="720"/>)";
    const QString ben = R"(<Data User="Ben" Day="5" Start="600" Stop="630"/>)";
    for (const char* month : {"2021.01.xml", "2021.03.xml"})
        Put(month, ann + ben);
    for (const char* month : {"2021.02.xml", "2021.04.xml"})
        Put(month, ann);
    Open();
    // With a single student there is no "(all)", and Ann is shown without having been chosen.
    EXPECT_EQ(Shown(), "2021 04 Ann");
    // March must not follow Ann, as nobody has chosen her. Ben is chosen there, is missing in
    // February, and has to be back in January: the choice outlasts a month without him.
    for (const char* month : {"2021 03 (all)", "2021 02 Ann", "2021 01 Ben"}) {
        stage.Click(270, 408);
        stage.Run(1s);
        EXPECT_EQ(Shown(), month);
        // Holds only in March, where the closed box shows "(all)".
        if (stage.Shows("(all)"))
            Choose("(all)", "Ben");
    }
}

TEST_F(UsageTest, LeafsThroughMonths) {
    for (const char* month : {"2020.11", "2020.12", "2021.02"})
        Put(month + QString(".xml"), R"(<Data User="Ann" Day="4" Start="600" Stop="719"/>)");
    Open();
    EXPECT_EQ(Shown(), "2021 02 Ann");
    EXPECT_FALSE(stage.Shows("(all)"));
    // 719 - 600 = 119 minutes on the busiest day are still drawn in minutes; the month with a day
    // of 210 minutes has hours.
    EXPECT_TRUE(stage.Shows("Minutes"));
    stage.Save("usage-minutes.png");
    const QPointF left(270, 408), right(1098, 408);
    // January has no file, so the buttons go between December and February directly. At either end
    // a further click leaves the month as it is.
    const std::pair<QPointF, const char*> steps[] = {{right, "2021 02 Ann"}, {left, "2020 12 Ann"},
                                                     {left, "2020 11 Ann"},  {left, "2020 11 Ann"},
                                                     {right, "2020 12 Ann"}, {right, "2021 02 Ann"}};
    for (const auto& [button, month] : steps) {
        stage.Click(button.x(), button.y());
        stage.Run(1s);
        EXPECT_EQ(Shown(), month);
    }
    Choose("2021", "2020");
    // The new year has no February; its month 12 is shown, the later of the two it has.
    EXPECT_EQ(Shown(), "2020 12 Ann");
    Choose("12", "11");
    EXPECT_EQ(Shown(), "2020 11 Ann");
}

TEST_F(UsageTest, DeletesMonths) {
    for (const char* month : {"2020.11", "2021.01", "2021.02"})
        Put(month + QString(".xml"), R"(<Data User="Ann" Day="4" Start="600" Stop="719"/>)");
    Open();
    // Presses Delete and answers the question that follows.
    const auto remove = [this](const char* answer) {
        stage.Click("Delete");
        stage.Run(1s);
        stage.Save("usage-delete.png");
        stage.Click(answer);
        stage.Run(1s);
    };
    remove("No");
    EXPECT_EQ(Shown(), "2021 02 Ann");
    // After each deletion the month before takes its place, and after the last one the boxes are
    // empty.
    for (const char* left : {"2021 01 Ann", "2020 11 Ann", ""}) {
        remove("Yes");
        EXPECT_EQ(Shown(), left);
    }
    EXPECT_TRUE(stage.Shows("No Results"));
    // The files are gone too, not just their entries in the dialog.
    EXPECT_FALSE(Usage::HasUsageData());
    stage.Save("usage-none.png");
    EXPECT_EQ(stage.ErrorLog(), "");
}

namespace {

/// The same device, whose school has an account on the hub.
class HubUsageTest : public UsageTest {
protected:
    /// Notes on the device and on the hub that a student has used the program.
    void Use(const QString& student, QDate day, int start, int minutes) {
        // A name gets its student on the hub at the first use. A test can set the id beforehand to
        // choose another one.
        QString& id = ids[student];
        if (id.isEmpty())
            id = hub.AddStudent(account, student);
        const QString from = QString::number(start), to = QString::number(start + minutes);
        // The same minutes go into the month's file and into a row for the hub, so both sources
        // should give the same report.
        files[day.toString("yyyy.MM'.xml'")] +=
            QString(R"(<Data User="%1" Day="%2" Start="%3" Stop="%4"/>)").arg(student).arg(day.day()).arg(from, to);
        // The date fills three columns, year, month and day, in the order that Send names them.
        rows += QString(", ('%1', 'KOP', %2, '%3', %4, %5)").arg(account, day.toString("yyyy, M, d"), id, from, to);
    }
    void Send() {
        for (const auto& [name, records] : files)
            Put(name, records);
        // Each row begins with a comma and a space, which mid(2) takes off the first one.
        hub.Query("insert into usage_data (hub_id, software_id, year, month, day, student_id, start, stop) values " +
                  rows.mid(2));
    }
    void OpenHub() {
        stage.Run(1s);
        // The same dialog as on the device, with the hub as the source of its records.
        Make<UsageDialog>(*window, *Make<HubUsage>(account));
    }
    bool Wait(const QString& text) {
        // Keeps stage and network going; the result is false if the text hasn't turned up.
        return RunWithNetwork(stage, [&] { return stage.Shows(text); });
    }

    TestHub hub;
    // Declared after the hub, which has to exist before it can add the teacher.
    const QString account = hub.AddTeacher("Ms Smith", "secret");
    std::map<QString, QString> ids, files;
    QString rows;
};

}

TEST_F(HubUsageTest, ShowsTheSameAsTheDeviceThatSentIt) {
    for (QDate day(2026, 2, 2); day < QDate(2026, 3, 14); day = day.addDays(1))
        for (int student = 1; student <= 28 && day.dayOfWeek() <= 5; ++student)
            Use(QString("Student %1").arg(student), day, 480 + 10 * student, (student * day.day()) % 12 + 1);
    Send();
    Open();
    const auto look = [this] {
        std::vector<QImage> pictures;
        const auto keep = [&] {
            stage.Run(1s);
            // The hub's records come in later, so a picture taken too early would show the notice
            // and not the chart.
            EXPECT_TRUE(RunWithNetwork(stage, [&] { return !stage.Shows("Loading Results…"); }));
            stage.Run(1s);
            pictures.push_back(stage.Picture());
        };
        keep();
        Choose("(all)", "Student 2");
        keep();
        stage.Click(270, 408);
        keep();
        // Three pictures: everybody, Student 2, and Student 2 in the month before.
        return pictures;
    };
    const std::vector<QImage> device = look();
    stage.Click("OK");
    OpenHub();
    stage.Run(1s);
    // Compares the pictures as a whole, so names, order, totals and chart all have to agree.
    EXPECT_TRUE(device == look());
    stage.Save("usage-hub.png");
    EXPECT_EQ(Shown(), "2026 02 Student 2");
}

TEST_F(HubUsageTest, TellsStudentsOfTheSameNameApart) {
    Use("Sam", {2026, 3, 2}, 600, 45);
    // Replaces the id under the same name, so the next minutes belong to a second Sam.
    ids["Sam"] = hub.AddStudent(account, "Sam");
    Use("Sam", {2026, 3, 2}, 700, 30);
    // Set beforehand, so Use adds no student: the row has an id that the hub doesn't know.
    ids["gone"] = "unknown";
    Use("gone", {2026, 3, 2}, 800, 5);
    Send();
    OpenHub();
    // 45 + 30 + 5 = 80 minutes; those of the unknown student count as well.
    ASSERT_TRUE(Wait("Total time: 1:20"));
    stage.Run(1s);
    stage.Click("(all)");
    stage.Run(500ms);
    // The unknown student is listed as the guest, and the second Sam gets a number.
    for (const char* name : {"(guest)", "Sam", "Sam2"})
        EXPECT_TRUE(stage.Shows(name)) << name;
}

TEST_F(HubUsageTest, AnAnswerThatComesTooLateChangesNothing) {
    for (int month = 1; month <= 3; ++month)
        Use("Ann", {2026, month, 2}, 600, month);
    Send();
    OpenHub();
    ASSERT_TRUE(Wait("Total time: 0:03"));
    stage.Run(1s);
    // Two months back while only the stage runs, so February is left before its answer is used.
    for (int press = 0; press < 2; ++press) {
        stage.Click(270, 408);
        stage.Run(500ms);
    }
    EXPECT_EQ(Shown(), "2026 01 Ann");
    EXPECT_TRUE(RunWithNetwork(stage, [&] {
        // Checked each time the condition is tried: February's total must not show up even for a
        // moment while January is chosen.
        EXPECT_FALSE(stage.Shows("Total time: 0:02"));
        return stage.Shows("Total time: 0:01");
    }));

    // Asks for another month and closes the dialog at once, so the answer finds it gone.
    stage.Click(1098, 408);
    stage.Click("OK");
    stage.Run(1s);
    EXPECT_EQ(stage.ErrorLog(), "");
}

TEST_F(HubUsageTest, AMonthThatTheHubKeepsStays) {
    Use("Ann", {2025, 12, 1}, 600, 2);
    Use("Ann", {2026, 1, 1}, 600, 1);
    Send();
    OpenHub();
    ASSERT_TRUE(Wait("Total time: 0:01"));
    stage.Run(1s);
    const auto remove = [this] {
        // Starts the count of requests afresh, so the wait below ends with a request of this
        // deletion and not an earlier one.
        hub.ForgetRequests();
        for (const char* button : {"Delete", "Yes"}) {
            stage.Click(button);
            stage.Run(1s);
        }
        EXPECT_TRUE(RunWithNetwork(stage, [&] { return hub.RequestCount() > 0; }));
    };
    // The first deletion meets an error on the hub.
    hub.FailAt(1, HubFailure::Exception);
    remove();
    ASSERT_TRUE(Wait("Failed to connect to the server."));
    stage.Run(1s);
    stage.Click("OK");
    stage.Run(1s);
    // The month stays chosen after the failure, so the same deletion can be tried again.
    EXPECT_EQ(Shown(), "2026 01 Ann");
    remove();
    // January is gone now, and December with its two minutes takes its place.
    ASSERT_TRUE(Wait("Total time: 0:02"));
    EXPECT_EQ(Shown(), "2025 12 Ann");
    remove();
    ASSERT_TRUE(Wait("No Results"));
    // The rows are gone from the hub's table, not just from the dialog.
    EXPECT_EQ(hub.Value("select count(*) from usage_data"), "0");

    stage.Click("OK");
    // Now the hub refuses already when the dialog asks for its records, and the same message has
    // to appear.
    hub.FailFrom(1, HubFailure::Refused);
    OpenHub();
    EXPECT_TRUE(Wait("Failed to connect to the server."));
    stage.Save("usage-hub-failed.png");
}

}
