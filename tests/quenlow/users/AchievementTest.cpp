/*
 * Plays four games against a counter whose messages must come up once each, at two and three
 * games, and finds the result in the settings.
 */
#include "Stage.h"
#include "host/TestWindow.h"
#include "users/AchievementCounter.h"
#include "users/Preferences.h"

#include <gtest/gtest.h>

namespace Quenlow {

TEST(Achievements, AreEarnedOnce) {
    Stage stage;
    const Ref<TestWindow> window = stage.Start<TestWindow>();
    const Ref<Preferences> settings = window->ProgramPreferences();
    const Ref<AchievementCounter> games = Make<AchievementCounter>(*settings, "Games");
    games->AddAchievement(2, *Make<TextResource>("Two games!"));
    games->AddAchievement(3, *Make<TextResource>("Three games!"));
    QString shown;
    for (int i = 0; i < 4; ++i) {
        games->Increment();
        stage.Run(500ms);
        shown += stage.Shows("Three games!") ? '3' : stage.Shows("Two games!") ? '2' : '-';
        // The long run lets the message go, or the next round would count it again.
        stage.Run(20s);
    }
    EXPECT_EQ(shown, "-23-");
    // The counter's name and the threshold 3 form the key.
    EXPECT_TRUE(Make<Achievement>(*settings, "Games3", *TextResource::Empty())->Value());
    const Ref<Achievement> old = Make<Achievement>(*settings, "Old", *Make<TextResource>("Old one"));
    // A hub's report earns it silently.
    old->UpdateFromHub("true");
    stage.Run(500ms);
    EXPECT_TRUE(old->Value());
    EXPECT_FALSE(stage.Shows("Old one"));
}

}
