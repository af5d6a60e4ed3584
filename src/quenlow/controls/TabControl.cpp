/*
 * Lays out a strip of tabs and puts their pages, all at the same place, below it. Which tab is
 * selected is kept in the tabs' own push states; Show changes that state, the depth and the page's
 * visibility together. A press on a tab arrives from TabButton::OnCommand at SetSelected, which
 * swaps the pages and tells the one that is left. Init must run before tabs are added, because
 * they and their pages take font, colours and size from here.
 */
#include "controls/TabControl.h"

#include "framework/LookAndFeel.h"

#include <algorithm>

namespace Quenlow {

namespace {

constexpr int PageZ = 102;
// Other tabs lie at their position + 1, so this stays in front of them while the strip has fewer
// than 100 tabs.
constexpr int SelectedTabZ = 100;

}

void TabControl::Init(View& owner, FontDef* font, double width, double height, std::optional<Color> inactive) {
    const Color tint = inactive.value_or(LookAndFeel::Colors::TabBehind());
    Init(owner, font, width, height, Colors::Black(), LookAndFeel::Colors::Background(), tint,
         Color::AccentColor(tint));
}

void TabControl::Init(View& owner, FontDef* font, double width, double height, Color caption, Color active,
                      Color inactive, Color rollover) {
    View::Init(owner, width, height);
    SetBackColor(Colors::Transparent());
    _font = font;
    _caption = caption;
    _active = active;
    _inactive = inactive;
    _rollover = rollover;
    // The strip takes its height off the pages: a control of 800 by 600 leaves them 800 by 552.
    _childSize = {width, height - TabButton::TabHeight};
}

Ref<TabButton> TabControl::AddTab(TextResource& text, TabView& page, double startX, TextResource* rolloverHelp,
                                  TabButton* insertBefore) {
    _nextTabX = startX;
    return AddTab(text, page, rolloverHelp, insertBefore);
}

Ref<TabButton> TabControl::AddTab(TextResource& text, TabView& page, TextResource* rolloverHelp,
                                  TabButton* insertBefore) {
    const Ref<TabButton> tab = Make<TabButton>(*this, text, page);
    if (rolloverHelp)
        tab->SetRolloverHelp(rolloverHelp);

    // Null or a tab from elsewhere isn't found, so the new tab goes to the end, at `_nextTabX`.
    // Otherwise it takes over the X of the tab it is put before, whatever start was given.
    const auto before = std::find(_tabs.begin(), _tabs.end(), insertBefore);
    if (before != _tabs.end())
        _nextTabX = (*before)->X();
    // The new tab and those behind it move to their places.
    for (auto moved = _tabs.insert(before, tab); moved != _tabs.end(); ++moved) {
        (*moved)->Place(_nextTabX, 0, int(moved - _tabs.begin()) + 1);
        _nextTabX += (*moved)->Width() + TabSpacing;
    }
    page.Place(0, TabButton::TabHeight, PageZ);
    if (Count() == 1) {
        Show(0, true);
    } else {
        tab->SetZ(Count());
        page.SetVisible(false);
    }
    return tab;
}

Ref<TabButton> TabControl::AddTabWithCaptionColor(TextResource& text, TabView& page, TextResource* rolloverHelp,
                                                  TabButton* insertBefore) {
    const Ref<TabButton> tab = AddTab(text, page, rolloverHelp, insertBefore);
    tab->SetCaption(Make<Caption>(&text, _font, _caption));
    return tab;
}

Ref<TabButton> TabControl::AddTabWithCaptionColor(TextResource& text, TabView& page, double startX,
                                                  TextResource* rolloverHelp, TabButton* insertBefore) {
    _nextTabX = startX;
    return AddTabWithCaptionColor(text, page, rolloverHelp, insertBefore);
}

void TabControl::Show(int position, bool selected) {
    TabButton& tab = *_tabs[size_t(position)];
    tab.SetState(selected ? PushState::Down : PushState::Up);
    tab.SetZ(selected ? SelectedTabZ : position + 1);
    if (const Ref<TabView>& page = tab.TabView())
        page->SetVisible(selected);
}

int TabControl::SelectedPos() const {
    const auto selected = std::find_if(_tabs.begin(), _tabs.end(), [](const auto& tab) { return tab->IsSelected(); });
    return selected == _tabs.end() ? -1 : int(selected - _tabs.begin());
}

Ref<TabButton> TabControl::Selected() const {
    const int position = SelectedPos();
    return position < 0 ? nullptr : _tabs[size_t(position)];
}

// Tabs that are neither chosen nor selected are passed over, so just the old and the new one
// change. OnSelected isn't called here; TabButton::OnCommand does that.
void TabControl::SetSelected(TabButton* chosen) {
    for (int position = 0; position < Count(); ++position) {
        const Ref<TabButton> tab = _tabs[size_t(position)];
        const bool wasSelected = tab->IsSelected();
        if (tab != chosen && !wasSelected)
            continue;
        Show(position, tab == chosen);
        // A page that is left stops what it plays.
        if (tab != chosen)
            tab->OnUnselect();
    }
}

void TabControl::SetSelectedPos(int chosen) {
    for (int position = 0; position < Count(); ++position) {
        const Ref<TabButton> tab = _tabs[size_t(position)];
        const bool wasSelected = tab->IsSelected();
        if (position != chosen && !wasSelected)
            continue;
        Show(position, position == chosen);
        if (wasSelected)
            tab->OnUnselect();
    }
}

// With three pages, a refusal by the second comes after the third has been asked and leaves the
// first unasked. A tab without a page counts as agreeing.
bool TabControl::OnOk() {
    // The copy keeps the walk valid if a page changes or purges the strip while it answers.
    const std::vector<Ref<TabButton>> tabs = _tabs;
    // The first page has the last word: it judges and mends what all the others have stored.
    return std::all_of(tabs.rbegin(), tabs.rend(),
                       [](const auto& tab) { return !tab->TabView() || tab->TabView()->OnOk(); });
}

void TabControl::Purge() {
    // The list is emptied first, so code that runs while a tab is purged finds no tabs here.
    for (const Ref<TabButton>& tab : std::exchange(_tabs, {}))
        tab->Purge();
    View::Purge();
}

}
