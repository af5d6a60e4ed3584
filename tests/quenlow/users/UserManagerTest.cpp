/*
 * Checks how students, their settings, pictures and groups are kept, by comparing the manager's
 * answers with what lies in the data folder. The fixture starts a window on a new stage for each
 * test, and the tests reach the manager through it. Some tests make folders by hand, to stand for
 * a device that already has students. The two tests about time move the stage's start date and
 * then make a further manager, because old folders are expected to go while a manager is made.
 */
#include "users/UserManager.h"
#include "Stage.h"
#include "engine/Texture.h"
#include "files/FilePath.h"
#include "framework/NativeSprite.h"
#include "framework/View.h"
#include "host/TestWindow.h"
#include "users/UserIcon.h"

#include <QDir>
#include <QFile>

#include <gtest/gtest.h>

namespace Quenlow {

namespace {

class UserManagerTest : public testing::Test {
protected:
    void SetUp() override { window = stage.Start<TestWindow>(); }

    UserManager& Users() { return *window->UserManager(); }
    QString Path(const QString& file) { return stage.Device().dataFolder + '/' + file; }
    bool Exists(const QString& file) { return QFile::exists(Path(file)); }

    // Declared before the window, so that at the end of a test the window's reference is dropped
    // while the stage still exists.
    Stage stage;
    Ref<TestWindow> window;
};

QStringList Names(const std::vector<Ref<UserIcon>>& users) {
    QStringList names;
    for (const Ref<UserIcon>& user : users)
        names.push_back(user->ToString());
    return names;
}

}

TEST_F(UserManagerTest, NamesThatStudentsCanHave) {
    // "fourteen chars" has 14 characters and is accepted, "fifteen letters" below has 15 and is
    // refused.
    for (const char* name : {"Ann", "  Ann  ", "O'Neil", "Zoë", "fourteen chars", "St. John"})
        EXPECT_TRUE(UserManager::ValidUsername(name)) << name;
    // "GUEST" and " Guest " show that a reserved name is recognised in any case and with spaces
    // around it.
    for (const char* name : {"", "   ", "teacher", "GUEST", " Guest ", "fifteen letters", ".hidden", "..", "a/b",
                             "a\\b", "a:b", "a*", "a?", "a\"", "<a", "a>", "a|b"})
        EXPECT_FALSE(UserManager::ValidUsername(name)) << name;
}

TEST_F(UserManagerTest, StudentsAreAddedListedAndDeleted) {
    EXPECT_FALSE(Users().HasUsers());
    for (const char* name : {"Carl", "ben", "Ann"})
        ASSERT_TRUE(Users().AddUser(name)) << name;
    // The order ignores case: by character codes "ben" would come after "Carl".
    EXPECT_EQ(Users().ListUsers(), QStringList({"Ann", "ben", "Carl"}));
    EXPECT_EQ(Names(Users().ListUserIcons()), Users().ListUsers());
    EXPECT_EQ(Users().UserIconFromString("BEN"), Users().GetUserIcon("ben"));
    EXPECT_FALSE(Users().UserIconFromString("Dora"));

    // The same student, however the name is written.
    EXPECT_EQ(Users().AddUser("ANN", "17"), Users().GetUserIcon("ann"));
    // The spelling of the first call stays, while the id of the second is taken over.
    EXPECT_EQ(Users().GetUserIcon("ann")->ToString(), "Ann");
    EXPECT_EQ(Users().GetUserIcon("Ann")->HubStudentId, "17");
    EXPECT_EQ(Users().ListUsers().size(), 3);

    FilePath::Write(Path("Users/Ann/prefs.xml"), "<Data/>");
    Users().DeleteUser("ann");
    EXPECT_FALSE(Exists("Users/Ann"));
    // Deleting must also forget what was held in memory, or this would still be "17".
    EXPECT_EQ(Users().GetUserIcon("Ann")->HubStudentId, "");
}

TEST_F(UserManagerTest, WhoIsSetAsideStaysForNinetyDays) {
    // The second round sets aside another Ann on the same day. Her folder must not replace the
    // first, hence the "(2)" below.
    for (int time = 0; time < 2; ++time) {
        Users().AddUser("Ann");
        Users().SetAside("ann");
        EXPECT_FALSE(Users().UserExists("Ann"));
    }
    const QStringList asides{"2026-03-02 Ann", "2026-03-02 Ann (2)"};
    const auto inRemoved = [this] { return QDir(Path("Removed")).entryList(QDir::Dirs | QDir::NoDotAndDotDot); };
    // The days add up, because each round moves the date that the last one left: after 90 both
    // folders remain, after 90 + 1 = 91 both are gone.
    for (const auto& [days, left] : {std::pair(90, asides), std::pair(1, QStringList())}) {
        stage.Device().start = stage.Device().start.addDays(days);
        Make<UserManager>(*window);
        EXPECT_EQ(inRemoved(), left);
    }
}

TEST_F(UserManagerTest, AClockThatIsWrongOnceDeletesNobody) {
    const QDate today(2026, 3, 2);
    // When she is set aside, and at the starts after that.
    for (const std::vector<QDate>& days : {std::vector{today, today.addYears(1), today.addDays(1)},
                                           {today, today.addDays(40), today.addDays(100), today.addDays(41)},
                                           {today.addDays(-60), today.addDays(40), today},
                                           {today, QDate(1970, 1, 1), today, today.addDays(1)},
                                           {QDate(1970, 1, 2), today, today.addDays(1)},
                                           {today.addYears(10), today, today.addDays(1)}}) {
        const auto startAt = [this](QDate day) {
            stage.Device().start.setDate(day);
            Make<UserManager>(*window);
        };
        // Comes before she is set aside, so that this happens under the row's first date.
        startAt(days.front());
        Users().AddUser("Ann");
        Users().SetAside("Ann");
        const auto isKept = [this] { return !QDir(Path("Removed")).entryList({"* Ann"}).isEmpty(); };
        for (const QDate day : days) {
            startAt(day);
            EXPECT_TRUE(isKept()) << day.toString(Qt::ISODate).toStdString();
        }
        // Nor does she stay forever.
        for (int week = 1; week <= 15; ++week)
            startAt(days.back().addDays(7 * week));
        // Fifteen weekly starts end 15 * 7 = 105 days after the row's last date, past the ninety
        // and without a big jump. The next row uses the same data folder, so it too needs her
        // gone.
        EXPECT_FALSE(isKept());
    }
}

TEST_F(UserManagerTest, TwoFoldersThatDifferOnlyInCaseAreTwoStudents) {
    // Needs a file system that tells capitals from small letters; elsewhere both calls mean one
    // folder.
    QDir().mkpath(Path("Users/Ann"));
    QDir().mkpath(Path("Users/ann"));
    // An exact match goes before one that ignores case, or both lookups could end at the same
    // student.
    EXPECT_EQ(Users().GetUserIcon("Ann")->ToString(), "Ann");
    EXPECT_EQ(Users().GetUserIcon("ann")->ToString(), "ann");
    Users().DeleteUser("ann");
    EXPECT_EQ(Users().ListUsers(), QStringList("Ann"));
}

TEST_F(UserManagerTest, AnApostropheHasManyForms) {
    // The folder has the curly apostrophe. The name added next has the straight one and a small
    // letter, and must find this student instead of making a second folder.
    QDir().mkpath(Path("Users/O’Neil"));
    EXPECT_EQ(Users().AddUser("o'neil"), Users().GetUserIcon("O’Neil"));
    EXPECT_EQ(Users().ListUsers(), QStringList("O’Neil"));

    // Two who are on the device already stay two.
    QDir().mkpath(Path("Users/O'Neil"));
    EXPECT_EQ(Users().GetUserIcon("O’Neil")->ToString(), "O’Neil");
    EXPECT_EQ(Users().GetUserIcon("O'Neil")->ToString(), "O'Neil");
    Users().DeleteUser("O'Neil");
    EXPECT_EQ(Users().ListUsers(), QStringList("O’Neil"));
}

TEST_F(UserManagerTest, NoNameLeadsOutOfTheStudentsFolder) {
    Users().AddUser("Ann");
    // This file and the folder `Keep` are bait beside `Users`, for names that climb out with "..".
    FilePath::Write(Path("keep.group"), "<Group/>");
    QDir().mkpath(Path("Keep"));
    for (const char* name : {"", ".", "..", "../Keep", "Ann/../../Keep", "/tmp", "..\\Keep"}) {
        EXPECT_FALSE(Users().AddUser(name)) << name;
        Users().DeleteUser(name);
        UserManager::DeleteGroup(name);
        UserManager::SaveGroupList(name, Users().ListUserIcons());
        EXPECT_FALSE(UserManager::GroupExists(name)) << name;
        EXPECT_FALSE(Users().UserExists(name)) << name;
    }
    UserManager::DeleteGroup("../keep");
    EXPECT_TRUE(Exists("Keep") && Exists("keep.group") && Exists("Users/Ann") && Exists("system.xml"));
    // Hidden entries are listed too, so that a stray folder with a leading dot would show up.
    EXPECT_EQ(QDir(Path("Users")).entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot),
              QStringList("Ann"));
}

