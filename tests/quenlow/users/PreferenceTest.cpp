/*
 * Checks how settings are read from text, written to XML files, kept for each student and dated
 * for the hub. Many checks write through one settings object and look through a second one, so the
 * value must have gone through the disk. SetUser turns the same object to another student's file,
 * and an empty name means the guest. Files are put in place before the object is made, as it reads
 * them then.
 */
#include "users/SettingsTest.h"

#include "Shortage.h"
#include "users/HubSync.h"
#include "users/Preferences.h"
#include "users/SystemPreferences.h"

#include <QDir>
#include <QFile>
#include <QTimeZone>

namespace Quenlow {

using PreferenceTest = SettingsTest;

namespace {

/// What a setting reads from a stored text.
template <class P, class T>
T ReadAs(const QString& text, const T& defaultValue) {
    const Ref<XmlDocument> document = Make<XmlDocument>();
    document->Parse("<Data/>");
    const Ref<BasePreferences> settings = Make<BasePreferences>(*document);
    const Ref<P> setting = Make<P>(*settings, "Key", defaultValue);
    setting->SetPrefValue(text);
    setting->Refresh();
    return setting->Value();
}

}

TEST_F(PreferenceTest, StoredTextsAreReadByTheirType) {
    // The default is true, yet "yes" and an empty text give false: a bool doesn't fall back on its
    // default, as the numbers below do.
    for (const auto& [text, value] : std::map<QString, bool>{
             {"true", true}, {"True", true}, {"TRUE", true}, {"false", false}, {"yes", false}, {"", false}})
        EXPECT_EQ(ReadAs<BoolPreference>(text, true), value) << qPrintable(text);
    // Only a whole number counts: "1.5" gives the default 7 and not 1. 9000000000 doesn't fit in
    // 32 bits, so the value has to stay a qint64 all the way.
    for (const auto& [text, value] : std::map<QString, qint64>{
             {"-12", -12}, {" 3 ", 3}, {"+4", 4}, {"x", 7}, {"1.5", 7}, {"9000000000", 9000000000}, {"", 7}})
        EXPECT_EQ(ReadAs<LongPreference>(text, qint64(7)), value) << qPrintable(text);
    for (const auto& [text, value] : std::map<QString, double>{{"1.5", 1.5}, {"-2", -2}, {"1,5", 0.25}, {"", 0.25}})
        EXPECT_EQ(ReadAs<DoublePreference>(text, 0.25), value) << qPrintable(text);
    const Color red(255, 0, 0);
    // The parts are alpha, red, green and blue, so "255,0,0,255,7" is an opaque blue and the fifth
    // part is dropped. Both "x" and 300, which is too much for a byte, become 0. An empty text
    // gives a transparent white, not the default.
    for (const auto& [text, value] : std::map<QString, Color>{{"255,0,0,255,7", Color(0, 0, 255)},
                                                              {"x,300,5,0", Color(0, 0, 5, 0)},
                                                              {"255,0,0", red},
                                                              {"", Color(0, 255, 255, 255)}})
        EXPECT_EQ(ReadAs<ColorPreference>(text, red), value) << qPrintable(text);
}

TEST_F(PreferenceTest, ANewFileHoldsEveryDefaultThatWasRead) {
    const Ref<BasePreferences> settings = Settings();
    const Ref<BoolPreference> flag = settings->Setting<BoolPreference>("Flag", true);
    settings->Setting<LongPreference>("My Things", "Scan Next", 3);
    settings->Setting<StringPreference>("Text", QString());
    settings->Setting<ColorPreference>("Paint", Color(255, 255, 0));
    EXPECT_EQ(settings->Setting<BoolPreference>("Flag", false), flag);
    EXPECT_TRUE(settings->Save().isEmpty());

    const QString content = Content("prefs.xml");
    // A space is escaped in an element's name but stays in the Name attribute. The null text has
    // no Value at all, and comes back as null below in spite of the default "x".
    for (const char* part : {"<Data Application=", "<Key Name=\"Flag\" Type=\"bool\" Value=\"True\" />",
                             "<My_x0020_Things>", "<Key Name=\"Scan Next\" Type=\"long\" Value=\"3\" />",
                             "<Key Name=\"Text\" Type=\"string\" />", "Value=\"255,255,255,0\""})
        EXPECT_TRUE(content.contains(part)) << part << "\n" << qPrintable(content);

    // What is no change doesn't touch the file.
    flag->SetValue(true);
    // A step of 0.005 is too small to count as a change, so the file gets 1. The default of 3.0
    // below would show up if the key were missing.
    settings->Setting<DoublePreference>("Speed", 1.0)->SetValue(1.005);
    settings->Save();
    const Ref<BasePreferences> again = Settings();
    EXPECT_EQ(again->Setting<DoublePreference>("Speed", 3.0)->Value(), 1);
    EXPECT_EQ(again->Setting<LongPreference>("My Things", "Scan Next", 9)->Value(), 3);
    EXPECT_TRUE(again->Setting<StringPreference>("Text", "x")->Value().isNull());
    EXPECT_FALSE(again->IsModified());
}

TEST_F(PreferenceTest, AKeyOfAnotherTypeStartsAnewAndTheFirstOfTwoCounts) {
    PutKeys("prefs.xml", "<Key Name='Old' Type='string' Value='5'/><Key/>"
                         "<Key Name='Twice' Type='long' Value='1'/><Key Name='Twice' Type='long' Value='2'/>");
    const Ref<BasePreferences> settings = Settings();
    // The 5 in Old would read well as a number, but the stored type decides: a string key asked
    // for as long gives the default 8 and a line in the log.
    EXPECT_EQ(settings->Setting<LongPreference>("Old", 8)->Value(), 8);
    EXPECT_TRUE(Log().contains("File data type error")) << qPrintable(Log());
    const Ref<LongPreference> twice = settings->Setting<LongPreference>("Twice", 0);
    twice->SetValue(5);
    settings->Save();
    EXPECT_EQ(Settings()->Setting<LongPreference>("Twice", 0)->Value(), 5);
    EXPECT_TRUE(Content("prefs.xml").contains("Value=\"2\""));
}

TEST_F(PreferenceTest, ABrokenFileIsSetAsideBeforeANewOneIsWritten) {
    Put("prefs.xml", "<Data><Preferences><Key Name='MusicVolume' Ty");
    const Ref<Preferences> settings = Make<Preferences>(nullptr);
    EXPECT_EQ(settings->MusicVolume(), 100);
    EXPECT_TRUE(settings->Save().isEmpty());
    EXPECT_TRUE(Content("prefs.xml").contains("MusicVolume"));
    EXPECT_TRUE(Content("prefs.xml.bad").endsWith("Ty"));
}

TEST_F(PreferenceTest, AFailedSaveSaysSoAndLosesNothing) {
    const Ref<Preferences> settings = Make<Preferences>(nullptr);
    settings->SetMusicVolume(40);
    ASSERT_TRUE(settings->Save().isEmpty());

    settings->SetMusicVolume(60);
    {
        const Shortage disk(RLIMIT_FSIZE);
        EXPECT_FALSE(settings->Save().isEmpty());
        EXPECT_EQ(Make<Preferences>(nullptr)->MusicVolume(), 40);
    }
    // Nothing is set again here: after a failure the 60 must still count as unsaved, or this Save
    // would have nothing to write.
    EXPECT_TRUE(settings->Save().isEmpty());
    EXPECT_EQ(Make<Preferences>(nullptr)->MusicVolume(), 60);

    // Settings that can't be read at the moment are not replaced by the usual ones.
    const Ref<Preferences> usual = [] {
        const Shortage files(RLIMIT_NOFILE);
        return Make<Preferences>(nullptr);
    }();
    EXPECT_EQ(usual->MusicVolume(), 100);
    // Files can be opened again by now, but the object was made without seeing the stored 60. If
    // Save went through, its default of 100 would replace that.
    EXPECT_FALSE(usual->Save(true).isEmpty());
    EXPECT_EQ(Make<Preferences>(nullptr)->MusicVolume(), 60);
}

TEST_F(PreferenceTest, StudentsStartWithTheGuestsSettingsAndKeepTheirOwn) {
    const Ref<Preferences> settings = Make<Preferences>(nullptr);
    settings->SetMusicVolume(40);
    // No Save comes between the changes of user: SetUser itself has to keep what was set, or the
    // guest's 40 and Ann's 70 further down would be lost.
    settings->SetUser("Ann");
    EXPECT_EQ(settings->MusicVolume(), 40);
    settings->SetMusicVolume(70);
    settings->SetScanType(ScanType::SingleSwitch);
    settings->SetHighlightColor(HighlightColorType::Red);

    settings->SetUser("Ben");
    EXPECT_EQ(settings->MusicVolume(), 40);
    EXPECT_EQ(settings->ScanType(), ScanType::Disabled);
    EXPECT_EQ(settings->GetHighlightInformation(), Color(255, 255, 0));
    settings->SetMusicVolume(10);

    settings->SetUser("");
    EXPECT_EQ(settings->MusicVolume(), 40);
    settings->SetMusicVolume(50);

    // The guest has 50 by now, but the guest's values are copied only for a new student. The small
    // letter still finds Ann's folder and makes no third one.
    settings->SetUser("ann");
    EXPECT_EQ(settings->MusicVolume(), 70);
    EXPECT_EQ(settings->ScanType(), ScanType::SingleSwitch);
    EXPECT_EQ(QDir(Path("Users")).entryList(QDir::Dirs | QDir::NoDotAndDotDot), QStringList({"Ann", "Ben"}));
    EXPECT_TRUE(Content("Users/Ann/prefs.xml").contains("User=\"Ann\""));
}

TEST_F(PreferenceTest, ADeletedStudentDoesntComeBackWithTheNextSave) {
    const Ref<Preferences> settings = Make<Preferences>(nullptr);
    settings->SetUser("Ann");
    FilePath::DeleteDirectory(Path("Users/Ann"));
    // Save reports an error rather than make the folder again. SetUser, which otherwise keeps the
    // settings of the student it leaves, mustn't make it either.
    EXPECT_FALSE(settings->Save().isEmpty());
    settings->SetUser("");
    EXPECT_FALSE(QFile::exists(Path("Users/Ann")));
    EXPECT_TRUE(Log().contains("user deleted"));
}

TEST_F(PreferenceTest, OldAndImpossibleValuesArePutRight) {
    PutKeys("prefs.xml", "<Key Name='ScanType' Type='string' Value='Double'/>"
                         "<Key Name='AutoScanDelay' Type='long' Value='0'/>"
                         "<Key Name='AuditoryScan' Type='bool' Value='False'/>"
                         "<Key Name='Debounce' Type='long' Value='12'/>"
                         "<Key Name='HighlightColor' Type='string' Value='Purple'/>");
    const Ref<Preferences> settings = Make<Preferences>(nullptr);
    // Words that are no known choice fall back, Double to Disabled and Purple to Yellow. A delay
    // of 0 becomes 1, and a debounce of 12 becomes 0.
    EXPECT_EQ(settings->ScanType(), ScanType::Disabled);
    EXPECT_EQ(settings->AutoScanDelay(), 1);
    EXPECT_EQ(settings->Debounce(), 0);
    EXPECT_EQ(settings->AuditoryCue(), AuditoryCueType::None);
    EXPECT_EQ(settings->HighlightColor(), HighlightColorType::Yellow);

    settings->SetAutoScanDelay(4);
    // A delay of 9 is refused, so the 4 stays. Volumes out of range are moved to the nearer end
    // instead, 150 to 100 and -5 to 0.
    settings->SetAutoScanDelay(9);
    EXPECT_EQ(settings->AutoScanDelay(), 4);
    EXPECT_TRUE(Log().contains("AutoScanDelay.set out of bounds: 9"));
    settings->SetMusicVolume(150);
    settings->SetSoundEffectsVolume(-5);
    EXPECT_EQ(settings->MusicVolume(), 100);
    EXPECT_EQ(settings->SoundEffectsVolume(), 0);
}

TEST_F(PreferenceTest, TheFileOnTheDiskCanBeReadAgain) {
    const Ref<Preferences> settings = Make<Preferences>(nullptr);
    const Ref<LongPreference> level = settings->Setting<LongPreference>("Level", 1);
    settings->SetPassword("owl");
    level->SetValue(4);
    settings->Save();
    settings->SetUser("Ann");
    EXPECT_EQ(level->SavedValue(), 4) << "the guest's, as always";
    settings->Save();
    level->SetValue(7);
    settings->SetPassword("cat");
    const Ref<EncryptedPreference> password = settings->Setting<EncryptedPreference>("UserPassword", "");
    EXPECT_EQ(level->SavedValue(), 4);
    EXPECT_EQ(password->SavedValue(), "");
    settings->Save();
    EXPECT_EQ(level->SavedValue(), 7);
    EXPECT_EQ(password->SavedValue(), "cat");
    level->SetValueInMemory(9);
    // Choosing Ann again reads her file anew. The 9 was only in memory and isn't stored on the
    // way, so the saved 7 is back.
    settings->SetUser("Ann");
    EXPECT_EQ(level->Value(), 7);

    UserFile& file = settings->File();
    EXPECT_FALSE(file.DoesValueExists("Nothing", "Level"));
    EXPECT_FALSE(file.IsModified()) << "a look creates nothing";
    file.DeleteValue("Preferences", "Level");
    EXPECT_TRUE(file.IsModified());
    EXPECT_FALSE(file.DoesValueExists("Preferences", "Level"));
    // The deletion is only in memory, so the disk still gives 7. Asked for as bool, the long key
    // isn't converted: the text passed as the default comes back.
    EXPECT_EQ(file.GetSavedValue("Preferences", "Level", "long", "1"), "7");
    EXPECT_EQ(file.GetSavedValue("Preferences", "Level", "bool", "True"), "True");
    EXPECT_TRUE(Log().contains("GetSavedValue - File data type error"));
    file.DeleteCategory("Preferences");
    EXPECT_FALSE(file.DoesValueExists("Preferences", "MusicVolume"));
}

TEST_F(PreferenceTest, ChangesCanBeTakenBack) {
    const Ref<Preferences> settings = Make<Preferences>(nullptr);
    settings->SetUser("Ann");
    settings->SetMusicVolume(30);
    const BasePreferences::Backup before = settings->MakeBackup();
    settings->SetMusicVolume(80);
    settings->Save();
    // Taking back must itself count as a change. Otherwise the Save below would write nothing and
    // Ann's file would keep the 80.
    settings->Restore(before);
    EXPECT_EQ(settings->MusicVolume(), 30);
    settings->Save();
    settings->SetUser("Ann");
    EXPECT_EQ(settings->MusicVolume(), 30);
}

/// The hub takes the later side: a date must only move with the settings that it stands for.
TEST_F(PreferenceTest, OnlyChangedSettingsAreDated) {
    const QString never = "0001-01-01 00:00:00";
    const Ref<Preferences> settings = Make<Preferences>(nullptr);
    const Ref<LongPreference> level = settings->Setting<LongPreference>("Level", 1);
    const auto dates = [&settings] {
        return QStringList{settings->Setting<StringPreference>("hub_last_user_pref_save", "")->PrefValue(),
                           settings->Setting<StringPreference>("hub_last_software_pref_save", "")->PrefValue()};
    };
    settings->Save();
    EXPECT_EQ(dates(), QStringList({never, never}));

    device->start = QDateTime(QDate(2026, 3, 2), QTime(9, 0), QTimeZone::utc());
    settings->SetMusicVolume(20);
    settings->Save();
    // The music volume moves the user date and Level, further down, the software date, each
    // leaving the other alone.
    EXPECT_EQ(dates(), QStringList({"2026-03-02 09:00:00", never}));
    EXPECT_TRUE(settings->HubDirty);

    settings->SetUser("Ann");
    // Ann starts with the guest's values but not with the guest's dates, and saving the copy is no
    // change of her own.
    EXPECT_EQ(dates(), QStringList({never, never}));
    settings->Save();
    EXPECT_EQ(dates(), QStringList({never, never}));
    level->SetValue(2);
    settings->Save();
    EXPECT_EQ(dates(), QStringList({never, "2026-03-02 09:00:00"}));

    const Ref<SystemPreferences> system = Make<SystemPreferences>(nullptr);
    const auto systemDate = [&system] { return system->Setting<StringPreference>("hub_last_pref_save", "")->Value(); };
    // Who was here last is stored without a new date, while a change to the guest logins below
    // moves it.
    system->SetLastUser("Ann");
    system->Save();
    EXPECT_EQ(systemDate(), never);
    system->SetAllowGuestLogins(false);
    system->Save();
    EXPECT_EQ(systemDate(), "2026-03-02 09:00:00");
}

TEST_F(PreferenceTest, TheDeviceHasItsOwnSettings) {
    PutKeys("system.xml", "<Key Name='Guest Logins' Type='bool' Value='False'/>");
    const Ref<SystemPreferences> system = Make<SystemPreferences>(nullptr);
    EXPECT_FALSE(system->AllowGuestLogins());
    EXPECT_TRUE(system->AutoLoginIfSingleUser());
    EXPECT_TRUE(system->SecureLogout());
    EXPECT_FALSE(system->SecureLogoutRequired());
    system->SetTeacherPassword("owl");
    // Secure logout is on from the start, but it is required only once there is a teacher
    // password.
    EXPECT_TRUE(system->SecureLogoutRequired());
    EXPECT_EQ(system->GetLastUpdate("Ann"), 0);
    system->SetLastUpdate("Ann", 5);
    system->Save();
    EXPECT_EQ(Make<SystemPreferences>(nullptr)->GetLastUpdate("Ann"), 5);
    EXPECT_FALSE(Content("system.xml").contains("owl"));
}

}
