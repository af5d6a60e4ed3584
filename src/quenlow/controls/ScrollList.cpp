/*
 * Keeps the rows of a list, trees included, in one flat vector where TreeLevel() tells what
 * belongs together: the descendants of a tree row are the deeper rows right behind it. Changes to
 * the rows ask for a refresh; OnUpdateContent later works out which rows are folded away, stacks
 * the others and sizes the content. A row to be shown is remembered weakly until then and becomes
 * a content focus, which ScrollBox applies in the same late frame. Clicks and the key that presses
 * the selected row meet in OnClickItem.
 */
#include "controls/ScrollList.h"

#include "controls/Button.h"
#include "controls/ScrollBoxContent.h"
#include "controls/ScrollListTreeItem.h"
#include "files/Error.h"
#include "framework/FontDef.h"
#include "framework/View.h"
#include "host/KeyEvent.h"
#include "resources/Embedded.h"

#include <algorithm>

namespace Quenlow {

ScrollList::~ScrollList() = default;

void ScrollList::Init(View& owner, FontDef* font, double width, double height) {
    ScrollBox::Init(owner, font, {width, height}, false, true);
    SetScrollBack(Embedded::GetEmbeddedSprite("box2.png"));
    SetScrollHandle(Embedded::GetEmbeddedSprite("box1.png"));
    SetScrollBackColor(Colors::White());
    SetScrollHandleColor(Colors::White());
    SetHandlePadding(0);
}

void ScrollList::Init(View& owner, double width, double height) {
    Init(owner, nullptr, width, height);
}

Ref<Button> ScrollList::DoubleClickHandler() const {
    return _doubleClickHandler.Live();
}

void ScrollList::SetDoubleClickHandler(Button* button) {
    _doubleClickHandler = button;
}

void ScrollList::SetWantsSelection(bool wants) {
    _wantsSelection = wants;
    if (!wants)
        SetSelectedItem(nullptr);
}

// Rows come and go

void ScrollList::Add(ScrollListItem& item) {
    item.MoveWith(Content(), 0, 0, 0);
    _items.push_back(&item);
    const auto comesFirst = [](const Ref<ScrollListItem>& a, const Ref<ScrollListItem>& b) {
        return a->CompareTo(*b) < 0;
    };
    // Stable sorts keep rows that compare as equal in the order they had. The descending one swaps
    // the arguments instead of reversing the result, which would turn those rows around, too.
    if (_sorted)
        std::ranges::stable_sort(_items, comesFirst);
    else if (_sortDescending)
        std::ranges::stable_sort(_items, [&](const auto& a, const auto& b) { return comesFirst(b, a); });
    Refresh();
}

void ScrollList::AddChild(ScrollListTreeItem& tree, ScrollListItem& child) {
    child.MoveWith(Content(), 0, 0, 0);
    _items.insert(_items.begin() + std::ptrdiff_t(EndOf(tree)), &child);
    Refresh();
}

// Climbs from the last row through its parents. Meeting the tree on the way means that its
// descendants reach the end of the list, so the new child goes last; otherwise the place is found
// by a search. A tree that isn't in the list also gives the end.
size_t ScrollList::EndOf(const ScrollListTreeItem& tree) const {
    // A list is mostly filled from top to bottom; then there is nothing to search.
    Ref<ScrollListItem> row = GetItem(Count() - 1);
    while (row && row != &tree)
        row = row->ParentItem();
    const int at = row ? -1 : IndexOf(&tree);
    return at < 0 ? _items.size() : size_t(at) + 1 + DescendantsOf(tree).size();
}

bool ScrollList::Remove(int pos, bool dispose) {
    const Ref<ScrollListItem> item = GetItem(pos);
    if (!item)
        return false;
    EnsureItemVisible(item);
    std::vector<Ref<ScrollListItem>> removed{item};
    // Gathered while the tree is still in the list, as DescendantsOf finds them by its place
    // there.
    if (const Ref<ScrollListTreeItem> tree = item.As<ScrollListTreeItem>())
        std::ranges::copy(DescendantsOf(*tree), std::back_inserter(removed));
    _items.erase(_items.begin() + pos, _items.begin() + pos + std::ptrdiff_t(removed.size()));

    const bool wasSelected = std::ranges::count(removed, _selectedItem);
    if (wasSelected)
        std::exchange(_selectedItem, nullptr)->SetSelected(false);
    for (const Ref<ScrollListItem>& row : removed) {
        row->SetActive(false);
        if (dispose)
            row->Purge();
    }
    // The row that moved up to pos is next, or the last one if there is none. An emptied list
    // gives -1, which SetSelectedIndex ignores.
    if (wasSelected)
        SetSelectedIndex(std::min(pos, Count() - 1));
    return true;
}

void ScrollList::RemoveSelected() {
    Remove(SelectedIndex(), true);
}

void ScrollList::Clear() {
    for (const Ref<ScrollListItem>& item : std::exchange(_items, {}))
        item->Purge();
    SetSelectedItem(nullptr);
    Refresh();
}

void ScrollList::MoveInList(ScrollListItem& item, int pos) {
    const int from = IndexOf(&item);
    if (from < 0)
        return;
    // Holds the row between erase and insert, when the vector has no reference to it.
    const Ref<ScrollListItem> moved = &item;
    _items.erase(_items.begin() + from);
    // Here pos counts in the list without the row. Of 5 rows 4 are left, so a pos of 9 becomes 4,
    // the end, and the line written reads False.
    _items.insert(_items.begin() + std::clamp(pos, 0, Count()), moved);
    Error::WriteLine(QString("%1    %2").arg(pos).arg(IndexOf(moved) == pos ? "True" : "False"));
    Refresh();
}

// Selection

void ScrollList::SetSelectedItem(ScrollListItem* item) {
    if (_selectedItem && _selectedItem == item)
        return;
    if (!item || Contains(item)) {
        if (const Ref<ScrollListItem> before = std::exchange(_selectedItem, item))
            before->SetSelected(false);
    }
    if (_selectedItem)
        _selectedItem->SetSelected(true);
    if (const Ref<View> view = Owner(); view && _selectionCommand)
        view->QueueCommand(_selectionCommand);
    if (_selectedItem)
        EnsureItemVisible(_selectedItem);
}

void ScrollList::SetSelectedIndex(int index) {
    if (const Ref<ScrollListItem> item = GetItem(index))
        SetSelectedItem(item);
}

void ScrollList::OnClickItem(ScrollListItem& item) {
    const bool isSelected = _selectedItem == &item;
    // A toggle row that can be selected takes two presses: the first selects it, the next toggles
    // it. Where it can't be selected, every press toggles.
    if (ScrollListToggle* toggle = dynamic_cast<ScrollListToggle*>(&item)) {
        const bool selects = _wantsSelection || (_wantsTreeSelection && dynamic_cast<ScrollListTreeItem*>(&item));
        if (selects && !isSelected)
            SetSelectedItem(&item);
        else
            toggle->Toggle();
        return;
    }
    if (!_wantsSelection)
        return;
    if (!isSelected)
        SetSelectedItem(&item);
    else if (const Ref<Button> opener = DoubleClickHandler())
        opener->Click(false);
}

void ScrollList::SelectNeighbour(int step) {
    int index = SelectedIndex() + step;
    if (!_selectedItem)
        index = step > 0 ? 0 : Count() - 1;
    // Skips rows that are folded away. Running past either end leaves an index without a row, so
    // the selection stays where it is.
    while (GetItem(index) && !GetItem(index)->Active())
        index += step;
    SetSelectedIndex(index);
}

bool ScrollList::OnFocusedKeyDown(KeyDownEvent& key) {
    const KeyInfo pressed = key.KeyInfo();
    if (_wantsSelection && (pressed == KeyInfo::Up() || pressed == KeyInfo::Down())) {
        SelectNeighbour(pressed == KeyInfo::Up() ? -1 : 1);
        return true;
    }
    if (!_selectedItem || !key.IsPress())
        return false;
    // The extra reference keeps the row alive if the click drops it from the selection or the
    // list.
    OnClickItem(*Ref<ScrollListItem>(_selectedItem));
    return true;
}

// Finding

Ref<ScrollListItem> ScrollList::GetItem(int index) const {
    return index >= 0 && index < Count() ? _items[size_t(index)] : nullptr;
}

int ScrollList::IndexOf(const ScrollListItem* item) const {
    const auto at = std::ranges::find(_items, item, &Ref<ScrollListItem>::Get);
    return at == _items.end() ? -1 : int(at - _items.begin());
}

Ref<ScrollListItem> ScrollList::FindItemByText(const QString& text) const {
    const auto at = std::ranges::find_if(_items, [&](const auto& row) { return row->Display() == text; });
    return at == _items.end() ? nullptr : *at;
}

Ref<ScrollListItem> ScrollList::FindItemByText(const TextResource& text) const {
    const auto at = std::ranges::find_if(_items, [&](const auto& row) { return row->Text().Get() == &text; });
    return at == _items.end() ? nullptr : *at;
}

Ref<ScrollListItem> ScrollList::FindItemByInfo(const Object& info) const {
    const auto at = std::ranges::find_if(_items, [&](const auto& row) { return row->Info().Get() == &info; });
    return at == _items.end() ? nullptr : *at;
}

std::vector<Ref<ScrollListItem>> ScrollList::DescendantsOf(const ScrollListTreeItem& tree) const {
    const int at = IndexOf(&tree);
    if (at < 0)
        return {};
    const auto begin = _items.begin() + at + 1;
    // Rows of the levels 0, 1, 2, 1, 0 in a line give the first one three descendants; the search
    // stops at the second 0.
    return {begin,
            std::find_if(begin, _items.end(), [&](const auto& row) { return row->TreeLevel() <= tree.TreeLevel(); })};
}

std::vector<Ref<ScrollListItem>> ScrollList::ChildrenOf(const ScrollListTreeItem& tree) const {
    std::vector<Ref<ScrollListItem>> rows = DescendantsOf(tree);
    std::erase_if(rows, [&](const auto& row) { return row->TreeLevel() != tree.TreeLevel() + 1; });
    return rows;
}

// Layout

void ScrollList::OnUpdateContent() {
    ScrollBox::OnUpdateContent();
    const double width = Content()->Width();
    double widest = width, y = 0;
    /// For each level of the tree whether it is folded away at the moment.
    std::vector<bool> hidden;
    for (const Ref<ScrollListItem>& row : _items) {
        const size_t level = size_t(row->TreeLevel());
        hidden.resize(std::max(hidden.size(), level + 2));
        row->SetActive(!hidden[level]);
        // A folded tree of level 0 sets hidden[1]; a tree inside it then sets hidden[2] even if it
        // is unfolded itself. Nothing sets hidden[0], so rows of level 0 stay active.
        if (const auto* tree = dynamic_cast<ScrollListTreeItem*>(row.Get()))
            hidden[level + 1] = hidden[level] || !tree->IsDown();
        if (!row->Active())
            continue;
        widest = std::max(widest, row->PreferredWidth());
        row->SetWidth(width);
        if (row->Y() != y)
            row->SetLocation({0, y});
        y += row->Height();
    }
    Content()->SetSize({widest, y});
    // Comes after the loop, because CenterToItem counts the heights of the rows that are active
    // now.
    if (const Ref<ScrollListItem> row = std::exchange(_ensureVisible, nullptr).Lock())
        CenterToItem(*row);
}

void ScrollList::OnScrolled() {
    const double top = ScrollOffset().Y, bottom = top + Height();
    // With an offset of 100 and a height of 200, a row from 80 to 100 is out of view and one from
    // 80 to 101 is in.
    for (const Ref<ScrollListItem>& row : _items)
        row->SetInView(row->Y() < bottom && row->Y() + row->Height() > top);
}

void ScrollList::EnsureItemVisible(ScrollListItem* item) {
    _ensureVisible = item;
    Refresh();
}

// Adds up the active rows above instead of reading Y, which can be out of date until the next
// update. The focus isn't forced to the origin, so a row that is fully in view moves nothing.
void ScrollList::CenterToItem(const ScrollListItem& item) {
    double y = 0;
    if (Contains(&item))
        for (const Ref<ScrollListItem>& row : _items) {
            if (row.Get() == &item)
                break;
            y += row->Active() ? row->Height() : 0;
        }
    SetContentFocus({0, y, Width(), item.Height()}, false);
}

void ScrollList::ToggleAll(bool expanded) {
    // Walks a copy, so that a Toggle which adds or removes rows can't upset the loop. Expand
    // passes false and so toggles just the folded trees.
    for (const Ref<ScrollListItem>& row : std::vector(_items))
        if (const Ref<ScrollListTreeItem> tree = row.As<ScrollListTreeItem>(); tree && tree->IsDown() == expanded)
            tree->Toggle();
    Refresh();
}

void ScrollList::Expand() {
    ToggleAll(false);
}

void ScrollList::Collapse() {
    ToggleAll(true);
}

void ScrollList::OnDestroyed() {
    _items.clear();
    _selectedItem = nullptr;
    ScrollBox::OnDestroyed();
}

}
