/*
 * Fills words from plain text, from an XML element or from another word. The key for looking a
 * word up and the text to show are derived separately from the same input, as endings that tell
 * pronunciations apart belong to the key only. A `TalkingWord` lets the base fill its part first
 * and then adds its time, look and picture, so that an explicit key can replace the derived one.
 */
#include "talkingtext/Word.h"

#include "files/XmlUtils.h"
#include "resources/Resource.h"
#include "resources/SoundResource.h"
#include "resources/SpeechResource.h"
#include "talkingtext/XmlContent.h"

namespace Quenlow {

namespace {

// Upper and lower case are the same here; a missing or unknown name means the centre.
IconPlacement ParseIconPlacement(const pugi::xml_node& element) {
    const QString name = XmlUtils::GetAttribute(element, "icon_placement").toLower();
    return name == "above"   ? IconPlacement::Above
           : name == "below" ? IconPlacement::Below
           : name == "top"   ? IconPlacement::Top
                             : IconPlacement::Center;
}

}

void Word::Init(const QString& text, bool italic, bool bold) {
    // The key is made from the untrimmed text: "read^verb_past," gives the key "read^verb_past"
    // and the text "read,".
    Key = Vocabulary::CreateKey(text);
    Text = TrimEnd(text);
    Italic = italic;
    Bold = bold;
}

void Word::Init(const Word& other) {
    Init(other.Text, other.Italic, other.Bold);
    // `Init` has just made a key from text that lost its ending, so the full one must be put back
    // afterwards.
    Key = other.Key;
    Vocabulary = other.Vocabulary;
    Syllables = other.Syllables;
}

QString Word::TrimEnd(QString text) {
    if (const qsizetype mark = text.indexOf("^alt:"); mark >= 0) {
        // What follows "^alt:" is cut off, but a punctuation mark at its end belongs to the
        // sentence: "read^alt:red." becomes "read.". It has to be fetched before the text is cut.
        const QChar last = text.back();
        text.truncate(mark);
        if (!last.isLetterOrNumber())
            text += last;
    }
    // Longer endings come before those that they begin with; with "^verb" first, "^verb_past"
    // would leave "_past" behind.
    for (const char* ending : {"^alt1", "^alt2", "^alt3", "^alt", "^verb_present", "^verb_past", "^verb", "^noun",
                               "^adj", "^adv", "^french"})
        text.remove(QLatin1String(ending));
    return text;
}

bool Word::ChangePunctuation(QChar replacement) {
    // Only the very last character counts, so a word that ends with a closing quotation mark is
    // left alone.
    if (Text.isEmpty() || !QStringView(u".!,?").contains(Text.back()))
        return false;
    Text.back() = replacement;
    return true;
}

void TalkingWord::Init(const QString& text, Quenlow::TimeCode timeCode, bool italic, bool bold, bool glossary,
                       const QString& id) {
    Word::Init(text, italic, bold);
    TimeCode = timeCode;
    IsGlossaryWord = glossary;
    Id = id;
}

void TalkingWord::Init(const pugi::xml_node& element, double minAudioStart) {
    using namespace XmlUtils;
    Word::Init(AllText(element), GetAttribute(element, "italic") == "true", GetAttribute(element, "bold") == "true");
    Key = GetAttribute(element, "key", Key);
    Id = GetAttribute(element, "id");
    IgnoreTimecode = GetBoolAttribute(element, "ignoreTimecode", false);
    HiddenWord = GetBoolAttribute(element, "hidden", false);
    Music = GetBoolAttribute(element, "music", false);
    Color = ReadColor(element);
    Font = GetAttribute(element, "font");
    FontSize = int(GetDoubleAttribute(element, "font-size", 0));
    FontOffset = GetDoubleAttribute(element, "font-offset", 0);
    // A word without a time gets an empty span, for which `Valid` is false. Its frame attributes
    // aren't read, so they can't throw. For others a missing end means `Latest`.
    TimeCode = IgnoreTimecode ? Quenlow::TimeCode{minAudioStart, minAudioStart}
                              : Quenlow::TimeCode::Read(element, minAudioStart, Quenlow::TimeCode::Latest);
    // Whether the attribute is there is kept apart from its value: glossary="false" sets the first
    // and not the second.
    HasGlossaryAttribute = bool(element.attribute("glossary"));
    IsGlossaryWord = GetBoolAttribute(element, "glossary", false);
    SetIcon(GetAttribute(element, "icon"), GetDoubleAttribute(element, "icon_scale", 1), ParseIconPlacement(element));
}

void TalkingWord::Init(const TalkingWord& other) {
    Word::Init(other);
    TimeCode = other.TimeCode;
    SetIcon(other.Icon, other.IconScale, other.IconPlacement);
    IsGlossaryWord = other.IsGlossaryWord;
    HasGlossaryAttribute = other.HasGlossaryAttribute;
    Music = other.Music;
    MusicSyncFile = other.MusicSyncFile;
}

void TalkingWord::SetIcon(const QString& icon, double scale, Quenlow::IconPlacement placement) {
    Icon = icon;
    IconScale = scale;
    IconPlacement = placement;
}

}
