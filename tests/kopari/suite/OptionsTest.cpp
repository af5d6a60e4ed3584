#include "Shortage.h"
#include "hub/TestHub.h"
#include "quenlow/hub/Tablet.h"
#include "results/Usage.h"
#include "suite/ActivityTest.h"
#include "suite/Screens.h"
#include "users/HubSync.h"
#include "users/SystemPreferences.h"
#include "users/UserSettings.h"

namespace Kopari {

namespace {

/// Counts how often a student's settings go to the hub.
class CountingHub : public HubSync {
public:
    void Init() {}
    // Counts only uploads of a student's preferences. Those of the system preferences go to the
    // other overload, which leaves the number alone.
    void UploadSettings(Preferences&, bool, bool) override { ++uploads; }
    void UploadSettings(SystemPreferences&) override {}
    Engine::Routine EnterStudent(Ref<UserIcon>) override { return Nothing(); }
    int uploads = 0;

private:
    // The co_return makes this a coroutine, so callers get a routine that ends without having done
    // anything.
    static Engine::Routine Nothing() { co_return; }
};

class OptionsTest : public ActivityTest {
public:
    KopWindow::Activities Activities() const override { return AllActivities(); }
    // Taps in the given order and lets 600 ms pass after each one, so that a page opened by one
    // name is there for the next.
    void Tap(std::initializer_list<const char*> names) {
        for (const char* name : names) {
            stage->Click(name);
            stage->Run(600ms);
        }
    }
};

}

TEST_F(OptionsTest, SettingsAreSentOnceAndOnlyWhenEveryPageAgrees) {
    LogInAsAnn();
    const Ref<CountingHub> hub = Make<CountingHub>();
    // The current hub is shared by the whole process. It is set back to null at the end, or later
    // tests would go on counting here.
    HubSync::SetCurrent(hub);
    window->SystemPreferences()->SetHub_Id("1");
    window->SystemPreferences()->Hub_LoginUsername()->SetValue("smith");
    Make<UserSettings>(*window);
    stage->Run(1s);
    // Changes on three pages are confirmed by a single OK and must lead to a single upload.
    Tap({"TZ", "Reverse order", "VL", "$20 or less", "LU", "Only show primary sides of coins", "OK"});
    EXPECT_EQ(hub->uploads, 1);

    Make<UserSettings>(*window);
    stage->Run(1s);
    // Too few pieces are left on, so OK is answered with a message. The valid change to the order
    // on the other page isn't sent either, and the count stays at 1.
    Tap({"TZ", "Reverse order", "Program Settings", "$20", "$10", "$5", "$1 bill", "quarter", "dime", "nickel", "OK"});
    EXPECT_TRUE(stage->Shows("Program will not function without at least 3 currency enabled!"));
    EXPECT_EQ(hub->uploads, 1);
    HubSync::SetCurrent(nullptr);
}

TEST_F(OptionsTest, LumbreyIsSwitchedOffWithoutEnoughCoins) {
    LogInAsAnn();
    Make<UserSettings>(*window);
    stage->Run(1s);
    // Without dime and quarter two coins remain. That is one too few for Lumbrey, while Velloro
    // stays on.
    Tap({"dime", "quarter", "OK"});
    stage->Save("options-too-few-coins.png");
    EXPECT_TRUE(stage->Shows("Lumbrey will be disabled without at least 3 coins in currency enabled."));
    EXPECT_FALSE(window->Settings()->Enabled("Lumbrey")->Value());
    EXPECT_TRUE(window->Settings()->Enabled("Velloro")->Value());
    EXPECT_EQ(window->Settings()->Currency().Coins(), 2);
}

/// Each start of a tablet meets the hub before anybody has seen the front page.
TEST_F(OptionsTest, SwitchAnActivityOffOnEveryTablet) {
    TestHub hub;
    hub.AddStudent(hub.AddTeacher("smith", "secret"), "Ann");
    const QTemporaryDir first, second;
    // Each tablet exists only for this one login. Its folder remains, and the tablets below are
    // opened on the same two folders.
    for (const QTemporaryDir* tablet : {&first, &second})
        Tablet(tablet->path()).LogIn("smith", "secret");
    // Goes through off, on and off again, so that the second tablet has to follow a change in both
    // directions.
    for (const bool isOn : {false, true, false}) {
        {
            // This tablet lives in a scope of its own and is gone before the second one starts, so
            // the two can meet only through the hub.
            Tablet tablet(first.path(), true, AllActivities());
            tablet.window->SetUser(tablet.Student("Ann"));
            tablet.window->Settings()->Enabled("Lumbrey")->SetValue(isOn);
            tablet.window->SavePreferences();
            tablet.Wait(100);
        }
        Tablet tablet(second.path(), true, AllActivities());
        tablet.GoIn();
        // Lumbrey is the first entry of AllActivities(), which is why front() is the activity that
        // was switched above.
        EXPECT_EQ(tablet.window->IsOffered(*tablet.window->AllActivities().front()), isOn);
    }
}

TEST_F(OptionsTest, ShowWhatHasWaitedForRoomOnTheDisk) {
    LogInAsAnn();
    stage->Run(5min);
    {
        // Limits the size of files the process may write until the scope ends. Saving the results
        // and logging out both happen under the limit, yet the login page has to appear.
        const Shortage disk(RLIMIT_FSIZE);
        const Ref<Results> run = Make<Results>(window->User(), "Kopari", "Velloro");
        run->AddResponse("$ 1.50", true);
        run->Save(true);
        window->QueueCommand(Window::Command::LogoutRequest());
        stage->Run(1s);
        Tap({"OK"});
    }
    ASSERT_EQ(window->TopView()->Name(), "Login");
    EXPECT_TRUE(Stored().empty());
    stage->Click(window->TopView()->AbsoluteX() + 106, window->TopView()->AbsoluteY() + 32);
    stage->Run(1s);
    EXPECT_TRUE(stage->Shows("Options"));
    EXPECT_EQ(Stored().size(), 1u);
    EXPECT_TRUE(Usage::HasUsageData());
}

}
