/*
 * Supplies an in-memory talking book and a fixture that puts spoken texts on the test stage. The
 * book answers requests for files from two maps, one with contents and one with lengths in
 * seconds, so a test adds its entries before it builds what reads them. The fixture keeps one
 * page, one book and one vocabulary: phrase markup is parsed with that vocabulary, placed on that
 * page and then listened to by running the stage while noting the highlighted words. Opening a
 * page anew replaces page and vocabulary but keeps the book.
 */
#pragma once

#include "resources/SoundWindow.h"

#include "engine/Clip.h"
#include "files/XmlDocument.h"
#include "framework/FontDef.h"
#include "host/ScanGroup.h"
#include "resources/ResourceFile.h"
#include "resources/SpeechResource.h"
#include "talkingtext/Glossary.h"
#include "talkingtext/Paragraph.h"
#include "talkingtext/PlaySprite.h"
#include "talkingtext/TalkingSound.h"
#include "talkingtext/TalkingText.h"
#include "talkingtext/TalkingView.h"
#include "talkingtext/WordSegment.h"

namespace Quenlow {

inline Ref<XmlDocument> ReadXml(const QString& text) {
    const Ref<XmlDocument> document = Make<XmlDocument>();
    document->Parse(text.toUtf8(), true);
    return document;
}

/// The files of a talking book, made up in memory. Every recording is a second of silence unless it says otherwise.
class Book : public ResourceFile {
public:
    void Init() { ResourceFile::Init("Resources/Book"); }

    // The key decides, so a recording of length zero exists as well.
    bool VerifyResourceExists(const QString& folder, const QString& name) override {
        const QString path = Join(folder, name);
        return documents.contains(path) || recordings.contains(path);
    }
    // A path that isn't listed gives an empty array, which GetXml then parses like any other.
    QByteArray GetBytes(const Resource& resource) override {
        return documents.value(Join(resource.Folder(), resource.Filename()));
    }
    Ref<XmlDocument> GetXml(const Resource& resource) override { return ReadXml(GetBytes(resource)); }
    Ref<Engine::Clip> GetSound(const SoundResource& resource) override {
        const QString path = Join(resource.Folder(), resource.Filename());
        // Asked first because operator[] below would enter an unknown path with length 0, and
        // VerifyResourceExists would report it from then on.
        if (!recordings.contains(path))
            return nullptr;
        // The length names the file, so 0.5 becomes book0.5.wav and recordings of equal length
        // share one file. That works because their content is equal, too.
        const QString file = FilePath::GetPath("", QString("book%1.wav").arg(recordings[path]), true);
        // 0.5 * 8000 gives 4000 samples, which the vector sets to zero.
        FilePath::Write(file, WavFile::Encode(std::vector<std::int16_t>(size_t(recordings[path] * 8000)), 1, 8000));
        return Engine::Clip::Load(file);
    }

    // Keys are lower case although texts show "The". The folder has to fit the "Words" and "anna"
    // with which the fixture makes its vocabulary.
    void AddWords(const QString& words) {
        for (const QString& word : words.split(' '))
            recordings["Words/anna/" + word + ".mp3"] = 0.5;
    }

    QMap<QString, QByteArray> documents;
    QMap<QString, double> recordings;
};

/// "The/0-19 cat/19-38" as a phrase of words with their frames. It begins with its first word.
inline QString TimedPhrase(const QString& words, const QString& attributes = {}) {
    // From "The/0-19 cat/19-38" the first cut leaves "0-19 cat/19-38", the second "0".
    const QString start = words.section('/', 1).section('-', 0, 0);
    QString xml = "<phrase FrameStart='" + start + "' " + attributes + ">";
    for (const QString& word : words.split(' ')) {
        const QString frames = word.section('/', 1);
        // "cat/19-38" gives 19, 38 and cat. Blank and slash separate the parts, so a word can't
        // contain them.
        xml += QString("<word FrameStart='%1' FrameEnd='%2'>%3</word>")
                   .arg(frames.section('-', 0, 0), frames.section('-', 1), word.section('/', 0, 0));
    }
    return xml + "</phrase>";
}

class TalkingPage : public SoundStage {
protected:
    void SetUp() override {
        SoundStage::SetUp();
        // The words have to be in the book before Open makes the vocabulary. "Zoe" and "Tom" are
        // left out, which tests use for words that have no recording of their own.
        book = Make<Book>();
        book->AddWords("the cat sat down it slept");
        Open(HighlightingMode::Word, NarrationStyle::Natural);
    }

