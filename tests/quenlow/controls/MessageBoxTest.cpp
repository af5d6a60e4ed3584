/*
 * Opens message and input boxes over a page and answers them by touch, by keys and by switch. A
 * message box queues its answer as a command, so the tests count ok and cancel on the page; an
 * input box asks and tells a handler instead, here the Judge. Open waits 600 ms, as keys that come
 * too soon after one another aren't taken for answers. Much turns on what was used last before the
 * box came: after a key its first button has the visible focus, after a touch none has.
 */
#include "DialogTest.h"

#include "controls/InputBox.h"
#include "controls/MessageBox.h"
#include "controls/TextBox.h"
#include "framework/Canvas.h"
#include "framework/LookAndFeel.h"
#include "framework/Text.h"
#include "host/ScanGroup.h"
#include "host/ScanManager.h"
#include "resources/SystemLanguage.h"

namespace Quenlow {

namespace {

using Wording = MessageBox::Wording;

struct MessageBoxTest : DialogTest {
    Ref<MessageBox> Open(Wording wording, bool canCancel = true, int extraHeight = 0) {
        // An empty command for cancel means that there is nothing to cancel, and the button is
        // left out.
        const Ref<MessageBox> box = Make<MessageBox>(*window, Make<TextResource>("Stop"), Make<TextResource>("Really?"),
                                                     ok, canCancel ? cancel : CommandInfo(), wording, extraHeight);
        stage.Run(600ms);
        return box;
    }

