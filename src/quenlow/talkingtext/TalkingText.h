#pragma once

#include "framework/Text.h"
#include "geometry/Colors.h"
#include "host/IPeriodical.h"
#include "host/IScannable.h"
#include "talkingtext/TalkingStyles.h"
#include "talkingtext/TimeCode.h"

namespace Quenlow {

class Paragraph;
class PlaySprite;
class TalkingSound;
class TalkingView;
class WordSegment;

/// A paragraph that reads itself aloud. Its words light up while they are spoken; each can be pressed and heard alone.
/// Several texts can be linked, so that they are read as one: then the first one stands for all.
class TalkingText : public Text, public IScannable, public ICustomAuditoryScannable, public IPeriodical {
public:
    /// Between the play arrow and the first word.
    static constexpr double ArrowOffset = 5;

    /// Queued on the view when a word that was spoken alone is over; it is about the word.
    static const CommandInfo& SingleWordFinished();
    /// Whether a talking text has used the press of this frame, so that the page ignores it.
    static bool HandlingMouseClick();
    static bool SameAudioPosition(double a, double b) { return int(a * 100) == int(b * 100); }
    /// Whether a paragraph has room, roughly.
    static bool VerifyFit(const Paragraph& paragraph, const FontDef& font, const Rect& bounds);

    /// In a view, spoken by the talker from a recording.
    void Init(View& owner, TalkingView& talker, TalkingSound* sound, FontDef& font, const Paragraph& paragraph,
              const Rect& bounds, Justify justify, VerticalJustify vertical, Quenlow::Color color);
    /// From the talker's own recording.
    void Init(View& owner, TalkingView& talker, FontDef& font, const Paragraph& paragraph, const Rect& bounds,
              Justify justify, VerticalJustify vertical, Quenlow::Color color = Colors::Black());
    void Init(View& owner, TalkingView& talker, FontDef& font, const Paragraph& paragraph, double maxWidth,
              Quenlow::Color color);
    /// In the talker itself.
    void Init(TalkingView& owner, FontDef& font, const Paragraph& paragraph, const Rect& bounds,
              Justify justify = Justify::Left, VerticalJustify vertical = VerticalJustify::Top,
              Quenlow::Color color = Colors::Black());
    void Init(TalkingView& owner, FontDef& font, const Paragraph& paragraph, double maxWidth, Quenlow::Color color);

    Ref<TalkingView> Talker() const;
    /// What the text is spoken from; null when there is nothing.
    virtual Ref<TalkingSound> Sound() const;
    const std::vector<Ref<WordSegment>>& Segments() const { return _segments; }
    /// All words; they can't be replaced.
    Ref<TextResource> Value() const override;
    void SetValue(TextResource* value) override;

    // --- Look ---

    void SetColor(Quenlow::Color color) override;
    void SetTextShadow(bool shadow) override;
    void SetTextBackground(Quenlow::Color color);
    // Of the words that are being spoken. A transparent background takes the theme's.
    Quenlow::Color TextHighlightColor() const { return _textHighlight; }
    void SetTextHighlightColor(Quenlow::Color color);
    Quenlow::Color BackgroundHighlightColor() const { return _backgroundHighlight; }
    void SetBackgroundHighlightColor(Quenlow::Color color);
    const Ref<PlaySprite>& PlayButton() const { return _playButton; }
    bool ShowPlayButton() const;
    virtual void SetShowPlayButton(bool show);

    // --- Reading aloud ---