    // A test that wants another recording, or none, has to set it after this call, which gives the
    // page four seconds.
    void Open(HighlightingMode mode, NarrationStyle style) {
        if (page)
            page->Purge();
        page = Make<TalkingView>(*window, 1000, 700, mode, style);
        page->SetSound(Recording(4, SoundType::Speech));
        words = Make<Vocabulary>(*book, "Words", "anna");
        stage.Frame(2);
    }

    // Takes several phrases joined with +. Words are looked up in the vocabulary of the moment, so
    // AddMusic has to come first where its words are read.
    Ref<Paragraph> Read(const QString& phrases, const QString& attributes = {}) {
        return Make<Paragraph>(ReadXml("<p " + attributes + ">" + phrases + "</p>")->Root(), words);
    }
    Ref<TalkingText> Place(const Paragraph& paragraph, const Rect& bounds = {100, 100, 800, 400}) {
        // Also enters the text at the end of the scan order. A test that makes its text directly
        // has to do that itself if a switch is to reach it.
        const Ref<TalkingText> text = Make<TalkingText>(*page, *FontDef::ItcStone36B(), paragraph, bounds);
        page->Scanning()->Add(text);
        stage.Frame(2);
        return text;
    }
    /// "The cat sat down. It slept." with half a second for each word.
    Ref<TalkingText> PlaceStory() {
        // The frames run on through both phrases, so six words take three of the four seconds that
        // Open records.
        return Place(
            *Read(TimedPhrase("The/0-19 cat/19-38 sat/38-57 down./57-76") + TimedPhrase("It/76-95 slept./95-114")));
    }

    // Several marked segments are joined, as in "sat down.", and no mark gives an empty string.
    static QString Marked(const TalkingText& text) {
        QStringList marked;
        for (const Ref<WordSegment>& segment : text.Segments())
            if (segment->Highlight())
                marked += segment->Value()->Text();
        return marked.join(' ');
    }
    /// What is marked one after the other until the text is silent. The play arrow shows all the time that it is read.
    QStringList Listen(const TalkingText& text, TimeSpan atMost = 20s) {
        QStringList heard;
        bool showsPlaying = true;
        stage.RunUntil(
            [&] {
                // Gaps between words add nothing, and the same word twice in a row is noted once.
                if (const QString now = Marked(text); !now.isEmpty() && (heard.isEmpty() || heard.back() != now))
                    heard += now;
                // One failure sticks until the end. A silent text, or one without an arrow,
                // passes.
                showsPlaying &= !text.IsSpeechPlaying() || !text.ShowPlayButton() ||
                                text.PlayButton()->PlayColor() == PlaySprite::PlayColorType::Down;
                return !text.IsSpeechPlaying();
            },
            atMost);
        // A text that still speaks after atMost fails here.
        EXPECT_TRUE(showsPlaying && !text.IsSpeechPlaying());
        return heard;
    }
    void Press(const NativeElement& element) {
        const Point middle = element.ActualBounds().Center();
        stage.Click(middle.X, middle.Y);
    }

