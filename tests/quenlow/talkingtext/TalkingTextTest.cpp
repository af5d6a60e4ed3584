/*
 * Drives talking texts by finger, key, switch and direct call, and checks what they mark, play,
 * show and report. A test usually places a paragraph on the fixture's page, starts it, lets the
 * stage run for a while and compares the marked words or the status. Timing rests on the frames in
 * the markup: 19 of them last about half a second, so a wait of 200 or 700 ms is meant to end
 * inside a certain word. Where notes are needed, a page that writes down its events or a recording
 * that writes down its ranges takes the usual one's place. Tests that vary mode or style open a
 * new page for it or set the style on the text.
 */
#include "talkingtext/TalkingPage.h"

#include "controls/Button.h"
#include "controls/KeyNavigation.h"
#include "controls/KeyTarget.h"
#include "framework/LookAndFeel.h"
#include "host/ICommandHandler.h"
#include "host/ScanManager.h"
#include "resources/Embedded.h"
#include "talkingtext/GlossaryText.h"
#include "talkingtext/TalkingChoice.h"

#include <random>

namespace Quenlow {

namespace {

// Adds to the page what a test needs to scan by switch and to measure where letters stand in the
// picture.
class TalkingTextTest : public TalkingPage {
protected:
    // Changes the window's preferences and has the scan manager take them over. Texts are usually
    // placed before this call, so that scanning finds something to stop at.
    void Scan(AuditoryCueType cue, ScanType type = ScanType::SingleSwitch) {
        const Ref<Preferences> settings = window->ProgramPreferences();
        settings->SetScanType(type);
        settings->SetAutoScanDelay(1);
        settings->SetAuditoryCue(cue);
        window->ScanManager()->ReloadSettings(settings);
        stage.Run(100ms);
    }
    /// The lowest row of the screen in which the word has ink.
    int FeetOf(const WordSegment& word) {
        // Searches from the bottom row upwards, so the first dark pixel is the lowest one. Ink is
        // what has a lightness below 100; paler pixels at the rim of a letter don't count. A
        // result of 0 means that no ink was found.
        const QImage picture = stage.Picture();
        const QRect area = word.ActualBounds().Native().toAlignedRect();
        for (int y = area.bottom(); y > area.top(); --y)
            for (int x = area.left(); x <= area.right(); ++x)
                if (picture.pixelColor(x, y).lightness() < 100)
                    return y;
        return 0;
    }
};

/// Notes what its texts tell it.
class AttentivePage : public TalkingView, public ICommandHandler {
public:
    // Whatever isn't Stopped counts as a start, so a change between two ways of playing is noted
    // as a start again. The event is not handed on to TalkingView.
    void QueueEvent(TalkingTextEvent& event) override {
        told += event.Owner.Lock()->Value()->Text() + (event.NowPlaying == NowPlaying::Stopped ? " stops" : " starts");
    }
    // Stands in the notes for the end of all reading, in place of what TalkingView would do.
    void StartNextSound(TalkingText&) override { told += "turn the page"; }
    // Takes Help alone and reports other commands as not handled.
    bool HandleCommand(const CommandInfo& command) override {
        if (command == Help())
            told += "help";
        return command == Help();
    }
    static const CommandInfo& Help() {
        // Made on the first call and kept, so the command that a test gives to an arrow is the one
        // that HandleCommand compares with.
        static const CommandInfo command = CommandInfo::Create();
        return command;
    }
    /// What was told since the last call. Between two words a text may stop several times.
    std::string Told() {
        // Drops equal notes even when others stand between them, so a text that is read twice
        // between two calls is told once. The exchange leaves the list empty for the next call.
        told.removeDuplicates();
        return std::exchange(told, {}).join(", ").toStdString();
    }

private:
    QStringList told;
};

/// Notes what is played of it, in hundredths of a second.
class Tape : public TalkingSound {
public:
    // Notes the range and then really plays it, so the text proceeds as with any recording.
    // Seconds 1 and 3.5 become "100-350"; rounding keeps tiny errors in the sums out of the
    // comparison.
    bool Play(TalkingText* caller, double start, double end) override {
        played += QString("%1-%2").arg(qRound(start * 100)).arg(qRound(end * 100));
        return TalkingSound::Play(caller, start, end);
    }
    // In the order of the calls. Overlapping ranges stay separate, which is how a style's pauses
    // can be told apart.
    QStringList played;
};

TEST_F(TalkingTextTest, MarksEachWordWhileItIsSpoken) {
    const Ref<TalkingText> text = PlaceStory();
    EXPECT_EQ(text->Value()->Text(), "The cat sat down. It slept.");
    Press(*text->PlayButton());
    EXPECT_EQ(text->PlayButton()->PlayColor(), PlaySprite::PlayColorType::Down);
    // "cat" lasts from 0.5 to 1.0 seconds, so 700 ms is well inside it.
    stage.Run(700ms);
    EXPECT_EQ(text->HighlightedWord()->Value()->Text(), "cat");
    stage.Save("talking-page.png");
    // Begins with "cat", because "The" was over before Listen started.
    EXPECT_EQ(Listen(*text), (QStringList{"cat", "sat", "down.", "It", "slept."}));
    EXPECT_EQ(Marked(*text), "");
    EXPECT_NE(text->PlayButton()->PlayColor(), PlaySprite::PlayColorType::Down);

    // The second press comes after 300 ms, while the first word is still being said.
    Press(*text->PlayButton());
    stage.Run(300ms);
    Press(*text->PlayButton());
    EXPECT_FALSE(text->IsSpeechPlaying()) << "a second press stops";
}

TEST_F(TalkingTextTest, MarksPhrasesSentencesAndLines) {
    // Off still reads the text but marks nothing. Line follows the layout instead of the phrases:
    // "The cat sat" joins words from two of them, and "down." is marked alone although its phrase
    // is "sat down.".
    const struct {
        HighlightingMode mode;
        QStringList marked;
    } cases[] = {
        {HighlightingMode::Off, {}},
        {HighlightingMode::Phrase, {"The cat", "sat down.", "It slept."}},
        {HighlightingMode::Sentence, {"The cat sat down.", "It slept."}},
        {HighlightingMode::Line, {"The cat sat", "down.", "It slept."}},
    };
    for (const auto& [mode, marked] : cases) {
        // The mode is given to the page when it is made, so each case needs a new one.
        Open(mode, NarrationStyle::Natural);
        // TimedPhrase takes attributes for the phrase, not for a word. The size for "cat" is
        // therefore slipped in before the bracket that closes its tag, which makes marks span
        // letters of different heights.
        const Ref<TalkingText> text =
            Place(*Read(TimedPhrase("The/0-19 cat/19-38").replace(">cat", " font-size='44'>cat") +
                        TimedPhrase("sat/38-57 down./57-76") + TimedPhrase("It/76-95 slept./95-114")),
                  {100, 100, 310, 400});
        text->Click();
        EXPECT_EQ(Listen(*text), marked) << int(mode);
    }
}

TEST_F(TalkingTextTest, ReadsInItsStyle) {
    // Words at 1.0-1.5, 1.6-2.0 and 3.0-3.5 seconds. Nobody has recorded the names alone.
    const Ref<Paragraph> paragraph = Make<Paragraph>(
        "", std::vector{Make<Phrase>(
                "", TimeCode{1, 3.5},
                std::vector<Ref<Word>>{Make<TalkingWord>("Zoe", TimeCode{1, 1.5}, false, false, false, ""),
                                       Make<TalkingWord>("cat", TimeCode{1.6, 2}, false, false, false, ""),
                                       Make<TalkingWord>("Tom", TimeCode{3, 3.5}, false, false, false, "")})});
    // Words made by hand have no sound yet. The lookup finds one for "cat" alone, which is why
    // reading word by word is heard as just that word.
    for (const Ref<Word>& word : paragraph->GetPhrases()[0]->GetWords())
        word->Vocabulary = words->GetSound(word->Key);
    const QStringList all = {"Zoe", "cat", "Tom"};
    // Zoe and cat are 0.1 seconds apart and stay in one stretch; cat and Tom are 1.0 apart. Slowed
    // down, the first stretch runs on to 2.74 and the second begins again at 2.0, so the pause
    // lasts 0.74 + 1.0 = 1.74 seconds. Faster, it stops at 2.13 and jumps to 3.0, which leaves
    // 0.13. Natural plays 1.0 to 3.5 in one go, and word by word doesn't touch the page's
    // recording.
    const struct {
        NarrationStyle style;
        QStringList heard, played;
    } cases[] = {{NarrationStyle::Off, {}, {}},
                 {NarrationStyle::Natural, all, {"100-350"}},
                 {NarrationStyle::WordByWord, {"cat"}, {}},
                 {NarrationStyle::SlowedDown, all, {"100-274", "200-350"}},
                 {NarrationStyle::Faster, all, {"100-213", "300-350"}}};
    for (const auto& [style, heard, played] : cases) {
        // Given to the text as its sound instead of the page's own, so each style starts with an
        // empty list of ranges.
        const Ref<Tape> tape = Make<Tape>(*page, Recording(4));
        const Ref<TalkingText> text =
            Make<TalkingText>(*page, *page, tape, *FontDef::ItcStone18(), *paragraph, Rect(800, 400), Justify::Left,
                              VerticalJustify::Top, Colors::Black());
        text->SetStyle(style);
        // With the style Off this click must start nothing: neither a mark nor a range is
        // expected.
        text->Click();
        EXPECT_EQ(Listen(*text), heard) << int(style);
        EXPECT_EQ(tape->played, played) << int(style);
        text->Purge();
    }
}

TEST_F(TalkingTextTest, PausesMakeTheStyle) {
    for (const double pause : {0.15, 0.3, 0.5, 1.5}) {
        QString phrase;
        for (int i = 0; i < 4; ++i) {
            // Word i starts after i words and i pauses. With a pause of 0.3 the words begin at 0,
            // 0.8, 1.6 and 2.4 seconds.
            const double start = i * (0.5 + pause);
            phrase += QString("<word FrameStart='%1' FrameEnd='%2'>cat</word>")
                          .arg(qRound(start * TimeCode::FramesPerSecond))
                          .arg(qRound((start + 0.5) * TimeCode::FramesPerSecond));
        }
        // Compares durations, not marks: the four words are equal, so Listen would note them as
        // one. It serves here to run the stage until the text is silent.
        const auto measure = [&](NarrationStyle style) {
            Open(HighlightingMode::Word, style);
            // With a pause of 1.5 the last word ends at 3 * 2.0 + 0.5 = 6.5 seconds, beyond the
            // four that Open records.
            page->SetSound(Recording(8));
            const Ref<TalkingText> text = Place(*Read("<phrase>" + phrase + "</phrase>"));
            const TimeSpan start = Quenlow::Window::Now();
            text->Click();
            Listen(*text);
            return ToSeconds(Quenlow::Window::Now() - start);
        };
        const double natural = measure(NarrationStyle::Natural);
        // A pause of 0.15 is too short for slowing down to be expected, so that case is left out.
        // Faster has to save time even there.
        if (pause > 0.26) {
            EXPECT_GT(measure(NarrationStyle::SlowedDown), natural) << pause;
        }
        EXPECT_LT(measure(NarrationStyle::Faster), natural) << pause;
    }
}

TEST_F(TalkingTextTest, ReadsWhateverIsRecorded) {
    // No index of a segment can be negative, so -1 is free to mean the whole text.
    constexpr int arrow = -1;
    // The first has times for the phrase but none for its words, so a single word can't be cut
    // from the page. The second tells each word to disregard its time, which leaves the recordings
    // of the words.
    const QString untimed = "<phrase FrameStart='38' FrameEnd='76'>%1</phrase>",
                  ignored = "<phrase FrameStart='0'><word ignoreTimecode='true'>cat</word><word "
                            "ignoreTimecode='true'>sat</word></phrase>";
    // One click on a segment says that word, two read on from it. "Zoe" has no recording: read
    // word by word, two clicks on it pass to "sat", or to silence if nothing follows. With one
    // click it can still be heard, cut from the page's recording.
    const struct {
        const char* what;
        QString phrases;
        HighlightingMode mode;
        NarrationStyle style;
        bool hasPageRecording;
        int pressed, clicks;
        QStringList heard;
    } cases[] = {
        {"the whole phrase, when no word is recorded alone",
         untimed.arg("Zoe snored."),
         HighlightingMode::Word,
         NarrationStyle::Natural,
         true,
         arrow,
         1,
         {"Zoe snored."}},
        {"words alone, when the page isn't recorded",
         TimedPhrase("The/0-19 Zoe/19-38 sat/38-57"),
         HighlightingMode::Word,
         NarrationStyle::Natural,
         false,
         arrow,
         1,
         {"The", "sat"}},
        {"words without a time",
         ignored,
         HighlightingMode::Phrase,
         NarrationStyle::Natural,
         true,
         arrow,
         1,
         {"cat", "sat"}},
        {"on from the next word that is recorded",
         TimedPhrase("The/0-19 Zoe/19-38 sat/38-57"),
         HighlightingMode::Word,
         NarrationStyle::WordByWord,
         true,
         1,
         2,
         {"sat"}},
        {"nothing behind the last one",
         TimedPhrase("The/0-19 Zoe/19-38"),
         HighlightingMode::Word,
         NarrationStyle::WordByWord,
         true,
         1,
         2,
         {}},
        {"a single word from the page",
         TimedPhrase("The/0-19 Zoe/19-38 sat/38-57"),
         HighlightingMode::Word,
         NarrationStyle::SlowedDown,
         true,
         1,
         1,
         {"Zoe"}},
    };
    for (const auto& c : cases) {
        Open(c.mode, c.style);
        // Has to follow Open, which gives each new page a recording.
        if (!c.hasPageRecording)
            page->SetSound(nullptr);
        // The text is placed after the recording is settled, so it is made under the conditions of
        // its case.
        const Ref<TalkingText> text = Place(*Read(c.phrases));
        if (c.pressed == arrow)
            text->Click();
        else
            text->Segments()[size_t(c.pressed)]->Click(c.clicks);
        EXPECT_EQ(Listen(*text), c.heard) << c.what;
    }
}

TEST_F(TalkingTextTest, SpeaksThePressedWord) {
    const Ref<TalkingText> text = PlaceStory();
    const Ref<WordSegment> sat = text->Segments()[2];
    // Goes through the stage at the word's place on the screen, while the clicks further down go
    // straight to the segment.
    Press(*sat);
    EXPECT_EQ(text->Status(), NowPlaying::PlayingSingleWord);
    EXPECT_EQ(Listen(*text), QStringList("sat"));

    // Keeps the presses before and after apart, since a quick repeat on the same word has a
    // meaning of its own.
    stage.Run(1s);
    sat->Click(1);
    // After 150 ms the second click turns the single word into reading on. After 300 ms, as below,
    // it stops the word instead.
    stage.Run(150ms);
    sat->Click(1);
    EXPECT_EQ(Listen(*text), (QStringList{"sat", "down.", "It", "slept."})) << "the same word again reads on";

    sat->Click(1);
    stage.Run(300ms);
    sat->Click(1);
    EXPECT_FALSE(text->IsSpeechPlaying()) << "a late press stops";

    // The presses come about 60 ms apart, so the last falls some 180 ms after the first. The
    // second one starts reading on, and the third and fourth may neither stop it nor start it
    // over.
    for (int press = 0; press < 4; ++press) {
        Press(*sat);
        stage.Run(60ms);
    }
    EXPECT_EQ(Listen(*text), (QStringList{"sat", "down.", "It", "slept."})) << "a trembling hand doesn't";
    stage.Run(1s);

    // The word has just begun, so there is something for StopAudio to end.
    sat->Click(1);
    page->StopAudio();
    EXPECT_FALSE(text->IsSpeechPlaying()) << "a page in the background is silent";

    // Both ways in are tried, the word and the arrow.
    text->SetActive(false);
    Press(*sat);
    Press(*text->PlayButton());
    EXPECT_FALSE(text->IsSpeechPlaying()) << "an inactive text is mute";
}

TEST_F(TalkingTextTest, WhoeverStartsEndsWhatWasBefore) {
    const QStringList story = {"The", "cat", "sat", "down.", "It", "slept."};
    const Ref<TalkingText> text = PlaceStory(),
                           other = Place(*Read(TimedPhrase("sat/0-19 cat/19-38")), {100, 300, 300, 100});
    // Plays a single word in the other text, so that the text started next has something to end.
    other->PlaySingleWord(*other->Segments()[0]);
    stage.Run(100ms);
    text->PlaySpeech();
    EXPECT_FALSE(other->IsSpeechPlaying()) << "also when the page starts it";
    EXPECT_EQ(Listen(*text), story);

    for (const bool readsWord : {false, true}) {
        text->Click();
        stage.Run(200ms);
        // Pauses the sound behind the text's back. The text still counts as speaking and keeps its
        // mark, even after two seconds, which is longer than the word lasts.
        page->TalkingSound()->Pause();
        stage.Run(2s);
        EXPECT_EQ(Marked(*text), "The") << "the page makes a pause";
        // Ends the reading that is paused. The press after it has to be heard, so the pause must
        // not cling to the recording that all texts of the page share.
        Press(*text->PlayButton());
        EXPECT_FALSE(text->IsSpeechPlaying());
        stage.Run(1s);
        // The cast gives both branches one type; a word and an arrow are different classes that
        // meet in NativeElement.
        Press(readsWord ? static_cast<NativeElement&>(*text->Segments()[2]) : *text->PlayButton());
        EXPECT_EQ(Listen(*text), readsWord ? QStringList("sat") : story) << "a pause ends with the next press";
        EXPECT_NE(text->PlayButton()->PlayColor(), PlaySprite::PlayColorType::Down);
    }
    // Paused while nothing is being read: the next text must still be able to use the recording.
    page->TalkingSound()->Pause();
    other->PlaySingleWord(*other->Segments()[0]);
    EXPECT_EQ(Listen(*other), QStringList("sat"));
}

TEST_F(TalkingTextTest, DoesNotReadOnOverAnotherVoice) {
    // Lasts one second and is speech like the page's recording, so the two compete.
    const Ref<Sound> name = MakeSound("name", Recording(1, SoundType::Speech));
    for (const NarrationStyle style : {NarrationStyle::Natural, NarrationStyle::WordByWord, NarrationStyle::Faster}) {
        Open(HighlightingMode::Word, style);
        page->SetSound(Recording(4, SoundType::Speech));
        const Ref<TalkingText> text = PlaceStory(), next = Place(*Read(TimedPhrase("sat/0-19")), {100, 300, 300, 100});
        // With a link there are two ways to go on wrongly, to the next word and to the next text.
        // Neither may happen.
        text->SetLinkToPlayback(next);
        text->Click();
        stage.Run(300ms);
        EXPECT_EQ(Marked(*text), "The");
        name->Play();
        // The name has 100 ms left at this point. Undisturbed, the text would have come to 1.2
        // seconds, which is inside "sat".
        stage.Run(900ms);
        EXPECT_TRUE(name->IsPlaying()) << "a button says its name meanwhile";
        EXPECT_FALSE(text->IsSpeechPlaying() || next->IsSpeechPlaying());
        // Carries the time to 1.1 seconds after the name began, so it is over and the press meets
        // silence.
        stage.Run(200ms);
        Press(*text->PlayButton());
        stage.Run(100ms);
        EXPECT_TRUE(text->IsSpeechPlaying());
    }
}

TEST_F(TalkingTextTest, LinkedTextsAreReadAsOne) {
    const Ref<TalkingText> first = Place(*Read(TimedPhrase("The/0-19 cat/19-38")));
    // Leaves frames 38 to 57 free behind the first text, a pause of about half a second.
    const Ref<TalkingText> second = Place(*Read(TimedPhrase("sat/57-76")));
    first->AlignOtherTalkingText({second}, 800);
    stage.Frame(2);
    // The first text now ends 0.1 seconds before the second begins, and no longer at frame 38,
    // where its last word ends.
    EXPECT_NEAR(first->Duration().AudioEnd, TimeCode::FromFrame(57) - 0.1, 1e-6) << "the pause is heard";
    // Linked texts are one stop for a switch, and the first one holds it.
    EXPECT_TRUE(first->WantsToScan() && !second->WantsToScan());
    // The second text has moved up behind the last word of the first, and the first text's bounds
    // have grown to take it in.
    EXPECT_GT(second->Segments()[0]->ActualBounds().Left(), first->Segments()[1]->ActualBounds().Left());
    EXPECT_TRUE(first->ActualBounds().Contains(second->Segments()[0]->ActualBounds().Center()));

    first->Click();
    // Listen returns as soon as the first text is silent. The second has started by then, and the
    // arrow of the first stays down for it.
    EXPECT_EQ(Listen(*first), (QStringList{"The", "cat"}));
    EXPECT_TRUE(second->IsSpeechPlaying());
    EXPECT_EQ(first->PlayButton()->PlayColor(), PlaySprite::PlayColorType::Down);
    EXPECT_EQ(Listen(*second), QStringList("sat"));

    for (const bool bySwitch : {false, true}) {
        first->Click();
        // Waits until the second text speaks, since the point is that the first one's arrow and
        // switch stop a text other than their own.
        ASSERT_TRUE(stage.RunUntil([&] { return second->IsSpeechPlaying(); }, 3s));
        stage.Run(100ms);
        if (bySwitch)
            first->ScanSelect();
        else
            Press(*first->PlayButton());
        EXPECT_FALSE(first->IsSpeechPlaying() || second->IsSpeechPlaying()) << "the arrow stands for all of them";
    }
}

TEST_F(TalkingTextTest, WhatWasLinkedStandsForItselfAgain) {
    AddGlossary();
    // A link can end in two ways: its first text is purged, or the link is taken away.
    for (const bool purges : {true, false}) {
        page->Scanning()->Clear();
        const Ref<TalkingText> first = Place(*Read(TimedPhrase("The/0-19 cat/19-38")));
        std::vector<Ref<TalkingText>> parts;
        // Made directly and not with Place, so the parts are not entered in the scan order by the
        // test.
        for (const double y : {200, 300})
            parts.push_back(Make<TalkingText>(*page, *FontDef::ItcStone36B(), *ExplainedCat(), Rect(100, y, 400, 90)));
        first->SetLinkToPlayback(parts[0]);
        parts[0]->SetLinkToPlayback(parts[1]);
        // The parts show up by their explained words alone. The first text stands for the reading
        // of all three.
        EXPECT_EQ(page->Scanning()->List(),
                  (std::vector<Ref<IScannable>>{first, parts[0]->Segments()[0], parts[1]->Segments()[0]}));
        // Starts the middle text before the link goes, so the reading has to survive the change.
        parts[0]->PlaySpeech();
        if (purges)
            first->Purge();
        else
            first->SetLinkToPlayback(nullptr);
        stage.Frame(2);
        // The middle text becomes the head of what is left and gets arrow and scan stop. The last
        // one is still linked behind it and gets neither.
        EXPECT_TRUE(parts[0]->ShowPlayButton() && !parts[1]->ShowPlayButton());
        EXPECT_TRUE(page->Scanning()->Contains(parts[0]) && parts[0]->WantsToScan());
        EXPECT_EQ(Listen(*parts[0]), QStringList("cat"));
        // Lets the last text finish as well, so the press below starts something instead of
        // stopping it.
        Listen(*parts[1]);
        Press(*parts[0]->PlayButton());
        EXPECT_TRUE(parts[0]->IsSpeechPlaying());
        // The middle goes before the last, the reverse of the case above. When purges is true, the
        // first text is purged a second time here.
        parts[0]->Purge();
        parts[1]->Purge();
        first->Purge();
        stage.Frame(2);
    }

    const QString cat = "<word FrameEnd='38' glossary='true'>cat</word>";
    // Purges a whole page with linked texts that hold explained words. The log must be empty for
    // everything that this test did, not just for this step.
    Place(*Read("<phrase>" + cat + cat + "</phrase>"))->SetLinkToPlayback(Place(*ExplainedCat(), {100, 300, 400, 90}));
    page->Purge();
    stage.Frame(2);
    EXPECT_EQ(stage.ErrorLog().toStdString(), "");
}

TEST_F(TalkingTextTest, APageHearsWhatItsTextsDo) {
    const Ref<AttentivePage> listener =
        Make<AttentivePage>(*window, 1000, 700, HighlightingMode::Phrase, NarrationStyle::Natural);
    // The fixture's helpers place texts on whatever page points to, so this is enough to have the
    // listener told.
    page = listener;
    page->SetSound(Recording(4, SoundType::Speech));
    // The title has no frames, so its words come from their own recordings and are marked singly,
    // although the page marks phrases.
    const Ref<TalkingText> title = Place(*Read("<phrase>The cat</phrase>")),
                           text = Place(*Read(TimedPhrase("sat/19-38")), {100, 300, 800, 100});
    title->SetLinkToPlayback(text);
    title->Click();
    EXPECT_EQ(Listen(*title), (QStringList{"The", "cat"})) << "a title has no place in the recording";
    Listen(*text);
    // The title passes on to its link without a turn of the page. The last text, which has no
    // link, asks for it, and once.
    EXPECT_EQ(listener->Told(), "The cat starts, The cat stops, sat starts, sat stops, turn the page");

    for (const NarrationStyle style : {NarrationStyle::Natural, NarrationStyle::WordByWord}) {
        text->SetStyle(style);
        text->Click();
        stage.Run(200ms);
        EXPECT_TRUE(text->IsSpeechPlaying());
        // Exchanges the recording while "sat" is being said. The text stops, but since it didn't
        // reach its end, the note about the page must be missing for both styles.
        page->SetSound(Recording(4, SoundType::Speech));
        stage.Run(2s);
        EXPECT_EQ(listener->Told(), "sat starts, sat stops") << "a new recording turns no page";
    }

    const Ref<PlaySprite> arrow = title->PlayButton();
    // The arrow now gives a command instead of reading. If the title started as well, "The cat
    // starts" would be among the notes.
    arrow->AlternativeCommand = AttentivePage::Help();
    // The space key goes to what has the focus.
    arrow->Focus();
    const std::function<void()> presses[] = {[&] { Press(*arrow); },
                                             [&] {
                                                 NativeControl::ShowFocus();
                                                 stage.Press(Engine::KeySpace);
                                             },
                                             [&] { title->ScanSelect(); }};
    for (const std::function<void()>& press : presses) {
        press();
        stage.Frame(2);
        EXPECT_EQ(listener->Told(), "help") << "by finger, key and switch";
    }
    EXPECT_NE(arrow->PlayColor(), PlaySprite::PlayColorType::Down);
}

TEST_F(TalkingTextTest, ASwitchReadsTheText) {
    const Ref<TalkingText> text = PlaceStory();
    Scan(AuditoryCueType::None);
    EXPECT_TRUE(
        stage.RunUntil([&] { return window->ScanManager()->CurrentScannable().As<TalkingText>() == text; }, 5s));
    stage.Frame(2);
    stage.Save("talking-scanned.png");
    // Added while the first text is framed. The switch must still choose the first one.
    const Ref<TalkingText> other = Place(*Read(TimedPhrase("cat/0-19")), {100, 300, 300, 100});
    stage.Press(Engine::KeySpace);
    stage.Run(200ms);
    EXPECT_EQ(Marked(*text), "The");
    // Some 2.2 of the story's three seconds are over then, so the text is still speaking and
    // scanning has to stay.
    stage.Run(2s);
    EXPECT_EQ(window->ScanManager()->CurrentScannable(), text) << "scanning waits until it is read";
    stage.Press(Engine::KeySpace);
    EXPECT_FALSE(text->IsSpeechPlaying() || other->IsSpeechPlaying()) << "the next press stops it";

    // The text now serves as its own cue, so choosing it by switch must not read it again. A press
    // on the arrow still does, even while the cue sounds.
    text->UseTalkingTextAsAuditorySound = true;
    Scan(AuditoryCueType::Speech);
    text->ScanSelect();
    EXPECT_FALSE(text->IsSpeechPlaying()) << "it was its own cue";
    ASSERT_TRUE(stage.RunUntil([&] { return page->TalkingSound()->IsPlaying(); }, 5s)) << "the cue";
    Press(*text->PlayButton());
    stage.Run(200ms);
    EXPECT_TRUE(text->IsSpeechPlaying()) << "a finger may start it meanwhile";
}

TEST_F(TalkingTextTest, SaysToWhoScansByEarHowItBegins) {
    const Ref<TalkingText> text = PlaceStory();
    const Ref<TalkingSound> recording = page->TalkingSound();
    Scan(AuditoryCueType::Speech);
    // The cue for this text is a piece of the page's recording, so that sound shows when it begins
    // and ends.
    ASSERT_TRUE(stage.RunUntil([&] { return recording->IsPlaying(); }, 5s));
    const TimeSpan start = Quenlow::Window::Now();
    stage.RunUntil([&] { return !recording->IsPlaying(); }, 5s);
    // The first phrase ends at frame 76, about two seconds, though the text goes on to 114. The
    // tolerance covers the steps in which the stage runs.
    EXPECT_NEAR(ToSeconds(Quenlow::Window::Now() - start), TimeCode::FromFrame(76), 0.1) << "its first phrase";
    // The cue uses the same recording as reading does, yet the text itself must not count as
    // speaking.
    EXPECT_FALSE(text->IsSpeechPlaying());
    stage.Press(Engine::KeySpace);
    stage.Run(200ms);
    EXPECT_EQ(Marked(*text), "The") << "it is read when it is chosen";

    page->SetSound(nullptr);
    int words = 0;
    // Without the page's recording the cue is a chain of single sounds, linked by Next and ended
    // by null. The first phrase has four words, so four sounds are expected and none for "It
    // slept.".
    for (Ref<Sound> word = PlaceStory()->StartAuditorySound(); word; word = word->Next())
        ++words;
    EXPECT_EQ(words, 4) << "also without a recording of the page";
    // A sound that the page sets for the purpose replaces the one that the text would make of its
    // words.
    text->SetScanSpeakSound(Recording(1));
    EXPECT_FALSE(text->StartAuditorySound()) << "the page knows better";
}

/// Whoever goes on while a text speaks hears all of it, and then where the keys or the switch have come.
TEST_F(TalkingTextTest, NamesWaitUntilAllIsSaid) {
    // One step reaches the arrow, two reach the word behind it that can be explained or split into
    // syllables.
    struct Case {
        QString phrase;
        /// Until the keys or the switch stand on what is to be heard.
        int steps;
        // What was said after the start, each followed by a blank. A dash would mark speech that
        // was cut off, so its absence shows that all was said to the end.
        const char* heard;
    };
    // The last word, "down", is the name of the choice that comes next. Before it stand the words
    // of the text, a word with its explanation from "all", or the syllables followed by the whole
    // word.
    const Case cases[] = {{TimedPhrase("The/0-19 cat/19-38 slept./38-57"), 1, "the cat slept down "},
                          {"<phrase><word FrameEnd='38' glossary='true'>cat</word></phrase>", 2, "cat all down "},
                          {"<phrase><word FrameEnd='38'>music</word></phrase>", 2, "mu-sic music down "}};
    for (const bool byKeys : {true, false})
        for (const Case& each : cases) {
            Open(HighlightingMode::Word, NarrationStyle::WordByWord);
            page->SetSound(nullptr);
            AddGlossary();
            // Has to come before Read, since "music" finds its syllables through the vocabulary
            // made here.
            AddMusic();
            Place(*Read(each.phrase));
            // The next stop behind the text. Its name is the one that has to wait.
            const Ref<TalkingRadioButton> choice = Make<TalkingRadioButton>(
                *page, *FontDef::ItcStone36B(), *Read(TimedPhrase("down/0-19")), 300, Colors::Black());
            choice->Place(200, 600);
            page->Scanning()->Add(choice);
            window->ProgramPreferences()->SetAuditoryRollover(byKeys);
            // With two switches, space goes on and return chooses. With keys, scanning is off, tab
            // goes on and space chooses.
            Scan(AuditoryCueType::Speech, byKeys ? ScanType::Disabled : ScanType::DoubleSwitch);
            const int next = byKeys ? Engine::KeyTab : Engine::KeySpace;
            for (int step = 0; step < each.steps; ++step) {
                stage.Press(next);
                // Three seconds let the name of each stop end before the next step.
                stage.Run(3s);
            }
            // Taken after the steps, so names heard on the way are left out of the comparison.
            const size_t before = stage.Heard().size();
            stage.Press(byKeys ? Engine::KeySpace : Engine::KeyReturn);
            // Stepping on after 200 ms falls into the first word, while there is still something
            // to cut off.
            stage.Run(200ms);
            stage.Press(next);
            stage.Run(8s);
            QString heard;
            // Skips what was heard before the choice was made.
            for (const Utterance& words : stage.Heard() | std::views::drop(before))
                heard += words.words + (words.wasCut ? "- " : " ");
            EXPECT_EQ(heard.toStdString(), each.heard) << (byKeys ? "keys" : "switches");
        }
}

/// The name of a text is a part of the recording from which the page begins to read by itself.
TEST_F(TalkingTextTest, APageReadsOnAfterAName) {
    const Ref<TalkingText> text = PlaceStory();
    // Gives the switch a second stop, whose name is also a piece of the page's recording.
    Place(*Read(TimedPhrase("cat/0-19")), {100, 400, 300, 100});
    Scan(AuditoryCueType::Speech, ScanType::DoubleSwitch);
    // The first step has the story's name said, and the recording is in use for it when the page
    // starts reading 200 ms later.
    stage.Press(Engine::KeySpace);
    stage.Run(200ms);
    text->PlaySpeech();
    stage.Run(200ms);
    // Steps to the other text during the reading. Its name must not take the recording away, so
    // the whole story is expected.
    stage.Press(Engine::KeySpace);
    EXPECT_EQ(Listen(*text), (QStringList{"The", "cat", "sat", "down.", "It", "slept."}));
}

TEST_F(TalkingTextTest, ExplainsWords) {
    AddGlossary();
    const Ref<TalkingText> text =
        Place(*Read("<phrase><word FrameEnd='19'>The</word><word FrameEnd='38' glossary='true'>cat</word></phrase>"));
    // An explained word is said first and its explanation follows by itself, each with a status of
    // its own.
    Press(*text->Segments()[1]);
    EXPECT_EQ(text->Status(), NowPlaying::PlayingGlossaryWord);
    EXPECT_TRUE(stage.RunUntil([&] { return text->Status() == NowPlaying::PlayingGlossaryDefinition; }, 2s));
    stage.Run(200ms);
    EXPECT_TRUE(stage.Shows("animal."));
    stage.Save("talking-glossary.png");
    // Here to wait for the end of the explanation; what was marked doesn't matter.
    Listen(*text);
    stage.Frame(2);
    EXPECT_FALSE(text->IsSpeechPlaying() || stage.Shows("animal."));

    text->Segments()[1]->Click(1);
    ASSERT_TRUE(stage.RunUntil([&] { return text->Status() == NowPlaying::PlayingGlossaryDefinition; }, 2s));
    // Comes while the explanation is under way, which plays on a sound other than the page's. Both
    // have to fall silent.
    window->OnDisabled();
    stage.Frame(2);
    EXPECT_FALSE(page->GlossarySound()->IsPlaying() || text->IsSpeechPlaying()) << "the program is in the background";

    text->Segments()[1]->Click(1);
    // The word takes about half a second, so after 800 ms its explanation is open and can be
    // pressed.
    stage.Run(800ms);
    stage.Click("animal.");
    stage.Frame(2);
    EXPECT_FALSE(stage.Shows("animal.") || text->IsSpeechPlaying()) << "a press on the explanation closes it";

    const Ref<TalkingText> other = Place(*ExplainedCat(), {100, 400, 800, 100});
    const auto pressByKey = [&] {
        other->PlayButton()->Focus();
        NativeControl::ShowFocus();
        stage.Press(Engine::KeySpace);
    };
    // Each way to start the other text with the status that it leads to. The arrow reads, by
    // finger or key, and the word is explained.
    const std::pair<NowPlaying, std::function<void()>> presses[] = {
        {NowPlaying::Playing, [&] { Press(*other->PlayButton()); }},
        {NowPlaying::Playing, pressByKey},
        {NowPlaying::PlayingGlossaryWord, [&] { Press(*other->Segments()[0]); }}};
    for (const auto& [status, press] : presses) {
        // Each round starts with the first text's explanation open, so one press has to close it
        // and start the other text as well.
        text->Segments()[1]->Click(1);
        ASSERT_TRUE(stage.RunUntil([&] { return text->Status() == NowPlaying::PlayingGlossaryDefinition; }, 2s));
        stage.Run(300ms);
        press();
        stage.Frame(3);
        EXPECT_EQ(other->Status(), status) << "another text is heard at once";
        EXPECT_FALSE(text->IsSpeechPlaying());
        // Of the three ways, pressing the word opens an explanation of its own. After the other
        // two none may be left on the screen.
        EXPECT_EQ(stage.Shows("explanation"), status == NowPlaying::PlayingGlossaryWord);
        // Lets the other text finish, so the next round doesn't begin in the middle of it.
        Listen(*other);
    }

    // The question belongs to the glossary's recording and has to play from there, although it
    // stands on the page like any text.
    const Ref<GlossaryText> question = Make<GlossaryText>(
        *page, *FontDef::ItcStone18(), *page->Glossary()->TermQuestion, Justify::Left, Rect(100, 300, 400, 100));
    question->Click();
    EXPECT_TRUE(page->GlossarySound()->IsPlaying() && !page->TalkingSound()->IsPlaying());
    EXPECT_EQ(Listen(*question), QStringList("cat"));
}

TEST_F(TalkingTextTest, ClosedPagesAreSilent) {
    // A panel of the page, and a page that stands in another view.
    for (const auto& [isPanel, explains] : {std::pair(true, true), {true, false}, {false, true}, {false, false}}) {
        const Ref<View> closed = Make<View>(*window, Rect(100, 100, 600, 400));
        // The rounds with a panel come first, because they need the fixture's page to be alive
        // after the panel has closed. In the other rounds the page stands inside the closed view,
        // so each makes a new one.
        if (!isPanel)
            page = Make<TalkingView>(*closed, 500, 300, HighlightingMode::Word, NarrationStyle::Natural);
        page->SetSound(Recording(4, SoundType::Speech));
        AddGlossary();
        View& owner = isPanel ? *closed : *page;
        const Ref<TalkingText> text = Make<TalkingText>(owner, *page, *FontDef::ItcStone36B(), *ExplainedCat(),
                                                        Rect(100, 100, 300, 100), Justify::Left, VerticalJustify::Top);
        // Kept apart from the page, so both sounds can still be asked after the view has closed.
        const Ref<TalkingSound> recording = page->TalkingSound(), explanations = page->GlossarySound();
        if (explains)
            text->Segments()[0]->Click(1);
        else
            text->Click();
        // Something has to be playing before the view closes, or silence afterwards would prove
        // nothing.
        ASSERT_TRUE(stage.RunUntil([&] { return (explains ? explanations : recording)->IsPlaying(); }, 3s));
        stage.Frame(2);
        EXPECT_EQ(stage.Shows("animal."), explains);
        closed->Purge();
        stage.Frame(3);
        EXPECT_FALSE(explanations->IsPlaying() || recording->IsPlaying() || stage.Shows("animal.")) << isPanel;
    }

    Open(HighlightingMode::Word, NarrationStyle::Natural);
    const Ref<TalkingSound> recording = page->TalkingSound();
    // Plays for the text without the text reading, so the text has no part in stopping it.
    recording->Play(PlaceStory(), 0, 3);
    // The text was placed last and is therefore the last sprite. With it gone, the recording plays
    // for nobody, and StopAudio still has to end it.
    page->GetSprites().back()->Purge();
    stage.Frame(2);
    page->StopAudio();
    EXPECT_FALSE(recording->IsPlaying()) << "also when the text that it played for has gone";
}

TEST_F(TalkingTextTest, ExplainsInsideTheScreen) {
    AddGlossary();
    book->AddWords("song");
    book->documents["Words/anna/song.mp3.sync"] = QByteArray(60, '\x05');
    // The corners reach to 1250 across, beyond the page's width of 1000, so the texts stand on a
    // view of the window instead.
    const Ref<View> screen = Make<View>(*window);
    for (const Point corner : {Point(60, 0), Point(1250, 0), Point(60, 710), Point(1250, 710)})
        for (const char* word : {"<word glossary='true'>cat</word>", "<word music='true'>song</word>"}) {
            // Small enough, at 118 by 60, to sit right in the corner, so the popup has to find
            // room on the sides that are left.
            const Ref<TalkingText> text = Make<TalkingText>(
                *screen, *page, *FontDef::ItcStone36B(), *Read("<phrase>" + QString(word) + "</phrase>"),
                Rect(corner, Size(118, 60)), Justify::LeftNoIndent, VerticalJustify::Top);
            stage.Frame(2);
            text->PlaySingleWord(*text->Segments()[0]);
            stage.Frame(2);
            const Ref<Engine::Node> explanation = stage.Find("explanation");
            // The lines below use the node, so a missing popup ends the test here.
            ASSERT_TRUE(explanation) << word;
            const QPointF middle = stage.CenterOf(*explanation);
            const double width = explanation->Size().width(), height = explanation->Size().height();
            // The stage gives the middle, so half the size is taken off on each axis to get the
            // corner.
            const Rect popup(middle.x() - width / 2, middle.y() - height / 2, width, height);
            const Rect pressed = text->Segments()[0]->ActualBounds();
            EXPECT_TRUE(window->VisibleBounds().Contains(popup)) << word << popup.ToString().toStdString();
            // The pressed word has to stay readable beside its explanation.
            EXPECT_FALSE(popup.IntersectsWith(pressed)) << word << popup.ToString().toStdString();
            text->Purge();
            stage.Frame(2);
        }
}

TEST_F(TalkingTextTest, WordsKeepTheirColors) {
    const Ref<TalkingText> text =
        Place(*Read("<phrase><word color='red' FrameEnd='9'>cat</word><word>sat</word></phrase>"));
    const auto& words = text->Segments();
    // Reading is started first, so that turning the text off has something to stop.
    text->PlaySpeech();
    text->SetActive(false);
    EXPECT_FALSE(text->IsSpeechPlaying());
    // Noted while inactive, to show that the press leaves the arrow's look as it is.
    const Color pale = text->PlayButton()->BackColor();
    Press(*text->PlayButton());
    EXPECT_EQ(text->PlayButton()->BackColor(), pale) << "a press changes nothing";
    EXPECT_LT(words[0]->Opacity(), 1);
    text->SetActive(true);
    // The word returns to the red from its markup, not to the color of the text.
    EXPECT_TRUE(words[0]->Color() == Colors::Red() && words[0]->Opacity() == 1);

    text->SetColor(Colors::Blue());
    // Marking changes a word's look for a while. Going on and off again shows that it returns to
    // the new blue and not to the red it was made with.
    for (const bool marked : {true, false})
        words[0]->SetHighlight(marked);
    EXPECT_EQ(words[0]->Color(), Colors::Blue());
    EXPECT_EQ(Make<TalkingText>(*page, *FontDef::ItcStone18(), *Read("<phrase>cat</phrase>"), 200, Colors::White())
                  ->TextHighlightColor(),
              Colors::Black())
        << "white can't be read on yellow";
}

TEST_F(TalkingTextTest, SpeaksInSyllablesAndShowsMusic) {
    AddMusic();
    const Ref<TalkingText> text =
        Place(*Read("<phrase><word FrameEnd='19' music='true'>song</word><word FrameEnd='38'>Music.</word></phrase>"));
    // The text says "Music." while the book knows "mu-sic". The syllables shown keep the capital
    // and the full stop.
    Press(*text->Segments()[1]);
    EXPECT_EQ(text->Status(), NowPlaying::PlayingSyllables);
    // The recording of the syllables lasts two seconds, so they are still on the screen at 1.2.
    stage.Run(1200ms);
    EXPECT_TRUE(stage.Shows("Mu") && stage.Shows("sic."));
    stage.Save("talking-syllables.png");
    // The whole word follows the syllables with a status of its own, and the split spelling has to
    // be gone by then.
    EXPECT_TRUE(stage.RunUntil([&] { return text->Status() == NowPlaying::PlayingSyllablesWord; }, 4s));
    stage.Frame(2);
    EXPECT_FALSE(stage.Shows("Mu"));
    Listen(*text);

    text->Segments()[0]->Click(1);
    EXPECT_EQ(text->Status(), NowPlaying::PlayingMusicWord);
    stage.Run(300ms);
    stage.Save("talking-music.png");
    Listen(*text);
    EXPECT_FALSE(text->IsSpeechPlaying());
}

TEST_F(TalkingTextTest, SetsWordsAndPicturesIntoLines) {
    const Ref<SpriteResource> picture = Embedded::CheckOn();
    page->SetIconResources(picture->File(), picture->Folder());
    // Filled in twice over: %1 is the frame at which the word ends, %2 where its picture goes.
    const QString icon = "<word FrameEnd='%1' icon='" + picture->Filename() + "' icon_placement='%2'>cat,</word>";
    const Ref<TalkingText> text = Place(
        *Read("<phrase>" + icon.arg(10).arg("center") + "<word FrameEnd='20' icon='none.png'>sat</word></phrase>" +
              "<phrase newLine='true' spacing='2' FrameStart='20'>" + icon.arg(30).arg("top") +
              icon.arg(40).arg("top") + "</phrase>" +
              TimedPhrase("the/40-50 cat/50-60 sat/60-70 down/70-80 the/80-90 cat/90-100 slept/100-110",
                          "newLine='true'")),
        {150, 100, 420, 500});
    EXPECT_TRUE(stage.ErrorLog().contains("Missing icon: none.png"));
    const auto& segments = text->Segments();
    // A picture in the center replaces "cat" and leaves the comma as a segment: 2 for the first
    // word, 1 for "sat", 2 for the pair with pictures on top and 7 for the last phrase make 12.
    ASSERT_EQ(segments.size(), 12u) << "the comma stands behind the picture";
    EXPECT_EQ(segments[1]->Value()->Text(), ",");
    EXPECT_GE(segments[1]->X(), segments[0]->X() + segments[0]->Width() + 10);
    // The picture hangs on segment 3, the first of the pair.
    EXPECT_FALSE(segments[4]->Icon()) << "two words share one picture";
    // Segment 5 begins the last phrase, whose seven words don't fit into one line.
    EXPECT_GT(segments.back()->Y(), segments[5]->Y()) << "a long phrase goes on in the next line";
    // The right edge is 150 + 420 = 570, with one more for rounding.
    for (const Ref<WordSegment>& segment : segments)
        EXPECT_LE(segment->TextX() + segment->Width(), 571);
    // Marks all phrases, so there is a mark behind the shared picture that has to vanish with it.
    text->HighlightPhrases(0.6);
    stage.Frame();
    stage.Save("talking-icons.png");
    text->SetVisible(false);
    stage.Frame();
    const QPointF shared = segments[3]->Icon()->ActualBounds().TopLeft().Native();
    EXPECT_EQ(stage.Picture().pixelColor(shared.toPoint()), QColor(Qt::white)) << "the mark goes with the picture";

    // Asks about room without placing a text: two words fit into 200 by 60, four don't fit into 60
    // by 60.
    EXPECT_TRUE(TalkingText::VerifyFit(*Read("<phrase>the cat</phrase>"), *FontDef::ItcStone18(), Rect(200, 60)));
    EXPECT_FALSE(
        TalkingText::VerifyFit(*Read("<phrase>the cat sat down</phrase>"), *FontDef::ItcStone18(), Rect(60, 60)));
}

TEST_F(TalkingTextTest, LettersOfAllSizesStandOnOneLine) {
    page->SetIconResources(Make<ResourceFile>("Resources/VlGraphics"), "Items");
    const QString word = "<word icon='Cookie.png' icon_placement='top' %1>xxx</word>";
    for (const char* look : {"font-size='14'", "font-size='44'", "font-size='60'", "font-size='60' bold='true'"}) {
        // The first word keeps the size of the text, the second gets another, smaller or larger.
        const Ref<TalkingText> text = Place(*Read("<phrase>" + word.arg("") + word.arg(look) + "</phrase>"));
        const WordSegment &first = *text->Segments()[0], &other = *text->Segments()[1];
        // Compares the lowest rows of ink. "xxx" has nothing below the baseline, so these rows
        // show where the letters stand.
        EXPECT_NEAR(FeetOf(other), FeetOf(first), 1) << look;
        ASSERT_TRUE(first.Icon() && other.Icon()) << "a picture above both would be covered";
        // Each word keeps its own picture here, and the first one's must stay clear of a taller
        // neighbor. Shrinking by one lets edges touch.
        EXPECT_FALSE(first.Icon()->ActualBounds().IntersectsWith(other.ActualBounds().InflateRect(-1)));
        stage.Save(QString("talking-feet-%1.png").arg(other.Font()->Size()));
        text->Purge();
        stage.Frame(2);
    }
}

TEST_F(TalkingTextTest, NothingCoversAnythingElse) {
    // From narrow to wide, so the same words break into lines in different ways.
    for (const double width : {300, 500, 850}) {
        Open(HighlightingMode::Word, NarrationStyle::Natural);
        std::vector<std::pair<QString, Rect>> shown;
        const auto note = [&](const QString& name, const NativeElement& element) {
            // One less on each side, so neighbors that merely touch don't count as covering each
            // other.
            shown.emplace_back(name, element.ActualBounds().InflateRect(-1));
        };
        for (const Ref<TalkingText>& text : PlaceEverything(width))
            for (const Ref<WordSegment>& word : text->Segments()) {
                note(word->Value()->Text(), *word);
                if (word->Icon())
                    note(word->IconResource()->Filename(), *word->Icon());
            }
        const Rect screen = page->ActualBounds();
        for (size_t i = 0; i < shown.size(); ++i) {
            const auto& [name, place] = shown[i];
            // The texts start at 60 and may be as wide as the round says.
            EXPECT_LE(place.Right(), screen.X + 60 + width) << name.toStdString() << width;
            EXPECT_TRUE(screen.Contains(place)) << name.toStdString() << width;
            // Compares with earlier entries alone, so each pair is tried once and nothing is
            // compared with itself.
            for (size_t other = 0; other < i; ++other)
                EXPECT_FALSE(place.IntersectsWith(shown[other].second))
                    << name.toStdString() << " covers " << shown[other].first.toStdString() << ' ' << width;
        }
        stage.Save(QString("talking-everything-%1.png").arg(width));
    }
}

TEST_F(TalkingTextTest, KeysAndSwitchesReachWhatIsExplained) {
    // The index of the text and what a choice at that stop starts. Text 2 is read as part of text
    // 1, so its explained word is a stop but its arrow isn't. The last entry shows that the round
    // begins again at the top.
    const std::vector<std::pair<size_t, NowPlaying>> stops = {{0, NowPlaying::Playing},
                                                              {1, NowPlaying::Playing},
                                                              {1, NowPlaying::PlayingGlossaryWord},
                                                              {2, NowPlaying::PlayingGlossaryWord},
                                                              {3, NowPlaying::Playing},
                                                              {3, NowPlaying::PlayingMusicWord},
                                                              {3, NowPlaying::PlayingSyllables},
                                                              {0, NowPlaying::Playing}};
    for (const bool bySwitch : {false, true}) {
        Open(HighlightingMode::Word, NarrationStyle::Natural);
        const std::vector<Ref<TalkingText>> texts = PlaceEverything(850);
        if (bySwitch)
            Scan(AuditoryCueType::None);
        Ref<IScannable> before, framed;
        // Notes the current stop in framed as it asks. Neither null nor the stop of the last round
        // counts, so scanning has to have moved on.
        const auto isAtNext = [&] { return (framed = window->ScanManager()->CurrentScannable()) && framed != before; };
        for (const auto& [text, status] : stops) {
            if (!bySwitch)
                stage.Press(Engine::KeyTab);
            else if (stage.RunUntil(isAtNext))
                before = framed;
            stage.Frame(12);
            if (status == NowPlaying::PlayingGlossaryWord)
                stage.Save(QString("talking-explained-%1-%2.png").arg(bySwitch).arg(text));
            stage.Press(Engine::KeySpace);
            stage.Run(300ms);
            EXPECT_EQ(texts[text]->Status(), status) << text << bySwitch;
            // Ends the speech, so the next stop can be reached without waiting for it.
            stage.Press(Engine::KeySpace);
            stage.Frame(2);
            EXPECT_FALSE(texts[text]->IsSpeechPlaying() || stage.Shows("explanation")) << "the next press ends it";
        }
    }
}

TEST_F(TalkingTextTest, KeysAndSwitchesReadInTheSameOrder) {
    AddGlossary();
    const QString cat = "<word FrameEnd='38' glossary='true'>cat</word>";
    for (const double width : {380, 640, 860}) {
        // The page serves for all widths, so its scan order has to start empty for each.
        page->Scanning()->Clear();
        std::vector<Ref<TalkingText>> texts;
        const auto place = [&](const QString& words, Justify justify) {
            const double y = texts.empty() ? 10 : texts.back()->Bounds().Bottom() + 30;
            texts.push_back(Make<TalkingText>(*page, *FontDef::ItcStone36B(), *Read("<phrase>" + words + "</phrase>"),
                                              Rect(60, y, width, 600), justify));
            page->Scanning()->Add(texts.back());
        };
        place("<word FrameEnd='38'>The</word>" + cat, Justify::Center);
        // Five explained words among plain ones. Depending on the width they fall at the start,
        // middle or end of a line, where an order by position could differ from the order of
        // reading.
        for (int text = 0; text < 2; ++text)
            place("<word FrameEnd='38'>Down</word>" + cat + "<word FrameEnd='38'>slept</word>" + cat + cat +
                      "<word FrameEnd='38'>the sat down</word>" + cat + "<word FrameEnd='38'>it</word>" + cat,
                  Justify::Left);
        stage.Frame(2);
        std::vector<Ref<IScannable>> byKeys;
        for (const Ref<NativeControl>& control : KeyNavigation::Controls(*page)) {
            const Ref<KeyTarget> word = control.As<KeyTarget>();
            // Finds the text that an arrow belongs to, since keys stop at the arrow while a switch
            // stops at the text.
            const auto text = std::ranges::find(texts, control.As<PlaySprite>(), &TalkingText::PlayButton);
            // A control that is neither word nor arrow becomes null, which would make the
            // comparison below fail.
            byKeys.push_back(word ? word->Item() : text != texts.end() ? Ref<IScannable>(*text) : nullptr);
        }
        // The first text has an arrow and one explained word, the other two an arrow and five
        // each: 2 + 6 + 6 = 14.
        EXPECT_EQ(byKeys.size(), 14u);
        EXPECT_EQ(byKeys, page->Scanning()->List()) << width;

        for (const Ref<TalkingText>& text : texts)
            text->SetVisible(false);
        EXPECT_FALSE(page->Scanning()->WantsToScan()) << "nobody stops at what can't be seen";
        for (const Ref<TalkingText>& text : texts)
            text->Purge();
        stage.Frame(2);
    }
}

TEST_F(TalkingTextTest, NoPressesLeaveAnythingBehind) {
    // The fixed seed makes the generator give the same numbers on each run.
    std::mt19937 random(1);
    // Gives 0 to count - 1, so count must not be 0.
    const auto any = [&random](size_t count) { return size_t(random() % count); };
    for (const bool withSwitch : {false, true})
        for (const NarrationStyle style : {NarrationStyle::Natural, NarrationStyle::WordByWord,
                                           NarrationStyle::SlowedDown, NarrationStyle::Faster}) {
            // Values 1 to 4; the mode with the value 0 is not drawn.
            Open(HighlightingMode(1 + any(4)), style);
            const std::vector<Ref<TalkingText>> texts = PlaceEverything(850);
            if (withSwitch)
                Scan(AuditoryCueType(any(3)));
            for (int press = 0; press < 50; ++press) {
                const Ref<TalkingText> text = texts[any(texts.size())];
                const int keys[] = {Engine::KeyTab, Engine::KeySpace, Engine::KeyEscape};
                // Half of the presses are keys. Of the rest, three in four hit a word and one in
                // four falls anywhere in an area of 1000 by 700.
                if (any(2))
                    stage.Press(keys[any(3)]);
                else if (any(4))
                    Press(*text->Segments()[any(text->Segments().size())]);
                else
                    stage.Click(184 + double(any(1000)), 34 + double(any(700)));
                // Half of the waits are shorter than 100 ms, so presses follow each other as quick
                // repeats. The others last up to 900 ms, long enough for words to end and
                // explanations to open.
                stage.Run(FromMilliseconds(double(any(any(2) ? 100 : 900))));
            }
            const auto isSilent = [](const Ref<TalkingText>& text) { return !text->IsSpeechPlaying(); };
            // No more presses come, so each text has to end by itself before its traces are looked
            // for.
            EXPECT_TRUE(stage.RunUntil([&] { return std::all_of(texts.begin(), texts.end(), isSilent); }));
            stage.Frame(2);
            for (const Ref<TalkingText>& text : texts) {
                EXPECT_EQ(Marked(*text), "") << int(style);
                EXPECT_NE(text->PlayButton()->PlayColor(), PlaySprite::PlayColorType::Down) << int(style);
            }
            EXPECT_FALSE(stage.Shows("explanation")) << int(style);
            EXPECT_EQ(stage.ErrorLog(), "") << int(style);
        }
}

TEST_F(TalkingTextTest, AlignsLines) {
    const QString item = "<phrase bullet='true'>The cat sat down, the cat slept.</phrase>";
    for (const Justify justify : {Justify::Left, Justify::LeftNoIndent}) {
        // The list is copied, so it can be used after the reference to the text is gone.
        const auto words = Make<TalkingText>(*page, *FontDef::ItcStone36B(), *Read(item + item),
                                             Rect(200, 100, 300, 500), justify, VerticalJustify::Top)
                               ->Segments();
        // Segment 0 is the bullet and segment 1 the first word. Lines that wrap begin no further
        // left than that word; bullets alone may.
        for (const Ref<WordSegment>& word : words)
            EXPECT_TRUE(word->X() >= words[1]->X() || word->Value()->Text() == "•");
        // An item is a bullet and seven words, so the second bullet is segment 8.
        EXPECT_EQ(words[0]->X(), words[8]->X());
    }
    // What follows a list begins at the edge again, unless it belongs to the last item.
    for (const char* indent : {"false", "true"}) {
        const auto words = Place(*Read("<phrase>It slept:</phrase>" + item + "<phrase newLine='true' indent='" +
                                       QString(indent) + "'>The</phrase>"))
                               ->Segments();
        // Segments 0 and 1 are "It slept:" and 2 is the bullet, so 3 is the item's first word. An
        // indented phrase lines up with it, any other starts at 0.
        EXPECT_EQ(words.back()->X(), QString(indent) == "true" ? words[3]->X() : 0);
    }
    // Phrases that a page makes itself stand below each other, too.
    const Ref<Phrase> first = Make<Phrase>("", std::nullopt, "The cat"), next = Make<Phrase>(*first);
    next->NewLine = true;
    const auto made = Place(*Make<Paragraph>("", std::vector{first, next}))->Segments();
    // Segment 2 is the first word of the second phrase and has to start below the bottom of the
    // first line.
    EXPECT_GE(made[2]->Y(), made[0]->Y() + made[0]->Height());

    // A word of another size stays in its line, and the arrow beside the first word.
    for (const char* size : {"20", "60"}) {
        const Ref<TalkingText> text = Make<TalkingText>(*page, *FontDef::ItcStone36B(),
                                                        *Read("<phrase><word>The</word><word font-size='" +
                                                              QString(size) + "'>cat</word><word>sat</word></phrase>"),
                                                        Rect(100, 100, 500, 300), Justify::Center);
        const auto& words = text->Segments();
        // Each word begins where the one before it ends, whatever their sizes.
        EXPECT_NEAR(words[1]->X(), words[0]->X() + words[0]->Width(), 1);
        EXPECT_NEAR(words[2]->X(), words[1]->X() + words[1]->Width(), 1);
        EXPECT_NEAR(text->PlayButton()->Bounds().Center().Y, words[0]->Bounds().Center().Y, 1);
    }
    // Both ends of each line are equally far from the edges.
    const auto words = Make<TalkingText>(*page, *FontDef::ItcStone36B(),
                                         *Read("<phrase FrameStart='1' FrameEnd='90'>The cat sat down, slept</phrase>"),
                                         Rect(0, 0, 300, 500), Justify::Center)
                           ->Segments();
    // Segments of equal Y form a line, from first up to but not including end, and the next line
    // begins at end.
    for (size_t first = 0, end = 0; first < words.size(); first = end) {
        while (end < words.size() && words[end]->Y() == words[first]->Y())
            ++end;
        // The bounds start at 0 and are 300 wide, so the left margin is the first word's TextX and
        // the right one is what remains behind the last word.
        EXPECT_NEAR(words[first]->TextX(), 300 - words[end - 1]->TextX() - words[end - 1]->Width(), 3);
    }
}

// Counts its clicks instead of doing what a button does, so a test can see how often the page
// pressed it.
class NextPage : public Button {
public:
    void Click(bool) override { ++pressed; }
    int pressed = 0;
};

TEST_F(TalkingTextTest, TheNextPageWaitsForSpeech) {
    const Ref<TalkingText> text = PlaceStory();
    const Ref<NextPage> next = Make<NextPage>(*page, Size(50, 50), nullptr);
    page->StartNextPageTimer(*next, 1s);
    // Speech begins while the timer runs. The word is over after half a second, yet the button
    // isn't pressed within two: speech calls the timer off, and it has to be started again.
    text->Segments()[0]->Click(1);
    stage.Run(2s);
    EXPECT_EQ(next->pressed, 0);
    page->StartNextPageTimer(*next, 1s);
    // Checked just before the second is up, and then long after, when exactly one press shows that
    // the timer doesn't repeat.
    stage.Run(900ms);
    EXPECT_EQ(next->pressed, 0);
    stage.Run(2s);
    EXPECT_EQ(next->pressed, 1);

    // A volume of 101 is refused, while 40 has to arrive at the page's recording.
    EXPECT_THROW(page->SetVolume(101), std::invalid_argument);
    page->SetVolume(40);
    EXPECT_EQ(page->TalkingSound()->Volume(), 40);
}

// Handler for both kinds of choice. A checkbox leaves "cat+" or "cat-", a radio button just its
// text, so one list shows the order of all answers.
class Answers : public Object, public ITalkingCheckboxHandler, public ITalkingRadioButtonHandler {
public:
    void Init() {}
    void OnSelectTalkingCheckbox(TalkingCheckbox& box, bool on) override {
        told += box.Value()->Text() + (on ? "+" : "-");
    }
    void OnSelectTalkingRadioButton(TalkingRadioButton& button) override { told += button.Value()->Text(); }
    QStringList told;
};

TEST_F(TalkingTextTest, TextsCanBeChosen) {
    const Ref<Answers> answers = Make<Answers>();
    const Ref<FontDef> font = FontDef::ItcStone36B();
    const Ref<TalkingCheckbox> box =
        Make<TalkingCheckbox>(*page, *font, *Read(TimedPhrase("cat/0-19")), 300, Colors::Black());
    const Ref<TalkingRadioButton> radio =
        Make<TalkingRadioButton>(*page, *font, *Read(TimedPhrase("sat/19-38")), 300, Colors::Black());
    box->Place(200, 100);
    radio->Place(200, 200);
    box->Handler = answers;
    radio->Handler = answers;
    stage.Frame(2);
    Press(*box->PlayButton());
    stage.Run(200ms);
    // One press on the arrow both chooses and reads.
    EXPECT_TRUE(box->Selected() && Marked(*box) == "cat");
    stage.Save("talking-choices.png");
    Press(*radio->PlayButton());
    // Lets "sat" end, so the second press is a new one and doesn't stop speech.
    stage.Run(2s);
    Press(*radio->PlayButton());
    EXPECT_TRUE(radio->Selected()) << "a radio button stays chosen";
    Press(*box->PlayButton());
    // "sat" appears once: pressing a chosen radio button again isn't reported.
    EXPECT_EQ(answers->told, (QStringList{"cat+", "sat", "cat-"}));

    // An inactive radio button loses its choice, too.
    radio->SetActive(false);
    EXPECT_FALSE(radio->Selected() || radio->IsSpeechPlaying());

    // The radio button is inactive, so tab reaches the checkbox. It was switched off last, so
    // space turns it on.
    stage.Press(Engine::KeyTab);
    stage.Press(Engine::KeySpace);
    stage.Frame(20);
    stage.Save("talking-keys.png");
    EXPECT_EQ(answers->told, (QStringList{"cat+", "sat", "cat-", "cat+"})) << "keys choose, too";

    // Set before the box is made, which then has no visible arrow but must still be able to be
    // chosen.
    page->NarrationStyle = NarrationStyle::Off;
    const Ref<TalkingCheckbox> silent =
        Make<TalkingCheckbox>(*page, *font, *Read(TimedPhrase("cat/0-19")), 300, Colors::Black());
    silent->Place(200, 300);
    stage.Frame(2);
    EXPECT_FALSE(silent->ShowPlayButton());
    const Rect where = silent->Segments()[0]->ActualBounds();
    // Aims left of the word, where the middle of the arrow would be: 5 for the gap and half the
    // arrow's width.
    stage.Click(where.Left() - 5 - silent->PlayButton()->Width() / 2, where.Center().Y);
    stage.Frame(2);
    stage.Save("talking-silent-choice.png");
    EXPECT_TRUE(silent->Selected() && !silent->IsSpeechPlaying());
    stage.Run(1s);
    Press(*silent->Segments()[0]);
    // The press on the word undoes the choice made beside it, which leaves the box off for the
    // switch to turn on.
    EXPECT_FALSE(silent->Selected()) << "its word serves as well";
    page->Scanning()->Add(silent);
    Scan(AuditoryCueType::None);
    // Waits until the box is framed, since the switch acts on the current stop.
    ASSERT_TRUE(stage.RunUntil([&] { return window->ScanManager()->CurrentScannable() == silent; }, 3s));
    stage.Run(200ms);
    stage.Save("talking-silent-scanned.png");
    stage.Press(Engine::KeySpace);
    EXPECT_TRUE(silent->Selected()) << "and a switch";
}

}

}
