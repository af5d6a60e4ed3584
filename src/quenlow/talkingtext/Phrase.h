#pragma once

#include "talkingtext/Word.h"

#include <optional>
#include <vector>

namespace Quenlow {

/// Words that are spoken in one breath.
class Phrase : public Object {
public:
    static constexpr QChar Bullet = u'•';

    /// Reads a "phrase": its "word" elements or, without any, its text, in which "<i>", "</i>", "<b>" and "</b>" change
    /// the style. Throws what `TalkingWord` and `Color` throw.
    void Init(const pugi::xml_node& element, Vocabulary* vocabulary, const QString& actor = {},
              bool ignoreTimeCode = false);
    void Init(const QString& id, std::optional<Quenlow::TimeCode> timeCode, std::vector<Ref<Word>> words,
              std::optional<bool> newLine = {}, double spacing = 1, bool indent = false);
    void Init(const QString& id, std::optional<Quenlow::TimeCode> timeCode, const QString& text,
              Vocabulary* vocabulary = nullptr, const QString& actor = {});
    /// A copy with words of its own.
    void Init(const Phrase& other);
    Ref<Phrase> Clone() const { return Make<Phrase>(*this); }

    const std::vector<Ref<Word>>& GetWords() const { return _words; }
    int Count() const { return int(_words.size()); }
    /// Every word has its own place in the recording.
    bool SupportsTalkingWord() const { return _supportsTalkingWord; }
    bool Talks() const { return TimeCode && TimeCode->Valid(); }
    QString ToString() const;

    QString Id;
    /// Nothing: the phrase goes on in the same line.
    std::optional<bool> NewLine;
    double Spacing = 1;
    bool Indent = false;
    std::optional<Quenlow::TimeCode> TimeCode;

private:
    struct Style {
        bool bold = false, italic = false;
        Color color;
    };

    /// Reads the "word" elements, one behind the other in the recording, and returns the end of the last.
    double ReadWords(const pugi::xml_node& element, double start, Vocabulary* vocabulary, const QString& actor,
                     const Style& style);
    void SplitText(QString text, Style style);
    /// A single word has the phrase's time for itself.
    void GiveTimeToSingleWord(Quenlow::TimeCode time);

    std::vector<Ref<Word>> _words;
    bool _supportsTalkingWord = false;
};

}
