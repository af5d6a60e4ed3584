/*
 * Works the avatar editor and the guest's choice of a figure in the whole suite, by clicks and by
 * one-switch scanning. The fixture adds Ann and logs her in, a test queues a command or clicks,
 * and the stage then runs its clock so that the window can act before the next step. Results are
 * read from Ann's stored avatar, the settings, the screen and the error log. Clicks given as
 * numbers hit whatever the page shows there, so a changed layout needs new numbers.
 */
#include "Shortage.h"
#include "Stage.h"
#include "avatars/Avatar.h"
#include "avatars/AvatarBody.h"
#include "avatars/AvatarPreference.h"
#include "avatars/AvatarPreferences.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "host/ScanGroup.h"
#include "host/ScanManager.h"
#include "resources/Embedded.h"
#include "suite/KopWindow.h"
#include "users/SilentItems.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

#include <gtest/gtest.h>

#include <set>

namespace Quenlow {

namespace {

/// Ann has logged in to the whole suite.
class AvatarDialogTest : public testing::Test {
protected:
    // Ann has to exist before the window first runs. The later waits let one page give way to the
    // next.
    void SetUp() override {
        window->UserManager()->AddUser("Ann");
        stage.Run(1s);
        Click("OK");
        stage.Run(1s);
    }
    void OpenEditor() {
        window->QueueCommand(Window::Command::EditAvatar());
        stage.Run(1s);
    }
    void Click(double x, double y) {
        stage.Click(x, y);
        stage.Run(700ms);
    }
    void Click(const char* text) {
        stage.Click(text);
        stage.Run(700ms);
    }
    // Reads through new preferences instead of asking the editor, so only what was saved counts. A
    // key that was never written gives "-", which matches no choice.
    QString Stored(const char* key) {
        return Make<AvatarPreferences>(*window, *window->UserManager()->GetUserIcon("Ann"))
            ->GetValue("Preferences", key, "string", "-", false);
    }
    // The scan manager gets the changed settings only by the reload, so that comes last.
    void ScanWithOneSwitch() {
        window->ProgramPreferences()->SetScanType(ScanType::SingleSwitch);
        window->ProgramPreferences()->SetAutoScanDelay(1);
        window->ScanManager()->ReloadSettings(window->ProgramPreferences());
    }
    /// Waits for the highlight at a place, and presses the switch; in a group again, until the item itself is chosen.
    bool Switch(double x, double y) {
        Ref<IScannable> chosen;
        // Without the comparison with chosen, the group just entered would be taken again, as its
        // bounds hold the point too.
        const auto isNext = [&] {
            const Ref<IScannable> current = window->ScanManager()->CurrentScannable();
            return current && current != chosen && current->ActualBounds().Contains(Point(x, y));
        };
        // A button in a row takes two presses: one for the row, which is a ScanGroup, and one for
        // the button, which ends the loop.
        do {
            if (!stage.RunUntil(isNext, 60s))
                return false;
            chosen = window->ScanManager()->CurrentScannable();
            stage.Press(Engine::KeySpace);
            stage.Run(500ms);
        } while (chosen.As<ScanGroup>());
        return true;
    }

