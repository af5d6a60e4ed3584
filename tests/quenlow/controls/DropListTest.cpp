/*
 * Opens drop lists by press, key and switch, chooses entries and checks what is shown and how
 * often a change is reported. The fixture offers three names to choose from and a helper that
 * counts the selection commands and then clears the page's list. Presses need a pause between
 * them, or they are taken for the trembling of a hand.
 */
#include "DialogTest.h"

#include "controls/DropList.h"
#include "controls/GroupBox.h"
#include "framework/Text.h"
#include "host/ScanGroup.h"

namespace Quenlow {

namespace {

struct DropListTest : DialogTest {
    Ref<DropList> Add(const std::vector<DropListItem>& data, double y = 100) {
        const Ref<DropList> list = Make<DropList>(*page, data, 200.0, 300.0);
        list->Place(300, y);
        stage.Frame(2);
        return list;
    }
    int Changes(const DropList& list) {
        stage.Frame(2);
        const int count = page->Count(list.SelectionCommand());
        // Clears everything the page has noted, so the next count starts from zero.
        page->commands.clear();
        return count;
    }

    Ref<TextResource> ann = Make<TextResource>("Ann"), ben = Make<TextResource>("Ben"),
                      cleo = Make<TextResource>("Cleo");
};

}

TEST_F(DropListTest, APressOpensTheListAndAnotherOneChooses) {
    const Ref<DropList> list = Add({ann, ben, cleo});
    EXPECT_EQ(list->SelectionData(), ann);
    // Choosing the first entry while the list is being built already counts as a change.
    EXPECT_EQ(Changes(*list), 1);

    stage.Click("Ann");
    stage.Frame(2);
    EXPECT_TRUE(list->IsOpen());
    stage.Click("Cleo");
    stage.Frame(2);
    EXPECT_FALSE(list->IsOpen());
    EXPECT_EQ(list->SelectionText(), "Cleo");
    EXPECT_EQ(Changes(*list), 1);

    // Clicks of a head mouse are over at once.
    stage.Run(600ms);
    const auto clickAtOnce = [&](const char* name) {
        const QPointF at = stage.CenterOf(*stage.Find(name));
        // Stores the press directly in the input and releases it right after, so both reach the
        // list together.
        stage.Scene().Input().StorePointer(0, Engine::Input::Phase::Press, at);
        stage.MouseUp(at.x(), at.y());
        stage.Run(600ms);
    };
    clickAtOnce("Cleo");
    EXPECT_TRUE(list->IsOpen());
    clickAtOnce("Cleo");
    EXPECT_FALSE(list->IsOpen());

    // Slow and trembling hands choose, too.
    stage.Run(600ms);
    // If each tap toggled the list, four of them would leave it closed. It has to stay open after
    // the first.
    for (int tap = 0; tap < 4; ++tap) {
        Press(*list);
        stage.Run(150ms);
    }
    EXPECT_TRUE(list->IsOpen());
    list->Close();
    const auto choose = [&](const char* name, TimeSpan held, double way) {
        stage.Run(600ms);
        Press(*list);
        stage.Frame(2);
        const QPointF at = stage.CenterOf(*stage.Find(name));
        stage.MouseDown(at.x(), at.y());
        stage.Run(held);
        // Slides sideways by the given way and half as far down: 12 across and 6 down must still
        // choose the entry.
        stage.MouseMove(at.x() + way, at.y() + way / 2);
        stage.Frame();
        stage.MouseUp(at.x() + way, at.y() + way / 2);
        stage.Frame(2);
        return list->SelectionText();
    };
    EXPECT_EQ(choose("Ben", 700ms, 0), "Ben");
    EXPECT_EQ(choose("Cleo", 100ms, 12), "Cleo");
    // Just Ben and then Cleo count. Choosing Cleo earlier, when she was already chosen, reported
    // nothing.
    EXPECT_EQ(Changes(*list), 2);

    // What lies beside the open list isn't pressed; the list closes.
    const Ref<Button> button = AddButton(700);
    stage.Run(600ms);
    Press(*list);
    stage.Frame(2);
    Press(*button);
    stage.Frame(2);
    EXPECT_FALSE(list->IsOpen());
    EXPECT_EQ(page->buttonClicks, 0);
    EXPECT_EQ(Changes(*list), 0);

    Press(*list);
    // The list goes while it is open, and its entries must leave the screen with it.
    list->Purge();
    stage.Frame(2);
    EXPECT_FALSE(stage.Shows("Ben"));
}

TEST_F(DropListTest, KeysChooseToo) {
    const Ref<DropList> list = Add({ann, ben, cleo});
    list->Focus();
    stage.Press(Engine::KeyDown);
    // With the list closed an arrow key chooses at once. With the list open it just moves the
    // mark, and Return makes the choice.
    EXPECT_EQ(list->SelectionText(), "Ben");
    stage.Press(Engine::KeyReturn);
    EXPECT_TRUE(list->IsOpen());
    stage.Press(Engine::KeyDown);
    EXPECT_EQ(list->SelectionText(), "Ben");
    stage.Press(Engine::KeyReturn);
    EXPECT_EQ(list->SelectionText(), "Cleo");
    EXPECT_EQ(NativeControl::FocusControl(), list);
}

TEST_F(DropListTest, ASwitchChoosesTheNextEntry) {
    const Ref<DropList> list = Add({ann, ben});
    page->Scanning()->Add(list);
    EXPECT_TRUE(list->WantsToScan());
    list->ScanSelect();
    EXPECT_EQ(list->SelectionText(), "Ben");
    // After the last entry the switch starts over at the first.
    list->ScanSelect();
    EXPECT_EQ(list->SelectionText(), "Ann");

    // A list that somebody else has opened is scanned, too.
    list->Open();
    stage.Frame(2);
    // The open list is the top view now and offers each entry to the switch.
    const std::vector<Ref<IScannable>> choices = window->TopView()->Scanning()->List();
    ASSERT_EQ(choices.size(), 2u);
    choices[1]->ScanSelect();
    EXPECT_EQ(list->SelectionText(), "Ben");
    EXPECT_FALSE(list->IsOpen());
}

TEST_F(DropListTest, RemovingKeepsTheChosenEntry) {
    // With Ben chosen, removing Ann keeps Ben and reports nothing. When the chosen entry itself
    // goes, the next one takes its place, also without a report: Ann gives way to Ben. If the last
    // entry was chosen, the one before it follows, and that is reported once.
    struct {
        int chosen, removed;
        QString shown;
        int changes;
    } const cases[] = {
        {1, 0, "Ben", 0}, {1, 2, "Ben", 0}, {0, 0, "Ben", 0}, {1, 1, "Cleo", 0}, {2, 2, "Ben", 1},
    };
    for (const auto& [chosen, removed, shown, changes] : cases) {
        const std::vector<DropListItem> data{ann, ben, cleo};
        const Ref<DropList> list = Add(data);
        list->SetSelection(chosen);
        // Throws away the reports from building the list and from the choice, so just the removal
        // is counted.
        Changes(*list);
        EXPECT_TRUE(list->Remove(data[size_t(removed)].Data));
        EXPECT_EQ(list->SelectionText(), shown) << chosen << removed;
        EXPECT_EQ(Changes(*list), changes) << chosen << removed;
        list->Purge();
    }
    const Ref<DropList> list = Add({ann});
    EXPECT_FALSE(list->Remove(ben));
    EXPECT_TRUE(list->Remove(ann));
    EXPECT_EQ(list->SelectionText(), "");
    EXPECT_EQ(list->SelectionData(), nullptr);
}

TEST_F(DropListTest, EntriesAreFoundByObjectOrText) {
    const Ref<DropList> list = Add({ann, QString("2026"), cleo});
    list->SetSelectionData(cleo);
    EXPECT_EQ(list->Selection(), 2);
    // Ben isn't in this list, so the selection stays at 2.
    list->SetSelectionData(ben);
    EXPECT_EQ(list->Selection(), 2);
    list->SetSelectionText("2026");
    EXPECT_EQ(list->Selection(), 1);
    // A selection of -1 means that nothing is chosen.
    list->SetSelection(-1);
    EXPECT_EQ(list->SelectedItem(), nullptr);
    EXPECT_EQ(list->SelectionText(), "");
}

TEST_F(DropListTest, TheCaptionGoesWhereTheListGoes) {
    const Ref<GroupBox> group = Make<GroupBox>(*page, Make<TextResource>("Voice"), 400.0, 0.0);
    const Ref<DropList> list = Make<DropList>(*group, Make<TextResource>("Speaker"), 200.0, 0.0);
    const double gap = list->X() - list->Label()->Bounds().Right();
    EXPECT_EQ(gap, list->Font()->Height());
    list->Place(200, 80);
    stage.Frame(2);
    // The caption has moved along and keeps its distance to the list.
    EXPECT_EQ(list->Label()->Bounds().Right() + gap, 200);
    list->SetVisible(false);
    EXPECT_FALSE(stage.Shows("Speaker"));
    const Ref<Text> label = list->Label();
    list->Purge();
    EXPECT_TRUE(label->Destroyed());
}

TEST_F(DropListTest, ALongListStaysOnTheScreenAndShowsTheChosenEntry) {
    std::vector<DropListItem> names;
    for (int i = 0; i < 100; ++i)
        names.push_back(QString("Student %1").arg(i));
    // Placed low on the screen, so that 100 names can't fit below it.
    const Ref<DropList> list = Add(names, 700);
    list->SetSelection(60);
    list->Open();
    stage.Frame(3);
    const Ref<Engine::Node> row = stage.Find("Student 60");
    ASSERT_TRUE(row);
    // The chosen row appears above the place of the list itself.
    EXPECT_LT(stage.CenterOf(*row).y(), 700);
    // The list is scrolled to the chosen entry, which leaves the first one out of sight.
    EXPECT_FALSE(stage.Shows("Student 0"));
}

}
