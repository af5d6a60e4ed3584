/*
 * Runs the program on a folder with a made-up history of Ann, takes the pictures of the guide, and
 * then leafs through the guide itself. SetUp fills the folder with the help of a first run and
 * starts again, so that the tests see a program that finds its files there. Most of them open the
 * guide, click or drag at fixed places and compare the page number, which counts from 0.
 */
#include "Stage.h"
#include "controls/PdfDialog.h"
#include "files/FilePath.h"
#include "resources/PdfResource.h"
#include "results/Results.h"
#include "suite/KopResources.h"
#include "suite/Screens.h"
#include "users/UserManager.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

#include <set>

namespace Quenlow {

namespace {

using Kopari::KopResources;

/// The whole program on a device where Ann has worked before.
class GuideTest : public testing::Test {
protected:
    void SetUp() override {
        // The first run is needed to create Ann, to whom the results belong. The second one begins
        // with the files already in place.
        Start();
        AddAnn();
        AddResults(*window->UserManager()->GetUserIcon("Ann"));
        AddUsage();
        Start();
    }
    void Start() {
        // The window is let go before the stage it was started on, and the old stage before a new
        // one is made on the same folder. With make_unique alone, both stages would exist for a
        // moment.
        window = nullptr;
        stage = nullptr;
        stage = std::make_unique<Stage>(folder.path());
        window = stage->Start<Kopari::KopWindow>(Kopari::AllActivities());
        stage->Run(2s);
    }
    void AddAnn() {
        window->QueueCommand(Window::Command::UserManagement());
        stage->Run(1s);
        Click("Add");
        stage->Type("Ann");
        for (const char* button : {"Next", "2", "Finish"})
            Click(button);
    }
    void AddResults(UserIcon& ann) {
        // Activity, category, day and the number of right answers out of ten.
        const std::tuple<const char*, const char*, int, int> runs[] = {
            {"Lumbrey", "Sort", 1, 7}, {"Lumbrey", "Sort", 3, 9}, {"Lumbrey", "Vending", 2, 6},
            {"Velloro", "", 3, 8},     {"Tezzaro", "", 2, 5},     {"Tezzaro", "", 3, 7}};
        for (const auto& [activity, category, day, right] : runs) {
            const Ref<Results> results = Make<Results>(&ann, "Kopari", activity, category);
            // The time is derived from the other values to spread the runs: day 1 with 7 right
            // becomes 24 February, 11:42. This works for up to 9 right answers and up to day 5,
            // beyond which the minute or the date would be invalid.
            results->StartTime = QDateTime(QDate(2026, 2, 23 + day), QTime(8 + right / 2, 6 * right));
            // The right answers come first: with 7, problems 0 to 6 are right and 7 to 9 wrong.
            for (int problem = 0; problem < 10; ++problem)
                results->AddResponse("$ 1.25", problem < right);
            ASSERT_TRUE(results->Store());
        }
    }
    // Gives each day a different length without chance, so that pictures stay the same. Day 2
    // stops at 555 + 74 % 40 = 589. The result lies between 555 and 594 and thus after the start
    // at 540.
    void AddUsage() {
        QString records;
        for (const int day : {2, 3, 5, 6, 9, 10, 12, 13, 17, 18, 20, 23, 24, 26, 27})
            records +=
                QString("<Data User=\"Ann\" Day=\"%1\" Start=\"540\" Stop=\"%2\"/>").arg(day).arg(555 + day * 37 % 40);
        FilePath::Write(FilePath::GetPath("Usage", "2026.02.xml", true), ("<Usage>" + records + "</Usage>").toUtf8());
    }
    void Click(const QString& text, TimeSpan wait = 1s) {
        stage->Click(text);
        stage->Run(wait);
    }
    void Click(double x, double y, TimeSpan wait = 1s) {
        stage->Click(x, y);
        stage->Run(wait);
    }
    Ref<PdfDialog> OpenGuide() {
        window->QueueCommand(Window::Command::UsersGuide());
        stage->Run(1s);
        // Null when something other than a guide is on top.
        return window->TopView().As<PdfDialog>();
    }
    /// The activities are counted from 0.
    void Enter(size_t activity) {
        // Goes through the front page first, so that an activity can also be entered from within
        // another. The index has to be below the number of activities.
        window->QueueCommand(Kopari::KopWindow::KopIntroCommand());
        stage->Run(3s);
        window->QueueCommand(window->AllActivities()[activity]->LoadPage());
        stage->Run(8s);
    }

