/*
 * Lets a row fold and unfold and gives access to the rows below it. The row keeps no children
 * itself: Children() asks the list each time, and the searches and positions work on that answer.
 * Once the row has left its list, they find nothing. Expand and Collapse both go through Toggle,
 * which changes the state first and then tells the list and the view.
 */
#include "controls/ScrollListTreeItem.h"

#include "controls/ScrollList.h"
#include "framework/View.h"
#include "resources/Embedded.h"

#include <algorithm>

namespace Quenlow {

namespace {

template <class Matches>
Ref<ScrollListItem> FindIn(const std::vector<Ref<ScrollListItem>>& rows, Matches matches) {
    // Takes the first match in the list's order. The returned Ref is a copy, so it outlives a
    // temporary vector passed in.
    const auto found = std::ranges::find_if(rows, [&](const Ref<ScrollListItem>& row) { return matches(*row); });
    return found == rows.end() ? nullptr : *found;
}

}

const CommandInfo& ScrollListTreeItem::ExpandCommand() {
    // Made at the first call and shared by all tree rows; the subcommand in Toggle says which row
    // it was.
    static const CommandInfo command = CommandInfo::Create();
    return command;
}

double ScrollListTreeItem::IconWidth() {
    // Measured on the closed picture that is built in, also for rows that were given pictures of
    // their own, so that Indent() is the same throughout.
    return Embedded::TreeClosed()->DefaultSize().Width;
}

void ScrollListTreeItem::Init(ScrollList& list, TextResource* text, Object* info) {
    Init(list, *Embedded::TreeClosed(), *Embedded::TreeExpanded(), text, info);
}

void ScrollListTreeItem::Init(ScrollListTreeItem& owner, TextResource* text, Object* info) {
    Init(owner, *Embedded::TreeClosed(), *Embedded::TreeExpanded(), text, info);
}

void ScrollListTreeItem::Init(ScrollList& list, SpriteResource& up, SpriteResource& down, TextResource* text,
                              Object* info) {
    ScrollListToggle::Init(list, up, down, text, info);
}

void ScrollListTreeItem::Init(ScrollListTreeItem& owner, SpriteResource& up, SpriteResource& down, TextResource* text,
                              Object* info) {
    ScrollListToggle::Init(owner, up, down, text, info);
}

std::vector<Ref<ScrollListItem>> ScrollListTreeItem::Children() const {
    const Ref<ScrollList> list = List();
    return list ? list->ChildrenOf(*this) : std::vector<Ref<ScrollListItem>>();
}

// Counts direct children only, from 0; -1 means the row is not among them.
int ScrollListTreeItem::IndexOf(const ScrollListItem* child) const {
    const std::vector<Ref<ScrollListItem>> children = Children();
    const auto at = std::ranges::find(children, child, &Ref<ScrollListItem>::Get);
    return at == children.end() ? -1 : int(at - children.begin());
}

Ref<ScrollListItem> ScrollListTreeItem::ChildAt(int pos) const {
    const std::vector<Ref<ScrollListItem>> children = Children();
    return pos >= 0 && pos < int(children.size()) ? children[size_t(pos)] : nullptr;
}

bool ScrollListTreeItem::ChildrenContains(const ScrollListItem* child) const {
    const Ref<ScrollList> list = List();
    // Unlike Contains(), this looks through rows of any depth.
    return list && std::ranges::count(list->DescendantsOf(*this), child, &Ref<ScrollListItem>::Get);
}

Ref<ScrollListItem> ScrollListTreeItem::FindItemByText(const QString& text) const {
    return FindIn(Children(), [&](const ScrollListItem& row) { return row.Display() == text; });
}

Ref<ScrollListItem> ScrollListTreeItem::FindItemByText(const TextResource& text) const {
    // Compares the resource itself, not its words: another resource with the same text doesn't
    // match.
    return FindIn(Children(), [&](const ScrollListItem& row) { return row.Text().Get() == &text; });
}

Ref<ScrollListItem> ScrollListTreeItem::FindItemByInfo(const Object& info) const {
    // Also by identity. A row without an attached object never matches.
    return FindIn(Children(), [&](const ScrollListItem& row) { return row.Info().Get() == &info; });
}

void ScrollListTreeItem::Clear(bool dispose) {
    const Ref<ScrollList> list = List();
    // Children() returns a vector of its own, so removing rows doesn't disturb the loop. It is
    // empty without a list, so `list` is not used when null.
    for (const Ref<ScrollListItem>& child : Children())
        list->Remove(child, dispose);
}

void ScrollListTreeItem::Expand() {
    // An unfolded row stays as it is, and ExpandCommand isn't queued a second time.
    if (!IsDown())
        Toggle();
}

void ScrollListTreeItem::Collapse() {
    if (IsDown())
        Toggle();
}

void ScrollListTreeItem::Toggle() {
    ScrollListToggle::Toggle();
    if (const Ref<ScrollList> list = List())
        list->EnsureItemVisible(this);
    // IsDown() already gives the new state here, so the command goes out on unfolding and not on
    // folding.
    if (const Ref<View> view = Owner(); view && IsDown())
        view->QueueCommand(ExpandCommand().SubCommand(this));
}

}
