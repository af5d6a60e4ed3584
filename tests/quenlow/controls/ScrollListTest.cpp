/*
 * Checks a scrolling list of rows: selecting, removing, sorting, unfolding trees, ticking settings
 * and moving by finger, wheel and bar. The fixture owns one list of 300 by 330 on the dialog page,
 * and its helpers add rows to that list and read back which are visible. Commands caused by input
 * gather in the page's queue, which Selections() counts and then empties, so a test calls it first
 * to drop what came before. Positions are stage coordinates, so the tests rely on the list
 * standing at the origin.
 */
#include "DialogTest.h"

#include "controls/ScrollBoxContent.h"
#include "controls/ScrollList.h"
#include "controls/ScrollListCheckbox.h"
#include "controls/ScrollListTreeItem.h"
#include "users/Preference.h"

namespace Quenlow {

namespace {

struct ScrollListTest : DialogTest {
    Ref<ScrollListItem> AddRow(const QString& text) { return Make<ScrollListItem>(*list, Make<TextResource>(text)); }
    // The owner may be the list itself or another tree item, which is how nested levels are built.
    template <class T>
    Ref<ScrollListTreeItem> AddTree(T& owner, const QString& text) {
        return Make<ScrollListTreeItem>(owner, Make<TextResource>(text));
    }
    // The number in each text equals the row's index at first, so after a removal the text still
    // tells which row it was.
    void AddRows(int count) {
        for (int i = 0; i < count; ++i)
            AddRow(QString("Row %1").arg(i));
        stage.Frame(2);
    }
    /// The texts of the rows that can be seen, from top to bottom.
    QStringList Seen() {
        // Rows outside the view are inactive in the scene, and that is only up to date once frames
        // have run.
        stage.Frame(2);
        QStringList texts;
        for (const Ref<ScrollListItem>& row : list->Items())
            if (row->SceneObject()->ActiveInScene())
                texts.push_back(row->Display());
        return texts;
    }
    // Empties the whole queue, not just the selection commands, so anything else of interest has
    // to be counted before this call.
    int Selections() {
        stage.Frame(2);
        const int count = page->Count(list->SelectionCommand());
        page->commands.clear();
        return count;
    }

