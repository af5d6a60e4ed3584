/*
 * Plays runs of answers for one user, stores them and reads them back, checking scores, texts,
 * times and what lies on disk. A run is a tree of texts, answers and groups. Storing it writes an
 * XML file named after its Id and a line in the log, Results.xml, and
 * XmlDataRepository::GetResults lists the runs from that log. Several tests spoil files or take
 * the disk away between saving and reading, so the order of their steps matters.
 */
#include "Shortage.h"
#include "Stage.h"
#include "host/TestWindow.h"

#include "files/FilePath.h"
#include "files/XmlDocument.h"
#include "results/Header.h"
#include "results/ResultDialogs.h"
#include "results/XmlDataRepository.h"
#include "users/HubSync.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFile>
#include <QLocale>

#include <limits>

namespace Quenlow {

namespace {

struct ResultsTest : testing::Test {
    // Nothing reaches the disk until a test stores or saves the run it gets here.
    Ref<Results> Begin(const QString& activity = "Tezzaro", const QString& category = {}) {
        return Make<Results>(ann, "Test", activity, category);
    }
    /// One run with a single right answer, stored.
    Ref<Results> Stored(const QString& activity = "Tezzaro") {
        const Ref<Results> results = Begin(activity);
        results->AddResponse("$ 1.50", true);
        // An ASSERT would not compile here, since it returns without a value; EXPECT lets the
        // helper still hand back the run.
        EXPECT_TRUE(results->Store());
        return results;
    }
    // The log goes by the name "Results" and a run's file by its Id, both in the same folder.
    QString PathOf(const QString& name) const { return FilePath::GetUserPath("Ann", "Results/" + name + ".xml"); }
    QByteArray Log() const { return FilePath::Read(PathOf("Results")); }
    /// The log's lines, as "activity id", from top to bottom.
    QStringList Lines() {
        QStringList lines;
        // Goes through the repository, so this call makes a damaged log anew and leaves out lines
        // it can't use. Log() gives the bytes as they are.
        for (const Ref<Results>& results : XmlDataRepository::GetResults(*ann))
            lines.append(results->Activity + ' ' + results->Id);
        return lines;
    }

