/*
 * Checks that texts, pictures and speech change with the language and return to English. The texts
 * of SystemLanguage are shared by the whole process and translated in two groups, one for the user
 * and one for the system, so a test that translates them has to restore them or the next one
 * starts in the wrong language. The fixture adds a small package with Spanish variants of some
 * files, and its ResourceFile switches them together with the texts.
 */
#include "Stage.h"

#include "engine/Clip.h"
#include "files/XmlDocument.h"
#include "resources/AssetFolder.h"
#include "resources/Embedded.h"
#include "resources/SpeechResource.h"
#include "resources/SystemLanguage.h"
#include "resources/WavFile.h"

#include <QRegularExpression>

#include <gtest/gtest.h>

namespace Quenlow {

namespace {

/// What a text must have in every language: placeholders, and a line break where it is needed.
QStringList FixedParts(const QString& text) {
    // Finds names in square brackets, numbers in braces such as {0}, and line breaks.
    static const QRegularExpression placeholder(R"(\[\w+\]|\{\d\}|\n)");
    QStringList parts;
    for (const QRegularExpressionMatch& match : placeholder.globalMatch(text))
        parts.push_back(match.captured());
    // Sorted because a translation may put them in another order: "[Name] has {0}" and "{0} for
    // [Name]" have the same parts. A part that occurs twice must still occur twice.
    parts.sort();
    return parts;
}

void Translate(const XmlDocument& document) {
    for (const LanguageId language : {LanguageId::SystemLanguage, LanguageId::UserLanguage})
        SystemLanguage::Translate(SystemLanguage::Texts(), language, document.Root());
}

void RestoreEnglish() {
    for (const LanguageId language : {LanguageId::SystemLanguage, LanguageId::UserLanguage})
        SystemLanguage::RemoveTranslation(SystemLanguage::Texts(), language);
}

}

TEST(Languages, TranslateEveryText) {
    for (const QString language : {"de", "es", "pt"}) {
        const Ref<XmlDocument> document = Embedded::Languages::Lookup(language)->Document();
        ASSERT_TRUE(document);
        // Without this, a text that the new language lacks could still carry the translation of an
        // earlier one and pass.
        RestoreEnglish();
        Translate(*document);
        for (const auto& [key, text] : SystemLanguage::Texts()) {
            SCOPED_TRACE((language + ' ' + key).toStdString());
            EXPECT_TRUE(text->AltLanguageAssigned());
            EXPECT_EQ(FixedParts(text->Text()), FixedParts(text->NativeText()));
        }
        // Equal placeholders alone would also fit a text left in English, so one word is checked
        // for a real change.
        EXPECT_NE(SystemLanguage::User::Cancel()->Text(), "Cancel");
        RestoreEnglish();
        EXPECT_EQ(SystemLanguage::User::Cancel()->Text(), "Cancel");
    }
}

TEST(Languages, ReadTablesAsElements) {
    RestoreEnglish();
    const Ref<XmlDocument> document = Make<XmlDocument>();
    // The table is full of special cases: an entry outside its group, a value on the group itself,
    // an entry given twice, an empty value and an unknown name. The last entry wins and may be
    // written as content, so Yes becomes "second"; an empty value counts as a translation, so No
    // becomes "".
    document->Parse(R"(<language><Ok value="lost"/><SystemLanguage><QuenlowCompany value="X"/><User value="group">
        <Yes value="first"/><Yes>second</Yes><No value=""/><Unknown value="?"/></User>
        <Teacher><Yes value="teacher"/></Teacher></SystemLanguage></language>)");
    SystemLanguage::Translate(SystemLanguage::Texts(), LanguageId::UserLanguage, document->Root());
    EXPECT_EQ(SystemLanguage::User::Yes()->Text(), "second");
    EXPECT_EQ(SystemLanguage::User::No()->Text(), "");
    EXPECT_EQ(SystemLanguage::User::Ok()->Text(), "OK");
    // Only the user's group was translated, so the teacher's Yes and the company's name stay as
    // they are.
    EXPECT_EQ(SystemLanguage::Teacher::Yes()->Text(), "Yes");
    EXPECT_EQ(SystemLanguage::QuenlowCompany()->Text(), "Quenlow Company");
    RestoreEnglish();
}

/// A program with texts, pictures and speech in another language.
class Localized : public testing::Test {
protected:
    struct Words {
        static constexpr auto TranslatedBy = LanguageId::UserLanguage;
        TEXT(Coin);
        TEXT(Year);
    };

