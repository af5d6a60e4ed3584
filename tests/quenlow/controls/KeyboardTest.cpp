/*
 * Drives the on-screen keyboard by touch, with real keys and with a single switch, and checks what
 * arrives in the text box and when the keyboard goes away. Keys are looked up anew for each press,
 * because pages and Shift change what is visible: NextKeyFor picks the next key on the way to a
 * character, and TypeByTouch and TypeByOneSwitch press such keys until the character itself was
 * the one pressed. ScanTo waits for the frame to reach an item and then presses the switch; it
 * needs UseOneSwitch first.
 */
#include "TypingTest.h"

#include "controls/InputBox.h"
#include "host/ScanGroup.h"
#include "host/ScanManager.h"
#include "resources/FontResource.h"

namespace Quenlow {
namespace {

struct KeyboardTest : TypingTest {
    // Only what can be seen counts; a key on a hidden page is not found, and null says so.
    Ref<KeyboardKey> Key(const std::function<bool(KeyboardKey&)>& wanted) {
        for (const Ref<KeyboardKey>& key : window->GetKeyboard()->Keys())
            if (key->Visible() && wanted(*key))
                return key;
        return nullptr;
    }
    Ref<KeyboardKey> Key(const QString& text) {
        return Key([&](KeyboardKey& key) { return key.Text() == text; });
    }
    Ref<KeyboardKey> Key(KeyAction action) {
        return Key([&](KeyboardKey& key) { return key.Action() == action; });
    }
    /// On each of its pages no key lies outside or on another one.
    void ExpectInOrder(Keyboard& keyboard, const QString& name) {
        const std::pair<KeyboardPage, const char*> pages[] = {
            {KeyboardPage::Letters, ""}, {KeyboardPage::Symbols, "-symbols"}, {KeyboardPage::Words, "-words"}};
        for (const auto& [page, suffix] : pages) {
            // The key is looked for on the window's keyboard even if another one is being
            // measured; both belong to the same box. It has to be visible there, which is one
            // reason why each round ends by going back to the letters.
            const KeyAction leadsThere = page == KeyboardPage::Words ? KeyAction::ShowWords : KeyAction::ShowSymbols;
            if (page != KeyboardPage::Letters && !Key(leadsThere))
                continue;
            keyboard.ShowPage(page);
            stage.Frame(2);
            stage.Save("keyboard-" + name + suffix + ".png");
            std::vector<Rect> taken;
            for (const Ref<KeyboardKey>& key : keyboard.Keys()) {
                if (!key->Visible())
                    continue;
                const Rect bounds = key->Bounds();
                EXPECT_TRUE(bounds.Left() >= 0 && bounds.Top() >= 0 && bounds.Right() <= keyboard.Width() &&
                            bounds.Bottom() <= keyboard.Height())
                    << qPrintable(name + suffix + ' ' + key->Text());
                for (Rect other : taken) {
                    // Intersect changes other, hence the copy in the loop.
                    other.Intersect(bounds);
                    EXPECT_TRUE(other.IsEmpty()) << qPrintable(name + suffix + ' ' + key->Text());
                }
                taken.push_back(bounds);
            }
            keyboard.ShowPage(KeyboardPage::Letters);
        }
    }
    /// The next key to press for a character: its own, or the one that leads there.
    Ref<KeyboardKey> NextKeyFor(QChar character) {
        if (const Ref<KeyboardKey> key = Key(character))
            return key;
        // For 'A' while small letters are shown, 'a' is found and Shift is the way. For a '!' that
        // isn't shown neither case is there, so the page has to change; ShowSymbols also leads
        // back from the symbols to the letters.
        const bool otherCase = Key(character.toUpper()) || Key(character.toLower());
        return Key(otherCase ? KeyAction::Shift : KeyAction::ShowSymbols);
    }
    void TypeByTouch(const QString& text) {
        for (const QChar character : text)
            for (bool typed = false; !typed;) {
                const Ref<KeyboardKey> key = NextKeyFor(character);
                // Leaves only this function; the test goes on after it.
                ASSERT_TRUE(key) << "no way to type " << qPrintable(QString(character));
                // Read before the click: after it Shift is released and the key for 'B' says 'b'.
                typed = key->Text() == character;
                stage.Click(*key->SceneObject());
                stage.Run(60ms);
            }
    }
    /// Presses the switch once, or twice in quick succession.
    void PressSwitch() {
        for (int press = 0; press < presses; ++press) {
            stage.Press(Engine::KeySpace, held);
            stage.Run(100ms);
        }
    }
    void UseOneSwitch() {
        window->ProgramPreferences()->SetScanType(ScanType::SingleSwitch);
        window->ScanManager()->ReloadSettings(window->ProgramPreferences());
    }
    void ScanTo(const IScannable* item) {
        // The item has to be the framed one when the switch goes down, as that is what the press
        // chooses.
        ASSERT_TRUE(stage.RunUntil([&] { return window->ScanManager()->CurrentScannable() == item; }, 300s));
        PressSwitch();
    }
    /// Chooses the frame around the keyboard.
    void LeaveByOneSwitch() {
        const auto isFramed = [&] {
            const Ref<IScannable> current = window->ScanManager()->CurrentScannable();
            return current && !current.As<KeyboardKey>();
        };
        ASSERT_TRUE(stage.RunUntil(isFramed, 100s));
        stage.Run(200ms);
        stage.Save("keyboard-exit.png");
        // A plain press, whatever held and presses say.
        stage.Press(Engine::KeySpace);
        stage.Run(1s);
    }
    void TypeByOneSwitch(const QString& text) {
        for (const QChar character : text)
            for (bool typed = false; !typed;) {
                const Ref<KeyboardKey> key = NextKeyFor(character);
                ASSERT_TRUE(key);
                typed = key->Text() == character;
                ScanTo(key);
            }
    }

