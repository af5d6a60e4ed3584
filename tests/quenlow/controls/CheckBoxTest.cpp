/*
 * Checks boxes, radio buttons and the groups that hold them: how presses, keys and switches change
 * a selection, which commands follow, how choices reach the stored preferences and how a group is
 * laid out. The tests share one group on the page. They read its commands through a helper that
 * also empties the list, so each check sees just what has happened since the one before.
 */
#include "DialogTest.h"

#include "controls/CheckBox.h"
#include "controls/GroupBox.h"
#include "controls/RadioButton.h"
#include "framework/Text.h"
#include "host/ScanGroup.h"
#include "users/Preference.h"

namespace Quenlow {

namespace {

Ref<TextResource> Words(const QString& text) {
    return Make<TextResource>(text);
}

struct CheckBoxTest : DialogTest {
    /// What was queued since the last time, but for the focus going from one to the other.
    std::vector<CommandInfo> Queued() {
        // Commands are queued rather than delivered at once; two frames let them reach the page.
        stage.Frame(2);
        for (const Ref<DialogItem>& item : group->Children()) {
            std::erase(page->commands, item->GotFocusCommand());
            std::erase(page->commands, item->LostFocusCommand());
        }
        // Hands over the commands and leaves an empty list behind in one step.
        return std::exchange(page->commands, {});
    }
    Preferences& Settings() { return *window->ProgramPreferences(); }