    // The stage stands before the window, which is started from it and has to go first.
    Stage stage;
    Ref<Kopari::KopWindow> window = stage.Start<Kopari::KopWindow>(Kopari::KopWindow::Activities());
};

}

TEST_F(AvatarDialogTest, EditedByTouch) {
    OpenEditor();
    stage.Save("avatar-head.png");
    Click("Hair");
    Click(531, 500);
    Click(936, 310);
    stage.Save("avatar-hair.png");
    Click("Cancel");
    // The hair picked before Cancel must not have reached a file.
    EXPECT_FALSE(window->User()->HasAvatar());

    OpenEditor();
    Click("Hair");
    Click(531, 500);
    Click("Eyes");
    Click(996, 235);
    stage.Save("avatar-eyes.png");
    Click("Nose/Mouth");
    stage.Save("avatar-nose.png");
    Click("Eyebrows");
    Click(996, 273);
    stage.Save("avatar-beard.png");
    Click("Body");
    Click("Wheelchair");
    Click(306, 200);
    stage.Save("avatar-body.png");
    Click("OK");
    EXPECT_EQ(Stored("HairID"), "ghair10");
    EXPECT_EQ(Stored("GlassesID"), "glasses2");
    EXPECT_EQ(Stored("BeardID"), "mustache_beard");
    EXPECT_EQ(Stored("HatID"), "hat1");
    EXPECT_EQ(Stored("TransportationID"), "wheelchair");
    // The login page comes up after the save, so the empty error log below covers it as well.
    window->QueueCommand(Window::Command::Login());
    stage.Run(1s);
    stage.Save("avatar-login.png");
    EXPECT_EQ(stage.ErrorLog(), "");
}

TEST_F(AvatarDialogTest, EditedByOneSwitch) {
    OpenEditor();
    ScanWithOneSwitch();
    // Each call goes on from wherever the highlight is. The assertions end the test when a place
    // isn't reached within a minute.
    ASSERT_TRUE(Switch(990, 115));
    ASSERT_TRUE(Switch(456, 200));
    ASSERT_TRUE(Switch(1057, 698));
    EXPECT_EQ(Stored("HatID"), "hat3");
}

TEST_F(AvatarDialogTest, SpeaksEveryChoice) {
    OpenEditor();
    // The first page needs its own check, since the loop names only the other five.
    EXPECT_EQ(SilentItems(*window->TopView()->Scanning()), QStringList());
    for (const char* page : {"Hair", "Eyes", "Nose/Mouth", "Eyebrows", "Body"}) {
        Click(page);
        EXPECT_EQ(SilentItems(*window->TopView()->Scanning()), QStringList()) << page;
    }
}

TEST_F(AvatarDialogTest, SaysWhenItCannotBeSaved) {
    OpenEditor();
    // Made only now, so that the login and the editor could still write their files. The limit on
    // file size then makes the save fail.
    const Shortage disk(RLIMIT_FSIZE);
    Click("OK");
    EXPECT_TRUE(stage.Shows("Save Error"));
}

TEST_F(AvatarDialogTest, GuestPicksALook) {
    OpenEditor();
    Click("OK");
    const auto openGuest = [this] {
        window->QueueCommand(Window::Command::Login());
        stage.Run(1s);
        Click("Guest");
        stage.Run(1s);
    };
    // The same object is read again after the guest's login: there the voice turns to Girl, while
    // Ann's own settings keep Boy.
    const Ref<Preferences> settings = window->ProgramPreferences();
    EXPECT_EQ(settings->AvatarVoice(), AvatarVoice::Boy);
    openGuest();
    stage.Save("guest.png");
    Click("OK");
    EXPECT_TRUE(stage.Shows("Guest Avatar")) << "nothing is picked yet";
    Click(328, 350);
    Click(430, 350);
    stage.Save("guest-picked.png");
    Click("OK");
    stage.Run(1s);
    EXPECT_TRUE(window->IsUserGuest());
    EXPECT_EQ(settings->AvatarVoice(), AvatarVoice::Girl);
    EXPECT_EQ(window->UserManager()->SettingsOf("Ann")->AvatarVoice(), AvatarVoice::Boy);
    const Ref<Avatar> figure = window->CreateGuestAvatar(*window->TopView()).As<Avatar>();
    EXPECT_EQ(figure->HairId->Value(), UserFile(*Embedded::GetEmbeddedXml("Avatars/Xml/2.xml")->Document())
                                           .GetValue("Preferences", "HairID", "string", ""));
    EXPECT_EQ(figure->Body()->CaptionText()->ToString(), "Guest");
    // This figure was made only to be looked at, and goes before the dialog is opened again.
    figure->Purge();

    ScanWithOneSwitch();
    openGuest();
    // This choice leads back to the login page, from where the guest is opened once more.
    ASSERT_TRUE(Switch(1070, 190));
    stage.Run(1s);
    EXPECT_TRUE(stage.Shows("Log in"));
    Click("Guest");
    stage.Run(1s);
    stage.Run(2s);
    stage.Save("guest-switch.png");
    ASSERT_TRUE(Switch(736, 350));
    ASSERT_TRUE(Switch(945, 541));
    stage.Run(1s);
    EXPECT_TRUE(window->CreateGuestAvatar(*window->TopView()).As<Avatar>()->Wheelchair());
    EXPECT_EQ(stage.ErrorLog(), "");
}

TEST_F(AvatarDialogTest, ClosesWithoutATrace) {
    std::set<int> objects;
    for (int i = 0; i < 3; ++i) {
        OpenEditor();
        Click("Body");
        Click("OK");
        stage.Run(1s);
        // The first round may create objects that stay for good, so it isn't counted. The second
        // and third must agree: one object left behind each time would put two numbers into the
        // set.
        if (i > 0)
            objects.insert(Object::LiveCount());
    }
    EXPECT_EQ(objects.size(), 1);
}

}