    CommandInfo ok = CommandInfo::Create(), cancel = CommandInfo::Create();
};

/// Takes texts of at least three letters.
class Judge : public Object, public IInputBoxHandler {
public:
    void Init() {}
    void OnInputText(const QString& input) override { accepted.push_back(input); }
    void OnCancelInput() override { ++cancelled; }
    // Fills message only when it refuses: two letters get "Too short", three pass.
    bool VerifyInput(const QString& input, Ref<TextResource>& message) override {
        if (input.size() < 3)
            message = Make<TextResource>("Too short");
        return input.size() >= 3;
    }
    QStringList accepted;
    int cancelled = 0;
};

}

TEST_F(MessageBoxTest, TheWordingTellsWhichButtonsThereAre) {
    const struct {
        Wording wording;
        bool canCancel;
        QStringList buttons;
    } cases[] = {
        {Wording::Yes, true, {"Yes"}}, {Wording::YesNo, true, {"Yes", "No"}},       {Wording::YesNo, false, {"Yes"}},
        {Wording::Ok, true, {"OK"}},   {Wording::OkCancel, true, {"OK", "Cancel"}}, {Wording::OkCancel, false, {"OK"}},
    };
    for (const auto& test : cases) {
        const Ref<MessageBox> box = Open(test.wording, test.canCancel);
        // With title and question taken out, the captions of the buttons remain, in order.
        QStringList buttons = stage.Texts();
        buttons.removeAll("Stop");
        buttons.removeAll("Really?");
        EXPECT_EQ(buttons, test.buttons);
        // A way to close without an answer comes only with two buttons; Ok gets none even though
        // there is a cancel command.
        EXPECT_EQ(box->CloseButton(), test.buttons.size() == 2);
        EXPECT_EQ(box->Scanning()->Count(), test.buttons.size());
        box->Close();
    }
}

TEST_F(MessageBoxTest, EachAnswerQueuesItsCommandOnceAndClosesTheBox) {
    const auto answers = [&](auto press) {
        // Commands of the answer before would be counted again.
        page->commands.clear();
        const Ref<MessageBox> box = Open(Wording::YesNo);
        press(*box);
        stage.Run(1s);
        EXPECT_TRUE(box->Destroyed());
        return std::pair(page->Count(ok), page->Count(cancel));
    };
    EXPECT_EQ(answers([&](MessageBox& box) {
                  // Two presses, one command: the first has already settled the answer.
                  Press(*box.Ok());
                  Press(*box.Ok());
              }),
              std::pair(1, 0));
    EXPECT_EQ(answers([&](MessageBox& box) { Press(*box.Cancel()); }), std::pair(0, 1));
    // Near the upper right corner, where a press closes the box without either command.
    EXPECT_EQ(answers([&](MessageBox& box) { stage.Click(box.X() + box.Width() - 18 - 21, box.Y() + 11 + 21); }),
              std::pair(0, 0));
}

/// Whoever works with the keys answers with the keys, and then is where he was.
TEST_F(MessageBoxTest, AKeyThatHasOpenedTheBoxFindsItsFirstButton) {
    const Ref<Button> asks = AddButton(400);
    Ref<MessageBox> box;
    const auto open = [&](int key) {
        // The test opens the box itself, after the key; what counts is that a key was used last.
        stage.Press(key);
        stage.Run(100ms);
        box = Open(Wording::YesNo);
    };
    stage.Press(Engine::KeyTab);
    ASSERT_EQ(NativeControl::VisibleFocus(), asks);
    open(Engine::KeyReturn);
    EXPECT_EQ(NativeControl::VisibleFocus(), box->Ok());
    stage.Press(Engine::KeyReturn);
    stage.Run(1s);
    EXPECT_EQ(page->Count(ok), 1);
    EXPECT_EQ(NativeControl::VisibleFocus(), asks);

    // What was only touched before doesn't get the focus by that.
    Press(*asks);
    stage.Run(1s);
    // Not a key that presses buttons; it only makes the keys the last thing used, so that the box
    // shows its focus.
    open(Engine::KeyF1 + 11);
    EXPECT_EQ(NativeControl::VisibleFocus(), box->Ok());
    stage.Press(Engine::KeyEscape);
    stage.Run(1s);
    EXPECT_TRUE(box->Destroyed());
    EXPECT_FALSE(NativeControl::VisibleFocus());
}

/// A box may open by itself while somebody writes.
TEST_F(MessageBoxTest, WhoeverTypesAnswersNothing) {
    const Ref<TextBox> text = Make<TextBox>(*page, LookAndFeel::Fonts::DialogText(), 300, TextBoxType::Full);
    text->Focus();
    stage.Type("Ann ");
    for (const Wording wording : {Wording::Ok, Wording::YesNo}) {
        const Ref<MessageBox> box = Open(wording);
        // The blanks would press a button that had the focus, and 600 ms have passed, so only the
        // typing before holds them off. They don't reach the text below either.
        stage.Type(" L ");
        stage.Run(1s);
        EXPECT_FALSE(box->Destroyed());
    }
    EXPECT_EQ(text->Text(), "Ann ");
}

TEST_F(MessageBoxTest, AnOnlyButtonTakesEnter) {
    for (const bool canCancel : {false, true}) {
        const Ref<Button> touched = AddButton(400);
        Press(*touched);
        stage.Run(1s);
        const Ref<MessageBox> box = Open(Wording::OkCancel, canCancel);
        // Nothing shows the focus, so Enter has no button of its own: it goes to OK if that is the
        // only answer and does nothing beside Cancel.
        EXPECT_FALSE(NativeControl::VisibleFocus());
        stage.Press(Engine::KeyReturn);
        stage.Run(1s);
        EXPECT_EQ(box->Destroyed(), !canCancel);
    }
}

/// A hand that trembles on Enter means what was there first, not the answers that come up.
TEST_F(MessageBoxTest, ATremblingKeyAnswersNothing) {
    AddButton(400);
    stage.Press(Engine::KeyTab);
    stage.Press(Engine::KeyReturn);
    const Ref<MessageBox> box = Make<MessageBox>(*window, Make<TextResource>("Stop"), Make<TextResource>("Really?"));
    for (int i = 0; i < 8; ++i) {
        // The presses go on for 8 * 170 = 1360 ms, longer than the 600 ms that are enough in a
        // quiet box, so each one starts the wait again. Only after 600 ms without a key does Enter
        // count.
        stage.Run(170ms);
        stage.Press(Engine::KeyReturn);
    }
    EXPECT_FALSE(box->Destroyed());
    stage.Run(600ms);
    stage.Press(Engine::KeyReturn);
    stage.Run(1s);
    EXPECT_TRUE(box->Destroyed());
}

TEST_F(MessageBoxTest, EverythingHasItsPlace) {
    const Ref<MessageBox> box = Open(Wording::OkCancel);
    EXPECT_EQ(box->Ok()->Bounds(), Rect(468, 218, 140, 52));
    EXPECT_EQ(box->Cancel()->Bounds(), Rect(276, 218, 140, 52));
    const Ref<MessageBox> high = Open(Wording::OkCancel, true, 60);
    EXPECT_EQ(high->Height(), 368);
    // The extra 60 go in above the buttons, which move from 218 to 278.
    EXPECT_EQ(high->Ok()->Y(), 278);
    const Ref<MessageBox> drawing =
        Make<MessageBox>(*window, Make<TextResource>("Look"), *Make<Canvas>(400, 200), nullptr, ok, Wording::Ok);
    EXPECT_EQ(drawing->Size(), Size(575, 360));
    EXPECT_EQ(drawing->Ok()->X(), 357);
}

TEST_F(MessageBoxTest, StudentsReadLargeLetters) {
    // Only the title differs; it decides whether the box speaks to a student or a teacher, and so
    // the size of its letters.
    const auto height = [&](TextResource* title) {
        const Ref<MessageBox> box =
            Make<MessageBox>(*window, title, Make<TextResource>("Stop?"), ok, cancel, Wording::Ok);
        stage.Frame(3);
        const double height = stage.Find("Stop?")->Size().height();
        // Otherwise Find could meet the same text in the box before.
        box->Purge();
        stage.Frame();
        return height;
    };
    EXPECT_GT(height(SystemLanguage::User::Warning()), 1.4 * height(SystemLanguage::Teacher::Warning()));
}

TEST_F(MessageBoxTest, LongWordsFindRoom) {
    const QString sentence = "Nobody knew how long this would be. ";
    const Ref<MessageBox> box = Make<MessageBox>(*window, Make<TextResource>(sentence.repeated(2).trimmed()),
                                                 Make<TextResource>(sentence.repeated(15)), ok, cancel, Wording::YesNo);
    stage.Frame(3);
    stage.Save("message-long.png");
    std::vector<Rect> places;
    for (const Ref<NativeElement>& part : box->ChildElements()) {
        if (!part.As<Text>() && !part.As<Button>())
            continue;
        const Rect place = part->Bounds();
        EXPECT_TRUE(place.X >= 0 && place.Right() <= box->Width());
        EXPECT_TRUE(std::ranges::none_of(places, [&](const Rect& other) { return other.IntersectsWith(place); }));
        places.push_back(place);
    }
    // Title, question, Yes, No and the closing button.
    EXPECT_EQ(places.size(), 5u);
}

TEST_F(MessageBoxTest, ASwitchReachesTheAnswersAndNothingBelow) {
    // Would be reached if scanning went on below the box.
    page->Scanning()->Add(AddButton(10));
    const Ref<MessageBox> box = Open(Wording::YesNo);
    const Ref<ScanManager> scanning = window->ScanManager();
    scanning->SetScanType(ScanType::DoubleSwitch);
    std::vector<Ref<IScannable>> reached;
    for (int i = 0; i < 3; ++i) {
        scanning->ScanNext();
        stage.Run(1s);
        reached.push_back(scanning->CurrentScannable());
    }
    // After Cancel it starts over with Ok, which is then what ScanSelect presses.
    EXPECT_EQ(reached, (std::vector<Ref<IScannable>>{box->Ok(), box->Cancel(), box->Ok()}));
    stage.Save("scanned.png");
    EXPECT_TRUE(scanning->ScanSelect());
    stage.Run(1s);
    EXPECT_EQ(page->Count(ok), 1);
    EXPECT_TRUE(box->Destroyed());
}

TEST_F(MessageBoxTest, ClosedBoxesLeaveNothingBehind) {
    Open(Wording::YesNo)->Close();
    stage.Run(1s);
    // Counted after a first box, as that may create what is kept for later ones.
    const int before = Object::LiveCount();
    Open(Wording::YesNo)->Close();
    stage.Run(1s);
    EXPECT_EQ(Object::LiveCount(), before);
}

TEST_F(MessageBoxTest, AnInputBoxTakesOnlyWhatIsAcceptable) {
    const Ref<Judge> judge = Make<Judge>();
    const auto open = [&] {
        const Ref<InputBox> box =
            Make<InputBox>(*window, judge, Make<TextResource>("Name"), Make<TextResource>("Name:"), 0,
                           TextBoxType::Full, KeyboardAutoCaps::None);
        stage.Run(1s);
        return box;
    };
    Ref<InputBox> box = open();
    EXPECT_FALSE(box->IsOkActive());
    // The empty text has been judged already.
    EXPECT_TRUE(stage.Shows("Too short"));
    stage.Type("Jo");
    // Two letters are refused, so Enter leaves the box open.
    stage.Press(Engine::KeyReturn);
    EXPECT_FALSE(box->Destroyed());
    box->Input()->Focus();
    // Joins the text that is there: "Jo" becomes "Joe", which is long enough.
    stage.Type("e");
    stage.Frame(2);
    EXPECT_TRUE(box->IsOkActive());
    EXPECT_FALSE(stage.Shows("Too short"));
    stage.Press(Engine::KeyReturn);
    EXPECT_TRUE(box->Destroyed());
    EXPECT_EQ(judge->accepted, QStringList{"Joe"});

    box = open();
    Press(*box->CancelButton());
    stage.Run(1s);
    EXPECT_TRUE(box->Destroyed());
    EXPECT_EQ(judge->cancelled, 1);
}

}
