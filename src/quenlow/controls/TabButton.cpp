#include "controls/TabButton.h"

#include "controls/TabControl.h"
#include "engine/Scene.h"
#include "framework/LookAndFeel.h"
#include "resources/Embedded.h"

namespace Quenlow {

namespace {

/// What a tab is wider than its caption.
constexpr double CaptionMargins = 88;
/// Of the frame that scanning shows within a tab.
constexpr double HighlightWidth = 12;

}

void TabButton::Init(TabControl& tabs, TextResource& label, Quenlow::TabView& page) {
    Button::Init(tabs, Embedded::RoundedTop20());
    SetSize({int(tabs.Font()->MeasureString(&label, -1, TextJustify::Left).Width) + CaptionMargins, TabHeight});
    // The strip of tabs cuts off what reaches beyond it.
    SetHighlightInfo(Embedded::HighlightRect());
    HighlightArea = Rect(Size()).InflateRect(-HighlightWidth);
    _page = &page;
    _tabs = &tabs;
    SetOnlyPush(true);
    SetPushButton(true);
    using Text = LookAndFeel::Colors::TextAndCaptions;
    // The tabs behind are dark, the one in front is as light as its page.
    const ButtonColors colors(Text::Highlighting(), Text::Color(), Text::Color(), Text::Disabled());
    SetButtonCaption(Make<ButtonCaption>(&label, tabs.Font(), colors, CaptionShadow::False));
    SetVisualState(ButtonState::Up);
}

void TabButton::SetVisualState(ButtonState state) {
    const Ref<TabControl> tabs = _tabs.Lock();
    if (!tabs)
        return;
    SetBackColor(state == ButtonState::Down       ? tabs->ActiveColor()
                 : state == ButtonState::Rollover ? tabs->RolloverColor()
                                                  : tabs->InactiveColor());
    SetCaptionState(state);
}

void TabButton::SetRollover(bool rollover) {
    Button::SetRollover(rollover);
    // The tab in front stays light, and so its caption stays dark.
    if (IsSelected())
        SetCaptionState(ButtonState::Down);
}

void TabButton::OnCommand() {
    const Ref<TabControl> tabs = _tabs.Lock();
    if (!tabs || !_page)
        return;
    tabs->SetSelected(this);
    _page->OnSelected();
    Button::OnCommand();
}

void TabButton::OnUnselect() {
    if (_page)
        _page->OnUnselected();
}

void TabButton::OnFrame() {
    Button::OnFrame();
    // The keyboard belongs to the page.
    if (HasFocused())
        Engine::Scene::Current()->Input().Select(nullptr);
}

void TabButton::Purge() {
    if (const Ref<Quenlow::TabView> page = std::exchange(_page, nullptr))
        page->Purge();
    Button::Purge();
}

}