    // What PressSwitch imitates: how long a hand holds the switch and how often it hits it.
    TimeSpan held = 48ms;
    int presses = 1;
};

TEST_F(KeyboardTest, EveryLayoutIsInOrder) {
    const std::pair<TextBoxType, const char*> types[] = {
        {TextBoxType::Alpha, "alpha"}, {TextBoxType::Numeric, "numeric"}, {TextBoxType::AlphaNumeric, "alphanumeric"},
        {TextBoxType::Email, "email"}, {TextBoxType::Full, "full"},       {TextBoxType::Password, "password"}};
    for (const auto& [type, name] : types) {
        const Ref<TextBox> box = AddBox(type);
        // Gives the box a page of words to measure; where there is no ShowWords key, ExpectInOrder
        // skips that page.
        if (type == TextBoxType::Full)
            box->SetKeyboardWordBankWords(
                QStringLiteral("cat dog . hippopotamus bird fish cow horse mouse tiger snake zebra donkey rabbit")
                    .split(' '));
        Touch(*box);
        stage.Run(600ms);
        EXPECT_EQ(window->GetKeyboard()->Bounds().Bottom(), 768);
        ExpectInOrder(*window->GetKeyboard(), name);
        // Keyboards of other widths are only measured; the window keeps its own.
        for (const int width : {1000, 600})
            ExpectInOrder(*Make<Keyboard>(*box, width), QStringLiteral("%1-%2").arg(name).arg(width));
        box->Purge();
        stage.Frame(2);
    }
}

TEST_F(KeyboardTest, AKeyTypesOnceHoweverLongItIsHeld) {
    const Ref<TextBox> box = Open(TextBoxType::AlphaNumeric);
    // A short and a very long press type one 5 each, so nothing repeats.
    for (const TimeSpan held : {100ms, 900ms}) {
        const QPointF key = stage.CenterOf(*Key("5")->SceneObject());
        stage.MouseDown(key.x(), key.y());
        stage.Run(held);
        stage.MouseUp(key.x(), key.y());
        stage.Run(100ms);
    }
    EXPECT_EQ(box->Text(), "55");
}

TEST_F(KeyboardTest, GoesWhenADialogOpens) {
    Open(TextBoxType::Full);
    Make<ModalDialog>(*window, Make<TextResource>("Above"), 400, 300);
    stage.Run(400ms);
    EXPECT_FALSE(window->GetKeyboard());
}

TEST_F(KeyboardTest, HasFacesForABoxOfEmoji) {
    const Ref<FontDef> font = Make<FontDef>(*FontResource::Emoji(), 18, FontDefStyles::Regular);
    const Ref<TextBox> box = Make<TextBox>(*dialog, font, 250, TextBoxType::AlphaNumeric);
    box->Place(60, 100);
    stage.Frame(2);
    Touch(*box);
    stage.Run(600ms);
    stage.Click(*Key(KeyAction::ShowEmoji)->SceneObject());
    stage.Run(60ms);
    stage.Click(QStringLiteral("\U0001F601"));
    stage.Run(60ms);
    stage.Save("keyboard-emoji.png");
    const Ref<KeyboardKey> key = Key(QStringLiteral("\U0001F601"));
    // The face typed last is marked until ShowEmoji is pressed again; the Ref is kept to ask the
    // same key afterwards.
    EXPECT_EQ(key->BackColor(), Colors::LightGreen());
    stage.Click(*Key(KeyAction::ShowEmoji)->SceneObject());
    stage.Run(100ms);
    EXPECT_NE(key->BackColor(), Colors::LightGreen());
    EXPECT_EQ(box->Text(), QStringLiteral("\U0001F601"));
    // The face takes two UTF-16 units in a QString, and one Backspace has to remove both, or half
    // a character would remain.
    EXPECT_TRUE(box->OnBackspace());
    EXPECT_EQ(box->Text(), "");
}

TEST_F(KeyboardTest, LeavesNothingBehind) {
    const Ref<TextBox> box = AddBox(TextBoxType::Full);
    int before = 0;
    for (int round = 0; round < 3; ++round) {
        Touch(*box);
        stage.Run(600ms);
        box->RemoveFocus();
        stage.Run(1s);
        // The first round may create things that are kept for good, so counting starts after it.
        if (round == 0)
            before = Object::LiveCount();
    }
    EXPECT_EQ(Object::LiveCount(), before);
}

TEST_F(KeyboardTest, TypesEveryCharacterByTouch) {
    QString all;
    // From the blank to '~', the 95 printable characters of ASCII.
    for (char character = ' '; character < 127; ++character)
        all += QLatin1Char(character);
    for (const TextBoxType type : {TextBoxType::Full, TextBoxType::Password}) {
        const Ref<TextBox> box = Open(type);
        TypeByTouch(all);
        EXPECT_EQ(box->Text(), all);
        box->Purge();
        stage.Frame(2);
    }
}

TEST_F(KeyboardTest, ShiftHoldsForOneLetter) {
    const Ref<TextBox> box = Open(TextBoxType::Password);
    TypeByTouch("a");
    stage.Click(*Key(KeyAction::Shift)->SceneObject());
    // Meanwhile the first letter becomes a bullet.
    stage.Run(1500ms);
    // The change to a bullet must not release Shift; only the letter typed next does.
    EXPECT_TRUE(Key("B"));
    TypeByTouch("B");
    EXPECT_TRUE(Key("b"));
    EXPECT_EQ(box->Text(), "aB");
    stage.Click(*Key(KeyAction::Backspace)->SceneObject());
    EXPECT_EQ(box->Text(), "a");
}

TEST_F(KeyboardTest, OneSwitchIsEnough) {
    UseOneSwitch();
    const Ref<TextBox> box = AddBox(TextBoxType::Password), other = AddBox(TextBoxType::Full, 160);
    int accepted = 0;
    box->KeyboardAcceptHandler.Add(dialog, [&](TextBox&) { ++accepted; });
    dialog->Scanning()->Add(box);
    dialog->Scanning()->Add(other);
    ScanTo(box);
    stage.Run(600ms);
    // Hands that let go late or press twice type no more than others.
    const std::pair<TimeSpan, int> hands[] = {{1s, 1}, {48ms, 2}, {48ms, 1}};
    for (const auto& hand : hands) {
        // The ordinary hand comes last, because held and presses stay as they are for the rest of
        // the test.
        std::tie(held, presses) = hand;
        box->SetText("");
        TypeByOneSwitch("Ab.,");
        EXPECT_EQ(box->Text(), "Ab.,");
    }
    ASSERT_TRUE(stage.RunUntil([&] { return window->ScanManager()->CurrentScannable() == Key(":"); }, 100s));
    stage.Run(200ms);
    stage.Save("keyboard-scanned.png");
    ScanTo(Key(KeyAction::Accept));
    EXPECT_EQ(accepted, 1);
    stage.Run(1s);
    EXPECT_FALSE(window->GetKeyboard());
    // Scanning is back in the dialog.
    ScanTo(other);
    EXPECT_TRUE(other->HasFocused());
}

TEST_F(KeyboardTest, OneSwitchLeavesATextThatIsNotAccepted) {
    UseOneSwitch();
    const Ref<TextBox> box = AddBox(TextBoxType::Full);
    // Everything but "q" is refused, the empty text too, so Accept is out of use and the switch
    // has to leave by the frame.
    box->KeyboardInputValidHandler.Add(dialog, [](TextBox&, const QString& text, bool& valid) { valid = text == "q"; });
    dialog->Scanning()->Add(box);
    ScanTo(box);
    stage.Run(600ms);
    EXPECT_FALSE(Key(KeyAction::Accept)->Active());
    LeaveByOneSwitch();
    EXPECT_FALSE(window->GetKeyboard());
    ScanTo(box);
    stage.Run(600ms);
    TypeByTouch("q");
    EXPECT_TRUE(Key(KeyAction::Accept)->Active());
}

TEST_F(KeyboardTest, OneSwitchAnswersAnInputBox) {
    struct Handler : Object, IInputBoxHandler {
        void Init() {}
        void OnInputText(const QString& input) override { answers.push_back(input); }
        void OnCancelInput() override { answers.push_back("cancelled"); }
        bool VerifyInput(const QString& input, Ref<TextResource>&) override { return input == "ok"; }
        QStringList answers;
    };
    UseOneSwitch();
    // Both boxes answer to this one, so its list holds the answers in their order.
    const Ref<Handler> handler = Make<Handler>();
    const auto open = [&] {
        const Ref<InputBox> box =
            Make<InputBox>(*window, handler, Make<TextResource>("Password"), Make<TextResource>("Password:"), 0,
                           TextBoxType::Password, KeyboardAutoCaps::None);
        stage.Run(600ms);
        return box;
    };
    open();
    stage.Save("input-box.png");
    TypeByOneSwitch("ok");
    ScanTo(Key(KeyAction::Accept));
    stage.Run(1s);
    EXPECT_EQ(handler->answers, QStringList{"ok"});

    // Whoever doesn't know the password gets out again.
    const Ref<InputBox> box = open();
    // "q" is refused, so Accept can't end this and the keyboard is left by its frame; the box
    // stays open behind it for Cancel.
    TypeByOneSwitch("q");
    LeaveByOneSwitch();
    ScanTo(box->CancelButton());
    stage.Run(200ms);
    EXPECT_EQ(handler->answers, (QStringList{"ok", "cancelled"}));
}

TEST_F(KeyboardTest, ShowsABoxThatItCovers) {
    // Far enough down for the keyboard to lie over the box, whose text is then copied onto the
    // keyboard.
    dialog->SetLocation({300, 400});
    const Ref<TextBox> box = Open(TextBoxType::Password, 200);
    const Ref<Keyboard> keyboard = window->GetKeyboard();
    ASSERT_TRUE(keyboard->Mirror());
    TypeByTouch("abc");
    stage.Press(Engine::KeyLeft);
    stage.Frame(2);
    // The copy hides the password, the letter typed last included. Left has moved the cursor from
    // 3 to 2, and the copy follows.
    EXPECT_EQ(keyboard->Mirror()->Display(), QStringLiteral("\u2022\u2022\u2022"));
    EXPECT_EQ(keyboard->Mirror()->CursorIndex(), 2);
    stage.Save("keyboard-mirror.png");
    // A press on the copy changes nothing.
    stage.Click(*keyboard->Mirror()->SceneObject());
    stage.Run(1s);
    EXPECT_TRUE(box->HasFocused());
}

TEST_F(KeyboardTest, GoesWhenSomethingElseIsPressed) {
    const Ref<TextBox> box = Open(TextBoxType::Full);
    const Rect bounds = window->GetKeyboard()->Bounds();
    // A press just inside its edge belongs to the keyboard and doesn't send it away; one elsewhere
    // does.
    stage.Click(bounds.X + 3, bounds.Y + 3);
    stage.Run(1s);
    EXPECT_TRUE(window->GetKeyboard());
    stage.Click(310, 340);
    stage.Run(100ms);
    EXPECT_TRUE(window->GetKeyboard()->IsHiding());
    // Touching the box while the keyboard is on its way out calls it back to the same place.
    Touch(*box);
    stage.Run(400ms);
    EXPECT_EQ(window->GetKeyboard()->Bounds(), bounds);
    stage.Click(310, 340);
    stage.Run(400ms);
    EXPECT_FALSE(window->GetKeyboard());
    EXPECT_FALSE(NativeControl::FocusControl());
}

/// Whoever types quickly doesn't wait until the on-screen keyboard has gone.
TEST_F(KeyboardTest, KeysGoOnWhereATextIsLeft) {
    dialog->SetCloseButton(true);
    const Ref<TextBox> box = Open(TextBoxType::Full), next = AddBox(TextBoxType::Full, 200);
    box->KeyboardInputValidHandler.Add(dialog, [](TextBox&, const QString& text, bool& valid) { valid = text == "q"; });
    // The empty text isn't accepted, so the first Enter leaves the box as it is and q still lands
    // in it. The second Enter accepts q, and Tab moves on to next while the keyboard may still be
    // going.
    Press({Engine::KeyReturn, 'q'});
    EXPECT_EQ(box->Text(), "q") << "Enter was pressed too early";
    Press({Engine::KeyReturn, Engine::KeyTab});
    EXPECT_EQ(NativeControl::FocusControl(), next);
    // This box takes "a", so Enter ends the input, and Escape is left to close the dialog itself.
    Press({'a', Engine::KeyReturn, Engine::KeyEscape});
    stage.Run(1s);
    EXPECT_TRUE(dialog->Destroyed());
}

/// The dialog may be full of settings that aren't saved yet.
TEST_F(KeyboardTest, EscapePutsItAwayBeforeItLeavesTheDialog) {
    dialog->SetCloseButton(true);
    Open(TextBoxType::Password);
    // isLeft says what should have become of the dialog after this Escape: still there after the
    // first, gone after the second.
    for (const bool isLeft : {false, true}) {
        stage.Press(Engine::KeyEscape);
        stage.Run(1s);
        EXPECT_FALSE(window->GetKeyboard());
        EXPECT_EQ(dialog->Destroyed(), isLeft);
    }
}

TEST_F(KeyboardTest, WordsBringTheirOwnBlanks) {
    const Ref<TextBox> box = AddBox(TextBoxType::Full);
    box->SetKeyboardWordBankWords({"cat", "dog", "."});
    Touch(*box);
    stage.Run(600ms);
    for (const char* word : {"Bank", "cat", "dog", ".", "cat"}) {
        stage.Click(*Key(QString(word))->SceneObject());
        stage.Run(60ms);
    }
    // The first word gets a capital and no blank, dog a blank before it, the full stop none; the
    // last cat stays small even after a full stop.
    EXPECT_EQ(box->Text(), "Cat dog. cat");
    // Both cases, since Shift may be on.
    EXPECT_FALSE(Key("q") || Key("Q"));
    stage.Click(*Key("Bank")->SceneObject());
    EXPECT_TRUE(Key("q"));
    EXPECT_FALSE(Key("dog"));
}

}
}
