/*
 * Drives buttons with clicks, held presses, drags and a resting pointer, and checks when they
 * queue their command, speak or change their look. Most checks count a button's command among
 * those the page has noted, after the stage has run long enough for it to arrive. Time matters
 * throughout: a click makes buttons rest for a while, so the tests wait between presses unless the
 * rest itself is what they examine.
 */
#include "DialogTest.h"

#include "controls/GelButton.h"
#include "engine/Texture.h"
#include "files/FilePath.h"
#include "framework/Text.h"
#include "resources/ButtonResource.h"
#include "resources/Sound.h"
#include "resources/SoundResource.h"
#include "resources/WavFile.h"
#include "users/Preferences.h"

namespace Quenlow {

namespace {

struct ButtonTest : DialogTest {
    /// Lets a button say something that takes a second.
    void GiveSpeech(Button& button) {
        const QString path = FilePath::GetPath("", "speech.wav", true);
        // 8000 samples on one channel at 8000 a second last exactly one second.
        FilePath::Write(path, WavFile::Encode(std::vector<std::int16_t>(8000), 1, 8000));
        button.SetScanSpeakSound(Make<SoundResource>(path, SoundType::Speech));
    }
    bool Speaks() const {
        // A sound that plays hangs as a node named "Sound" directly below the page's own node, so
        // its presence tells whether something is being said.
        for (const Ref<Engine::Node>& node : page->SceneObject()->Children())
            if (node->Name() == "Sound")
                return true;
        return false;
    }
    void Hold(const Button& button, TimeSpan time) {
        const Rect bounds = button.ActualBounds();
        // The finger goes down and up at the same spot, 5 inside the corner, so nothing here can
        // pass for a drag.
        stage.MouseDown(bounds.X + 5, bounds.Y + 5);
        stage.Run(time);
        stage.MouseUp(bounds.X + 5, bounds.Y + 5);
    }
};

}

TEST_F(ButtonTest, AClickQueuesTheCommandOnceTheButtonIsUpAgain) {
    const Ref<Button> button = AddButton(100);
    button->Click(false);
    EXPECT_EQ(button->State(), PushState::Down);
    // This second click comes while the button is still down and must add nothing: the count below
    // is 1, not 2.
    button->Click(false);
    stage.Run(30ms);
    EXPECT_EQ(page->Count(button->Command()), 0);
    stage.Run(40ms);
    EXPECT_EQ(page->Count(button->Command()), 1);
    EXPECT_EQ(button->State(), PushState::Up);

    // A negative delay is taken as zero.
    button->SetClickDelay(-1s);
    EXPECT_EQ(button->ClickDelay(), 0s);
    button->SetClickDelay(1s);
    button->SetClickAfterCommand(true);
    // Waits until the buttons no longer rest from the first click; otherwise the next one would be
    // ignored.
    stage.Run(600ms);
    button->Click(false);
    stage.Frame(2);
    // The command is there after two frames although the delay is a whole second, and the button
    // is still down: with this setting the command doesn't wait for the button to come up.
    EXPECT_EQ(page->Count(button->Command()), 2);
    EXPECT_EQ(button->State(), PushState::Down);
}

TEST_F(ButtonTest, AllButtonsRestAfterAClick) {
    // The first button is clicked, then the second one after the pause. "Free" means that the
    // button ignores the rest after a click. In the first case 300ms is too short and the second
    // click is lost; in the second case 600ms is enough.
    const struct {
        const char* what;
        TimeSpan pause;
        bool firstActive, firstFree, secondFree;
        int secondClicks;
    } cases[] = {
        {"too soon", 300ms, true, false, false, 0},
        {"soon enough", 600ms, true, false, false, 1},
        {"after a press on an inactive one", 300ms, false, false, false, 0},
        {"a free one doesn't make others rest", 100ms, true, true, false, 1},
        {"a free one doesn't rest", 100ms, true, false, true, 1},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        // Lets the rest caused by the previous case run out, since it applies to the new buttons
        // as well.
        stage.Run(1s);
        const Ref<Button> first = AddButton(100), second = AddButton(300);
        first->SetActive(test.firstActive);
        first->SetIgnoreDebounce(test.firstFree);
        second->SetIgnoreDebounce(test.secondFree);
        first->Click(false);
        stage.Run(test.pause);
        second->Click(false);
        stage.Run(100ms);
        // An inactive button queues nothing, yet the third case shows that pressing it still makes
        // the other one rest.
        EXPECT_EQ(page->Count(first->Command()), int(test.firstActive));
        EXPECT_EQ(page->Count(second->Command()), test.secondClicks);
    }
}

TEST_F(ButtonTest, AToggleChangesItsStateAtTheClick) {
    const Ref<Button> toggle = AddButton(100);
    toggle->SetPushButton(true);
    toggle->SetIgnoreDebounce(true);
    toggle->Click(false);
    EXPECT_EQ(toggle->State(), PushState::Down);
    stage.Run(100ms);
    EXPECT_EQ(toggle->State(), PushState::Down);
    EXPECT_EQ(page->Count(toggle->Command()), 1);

    // From here a click can push the button down but not release it, so clicking it while it is
    // down changes nothing and queues no command. The total of 2 at the end comes from the first
    // click and the last.
    toggle->SetOnlyPush(true);
    toggle->Click(false);
    EXPECT_EQ(toggle->State(), PushState::Down);
    EXPECT_FALSE(toggle->WantsRollover());
    toggle->SetOnlyPush(false);
    toggle->Click(false);
    EXPECT_EQ(toggle->State(), PushState::Up);
    stage.Run(100ms);
    EXPECT_EQ(page->Count(toggle->Command()), 2);
}

TEST_F(ButtonTest, ALongPressSpeaksAndNeverClicks) {
    const Ref<Button> button = AddButton(100);
    GiveSpeech(*button);
    // 400ms still counts as a click, while the 600ms further down make the button speak instead.
    Hold(*button, 400ms);
    stage.Run(100ms);
    EXPECT_EQ(page->Count(button->Command()), 1);
    EXPECT_FALSE(Speaks());

    stage.Run(1s);
    Hold(*button, 600ms);
    stage.Run(100ms);
    EXPECT_TRUE(Speaks());
    EXPECT_EQ(page->Count(button->Command()), 1);
    // The page is told of both presses, but just the short one queued a command.
    EXPECT_EQ(page->buttonClicks, 2);
    EXPECT_EQ(button->State(), PushState::Up);
    // Longer than the one second of speech, so it must have ended by itself.
    stage.Run(1500ms);
    EXPECT_FALSE(Speaks());
}

/// Whoever has heard a button can choose it, but a finger that bounces or trembles as it leaves doesn't.
TEST_F(ButtonTest, APressAfterALongOneCountsUnlessTheHandTrembles) {
    // Each case holds the button once, then taps it a number of times with the pause before each
    // tap. After 600ms and a pause of 32ms the tap is taken for a bounce and gives 0 clicks; after
    // a pause of 400ms it gives 1. Four taps with pauses of 128ms don't add up to a click either.
    const struct {
        TimeSpan held, pause;
        int taps, clicks;
    } cases[] = {{600ms, 32ms, 1, 0},   {1500ms, 32ms, 1, 0}, {600ms, 128ms, 4, 0},  {1500ms, 256ms, 3, 0},
                 {3000ms, 128ms, 4, 0}, {600ms, 400ms, 1, 1}, {1500ms, 400ms, 1, 1}, {3000ms, 400ms, 1, 1}};
    for (const auto& [held, pause, taps, clicks] : cases) {
        SCOPED_TRACE(testing::Message() << ToSeconds(held) << " " << ToSeconds(pause));
        const Ref<Button> button = AddButton(100);
        GiveSpeech(*button);
        Hold(*button, held);
        for (int tap = 0; tap < taps; ++tap) {
            stage.Run(pause);
            Hold(*button, 96ms);
        }
        // Gives a command that is still on its way time to arrive before it is counted.
        stage.Run(1s);
        EXPECT_EQ(page->Count(button->Command()), clicks);
        button->Purge();
    }
}

/// What people drag away they have chosen, however long they have held it, but not what they listen to or put back.
TEST_F(ButtonTest, ADragClicks) {
    const struct {
        const char* finger;
        /// Its way from where it came down, every tenth of a second.
        std::vector<double> way;
        // Distance alone doesn't decide. Resting and then going to 100 clicks, resting and then
        // slipping to 35 doesn't, and going out to 60 and back to 0 doesn't either, because the
        // finger ends where it began.
        int clicks;
    } cases[] = {{"drags", {5, 15, 30, 45, 60, 75, 90, 105}, 1},
                 {"rests, then drags", {0, 0, 0, 0, 0, 0, 50, 100}, 1},
                 {"rests, then slips", {0, 0, 0, 0, 0, 0, 20, 35}, 0},
                 {"trembles", {25, -25, 25, 0, 25, 0, 25, 30}, 0},
                 {"trembles from the side", {-5, 45, 0, 40, 5, 45, 0, 45}, 0},
                 {"puts it back", {15, 30, 45, 60, 45, 30, 15, 0}, 0}};
    for (const auto& [finger, way, clicks] : cases) {
        const Ref<Button> thing = AddButton(100);
        GiveSpeech(*thing);
        thing->SetClickAfterDrag(true);
        const Point start = thing->ActualBounds().Center();
        stage.MouseDown(start.X, start.Y);
        for (const double x : way) {
            stage.MouseMove(start.X + x, start.Y);
            stage.Run(84ms);
        }
        // The finger is lifted at its last position, so the release adds no movement of its own.
        stage.MouseUp(start.X + way.back(), start.Y);
        stage.Run(1s);
        EXPECT_EQ(page->Count(thing->Command()), clicks) << finger;
        thing->Purge();
    }
}

TEST_F(ButtonTest, TwoFingersThatRestListen) {
    const Ref<Button> note = AddButton(100, 100, {280, 120});
    GiveSpeech(*note);
    note->SetClickAfterDrag(true);
    // The button reaches from 100 to 380 across, so both fingers lie on it. Each one shifts by a
    // single unit before it leaves, which must not count as a drag.
    stage.MouseDown(150, 150, 1);
    stage.MouseDown(320, 150, 2);
    stage.Run(1s);
    stage.MouseUp(151, 150, 1);
    stage.MouseUp(321, 150, 2);
    stage.Run(1s);
    EXPECT_EQ(page->Count(note->Command()), 0);
}

TEST_F(ButtonTest, ALongPressClicksWhatHasNothingToSay) {
    const Ref<Button> silent = AddButton(100), helpful = AddButton(300);
    // Help for the pointer counts as something to say, so a long press on this button doesn't
    // click, while the silent one clicks after the same 900ms.
    helpful->SetRolloverHelp(Make<TextResource>("Leaves the page"));
    for (const Ref<Button>& button : {silent, helpful}) {
        Hold(*button, 900ms);
        stage.Run(600ms);
    }
    EXPECT_EQ(page->Count(silent->Command()), 1);
    EXPECT_EQ(page->Count(helpful->Command()), 0);
}

TEST_F(ButtonTest, ARestingPointerSpeaksTheButton) {
    const Ref<Button> button = AddButton(100);
    GiveSpeech(*button);
    const Ref<Preferences> preferences = window->ProgramPreferences();
    const auto rest = [&] {
        // Starts outside the button, so that the pointer enters it anew each time.
        stage.MouseMove(10, 10);
        stage.MouseMove(120, 120);
        stage.Run(1600ms);
        return Speaks();
    };
    preferences->SetAuditoryRollover(false);
    EXPECT_FALSE(rest());
    preferences->SetAuditoryRollover(true);
    EXPECT_TRUE(rest());
    stage.MouseMove(10, 10);
    stage.Frame(2);
    // Leaving the button cuts the speech short: two frames are far less than the second it would
    // take.
    EXPECT_FALSE(Speaks());
    EXPECT_TRUE(rest());
    // The button goes while it speaks, and its sound has to go with it.
    button->Purge();
    stage.Frame(2);
    EXPECT_FALSE(Speaks());
}

TEST_F(ButtonTest, PicturesOfASheetAreSortedByTheirNames) {
    // Stands in for a picture file and returns one small picture for each name, in the given
    // order.
    struct Sheet : ResourceFile {
        std::vector<Ref<Engine::Picture>> GetSprites(const SpriteResource&) override {
            std::vector<Ref<Engine::Picture>> pictures;
            for (const QString& name : names)
                pictures.push_back(Make<Engine::Picture>(*Make<Engine::Texture>(8, 8), name));
            return pictures;
        }
        QStringList names;
    };
    using enum ButtonState;
    const struct {
        QStringList names;
        // Gives the index of the picture expected for each state. "play_UP" is second in its list,
        // so Up maps to 1: the ending of the name decides, whatever its case, and not the
        // position.
        std::map<ButtonState, int> states;
        QString logged;
    } cases[] = {
        {{"play"}, {{Up, 0}}, ""},
        {{"", "", "", ""}, {{Up, 0}, {Down, 1}, {Rollover, 2}, {Disabled, 3}}, ""},
        {{"play_Disabled", "play_UP", "play_down"}, {{Up, 1}, {Down, 2}, {Disabled, 0}}, ""},
        {{"play_Up", "play_Down", "play_Happy"}, {{Up, 0}, {Down, 1}, {Rollover, 2}}, "Undefined button state"},
        {{"play_Up", "play_7"}, {{Up, 0}}, "Invalid button state"},
        {{"play_Up", "stop_up"}, {{Up, 0}}, "Duplicate button state"},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(qPrintable(test.names.join(' ')));
        const Ref<Sheet> file = Make<Sheet>("Test");
        file->names = test.names;
        const Ref<SpriteResource> sheet = Make<SpriteResource>(file, "", "play.png");
        const auto states = Button::GetSpriteStates(sheet);
        std::map<ButtonState, int> found;
        for (const auto& [state, picture] : states)
            found[state] = int(test.names.indexOf(picture->Name()));
        // Pictures without names can't be told apart by name, as the search would find index 0 for
        // each of them, so just their number is compared.
        if (test.names.front().isEmpty())
            EXPECT_EQ(states.size(), test.states.size());
        else
            EXPECT_EQ(found, test.states);
        EXPECT_TRUE(stage.ErrorLog().contains(test.logged)) << qPrintable(stage.ErrorLog());
    }
}

TEST_F(ButtonTest, AnInactiveButtonIsPaleAndOutOfReach) {
    struct Plain : ResourceFile {
        std::vector<Ref<Engine::Picture>> GetSprites(const SpriteResource&) override {
            return {Make<Engine::Picture>(*Make<Engine::Texture>(80, 80), "plain")};
        }
    };
    const Ref<Button> button = Make<Button>(*page, Make<SpriteResource>(Make<Plain>("Test"), "", "plain.png"));
    button->SetButtonCaption(Make<ButtonCaption>(Make<TextResource>("Go"), button->Font()));
    EXPECT_TRUE(button->WantsToScan());
    button->SetActive(false);
    EXPECT_EQ(button->Opacity(), Button::DefaultDisabledOpacity);
    EXPECT_FALSE(button->WantsToScan());
    EXPECT_EQ(button->CaptionText()->Color(), Color::AccentColor(Colors::White()));
    button->SetActive(true);
    EXPECT_EQ(button->Opacity(), 1);
    EXPECT_TRUE(button->WantsToScan());
}

TEST_F(ButtonTest, AGelButtonIsDarkerWhileItIsDown) {
    const Ref<GelButton> button = Make<GelButton>(*page, GelColor::Green, ButtonStyle::Pill, GelArrow::Left);
    const Color up = button->BackColor();
    button->Click(false);
    EXPECT_LT(button->BackColor().G, up.G);
    button->SetActive(false);
    // Making the button inactive while it is down also gives it back the colour it had when up.
    EXPECT_EQ(button->BackColor(), up);
    button->SetActive(true);
    stage.Run(1s);
    button->Click(false);
    stage.Run(100ms);
    EXPECT_EQ(button->BackColor(), up);
}

TEST_F(ButtonTest, ThePageMayGoWithTheButtonThatWasPressed) {
    struct Closing : TestPage {
        // The page destroys itself, and the button with it, while the button is still handling the
        // press, so the button must not rely on its page afterwards.
        void OnButtonClick() override { Purge(); }
    };
    const auto closeByPressing = [&] {
        const Ref<Closing> closing = Make<Closing>(*window);
        const Ref<Button> button =
            Make<Button>(*closing, Quenlow::Size(100, 50), static_cast<SpriteResource*>(nullptr));
        button->SetPushButton(true);
        stage.Run(1s);
        Press(*button);
        EXPECT_TRUE(button->Destroyed());
        EXPECT_EQ(page->Count(button->Command()), 0);
    };
    closeByPressing();
    stage.Run(1s);
    // Counted after one full round, so that what the first use leaves loaded doesn't disturb the
    // comparison.
    const int before = Object::LiveCount();
    closeByPressing();
    stage.Run(1s);
    EXPECT_EQ(Object::LiveCount(), before);
}

}