    // Needs the page, which exists by now because the members of the base class are set up first.
    Ref<GroupBox> group = Make<GroupBox>(*page, Words("Coins"), 300.0, 0.0);
};

}

TEST_F(CheckBoxTest, APressTicksABoxAndTellsItsView) {
    const Ref<CheckBox> box = group->AddCheckBox(Words("Pennies"));
    EXPECT_FALSE(box->Selected());
    Queued();
    // The order counts, since the lists are compared as a whole: the group's command comes before
    // that of the box.
    const std::vector both{group->ChildSelectedCommand(), box->SelectionCommand()};

    stage.Click("Pennies");
    EXPECT_TRUE(box->Selected());
    EXPECT_EQ(Queued(), both);
    stage.Run(500ms);
    stage.Click("Pennies");
    EXPECT_FALSE(box->Selected());
    EXPECT_EQ(Queued(), both);

    // The box is already off, so setting it again changes nothing and must queue nothing.
    box->SetSelected(false);
    EXPECT_TRUE(Queued().empty());
    box->SetSelected(true);
    EXPECT_EQ(Queued(), both);

    // Whoever slides off has thought better of it.
    const Rect row = box->ActualBounds();
    // Goes down on the box and lets go 60 below its lower edge.
    stage.Drag({row.X + 10, row.Y + 10}, {row.X + 10, row.Bottom() + 60});
    EXPECT_TRUE(box->Selected());

    box->Focus();
    NativeControl::ShowFocus();
    Queued();
    stage.Press(Engine::KeySpace);
    EXPECT_FALSE(box->Selected());

    // Switching off the group is enough to make the box inside it deaf to presses.
    group->SetActive(false);
    stage.Click("Pennies");
    EXPECT_FALSE(box->Selected());
}

/// Another box hears a quick hand at once.
TEST_F(CheckBoxTest, ATremblingHandTicksOnce) {
    const Ref<CheckBox> box = group->AddCheckBox(Words("Pennies")), below = group->AddCheckBox(Words("Nickels"));
    const auto pressEnter = [this] { stage.Press(Engine::KeyReturn); };
    const auto tap = [this] {
        stage.Click("Pennies");
        stage.Run(80ms);
    };
    const auto tapWithTwoFingers = [&] {
        const Rect row = box->ActualBounds();
        for (const int finger : {1, 2})
            stage.MouseDown(row.X + 10 * finger, row.Y + 10, finger);
        for (const int finger : {1, 2})
            stage.MouseUp(row.X + 10 * finger, row.Y + 10, finger);
    };
    const auto tapSlowly = [this] {
        const QPointF at = stage.CenterOf(*stage.Find("Pennies"));
        stage.MouseDown(at.x(), at.y());
        stage.Run(430ms);
        stage.MouseUp(at.x(), at.y());
    };
    stage.Frame(2);
    for (const std::function<void()>& press :
         std::vector<std::function<void()>>{tap, tapWithTwoFingers, tapSlowly, pressEnter}) {
        const bool before = box->Selected();
        // An even number of presses is needed here: if each of the four counted, the box would end
        // as it began and the check below would fail.
        for (int i = 0; i < 4; ++i) {
            press();
            stage.Run(100ms);
        }
        EXPECT_NE(box->Selected(), before);
        stage.Click("Nickels");
        // Both boxes start empty and change once in each round, so they agree at the start of
        // every round and "before" holds for this one too.
        EXPECT_NE(below->Selected(), before);
        stage.Run(500ms);
        // The click has moved the focus to the other box. It has to come back, because the last
        // kind of press is a key.
        box->Focus();
        NativeControl::ShowFocus();
    }
}

TEST_F(CheckBoxTest, OneRadioButtonOfAGroupIsOn) {
    const Ref<RadioButton> first = group->AddRadioButton(Words("One")), second = group->AddRadioButton(Words("Three"));
    // The first radio button added is on without anybody choosing it.
    EXPECT_EQ(group->RadioPos(), first);
    Queued();

    stage.Click("Three");
    EXPECT_EQ(group->RadioPos(), second);
    EXPECT_FALSE(first->Selected());
    EXPECT_EQ(Queued(), (std::vector{group->ChildSelectedCommand(), second->SelectionCommand()}));
    stage.Click("Three");
    EXPECT_TRUE(second->Selected());
    // Pressing the one that is on neither turns it off nor queues a command.
    EXPECT_TRUE(Queued().empty());

    // Those on their own exclude each other once they share a group.
    const Ref<RadioButton> left = Make<RadioButton>(*page, nullptr, Words("Left"), Colors::Black());
    const Ref<RadioButton> right = Make<RadioButton>(*page, nullptr, Words("Right"), Colors::Black());
    left->SetSelected(true);
    right->SetRadioGroup(left->RadioGroup());
    right->SetSelected(true);
    EXPECT_FALSE(left->Selected());
    // The button in the group box belongs to another radio group and isn't touched.
    EXPECT_TRUE(second->Selected());
}

TEST_F(CheckBoxTest, DetailsCanBeUsedOnlyWhileTheirItemIsOn) {
    const Ref<CheckBox> scan = Make<CheckBox>(*page, Words("Use switches"));
    scan->Place(400, 100);
    const Ref<CheckBox> sound = scan->AddCheckBox(Words("With sound"));
    sound->SetSelected(true);
    stage.Frame(2);
    // The detail keeps its tick while it can't be used; just its reaction to presses depends on
    // the item above it.
    EXPECT_FALSE(sound->Active());
    stage.Click("With sound");
    EXPECT_TRUE(sound->Selected());

    stage.Click("Use switches");
    EXPECT_TRUE(sound->Active());
    EXPECT_TRUE(sound->Selected());
    stage.Click("With sound");
    EXPECT_FALSE(sound->Selected());
    // The press on the detail must not reach the box that contains it.
    EXPECT_TRUE(scan->Selected());

    // Details are indented by the tab width and start right below the line of their item, which
    // grows to enclose them.
    EXPECT_EQ(sound->Location(), Point(scan->TabWidth(), scan->Height()));
    EXPECT_EQ(scan->ActualBounds().Bottom(), sound->ActualBounds().Bottom());
    scan->Purge();
    EXPECT_TRUE(sound->Destroyed());
}

TEST_F(CheckBoxTest, SettingsAreStoredWhenTheDialogAsks) {
    const Ref<BoolPreference> pennies = Make<BoolPreference>(Settings(), "Pennies", true);
    const Ref<LongPreference> length = Make<LongPreference>(Settings(), "Length", 3);
    const Ref<CheckBox> box = group->AddCheckBox(Words("Pennies"));
    box->SetPreference(*pennies);
    EXPECT_TRUE(box->Selected());
    std::vector<Ref<RadioButton>> lengths;
    for (const QString text : {"1", "3", "6"}) {
        lengths.push_back(group->AddRadioButton(Words(text)));
        lengths.back()->PreferenceSet(*length, text);
    }
    // The stored 3 matches the text of the second button, so that one is turned on instead of the
    // first.
    EXPECT_EQ(group->RadioPos(), lengths[1]);
    EXPECT_FALSE(group->PreferenceChanged());

    box->SetSelected(false);
    lengths[2]->SetSelected(true);
    EXPECT_TRUE(group->PreferenceChanged());
    // The controls have changed, but the preferences keep their old values until the group is told
    // to store them.
    EXPECT_TRUE(pennies->Value());
    EXPECT_EQ(length->Value(), 3);
    group->PreferenceUpdate();
    EXPECT_FALSE(group->PreferenceChanged());
    EXPECT_FALSE(pennies->Value());
    EXPECT_EQ(length->Value(), 6);
}

TEST_F(CheckBoxTest, AGroupStoresWhatLiesInTheGroupsWithinIt) {
    const Ref<BoolPreference> pennies = Make<BoolPreference>(Settings(), "Pennies", false);
    // The box lies two levels down, so the outer group has to look into the inner one to notice
    // and store the change.
    const Ref<CheckBox> box = Make<GroupBox>(*group, Words("Coppers"), 200.0, 0.0)->AddCheckBox(Words("Pennies"));
    box->SetPreference(*pennies);
    box->SetSelected(true);
    EXPECT_TRUE(group->PreferenceChanged());
    group->PreferenceUpdate();
    EXPECT_TRUE(pennies->Value());
}

TEST_F(CheckBoxTest, SwitchesReachABoxThatIsTickedButNotTheRadioButtonThatIsOn) {
    const Ref<CheckBox> box = group->AddCheckBox(Words("Pennies"));
    const Ref<RadioButton> on = group->AddRadioButton(Words("One")), off = group->AddRadioButton(Words("Three"));
    box->SetSelected(true);
    EXPECT_TRUE(box->WantsToScan());
    // Choosing the radio button that is on would change nothing, so a switch needn't stop there. A
    // ticked box can still be cleared.
    EXPECT_FALSE(on->WantsToScan());
    EXPECT_TRUE(off->WantsToScan());
    box->ScanSelect();
    off->ScanSelect();
    EXPECT_FALSE(box->Selected());
    EXPECT_EQ(group->RadioPos(), off);
    box->SetActive(false);
    EXPECT_FALSE(box->WantsToScan());
}

TEST_F(CheckBoxTest, KeysAloneReachEverythingInAGroup) {
    const Ref<CheckBox> first = group->AddCheckBox(Words("Pennies")), second = group->AddCheckBox(Words("Nickels"));
    const Ref<Button> after = AddButton(500);
    first->Focus();
    stage.Press(Engine::KeyTab);
    stage.Press(Engine::KeyReturn);
    // Tab has moved on to the second box before Return is pressed, so the first one stays empty.
    EXPECT_FALSE(first->Selected());
    EXPECT_TRUE(second->Selected());
    stage.Press(Engine::KeyTab);
    EXPECT_EQ(NativeControl::FocusControl(), after);
    stage.Press(Engine::KeyTab);
    // After the last control the focus starts over at the first.
    EXPECT_EQ(NativeControl::FocusControl(), first);
}

TEST_F(CheckBoxTest, AGroupGrowsWithWhatIsPlacedInIt) {
    const auto sprite = [&](double width) { return Make<NativeSprite>(*page, Quenlow::Size(width, 20)); };
    const double empty = group->Height();
    const Ref<NativeSprite> first = sprite(400), second = sprite(10);
    group->AutoPlace(*first, 2);
    group->AutoPlace(*second, 2);
    // The margin of 2 applies below the first sprite and above the second, which makes 4 between
    // them.
    EXPECT_EQ(second->Y() - first->Bounds().Bottom(), 4);
    // Each sprite adds its height of 20 and a margin of 2 on both sides: 2 * 24 = 48.
    EXPECT_EQ(group->Height(), empty + 48);
    // A group with a given width keeps it, even though the first sprite is 400 wide. The next
    // group has a width of 0 and grows sideways, but keeps its given height.
    EXPECT_EQ(group->Width(), 300);

    const Ref<GroupBox> narrow = Make<GroupBox>(*page, Words("Coins"), 0.0, 200.0);
    const Ref<NativeSprite> wide = sprite(400);
    const Ref<Text> label = narrow->AutoPlaceWithCaption(*wide, Words("A"), 10, 2);
    EXPECT_EQ(wide->X(), label->Bounds().Right() + 10);
    // The sprite is 20 high, so adding 10 gives its middle, which has to be level with the middle
    // of the caption.
    EXPECT_EQ(wide->Y() + 10, label->Y() + label->Height() / 2);
    EXPECT_GT(narrow->Width(), wide->Bounds().Right());
    EXPECT_EQ(narrow->Height(), 200);
}

TEST_F(CheckBoxTest, ACaptionThatIsTooLongBreaksIntoLines) {
    const Ref<CheckBox> box = Make<CheckBox>(*group, Words("Pay with the exact amount"), 150.0);
    EXPECT_EQ(box->Width(), 150);
    EXPECT_GT(box->Height(), 1.5 * DialogItem::GetHeight(*box->Font()));
    // The spaces around the text are dropped, and the box shrinks back to a single line.
    box->SetText(Words("  Pay  "));
    EXPECT_EQ(box->Text()->Text(), "Pay");
    EXPECT_EQ(box->Height(), DialogItem::GetHeight(*box->Font()));
}

}
