#pragma once

#include "framework/NativeSprite.h"
#include "geometry/Colors.h"
#include "geometry/Padding.h"

namespace Quenlow {

class ScrollList;
class ScrollListTreeItem;
class Sprite;

/// A row of a list: an icon if it has one, and a text or anything else that can be seen.
class ScrollListItem : public NativeSprite {
public:
    static constexpr int MinimumTreeLevel = 1;
    /// Between the icon and what follows it.
    static constexpr double Spacing = 4;
    static constexpr Quenlow::Padding RowPadding{4, 2, 4, 2};
    /// How far each level of a tree is indented.
    static double Indent();

    // At the end of a list. The attached object is for the list's owner, who finds the row by it.
    void Init(ScrollList& list, TextResource* text, Object* info = nullptr);
    void Init(ScrollList& list, SpriteResource* icon, TextResource* text, Object* info = nullptr);
    void Init(ScrollList& list, NativeSprite& visual, Object* info = nullptr);
    void Init(ScrollList& list, SpriteResource* icon, NativeSprite& visual, Object* info = nullptr);
    // Below a row of a tree.
    void Init(ScrollListTreeItem& owner, TextResource* text, Object* info = nullptr);
    void Init(ScrollListTreeItem& owner, SpriteResource* icon, TextResource* text, Object* info = nullptr);
    void Init(ScrollListTreeItem& owner, NativeSprite& visual, Object* info = nullptr);
    void Init(ScrollListTreeItem& owner, SpriteResource* icon, NativeSprite& visual, Object* info = nullptr);

    const Ref<Object>& Info() const { return _info; }
    int TreeLevel() const { return _treeLevel; }
    const Ref<NativeSprite>& Visual() const { return _visual; }
    Ref<ScrollList> List() const { return _list.Lock(); }
    /// The row of a tree under which this one was made.
    Ref<ScrollListTreeItem> ParentItem() const;

    /// Null when the row shows something else than a text.
    Ref<TextResource> Text() const;
    void SetText(TextResource* text);
    /// What the row is found and sorted by; its text unless something else is set.
    QString Display() const;
    void SetDisplay(const QString& display) { _display = display; }
    QString ToString() const { return Display(); }
    /// Below 0 when this row comes first; capitals don't matter.
    virtual int CompareTo(const ScrollListItem& other) const;

    /// Whether the row is shown. A hidden one, such as those of a folded tree, takes no room.
    bool Active() const { return _shown; }
    void SetActive(bool shown);
    double PreferredWidth() const { return _preferredWidth; }

    virtual bool Selected() const { return _selected; }
    /// Only shows it; the list selects.
    virtual void SetSelected(bool selected);
    Quenlow::Color SelectedBackColor() const { return _selectedBackColor; }
    void SetSelectedBackColor(Quenlow::Color color);
    void SetIconColor(Quenlow::Color color);
    /// Without a colour the text has the usual one.
    void SetForeground(std::optional<Quenlow::Color> color);
    bool FontIsEmoji() const;

    void OnMouseDown(Point mouse, int clicks) override;
    void OnMouseUp(Point mouse) override;
    void Purge() override;
    void OnDestroyed() override;

protected:
    ~ScrollListItem() override;

    /// How many levels the content is indented: that of other rows stands below the text of a tree's.
    virtual int IndentLevels() const { return _treeLevel; }
    const Ref<Sprite>& Icon() const { return _icon; }

private:
    friend class ScrollList;

    void Build(ScrollList& list, SpriteResource* icon, NativeSprite& visual, Object* info, int treeLevel);
    static Ref<NativeSprite> CreateVisual(ScrollList& list, TextResource* text);
    void LayOut();
    /// Rows out of view cost nothing.
    void SetInView(bool inView);

    Ref<Object> _info;
    Weak<ScrollList> _list;
    Weak<ScrollListTreeItem> _parentItem;
    Ref<Sprite> _icon;
    Ref<NativeSprite> _visual;
    QString _display;
    std::optional<Quenlow::Color> _foreground;
    /// White letters can be read on it.
    Quenlow::Color _selectedBackColor{24, 100, 160};
    int _treeLevel = MinimumTreeLevel;
    double _preferredWidth = 0;
    bool _selected = false;
    bool _shown = true;
    bool _inView = true;

    Point _mouseDownPos = Point::Empty();
    std::optional<TimeSpan> _mouseDownTime;
};

}