TEST_F(UserManagerTest, LogsInWithTheRightPasswordOnly) {
    const Ref<UserIcon> ann = Users().AddUser("Ann"), ben = Users().AddUser("Ben");
    window->SetUser(ann);
    // Password and scan type go to the window's current user, so Ann has to be set first.
    window->ProgramPreferences()->SetPassword("owl");
    window->ProgramPreferences()->SetScanType(ScanType::SingleSwitch);
    EXPECT_TRUE(Users().HasPassword("Ann"));
    // With Ben as the user, the answers about Ann must come from her own settings, not from the
    // window's.
    window->SetUser(ben);
    EXPECT_TRUE(Users().HasPassword("ann"));
    EXPECT_FALSE(Users().HasPassword("Ben"));
    EXPECT_EQ(Users().SettingsOf("Ann")->ScanType(), ScanType::SingleSwitch);
    EXPECT_EQ(Users().SettingsOf("")->ScanType(), ScanType::Disabled);
    EXPECT_EQ(Users().SettingsOf("Ben"), window->ProgramPreferences());
    EXPECT_FALSE(Users().HasPassword("nobody"));
    EXPECT_FALSE(Users().SettingsOf("nobody"));
    EXPECT_FALSE(Exists("Users/nobody"));

    const int before = window->logins;
    EXPECT_FALSE(Users().Login(*ann, ""));
    // Case matters in a password, unlike in a name.
    EXPECT_FALSE(Users().Login(*ann, "Owl"));
    EXPECT_FALSE(Users().Login({}));
    EXPECT_EQ(window->logins, before);
    EXPECT_EQ(window->User(), ben);
    EXPECT_TRUE(Users().Login(*ann, "owl"));
    // Ben has no password, so the empty one that was refused for Ann lets him in.
    EXPECT_TRUE(Users().Login(*ben, ""));
    EXPECT_EQ(window->logins, before + 2);
}

