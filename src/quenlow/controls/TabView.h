#pragma once

#include "framework/View.h"

namespace Quenlow {

class TabControl;

/// One page of a tab control.
class TabView : public View {
public:
    void Init(TabControl& tabs);

    Ref<Quenlow::TabControl> TabControl() const { return _tabs.Lock(); }

    /// The user has turned to this page, or away from it.
    virtual void OnSelected() {}
    virtual void OnUnselected() {}
    /// The dialog is about to close with OK: each control that shows a setting stores what was chosen. Overrides may
    /// refuse first.
    virtual bool OnOk();

private:
    Weak<Quenlow::TabControl> _tabs;
};

}