    /// Explains "cat" with "Small animal.".
    void AddGlossary() {
        // Entry and question share one recording: the explanation takes frames 0 to 76, the
        // question 76 to 100.
        book->documents["glossary.xml"] =
            "<glossary AudioSource='all.mp3'><glossaryTermQuestion><phrase FrameStart='76' FrameEnd='100'>cat</phrase>"
            "</glossaryTermQuestion><entry key='cat'><phrase FrameStart='0' FrameEnd='76'>"
            "<word FrameEnd='38'>Small</word><word FrameEnd='76'>animal.</word></phrase></entry></glossary>";
        book->recordings["all.mp3"] = 3;
        page->SetGlossary(Make<Glossary>(*book, "", words, *FontDef::ItcStone28B(), false));
    }
    Ref<Paragraph> ExplainedCat() { return Read("<phrase><word FrameEnd='38' glossary='true'>cat</word></phrase>"); }

    /// Has "song" show how loud it is, and "music" its syllables.
    void AddMusic() {
        // The hyphen parts the syllables and is also in the name of their recording, which is
        // longer than that of the plain word.
        book->documents["Words/anna/Syllables/syllables.xml"] = "<Syllables><word id='mu-sic'/></Syllables>";
        book->recordings["Words/anna/Syllables/mu-sic.mp3"] = 2;
        book->AddWords("music song");
        book->documents["Words/anna/song.mp3.sync"] = QByteArray("\x01\x05\x0a\x0f\x0a\x05", 6).repeated(10);
        // Texts read from here on get the new vocabulary. Paragraphs read before keep the previous
        // one.
        words = Make<Vocabulary>(*book, "Words", "anna");
    }

    /// A title, two texts that are read as one, and a list, with all that texts can hold.
    std::vector<Ref<TalkingText>> PlaceEverything(double width) {
        // Comes first because it replaces the vocabulary that AddGlossary passes on.
        AddMusic();
        AddGlossary();
        page->SetIconResources(Make<ResourceFile>("Resources/VlGraphics"), "Items");
        // Runs on through all phrases by ten for each word: the first phrase ends at 30, where the
        // second begins.
        int frame = 0;
        const auto phrase = [&frame](const std::vector<std::array<QString, 2>>& words, const char* attributes = "") {
            QString xml = QString("<phrase FrameStart='%1' %2>").arg(frame).arg(attributes);
            for (const auto& [word, look] : words)
                xml += QString("<word FrameEnd='%1' %2>%3</word>").arg(frame += 10).arg(look, word);
            return xml + "</phrase>";
        };
        const auto icon = [](const QString& name, const QString& place) {
            return QString("icon='%1.png' icon_placement='%2'").arg(name, place);
        };
        std::vector<Ref<TalkingText>> texts;
        double y = 10;
        const auto place = [&](const QString& phrases) {
            texts.push_back(Make<TalkingText>(*page, *FontDef::ItcStone28B(), *Read(phrases), Rect(60, y, width, 600)));
            y = texts.back()->Bounds().Bottom() + 20;
        };
        place(phrase({{"The", ""}, {"cat", "font-size='50'"}, {"slept", ""}}));
        place(phrase({{"The", ""},
                      {"cat", "glossary='true'"},
                      {"sat", ""},
                      {"down,", icon("Boot", "top")},
                      {"ice", icon("IceCream", "top")},
                      {"cream.", icon("IceCream", "top")}}));
        place(phrase({{"It", icon("Hat", "above")},
                      {"cat,", icon("Soup", "center") + " glossary='true'"},
                      {"slept:", icon("Ball", "below")}}));
        // The width reaches from the second text's left edge to the common right edge. The third
        // text leaves its own place here, so y is taken again from the second.
        texts[1]->AlignOtherTalkingText({texts[2]}, 60 + width - texts[1]->X());
        y = texts[1]->Bounds().Bottom() + 20;
        // A statement of its own, since the operands of + have no fixed order and this phrase must
        // advance the frame counter first.
        const QString first = phrase({{"song", "music='true'"}}, "bullet='true'");
        place(first + phrase({{"music", ""}, {"cat", icon("Cookie", "top")}}, "bullet='true'"));
        // The second text is part of the first.
        for (const size_t text : {0, 1, 3})
            page->Scanning()->Add(texts[text]);
        stage.Frame(2);
        return texts;
    }

    Ref<Book> book;
    Ref<TalkingView> page;
    Ref<Vocabulary> words;
};

}