    /// Its own style, or that of the talker.
    NarrationStyle Style() const;
    void SetStyle(NarrationStyle style) { _style = style; }
    NowPlaying Status() const { return _status; }
    bool IsSpeechPlaying() const { return _status != NowPlaying::Stopped; }
    /// The whole text in its style.
    void PlaySpeech();
    /// A part of the recording; with `queueNextOnFinish` the next text follows. False when there is no recording.
    bool PlaySpeech(TimeCode time, bool queueNextOnFinish);
    void PlayStartingAt(WordSegment* segment);
    /// One word alone: with its explanation, its music, its syllables, or just as it is.
    void PlaySingleWord(WordSegment& segment);
    bool PlayGlossary(WordSegment& segment);
    bool PlayMusic(WordSegment& segment);
    bool PlaySyllables(WordSegment& segment);
    void StopSpeech();
    void PeriodicAction() override;
    /// For speech that comes from elsewhere, word by word.
    void OnTextToSpeechUpdate(WordSegment* current, bool single, bool finished);
    /// Tells the talker what the text is doing.
    void QueueEvent();

    /// Read after this one.
    Ref<TalkingText> LinkToPlayback() const { return _linkToPlayback.Live(); }
    void SetLinkToPlayback(TalkingText* next);
    /// Goes on with the words of other texts behind its own, as one paragraph of that width.
    void AlignOtherTalkingText(const std::vector<Ref<TalkingText>>& others, double width);
    /// The text in the recording, with the pause before a linked text that follows closely.
    TimeCode Duration() const { return _durationAlt.value_or(_duration); }

    // --- Marked words, by the place in the recording ---

    void HighlightWords(double position);
    void HighlightPhrases(double position);
    void HighlightSentence(double position);
    void HighlightLine(double position);
    /// The first one that is marked.
    Ref<WordSegment> HighlightedWord() const { return _highlightedWord.Lock(); }

    // --- Touch and switches ---

    /// Starts the whole text, or stops whichever of the linked texts is being read.
    virtual void Click();
    /// The play arrow was pressed.
    virtual void ClickPlay();
    virtual void SegmentMouseDown(WordSegment* segment, int clicks);
    /// An inactive text is pale and mute.
    virtual bool Active() const { return _active; }
    virtual void SetActive(bool active);
    bool WantsClick() const { return _wantsClick && Active(); }
    void SetWantsClick(bool wants) { _wantsClick = wants; }
    /// Each change, whatever its value, has the play arrow show whether the text is being read.
    void SetRollover(bool rollover) override;

    /// A press on any word reads the whole text.
    bool PlayAllOnClick = false;
    /// Whether a press on this word does so. It always does when the word has no place of its own in the recording.
    bool ReadsAllFrom(const WordSegment& word) const;
    /// Whether a press on the word shows more than the word. Keys and switches come by such words, behind the arrow.
    virtual bool Explains(const WordSegment& word) const;
    /// Scanning by ear reads the whole text when it comes by. Otherwise it says what the page has set for it or,
    /// without that, how the text begins.
    bool UseTalkingTextAsAuditorySound = false;

    Rect ActualBounds() const override;
    Ref<ScanGroup> ScanParent() const override;
    void SetScanParent(ScanGroup* parent) override;
    std::vector<Ref<SoundResource>> ScanSpeakSounds() const override { return _scanSpeakSounds; }
    void SetScanSpeakSounds(const std::vector<Ref<SoundResource>>& sounds) { _scanSpeakSounds = sounds; }
    void SetScanSpeakSound(SoundResource* sound) { _scanSpeakSounds.assign(sound ? 1 : 0, sound); }
    void ScanSelect() override;
    bool WantsToScan() const override;
    Ref<NativeSprite> CreateHighlight(Quenlow::Color color) override;
    /// A frame around a part of a sprite, thinner where there is little room beside it.
    static Ref<NativeSprite> CreateFrame(NativeSprite& owner, Quenlow::Color color, const Rect& area, double room);
    void OnScanStateChanged(bool) override {}
    Ref<Quenlow::Sound> StartAuditorySound() override;

    void Purge() override;
    void OnDestroyed() override;

protected:
    ~TalkingText() override;

