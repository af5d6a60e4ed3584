/*
 * Runs the show pieces against simulated time: a display of fireworks, the whole fireworks page,
 * an achievement notice and the logo. The tests let the stage run for a fixed span and then look
 * at the commands the page has noted, at what is on the screen, or at the number of live objects.
 */
#include "controls/DialogTest.h"

#include "celebration/Fireworks.h"
#include "celebration/QuenlowLogo.h"
#include "users/Achievement.h"
#include "users/Preferences.h"

namespace Quenlow {

struct CelebrationTest : DialogTest {};

TEST_F(CelebrationTest, FireworksFollowEachOtherUntilThereWereEnough) {
    const CommandInfo finish = CommandInfo::Create();
    const Ref<FireworkDisplay> display = Make<FireworkDisplay>(*page, Rect(0, 0, 704, 308), 2, 5, finish, 10);
    for (const Ref<Firework>& firework : display->InTheAir()) {
        const FireworkShape& shape = firework->Shape();
        EXPECT_TRUE(shape.radius >= 61 && shape.radius <= 122) << shape.radius;
        EXPECT_TRUE(shape.sparks >= 16 && shape.sparks < 32) << shape.sparks;
        const Point middle = firework->FallStart();
        // The square around the full circle has to fit, not just its middle: with a radius of 100
        // the middle must be about 100 away from each edge.
        const Rect ring(middle.X - shape.radius, middle.Y - shape.radius, 2 * shape.radius, 2 * shape.radius);
        EXPECT_TRUE(Rect(0, 0, 704, 308).Contains(ring)) << "cut off";
    }
    EXPECT_TRUE(stage.RunUntil([&] { return page->Count(finish) > 0; }, 60s));
    EXPECT_EQ(display->NumberCompleted(), 6);
    display->Purge();
}

TEST_F(CelebrationTest, AClosedShowLeavesNothingBehind) {
    const auto show = [&] {
        const Ref<Fireworks> fireworks = Make<Fireworks>(*window, Make<TextResource>("Well done!"),
                                                         Make<TextResource>("You did it."), CommandInfo());
        stage.Run(4s);
        stage.Save("fireworks.png");
        fireworks->Close();
        stage.Run(1s);
    };
    show();
    // The count is taken after a first show, so that whatever stays loaded after one use isn't
    // mistaken for a leak.
    const int before = Object::LiveCount();
    show();
    // Sparks of all sizes push what other pages have shown out of the cache.
    EXPECT_LE(Object::LiveCount(), before);
}

TEST_F(CelebrationTest, ANoticePassesAndStudentsGoOnMeanwhile) {
    const Ref<Achievement> achievement =
        Make<Achievement>(*window->ProgramPreferences(), "first", *Make<TextResource>("First coin!"));
    const Ref<Button> button = AddButton(620, 380, {100, 50});
    window->OnAchievement(*achievement);
    stage.Run(100ms);
    EXPECT_TRUE(stage.Shows("First coin!"));
    // The page is still the top view under the notice, which is why the button can be pressed.
    EXPECT_EQ(window->TopView(), page);
    Press(*button);
    stage.Run(200ms);
    EXPECT_EQ(page->Count(button->Command()), 1);
    stage.Run(6s);
    EXPECT_FALSE(stage.Find("AchievementNotice"));
}

TEST_F(CelebrationTest, TheLogoSwingsIntoPlaceAndThenSaysSo) {
    const CommandInfo finish = CommandInfo::Create();
    const Ref<QuenlowLogo> logo = Make<QuenlowLogo>(*page, finish, std::nullopt, 1, true);
    stage.Run(3700ms);
    EXPECT_EQ(page->Count(finish), 0);
    stage.Run(400ms);
    // The command has to come between 3.7 and 4.1 seconds after the start.
    EXPECT_EQ(page->Count(finish), 1);
    logo->Purge();
}

}
