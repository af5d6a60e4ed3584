#include "talkingtext/TalkingPage.h"

#include "controls/Button.h"
#include "framework/LookAndFeel.h"
#include "host/ScanManager.h"
#include "resources/Embedded.h"
#include "talkingtext/GlossaryText.h"
#include "talkingtext/PlaySprite.h"
#include "talkingtext/TalkingChoice.h"

namespace Quenlow {

namespace {

class TalkingTextTest : public TalkingPage {
protected:
    void Scan(AuditoryCueType cue) {
        const Ref<Preferences> settings = window->ProgramPreferences();
        settings->SetScanType(ScanType::SingleSwitch);
        settings->SetAutoScanDelay(1);
        settings->SetAuditoryCue(cue);
        window->ScanManager()->ReloadSettings(settings);
        stage.Run(100ms);
    }
};

/// Notes what is played of it, in hundredths of a second.
class Tape : public TalkingSound {
public:
    bool Play(TalkingText* caller, double start, double end) override {
        played += QString("%1-%2").arg(qRound(start * 100)).arg(qRound(end * 100));
        return TalkingSound::Play(caller, start, end);
    }
    QStringList played;
};

TEST_F(TalkingTextTest, MarksEachWordWhileItIsSpoken) {
    const Ref<TalkingText> text = PlaceStory();
    EXPECT_EQ(text->Value()->Text(), "The cat sat down. It slept.");
    Press(*text->PlayButton());
    EXPECT_EQ(text->PlayButton()->PlayColor(), PlaySprite::PlayColorType::Down);
    stage.Run(700ms);
    EXPECT_EQ(text->HighlightedWord()->Value()->Text(), "cat");
    stage.Save("talking-page.png");
    EXPECT_EQ(Listen(*text), (QStringList{"cat", "sat", "down.", "It", "slept."}));
    EXPECT_EQ(Marked(*text), "");
    EXPECT_NE(text->PlayButton()->PlayColor(), PlaySprite::PlayColorType::Down);

    Press(*text->PlayButton());
    stage.Run(300ms);
    Press(*text->PlayButton());
    EXPECT_FALSE(text->IsSpeechPlaying()) << "a second press stops";
}

TEST_F(TalkingTextTest, MarksPhrasesSentencesAndLines) {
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
        Open(mode, NarrationStyle::Natural);
        const Ref<TalkingText> text =
            Place(*Read(TimedPhrase("The/0-19 cat/19-38") + TimedPhrase("sat/38-57 down./57-76", "FrameStart='38'") +
                        TimedPhrase("It/76-95 slept./95-114", "FrameStart='76'")),
                  {100, 100, 290, 400});
        text->Click();
        EXPECT_EQ(Listen(*text), marked) << int(mode);
    }
}

TEST_F(TalkingTextTest, ReadsInItsStyle) {
    // Words at 1.0-1.5, 1.6-2.0 and 3.0-3.5 seconds.
    const Ref<Paragraph> paragraph = Make<Paragraph>(
        "", std::vector{Make<Phrase>(
                "", TimeCode{1, 3.5},
                std::vector<Ref<Word>>{Make<TalkingWord>("the", TimeCode{1, 1.5}, false, false, false, ""),
                                       Make<TalkingWord>("cat", TimeCode{1.6, 2}, false, false, false, ""),
                                       Make<TalkingWord>("sat", TimeCode{3, 3.5}, false, false, false, "")})});
    for (const Ref<Word>& word : paragraph->GetPhrases()[0]->GetWords())
        word->Vocabulary = words->GetSound(word->Key);
    const struct {
        NarrationStyle style;
        QStringList played;
    } cases[] = {{NarrationStyle::Off, {}},
                 {NarrationStyle::Natural, {"100-350"}},
                 {NarrationStyle::WordByWord, {}},
                 {NarrationStyle::SlowedDown, {"100-274", "300-350"}},
                 {NarrationStyle::Faster, {"100-213", "300-350"}}};
    for (const auto& [style, played] : cases) {
        const Ref<Tape> tape = Make<Tape>(*page, Recording(4));
        const Ref<TalkingText> text =
            Make<TalkingText>(*page, *page, tape, *FontDef::ItcStone18(), *paragraph, Rect(800, 400), Justify::Left,
                              VerticalJustify::Top, Colors::Black());
        text->SetStyle(style);
        text->Click();
        EXPECT_EQ(Listen(*text), style == NarrationStyle::Off ? QStringList() : (QStringList{"the", "cat", "sat"}))
            << int(style);
        EXPECT_EQ(tape->played, played) << int(style);
        EXPECT_FALSE(text->IsSpeechPlaying()) << int(style);
        text->Purge();
    }
}

TEST_F(TalkingTextTest, SpeaksThePressedWord) {
    const Ref<TalkingText> text = PlaceStory();
    const Ref<WordSegment> sat = text->Segments()[2];
    Press(*sat);
    EXPECT_EQ(text->Status(), NowPlaying::PlayingSingleWord);
    EXPECT_EQ(Listen(*text), QStringList("sat"));

    stage.Run(1s);
    sat->Click(1);
    stage.Run(150ms);
    sat->Click(1);
    EXPECT_EQ(Listen(*text), (QStringList{"sat", "down.", "It", "slept."})) << "the same word again reads on";

    sat->Click(1);
    stage.Run(300ms);
    sat->Click(1);
    EXPECT_FALSE(text->IsSpeechPlaying()) << "a late press stops";

    sat->Click(1);
    page->StopAudio();
    EXPECT_FALSE(text->IsSpeechPlaying()) << "a page in the background is silent";

    text->SetActive(false);
    Press(*sat);
    Press(*text->PlayButton());
    EXPECT_FALSE(text->IsSpeechPlaying()) << "an inactive text is mute";
}

TEST_F(TalkingTextTest, LinkedTextsAreReadAsOne) {
    const Ref<TalkingText> first = Place(*Read(TimedPhrase("The/0-19 cat/19-38")));
    const Ref<TalkingText> second = Place(*Read(TimedPhrase("sat/57-76", "FrameStart='57'")));
    first->AlignOtherTalkingText({second}, 800);
    stage.Frame(2);
    EXPECT_NEAR(first->Duration().AudioEnd, TimeCode::FromFrame(57) - 0.1, 1e-6) << "the pause is heard";
    EXPECT_TRUE(first->WantsToScan() && !second->WantsToScan());
    EXPECT_GT(second->Segments()[0]->ActualBounds().Left(), first->Segments()[1]->ActualBounds().Left());
    EXPECT_TRUE(first->ActualBounds().Contains(second->Segments()[0]->ActualBounds().Center()));

    first->Click();
    EXPECT_EQ(Listen(*first), (QStringList{"The", "cat"}));
    EXPECT_TRUE(second->IsSpeechPlaying());
    EXPECT_EQ(first->PlayButton()->PlayColor(), PlaySprite::PlayColorType::Down);
    EXPECT_EQ(Listen(*second), QStringList("sat"));
}

TEST_F(TalkingTextTest, ASwitchReadsTheText) {
    const Ref<TalkingText> text = PlaceStory();
    Scan(AuditoryCueType::None);
    EXPECT_TRUE(
        stage.RunUntil([&] { return window->ScanManager()->CurrentScannable().As<TalkingText>() == text; }, 5s));
    stage.Frame(2);
    stage.Save("talking-scanned.png");
    stage.Press(Engine::KeySpace);
    stage.Run(200ms);
    EXPECT_EQ(Marked(*text), "The");
    text->StopSpeech();

    text->UseTalkingTextAsAuditorySound = true;
    Scan(AuditoryCueType::Speech);
    text->ScanSelect();
    EXPECT_FALSE(text->IsSpeechPlaying()) << "it was its own cue";
    EXPECT_TRUE(text->StartAuditorySound()->IsPlaying());
}

TEST_F(TalkingTextTest, ExplainsWords) {
    book->documents["glossary.xml"] =
        "<glossary AudioSource='all.mp3'><glossaryTermQuestion><phrase FrameStart='76' FrameEnd='100'>cat</phrase>"
        "</glossaryTermQuestion><entry key='cat'><phrase FrameStart='0' FrameEnd='76'>"
        "<word FrameEnd='38'>Small</word><word FrameEnd='76'>animal.</word></phrase></entry></glossary>";
    book->recordings["all.mp3"] = 3;
    page->SetGlossary(Make<Glossary>(*book, "", words, *FontDef::ItcStone28B(), false));
    const Ref<TalkingText> text =
        Place(*Read("<phrase><word FrameEnd='19'>The</word><word FrameEnd='38' glossary='true'>cat</word></phrase>"));
    Press(*text->Segments()[1]);
    EXPECT_EQ(text->Status(), NowPlaying::PlayingGlossaryWord);
    EXPECT_TRUE(stage.RunUntil([&] { return text->Status() == NowPlaying::PlayingGlossaryDefinition; }, 2s));
    stage.Run(200ms);
    EXPECT_TRUE(stage.Shows("animal."));
    stage.Save("talking-glossary.png");
    Listen(*text);
    stage.Frame(2);
    EXPECT_FALSE(text->IsSpeechPlaying() || stage.Shows("animal."));

    text->Segments()[1]->Click(1);
    ASSERT_TRUE(stage.RunUntil([&] { return text->Status() == NowPlaying::PlayingGlossaryDefinition; }, 2s));
    const Ref<ITalking> top = window->TopView().As<ITalking>();
    ASSERT_TRUE(top);
    top->StopAudio();
    stage.Frame(2);
    EXPECT_FALSE(page->GlossarySound()->IsPlaying() || text->IsSpeechPlaying());

    const Ref<GlossaryText> question = Make<GlossaryText>(
        *page, *FontDef::ItcStone18(), *page->Glossary()->TermQuestion, Justify::Left, Rect(100, 300, 400, 100));
    question->Click();
    EXPECT_TRUE(page->GlossarySound()->IsPlaying() && !page->TalkingSound()->IsPlaying());
    EXPECT_EQ(Listen(*question), QStringList("cat"));
}

TEST_F(TalkingTextTest, SpeaksInSyllablesAndShowsMusic) {
    book->documents["Words/anna/Syllables/syllables.xml"] = "<Syllables><word id='mu-sic'/></Syllables>";
    book->recordings["Words/anna/Syllables/mu-sic.mp3"] = 2;
    book->AddWords("music song");
    book->documents["Words/anna/song.mp3.sync"] = QByteArray("\x01\x05\x0a\x0f\x0a\x05", 6).repeated(10);
    words = Make<Vocabulary>(*book, "Words", "anna");
    const Ref<TalkingText> text =
        Place(*Read("<phrase><word FrameEnd='19' music='true'>song</word><word FrameEnd='38'>Music.</word></phrase>"));
    Press(*text->Segments()[1]);
    EXPECT_EQ(text->Status(), NowPlaying::PlayingSyllables);
    stage.Run(1200ms);
    EXPECT_TRUE(stage.Shows("Mu") && stage.Shows("sic."));
    stage.Save("talking-syllables.png");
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
    const QString icon = "<word FrameEnd='%1' icon='" + picture->Filename() + "' icon_placement='%2'>cat,</word>";
    const Ref<TalkingText> text = Place(
        *Read("<phrase>" + icon.arg(10).arg("center") + "<word FrameEnd='20' icon='none.png'>sat</word></phrase>" +
              "<phrase newLine='true' spacing='2' FrameStart='20'>" + icon.arg(30).arg("top") +
              icon.arg(40).arg("top") + "</phrase>" +
              TimedPhrase("the/40-50 cat/50-60 sat/60-70 down/70-80 the/80-90 cat/90-100 slept/100-110",
                          "newLine='true' FrameStart='40'")),
        {150, 100, 420, 500});
    EXPECT_TRUE(stage.ErrorLog().contains("Missing icon: none.png"));
    const auto& segments = text->Segments();
    ASSERT_EQ(segments.size(), 12u) << "the comma stands behind the picture";
    EXPECT_EQ(segments[1]->Value()->Text(), ",");
    EXPECT_GE(segments[1]->X(), segments[0]->X() + segments[0]->Width() + 10);
    EXPECT_FALSE(segments[4]->Icon()) << "two words share one picture";
    EXPECT_GT(segments.back()->Y(), segments[5]->Y()) << "a long phrase goes on in the next line";
    for (const Ref<WordSegment>& segment : segments)
        EXPECT_LE(segment->TextX() + segment->Width(), 571);
    text->HighlightPhrases(0.6);
    stage.Frame();
    stage.Save("talking-icons.png");

    EXPECT_TRUE(TalkingText::VerifyFit(*Read("<phrase>the cat</phrase>"), *FontDef::ItcStone18(), Rect(200, 60)));
    EXPECT_FALSE(
        TalkingText::VerifyFit(*Read("<phrase>the cat sat down</phrase>"), *FontDef::ItcStone18(), Rect(60, 60)));
}

class NextPage : public Button {
public:
    void Click(bool) override { ++pressed; }
    int pressed = 0;
};

TEST_F(TalkingTextTest, TheNextPageWaitsForSpeech) {
    const Ref<TalkingText> text = PlaceStory();
    const Ref<NextPage> next = Make<NextPage>(*page, Size(50, 50), nullptr);
    page->StartNextPageTimer(*next, 1s);
    text->Segments()[0]->Click(1);
    stage.Run(2s);
    EXPECT_EQ(next->pressed, 0);
    page->StartNextPageTimer(*next, 1s);
    stage.Run(900ms);
    EXPECT_EQ(next->pressed, 0);
    stage.Run(2s);
    EXPECT_EQ(next->pressed, 1);

    EXPECT_THROW(page->SetVolume(101), std::invalid_argument);
    page->SetVolume(40);
    EXPECT_EQ(page->TalkingSound()->Volume(), 40);
}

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
    EXPECT_TRUE(box->Selected() && Marked(*box) == "cat");
    stage.Save("talking-choices.png");
    Press(*radio->PlayButton());
    stage.Run(2s);
    Press(*radio->PlayButton());
    EXPECT_TRUE(radio->Selected()) << "a radio button stays chosen";
    Press(*box->PlayButton());
    EXPECT_EQ(answers->told, (QStringList{"cat+", "sat", "cat-"}));

    radio->SetActive(false);
    EXPECT_FALSE(radio->Selected() || radio->IsSpeechPlaying());

    page->NarrationStyle = NarrationStyle::Off;
    const Ref<TalkingCheckbox> silent =
        Make<TalkingCheckbox>(*page, *font, *Read(TimedPhrase("cat/0-19")), 300, Colors::Black());
    silent->Place(200, 300);
    stage.Frame(2);
    EXPECT_FALSE(silent->ShowPlayButton());
    const Rect where = silent->Segments()[0]->ActualBounds();
    stage.Click(where.Left() - 5 - silent->PlayButton()->Width() / 2, where.Center().Y);
    stage.Frame(2);
    stage.Save("talking-silent-choice.png");
    EXPECT_TRUE(silent->Selected() && !silent->IsSpeechPlaying());
}

}

}
