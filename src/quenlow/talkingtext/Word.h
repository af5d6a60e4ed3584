#pragma once

#include "geometry/Color.h"
#include "talkingtext/TimeCode.h"
#include "talkingtext/Vocabulary.h"

namespace Quenlow {

/// One word of a talking text, as it is written and as it is looked up.
class Word : public Object {
public:
    void Init(const QString& text, bool italic, bool bold);
    /// A copy, without the colour.
    void Init(const Word& other);
    virtual Ref<Word> Clone() const { return Make<Word>(*this); }

    /// The word as it is shown, without its key's endings.
    static QString TrimEnd(QString text);
    /// Puts another mark in place of the one that ends the word; false when it ends with none.
    bool ChangePunctuation(QChar replacement);

    QString Key;
    QString Text;
    /// The word spoken alone, and in syllables; null when nobody has recorded it.
    Ref<SoundResource> Vocabulary;
    Ref<SyllableInfo> Syllables;
    bool Italic = false;
    bool Bold = false;
    /// Transparent: that of the text.
    Quenlow::Color Color;
};

/// Where a word's picture stands.
enum class IconPlacement { Above, Center, Below, Top };

/// A word with a place in the recording of its own, and perhaps a picture.
class TalkingWord : public Word {
public:
    void Init(const QString& text, Quenlow::TimeCode timeCode, bool italic, bool bold, bool glossary,
              const QString& id);
    /// Reads a "word". It starts at `minAudioStart` unless it says otherwise. Throws `std::invalid_argument` for times
    /// that are malformed or run backwards.
    void Init(const pugi::xml_node& element, double minAudioStart);
    /// A copy that has lost its look and its name.
    void Init(const TalkingWord& other);
    Ref<Word> Clone() const override { return Make<TalkingWord>(*this); }

    void SetIcon(const QString& icon, double scale, IconPlacement placement);

    /// Takes no time in the recording.
    bool IgnoreTimecode = false;
    QString Id;
    bool HasGlossaryAttribute = false;
    /// Only its picture is shown.
    bool HiddenWord = false;
    QString Icon;
    double IconScale = 1;
    bool Music = false;
    Ref<Resource> MusicSyncFile;
    QString Font;
    /// 0: that of the text.
    int FontSize = 0;
    double FontOffset = 0;
    Quenlow::IconPlacement IconPlacement = Quenlow::IconPlacement::Center;
    bool IsGlossaryWord = false;
    Quenlow::TimeCode TimeCode;
};

}