    /// Whether scanning is on and says aloud what it comes by.
    bool IsAuditoryScanning() const;
    /// Speaks a word from its own recording; false when it has none.
    bool PlayVocabulary(WordSegment& word, bool withSilence);

private:
    void PlaceSegments(const Rect& covered, Justify justify, bool showArrow);
    /// Beside the first word.
    void PlaceArrow(double x);
    void UpdateAlternateDuration();
    /// Has switches come by what is linked, and by a text that stands for itself again.
    void UpdateScanning(TalkingText* unlinked);
    Ref<TalkingText> FirstLinked() const;
    /// Reads the whole text, and silences all others.
    void Start();
    /// Silences whichever of the linked texts is being read; false when none is.
    bool StopLinked();
    void NoteClick();
    bool CanBeRead() const { return Active() && Style() != NarrationStyle::Off; }

    // The next word with a recording of its own, or with a place in that of the page; with none given, the first.
    Ref<WordSegment> NextRecorded(const WordSegment* word) const;
    Ref<WordSegment> NextTimed(const WordSegment* word) const;
    /// Plays the recording of the page; null when the text has no place in it.
    Ref<Quenlow::Sound> PageRecording() const;
    /// In that style, or because there is no other way.
    bool SpeaksWordByWord() const;
    /// Speaks the word as the next one of the text; without one the text falls silent.
    void ReadWord(WordSegment* word);
    /// Silences whatever speaks on the page, and ends a pause.
    void TakeTheWord();
    /// Reads on to the next pause; the pause itself is stretched or cut.
    bool PlayChunk(WordSegment* current, bool startAtThis);
    /// Scanning waits on the word meanwhile.
    void Explain(WordSegment& segment);
    bool PlayWithPopup(WordSegment& segment, NowPlaying status, bool (TalkingView::*show)(WordSegment&));
    void PlaySingleSound(SoundResource& recording, TimeSpan silenceAfter = {}, bool isVocabulary = false);
    /// Shows on the play arrow, too.
    void SetStatus(NowPlaying status);
    void SetStatus(NowPlaying status, WordSegment& segment);
    void StartNext();

    /// Whether somebody else speaks by now, such as a button that says its name. Then the text doesn't read on.
    bool IsCutOff() const;
    // What each frame does while something plays.
    void HoldScanning();
    void FollowGlossaryWord();
    void FollowMusic();
    void FollowSyllables();
    void FollowSyllablesWord();
    void FollowWord();
    void FollowRecording();
    void ReportSingleWord();

    void MarkWords(const std::function<bool(const WordSegment&)>& isMarked);
    void HighlightAt(double position);
    void HighlightRun(double position, bool byLine);
    void HighlightWordByWordPlayback(WordSegment& segment);

    Weak<TalkingView> _talker;
    Ref<TalkingSound> _sound;
    std::vector<Ref<WordSegment>> _segments;
    double _lineHeight = 0;
    Ref<PlaySprite> _playButton;
    Quenlow::Color _textHighlight, _backgroundHighlight;
    bool _supportsTalkingWord = false;
    bool _active = true, _wantsClick = true, _purged = false;
    Weak<ScanGroup> _scanParent;
    std::vector<Ref<SoundResource>> _scanSpeakSounds;

    NowPlaying _status = NowPlaying::Stopped;
    std::optional<NarrationStyle> _style;
    TimeCode _duration;
    std::optional<TimeCode> _durationAlt;
    Weak<TalkingText> _linkToPlayback, _linkOwner;
    /// A word that is spoken from its own recording.
    Ref<Quenlow::Sound> _singleWord;
    Weak<WordSegment> _current, _syllables, _lastVocabulary, _highlightedWord;
    /// The word that a popup or its syllables belong to.
    Weak<WordSegment> _explained;
    bool _listen = false;
    /// While the talker is asked for something that silences the page.
    bool _ignoreStop = false;
    bool _queueNextOnFinish = false;
    bool _highlightScan = false;
    double _startPosition = 0, _stopAtPosition = 0;
    /// The words stay marked as they are there, during the pause that follows.
    double _ignoreHighlightingAfterPosition = TimeCode::Latest;
};

}