    // Makes a mono file with 8000 samples a second: 800 samples last 0.1 s and 1600 last 0.2 s.
    // The length tells which recording was chosen.
    static QByteArray Silence(int samples) {
        return WavFile::Encode(std::vector<std::int16_t>(size_t(samples)), 1, 8000);
    }

    void SetUp() override {
        folder.AddPicture("coin.png", 10, 10);
        folder.AddPicture("bill.png", 10, 10);
        folder.Add("coin.wav", Silence(800));
        folder.Add("year.wav", Silence(800));
        folder.Add("Languages/es/es.xml", R"(<l><Words><Coin value="Moneda"/><Year value="Él Año"/></Words></l>)");
        folder.AddPicture("Languages/es/coin.png", 20, 20);
        // The recording is found by the translated text in small letters and without accents, so
        // "Él Año" leads to "el ano.wav".
        folder.Add("Languages/es/el ano.wav", Silence(1600));
        folder.Open();
        file = Make<ResourceFile>("", TextsOf<Words>("Words"));
    }

    // Asks the file for the variant of a picture in the current language; the Spanish coin is 20
    // wide, the original 10.
    double WidthOf(const QString& name) const {
        return file->GetSprite(*Make<SpriteResource>(file, "", name))->Size().width();
    }

    Stage stage;
    AssetFolder folder;
    Ref<ResourceFile> file;
};

TEST_F(Localized, PicturesTextsAndSpeechFollowTheLanguage) {
    // Made once, before the language changes, so the checks below show that an existing speech
    // resource follows it.
    const Ref<SpeechResource> year = Make<SpeechResource>(file, "", "year.mp3", Words::Year());
    EXPECT_EQ(WidthOf("coin.png"), 10);
    EXPECT_DOUBLE_EQ(year->AudioSource()->Length(), 0.1);

    file->SetLanguage("es");
    EXPECT_EQ(Words::Coin()->Text(), "Moneda");
    EXPECT_EQ(SystemLanguage::User::Yes()->Text(), QString::fromUtf8("Sí"));
    EXPECT_EQ(SystemLanguage::Teacher::Yes()->Text(), "Yes");
    EXPECT_EQ(WidthOf("coin.png"), 20);
    // There is no Spanish bill.png, so the original is shown.
    EXPECT_EQ(WidthOf("bill.png"), 10);
    EXPECT_DOUBLE_EQ(year->AudioSource()->Length(), 0.2);

    // Besides being checked, this puts the shared texts back into English for the tests that
    // follow.
    file->SetLanguage("en");
    EXPECT_EQ(Words::Coin()->Text(), "Coin");
    EXPECT_EQ(SystemLanguage::User::Yes()->Text(), "Yes");
    EXPECT_EQ(WidthOf("coin.png"), 10);
}

TEST_F(Localized, TeachersReadTheLanguageOfTheDevice) {
    // The culture must be set before the next ResourceFile is made, since that is when the
    // teacher's texts are translated. "de-AT" falls back to German, and the user's texts stay
    // English.
    stage.Device().culture = "de-AT";
    Make<ResourceFile>("", TextsOf<Words>("Words"));
    EXPECT_EQ(SystemLanguage::Teacher::Yes()->Text(), "Ja");
    EXPECT_EQ(SystemLanguage::User::Yes()->Text(), "Yes");
    RestoreEnglish();
}

}
