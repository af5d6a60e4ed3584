// How a talking text reads itself aloud: what it starts, and what follows in each frame.

#include "framework/View.h"
#include "host/EventManager.h"
#include "host/ScanManager.h"
#include "host/Window.h"
#include "resources/Sound.h"
#include "resources/SpeechResource.h"
#include "talkingtext/PlaySprite.h"
#include "talkingtext/TalkingSound.h"
#include "talkingtext/TalkingText.h"
#include "talkingtext/TalkingView.h"
#include "talkingtext/WordSegment.h"

#include <QScopedValueRollback>

namespace Quenlow {

namespace {

/// Where slowed down and fast reading pause, and what they make of the pause.
struct Pace {
    /// Longer pauses end a chunk.
    double pause;
    /// How long the last words stay marked.
    double marked;
    // PlayChunk sets it once the recording runs; FollowRecording knows by it that another chunk
    // may follow.
    NowPlaying status;
};

constexpr Pace Slow{0.26, 0.03, NowPlaying::PlayingSlowedDown};
constexpr Pace Fast{0.13, 0.26, NowPlaying::PlayingFaster};

/// A slow chunk begins with the pause before it, so that it is heard twice; of a long one ten seconds are enough.
constexpr double LongestLead = 10;

/// The first word behind another one that counts; without another, the first of all.
template <class Counts>
Ref<WordSegment> Next(const std::vector<Ref<WordSegment>>& words, const WordSegment* word, Counts counts) {
    // Words are compared by identity, not by text. A word that isn't in the list leads to the end
    // and so to null, not back to the first word.
    auto next = words.begin();
    if (word) {
        next = std::find_if(next, words.end(), [word](const Ref<WordSegment>& other) { return other.Get() == word; });
        if (next != words.end())
            ++next;
    }
    next = std::find_if(next, words.end(), counts);
    return next == words.end() ? nullptr : *next;
}

}

Ref<WordSegment> TalkingText::NextRecorded(const WordSegment* word) const {
    return Next(_segments, word, [](const Ref<WordSegment>& next) { return bool(next->Vocabulary()); });
}

Ref<WordSegment> TalkingText::NextTimed(const WordSegment* word) const {
    return Next(_segments, word, [](const Ref<WordSegment>& next) { return next->Time().Valid(); });
}

NarrationStyle TalkingText::Style() const {
    // A text without a style of its own and without a talker counts as Off, and CanBeRead then
    // refuses it.
    const Ref<TalkingView> talker = Talker();
    return _style.value_or(talker ? talker->NarrationStyle : NarrationStyle::Off);
}

Ref<Sound> TalkingText::PageRecording() const {
    const Ref<TalkingSound> recording = Duration().Valid() ? Sound() : nullptr;
    return recording ? recording->BaseSound() : nullptr;
}

bool TalkingText::SpeaksWordByWord() const {
    // The order matters: without a page recording the answer is true even if no word has a
    // recording either. PlaySpeech then finds no word, and ReadWord falls silent. The style and
    // the highlighting mode only decide when both kinds of recording exist.
    if (!PageRecording())
        return true;
    if (!NextRecorded(nullptr))
        return false;
    const Ref<TalkingView> talker = Talker();
    return Style() == NarrationStyle::WordByWord ||
           (talker && talker->HighlightingMode() == HighlightingMode::Word && !_supportsTalkingWord);
}

void TalkingText::ReadWord(WordSegment* word) {
    // This is the place from which FollowWord looks for the next word. StopSpeech, which
    // PlayVocabulary calls on its way, leaves it alone.
    _current = word;
    if (!word)
        return StopSpeech();
    // A word that is being spoken alone isn't begun anew, only gone on from.
    const bool isSpoken = _status == NowPlaying::PlayingSingleWord && word->Highlight();
    if (!isSpoken && !PlayVocabulary(*word, true))
        return;
    // Status and marks come after PlayVocabulary, because the StopSpeech in it resets both.
    SetStatus(NowPlaying::Playing);
    HighlightWordByWordPlayback(*word);
}

void TalkingText::PlaySpeech() {
    StopSpeech();
    _current = nullptr;
    if (SpeaksWordByWord()) {
        // Only blank words at the beginning are passed over here; FollowWord later takes each word
        // that has a recording.
        Ref<WordSegment> word = NextRecorded(nullptr);
        while (word && word->Value()->Text().trimmed().isEmpty())
            word = NextRecorded(word);
        ReadWord(word);
    } else if (Style() == NarrationStyle::SlowedDown || Style() == NarrationStyle::Faster)
        PlayChunk(nullptr, false);
    else
        PlaySpeech(Duration(), true);
    SetRollover(false);
}

// Every way of starting a sound here goes through this first. StopSpeech stops the recording only
// when it plays for this text, so it is stopped once more below, whoever it plays for. Forgetting
// _lastVocabulary means that an interrupted word isn't reported as finished.
void TalkingText::TakeTheWord() {
    StopSpeech();
    _lastVocabulary = nullptr;
    if (const Ref<TalkingView> talker = Talker())
        talker->SetSpeaker(*this);
    if (const Ref<TalkingSound> recording = Sound())
        recording->Stop(false);
}

// When it returns false, whatever was playing has been silenced all the same.
bool TalkingText::PlaySpeech(TimeCode time, bool queueNextOnFinish) {
    TakeTheWord();
    const Ref<TalkingSound> recording = Sound();
    if (!recording || !recording->Play(this, time))
        return false;
    // These can't be set before TakeTheWord, whose StopSpeech puts _stopAtPosition back to the end
    // of the text and clears _listen.
    _startPosition = time.AudioStart;
    _stopAtPosition = time.AudioEnd;
    _queueNextOnFinish = queueNextOnFinish;
    _listen = true;
    SetStatus(NowPlaying::Playing);
    // The first frame is done at once, so that the marks don't lag behind. It may already find the
    // end and stop, or start the next text; true therefore doesn't mean that this text is still
    // playing.
    PeriodicAction();
    return true;
}

// Plays from one long pause to the next. With `startAtThis` the chunk begins at `current` itself,
// otherwise at the next word that has a place in the recording. FollowRecording calls it again at
// the end of each chunk, and takes false as the end of the text.
bool TalkingText::PlayChunk(WordSegment* current, bool startAtThis) {
    const bool slow = Style() == NarrationStyle::SlowedDown;
    const Pace& pace = slow ? Slow : Fast;
    const Ref<WordSegment> first = startAtThis ? Ref<WordSegment>(current) : NextTimed(current);
    _ignoreHighlightingAfterPosition = TimeCode::Latest;
    if (!first)
        return false;
    // Only a slow chunk that follows another one has a lead. If the last word ended at 5.0 and the
    // next begins at 5.4, the lead is 0.4 and the chunk starts at 5.0 again.
    const double lead = slow && current && !startAtThis
                            ? std::min(first->Time().AudioStart - current->Time().AudioEnd, LongestLead)
                            : 0;
    Ref<WordSegment> last = first;
    double tail = 0;
    // Goes on as long as the pauses are short. If no long one comes, the chunk reaches to the last
    // timed word and has no tail.
    while (const Ref<WordSegment> next = NextTimed(last)) {
        const double pause = next->Time().AudioStart - last->Time().AudioEnd;
        if (pause > pace.pause) {
            // For words that end at 5.0 with the next at 5.4, the pause is 0.4. Slow plays on to
            // 5.14, and the lead of the next chunk then repeats the whole pause. Fast plays on to
            // 5.13 and jumps to 5.4 from there.
            tail = slow ? pause - pace.pause : pace.pause;
            break;
        }
        last = next;
    }
    // Set before playing, since the next chunk is counted from here and PlaySpeech already runs a
    // frame.
    _current = last;
    const double end = last->Time().AudioEnd;
    if (!PlaySpeech({first->Time().AudioStart - lead, end + tail}, true))
        return false;
    // What can't be heard is over at once, and something else may be playing by now.
    if (_status == NowPlaying::Playing && _current.Get() == last.Get()) {
        // PlaySpeech has set Playing, which FollowRecording would treat as one uninterrupted
        // piece; the status of the pace makes it ask for the next chunk.
        SetStatus(pace.status);
        _ignoreHighlightingAfterPosition = end + pace.marked;
    }
    return true;
}

// When words are spoken one by one, a word without a recording gives way to the next one that has
// one. Otherwise the text is read from the word's place in the recording to the end of the text.
void TalkingText::PlayStartingAt(WordSegment* segment) {
    if (!segment)
        return;
    const NarrationStyle style = Style();
    if (SpeaksWordByWord())
        ReadWord(segment->Vocabulary() ? Ref<WordSegment>(segment) : NextRecorded(segment));
    else if (style == NarrationStyle::Faster || style == NarrationStyle::SlowedDown)
        PlayChunk(segment, true);
    else
        PlaySpeech({segment->Time().AudioStart, Duration().AudioEnd}, true);
    // Starting doesn't report itself in these branches, so the talker is told here, with whatever
    // status has come of it.
    QueueEvent();
}

// --- Single words ---

void TalkingText::PlaySingleSound(SoundResource& recording, TimeSpan silenceAfter, bool isVocabulary) {
    // The previous sound is merely replaced in _singleWord, not stopped. Callers must have ended
    // it before, by TakeTheWord or, as FollowSyllables does, by purging it.
    const Ref<Quenlow::Sound> sound = Make<Quenlow::Sound>(Owner(), &recording);
    _singleWord = sound;
    if (const Ref<TalkingView> talker = Talker()) {
        sound->SetVolume(talker->Volume());
        if (isVocabulary)
            talker->StartingVocabulary(*this, *sound);
    }
    sound->SetSilenceAfter(silenceAfter);
    sound->Play();
    // Without this PeriodicAction would return at once, and nobody would notice the end of the
    // sound.
    _listen = true;
}

bool TalkingText::PlayVocabulary(WordSegment& word, bool withSilence) {
    // The page falls silent even if the word turns out to have no recording.
    TakeTheWord();
    if (!word.Vocabulary())
        return false;
    // Nothing can be heard without a window, but true still tells the caller that the word has a
    // recording, so that it looks for no other way.
    if (!Window())
        return true;
    PlaySingleSound(*word.Vocabulary(), withSilence ? word.SilenceAfterVocabularyPlayback : TimeSpan{}, true);
    // Has to follow TakeTheWord, which clears it. ReportSingleWord takes the word from here when
    // the sound is over.
    _lastVocabulary = &word;
    return true;
}

void TalkingText::SetStatus(NowPlaying status) {
    // The status goes first, because SetRollover, even with an unchanged value, has the arrow show
    // it.
    _status = status;
    SetRollover(Rollover());
}

void TalkingText::SetStatus(NowPlaying status, WordSegment& segment) {
    SetStatus(status);
    segment.SetHighlight(true);
    QueueEvent();
}

void TalkingText::PlaySingleWord(WordSegment& segment) {
    // The first kind that the word offers wins. Each attempt that fails has already silenced the
    // page, so the next one starts from quiet.
    if (PlayGlossary(segment) || PlayMusic(segment) || PlaySyllables(segment))
        return;
    if (PlayVocabulary(segment, false))
        SetStatus(NowPlaying::PlayingSingleWord, segment);
    else if (segment.Time().Valid()) {
        // Nobody has recorded the word alone, but it can be heard in the page's recording.
        PlaySpeech(segment.Time(), false);
        QueueEvent();
    }
}

void TalkingText::Explain(WordSegment& segment) {
    _explained = &segment;
    // Holds for one frame: HoldScanning moves the scanning frame to the word once and clears this.
    _highlightScan = true;
}

// Shows the popup by the given method of the talker and speaks the word with it. False, when the
// talker has nothing to show, lets PlaySingleWord try the next kind.
bool TalkingText::PlayWithPopup(WordSegment& segment, NowPlaying status, bool (TalkingView::*show)(WordSegment&)) {
    TakeTheWord();
    const Ref<TalkingView> talker = Talker();
    if (!talker || !segment.Vocabulary() || !Window())
        return false;
    // Must come after TakeTheWord, as StopSpeech does nothing while this is set. The former value
    // returns on every way out.
    const QScopedValueRollback<bool> keepPlaying(_ignoreStop, true);
    if (!(*talker.*show)(segment))
        return false;
    PlaySingleSound(*segment.Vocabulary());
    Explain(segment);
    SetStatus(status, segment);
    return true;
}

bool TalkingText::PlayGlossary(WordSegment& segment) {
    return PlayWithPopup(segment, NowPlaying::PlayingGlossaryWord, &TalkingView::ShowGlossary);
}

bool TalkingText::PlayMusic(WordSegment& segment) {
    return PlayWithPopup(segment, NowPlaying::PlayingMusicWord, &TalkingView::ShowMusic);
}

bool TalkingText::PlaySyllables(WordSegment& segment) {
    TakeTheWord();
    if (!Talker() || !segment.Syllables() || !Window())
        return false;
    PlaySingleSound(*segment.Syllables()->Sound, FromMilliseconds(500));
    // Both point to the word but end at different times: _syllables is dropped when the whole word
    // begins, while _lastVocabulary stays until the word is reported.
    _syllables = _lastVocabulary = &segment;
    Explain(segment);
    segment.HighlightSyllable(0);
    // The variant that takes a segment would mark the whole word, which is only due when
    // FollowSyllables gets to it.
    SetStatus(NowPlaying::PlayingSyllables);
    QueueEvent();
    return true;
}

// Ends the sound, the marks and the popup, but keeps _current, _lastVocabulary and
// _queueNextOnFinish. The methods that follow a sound stop first and then read from these how to
// go on.
void TalkingText::StopSpeech() {
    if (_ignoreStop)
        return;
    const Ref<TalkingView> talker = Talker();
    _stopAtPosition = Duration().AudioEnd;
    _listen = false;
    if (talker)
        talker->StopNextPageTimer();
    // A text that is already silent queues no event and doesn't touch its marks.
    if (_status == NowPlaying::Stopped)
        return;
    // Set before anything is stopped, so that a call that comes back here meanwhile returns above.
    _status = NowPlaying::Stopped;
    _explained = nullptr;
    const Ref<Quenlow::Sound> word = std::exchange(_singleWord, nullptr);
    if (const Ref<TalkingSound> recording = Sound(); recording && recording->PlaysFor(*this))
        recording->Stop(false);
    if (word) {
        word->Stop();
        word->Purge();
    }
    if (talker)
        talker->StopGlossary();
    for (const Ref<WordSegment>& segment : _segments)
        segment->SetHighlight(false);
    SetRollover(false);
    QueueEvent();
}

void TalkingText::QueueEvent() {
    if (const Ref<TalkingView> talker = Talker())
        talker->QueueEvent(*Make<TalkingTextEvent>(*this, _status));
}

// --- Frame by frame ---

void TalkingText::PeriodicAction() {
    if (!_listen)
        return;
    // Keeps the text alive to the end of the frame, even if what it starts or stops releases the
    // last other reference.
    const Ref<TalkingText> self = this;
    _highlightedWord = nullptr;
    // Here the text neither goes on with its next word nor starts the next text; a word that was
    // begun is still reported.
    if (IsCutOff()) {
        StopSpeech();
        return ReportSingleWord();
    }
    HoldScanning();
    switch (_status) {
    case NowPlaying::PlayingGlossaryDefinition:
        if (const Ref<TalkingView> talker = Talker(); !talker || !talker->IsGlossaryPlaying())
            StopSpeech();
        break;
    case NowPlaying::PlayingGlossaryWord:
        FollowGlossaryWord();
        break;
    case NowPlaying::PlayingMusicWord:
        FollowMusic();
        break;
    case NowPlaying::PlayingSyllables:
        FollowSyllables();
        break;
    case NowPlaying::PlayingSyllablesWord:
        FollowSyllablesWord();
        break;
    // Whole texts, chunks and words spoken alone all come here. A sound in _singleWord takes
    // precedence over the recording of the page, and during a pause nothing moves on.
    default:
        const Ref<TalkingSound> recording = Sound();
        if (recording && recording->IsPaused())
            break;
        if (_singleWord)
            FollowWord();
        else if (recording)
            FollowRecording();
    }
}

bool TalkingText::IsCutOff() const {
    const Ref<TalkingSound> recording = Sound();
    // The definition is played by the talker, while _singleWord still holds the word that is over;
    // it says nothing about the voice now.
    if (_status == NowPlaying::PlayingGlossaryDefinition || (recording && recording->IsPaused()))
        return false;
    const Ref<Quenlow::Sound> voice = _singleWord || !recording ? _singleWord : recording->BaseSound();
    return voice && voice->IsCutOff();
}

void TalkingText::HoldScanning() {
    const Ref<Quenlow::Window> window = Window();
    if (!window)
        return;
    const Ref<ScanManager> scan = window->ScanManager();
    const Ref<WordSegment> word = _explained.Live();
    const Ref<IScannable> spoken = word ? Ref<IScannable>(word) : FirstLinked();
    // The flag is cleared even if scanning is on the word already, so that it can't pull the frame
    // back later.
    if (std::exchange(_highlightScan, false) && scan->CurrentScannable() != spoken)
        scan->ScanHighlightIfScanningEnabled(spoken);
    // The frame waits on what is being read, so that the next press of the switch stops it.
    if (scan->CurrentScannable() == spoken)
        scan->ResetScanningTimer(ScanningDelay::Normal);
}

void TalkingText::FollowGlossaryWord() {
    const Ref<TalkingView> talker = Talker();
    if (!talker || !_singleWord || !_singleWord->Finished())
        return;
    bool explains = false;
    {
        // The guard ends with this block. If it reached further, the StopSpeech below would do
        // nothing.
        const QScopedValueRollback<bool> keepPlaying(_ignoreStop, true);
        explains = talker->PlayGlossary();
    }
    if (explains)
        _status = NowPlaying::PlayingGlossaryDefinition;
    else
        StopSpeech();
}

void TalkingText::FollowMusic() {
    const Ref<TalkingView> talker = Talker();
    if (!talker || !_singleWord)
        return;
    // Ends with the sound, or earlier if the talker says so; the talker is asked in each frame.
    bool goesOn = !_singleWord->Finished();
    if (goesOn) {
        const QScopedValueRollback<bool> keepPlaying(_ignoreStop, true);
        goesOn = talker->UpdateMusic(*_singleWord);
    }
    if (!goesOn)
        StopSpeech();
}

void TalkingText::FollowSyllables() {
    const Ref<WordSegment> word = _syllables.Live();
    if (!_singleWord)
        return;
    if (!_singleWord->Finished()) {
        if (!word)
            return;
        // One syllable in each second; a longer recording begins with something else.
        const double count = double(word->Syllables()->Syllables.size());
        // With 4 syllables in 6 seconds, 2 seconds come before them. At 3.5 seconds the index is
        // int(1.5), the second syllable; at 1 second it would be -1 and is raised to 0. A
        // recording shorter than its count has nothing before it.
        const double before = std::max(0.0, ToSeconds(_singleWord->Duration()) - count);
        word->HighlightSyllable(std::max(0, int(ToSeconds(_singleWord->Position()) - before)));
    } else if (word && word->Vocabulary()) {
        // Only the sound is exchanged here. StopSpeech would also end the explanation and tell the
        // talker that the text has stopped.
        std::exchange(_singleWord, nullptr)->Purge();
        PlaySingleSound(*word->Vocabulary());
        _status = NowPlaying::PlayingSyllablesWord;
        word->SetHighlight(true);
        _syllables = nullptr;
    } else
        StopSpeech();
}

void TalkingText::FollowSyllablesWord() {
    if (!_singleWord || !_singleWord->Finished())
        return;
    StopSpeech();
    ReportSingleWord();
}

void TalkingText::ReportSingleWord() {
    // Emptied as it is read, so that a word is reported once at most. A word that no longer exists
    // is passed over.
    const Ref<WordSegment> word = std::exchange(_lastVocabulary, nullptr).Live();
    if (const Ref<View> view = Owner(); view && word)
        view->QueueCommand(SingleWordFinished().SubCommand(word));
}

void TalkingText::FollowWord() {
    if (!_singleWord->Finished())
        return;
    // Asked before StopSpeech, which resets the status.
    const bool alone = _status == NowPlaying::PlayingSingleWord;
    StopSpeech();
    ReportSingleWord();
    if (alone)
        return;
    // Without this check a missing _current would make NextRecorded begin again with the first
    // word.
    const Ref<WordSegment> word = _current ? NextRecorded(_current.Lock()) : nullptr;
    ReadWord(word);
    if (!word)
        StartNext();
}

void TalkingText::FollowRecording() {
    const Ref<TalkingSound> recording = Sound();
    const bool inChunks = _status == NowPlaying::PlayingSlowedDown || _status == NowPlaying::PlayingFaster;
    // The device may begin a hair's breadth early, where the word before still counts.
    const double position = std::max(_startPosition, ToSeconds(recording->Position()));
    // Three things end the piece: the device has stopped, the text is over, or the requested part
    // is. The last one matters for single words and chunks, which stop within the text.
    if (recording->IsPlaying() && position < Duration().AudioEnd && position < _stopAtPosition) {
        HighlightAt(inChunks ? std::min(_ignoreHighlightingAfterPosition, position) : position);
        return;
    }
    StopSpeech();
    // `inChunks` was noted before StopSpeech reset the status. If no timed word is left, the text
    // is finished and the next one may follow.
    if (inChunks && _current && PlayChunk(_current.Lock(), false))
        return;
    if (_queueNextOnFinish)
        StartNext();
}

void TalkingText::StartNext() {
    // Linked texts that are inactive or whose style is Off are skipped, not taken as the end. The
    // talker only takes over when none of them can be read.
    Ref<TalkingText> next = LinkToPlayback();
    while (next && !next->CanBeRead())
        next = next->LinkToPlayback();
    // It isn't clicked: nobody has chosen it, and scanning stays where the student is.
    if (next) {
        next->Start();
        next->QueueEvent();
    } else if (const Ref<TalkingView> talker = Talker())
        talker->StartNextSound(*this);
}

void TalkingText::OnTextToSpeechUpdate(WordSegment* current, bool single, bool finished) {
    _highlightedWord = nullptr;
    if (finished) {
        StopSpeech();
        // StopSpeech returns early when the status is Stopped, which it may be with speech from
        // elsewhere; the marks are therefore removed here in any case.
        MarkWords([](const WordSegment&) { return false; });
        if (!single)
            StartNext();
    } else if (Talker())
        MarkWords([current](const WordSegment& segment) { return &segment == current; });
}

// --- Marked words ---

void TalkingText::MarkWords(const std::function<bool(const WordSegment&)>& isMarked) {
    for (const Ref<WordSegment>& segment : _segments)
        segment->SetHighlight(isMarked(*segment));
}

void TalkingText::HighlightAt(double position) {
    const Ref<TalkingView> talker = Talker();
    switch (talker ? talker->HighlightingMode() : HighlightingMode::Off) {
    case HighlightingMode::Off:
        break;
    case HighlightingMode::Word:
        HighlightWords(position);
        break;
    case HighlightingMode::Phrase:
        HighlightPhrases(position);
        break;
    case HighlightingMode::Sentence:
        HighlightSentence(position);
        break;
    case HighlightingMode::Line:
        HighlightLine(position);
        break;
    }
}

void TalkingText::HighlightWords(double position) {
    _highlightedWord = nullptr;
    MarkWords([&](const WordSegment& segment) {
        const auto [start, end] = segment.Time();
        // The end doesn't belong to the word: of two words that meet at 1.5, only the second is
        // marked there. A word whose start and end agree to the hundredth, such as 2.001 and
        // 2.008, is never marked.
        const bool marked = position >= start && position < end && !SameAudioPosition(start, end);
        if (marked && !_highlightedWord)
            _highlightedWord = const_cast<WordSegment*>(&segment);
        return marked;
    });
}

void TalkingText::HighlightPhrases(double position) {
    for (size_t first = 0, end = 0; first < _segments.size(); first = end) {
        // `end` is one behind the phrase. If the second of five words ends a phrase, the runs are
        // 0 to 1 and 2 to 4; the last run needs no end mark.
        do
            ++end;
        while (end < _segments.size() && !_segments[end - 1]->EndsPhrase());
        const bool marked =
            position >= _segments[first]->Time().AudioStart && position < _segments[end - 1]->Time().AudioEnd;
        for (size_t i = first; i < end; ++i)
            _segments[i]->SetHighlight(marked);
    }
}

void TalkingText::HighlightSentence(double position) {
    HighlightRun(position, false);
}

void TalkingText::HighlightLine(double position) {
    HighlightRun(position, true);
}

// Looks for the one run that contains the position, then marks it and unmarks all other words. By
// line, a sentence of six words that breaks after the fourth gives two runs, of four words and of
// two.
void TalkingText::HighlightRun(double position, bool byLine) {
    size_t first = 0, end = 0;
    bool found = false;
    while (!found && end < _segments.size()) {
        first = end;
        do
            ++end;
        while (end < _segments.size() && !_segments[end - 1]->EndsSentence() &&
               !(byLine && _segments[end]->Line != _segments[first]->Line));
        // The position lies in the gap before this run. The words are expected in the order of the
        // recording, so no later run can contain it, and nothing is marked.
        if (position < _segments[first]->Time().AudioStart)
            break;
        found = position < _segments[end - 1]->Time().AudioEnd;
    }
    for (size_t i = 0; i < _segments.size(); ++i)
        _segments[i]->SetHighlight(found && i >= first && i < end);
    _highlightedWord = found ? _segments[first] : nullptr;
}

void TalkingText::HighlightWordByWordPlayback(WordSegment& segment) {
    const Ref<TalkingView> talker = Talker();
    const HighlightingMode mode = talker ? talker->HighlightingMode() : HighlightingMode::Off;
    if (mode == HighlightingMode::Off)
        return;
    // The sound is the word's own recording, so its position says nothing about the page. The
    // word's start there stands in for it and marks the phrase, sentence or line around the word.
    // A word without such a place is marked alone.
    if (mode != HighlightingMode::Word && segment.Time().Valid())
        HighlightAt(segment.Time().AudioStart);
    else
        segment.SetHighlight(true);
}

}