    QTemporaryDir folder;
    std::unique_ptr<Stage> stage;
    Ref<Kopari::KopWindow> window;
};

}

/// Also takes the pictures of the guide, see tools/pictures.
TEST_F(GuideTest, ShowsTheProgramAsItIs) {
    // Decides how large the pictures of the guide become, so it comes before the first of them.
    stage->Scene().SetScreenPixels({1200, 900});
    stage->Run(1s);
    stage->Save("login.png");
    Click("OK", 3s);
    stage->Save("front.png");
    Enter(0);
    Click("Sort", 12s);
    stage->Save("sort.png");
    Enter(0);
    Click("Vending", 12s);
    stage->Save("vending.png");
    Enter(1);
    Click(930, 520, 12s);
    stage->Save("shop.png");
    Enter(2);
    Click(930, 445, 12s);
    stage->Save("register.png");

    window->QueueCommand(Kopari::KopWindow::KopIntroCommand());
    window->QueueCommand(Window::Command::UserManagement());
    stage->Run(3s);
    stage->Save("options.png");
    Click("Settings");
    stage->Save("settings.png");
    Click("System");
    stage->Save("system.png");
    Click("Cancel");
    Click("Results");
    stage->Save("results.png");
    Click("OK");
    Click("Usage");
    Click(270, 408);
    stage->Save("usage.png");
    EXPECT_TRUE(stage->Shows("Kopari - Usage"));
    EXPECT_EQ(stage->ErrorLog().toStdString(), "");
}

TEST_F(GuideTest, IsLeafedThrough) {
    const int pages = Kopari::KopResources::Help::UsersGuide()->PngPages();
    const Ref<PdfDialog> guide = OpenGuide();
    ASSERT_TRUE(guide);
    stage->Save("guide.png");
    // Starting on page 0, one click less than there are pages leads to the last one.
    for (int page = 1; page < pages; ++page) {
        Click(1308, 578);
        EXPECT_EQ(guide->Page(), page);
    }
    stage->Save("guide-last.png");
    Click(1308, 578);
    EXPECT_EQ(guide->Page(), pages - 1) << "there is nothing behind the last page";
    // A stroke to the right turns back by one page.
    stage->Drag({500, 400}, {900, 410});
    stage->Run(1s);
    EXPECT_EQ(guide->Page(), pages - 2);
    EXPECT_EQ(stage->ErrorLog().toStdString(), "") << "a page is missing";
}

/// Quick clicks on an arrow turn several pages, those of a trembling hand one.
TEST_F(GuideTest, IsLeafedThroughQuickly) {
    // Number of clicks, time from one to the next, and the fewest and most pages they may turn.
    // Twelve clicks at 240 ms have to turn at least four pages; four clicks at 144 ms count as a
    // single one.
    for (const auto& [clicks, every, atLeast, atMost] : {std::tuple(12, 240ms, 4, 12), {4, 144ms, 1, 1}}) {
        const Ref<PdfDialog> guide = OpenGuide();
        for (int click = 0; click < clicks; ++click)
            Click(1308, 578, every - 96ms);
        EXPECT_GE(guide->Page(), atLeast);
        EXPECT_LE(guide->Page(), atMost);
        // Closed after each round, so that the next one begins with a new guide on its first page.
        guide->Purge();
        stage->Run(1s);
    }
}

TEST_F(GuideTest, IsMovedWhenEnlarged) {
    stage->Scene().SetScreenPixels({1024, 768});
    stage->Run(100ms);
    const Ref<PdfDialog> guide = OpenGuide();
    stage->Save("guide-4-3.png");
    // A stroke to the left, which turns one page forward where the whole page has room.
    const auto stroke = [&] {
        stage->Drag({900, 400}, {500, 410});
        stage->Run(1s);
        return guide->Page();
    };
    EXPECT_EQ(stroke(), 1);
    // Enlarged, the same stroke moves the page about instead of turning it, so the number stays 1.
    // After "-" it turns again.
    Click("+");
    EXPECT_EQ(stroke(), 1);
    stage->Save("guide-enlarged.png");
    Click("-");
    Click("-");
    EXPECT_EQ(stroke(), 2);

    // Two fingers only zoom.
    stage->MouseDown(300, 300);
    stage->Frame(2);
    // The last argument tells the second finger from the first. The first one then moves 380 to
    // the right, which would turn back a page if it were alone.
    stage->MouseDown(700, 500, 1);
    stage->Frame(2);
    stage->MouseMove(680, 320);
    stage->Frame(2);
    stage->MouseUp(700, 500, 1);
    stage->MouseUp(680, 320);
    stage->Run(1s);
    EXPECT_EQ(guide->Page(), 2);
}

TEST_F(GuideTest, FollowsTheWindowsWidth) {
    stage->Scene().SetScreenPixels({1920, 1080});
    stage->Run(100ms);
    const Ref<PdfDialog> guide = OpenGuide();
    guide->SetPage(3);
    // From nearly square to very wide and back to a small one, all with the same open guide, which
    // has to adapt each time.
    for (const QSize screen : {QSize(1100, 1000), QSize(2400, 1080), QSize(2560, 1080), QSize(1024, 768)}) {
        stage->Scene().SetScreenPixels(screen);
        stage->Run(1s);
        stage->Save(QStringLiteral("guide-%1.png").arg(screen.width()));
        // Sprites that are no buttons pass, since a page may be larger than the window; a button
        // outside of it couldn't be reached.
        for (const Ref<NativeSprite>& sprite : guide->GetSprites())
            EXPECT_TRUE(!sprite.As<Button>() || window->VisibleBounds().Contains(sprite->ActualBounds()))
                << screen.width();
        // Pages that have room are turned by a stroke.
        stage->Drag({800, 400}, {500, 400});
        EXPECT_EQ(guide->Page(), 4) << screen.width();
        // The stroke has turned to page 4, so each size begins on page 3 again.
        guide->SetPage(3);
    }
    Click("+");
    EXPECT_EQ(stage->ErrorLog().toStdString(), "");
}

TEST_F(GuideTest, LiesInTheMiddleWhenItIsSmall) {
    OpenGuide();
    // Takes the colour at the left as that of the surroundings and walks inwards from both sides
    // until another colour comes. The guide has to cross this row, or the walk would leave the
    // picture.
    const auto edges = [this] {
        const QImage picture = stage->Picture();
        const QRgb around = picture.pixel(106, 400);
        int left = 106, right = 1260;
        while (picture.pixel(left, 400) == around)
            ++left;
        while (picture.pixel(right, 400) == around)
            --right;
        return std::pair(left, right);
    };
    for (int press = 0; press < 12; ++press)
        Click("-", 600ms);
    stage->Save("guide-small.png");
    const auto [left, right] = edges();
    // Makes sure that the guide has really become small; one that fills the window would lie in
    // the middle as well.
    EXPECT_GT(left, 300);
    // Equal margins on a width of 1368 mean that both edges add up to it: a left edge at 400 needs
    // a right one at 968. Rounding may cost 3.
    EXPECT_NEAR(left + right, 1368, 3);
}

TEST_F(GuideTest, SkipsTheCopyrights) {
    const Ref<PdfResource> guide = KopResources::Help::UsersGuide();
    const Ref<PdfDialog> dialog =
        Make<PdfDialog>(*window, *Make<TextResource>("Guide"),
                        *Make<PdfResource>(guide->File(), guide->Folder(), guide->Filename(), true, 4));
    stage->Run(1s);
    const QPointF left(64, 578), right(1308, 578), copyright(64, 120);
    // A place to click and the page expected after it. The arrows jump between 0 and 2, and page 1
    // comes up by its own button. Pressed on page 3, that button leads to 1 and, pressed again,
    // back to 3. At both ends the arrows stay where they are.
    const std::pair<QPointF, int> steps[] = {{right, 2},     {copyright, 1}, {right, 2}, {right, 3}, {right, 3},
                                             {copyright, 1}, {copyright, 3}, {left, 2},  {left, 0},  {left, 0}};
    for (const auto& [button, page] : steps) {
        Click(button.x(), button.y());
        EXPECT_EQ(dialog->Page(), page);
        stage->Save("copyright.png");
    }
}

TEST_F(GuideTest, DialogsLeaveNothingBehind) {
    Click("OK", 3s);
    const Dialogs& dialogs = window->Dialogs();
    for (const auto& open : {dialogs.UsageReport, dialogs.ResultsBrowser}) {
        // A set keeps equal numbers once, so one entry means that the count was the same after
        // each of the three rounds. An object left behind would add another.
        std::set<int> objects;
        for (int i = 0; i < 3; ++i) {
            open(*window);
            stage->Run(1s);
            Click("OK", 2s);
            objects.insert(Object::LiveCount());
        }
        EXPECT_EQ(objects.size(), 1);
    }
    std::set<int> objects;
    for (int i = 0; i < 3; ++i) {
        // The guide is closed directly, as it isn't left by an "OK" like the two dialogs above.
        OpenGuide()->Close();
        stage->Run(2s);
        objects.insert(Object::LiveCount());
    }
    EXPECT_EQ(objects.size(), 1);
}

}