TEST_F(UserManagerTest, GroupsKeepWhoStillExists) {
    for (const char* name : {"Ann", "Ben", "Carl"})
        Users().AddUser(name);
    // Saved against the alphabet, so that the list loaded below proves that a group keeps its own
    // order.
    UserManager::SaveGroupList("Owls & Co",
                               {Users().GetUserIcon("Carl"), Users().GetUserIcon("Ben"), Users().GetUserIcon("Ann")});
    EXPECT_EQ(UserManager::ListGroups(), QStringList("Owls & Co"));
    Users().DeleteUser("Ben");
    EXPECT_EQ(Names(Users().LoadGroupList("Owls & Co")), QStringList({"Carl", "Ann"}));
    UserManager::DeleteGroup("Owls & Co");
    EXPECT_FALSE(UserManager::HasGroups());
    EXPECT_TRUE(Users().LoadGroupList("Owls & Co").empty());
}

TEST_F(UserManagerTest, APictureIsTheStudentsOnlyOnceItIsSaved) {
    const Ref<UserIcon> ann = Users().AddUser("Ann", "17");
    QImage pixels(40, 20, QImage::Format_RGB32);
    pixels.fill(Qt::red);
    const Ref<Engine::Texture> photo = Make<Engine::Texture>(pixels);
    // Without saving, the picture is on the returned icon alone: lookups still give the former
    // icon, and no file is written.
    EXPECT_TRUE(Users().SetUsersIcon("Ann", *photo, false)->Icon());
    EXPECT_EQ(Users().LookupUserIcon("ann"), ann);
    EXPECT_FALSE(Users().UserIconFileExists("Ann"));
    const Ref<UserIcon> changed = Users().SetUsersIcon("ann", *photo, true);
    EXPECT_EQ(Users().GetUserIcon("Ann"), changed);
    // Icons count as equal although the picture differs.
    EXPECT_EQ(*changed, *ann);
    EXPECT_EQ(changed->HubStudentId, "17");
    EXPECT_EQ(QImage(Path("Users/Ann/icon.jpg")).size(), QSize(40, 20));
}

TEST_F(UserManagerTest, EveryStudentCanBeShown) {
    for (const char* name : {"Ann", "Ben", "Carl"})
        QDir().mkpath(Path(QString("Users/") + name));
    QImage photo(400, 100, QImage::Format_RGB32);
    photo.fill(Qt::red);
    photo.save(Path("Users/Ann/icon.jpg"));
    FilePath::Write(Path("Users/Ben/icon.jpg"), "no picture");
    const Ref<View> view = Make<View>(*window);
    // Ann's 400 x 100 must fit into 120 x 60 in proportion: the smaller of 120 / 400 = 0.3 and 60
    // / 100 = 0.6 gives 120 x 30. Ben's unreadable file counts like Carl's missing one.
    const std::map<QString, Size> sizes{{"Ann", {120, 30}}, {"Ben", {60, 60}}, {"Carl", {60, 60}}};
    for (const auto& [name, size] : sizes)
        EXPECT_EQ(Users().GetUserIcon(name)->CreateSprite(*view, 120, 60)->Size(), size) << qPrintable(name);
}

}
