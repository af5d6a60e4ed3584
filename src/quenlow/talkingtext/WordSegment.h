#pragma once

#include "framework/Text.h"
#include "host/IScannable.h"
#include "talkingtext/Word.h"

namespace Quenlow {

class CanvasSprite;
class GlossaryEntry;
class TalkingText;

/// On which sides of a word half a blank belongs. Words stand edge to edge, so that no gap stays dark between two that
/// are marked.
enum class SpacePadding { None, Left, Right, Both };

/// One word of a talking text on the screen, or the punctuation behind a word's picture: it can be marked, pressed and
/// spoken by itself. Keys and switches come by a word only when there is more to it than its sound.
class WordSegment : public Text, public IScannable {
public:
    /// How a word can be heard.
    struct Speech {
        std::optional<Quenlow::TimeCode> time;
        Ref<SoundResource> vocabulary;
        Ref<SyllableInfo> syllables;
        Ref<GlossaryEntry> glossary;
    };

    void Init(TalkingText& owner, FontDef& font, const QString& text, const Speech& speech, Quenlow::Color color,
              SpacePadding padding);

    static QString TrimSpace(const QString& text);
    /// The text without a bracket or quotation mark that closes it.
    static QString TrimClosing(const QString& text);
    static bool EndsWithHyphen(const QString& word);

    void SetIcon(SpriteResource* icon, double scale, IconPlacement placement);
    /// Whether the next word has the same picture above it, at the same height.
    bool CanShareIcon(const WordSegment& next, const SpriteResource& icon, IconPlacement placement) const;
    /// Moves the picture to the middle of both words.
    void ShareIcon(WordSegment& next);
    const Ref<NativeSprite>& Icon() const { return _icon; }
    const Ref<SpriteResource>& IconResource() const { return _iconResource; }
    /// What the word takes of its line, with its half of a picture that it shares.
    Rect BoundsWithIcon() const;
    double WidthWithIcon() const { return BoundsWithIcon().Width; }

    /// Widens the word, so that its mark reaches to the end of the line; without a width it gets its own back.
    void Stretch(std::optional<double> width);

    // Where the word is in the view of its text.
    double TextX() const;
    double TextY() const;

    bool EndsPhrase() const { return _endsPhrase; }
    void SetEndsPhrase(bool ends);
    /// Only the end of a phrase can be the end of a sentence.
    bool EndsSentence() const { return _endsSentence && _endsPhrase; }

    /// The word's own colour, which it goes back to whenever it was marked.
    void SetColor(Quenlow::Color color) override;
    /// Marks the word; its syllables go.
    bool Highlight() const override { return _highlighted; }
    void SetHighlight(bool highlight) override;
    /// Shows the syllables in the word's place, one of them marked.
    void HighlightSyllable(int syllable);
    /// Of the marked word; without one, that of the theme.
    Quenlow::Color BackgroundHighlightColor() const;
    void SetBackgroundHighlightColor(Quenlow::Color color);
    Quenlow::Color TextBackground() const;
    void SetTextBackground(Quenlow::Color color);

    void OnMouseDown(Point mouse, int clicks) override;
    void Click(int clicks);
    void Purge() override;

    Rect ActualBounds() const override { return Text::ActualBounds(); }
    Ref<ScanGroup> ScanParent() const override;
    void SetScanParent(ScanGroup* parent) override;
    std::vector<Ref<SoundResource>> ScanSpeakSounds() const override { return {Vocabulary()}; }
    void ScanSelect() override { Click(1); }
    bool WantsToScan() const override;
    Ref<NativeSprite> CreateHighlight(Quenlow::Color color) override;
    void OnScanStateChanged(bool) override {}

    Ref<TalkingText> TalkingTextOwner() const;
    std::optional<Quenlow::TimeCode> TimeCode() const { return _speech.time; }
    /// A word without a time counts as spoken at the very beginning.
    Quenlow::TimeCode Time() const { return _speech.time.value_or(Quenlow::TimeCode()); }
    const Ref<SoundResource>& Vocabulary() const { return _speech.vocabulary; }
    const Ref<SyllableInfo>& Syllables() const { return _speech.syllables; }
    const Ref<GlossaryEntry>& Glossary() const { return _speech.glossary; }
    /// There is something to show with it: an explanation, music or syllables.
    bool HasMore() const { return Glossary() || Syllables() || !MusicSyncInfo.isEmpty(); }

    QString Id;
    /// How loud the word's music is, frame by frame.
    QByteArray MusicSyncInfo;
    /// The word stands in the first line of a phrase that began a line.
    bool CantOrphan = false;
    // The line that the word stands in, and how far below the line's top; larger letters begin above it.
    int Line = 0;
    double LineOffset = 0;
    /// No line begins with this word.
    bool StaysWithPrevious = false;
    TimeSpan SilenceAfterVocabularyPlayback{};
    Quenlow::Color TextHighlightColor;

private:
    void ShowColor();
    /// The part of its picture that belongs to the word, in the word's own coordinates.
    Rect IconArea() const;
    void HighlightIcon(bool highlight);
    void ShowSyllables();
    void HideSyllables();
    /// The syllable with the capital and the full stop that the word has there.
    QString AsWritten(QString syllable, const QString& word, qsizetype start, bool last) const;

    Weak<TalkingText> _owner;
    Weak<ScanGroup> _scanParent;
    Speech _speech;
    // When it isn't stretched.
    double _width = 0;
    Quenlow::TextJustify _justify{};
    bool _endsPhrase = false, _endsSentence = false, _highlighted = false;
    Quenlow::Color _color;
    std::optional<Quenlow::Color> _background, _backgroundHighlight;
    /// The word's own picture, and that of the word before when both share it.
    Ref<NativeSprite> _icon, _sharedIcon;
    Ref<SpriteResource> _iconResource;
    IconPlacement _iconPlacement = IconPlacement::Center;
    bool _nextSharesIcon = false;
    Ref<CanvasSprite> _iconHighlight;
    std::vector<Ref<Text>> _syllableTexts;
    std::optional<int> _highlightedSyllable;
};

}
