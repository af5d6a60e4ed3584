#pragma once

#include "controls/TabButton.h"
#include "controls/TabView.h"

namespace Quenlow {

/// A strip of tabs with a page below it for each of them.
class TabControl : public View {
public:
    /// The gap between neighbouring tabs.
    static constexpr double TabSpacing = 1;

    /// Unselected tabs take the theme's colour when none is given.
    void Init(View& owner, FontDef* font, double width, double height, std::optional<Color> inactive = {});
    void Init(View& owner, FontDef* font, double width, double height, Color caption, Color active, Color inactive,
              Color rollover);

    const CommandInfo& Command() const { return _command; }
    void SetCommand(const CommandInfo& command) { _command = command; }
    const Ref<FontDef>& Font() const { return _font; }
    Color InactiveColor() const { return _inactive; }
    Color ActiveColor() const { return _active; }
    Color RolloverColor() const { return _rollover; }
    Color CaptionColor() const { return _caption; }
    void SetCaptionColor(Color color) { _caption = color; }
    /// How large pages are.
    Quenlow::Size ChildSize() const { return _childSize; }

    /// Adds a page at the end of the strip, or before another tab. The first one is selected.
    Ref<TabButton> AddTab(TextResource& text, TabView& page, TextResource* rolloverHelp = nullptr,
                          TabButton* insertBefore = nullptr);
    /// The same with the tab, and those that follow, starting at `startX`.
    Ref<TabButton> AddTab(TextResource& text, TabView& page, double startX, TextResource* rolloverHelp = nullptr,
                          TabButton* insertBefore = nullptr);

    // The same with letters in `CaptionColor`.
    Ref<TabButton> AddTabWithCaptionColor(TextResource& text, TabView& page, TextResource* rolloverHelp = nullptr,
                                          TabButton* insertBefore = nullptr);
    Ref<TabButton> AddTabWithCaptionColor(TextResource& text, TabView& page, double startX,
                                          TextResource* rolloverHelp = nullptr, TabButton* insertBefore = nullptr);

    const std::vector<Ref<TabButton>>& GetTabs() const { return _tabs; }
    int Count() const { return int(_tabs.size()); }
    Ref<TabButton> Item(int position) const { return _tabs.at(size_t(position)); }
    Ref<TabButton> Selected() const;
    /// Shows the tab's page; none hides all pages.
    void SetSelected(TabButton* tab);
    /// -1 when no tab is selected.
    int SelectedPos() const;
    void SetSelectedPos(int position);

    /// Asks the pages, from the last to the first, until one refuses.
    bool OnOk();
    void Purge() override;

private:
    /// Shows or hides the tab and its page.
    void Show(int position, bool selected);

    CommandInfo _command;
    Ref<FontDef> _font;
    Color _inactive, _active, _rollover, _caption;
    Quenlow::Size _childSize;
    std::vector<Ref<TabButton>> _tabs;
    double _nextTabX = 0;
};

}
