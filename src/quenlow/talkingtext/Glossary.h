#pragma once

#include "framework/FontDef.h"
#include "geometry/Colors.h"
#include "talkingtext/Paragraph.h"

namespace Quenlow {

class GlossaryEntry;

/// Explains words of a text. One recording speaks all explanations.
class Glossary : public Object {
public:
    /// Reads the file. A missing or wrong one gives an empty glossary; times that are malformed throw
    /// `std::invalid_argument`.
    void Init(ResourceFile& resources, const QString& folder, const QString& filename, Vocabulary* vocabulary,
              FontDef& font, bool ignoreTimeCode);
    void Init(ResourceFile& resources, const QString& folder, Vocabulary* vocabulary, FontDef& font,
              bool ignoreTimeCode) {
        Init(resources, folder, "glossary.xml", vocabulary, font, ignoreTimeCode);
    }

    /// Looks for the key first, then for other forms of the word; null when it isn't explained.
    Ref<GlossaryEntry> GetEntry(const QString& key) const;
    QStringList Keys() const;
    /// Whether the explanations can be heard.
    bool Exists() const { return Sound && _isRead; }

    Ref<Paragraph> TermQuestion;
    QString Actor;
    bool DisableLookups = false;
    Color TextColor = Colors::White();
    Color TextBackground = Colors::Black();
    // Of the words that are being spoken; transparent: as everywhere.
    Color HighlightColor = Colors::Black();
    Color HighlightBackground = Colors::Transparent();
    Ref<FontDef> TextFont;
    Ref<SoundResource> Sound;

private:
    void ReadEntries(const pugi::xml_node& root, Vocabulary* vocabulary, bool ignoreTimeCode);

    std::vector<Ref<GlossaryEntry>> _entries;
    bool _isRead = false;
};

/// What a glossary says about a word.
class GlossaryEntry : public Object {
public:
    /// The explanations follow each other in the recording: `time` is the end of the one before, and moves on.
    void Init(const Glossary& glossary, const pugi::xml_node& element, double& time, Vocabulary* vocabulary,
              bool ignoreTimeCode);

    QString Key;
    /// Other forms that find the entry.
    QStringList KeyAlt;
    QString Actor;
    Ref<Paragraph> Definition;
    QString Icon;
    /// The recording of the whole glossary.
    Ref<SoundResource> Sound;
};

}
