/*
 * Checks that a student who works with a single switch gets to his name on a tablet that starts
 * with or without a remembered login and a network. A first tablet prepares the folder: the
 * teacher logs in, Ben is given his switch, and Zoe is the last to use it. A second one starts
 * from that folder, and from then on Ben's choices are made through OneSwitch.
 */
#include "hub/TestHub.h"
#include "quenlow/hub/Tablet.h"
#include "users/OneSwitch.h"
#include "users/SilentItems.h"

#include <gtest/gtest.h>

namespace Quenlow {
namespace {

constexpr char Teacher[] = "smith", Password[] = "secret";

/// A classroom's tablet that is switched on by somebody who leaves again. Zoe was the last to use it, and needs no
/// switch. Ben has nothing else.
TEST(SwitchBeforeLogin, LeadsPastTheHub) {
    const struct {
        const char* what;
        bool remembersLogin, hasNetwork;
        /// What Ben must choose before he gets to his name.
        QStringList choices;
    } mornings[] = {
        {"a remembered login", true, true, {"Log in"}},
        {"a remembered login without a network", true, false, {"Log in"}},
        {"an account", false, true, {}},
        {"an account without a network", false, false, {"Retry", "Skip"}},
    };
    for (const auto& morning : mornings) {
        SCOPED_TRACE(morning.what);
        TestHub hub;
        QTemporaryDir folder;
        const QString account = hub.AddTeacher(Teacher, Password);
        for (const char* name : {"Ann", "Ben", "Zoe"})
            hub.AddStudent(account, name);
        {
            Tablet tablet(folder.path());
            tablet.LogIn(Teacher, Password, morning.remembersLogin);
            tablet.window->OnLogin(tablet.Student("Ben"));
            tablet.window->ProgramPreferences()->SetScanType(ScanType::SingleSwitch);
            tablet.window->SavePreferences();
            // Zoe comes after Ben's settings are saved, so the next start can't simply take the
            // switch from the last user.
            tablet.window->OnLogin(tablet.Student("Zoe"));
            tablet.Wait(50);
        }
        Tablet tablet(folder.path(), morning.hasNetwork);
        OneSwitch ben{tablet.stage, *tablet.window};
        // Typed text hides the teacher's name; after two minutes in which nobody does anything it
        // must be back, or Ben would be stuck with a wrong login.
        if (morning.remembersLogin) {
            // Somebody has played with it.
            tablet.stage.Click("smith");
            tablet.stage.Type("xyz");
            tablet.stage.Frame();
            EXPECT_FALSE(tablet.stage.Shows("smith"));
            tablet.stage.Run(2min);
            EXPECT_TRUE(tablet.stage.Shows("smith"));
        }
        tablet.stage.Press(Engine::KeySpace);
        const Ref<ScanGroup> offered = tablet.window->TopView()->Scanning();
        EXPECT_EQ(SilentItems(*offered), QStringList());
        // With a remembered login the one thing to scan is "Log in". In the other cases the first
        // half already holds, and the count doesn't matter.
        EXPECT_TRUE(!morning.remembersLogin || offered->Count() == 1) << "no switch disconnects the tablet";
        tablet.stage.Run(3s);
        tablet.stage.Save(QString("switch-%1.png").arg(morning.what));
        for (const QString& choice : morning.choices) {
            ASSERT_TRUE(ben.Choose(choice)) << choice.toStdString();
            tablet.Settle();
        }
        // Ben may be on a later page of names. A choice that fails ends the test, and so the loop
        // as well.
        while (!tablet.stage.Shows("Ben"))
            ASSERT_TRUE(ben.Choose("names"));
        ASSERT_TRUE(ben.Choose("OK"));
        tablet.WaitUntilIn();
        ASSERT_TRUE(tablet.window->User());
        EXPECT_EQ(tablet.window->User()->ToString(), "Ben");
    }
}

}
}
