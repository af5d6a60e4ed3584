#pragma once

#include "controls/Button.h"

namespace Quenlow {

class TabControl;
class TabView;

/// The tab by which a page is chosen.
class TabButton : public Button {
public:
    static constexpr double TabHeight = 48;

    void Init(TabControl& tabs, TextResource& label, TabView& page);

    const Ref<Quenlow::TabView>& TabView() const { return _page; }
    void SetTabView(Quenlow::TabView* page) { _page = page; }
    bool IsSelected() const { return State() == PushState::Down; }
    void OnUnselect();

    void SetVisualState(ButtonState state) override;
    void SetRollover(bool rollover) override;
    void OnFrame() override;
    void Purge() override;

protected:
    void OnCommand() override;
    /// Clear of the caption, and within the strip of tabs.
    Rect FocusArea() const override { return Rect(Size()).InflateRect(-8); }

private:
    Weak<TabControl> _tabs;
    Ref<Quenlow::TabView> _page;
};

}
