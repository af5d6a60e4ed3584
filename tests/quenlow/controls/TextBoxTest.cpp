/*
 * Checks text boxes from key press to stored text: editing at the cursor, filtering by type,
 * length limits, passwords, the clipboard, capitals, scrolling, labels and focus. The TypingTest
 * fixture supplies the stage, the dialog and the helpers that make boxes, touch them and press
 * keys. Typed characters reach the box that has the focus, so the order of touches and Tab presses
 * decides which text changes. Tests that depend on layout run frames before touching a position,
 * and those about focus let time pass before they look at the keyboard.
 */
#include "TypingTest.h"

#include "controls/GroupBox.h"
#include "controls/TextBoxGroup.h"
#include "framework/Text.h"

namespace Quenlow {
namespace {

using Engine::KeyBackspace, Engine::KeyDelete, Engine::KeyLeft, Engine::KeyRight, Engine::KeyReturn;

using TextBoxTest = TypingTest;

TEST_F(TextBoxTest, IsEditedAtTheCursor) {
    const Ref<TextBox> box = Open(TextBoxType::Full);
    stage.Type("Helo wworld!");
    // The cursor goes from 12 to 7, just behind the second "w", which Backspace then takes away,
    // leaving it at 6.
    Press({KeyLeft, KeyLeft, KeyLeft, KeyLeft, KeyLeft, KeyBackspace});
    EXPECT_EQ(box->Text(), "Helo world!");
    // From 6 to 3, between "l" and "o"; typing moves the cursor on to 4.
    Press({KeyLeft, KeyLeft, KeyLeft});
    stage.Type("l");
    EXPECT_EQ(box->Text(), "Hello world!");
    EXPECT_EQ(box->CursorIndex(), 4);
    // From 4 to 5, behind "Hello"; the two deletions take the space and the "w" without moving the
    // cursor.
    Press({KeyRight, KeyDelete, KeyDelete});
    EXPECT_EQ(box->Text(), "Helloorld!");
    box->SetCursorIndex(0);
    // The editing methods return whether they did anything, and at the start of the text there is
    // nothing to the left.
    EXPECT_FALSE(box->OnBackspace() || box->OnLeft());
    // An index beyond the end is cut back to the length.
    box->SetCursorIndex(99);
    EXPECT_EQ(box->CursorIndex(), box->Length());
    EXPECT_FALSE(box->OnDelete() || box->OnRight());
}

TEST_F(TextBoxTest, TakesWhatItsTypeAllows) {
    // Characters a type refuses are dropped one by one and the rest is kept: "a1-2.5" becomes
    // "12.5". The caps modes change letters instead of refusing them, accented ones included.
    const struct {
        TextBoxType type;
        KeyboardAutoCaps caps;
        QString typed, taken;
    } cases[] = {
        {TextBoxType::Alpha, KeyboardAutoCaps::None, "Zo\u00eb 4.", "Zo\u00eb "},
        {TextBoxType::Numeric, KeyboardAutoCaps::None, "a1-2.5", "12.5"},
        {TextBoxType::Email, KeyboardAutoCaps::None, "(a_1~ '\u00e9@b.c", "a_1~@b.c"},
        {TextBoxType::AlphaNumeric, KeyboardAutoCaps::None, "O'Neil-2", "O'Neil-2"},
        {TextBoxType::Full, KeyboardAutoCaps::CapsOnly, "a\u00e9B", "A\u00c9B"},
        {TextBoxType::Full, KeyboardAutoCaps::LowerOnly, "aB", "ab"},
    };
    const Ref<TextBox> none;
    for (const auto& c : cases) {
        const Ref<TextBox> box = Open(c.type);
        box->SetKeyboardAutoCaps(c.caps);
        stage.Type(c.typed);
        EXPECT_EQ(box->Text(), c.taken);
        // The box has to go before the next case opens its own.
        box->Purge();
    }
}

TEST_F(TextBoxTest, LimitsItsLength) {
    const Ref<TextBox> box = Open(TextBoxType::Full);
    box->SetText(QString(400, 'a'));
    // 320 is the limit a box has before SetMaxLength is called.
    EXPECT_EQ(box->Length(), 320);
    stage.Type("b");
    EXPECT_EQ(box->Length(), 320);
    // A smaller limit also shortens the text that is already there.
    box->SetMaxLength(2);
    EXPECT_EQ(box->Text(), "aa");
    // A character that is stored as a pair is never cut in half.
    box->SetText(QStringLiteral("a\U0001F600"));
    // The face takes two UTF-16 units, which makes three with the "a". A limit of 2 would split
    // the pair, so all of it is left out.
    EXPECT_EQ(box->Text(), "a");
    box->SetMaxLength(10);
    box->SetText(QStringLiteral("a\U0001F600"));
    // One Backspace removes both units of the pair.
    EXPECT_TRUE(box->OnBackspace());
    EXPECT_EQ(box->Text(), "a");
}

TEST_F(TextBoxTest, SeveralLinesTakeWhatFits) {
    const Ref<TextBox> box = AddBox(TextBoxType::Full, 80, 3);
    // 500 characters are offered. Fewer than 300 are kept, which is below the limit of 320, so it
    // is the room on the three lines that ends the text.
    box->SetText(QStringLiteral("word ").repeated(100));
    const int length = box->Length();
    EXPECT_GT(length, 60);
    EXPECT_LT(length, 300);
    // A full box refuses further input and says so by returning false.
    EXPECT_FALSE(box->OnKeyboard(QStringLiteral(" and some more words")));
    stage.Frame(2);
    // Presses on the second line and below the last one.
    const Rect bounds = box->ActualBounds();
    stage.Click(bounds.X + 5, bounds.Y + bounds.Height / 2);
    EXPECT_GT(box->CursorIndex(), 15);
    EXPECT_LT(box->CursorIndex(), length / 2);
    stage.Save("text-lines.png");
    // A password box asked for two lines turns into an AlphaNumeric one.
    EXPECT_EQ(AddBox(TextBoxType::Password, 200, 2)->TextBoxType(), TextBoxType::AlphaNumeric);
}

TEST_F(TextBoxTest, PasswordsShowOnlyTheLastLetterForASecond) {
    const Ref<TextBox> box = Open(TextBoxType::Password);
    stage.Device().clipboard = "before";
    stage.Type("abc");
    EXPECT_EQ(box->Display(), QStringLiteral("\u2022\u2022c"));
    // The cursor moves between "b" and "c", so the readable letter is the one typed last, not the
    // last in the text.
    stage.Press(KeyLeft);
    stage.Type("d");
    EXPECT_EQ(box->Display(), QStringLiteral("\u2022\u2022d\u2022"));
    // Just over the second for which a letter stays readable.
    stage.Run(1100ms);
    EXPECT_EQ(box->Display(), QStringLiteral("\u2022\u2022\u2022\u2022"));
    EXPECT_EQ(box->Text(), "abdc");
    // Neither copying nor cutting may reach the clipboard from a password box. The text shown at
    // the end proves that cutting removed nothing either.
    PressWith(Engine::KeyLeftControl, 'c');
    PressWith(Engine::KeyLeftControl, 'x');
    EXPECT_EQ(stage.Device().clipboard, "before");
    box->SetShowPassword(true);
    EXPECT_EQ(box->Display(), "abdc");
}

TEST_F(TextBoxTest, CopiesCutsAndPastes) {
    const Ref<TextBox> box = Open(TextBoxType::Alpha);
    stage.Type("one");
    // With no selection to go by, copying and cutting take the whole text, and pasting inserts at
    // the cursor.
    PressWith(Engine::KeyLeftControl, 'c');
    PressWith(Engine::KeyRightCommand, 'v');
    EXPECT_EQ(box->Text(), "oneone");
    PressWith(Engine::KeyLeftControl, 'x');
    EXPECT_EQ(box->Text(), "");
    EXPECT_EQ(stage.Device().clipboard, "oneone");

    // Control characters would make a saved file unreadable.
    stage.Device().clipboard = QStringLiteral("a\r\nb\tc\x01\x7f 9\u00e9");
    PressWith(Engine::KeyLeftControl, 'v');
    EXPECT_EQ(box->Text(), QStringLiteral("abc 9\u00e9"));
    // The text has 6 characters, so a limit of 8 leaves room for the first two of the pasted ones.
    box->SetMaxLength(8);
    PressWith(Engine::KeyLeftControl, 'v');
    EXPECT_EQ(box->Text(), QStringLiteral("abc 9\u00e9ab"));

    const Ref<TextBox> lines = AddBox(TextBoxType::Full, 160, 3);
    lines->OnPaste();
    // A box of several lines keeps the line break, with "\\r\\n" reduced to "\\n"; the tab and the
    // other control characters are still dropped.
    EXPECT_EQ(lines->Text(), QStringLiteral("a\nbc 9\u00e9"));
    // Other shortcuts are for others.
    PressWith(Engine::KeyLeftControl, 'a');
    EXPECT_EQ(box->Text(), QStringLiteral("abc 9\u00e9ab"));
}

TEST_F(TextBoxTest, KnowsWhereCapitalsBelong) {
    // After punctuation a capital needs at least one space in between: "a. " asks for one, "a."
    // does not. An empty text counts as the start of a sentence in each mode but LowerOnly.
    const struct {
        KeyboardAutoCaps caps;
        const char* text;
        bool capital;
    } cases[] = {
        {KeyboardAutoCaps::FirstLetter, "", true},
        {KeyboardAutoCaps::FirstLetter, "a ", false},
        {KeyboardAutoCaps::FirstAfterSpace, "", true},
        {KeyboardAutoCaps::FirstAfterSpace, "a ", true},
        {KeyboardAutoCaps::FirstAfterSpace, "a", false},
        {KeyboardAutoCaps::FirstAfterPunctuation, "", true},
        {KeyboardAutoCaps::FirstAfterPunctuation, "a. ", true},
        {KeyboardAutoCaps::FirstAfterPunctuation, "a!  ", true},
        {KeyboardAutoCaps::FirstAfterPunctuation, "a ", false},
        {KeyboardAutoCaps::FirstAfterPunctuation, "a.", false},
        {KeyboardAutoCaps::CapsOnly, "a", true},
        {KeyboardAutoCaps::LowerOnly, "", false},
    };
    const Ref<TextBox> box = AddBox(TextBoxType::Full);
    for (const auto& c : cases) {
        box->SetKeyboardAutoCaps(c.caps);
        box->SetText(c.text);
        EXPECT_EQ(box->AutoCaps(), c.capital) << int(c.caps) << " \"" << c.text << '"';
    }
}

TEST_F(TextBoxTest, APressPutsTheCursorAtTheNearestGap) {
    const Ref<TextBox> box = Open(TextBoxType::Full);
    box->SetText("WWWW");
    stage.Frame(2);
    // Four equal letters make the gaps evenly spaced, so presses can be given in letter widths.
    const double letter = box->Font()->MeasureString(QStringLiteral("WWWW"), -1, TextJustify::Left).Width / 4;
    // The text begins one space's width inside the box.
    const double start = box->Font()->SpaceWidth();
    // The nearer gap wins: 2.3 letters give 2 and 2.8 give 3. A press at 6, behind the text, gives
    // its end, 4.
    const std::pair<double, int> presses[] = {{0.3, 0}, {0.7, 1}, {2.3, 2}, {2.8, 3}, {6, 4}};
    for (const auto& [letters, index] : presses) {
        Touch(*box, start + letters * letter);
        EXPECT_EQ(box->CursorIndex(), index) << letters;
    }
}

TEST_F(TextBoxTest, ALongTextFollowsTheCursor) {
    const Ref<TextBox> box = Open(TextBoxType::Full);
    box->SetText(QStringLiteral("0123456789").repeated(8));
    stage.Frame(2);
    // 80 characters do not fit. A press near the right edge meets the end of the text, so the view
    // has followed the cursor there; one near the left edge finds a character past 40.
    Touch(*box, 245);
    EXPECT_EQ(box->CursorIndex(), 80);
    Touch(*box, 5);
    EXPECT_GT(box->CursorIndex(), 40);
    stage.Save("text-long.png");
    // Moving the cursor to the start brings the view back, so the right edge now shows a character
    // before 40.
    box->SetCursorIndex(0);
    stage.Frame(2);
    Touch(*box, 245);
    EXPECT_LT(box->CursorIndex(), 40);
    // Once the text fits, all of it can be seen again.
    box->SetText("01");
    stage.Frame(2);
    Touch(*box, 5);
    EXPECT_EQ(box->CursorIndex(), 0);
}

TEST_F(TextBoxTest, StandsBesideItsLabel) {
    const Ref<GroupBox> group = Make<GroupBox>(*dialog, Make<TextResource>("Student"), 400, 0);
    group->Place(60, 80);
    const Ref<TextBox> name = Make<TextBox>(*group, Make<TextResource>("Name:"), 200, TextBoxType::Full);
    const Ref<TextBox> town = Make<TextBox>(*group, Make<TextResource>("Town:"), 200, TextBoxType::Full);
    stage.Frame(2);
    stage.Save("text-group.png");
    EXPECT_GE(town->Y(), name->Bounds().Bottom());
    // The label has to move along and keep its spacing to the box.
    name->Place(name->X() + 50, name->Y());
    stage.Frame(2);
    EXPECT_EQ(name->CaptionLabel()->Bounds().Right() + TextBox::GetCaptionSpacing(name->Font()), name->X());

    const Ref<Text> label = Make<Text>(*dialog, Make<TextResource>("Street:"));
    label->Place(60, 220, 5);
    const Ref<TextBox> street = AddBox(TextBoxType::Full);
    // The box places itself to the right of the label and takes it over as its caption, so purging
    // the box removes the label as well.
    street->PlaceWithCaption(label);
    stage.Frame(2);
    EXPECT_GT(street->X(), label->Bounds().Right());
    street->Purge();
    stage.Frame();
    EXPECT_FALSE(stage.Shows("Street:"));
}

TEST_F(TextBoxTest, OneBoxAtATimeHasTheFocus) {
    const Ref<TextBox> first = Open(TextBoxType::Full), second = AddBox(TextBoxType::Full, 160);
    stage.Type("a");
    stage.Press(Engine::KeyTab);
    stage.Type("b");
    Touch(*first);
    stage.Type("c");
    // Going back from the first box wraps round to the last, so "d" lands in the second.
    PressWith(Engine::KeyLeftShift, Engine::KeyTab);
    stage.Run(1s);
    stage.Type("d");
    EXPECT_EQ(first->Text(), "ac");
    EXPECT_EQ(second->Text(), "bd");
    EXPECT_FALSE(first->Keyboard());
    EXPECT_TRUE(second->Keyboard());

    // A box that is switched off gives up both the focus and its keyboard.
    second->SetActive(false);
    stage.Run(1s);
    EXPECT_FALSE(second->Keyboard());
    EXPECT_FALSE(NativeControl::FocusControl());

    const Ref<TextBoxGroup> group = Make<TextBoxGroup>();
    second->SetActive(true);
    group->AddTextBoxes({first, second});
    // No box has the focus at this point, so the group begins with its first one.
    group->TabToNextTextBox(false);
    EXPECT_TRUE(first->HasFocused());
    group->TabToNextTextBox(true);
    EXPECT_TRUE(second->HasFocused());
    group->TabToNextTextBox(false);
    EXPECT_TRUE(first->HasFocused());
}

TEST_F(TextBoxTest, EnterAcceptsAndMayCloseTheDialog) {
    const Ref<TextBox> box = Open(TextBoxType::Full);
    int accepted = 0;
    box->KeyboardAcceptHandler.Add(dialog, [&](TextBox& sender) {
        ++accepted;
        EXPECT_EQ(sender.Text(), "ok");
        // The dialog goes while the key press is still being handled, so accepting must cope with
        // losing it and still leave no keyboard or focus behind.
        dialog->Purge();
    });
    stage.Type("ok");
    stage.Press(KeyReturn);
    EXPECT_EQ(accepted, 1);
    stage.Run(1s);
    EXPECT_FALSE(window->GetKeyboard());
    EXPECT_FALSE(NativeControl::FocusControl());
}

TEST_F(TextBoxTest, TabGoesOnBehindABoxThatEnterHasFinished) {
    const Ref<TextBox> name = Open(TextBoxType::Full), town = AddBox(TextBoxType::Full, 160);
    // Presses a key, lets the change of focus finish and returns the control that has it then, or
    // null.
    const auto next = [this](int key) {
        stage.Press(key);
        stage.Run(600ms);
        return NativeControl::FocusControl();
    };
    EXPECT_FALSE(next(KeyReturn));
    // Enter left nothing focused, but the place is remembered: Tab goes on from "name" to the box
    // after it.
    EXPECT_EQ(next(Engine::KeyTab), town);
    // What was only interrupted goes on.
    Make<ModalDialog>(*window, Make<TextResource>("Above"), 400, 300)->Purge();
    stage.Run(600ms);
    // Town had the focus when the other dialog came up, so Tab gives it back to town and does not
    // move on to "name".
    EXPECT_EQ(next(Engine::KeyTab), town);
    // The only box there is can be used again.
    name->Purge();
    EXPECT_FALSE(next(KeyReturn));
    EXPECT_EQ(next(Engine::KeyTab), town);
}

TEST_F(TextBoxTest, AFurtherBoxAndAClearButtonEmptyIt) {
    const Ref<TextBox> country = AddBox(TextBoxType::Full), town = AddBox(TextBoxType::Full, 160);
    country->SetText("France");
    // Town now depends on country: it is emptied when it is entered after the country's text has
    // changed. Visiting country without a change keeps "Paris".
    town->SetParentTextBox(country);
    Touch(*town);
    stage.Type("Paris");
    Touch(*country);
    Touch(*town);
    EXPECT_EQ(town->Text(), "Paris");
    country->SetText("Italy");
    Touch(*country);
    Touch(*town);
    EXPECT_EQ(town->Text(), "");

    country->SetHasClearButton(true);
    stage.Frame(2);
    stage.Save("text-clear.png");
    // Town has the focus before this click, so clearing must also move the focus to country.
    stage.Click(*country->ClearButton()->SceneObject());
    stage.Run(200ms);
    EXPECT_EQ(country->Text(), "");
    EXPECT_TRUE(country->HasFocused());
}

}
}
