#pragma once

#include "resources/SoundWindow.h"

#include "engine/Clip.h"
#include "framework/FontDef.h"
#include "host/ScanGroup.h"
#include "host/XmlDocument.h"
#include "resources/ResourceFile.h"
#include "resources/SpeechResource.h"
#include "talkingtext/Glossary.h"
#include "talkingtext/Paragraph.h"
#include "talkingtext/TalkingSound.h"
#include "talkingtext/TalkingText.h"
#include "talkingtext/TalkingView.h"
#include "talkingtext/WordSegment.h"

namespace Quenlow {

inline Ref<XmlDocument> ReadXml(const QString& text) {
    const Ref<XmlDocument> document = Make<XmlDocument>();
    document->Parse(text.toUtf8());
    return document;
}

/// The files of a talking book, made up in memory. Every recording is a second of silence unless it says otherwise.
class Book : public ResourceFile {
public:
    void Init() { ResourceFile::Init("Resources/Book"); }

    bool VerifyResourceExists(const QString& folder, const QString& name) override {
        const QString path = Join(folder, name);
        return documents.contains(path) || recordings.contains(path);
    }
    QByteArray GetBytes(const Resource& resource) override {
        return documents.value(Join(resource.Folder(), resource.Filename()));
    }
    Ref<XmlDocument> GetXml(const Resource& resource) override { return ReadXml(GetBytes(resource)); }
    Ref<Engine::Clip> GetSound(const SoundResource& resource) override {
        const QString path = Join(resource.Folder(), resource.Filename());
        if (!recordings.contains(path))
            return nullptr;
        const QString file = FilePath::GetPath("", QString("book%1.wav").arg(recordings[path]), true);
        FilePath::Write(file, WavFile::Encode(std::vector<std::int16_t>(size_t(recordings[path] * 8000)), 1, 8000));
        return Engine::Clip::Load(file);
    }

    void AddWords(const QString& words) {
        for (const QString& word : words.split(' '))
            recordings["Words/anna/" + word + ".mp3"] = 0.5;
    }

    QMap<QString, QByteArray> documents;
    QMap<QString, double> recordings;
};

/// "The/0-19 cat/19-38" as a phrase of words with their frames.
inline QString TimedPhrase(const QString& words, const QString& attributes = {}) {
    QString xml = "<phrase " + attributes + ">";
    for (const QString& word : words.split(' ')) {
        const QString frames = word.section('/', 1);
        xml += QString("<word FrameStart='%1' FrameEnd='%2'>%3</word>")
                   .arg(frames.section('-', 0, 0), frames.section('-', 1), word.section('/', 0, 0));
    }
    return xml + "</phrase>";
}

class TalkingPage : public SoundStage {
protected:
    void SetUp() override {
        SoundStage::SetUp();
        book = Make<Book>();
        book->AddWords("the cat sat down it slept");
        Open(HighlightingMode::Word, NarrationStyle::Natural);
    }

    void Open(HighlightingMode mode, NarrationStyle style) {
        if (page)
            page->Purge();
        page = Make<TalkingView>(*window, 1000, 700, mode, style);
        page->SetSound(Recording(4));
        words = Make<Vocabulary>(*book, "Words", "anna");
        stage.Frame(2);
    }

    Ref<Paragraph> Read(const QString& phrases, const QString& attributes = {}) {
        return Make<Paragraph>(ReadXml("<p " + attributes + ">" + phrases + "</p>")->Root(), words);
    }
    Ref<TalkingText> Place(const Paragraph& paragraph, const Rect& bounds = {100, 100, 800, 400}) {
        const Ref<TalkingText> text = Make<TalkingText>(*page, *FontDef::ItcStone36B(), paragraph, bounds);
        page->Scanning()->Add(text);
        stage.Frame(2);
        return text;
    }
    /// "The cat sat down. It slept." with half a second for each word.
    Ref<TalkingText> PlaceStory() {
        return Place(*Read(TimedPhrase("The/0-19 cat/19-38 sat/38-57 down./57-76") +
                           TimedPhrase("It/76-95 slept./95-114", "FrameStart='76'")));
    }

    static QString Marked(const TalkingText& text) {
        QStringList marked;
        for (const Ref<WordSegment>& segment : text.Segments())
            if (segment->Highlight())
                marked += segment->Value()->Text();
        return marked.join(' ');
    }
    /// What is marked one after the other until the text is silent.
    QStringList Listen(const TalkingText& text, TimeSpan atMost = 20s) {
        QStringList heard;
        stage.RunUntil(
            [&] {
                if (const QString now = Marked(text); !now.isEmpty() && (heard.isEmpty() || heard.back() != now))
                    heard += now;
                return !text.IsSpeechPlaying();
            },
            atMost);
        return heard;
    }
    void Press(const NativeElement& element) {
        const Point middle = element.ActualBounds().Center();
        stage.Click(middle.X, middle.Y);
    }

    Ref<Book> book;
    Ref<TalkingView> page;
    Ref<Vocabulary> words;
};

}
