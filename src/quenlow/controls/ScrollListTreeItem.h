#pragma once

#include "controls/ScrollListToggle.h"

namespace Quenlow {

/// A row that shows or hides the rows below it. It starts folded.
class ScrollListTreeItem : public ScrollListToggle {
public:
    /// Queued on the view, with the row, when one of these rows was unfolded, so that its owner can fill it.
    static const CommandInfo& ExpandCommand();
    static double IconWidth();

    void Init(ScrollList& list, TextResource* text, Object* info = nullptr);
    void Init(ScrollListTreeItem& owner, TextResource* text, Object* info = nullptr);
    void Init(ScrollList& list, SpriteResource& up, SpriteResource& down, TextResource* text, Object* info = nullptr);
    void Init(ScrollListTreeItem& owner, SpriteResource& up, SpriteResource& down, TextResource* text,
              Object* info = nullptr);

    /// The rows directly below this one.
    std::vector<Ref<ScrollListItem>> Children() const;
    int IndexOf(const ScrollListItem* child) const;
    /// Null outside.
    Ref<ScrollListItem> ChildAt(int pos) const;
    bool Contains(const ScrollListItem* child) const { return IndexOf(child) >= 0; }
    /// Whether the row is below this one at any depth.
    bool ChildrenContains(const ScrollListItem* child) const;
    Ref<ScrollListItem> FindItemByText(const QString& text) const;
    Ref<ScrollListItem> FindItemByText(const TextResource& text) const;
    Ref<ScrollListItem> FindItemByInfo(const Object& info) const;
    /// Removes all rows below.
    void Clear(bool dispose);

    void Expand();
    void Collapse();
    void Toggle() override;

protected:
    int IndentLevels() const override { return TreeLevel() - 1; }
};

}
