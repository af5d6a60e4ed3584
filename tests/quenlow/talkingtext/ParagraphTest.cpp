/*
 * Checks how written XML becomes paragraphs, phrases and words, and how words find their
 * recordings. The key rules come first, since the later lookups of sounds, syllables and glossary
 * entries depend on them. The fixture builds on TalkingPage, whose book serves documents from
 * memory and whose words hold the recordings. Bad timing in a phrase throws, while a glossary logs
 * its faults and keeps what it can use.
 */
#include "talkingtext/TalkingPage.h"

#include "geometry/Colors.h"
#include "resources/AssetFolder.h"

namespace Quenlow {

namespace {

TEST(WordKeyTest, FindsTheRecordingOfAWrittenWord) {
    // Punctuation at the ends goes and inner full stops stay, so "U.S.A." gives "u.s.a". A curly
    // apostrophe becomes straight, a colon becomes a hyphen and a written hyphen disappears. A
    // word of nothing but punctuation has an empty key.
    const std::vector<std::array<QString, 2>> keys = {
        {"Hello,", "hello"}, {"“Stop!”", "stop"}, {"don’t", "don't"},          {"(maybe)", "maybe"},
        {"U.S.A.", "u.s.a"}, {"3:30.", "3-30"},   {"well-known", "wellknown"}, {"read^alt:red.", "read^alt-red"},
        {"—“”", ""},
    };
    for (const auto& [word, key] : keys)
        EXPECT_EQ(Vocabulary::CreateKey(word), key) << word.toStdString();
    // The part after "^alt-" names the sound, but only with text on both sides of the marker. The
    // last three keys each lack something, so they come back unchanged.
    const std::vector<std::array<QString, 2>> sounds = {
        {"read^alt-red", "red"}, {"word^alt1", "word^alt1"}, {"word^alt-", "word^alt-"}, {"^alt-x", "^alt-x"}};
    for (const auto& [key, sound] : sounds)
        EXPECT_EQ(Vocabulary::KeyForSoundFile(key), sound) << key.toStdString();
    // The marker is cut out of the middle: punctuation or a space after it is kept, while a colon
    // or underscore belongs to the marker.
    const std::vector<std::array<QString, 2>> shown = {
        {"dogs^noun,", "dogs,"}, {"read^alt:red", "read"}, {"read^alt:red.", "read."}, {"wind^verb_past ", "wind "}};
    for (const auto& [word, text] : shown)
        EXPECT_EQ(Word::TrimEnd(word), text) << word.toStdString();
    EXPECT_EQ(Vocabulary::HeteronymList().size(), 83);
    // The lookup minds upper and lower case.
    EXPECT_TRUE(Vocabulary::IsHeteronym("read") && !Vocabulary::IsHeteronym("Read"));
}

class ParagraphTest : public TalkingPage {
protected:
    // Gives the first phrase only, so the XML must contain at least one.
    Ref<Phrase> ReadPhrase(const QString& xml) { return Read(xml)->GetPhrases().front(); }
    static QStringList Texts(const Phrase& phrase) {
        QStringList texts;
        for (const Ref<Word>& word : phrase.GetWords())
            texts += word->Text;
        return texts;
    }
};

TEST_F(ParagraphTest, RefusesTimesThatRunBackwards) {
    // Spaces around a number are accepted, decimals aren't. A word may start on the very frame
    // where the one before ended, as with 9 and 9, but not at 8. With ignoreTimecode even an
    // unreadable time does no harm.
    const std::vector<std::array<QString, 2>> cases = {
        {"<word FrameStart=' 12 ' FrameEnd='20'>a</word>", ""},
        {"<word FrameStart='12.0'>a</word>", "Invalid AudioStart"},
        {"<word FrameEnd='x'>a</word>", "Invalid AudioEnd"},
        {"<word FrameStart='9' FrameEnd='5'>a</word>", "TimeCode AudioStart is after AudioEnd: "},
        {"<word FrameEnd='9'>a</word><word FrameStart='9' FrameEnd='12'>b</word>", ""},
        {"<word FrameEnd='9'>a</word><word FrameStart='8' FrameEnd='12'>b</word>", "AudioStart before min allowed: "},
        {"<word>a</word><word FrameStart='8'>b</word>", "AudioStart before min allowed: "},
        {"<word ignoreTimecode='True' FrameStart='x'>a</word>", ""},
    };
    for (const auto& [xml, error] : cases) {
        QString message;
        try {
            ReadPhrase("<phrase>" + xml + "</phrase>");
        } catch (const std::invalid_argument& exception) {
            message = exception.what();
        }
        // Compares the beginning only, since some messages go on with details. An empty
        // expectation means that nothing may be thrown.
        EXPECT_TRUE(error.isEmpty() ? message.isEmpty() : message.startsWith(error))
            << xml.toStdString() << message.toStdString();
    }
    EXPECT_THROW(Make<Paragraph>(pugi::xml_node(), nullptr), std::invalid_argument);
}

TEST_F(ParagraphTest, SplitsWrittenPhrases) {
    // A space stays with the word before it, and a hyphen ends a word, so joining the texts gives
    // the phrase back.
    EXPECT_EQ(Texts(*ReadPhrase("<phrase>one two</phrase>")), (QStringList{"one ", "two"}));
    EXPECT_EQ(Texts(*ReadPhrase("<phrase>well-known</phrase>")), (QStringList{"well-", "known"}));
    EXPECT_EQ(ReadPhrase("<phrase>well-known</phrase>")->ToString(), "well-known");

    // Tags written as escaped text set the style; real elements only contribute their text, so
    // "cat" isn't italic.
    const Ref<Phrase> styled = ReadPhrase("<phrase>&lt;i&gt;very&lt;/i&gt; good <i>cat</i></phrase>");
    EXPECT_EQ(Texts(*styled), (QStringList{"very ", "good ", "cat"}));
    EXPECT_TRUE(styled->GetWords()[0]->Italic);
    EXPECT_FALSE(styled->GetWords()[1]->Italic || styled->GetWords()[2]->Italic);

    // Goes through a file because the loader's handling of white space matters. The space between
    // the two elements is a text node of its own, which pugixml drops by default, and "two " needs
    // it. The line break with its indent shrinks to one space.
    AssetFolder package;
    package.Add("Page/text.xml", "<p><phrase>one <i>two</i> <b>three</b>\n    four</phrase></p>");
    package.Open();
    const Ref<ResourceFile> pages = Make<ResourceFile>("Resources/Page");
    const Ref<XmlDocument> file = pages->GetXml(*Make<Resource>(pages, "", "text.xml"));
    EXPECT_EQ(Texts(*Make<Paragraph>(file->Root(), nullptr)->GetPhrases().front()),
              (QStringList{"one ", "two ", "three ", "four"}));

    // The bullet becomes a word of its own in front. It also forces a new line and an indent,
    // overruling newLine='false'. The capitals in 'TRUE' don't matter.
    const Ref<Phrase> bullet = ReadPhrase("<phrase bullet='true' newLine='false' bold='TRUE'>cat</phrase>");
    EXPECT_EQ(Texts(*bullet), (QStringList{"•", "cat"}));
    EXPECT_TRUE(bullet->NewLine.value() && bullet->Indent && bullet->GetWords()[0]->Bold);

    const Ref<Phrase> single = ReadPhrase("<phrase FrameStart='0' FrameEnd='100'>cat</phrase>");
    EXPECT_TRUE(single->SupportsTalkingWord() && single->Talks());
    // A single word takes over the times of its phrase. 100 frames last 2.612245 seconds, so one
    // frame lasts about 0.026122.
    EXPECT_NEAR(single->GetWords()[0].As<TalkingWord>()->TimeCode.AudioEnd, 2.612245, 1e-6);
    const Ref<Phrase> several = ReadPhrase("<phrase FrameStart='0' FrameEnd='100'>the cat</phrase>");
    // With two words the phrase's times can't be given to either, so only the phrase as a whole
    // talks.
    EXPECT_TRUE(!several->SupportsTalkingWord() && several->Talks());
}

TEST_F(ParagraphTest, ReadsWordsWithTheirLook) {
    const Ref<Phrase> phrase = ReadPhrase(
        "<phrase FrameStart='383' color='red'><word FrameEnd='766' italic='True' hidden='True' icon='cat.png' "
        "icon_placement='ABOVE' font-size='13.9'>cat</word><word color='blue' key='dog'>the</word></phrase>");
    const Ref<TalkingWord> cat = phrase->GetWords()[0].As<TalkingWord>();
    // The word has no FrameStart and takes the phrase's: 383 frames are 10.004898 seconds, and
    // 766, twice as many, are 20.009796.
    EXPECT_NEAR(cat->TimeCode.AudioStart, 10.004898, 1e-6);
    EXPECT_NEAR(cat->TimeCode.AudioEnd, 20.009796, 1e-6);
    // The size 13.9 is cut to 13, not rounded. The italic attribute on the word has no effect
    // here.
    EXPECT_TRUE(!cat->Italic && cat->HiddenWord && cat->IconPlacement == IconPlacement::Above && cat->FontSize == 13);
    EXPECT_EQ(cat->Color, Colors::Red());
    EXPECT_TRUE(cat->Vocabulary);
    // A word's own colour wins over that of its phrase, which "cat" had to use.
    EXPECT_EQ(phrase->GetWords()[1]->Color, Colors::Blue());
    // The key attribute replaces the written word in the lookup, so "the" is searched for as
    // "dog".
    EXPECT_FALSE(phrase->GetWords()[1]->Vocabulary) << "nobody has recorded 'dog'";

    // A clone keeps what is needed for speaking, time and recording, but not the look: it is
    // visible and its colour is fully transparent.
    const Ref<TalkingWord> copy = cat->Clone().As<TalkingWord>();
    EXPECT_TRUE(copy->TimeCode == cat->TimeCode && copy->Vocabulary == cat->Vocabulary);
    EXPECT_TRUE(!copy->HiddenWord && copy->Color.A == 0);
}

TEST_F(ParagraphTest, OnlyBalloonsSpeak) {
    const Ref<Paragraph> paragraph =
        Read("<phrase FrameStart='10' FrameEnd='20'>cat</phrase><phrase>the cat</phrase>"
             "<illustration filename='a.png' placement='left'>"
             "<caption style='balloon' x='5'><phrase>cat</phrase></caption><caption><phrase>cat</phrase></caption>"
             "</illustration>",
             "justify='CENTER' layout='top-left' offsetX='4'");
    EXPECT_TRUE(paragraph->Justify == Justify::Center && paragraph->Layout == ParagraphLayout::TopLeft);
    // Only the paragraph's own phrases count, 1 + 2 words; the two captions add none. The
    // paragraph doesn't talk, although its first phrase has times.
    EXPECT_TRUE(paragraph->Wordcount() == 3 && paragraph->Offset.X == 4 && !paragraph->Talks());
    EXPECT_EQ(paragraph->TimeCodeAll(), TimeCode::FromFrames(10, 20));
    const Ref<Illustration> picture = paragraph->GetIllustrations().front();
    EXPECT_EQ(picture->Placement, IllustrationPlacement::Left);
    // Both captions hold the same recorded word, so the balloon style alone makes the difference.
    EXPECT_TRUE(picture->Captions[0]->GetPhrases()[0]->GetWords()[0]->Vocabulary);
    EXPECT_FALSE(picture->Captions[1]->GetPhrases()[0]->GetWords()[0]->Vocabulary);
    EXPECT_TRUE(picture->Captions[1]->Justification == Justify::Center && !picture->Captions[1]->Center);
}

TEST_F(ParagraphTest, FindsSyllables) {
    const QString list = "Words/anna/Syllables/syllables.xml";
    // The hyphens mark the syllables, and the word is found by the joined id, here "teachers". The
    // entry without an id is passed over.
    book->documents[list] = "<Syllables><word id='teach-er-s'/><word/><word id='cat'/></Syllables>";
    words = Make<Vocabulary>(*book, "Words", "anna");
    const Ref<SyllableInfo> syllables = words->GetSyllable("teacher's");
    ASSERT_TRUE(syllables);
    // The final "s" is shown with the apostrophe of the word asked for, while the file name keeps
    // the id as written.
    EXPECT_EQ(syllables->Syllables, (QStringList{"teach", "er", "’s"}));
    EXPECT_EQ(syllables->Sound->Filename(), "teach-er-s.mp3");
    // Syllables aren't looked up by the sound named after "^alt-"; otherwise this would find
    // "teachers".
    EXPECT_FALSE(words->GetSyllable("cat^alt-teachers"));

    const Ref<SpeechResource> cat = words->GetSound("cat");
    EXPECT_EQ(words->GetSound("anna", "cat"), cat);
    EXPECT_FALSE(words->GetSound("bob", "cat"));
    // Both ids join to "record", and two divisions of one word are refused when the vocabulary is
    // built.
    book->documents[list] = "<Syllables><word id='re-cord'/><word id='rec-ord'/></Syllables>";
    EXPECT_THROW(Make<Vocabulary>(*book, "Words", "anna"), std::invalid_argument);
}

TEST_F(ParagraphTest, ReadsAGlossary) {
    // Each fault here must be logged without stopping the reading. Times run on from entry to
    // entry: "cat" ends at frame 50, so the start of "dog" at 20 is reported, yet the entry stays.
    book->documents["glossary.xml"] =
        "<glossary AudioSource='all.mp3' disableLookups='yes'><glosseryTermQuestion/>"
        "<entry key='cat' alt='cats, kitten,,tom '><phrase FrameStart='0' FrameEnd='50'>An animal.</phrase></entry>"
        "<entry key='cat'><phrase>Again</phrase></entry><entry><phrase>Nameless</phrase></entry>"
        "<entry key='dog'><phrase FrameStart='20' FrameEnd='70'>Too early.</phrase></entry></glossary>";
    const Ref<Glossary> glossary = Make<Glossary>(*book, "", words, *FontDef::ItcStone18(), false);
    // The value 'yes' doesn't count as true.
    EXPECT_TRUE(glossary->Exists() && !glossary->DisableLookups);
    EXPECT_EQ(glossary->Keys(), (QStringList{"cat", "dog"}));
    // Alternatives are trimmed and empty ones skipped, so "kitten,,tom " yields "tom". They lead
    // to the same entry but don't appear among the keys.
    EXPECT_EQ(glossary->GetEntry("tom"), glossary->GetEntry("cat"));
    EXPECT_FALSE(glossary->GetEntry("Cat"));
    for (const char* line : {"glossaryTermQuestion is misspelled", "duplicate key: cat", "missing key: Nameless",
                             "minFrameStart : Too early."})
        EXPECT_TRUE(stage.ErrorLog().contains(line)) << line;
    EXPECT_FALSE(Make<Glossary>(*book, "", words, *FontDef::ItcStone18(), true)->Exists());
    EXPECT_TRUE(Make<Glossary>(*book, "none", words, *FontDef::ItcStone18(), false)->Keys().isEmpty());
}

}

}
