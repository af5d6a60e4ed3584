/*
 * Plays recorded answers from the results window and checks which are heard, in what order, and
 * what is left after closing or deleting. SetUp stores two runs with real sound files, one day
 * apart, and opens the voice page. Heard then steps the stage and asks the lists in the window,
 * through AddPlaying, which recording is playing. The recordings are named by day and coin, such
 * as TueDime, and the same name serves as file name and as expected text.
 */
#include "controls/ScrollList.h"
#include "controls/ScrollListTreeItem.h"
#include "files/FilePath.h"
#include "framework/View.h"
#include "resources/Sound.h"
#include "resources/WavFile.h"
#include "results/ResultSound.h"
#include "results/Results.h"
#include "results/TeacherTest.h"

#include <set>

namespace Quenlow {

namespace {

/// Ann has answered the same questions aloud on two days, but forgot one on Monday.
class VoiceResultsTest : public TeacherTest {
protected:
    void SetUp() override {
        TeacherTest::SetUp();
        Add("Mon", {"Penny", "Quarter"});
        // The day must move on between the two runs, because the tests tell them apart by the date
        // in their labels.
        stage.Device().start = stage.Device().start.addDays(1);
        Add("Tue", {"Penny", "Dime", "Quarter"});
        Open();
    }
    void Open() {
        OpenResults();
        Click("Voice");
    }
    /// Each answer lasts a second.
    void Add(const QString& day, const QStringList& coins) {
        const Ref<Results> results = Make<Results>(ann, "Kopari", "Speaking", "Coins");
        results->ResultType = Results::DataType::Voice;
        results->AddItem("What is this coin?");
        for (const QString& coin : coins) {
            const Ref<ResultSound> answer = Make<ResultSound>(coin, nullptr);
            // Links the answer to its file: PathOf turns the same name into the path of the .wav
            // file.
            answer->FileIdentifier = day + coin;
            // 8000 samples at 8000 a second.
            FilePath::Write(PathOf(day + coin), WavFile::Encode(std::vector<std::int16_t>(8000, 9), 1, 8000));
            results->Add(*answer);
        }
        // A failed ASSERT leaves only Add, not SetUp, so the tests would still run on.
        ASSERT_TRUE(results->Store());
    }
    static QString PathOf(const QString& recording) { return FilePath::GetPath("VoiceData", recording + ".wav", true); }
    // Walks through the view and its parts. A recording is found only while its row is selected,
    // so the tests also rely on the selection following the playback.
    void AddPlaying(const View& view, QStringList& playing) const {
        for (const Ref<NativeSprite>& sprite : view.GetSprites())
            if (const Ref<ScrollList> list = sprite.As<ScrollList>(); list && list->SelectedItem())
                if (const Ref<ResultSound> answer = list->SelectedItem()->Info().As<ResultSound>())
                    if (const Ref<Sound> sound = answer->Load(*view.Owner()); sound && sound->IsPlaying())
                        playing += answer->FileIdentifier;
        for (const Ref<View>& part : view.GetViews())
            AddPlaying(*part, playing);
    }
    /// All recordings that play within that time, in their order.
    std::string Heard(TimeSpan time = 8s) {
        QStringList heard;
        // Looks before it runs the stage, so a sound started by the click just before is caught. A
        // name is added only when it differs from the last one, so a recording seen in ten samples
        // is listed once, and so would be one played twice in a row.
        for (TimeSpan passed{}; passed < time; passed += 100ms) {
            QStringList playing;
            AddPlaying(*window->TopView(), playing);
            // Two recordings must never overlap, not even when runs are compared.
            EXPECT_LE(playing.size(), 1);
            if (!playing.isEmpty() && (heard.isEmpty() || heard.back() != playing[0]))
                heard += playing[0];
            stage.Run(100ms);
        }
        return heard.join(' ').toStdString();
    }

