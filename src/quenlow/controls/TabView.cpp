/*
 * Gives a page the size and font of its tab control, and on OK has the settings shown on it
 * stored.
 */
#include "controls/TabView.h"

#include "controls/GroupBox.h"
#include "controls/TabControl.h"
#include "framework/LookAndFeel.h"

namespace Quenlow {

void TabView::Init(Quenlow::TabControl& tabs) {
    View::Init(tabs, Rect(tabs.ChildSize()));
    _tabs = &tabs;
    SetDefaultFont(tabs.Font());
    SetBackColor(LookAndFeel::Colors::Background());
}

bool TabView::OnOk() {
    GroupBox::StoreSettings(*this);
    return true;
}

}
