/*
 * Moves the device's clock during a quiz and checks that only worked minutes are counted, on the
 * device and on the hub. Work() lets time pass frame by frame, while a jump changes the date
 * without any work. Each case logs in, works 20 minutes, jumps, works 10 more and logs in again,
 * after which the hub must hold the same numbers. The last test reads times that the local clock
 * skips.
 */
#include "files/FilePath.h"
#include "host/TestWindow.h"
#include "hub/HubUtils.h"
#include "hub/TestHub.h"
#include "quenlow/hub/Tablet.h"
#include "results/Header.h"
#include "results/XmlDataRepository.h"

#include <QTimeZone>
#include <gtest/gtest.h>

#include <ctime>

namespace Quenlow {

namespace {

using std::chrono::days;

/// The clocks of most of Europe: in summer they are an hour ahead.
class SummerTime {
public:
    SummerTime() {
        // An hour ahead of UTC, and two from the last Sunday of March to the last Sunday of
        // October. tzset() makes the C library take up the change, here and when it is undone.
        qputenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3");
        tzset();
    }
    ~SummerTime() {
        qunsetenv("TZ");
        tzset();
    }
};

/// "5 540-560", for each stretch of use.
QString Minutes() {
    QStringList records;
    for (const QDate month : Usage::GetMonths())
        for (const UsageData& data : Usage::GetData(month))
            records += QStringLiteral("%1 %2-%3").arg(data.Day).arg(data.Start).arg(data.Stop);
    return records.join(", ");
}

void Work(Tablet& tablet, Results& quiz, int minutes) {
    const Ref<ResultGroup> problem = Make<ResultGroup>();
    for (int minute = 0; minute < minutes; ++minute) {
        // In steps of a minute, each with a frame, so that the program sees the time go by; one
        // leap of 20 minutes would look like sleep.
        tablet.stage.Device().now += 1min;
        tablet.stage.Frame();
    }
    // The group was made before the minutes passed and is answered after them, so they become its
    // time.
    problem->AddResponse("a dime", true);
    quiz.Add(*problem);
}

}

/// In the middle of a quiz the computer sleeps, or somebody sets its clock.
TEST(Clock, OnlyTheTimeThatWasWorkedCounts) {
    const SummerTime zone;
    const struct {
        const char* what;
        // The last case is given in UTC because 2:50 comes twice that night: 0:50 UTC is the first
        // of them, minute 170. Ten minutes later the clock goes from 180 back to 120.
        QDateTime begin;
        TimeSpan jump;
        // Day of the month and minutes since midnight. Starting at 9:00, 20 minutes give 540-560;
        // after an hour's sleep the next 10 are 620-630. Months come in order of date, so a clock
        // set back by a year lists the later stretch first.
        const char* minutes;
    } cases[] = {
        {"nothing", {{2026, 3, 5}, {9, 0}}, 0min, "5 540-570"},
        {"asleep for an hour", {{2026, 3, 5}, {9, 0}}, 1h, "5 540-560, 5 620-630"},
        {"asleep overnight", {{2026, 3, 5}, {16, 0}}, 16h, "5 960-980, 6 500-510"},
        {"asleep over the month's end", {{2026, 3, 31}, {16, 0}}, 16h, "31 960-980, 1 500-510"},
        {"asleep for 40 days", {{2026, 1, 5}, {9, 0}}, days(40), "5 540-560, 14 560-570"},
        {"past midnight, then asleep", {{2026, 3, 5}, {23, 50}}, 8h, "5 1430-1440, 6 0-10, 6 490-500"},
        {"over midnight", {{2026, 3, 5}, {23, 45}}, 0min, "5 1425-1440, 6 0-15"},
        {"set from 1970 to now", {{1970, 1, 1}, {9, 0}}, days(20'000), "1 540-560, 4 620-630"},
        {"set back by an hour", {{2026, 3, 5}, {9, 0}}, -1h, "5 540-560, 5 500-510"},
        {"set back to the beginning", {{2026, 3, 5}, {9, 0}}, -20min, "5 540-560, 5 540-550"},
        {"set back by a year", {{2027, 3, 5}, {9, 0}}, -days(365), "5 560-570, 5 540-560"},
        {"summer time begins", {{2026, 3, 29}, {1, 50}}, 0min, "29 110-120, 29 180-200"},
        {"summer time ends", {{2026, 10, 25}, {0, 50}, QTimeZone::utc()}, 0min, "25 170-180, 25 120-140"},
    };
    TestHub hub;
    const QString account = hub.AddTeacher("smith", "secret", "smith@example.org");
    hub.AddStudent(account, "Ann");
    for (const auto& [what, begin, jump, minutes] : cases) {
        SCOPED_TRACE(what);
        const QTemporaryDir folder;
        Tablet tablet(folder.path());
        TestPlatform& device = tablet.stage.Device();
        device.start = device.start.addMSecs(device.Today().msecsTo(begin));
        tablet.LogIn("smith", "secret");
        // Logging in has used up some time, so the clock is set to the beginning once more.
        device.start = device.start.addMSecs(device.Today().msecsTo(begin));

        tablet.window->OnLogin(tablet.Student("Ann"));
        const Ref<Results> quiz = Make<Results>(tablet.Student("Ann"), "Kopari", "Lumbrey", "Sort");
        Work(tablet, *quiz, 20);
        // Only the date moves; `now`, which measures the work, goes on evenly.
        device.start = device.start.addMSecs(std::chrono::duration_cast<std::chrono::milliseconds>(jump).count());
        tablet.stage.Run(1s);
        Work(tablet, *quiz, 10);
        quiz->Save(true);
        // Ends the current stretch of use, so that Minutes() finds it complete.
        Usage::HandleEvent(UsageEvent::Logoff);
        EXPECT_EQ(Minutes().toStdString(), minutes);
        // 30 minutes over two groups, whatever the jump was.
        EXPECT_EQ(Header::GetTimeLine(*quiz), "Ave Time: 15m 0s");
        EXPECT_EQ(XmlDataRepository::GetResults(*tablet.Student("Ann")).front()->TimeTaken() / 60'000, 30);

        tablet.LogIn("smith", "secret");
        EXPECT_EQ(hub.Value("select group_concat(time_taken div 60000) from results"), "30");
        EXPECT_EQ(
            hub.Value("select group_concat(time_taken div 60000 order by sort) from result_item where type = 'G'"),
            "20,10");
        EXPECT_EQ(hub.Value("select sum(stop - start) from usage_data"), "30");
        // The hub serves all cases, and the sums of the next one would include these rows.
        for (const char* table : {"results", "result_item", "usage_data"})
            hub.Query(QStringLiteral("delete from %1").arg(table));
    }
}

/// A run of a device that had another time zone then, or a date of the hub.
TEST(Clock, NothingIsLostInTheHourThatSummerTimeLeavesOut) {
    const SummerTime zone;
    Stage stage;
    const Ref<TestWindow> window = stage.Start<TestWindow>();
    const Ref<UserIcon> ann = window->UserManager()->AddUser("Ann");
    Make<Results>(ann, "Kopari", "Lumbrey")->Save(true);
    const QString log = FilePath::GetUserPath("Ann", "Results/Results.xml");
    // Moves the stored run into the hour after 2:00 on the day summer time begins, which this zone
    // doesn't have. The run must still be read.
    FilePath::Write(log, FilePath::Read(log).replace("03/02/2026 09", "03/29/2026 02"));
    EXPECT_EQ(XmlDataRepository::GetResults(*ann).size(), 1u);
    EXPECT_EQ(HubUtils::ToSql(HubUtils::FromSql("2026-03-29 02:30:00")), "2026-03-29 02:30:00");
}

}
