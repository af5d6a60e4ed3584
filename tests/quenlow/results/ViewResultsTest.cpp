/*
 * Checks how a run of answers is shown, with and without the teacher's view. The fixture prepares
 * a Results object, Open puts it on a modal dialog, and the tests read the drawn text, the list
 * rows and the commands that arrive. Time is moved by the tests themselves, through the device
 * clock or by running the stage, so a dialog is looked at after a Run. The last test does without
 * the dialog and has DefaultVisualFactory fill a list directly.
 */
#include "controls/DialogTest.h"

#include "controls/ModalDialog.h"
#include "controls/ScrollList.h"
#include "controls/ScrollListItem.h"
#include "framework/StackPanel.h"
#include "host/EventManager.h"
#include "host/ScanGroup.h"
#include "results/DefaultVisualFactory.h"
#include "results/ResultSound.h"
#include "results/Results.h"
#include "results/TeacherTest.h"
#include "results/ViewResultsDialog.h"

namespace Quenlow {

namespace {

struct ViewResultsTest : TeacherTest {
    void SetUp() override {
        TeacherTest::SetUp();
        results = Make<Results>(ann, "Kopari", "Tezzaro");
    }

    /// Opens the results and waits until they are there.
    Ref<ModalDialog> Open(Results& results, bool forTeacher = false) {
        const Ref<ModalDialog> dialog = window->ViewResults(results, forTeacher);
        stage.Run(700ms);
        return dialog;
    }

    Ref<Results> results;
};

}

TEST_F(ViewResultsTest, ShowsWhatWasRightAndWhatWasWrong) {
    const struct {
        const char* text;
        bool correct;
    } answers[] = {{"$ 1.50", true}, {"$ .75", true}, {"$ 4.05 underpaid by $ .25", false},
                   {"$ 2.20", true}, {"$ .07", true}, {"$ 10.00 overpaid by $ 5.00", false},
                   {"$ 3.10", true}};
    results->AddItem("Change for seven customers");
    for (const auto& answer : answers) {
        // Seven steps of 12 seconds make 84 seconds, the 1m 24s expected below. The clock stands
        // still for the group that follows, so it adds no time.
        stage.Device().now += 12s;
        results->AddResponse(answer.text, answer.correct);
    }
    // The group counts as one problem, so 7 + 1 gives 8, but its responses count singly for the
    // score: 5 of 7 and 2 of 3 right make 7 of 10, or 70%.
    const Ref<ResultGroup> problem = Make<ResultGroup>();
    problem->AddItem("Problem: 8");
    problem->AddResponse("Quarter placed in Dimes", false);
    problem->AddResponse("Quarter", true);
    problem->AddResponse("Dime", true);
    results->Add(*problem);
    const Ref<ModalDialog> dialog = Open(*results);
    stage.Save("results-run.png");
    for (const QString text : {"Results", "Name: Ann", "Problems: 8", "Total Time: 1m 24s", "Tezzaro", "Score: 70%",
                               "Date: 3/2/26", "Time: 9:00 AM", "$ 4.05 underpaid by $ .25", "Problem: 8", "Dime"})
        EXPECT_TRUE(stage.Shows(text)) << text.toStdString();
    EXPECT_EQ(dialog->Scanning()->Count(), 1);

    stage.Click("OK");
    stage.Run(200ms);
    EXPECT_TRUE(dialog->Destroyed());
}

TEST_F(ViewResultsTest, TellsWhenItCloses) {
    // Counts the commands equal to finish; any other command adds 0.
    struct Listener : Object, ICommandHandler {
        void Init() {}
        bool HandleCommand(const CommandInfo& info) override {
            heard += info == finish;
            return false;
        }
        CommandInfo finish = CommandInfo::Create();
        int heard = 0;
    };
    const Ref<Listener> listener = Make<Listener>();
    window->EventManager()->AddLink(listener);
    // Both ways out must send the command exactly once, so neither may skip it and neither may
    // send it twice.
    const std::function<void(ViewResultsDialog&)> ways[] = {[this](auto&) { stage.Click("OK"); },
                                                            [](auto& dialog) { dialog.Close(); }};
    for (const auto& close : ways) {
        const Ref<ViewResultsDialog> dialog = Open(*results).As<ViewResultsDialog>();
        dialog->SetFinishCommand(listener->finish);
        // The listener stays linked for both rounds, so without this the second would end at 2.
        listener->heard = 0;
        close(*dialog);
        stage.Run(700ms);
        EXPECT_EQ(listener->heard, 1);
    }
}

TEST_F(ViewResultsTest, TheTeacherSeesTenAnswersAtOnceAndScrollsToTheOthers) {
    // The text grows with the number: answers 1 and 2 have no filler, answer 40 repeats it 40 / 3
    // = 13 times. Multiples of 3 are wrong.
    for (int answer = 1; answer <= 40; ++answer)
        results->AddResponse(QString("%1: ").arg(answer) + QString("a long answer, ").repeated(answer / 3),
                             answer % 3 != 0);
    const Ref<ModalDialog> dialog = Open(*results, true);
    stage.Save("results-long.png");
    EXPECT_EQ(dialog->Scanning()->Count(), 0);
    for (const Ref<NativeSprite>& sprite : dialog->GetSprites())
        if (const Ref<ScrollList> list = sprite.As<ScrollList>()) {
            // Item 9 is the tenth row, so its bottom edge must lie within the list. Item 39 is the
            // last and has the longest text, which must leave room for the scrollbar.
            EXPECT_LE(list->GetItem(9)->Bounds().Bottom(), list->Height());
            EXPECT_LE(list->GetItem(39)->PreferredWidth(), list->Width() - ScrollBox::DefaultScrollbarSize);
            return;
        }
    // Reached if no sprite is a ScrollList; otherwise the test would pass without having checked a
    // row.
    FAIL() << "no list";
}

struct ResultRowsTest : DialogTest {};

TEST_F(ResultRowsTest, ARecordingHasAButtonThatPlaysIt) {
    const Ref<Results> results = Make<Results>();
    const Ref<ResultSound> sound = Make<ResultSound>();
    sound->Text = "What is this coin?";
    results->AddResponse("Dime", true);
    results->Add(*sound);
    const Ref<ScrollList> list = Make<ScrollList>(*page, 800, 300);
    Make<DefaultVisualFactory>(*page)->Set(*results, *list);
    stage.Run(100ms);
    ASSERT_EQ(list->Count(), 2);
    Press(*list->GetItem(1)->Visual().As<StackPanel>()->Children().back());
    stage.Run(200ms);
    // Has to be an ASSERT: with no such command, find would return the end and the next line would
    // dereference it.
    ASSERT_EQ(page->Count(Results::PlayResults()), 1);
    const auto played = std::ranges::find(page->commands, Results::PlayResults());
    EXPECT_EQ(played->As<ResultSound>(), sound);
}

}
