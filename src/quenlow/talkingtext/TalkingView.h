#pragma once

#include "framework/View.h"
#include "host/BaseEvent.h"
#include "host/ITalking.h"
#include "talkingtext/TalkingStyles.h"

#include <QByteArray>

namespace Quenlow {

class Button;
class Canvas;
class FontResource;
class Glossary;
class Popup;
class ResourceFile;
class Sound;
class SoundResource;
class TalkingSound;
class TalkingText;
class WordSegment;

/// A talking text has started or stopped.
class TalkingTextEvent : public BaseEvent {
public:
    void Init(TalkingText& owner, NowPlaying nowPlaying);

    Weak<TalkingText> Owner;
    Quenlow::NowPlaying NowPlaying{};
};

/// A page whose texts read themselves aloud. It holds the recording that they share, decides how they are read and
/// marked, and explains words. A page sets its recording, glossary and pictures first, and makes its texts then.
class TalkingView : public View, public ITalking {
public:
    void Init(IViewContainer& owner, double width, double height, Quenlow::HighlightingMode mode,
              Quenlow::NarrationStyle style);
    /// As large as its picture.
    void Init(IViewContainer& owner, SpriteResource& backdrop, Quenlow::HighlightingMode mode,
              Quenlow::NarrationStyle style);

    Quenlow::HighlightingMode HighlightingMode() const { return _highlightingMode; }
    /// For texts that have no style of their own.
    Quenlow::NarrationStyle NarrationStyle{};
    /// Whether texts that are made now look their words up.
    bool GlossaryActive = true;

    /// Of speech, in percent. Throws `std::invalid_argument` for any other value.
    int Volume() const { return _volume; }
    void SetVolume(int volume);
    /// The recording of the page.
    const Ref<SoundResource>& Sound() const { return _soundResource; }
    void SetSound(SoundResource* recording);
    /// What plays the recording. Who asks for it is about to use it, so the next page isn't turned to by itself.
    Ref<Quenlow::TalkingSound> TalkingSound();
    const Ref<Quenlow::Glossary>& Glossary() const { return _glossary; }
    void SetGlossary(Quenlow::Glossary* glossary);
    const Ref<Quenlow::TalkingSound>& GlossarySound() const { return _glossarySound; }
    /// Where the pictures of words are.
    void SetIconResources(ResourceFile* resources, const QString& folder);
    Ref<SpriteResource> GetIconResource(const QString& filename) const;

    // --- For pages to fill in ---

    /// A word begins to be spoken from its own recording.
    virtual void StartingVocabulary(TalkingText&, Quenlow::Sound&) {}
    virtual Ref<FontResource> LoadSpecialFont(const QString& name);
    /// A text was read to its end, and none is linked to it.
    virtual void StartNextSound(TalkingText&) {}
    void StopAudio() override;
    virtual void OnSegmentClick(WordSegment* segment, int clicks);
    virtual void QueueEvent(TalkingTextEvent& event);

    // --- For texts: explanations and music in a popup ---

    /// The text that speaks from now on. The one before falls silent, and `StopAudio` finds this one.
    void SetSpeaker(TalkingText& text);
    /// False when there is nothing to show.
    bool ShowGlossary(WordSegment& word);
    bool PlayGlossary();
    /// Marks the words of the explanation, too.
    bool IsGlossaryPlaying();
    void StopGlossary();
    bool ShowMusic(WordSegment& word);
    /// Shows how loud the music is around the place that plays; false at its end.
    bool UpdateMusic(const Quenlow::Sound& music);

    /// Presses the button after a while, unless something is played before.
    void StartNextPageTimer(Button& next, TimeSpan delay);
    void StopNextPageTimer();

    void PeriodicAction() override;
    void Purge() override;
    void OnDestroyed() override;

protected:
    ~TalkingView() override;

private:
    void Start(Quenlow::HighlightingMode mode, Quenlow::NarrationStyle style);
    /// Ends what can be heard, and what lies over the page.
    void Silence();
    Ref<TalkingText> MakeDefinition(WordSegment& word);
    void CloseOnPress(NativeElement& explanation);
    /// Makes the popup for content of that size, beside the word.
    void OpenPopup(const WordSegment& word, const FontDef& font, Quenlow::Size content);

    Quenlow::HighlightingMode _highlightingMode{};
    Ref<Quenlow::TalkingSound> _sound, _glossarySound;
    Ref<SoundResource> _soundResource;
    Ref<Quenlow::Glossary> _glossary;
    Ref<ResourceFile> _iconResources;
    QString _iconFolder;
    int _volume = 100;

    Ref<TalkingText> _definition;
    Ref<Popup> _popup;
    Ref<Canvas> _musicCanvas;
    QByteArray _musicInfo;

    std::optional<TimeSpan> _nextPageTimer;
    Weak<Button> _nextPageButton;
    Weak<TalkingText> _speaker;
    /// The press that had a word spoken; the same again reads on from there.
    std::optional<TimeSpan> _lastClicked;
    Weak<WordSegment> _lastSegment;
};

}
