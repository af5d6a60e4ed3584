/*
 * Pins the encrypted text format with fixed pairs, then follows passwords through the settings
 * files. The file tests put keys into a file, build a settings object from it, change and save it,
 * and look at the file or at a second object built from it. Saving has to come before either
 * check, as both see only what the file holds.
 */
#include "users/SettingsTest.h"

#include "users/EncryptedPreference.h"
#include "users/Preferences.h"
#include "users/SystemPreferences.h"

namespace Quenlow {

using EncryptedPreferenceTest = SettingsTest;

TEST_F(EncryptedPreferenceTest, TheFormatStaysTheSame) {
    // Made with another program: whatever is stored on devices must stay readable.
    const std::map<QString, QString> known{{QString::fromUtf8("Möwe 7"), "Id/fY9svmYXcfqpw0XBcaw=="},
                                           {"sunshine", "YGpXjuKg/e0o4lYdPeFcTxiu0bFMmUeTLIMo+7cPESY="}};
    for (const auto& [text, encrypted] : known) {
        EXPECT_EQ(EncryptedPreference::EncryptString(text), encrypted);
        EXPECT_EQ(EncryptedPreference::DecryptString(encrypted), text);
        // A plus sign turns into a space when form-encoded text is decoded, so decryption has to
        // take both. Only the longer sample contains one.
        EXPECT_EQ(EncryptedPreference::DecryptString(QString(encrypted).replace('+', ' ')), text);
    }
    const QString other = EncryptedPreference::EncryptString("sunshine", "another phrase");
    EXPECT_NE(other, known.at("sunshine"));
    EXPECT_EQ(EncryptedPreference::DecryptString(other, "another phrase"), "sunshine");
    // The last sample lacks its final four characters: 20 of 24 remain, which Base64 turns into 15
    // bytes instead of 16.
    for (const QString& text : {QString(""), QString("owl"), QString("QUJD"), known.begin()->second.chopped(4)})
        EXPECT_THROW(EncryptedPreference::DecryptString(text), std::runtime_error) << qPrintable(text);
}

TEST_F(EncryptedPreferenceTest, PasswordsAreNeverStoredInTheClear) {
    PutKeys("prefs.xml", "<Key Name='UserPassword' Type='string' Value='old owl'/>");
    const Ref<Preferences> settings = Make<Preferences>(nullptr);
    EXPECT_EQ(settings->Password(), "old owl");
    settings->Save();
    // The password came from a plain string key, so saving has to rewrite it even though nobody
    // set a new one.
    EXPECT_FALSE(Content("prefs.xml").contains("owl"));
    EXPECT_EQ(Make<Preferences>(nullptr)->Password(), "old owl");

    settings->SetUser("Ann");
    EXPECT_EQ(settings->Password(), "") << "A student doesn't inherit the guest's password";
    settings->SetPassword("new owl");
    settings->SetUser("");
    EXPECT_EQ(settings->Password(), "old owl");
    settings->SetPassword("");
    settings->Save();
    EXPECT_TRUE(Content("prefs.xml").contains("Name=\"UserPassword\" Type=\"string\" Value=\"\""));
}

TEST_F(EncryptedPreferenceTest, ADamagedValueStopsNothingAndStaysInTheFile) {
    PutKeys("system.xml", "<Key Name='teacher_password' Type='encrypted' Value='damaged!'/>"
                          "<Key Name='hub_id' Type='encrypted' Value=''/>");
    const Ref<SystemPreferences> system = Make<SystemPreferences>(nullptr);
    EXPECT_EQ(system->TeacherPassword(), "");
    EXPECT_EQ(system->Hub_Id(), "");
    EXPECT_TRUE(Log().contains("can't read teacher_password"));
    system->Save();
    // Reading gave an empty password, yet saving must keep the original text until a new password
    // replaces it.
    EXPECT_TRUE(Content("system.xml").contains("damaged!"));
    system->SetTeacherPassword("owl");
    system->Save();
    EXPECT_EQ(Make<SystemPreferences>(nullptr)->TeacherPassword(), "owl");
}

}