    // Built in the order of declaration: the window needs the stage, and the user needs the
    // window.
    Stage stage;
    Ref<TestWindow> window = stage.Start<TestWindow>();
    Ref<UserIcon> ann = window->UserManager()->AddUser("Ann");
};

// Takes the place of the hub without a network. Only results are counted, so a test can tell
// whether a run was handed on.
class Hub : public HubSync {
public:
    void Init() {}
    void UploadSettings(Preferences&, bool, bool) override {}
    void UploadSettings(SystemPreferences&) override {}
    Engine::Routine EnterStudent(Ref<UserIcon>) override { return Nothing(); }
    // The co_return makes this a coroutine, one that ends without having waited for anything.
    static Engine::Routine Nothing() { co_return; }
    void UploadResults(Results&) override { ++uploads; }
    int uploads = 0;
};

/// What a set and everything in it says.
QString Describe(const ResultItem& item) {
    // Handing over the three texts in one call keeps a percent sign in one of them from being
    // taken for the next place marker.
    QString text = QStringLiteral("%1 '%2' %3").arg(item.Tag(), item.Text, item.HubId);
    if (const auto* response = dynamic_cast<const ResultResponse*>(&item))
        text += QStringLiteral(" %1/%2").arg(response->Partial).arg(response->Total);
    // Calls itself for each part, so the text nests as the groups do, and comparing two such texts
    // shows a difference at any depth.
    if (const auto* group = dynamic_cast<const ResultGroup*>(&item)) {
        text += QStringLiteral(" %1ms").arg(group->TimeTaken());
        for (const Ref<ResultItem>& part : group->Items())
            text += " [" + Describe(*part) + ']';
    }
    return text;
}

}

TEST_F(ResultsTest, ScoresCountPointsAndProblems) {
    const Ref<Results> results = Begin();
    results->AddItem("Good morning");
    // Plain text is no problem and brings no points.
    EXPECT_EQ(results->Problems, 0);
    for (const bool correct : {true, false, true})
        results->AddResponse("answer", correct);
    // Two of three points are 66.67 percent; the fraction is cut off, not rounded up.
    EXPECT_EQ(results->GetScoreString(), "66%");
    EXPECT_EQ(results->Problems, 3);

    const Ref<ResultGroup> problem = Make<ResultGroup>();
    problem->AddItem("Problem: 4");
    problem->AddResponse("first", true);
    problem->AddResponse("second", false);
    results->Add(*problem);
    // The group counts as one problem but brings the points of both its answers: 3 of 5.
    EXPECT_EQ(results->GetScoreString(), "60%");
    EXPECT_EQ(results->Problems, 4);

    // What comes late into a group counts when the run is stored.
    problem->AddResponse("third", 0, 5);
    results->Store();
    // The late answer brings 0 of 5 points, so 3 of 5 has become 3 of 10.
    EXPECT_EQ(results->GetScoreString(), "30%");
    EXPECT_EQ(results->Total, 10);
}

TEST_F(ResultsTest, WhatIsStoredReadsBackTheSameOnEveryDevice) {
    // Made before time passes, so StartTime is 9:00 sharp; the group begins a second later and
    // then sees four seconds go by.
    const Ref<Results> results = Begin("Lumbrey", "Sort");
    stage.Run(1s);
    const Ref<ResultGroup> problem = Make<ResultGroup>();
    stage.Run(4s);
    // Markup characters, quotes, a line break and a character beyond ASCII have to survive the
    // XML, and the empty text further down has to remain an item.
    problem->AddItem("Quarters & <dimes>: 25¢");
    problem->AddResponse("It's \"25\"\nor 30", 3, 4);
    results->Add(*problem);
    results->AddItem("");
    results->AddResponse("Half past five", false);
    results->HubId = "hub";
    results->Save(true);
    // The run has its Id once it is saved.
    EXPECT_EQ(results->Id.size(), 32);

    const struct {
        const char* culture;
        QLocale locale;
        const char* date;
    } devices[] = {{"en-US", QLocale("en_US"), "3/2/26"},
                   {"en-GB", QLocale("en_GB"), "02/03/2026"},
                   {"de-DE", QLocale("de_DE"), "02.03.26"}};
    // The files stay the same while the platform's culture and Qt's default locale change. The
    // stored date must read alike everywhere; only the way it is shown may differ.
    for (const auto& device : devices) {
        stage.Device().culture = device.culture;
        QLocale::setDefault(device.locale);
        const std::vector<Ref<Results>> found = XmlDataRepository::GetResults(*ann);
        ASSERT_EQ(found.size(), 1u);
        const Ref<Results> read = found.front();
        EXPECT_EQ(read->StartTime, QDateTime(QDate(2026, 3, 2), QTime(9, 0)));
        EXPECT_EQ(Results::ShortDateString(read->StartTime), device.date);
        EXPECT_EQ(read->Category, "Sort");
        // 3 of 4 and 0 of 1 points make 3 of 5.
        EXPECT_EQ(read->GetScoreString(), "60%");
        EXPECT_EQ(read->Problems, 2);
        // The list comes from the log, which knows score and count but not the answers; those come
        // with Load.
        EXPECT_TRUE(read->Items().empty());
        read->Load();
        // A second Load must not add the items once more.
        read->Load();
        EXPECT_EQ(Describe(*read), Describe(*results));
        EXPECT_EQ(read->Problems, 2);
    }
    // The default locale holds for the whole process, so later tests would otherwise inherit the
    // German one.
    QLocale::setDefault(QLocale::c());
}

TEST_F(ResultsTest, TheLogListsTheLastRunOfEachActivityFirst) {
    // The third differs from the first only in case, so it joins that activity and is listed in
    // the first one's spelling.
    const Ref<Results> first = Stored(), second = Stored("Velloro"), third = Stored("TEZZARO");
    // The activity of the newest run comes first, with its own runs from new to old. Velloro
    // therefore stands last, although it was stored after the first Tezzaro.
    EXPECT_EQ(Lines(), QStringList({"Tezzaro " + third->Id, "Tezzaro " + first->Id, "Velloro " + second->Id}));

    // Storing again replaces the line, and keeps what only the line knows.
    QByteArray log = Log();
    // Puts a hub id, a title and a type into the line alone; the object that is stored again below
    // has none of them.
    log.replace("id=\"" + first->Id.toLatin1() + "\" HubId=\"\"",
                "id=\"" + first->Id.toLatin1() + "\" HubId=\"known\" displayTitle=\"Change\" type=\"Voice\"");
    FilePath::Write(PathOf("Results"), log);
    first->AddResponse("$ .25", false);
    first->Store();
    EXPECT_EQ(Lines(), QStringList({"Tezzaro " + first->Id, "Tezzaro " + third->Id, "Velloro " + second->Id}));
    const std::vector<Ref<Results>> voices = XmlDataRepository::GetResults(*ann, Results::DataType::Voice);
    ASSERT_EQ(voices.size(), 1u);
    EXPECT_EQ(voices[0]->HubId, "known");
    EXPECT_EQ(voices[0]->DisplayTitle, "Change");
    // One of two points: the score comes from the new answers, while id, title and type were
    // carried over from the old line.
    EXPECT_EQ(voices[0]->GetScoreString(), "50%");
    EXPECT_EQ(XmlDataRepository::GetResults(*ann, Results::DataType::General).size(), 2u);
    EXPECT_EQ(XmlDataRepository::GetResults(*ann, {}, QDate(2026, 3, 2)).size(), 3u);
    EXPECT_EQ(XmlDataRepository::GetResults(*ann, {}, QDate(2026, 3, 3)).size(), 0u);
}

TEST_F(ResultsTest, LinesThatMakeNoSenseAreLeftOut) {
    const Ref<Results> results = Stored();
    const QByteArray log = Log();
    for (const char* attribute : {"date", "problems", "score"}) {
        // Renaming keeps the log well-formed, so one attribute is missing but the file isn't
        // damaged. Since replace works in place, it gets a copy, and the next attribute starts
        // from the whole log.
        FilePath::Write(PathOf("Results"), QByteArray(log).replace(attribute + QByteArray("="), "other="));
        EXPECT_TRUE(Lines().isEmpty()) << attribute;
    }
}

TEST_F(ResultsTest, ARunThatFindsNoRoomWaits) {
    const Ref<Hub> hub = Make<Hub>();
    HubSync::SetCurrent(hub);
    AddResultDialogs(window->Dialogs());
    const Ref<Results> stored = Stored();
    const QByteArray log = Log();
    // Unlike Store, Save(true) also hands a stored run on to the hub. A run that can't be stored
    // is kept waiting.
    const auto end = [this] {
        const Ref<Results> results = Begin();
        results->AddResponse("$ 2.00", true);
        results->Save(true);
        return results;
    };
    const auto endWithoutRoom = [&] {
        // The shortage lasts as long as this object, so it ends when the lambda returns, after the
        // run has tried to save.
        const Shortage disk(RLIMIT_FSIZE);
        return end();
    };
    const Ref<Results> first = endWithoutRoom(), second = endWithoutRoom();
    // Without room there is no Id, the log keeps every byte, and the hub doesn't hear of a run
    // that the disk lacks.
    EXPECT_TRUE(first->Id.isEmpty());
    EXPECT_EQ(Log(), log);
    EXPECT_EQ(hub->uploads, 0);

    const Ref<Results> third = end();
    // Saving the third run brings the waiting ones along. They go in before it, oldest first, so
    // the log, with the newest on top, reads third, second, first.
    EXPECT_EQ(Lines(), QStringList({"Tezzaro " + third->Id, "Tezzaro " + second->Id, "Tezzaro " + first->Id,
                                    "Tezzaro " + stored->Id}));
    EXPECT_EQ(hub->uploads, 3);

    const Ref<Results> last = endWithoutRoom();
    // Logging off tries again too, without another run being saved.
    window->LogOff();
    EXPECT_EQ(Lines().front(), "Tezzaro " + last->Id);
    EXPECT_EQ(hub->uploads, 4);

    endWithoutRoom();
    // Even a run without answers gives the waiting one another try: the count rises from 4 to 5.
    Begin()->StoreAnswers();
    EXPECT_EQ(hub->uploads, 5);
}

/// A server's drive is gone for a moment, or something on it can't be read. Nobody was deleted.
TEST_F(ResultsTest, ARunWaitsWhileTheDriveIsAway) {
    int reports = 0;
    FilePath::SaveFailed().Add(&stage.Scene(), [&reports] { ++reports; });
    // Where isGone is set, nothing is left at the path; otherwise something stands there that
    // can't be opened.
    const struct {
        const char* folder;
        bool isGone;
    } cases[] = {{"Users", true}, {"Users", false}, {"Users/Ann", false}, {"Users/Ann/Results", false}};
    for (const auto& [folder, isGone] : cases) {
        SCOPED_TRACE(folder);
        // One run has its line already, the other was never stored. Later the first has to replace
        // its line and the second has to add one.
        const Ref<Results> begun = Stored(), late = Begin();
        // Runs pile up from case to case, so the count is taken afresh in each.
        const qsizetype before = Lines().size();
        const QString path = FilePath::GetPath(folder, {}), away = path + "-away";
        ASSERT_TRUE(QDir().rename(path, away));
        // A link to itself can't be followed.
        ASSERT_TRUE(isGone || QFile::link(path, path));
        reports = 0;
        for (const Ref<Results>& results : {begun, late}) {
            results->AddResponse("$ 2.00", true);
            results->Save(true);
        }
        EXPECT_GT(reports, 0);
        // Adding a user meanwhile must not leave anything at the path that would stop the folder
        // from being moved back.
        window->UserManager()->AddUser("Ben");
        // The answer tells whether the waiting runs are saved: false while the folder is away,
        // true once it is back.
        EXPECT_FALSE(Results::SaveWaiting());
        ASSERT_TRUE(isGone || QFile::remove(path));
        ASSERT_TRUE(QDir().rename(away, path));
        EXPECT_TRUE(Results::SaveWaiting());
        EXPECT_EQ(Lines().size(), before + 1);
        // The late run is on top, at 0. At 1 is the begun one, with its stored answer and the one
        // given while the drive was away.
        EXPECT_EQ(XmlDataRepository::GetResults(*ann)[1]->Problems, 2);
    }
}

TEST_F(ResultsTest, ALostOrDamagedLogIsMadeAnewFromTheRuns) {
    const auto describeAll = [this] {
        QStringList runs;
        // Asking for voices first makes this the call that finds the damage. The log has to be
        // made anew from all runs, not just from those that pass the filter, or the full list
        // below would be short.
        EXPECT_EQ(XmlDataRepository::GetResults(*ann, Results::DataType::Voice).size(), 1u);
        for (const Ref<Results>& run : XmlDataRepository::GetResults(*ann))
            runs += QStringList({run->ProgramTitle, run->Activity, run->Category, run->GetDateString(true),
                                 run->GetScoreString(), QString::number(run->Problems), run->Id, run->HubId,
                                 QString::number(run->TimeTaken())})
                        .join('|');
        // Sorted, so the order of the runs plays no part in the comparison.
        runs.sort();
        return runs.join('\n').toStdString();
    };
    for (const char* category : {"Sort", "Match", ""}) {
        const Ref<Results> run = Begin(qstrlen(category) ? "Lumbrey" : "Tezzaro", category);
        run->HubId = "hub";
        run->ResultType = qstrlen(category) ? Results::DataType::General : Results::DataType::Voice;
        stage.Run(70s);
        run->AddResponse("penny", true);
        // Only "Sort" has four letters, so that run gets 100% and the others 50%.
        run->AddResponse("dime", qstrlen(category) == 4);
        run->Save(true);
    }
    const std::string before = describeAll();
    ASSERT_EQ(Lines().size(), 3);
    const QByteArray log = Log();
    // Cuts the log to nothing, to a third, to half, and to all but its last 20 bytes.
    for (const qsizetype left : {qsizetype(0), log.size() / 3, log.size() / 2, log.size() - 20}) {
        FilePath::Write(PathOf("Results"), log.left(left));
        EXPECT_EQ(describeAll(), before) << left;
        // The second call shows that the log made anew by the first can be read in its turn.
        EXPECT_EQ(describeAll(), before) << left;
    }
    QFile::remove(PathOf("Results"));
    EXPECT_EQ(describeAll(), before);
}

TEST_F(ResultsTest, RunsAreHeadedByTheirOwnProgram) {
    // The title given when the run was made has to come back, even for a run without answers.
    Make<Results>(ann, "Suite", "Lumbrey")->Save(true);
    EXPECT_EQ(XmlDataRepository::GetResults(*ann).front()->ProgramTitle, "Suite");
}

TEST_F(ResultsTest, NoNumberOfPointsIsTooLarge) {
    const Ref<Results> results = Begin();
    // Three times 2,147,483,647 doesn't fit an int; a sum that wrapped round would spoil the
    // percentage.
    for (int i = 0; i < 3; ++i)
        results->AddResponse("answer", std::numeric_limits<int>::max(), std::numeric_limits<int>::max());
    results->Store();
    EXPECT_TRUE(results->ToString().contains("Score: 100%"));
    // Far more points than there were to get, and a percentage beyond any integer type; the text
    // stops at 100%.
    results->Score = 1e300;
    EXPECT_EQ(results->GetScoreString(), "100%");
}

TEST_F(ResultsTest, TheLogNeverTellsMoreThanTheFile) {
    const Ref<Results> results = Stored();
    const QByteArray log = Log();
    // Only the log could be written.
    QFile::remove(PathOf(results->Id));
    // Linux lets nobody write to /proc/version, not even root, so the run's own file fails while
    // the folder still takes others.
    ASSERT_TRUE(QFile::link("/proc/version", PathOf(results->Id)));
    results->AddResponse("$ 2.00", false);
    EXPECT_FALSE(results->Store());
    // The run's file has to succeed before the log changes, or the line would tell of an answer
    // that no file holds.
    EXPECT_EQ(Log(), log);
}

TEST_F(ResultsTest, WhatWasDeletedStaysDeleted) {
    const Ref<Results> deleted = Stored(), other = Stored();
    XmlDataRepository::Delete(*deleted);
    EXPECT_FALSE(XmlDataRepository::ResultsExist(*deleted));
    // The object still holds its answers, so a careless save could bring back both the file and
    // the line.
    deleted->Save(false);
    EXPECT_FALSE(XmlDataRepository::ResultsExist(*deleted));
    EXPECT_EQ(Lines(), QStringList("Tezzaro " + other->Id));

    // The fixture's reference keeps the user's object after the deletion. An old run, a new one
    // and a listing are tried with it, and none of them may bring Ann back.
    window->UserManager()->DeleteUser("Ann");
    other->Save(false);
    const Ref<Results> late = Begin();
    late->AddResponse("$ 1.00", true);
    late->Save(true);
    XmlDataRepository::GetResults(*ann);
    EXPECT_FALSE(window->UserManager()->UserExists("Ann"));
}

TEST_F(ResultsTest, AFileThatCannotBeReadIsNotReplacedByAnEmptyOne) {
    Stored();
    // Read from the log, so count and score are known before the file is opened.
    const Ref<Results> read = XmlDataRepository::GetResults(*ann).front();
    FilePath::Write(PathOf(read->Id), "<result><respon");
    read->Load();
    // The failed Load leaves what the log told: one problem, answered right.
    EXPECT_EQ(read->Problems, 1);
    EXPECT_EQ(read->GetScoreString(), "100%");
    // Storing now would put a run without answers in place of the file. The unreadable bytes are
    // kept under the file's full name with .bad added.
    EXPECT_FALSE(read->Store());
    EXPECT_EQ(FilePath::Read(PathOf(read->Id) + ".bad"), "<result><respon");
}

TEST_F(ResultsTest, ReadAsText) {
    const Ref<Results> results = Begin("Lumbrey", "Sort");
    results->AddHeader("Level 2");
    const Ref<ResultGroup> problem = Make<ResultGroup>();
    // The clock moves after both the run and the group have begun, so both take 4000ms.
    stage.Device().now += 4s;
    problem->AddItem("Problem: 1");
    problem->AddResponse("Dime", true);
    problem->AddResponse("Penny", false);
    problem->AddSound("Why?", nullptr);
    results->Add(*problem);
    // Each level is set in by three spaces. A group's time and score stand level with its
    // neighbours, and its parts three spaces further in.
    const QString items = "   Level 2\n   Time: 4000ms\n   Score: 50%\n      Problem: 1\n      Dime\n      Penny\n"
                          "      Why?\n";
    EXPECT_EQ(results->ToString(), "Time: 4000ms\nScore: 50%\n" + items);
    results->DebugOutput();
    EXPECT_TRUE(stage.ErrorLog().contains("Results:\n   Lumbrey\n   Date: 3/2/26 9:00 AM\n   Score: 50%\n"
                                          "   Problems: 1\n" +
                                          items));
}

TEST_F(ResultsTest, OtherDocumentsLieInFoldersOfTheirOwn) {
    const auto path = [](const QString& id) { return FilePath::GetUserPath("Ann", "Notes/" + id); };
    const Ref<XmlDocument> note = Make<XmlDocument>("note");
    // Without a name SaveData makes up an id of 32 characters and returns it; the file gets .xml
    // added.
    const QString id = XmlDataRepository::SaveData(*note, {}, "Notes", "Ann");
    EXPECT_EQ(id.size(), 32);
    EXPECT_TRUE(FilePath::FileExists(path(id + ".xml")));
    // An extension that is there already, in capitals too, is kept and not doubled.
    EXPECT_EQ(XmlDataRepository::SaveData(*note, "first.XML", "Notes", "Ann"), "first.XML");
    EXPECT_TRUE(FilePath::FileExists(path("first.XML")));
    XmlDataRepository::DeleteData(id, "Notes", "Ann");
    EXPECT_FALSE(FilePath::FileExists(path(id + ".xml")));
    // A name that leads out of the folder is refused, and the empty answer says so.
    EXPECT_EQ(XmlDataRepository::SaveData(*note, "../../away", "Notes", "Ann"), "");
}

TEST_F(ResultsTest, TheGuestLeavesNothing) {
    // A run without a user is the guest's. Save takes it without complaint but gives it no Id and
    // makes no folder.
    const Ref<Results> results = Make<Results>(nullptr, "Test", "Tezzaro");
    results->AddResponse("$ 1.00", true);
    results->Save(true);
    EXPECT_TRUE(results->Id.isEmpty());
    EXPECT_FALSE(QDir(FilePath::GetPath("Results", {})).exists());
}

TEST_F(ResultsTest, TimesReadAsPeopleTellThem) {
    const struct {
        QTime time;
        const char* text;
    } times[] = {{{0, 5}, "0:05 AM"}, {{12, 30}, "12:30 PM"}, {{13, 7}, "1:07 PM"}};
    // The hour after midnight reads 0, noon stays 12, and 13:07 becomes 1:07 PM.
    for (const auto& test : times)
        EXPECT_EQ(Results::ShortTimeString(QDateTime(QDate(2026, 3, 2), test.time)), test.text);

    const struct {
        qint64 milliseconds;
        const char* text;
    } durations[] = {{0, ""}, {59'999, "59s"}, {60'000, "1m 0s"}, {3'725'000, "62m 5s"}};
    // Parts of a second are cut off, so 59,999 ms is 59s. Minutes run on past the hour: 3,725
    // seconds are 62 times 60 and 5.
    for (const auto& test : durations)
        EXPECT_EQ(Header::GetTimeString(test.milliseconds), test.text);

    const auto timeLine = [this](std::vector<TimeSpan> problems, bool beginsWithText) {
        const Ref<Results> results = Begin();
        if (beginsWithText)
            results->AddItem("Hello");
        for (const TimeSpan duration : problems) {
            const Ref<ResultGroup> problem = Make<ResultGroup>();
            // Time passes between making the group and answering in it, so each group takes just
            // its own duration.
            stage.Device().now += duration;
            problem->AddResponse("answer", true);
            results->Add(*problem);
        }
        return Header::GetTimeLine(*results);
    };
    // Three problems give the average, (4 + 6 + 5) / 3 = 5. Two give the sum, as 40 + 35 = 75
    // seconds, or 1m 15s, and a single one gives no line.
    EXPECT_EQ(timeLine({4s, 6s, 5s}, false), "Ave Time: 5s");
    EXPECT_EQ(timeLine({40s, 35s}, true), "Total Time: 1m 15s");
    EXPECT_EQ(timeLine({1s, 1s}, false), "Total Time: 2s");
    EXPECT_EQ(timeLine({1s}, false), "");
}

}
