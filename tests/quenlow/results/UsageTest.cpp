#include "results/Usage.h"
#include "Stage.h"
#include "controls/DropList.h"
#include "framework/View.h"
#include "host/FilePath.h"
#include "host/Window.h"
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
    QString user = {};
};

QDateTime At(const char* time) {
    return QDateTime::fromString(time, "yyyy-MM-dd HH:mm");
}

/// A device with students, whose calendar the test sets.
class UsageTest : public testing::Test {
protected:
    void Play(const std::vector<Step>& steps) {
        for (const Step& step : steps) {
            stage.Device().start = step.at;
            Usage::HandleEvent(step.event, step.user);
        }
    }
    /// What the files hold: "2021-03 5 Ann 540-585".
    QStringList Records() {
        QStringList records;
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
        FilePath::Write(file, ("<Usage Program=\"Kopari\">" + records + "</Usage>").toUtf8());
    }
    void Open() {
        stage.Run(1s);
        window->Dialogs().UsageReport(*window);
        stage.Run(1s);
    }
    void Choose(const QString& before, const QString& entry) {
        stage.Click(before);
        stage.Run(500ms);
        stage.Click(entry);
        stage.Run(500ms);
    }
    /// What stands in the boxes for year, month and user.
    std::string Shown() {
        QStringList texts;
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
    const struct {
        const char* what;
        std::vector<Step> steps;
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
        for (const QDate& month : Usage::GetMonths())
            Usage::Delete(month);
    }
}

TEST_F(UsageTest, FollowsTheProgram) {
    stage.Run(1s);
    window->OnLogin(nullptr);
    stage.Run(5min);
    window->QueueCommand(Window::Command::UserManagement());
    stage.Run(1s);
    EXPECT_EQ(Records().join("; "), "2026-03 2  540-545");
    window->SystemPreferences()->SetTrackUsage(false);
    window->OnLogin(nullptr);
    stage.Run(5min);
    window->QueueCommand(Window::Command::UserManagement());
    stage.Run(1s);
    EXPECT_EQ(Records().size(), 1);
}

TEST_F(UsageTest, ReadsOnlyWhatMakesSense) {
    Put("2020.11.xml", "");
    Put("2021.3.xml", "");
    Put("2021.13.xml", "");
    Put("2021.01.xml",
        R"(<Data User="Ann" Day="1" Start="10" Stop="20"/><Data User="Ann" Day="32" Start="10" Stop="20"/>
        <Data User="Ann" Day="1" Start="10"/><Data User="Ann" Day="1" Start="10" Stop="1441"/>)");
    EXPECT_EQ(Usage::GetMonths(), (std::vector{QDate(2020, 11, 1), QDate(2021, 1, 1)}));
    EXPECT_EQ(Records().join("; "), "2021-01 1 Ann 10-20");
}

TEST_F(UsageTest, ReportsAMonth) {
    for (const char* name : {"Ann", "Lee, Ben"})
        window->UserManager()->AddUser(name);
    Put("2020.12.xml", R"(<Data User="Ann" Day="24" Start="600" Stop="605"/>)");
    Put("2021.01.xml", R"(<Data User="Ann" Day="4" Start="600" Stop="719"/>)");
    Put("2021.02.xml",
        R"(<Data User="Ann" Day="1" Start="600" Stop="660"/><Data User="" Day="1" Start="700" Stop="760"/>
        <Data User="Lee, Ben" Day="3" Start="600" Stop="635"/><Data User="Ann,Carla" Day="28" Start="540" Stop="750"/>)");
    Open();
    stage.Save("usage.png");
    EXPECT_TRUE(stage.Shows("Total time: 6:05"));
    EXPECT_TRUE(stage.Shows("Hours"));

    const std::pair<const char*, const char*> users[] = {
        {"(guest)", "Total time: 1:00"}, {"Lee, Ben", "Total time: 0:35"}, {"Carla", "Total time: 3:30"}};
    QString before = "(all)";
    for (const auto& [user, total] : users) {
        Choose(before, user);
        EXPECT_TRUE(stage.Shows(total)) << user;
        before = user;
    }
    stage.Save("usage-of-carla.png");
}

TEST_F(UsageTest, FollowsAStudentFromMonthToMonth) {
    const QString ann = R"(<Data User="Ann" Day="4" Start="600" Stop="720"/>)";
    const QString ben = R"(<Data User="Ben" Day="5" Start="600" Stop="630"/>)";
    Put("2021.01.xml", ann);
    Put("2021.02.xml", ann + ben);
    Put("2021.03.xml", ann + ben);
    Open();
    Choose("(all)", "Ben");
    stage.Click(270, 408);
    stage.Run(1s);
    EXPECT_EQ(Shown(), "2021 02 Ben");

    stage.Click("Print");
    stage.Run(1s);
    ASSERT_EQ(stage.Device().opened.size(), 1u);
    const QByteArray document = FilePath::Read(QUrl(stage.Device().opened[0]).toLocalFile());
    EXPECT_EQ(document.count("/Type /Page\n"), 1);

    stage.Click("Delete");
    stage.Run(1s);
    EXPECT_TRUE(stage.Shows("Total time: 2:30")) << "everybody's minutes go";
    stage.Click("No");
    stage.Run(1s);
    stage.Click(270, 408);
    stage.Run(1s);
    EXPECT_EQ(Shown(), "2021 01 Ann");
}

TEST_F(UsageTest, LeafsThroughMonths) {
    for (const char* month : {"2020.11", "2020.12", "2021.02"})
        Put(month + QString(".xml"), R"(<Data User="Ann" Day="4" Start="600" Stop="719"/>)");
    Open();
    EXPECT_EQ(Shown(), "2021 02 Ann");
    EXPECT_FALSE(stage.Shows("(all)"));
    EXPECT_TRUE(stage.Shows("Minutes"));
    stage.Save("usage-minutes.png");
    const QPointF left(270, 408), right(1098, 408);
    const std::pair<QPointF, const char*> steps[] = {{right, "2021 02 Ann"}, {left, "2020 12 Ann"},
                                                     {left, "2020 11 Ann"},  {left, "2020 11 Ann"},
                                                     {right, "2020 12 Ann"}, {right, "2021 02 Ann"}};
    for (const auto& [button, month] : steps) {
        stage.Click(button.x(), button.y());
        stage.Run(1s);
        EXPECT_EQ(Shown(), month);
    }
    Choose("2021", "2020");
    EXPECT_EQ(Shown(), "2020 12 Ann");
    Choose("12", "11");
    EXPECT_EQ(Shown(), "2020 11 Ann");
}

TEST_F(UsageTest, DeletesMonths) {
    for (const char* month : {"2020.11", "2021.01", "2021.02"})
        Put(month + QString(".xml"), R"(<Data User="Ann" Day="4" Start="600" Stop="719"/>)");
    Open();
    const auto remove = [this](const char* answer) {
        stage.Click("Delete");
        stage.Run(1s);
        stage.Save("usage-delete.png");
        stage.Click(answer);
        stage.Run(1s);
    };
    remove("No");
    EXPECT_EQ(Shown(), "2021 02 Ann");
    for (const char* left : {"2021 01 Ann", "2020 11 Ann", ""}) {
        remove("Yes");
        EXPECT_EQ(Shown(), left);
    }
    EXPECT_TRUE(stage.Shows("No Results"));
    EXPECT_FALSE(Usage::HasUsageData());
    stage.Save("usage-none.png");
    EXPECT_EQ(stage.ErrorLog(), "");
}

}
