/*
 * Turns the XML or plain text of a phrase into words with style, times and recordings. With "word"
 * elements `ReadWords` chains the words in time, and the end of the last one ends the phrase.
 * Without them `SplitText` cuts the text into untimed words, and `GiveTimeToSingleWord` may
 * replace a lone one by a timed word before the recordings are looked up. `_supportsTalkingWord`
 * records which of the two kinds the phrase holds.
 */
#include "talkingtext/Phrase.h"

#include "files/Error.h"
#include "resources/Resource.h"
#include "resources/SpeechResource.h"
#include "talkingtext/XmlContent.h"

#include <QRegularExpression>

#include <array>

namespace Quenlow {

namespace {

void FindRecordings(Word& word, Vocabulary* vocabulary, const QString& actor) {
    if (!vocabulary)
        return;
    // The sound depends on the actor, the syllables only on the key.
    word.Vocabulary = vocabulary->GetSound(actor, word.Key);
    word.Syllables = vocabulary->GetSyllable(word.Key);
}

// Must run after `FindRecordings`, since the sync file is derived from the sound found there.
void FindMusic(TalkingWord& word) {
    if (word.Vocabulary)
        word.MusicSyncFile = Vocabulary::GetMusicSyncFile(word.Vocabulary);
    else
        Error::WriteLine("Phrase.ParseWords word.Music missing vocabulary file!" + word.Key);
}

// `SplitText` relies on this order: the first two are for italic, the others for bold, and an even
// index turns the style on, an odd one off.
constexpr std::array Markers = {"<i>", "</i>", "<b>", "</b>"};

}

void Phrase::Init(const pugi::xml_node& element, Vocabulary* vocabulary, const QString& actor, bool ignoreTimeCode) {
    using namespace XmlUtils;
    const QString voice = GetAttribute(element, "actor", actor);
    const bool bullet = GetBoolAttribute(element, "bullet", false);
    const Style style{GetBoolAttribute(element, "bold", false), GetBoolAttribute(element, "italic", false),
                      ReadColor(element)};
    Id = GetAttribute(element, "id");
    Spacing = GetDoubleAttribute(element, "spacing", 1);
    bool newLine = false;
    if (bullet)
        NewLine = Indent = true;
    else if (TryGetBool(element, "newLine", newLine)) {
        // Without the attribute `NewLine` stays unset, which differs from false. An indent counts
        // only together with a new line.
        NewLine = newLine;
        Indent = newLine && GetBoolAttribute(element, "indent", false);
    }

    Quenlow::TimeCode time;
    if (!ignoreTimeCode)
        time.AudioStart = Quenlow::TimeCode::FromFrame(GetIntAttribute(element, "FrameStart", 0));
    if (element.child("word")) {
        _supportsTalkingWord = true;
        // The bullet takes no time: it starts and ends where the phrase starts, so the first real
        // word isn't delayed.
        if (bullet)
            _words.push_back(Make<TalkingWord>(QString(Bullet), Quenlow::TimeCode{time.AudioStart, time.AudioStart},
                                               false, style.bold, false, QString()));
        time.AudioEnd = ReadWords(element, time.AudioStart, vocabulary, voice, style);
    } else {
        time.AudioEnd = Quenlow::TimeCode::FromFrame(GetIntAttribute(element, "FrameEnd", 0));
        if (bullet)
            _words.push_back(Make<Word>(QString(Bullet), false, style.bold));
        // A file may break its lines anywhere.
        static const QRegularExpression blanks("[ \t\r\n]+");
        SplitText(AllText(element).replace(blanks, " ").trimmed(), style);
        // Has to come before the lookup, because it puts a new object in place of the word, and
        // recordings found earlier would be lost with the old one. A bullet counts as a word here,
        // so a single word behind a bullet gets no time of its own.
        GiveTimeToSingleWord(time);
        for (const Ref<Word>& word : _words)
            FindRecordings(*word, vocabulary, voice);
    }

    // An invalid time leaves the phrase silent. It is reported only for timed words with both ends
    // above 0, so a phrase that simply has no frames passes quietly.
    if (time.Valid())
        TimeCode = time;
    else if (time.AudioEnd > 0 && time.AudioStart > 0 && _supportsTalkingWord)
        Error::WriteLine("TimeCode error\n" + time.ToString() + '\n' + ToString());
}

double Phrase::ReadWords(const pugi::xml_node& element, double start, Vocabulary* vocabulary, const QString& actor,
                         const Style& style) {
    double end = start;
    for (const pugi::xml_node& child : element.children("word")) {
        // Each word is given the end of the one before, and its own end is passed on to the next.
        const Ref<TalkingWord> word = Make<TalkingWord>(child, end);
        // The phrase's style can only add: a word can't switch off the bold or italic of its
        // phrase. Its own colour wins, however, where alpha 0 means that it has none.
        word->Bold |= style.bold;
        word->Italic |= style.italic;
        if (word->Color.A == 0 && style.color.A != 0)
            word->Color = style.color;
        // A hidden word is looked up only when it has an icon.
        if (vocabulary && (!word->HiddenWord || !word->Icon.isEmpty())) {
            FindRecordings(*word, vocabulary, actor);
            if (word->Music)
                FindMusic(*word);
        }
        end = word->TimeCode.AudioEnd;
        _words.push_back(word);
    }
    return end;
}

void Phrase::Init(const QString& id, std::optional<Quenlow::TimeCode> timeCode, std::vector<Ref<Word>> words,
                  std::optional<bool> newLine, double spacing, bool indent) {
    Id = id;
    TimeCode = timeCode;
    _words = std::move(words);
    NewLine = newLine;
    Spacing = spacing;
    Indent = indent;
    // Taken for granted, not checked: the caller must pass words that have their places in the
    // recording.
    _supportsTalkingWord = true;
}

// The words stay untimed even if there is only one, so such a phrase can be spoken as a whole but
// not word by word.
void Phrase::Init(const QString& id, std::optional<Quenlow::TimeCode> timeCode, const QString& text,
                  Vocabulary* vocabulary, const QString& actor) {
    Id = id;
    TimeCode = timeCode;
    SplitText(text, {});
    for (const Ref<Word>& word : _words)
        FindRecordings(*word, vocabulary, actor);
}

void Phrase::Init(const Phrase& other) {
    Id = other.Id;
    TimeCode = other.TimeCode;
    NewLine = other.NewLine;
    Spacing = other.Spacing;
    Indent = other.Indent;
    _supportsTalkingWord = other._supportsTalkingWord;
    for (const Ref<Word>& word : other._words)
        _words.push_back(word->Clone());
}

void Phrase::SplitText(QString text, Style style) {
    const auto change = [&style](auto has) {
        for (size_t i = 0; i < Markers.size(); ++i)
            if (has(QLatin1String(Markers[i]))) {
                (i < 2 ? style.italic : style.bold) = i % 2 == 0;
                return;
            }
    };
    // A piece ends with its blank, hyphen or dash and so has at least one character, which lets
    // the loop end. From "<i>well-known</i> word" come "well-" and "known " in italics, then
    // "word" without. An opening marker works before its word is made, a closing one after it.
    while (!text.isEmpty()) {
        const auto separator =
            std::find_if(text.begin(), text.end(), [](QChar c) { return QStringView(u" -–—").contains(c); });
        QString piece = text.left(separator == text.end() ? text.size() : separator - text.begin() + 1);
        text.remove(0, piece.size());
        // The blank at the end of a piece would hide a closing marker from `endsWith`.
        const QString trimmed = piece.trimmed();
        change([&](QLatin1String marker) { return trimmed.startsWith(marker); });
        // Markers inside a piece are removed too, but don't change the style.
        for (const char* marker : Markers)
            piece.remove(QLatin1String(marker));
        const Ref<Word> word = Make<Word>(piece, style.italic, style.bold);
        word->Color = style.color;
        _words.push_back(word);
        change([&](QLatin1String marker) { return trimmed.endsWith(marker); });
    }
}

void Phrase::GiveTimeToSingleWord(Quenlow::TimeCode time) {
    if (!time.Valid() || _words.size() != 1)
        return;
    const Ref<Word> word = _words.front();
    const Ref<TalkingWord> timed = Make<TalkingWord>(word->Text, time, word->Italic, word->Bold, false, QString());
    // The recordings are looked up by the key, so the new word must keep that of the old one.
    timed->Key = word->Key;
    _words.front() = timed;
    _supportsTalkingWord = true;
}

QString Phrase::ToString() const {
    QString text;
    for (const Ref<Word>& word : _words) {
        if (const Ref<TalkingWord> talking = word.As<TalkingWord>(); talking && talking->HiddenWord)
            continue;
        text += word->Text;
        // Pieces that end with a hyphen or a blank join without another blank: "well-" and "known"
        // give "well-known" again.
        if (!text.endsWith('-') && !text.endsWith(' '))
            text += ' ';
    }
    return text.trimmed();
}

}
