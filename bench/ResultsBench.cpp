/*
 * Measures how long it takes to make a ResultsBrowser and run one frame with it, for a student
 * with many results. Play writes the student's log and one empty file for each run, all before the
 * timed loop. Each pass then opens a new browser and removes it again with the clock stopped.
 */
#include "Stage.h"
#include "files/FilePath.h"
#include "host/TestWindow.h"
#include "results/ResultsBrowser.h"
#include "results/XmlDataRepository.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

#include <benchmark/benchmark.h>

#include <QFile>

using namespace Quenlow;

namespace {

/// Gives the student so many runs, five on each day.
void Play(UserIcon& student, qint64 runs) {
    const QString folder = FilePath::GetUserPath(student.ToString(), "Results");
    FilePath::ExistsCreate(folder);
    const QDateTime first(QDate(2016, 9, 1), QTime(9, 0));
    QByteArray log = "<results title=\"Test\">";
    for (const QString activity : {"Lumbrey", "Tezzaro"}) {
        log += "<activity name=\"" + activity.toUtf8() + "\">";
        for (qint64 run = 0; run < runs / 2; ++run) {
            const QString id = activity + QString::number(run);
            // Whole-number division puts an activity's runs on days in turns of three and two,
            // which makes five a day on average for both activities. Run 7 falls on day 7 * 2 / 5
            // = 2, at 9:00 plus 2 * 600 seconds: September 3, 9:20.
            const QString date = first.addSecs(run * 2 / 5 * 86400 + run % 5 * 600).toString("MM/dd/yyyy HH:mm:ss");
            log += QString("<result date=\"%1\" timeTaken=\"60000\" problems=\"10\" score=\"80\" id=\"%2\"/>")
                       .arg(date, id)
                       .toUtf8();
            // Opening for writing is enough to create the file; it stays empty.
            QFile file(folder + "/" + id + ".xml");
            file.open(QFile::WriteOnly);
        }
        log += "</activity>";
    }
    FilePath::Write(folder + "/Results.xml", log + "</results>");
}

/// A teacher opens the results of a student: 10,000 runs are ten years of school, and take less than a second.
void OpenResults(benchmark::State& state) {
    Stage stage;
    const Ref<TestWindow> window = stage.Start<TestWindow>();
    const Ref<UserIcon> ann = window->UserManager()->AddUser("Ann");
    Play(*ann, state.range(0));
    // Set only after Play, so that the log is complete by then.
    window->SetUser(ann);
    for (auto _ : state) {
        const Ref<ResultsBrowser> browser = Make<ResultsBrowser>(*window);
        stage.Frame();
        // Taking the browser away isn't part of opening it, and the next pass must not find the
        // old one.
        state.PauseTiming();
        browser->Purge();
        stage.Frame();
        state.ResumeTiming();
    }
}
BENCHMARK(OpenResults)->Arg(1000)->Arg(10000)->Unit(benchmark::kMillisecond);

}
