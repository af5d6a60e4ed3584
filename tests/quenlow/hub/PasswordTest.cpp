/*
 * Plays through the lock on a device's options, whose password belongs to an account on the hub.
 * The fixture fills a TestHub with a teacher and a student, and each Tablet is a device that keeps
 * its data in a folder. A new Tablet on the same folder acts as a restart, which shows what the
 * device remembers. OpenOptions types the password, and the tests judge by the texts on the
 * screen.
 */
#include "controls/Keyboard.h"
#include "hub/TestHub.h"
#include "quenlow/hub/Tablet.h"

#include <gtest/gtest.h>

namespace Quenlow {
namespace {

/// Devices whose options are locked with the password of their account on the hub.
class PasswordTest : public testing::Test {
protected:
    TestHub hub;
    // Members are initialized in this order: the student needs the teacher's id, and both need the
    // hub.
    const QString account = hub.AddTeacher("smith", "secret");
    const QString ann = hub.AddStudent(account, "Ann");
    QTemporaryDir folder;

    /// Touches the gears, and types this if there is a lock.
    static void OpenOptions(Tablet& tablet, const QString& password) {
        tablet.window->QueueCommand(Window::Command::UserManagement());
        tablet.stage.Run(1s);
        tablet.stage.Type(password);
        tablet.stage.Press(Engine::KeyReturn);
        // Goes on until the hub has answered, and saves a picture in the first round only.
        for (bool isFirst = true; tablet.stage.Shows("Connecting…"); isFirst = false) {
            if (isFirst)
                tablet.stage.Save("hub-password.png");
            tablet.Wait(1);
        }
        tablet.stage.Run(1s);
    }
};

TEST_F(PasswordTest, AFamilyLeavesItsAccount) {
    hub.AddFamily(ann, "home");
    // This Tablet is gone at the end of the statement, so the next one knows just what the folder
    // kept.
    Tablet(folder.path()).LogIn(ann.left(8), "home");
    Tablet tablet(folder.path());
    OpenOptions(tablet, "home");
    EXPECT_TRUE(tablet.stage.Shows("Ann's Settings"));
    tablet.stage.Save("home-settings.png");
    tablet.stage.Click("Log out");
    tablet.stage.Run(1s);
    tablet.stage.Click("No");
    tablet.stage.Run(1s);
    EXPECT_TRUE(tablet.window->UsesHub());
    tablet.stage.Click("Log out");
    tablet.stage.Run(1s);
    tablet.stage.Save("home-logout.png");
    tablet.stage.Click("Yes");
    tablet.stage.Run(1s);
    EXPECT_FALSE(tablet.window->UsesHub());
    EXPECT_TRUE(tablet.stage.Shows("Name:"));
    EXPECT_EQ(tablet.Students(), "Ann");
    // The lock went with the account, so the options must open without a password.
    OpenOptions(tablet, "");
    EXPECT_TRUE(tablet.stage.Shows("Options"));
    EXPECT_FALSE(tablet.stage.Shows("Log out"));
}

/// The last letter becomes a bullet after a second.
TEST_F(PasswordTest, WhoTypesQuicklyReadsTheAnswer) {
    Tablet tablet(folder.path());
    for (const bool isHubSlow : {false, true}) {
        tablet.window->Dialogs().HubLogin(*tablet.window, {}, {});
        tablet.stage.Run(1s);
        tablet.stage.Type("smith");
        tablet.stage.Press(Engine::KeyTab);
        tablet.stage.Type("sekret");
        tablet.stage.Press(Engine::KeyReturn);
        // Settling lets the hub's refusal of "sekret" arrive. Without it the login is still under
        // way, and in both cases the message must outlast the last letter's change to a bullet.
        if (!isHubSlow)
            tablet.Settle();
        tablet.stage.Run(2s);
        EXPECT_TRUE(tablet.stage.Shows(isHubSlow ? "Logging in..." : "Incorrect password"));
        tablet.stage.Press(Engine::KeyEscape);
    }
}

/// To the database, a blank is the same as no text.
TEST_F(PasswordTest, ABlankOpensNoFamilysAccount) {
    hub.AddFamily(ann, "");
    Tablet tablet(folder.path());
    tablet.LogIn(ann.left(8), " ");
    EXPECT_FALSE(tablet.window->UsesHub());
}

/// The password was changed on the hub's own pages.
TEST_F(PasswordTest, ANewPasswordOpensTheOptions) {
    const QString ben = hub.AddStudent(account, "Ben");
    hub.AddFamily(ann, "home");
    hub.AddFamily(ben, "home");
    // The order matters: the last change sets the password of all students, after which Ben could
    // not log in with "home".
    const struct {
        const char* what;
        QString name, password, opened;
        const char* change;
    } accounts[] = {
        {"a teacher", "smith", "secret", "Options", "update quenlow_hub.users set password = 'owl 1'"},
        {"a family whose child has another teacher now", ben.left(8), "home", "Ben's Settings",
         "update students set home_password = 'owl 1', hub_id = 'jones' where username = 'Ben'"},
        {"a family", ann.left(8), "home", "Ann's Settings", "update students set home_password = 'owl 1'"},
    };
    for (const auto& test : accounts) {
        SCOPED_TRACE(test.what);
        const QTemporaryDir device;
        Tablet(device.path()).LogIn(test.name, test.password);
        hub.Query(test.change);
        const auto opens = [&](const QString& password, bool hasNetwork) {
            Tablet tablet(device.path(), hasNetwork);
            if (tablet.stage.Shows("Skip"))
                tablet.stage.Click("Skip");
            tablet.Settle();
            OpenOptions(tablet, password);
            // Exactly one of the two must show, so a screen that never opened does not pass for a
            // refusal.
            EXPECT_NE(tablet.stage.Shows("Invalid Password!"), tablet.stage.Shows(test.opened));
            return tablet.stage.Shows(test.opened);
        };
        // Each call builds on the one before. Without a network the old password counts; with one,
        // the hub's does. Once "owl 1" has opened the options online, the device also takes it
        // offline, and the old password fails online.
        EXPECT_FALSE(opens("owl 1", false)) << "nobody knows it here";
        EXPECT_TRUE(opens(test.password, false));
        EXPECT_FALSE(opens("owl 2", true));
        EXPECT_TRUE(opens("owl 1", true));
        EXPECT_TRUE(opens("owl 1", false)) << "it was noted";
        EXPECT_FALSE(opens(test.password, true));
    }
}

}
}
