#pragma once

#include "controls/ScrollBox.h"

namespace Quenlow {

class Button;
class ScrollListItem;
class ScrollListTreeItem;

/// A list of rows that scrolls up and down. One row can be selected; pressing it once more opens it. Rows of a tree
/// fold and unfold what is below them.
class ScrollList : public ScrollBox {
public:
    void Init(View& owner, FontDef* font, double width, double height);
    void Init(View& owner, double width, double height);

    /// Queued on the view whenever something was selected, or nothing is any more.
    const CommandInfo& SelectionCommand() const { return _selectionCommand; }
    void SetSelectionCommand(const CommandInfo& command) { _selectionCommand = command; }
    /// Clicked when the selected row is pressed again.
    Ref<Button> DoubleClickHandler() const;
    void SetDoubleClickHandler(Button* button);
    bool WantsSelection() const { return _wantsSelection; }
    void SetWantsSelection(bool wants);
    /// The first press on a row of a tree selects it, even where nothing else can be selected.
    bool WantsTreeSelection() const { return _wantsTreeSelection; }
    void SetWantsTreeSelection(bool wants) { _wantsTreeSelection = wants; }

    /// Keeps the rows in the order of their texts from the next one on. The first wins if both are set.
    void SetSort(bool sort) { _sorted = sort; }
    void SetSortDescending(bool sort) { _sortDescending = sort; }

    // Rows enter the list when they are made.
    void Add(ScrollListItem& item);
    /// Puts a row behind everything that is below the row of a tree.
    void AddChild(ScrollListTreeItem& tree, ScrollListItem& child);
    /// False when the row isn't there. `dispose` purges it with all rows below it.
    bool Remove(ScrollListItem* item, bool dispose) { return Remove(IndexOf(item), dispose); }
    bool Remove(int pos, bool dispose);
    void RemoveSelected();
    void Clear();
    void MoveInList(ScrollListItem& item, int pos);

    Ref<ScrollListItem> SelectedItem() const { return _selectedItem; }
    /// Null selects nothing; a row of another list changes nothing.
    void SetSelectedItem(ScrollListItem* item);
    int SelectedIndex() const { return IndexOf(_selectedItem); }
    void SetSelectedIndex(int index);

    int Count() const { return int(_items.size()); }
    /// Null outside the list.
    Ref<ScrollListItem> GetItem(int index) const;
    const std::vector<Ref<ScrollListItem>>& Items() const { return _items; }
    /// -1 for a row that isn't in the list.
    int IndexOf(const ScrollListItem* item) const;
    bool Contains(const ScrollListItem* item) const { return IndexOf(item) >= 0; }
    /// The first row that reads so, shows this very text, or has this very object attached.
    Ref<ScrollListItem> FindItemByText(const QString& text) const;
    Ref<ScrollListItem> FindItemByText(const TextResource& text) const;
    Ref<ScrollListItem> FindItemByInfo(const Object& info) const;
    /// The rows directly below the row of a tree, and all below it.
    std::vector<Ref<ScrollListItem>> ChildrenOf(const ScrollListTreeItem& tree) const;
    std::vector<Ref<ScrollListItem>> DescendantsOf(const ScrollListTreeItem& tree) const;

    /// Scrolls in this frame just as far as needed to show the row.
    void EnsureItemVisible(ScrollListItem* item);
    void EnsureItemVisible(int pos) { EnsureItemVisible(GetItem(pos)); }
    void CenterToItem(const ScrollListItem& item);
    /// Unfolds or folds all rows of trees.
    void Expand();
    void Collapse();
    void Refresh() { UpdateContent(); }

    /// A row was pressed: selects, opens or folds it.
    virtual void OnClickItem(ScrollListItem& item);
    /// Arrow keys select another row, Enter presses the selected one.
    bool OnFocusedKeyDown(KeyDownEvent& key) override;
    void OnDestroyed() override;

protected:
    ~ScrollList() override;

    void OnUpdateContent() override;
    void OnScrolled() override;
    /// Its selected row does.
    bool ShowsFocus() const override { return true; }

private:
    /// The place behind all that is below the row of a tree.
    size_t EndOf(const ScrollListTreeItem& tree) const;
    void ToggleAll(bool expanded);
    void SelectNeighbour(int step);

    CommandInfo _selectionCommand = CommandInfo::Create();
    Weak<Button> _doubleClickHandler;
    /// Every row of a tree is followed by all that is below it.
    std::vector<Ref<ScrollListItem>> _items;
    Ref<ScrollListItem> _selectedItem;
    Weak<ScrollListItem> _ensureVisible;
    bool _sorted = false, _sortDescending = false;
    bool _wantsSelection = true, _wantsTreeSelection = false;
};

}