    Ref<ScrollList> list = Make<ScrollList>(*page, 300.0, 330.0);
};

}

TEST_F(ScrollListTest, APressSelectsARowAndAnotherOneOpensIt) {
    AddRows(5);
    const Ref<Button> open = AddButton(500);
    list->SetDoubleClickHandler(open);
    stage.Click("Row 2");
    EXPECT_EQ(list->SelectedIndex(), 2);
    EXPECT_EQ(Selections(), 1);
    // A single press must not open anything, however long one waits. The second press comes two
    // seconds later and still opens, so what counts is that the row is already selected, not the
    // speed.
    stage.Run(2s);
    EXPECT_EQ(page->buttonClicks, 0);
    stage.Click("Row 2");
    stage.Run(1s);
    EXPECT_EQ(page->buttonClicks, 1);
    // Pressing the row that is already selected reports no new selection.
    EXPECT_EQ(Selections(), 0);

    // A long press and one that moves select nothing.
    const Rect row = list->GetItem(4)->ActualBounds();
    stage.MouseDown(row.X + 50, row.Y + 10);
    stage.Run(600ms);
    stage.MouseUp(row.X + 50, row.Y + 10);
    stage.Drag({row.X + 50, row.Y + 10}, {row.X + 56, row.Y + 10}, 100ms);
    EXPECT_EQ(list->SelectedIndex(), 2);

    list->Focus();
    stage.Press(Engine::KeyDown);
    EXPECT_EQ(list->SelectedIndex(), 3);

    // Turning selection off also drops the current one, here row 3.
    list->SetWantsSelection(false);
    EXPECT_EQ(list->SelectedItem(), nullptr);
    stage.Click("Row 1");
    EXPECT_EQ(list->SelectedItem(), nullptr);
}

TEST_F(ScrollListTest, RemovingASelectedRowSelectsTheNextOne) {
    AddRows(4);
    list->SetSelectedIndex(1);
    Selections();
    list->RemoveSelected();
    // "Row 2" has moved up into index 1, the place of the removed row.
    EXPECT_EQ(list->SelectedItem()->Display(), "Row 2");
    EXPECT_EQ(Selections(), 1);
    // The rows left are 0, 2 and 3, so index 2 is "Row 3". With nothing after it, purging it moves
    // the selection back to "Row 2".
    list->SetSelectedIndex(2);
    const Ref<ScrollListItem> last = list->SelectedItem();
    last->Purge();
    EXPECT_EQ(list->SelectedItem()->Display(), "Row 2");
    // A purged row has already left the list, so there is nothing to remove and the answer is
    // false.
    EXPECT_FALSE(list->Remove(last, true));
    list->Remove(0, true);
    // The same row stays selected; its index drops from 1 to 0 because a row above it went.
    EXPECT_EQ(list->SelectedIndex(), 0);

    Selections();
    list->Clear();
    EXPECT_EQ(list->Count(), 0);
    EXPECT_EQ(list->SelectedItem(), nullptr);
    // Losing the selection counts as one change, however many rows were cleared.
    EXPECT_EQ(Selections(), 1);
}

TEST_F(ScrollListTest, RowsAreSortedByTheirTexts) {
    // Case is ignored: by character codes "Banana" would come before "apple".
    const QStringList sorted{"apple", "Banana", "cherry"};
    list->SetSort(true);
    for (const QString text : {"cherry", "apple", "Banana"})
        AddRow(text);
    EXPECT_EQ(Seen(), sorted);
    list->Clear();
    list->SetSort(false);
    list->SetSortDescending(true);
    for (const QString text : {"cherry", "apple", "Banana"})
        AddRow(text);
    EXPECT_EQ(Seen(), QStringList(sorted.rbegin(), sorted.rend()));
}

TEST_F(ScrollListTest, ATreeShowsWhatIsUnfolded) {
    const Ref<ScrollListTreeItem> march = AddTree(*list, "March"), april = AddTree(*list, "April");
    const Ref<ScrollListTreeItem> shop = AddTree(*march, "Shop");
    const Ref<ScrollListItem> apples = Make<ScrollListItem>(*shop, Make<TextResource>("Apples"));
    Make<ScrollListItem>(*march, Make<TextResource>("Coins"));
    EXPECT_EQ(Seen(), (QStringList{"March", "April"}));

    // In a list that selects, the first press selects and the next one unfolds.
    stage.Click("March");
    EXPECT_EQ(Seen(), (QStringList{"March", "April"}));
    page->commands.clear();
    stage.Click("March");
    EXPECT_EQ(Seen(), (QStringList{"March", "Shop", "Coins", "April"}));
    EXPECT_EQ(page->commands, std::vector{ScrollListTreeItem::ExpandCommand()});
    EXPECT_EQ(page->commands.front().As<ScrollListTreeItem>(), march);

    // Unfolds every level, so Shop opens too. Folding March afterwards does not fold Shop, which
    // is why Apples is back as soon as March unfolds.
    list->Expand();
    EXPECT_EQ(Seen(), (QStringList{"March", "Shop", "Apples", "Coins", "April"}));
    march->Collapse();
    EXPECT_EQ(Seen(), (QStringList{"March", "April"}));
    march->Expand();
    EXPECT_EQ(Seen(), (QStringList{"March", "Shop", "Apples", "Coins", "April"}));

    // Indexes, IndexOf and FindItemByText look at direct children only: Shop is 0 and Coins is 1.
    // ChildrenContains also searches deeper and finds Apples inside Shop.
    EXPECT_EQ(march->ChildAt(1)->Display(), "Coins");
    EXPECT_EQ(march->ChildAt(2), nullptr);
    EXPECT_EQ(march->IndexOf(apples), -1);
    EXPECT_TRUE(march->ChildrenContains(apples));
    EXPECT_EQ(march->FindItemByText("Shop"), shop);
    EXPECT_EQ(march->FindItemByText("Apples"), nullptr);

    // The selected row lies two levels below the purged one, so it is destroyed along with it and
    // the selection passes to the next row that remains.
    list->SetSelectedItem(apples);
    march->Purge();
    EXPECT_EQ(Seen(), QStringList{"April"});
    EXPECT_EQ(list->SelectedItem(), april);
    EXPECT_TRUE(apples->Destroyed());
}

TEST_F(ScrollListTest, ATickedRowStoresItsSettingAtOnce) {
    const Ref<BoolPreference> setting = Make<BoolPreference>(*window->ProgramPreferences(), "Pennies", true);
    // Without selection the first press already toggles the row instead of selecting it.
    list->SetWantsSelection(false);
    const Ref<ScrollListCheckbox> row = Make<ScrollListCheckbox>(*list, Make<TextResource>("Pennies"), setting);
    EXPECT_TRUE(row->IsChecked());
    stage.Frame(2);
    stage.Click("Pennies");
    EXPECT_FALSE(row->IsChecked());
    EXPECT_FALSE(setting->Value());
    stage.Frame(2);
    EXPECT_EQ(page->Count(row->ToggleCommand()), 1);
}

TEST_F(ScrollListTest, AListScrollsJustFarEnoughToShowARow) {
    AddRows(1000);
    const double height = list->GetItem(0)->Height();
    EXPECT_EQ(Seen().size(), std::ceil(list->Height() / height));

    const auto top = [&] {
        stage.Frame();
        return list->ScrollOffset().Y;
    };
    list->EnsureItemVisible(500);
    // The lower edge of row 500 is at 501 * height, and scrolling down stops when that edge meets
    // the bottom of the list.
    EXPECT_DOUBLE_EQ(top(), 501 * height - list->Height());
    EXPECT_EQ(Seen().back(), "Row 500");
    // Row 495 is already in view, so the offset must not change. Row 100 lies above the view and
    // is brought to its top edge instead.
    list->EnsureItemVisible(495);
    EXPECT_DOUBLE_EQ(top(), 501 * height - list->Height());
    list->EnsureItemVisible(100);
    EXPECT_DOUBLE_EQ(top(), 100 * height);
    EXPECT_EQ(Seen().front(), "Row 100");
}

TEST_F(ScrollListTest, FingerWheelAndBarScroll) {
    AddRows(100);
    const auto offset = [&] { return list->ScrollOffset().Y; };
    // A finger that rests before it is lifted leaves the list where it is.
    stage.MouseDown(100, 300);
    stage.MouseMove(100, 250);
    stage.MouseMove(100, 200);
    stage.Run(1s);
    stage.MouseUp(100, 200);
    stage.Run(1s);
    EXPECT_NEAR(offset(), 100, 1);
    EXPECT_EQ(list->SelectedItem(), nullptr);

    // One that throws it has it glide on.
    stage.Drag({100, 300}, {100, 200}, 100ms);
    const double thrown = offset();
    stage.Run(3s);
    EXPECT_GT(offset(), thrown + 50);

    // Beyond its end it springs back.
    list->SetScrollOffset({0, 0});
    stage.MouseDown(100, 100);
    stage.MouseMove(100, 200);
    EXPECT_LT(offset(), 0);
    stage.MouseUp(100, 200);
    stage.Run(1s);
    EXPECT_EQ(offset(), 0);

    // Two steps of the wheel downwards, with the pointer over the list; the sign turns round, so
    // the offset grows.
    stage.Scene().Input().StoreWheel({0, -2}, {100, 100});
    stage.Frame();
    EXPECT_EQ(offset(), 2 * ScrollBox::DefaultScrollSensitivity);

    const double end = list->Content()->Height() - list->Height();
    // At x = 290 the press lands on the bar of the 300 wide list. Dragging far below the list
    // stops at the end, and a click at 165, half of 330, goes to the middle.
    stage.Drag({290, 15}, {290, 500});
    EXPECT_DOUBLE_EQ(offset(), end);
    stage.Click(290, 165);
    EXPECT_NEAR(offset(), end / 2, 1);
}

}