    const QString monday = "3/2/26 9:00 AM", tuesday = "3/3/26 9:00 AM";
};

}

TEST_F(VoiceResultsTest, PlaysARunOrAnAnswer) {
    Click(tuesday);
    stage.Save("voice.png");
    Click("Play");
    EXPECT_EQ(Heard(), "TuePenny TueDime TueQuarter");
    Click("Dime");
    Click("Play");
    EXPECT_EQ(Heard(), "TueDime");
    // The button has no text to find it by, so the click goes 80 to the right of the word's
    // centre.
    const QPointF dime = stage.CenterOf(*stage.Find("Dime"));
    stage.Click(dime.x() + 80, dime.y());
    stage.Run(200ms);
    EXPECT_EQ(Heard(), "TueDime") << "by its own button";

    Click("What is this coin?");
    Click("Play");
    EXPECT_FALSE(stage.Shows("Missing or corrupt sound file")) << "a question wasn't recorded";

    // Whoever chooses something else, or leaves the page, has heard enough.
    Click(tuesday);
    Click("Play");
    // TueDime began after the first sample and lasts a second, so it is still playing when this
    // window ends. The next click therefore interrupts a recording, and the silence after it means
    // something.
    EXPECT_EQ(Heard(1s), "TuePenny TueDime");
    Click(monday);
    EXPECT_EQ(Heard(), "");
    Click("Play");
    EXPECT_EQ(Heard(1s), "MonPenny MonQuarter");
    Click("General");
    Click("Voice");
    EXPECT_EQ(Heard(), "");
}

TEST_F(VoiceResultsTest, PlaysEachAnswerAgainstAnotherRun) {
    Click(monday);
    Click("Compare");
    EXPECT_TRUE(stage.Shows("Compare to " + monday));
    Click(tuesday);
    Click("Play");
    stage.Save("voice-compare.png");
    // Answers are paired by what was asked, not by position. Monday lacks the dime, so TueDime
    // stands alone and MonQuarter waits for TueQuarter.
    EXPECT_EQ(Heard(), "TuePenny MonPenny TueDime TueQuarter MonQuarter");
    // A second click on the same button ends the comparison.
    Click("Compare");
    EXPECT_FALSE(stage.Shows("Compare to " + monday));
    Click(tuesday);
    Click("Play");
    EXPECT_EQ(Heard(), "TuePenny TueDime TueQuarter");
}

TEST_F(VoiceResultsTest, SaysThatARecordingIsMissing) {
    // Playback stops at the bad recording: TueQuarter isn't heard, even after the message is
    // closed. Closing it also leaves the page ready for the second call.
    const auto playAll = [this] {
        Click(tuesday);
        Click("Play");
        EXPECT_EQ(Heard(), "TuePenny");
        EXPECT_TRUE(stage.Shows("Missing or corrupt sound file"));
        Click("OK");
        EXPECT_EQ(Heard(), "");
    };
    FilePath::Delete(PathOf("TueDime"));
    playAll();
    // A file that exists but holds no sound must lead to the same message as a deleted one.
    FilePath::Write(PathOf("TueDime"), "noise");
    playAll();
}

TEST_F(VoiceResultsTest, LeavesNothingBehind) {
    std::set<int> objects;
    for (int i = 0; i < 3; ++i) {
        Click(monday);
        Click("Compare");
        Click(tuesday);
        Click("Play");
        Click("OK");
        stage.Run(3s);
        // Counted while the results are closed and before they open again. The set keeps different
        // counts only, so one object left over per round would make its size 3.
        objects.insert(Object::LiveCount());
        Open();
    }
    EXPECT_EQ(objects.size(), 1);
}

TEST_F(VoiceResultsTest, DeletesWithTheRecordings) {
    Click(monday);
    Click("Compare");
    Click(tuesday);
    for (const char* button : {"Delete", "OK"})
        Click(button);
    EXPECT_FALSE(FilePath::FileExists(PathOf("TuePenny")));
    // Monday is the run compared to, yet only the chosen run may lose its files.
    EXPECT_TRUE(FilePath::FileExists(PathOf("MonPenny")));
    Click("Speaking");
    for (const char* button : {"Delete All", "OK"})
        Click(button);
    EXPECT_TRUE(stage.Shows("No Results"));
    EXPECT_FALSE(stage.Shows("Compare to " + monday));
    EXPECT_FALSE(FilePath::FileExists(PathOf("MonPenny")));
    Click("OK");
    OpenResults();
    EXPECT_FALSE(stage.Shows("Voice"));
    EXPECT_EQ(stage.ErrorLog(), "");
}

}
