#include "controls/KeyNavigation.h"

#include "controls/Button.h"
#include "controls/IDialogItemOwner.h"
#include "controls/KeyTarget.h"
#include "controls/Keyboard.h"
#include "controls/TextBox.h"
#include "framework/View.h"
#include "host/KeyEvent.h"
#include "host/Window.h"

#include <algorithm>
#include <ranges>
#include <span>

namespace Quenlow {

namespace {

/// What is read at one go: a control, a text with what it explains, or all that stands in a group box or a view.
struct Block {
    Rect bounds;
    std::vector<Ref<NativeControl>> controls;
};

/// The widest free line through the whole area: the blocks are sorted by then, and those from `at` on lie behind it.
struct Gap {
    size_t at = 0;
    double width = 0;
};

Gap FindGap(std::span<Block> blocks, double Rect::*begin, double Rect::*length) {
    /// Pictures reach a little beyond what they show.
    constexpr double Overlap = 8;
    std::ranges::stable_sort(blocks, {}, [=](const Block& block) { return block.bounds.*begin; });
    Gap widest;
    double end = 0;
    for (size_t i = 0; i < blocks.size(); ++i) {
        const Rect& bounds = blocks[i].bounds;
        const double width = bounds.*begin - end + Overlap;
        if (i > 0 && width > widest.width)
            widest = {i, width};
        end = i > 0 ? std::max(end, bounds.*begin + bounds.*length) : bounds.*begin + bounds.*length;
    }
    return widest;
}

/// Reads what lies above or left of the widest free line, then the rest. Rows come before columns, unless they stand
/// much closer together, like the keys beside a drawer.
void SortByReading(std::span<Block> blocks) {
    constexpr double RowsFirst = 8;
    const Gap column = FindGap(blocks, &Rect::X, &Rect::Width);
    Gap gap = FindGap(blocks, &Rect::Y, &Rect::Height);
    if (gap.width * RowsFirst < column.width)
        gap = FindGap(blocks, &Rect::X, &Rect::Width);
    if (gap.at == 0)
        return;
    SortByReading(blocks.first(gap.at));
    SortByReading(blocks.subspan(gap.at));
}

bool TakesFocus(const NativeControl& control) {
    return control.Active() && control.WantsFocus();
}

Block Join(const std::vector<Block>& blocks) {
    Block whole{Rect::Empty(), {}};
    for (const Block& block : blocks) {
        whole.bounds.Union(block.bounds);
        std::ranges::copy(block.controls, std::back_inserter(whole.controls));
    }
    return whole;
}

/// Something that a switch can choose, and that has no control of its own for the keys.
bool NeedsTarget(const NativeElement& element) {
    const auto isControl = [](const Ref<NativeElement>& child) { return bool(child.As<NativeControl>()); };
    const auto* item = dynamic_cast<const IScannable*>(&element);
    return item && item->WantsToScan() && !dynamic_cast<const NativeControl*>(&element) &&
           std::ranges::none_of(element.ChildElements(), isControl);
}

bool IsWithin(const NativeElement& above, NativeElement* element) {
    Ref<NativeElement> each = element;
    while (each && each.Get() != &above)
        each = each->Parent();
    return bool(each);
}

Block BlockOf(const Ref<NativeControl>& control) {
    const Ref<KeyTarget> target = control.As<KeyTarget>();
    return {target ? target->Place() : control->NativeControl::ActualBounds(), {control}};
}

/// What lies on top. The on-screen keyboard, also while it still slides away, belongs to what it types into.
Ref<View> TopPage(const Window& window) {
    const Ref<View> top = window.TopView();
    const Ref<Keyboard> keyboard = top.As<Keyboard>();
    const Ref<TextBox> text = keyboard ? keyboard->TextBox() : nullptr;
    return text ? KeyNavigation::PageOf(*text->Owner()) : top;
}

void Collect(const NativeElement& above, NativeControl* from, std::vector<Block>& blocks) {
    for (const Ref<NativeElement>& child : above.ChildElements()) {
        if (!child->Visible()) {
            if (IsWithin(*child, from))
                blocks.push_back(BlockOf(from));
            continue;
        }
        const Ref<NativeControl> control =
            NeedsTarget(*child) ? KeyTarget::Of(*child.As<NativeSprite>()) : child.As<NativeControl>();
        if (control && (control.Get() == from || TakesFocus(*control)))
            blocks.push_back(BlockOf(control));
        const bool isText = !control && child.As<ICustomAuditoryScannable>();
        const bool holdsControls = isText || child.As<View>() || child.As<IDialogItemOwner>();
        if (!holdsControls && !control) {
            Collect(*child, from, blocks);
        } else if (holdsControls) {
            std::vector<Block> inside;
            Collect(*child, from, inside);
            if (inside.empty())
                continue;
            // The arrow of a text comes first, then the words as they are read, wherever they stand in their lines.
            if (!isText)
                SortByReading(inside);
            blocks.push_back(Join(inside));
            if (isText)
                blocks.back().bounds = child->NativeElement::ActualBounds();
        }
    }
}

}

std::vector<Ref<NativeControl>> KeyNavigation::Controls(const View& page, NativeControl* from) {
    std::vector<Block> blocks;
    Collect(page, from, blocks);
    SortByReading(blocks);
    return Join(blocks).controls;
}

Ref<View> KeyNavigation::PageOf(View& view) {
    Ref<View> page = &view;
    while (const Ref<View> owner = page->Owner())
        page = owner;
    return page;
}

void KeyNavigation::Enter(const Window& window, bool forward) {
    const Ref<View> page = TopPage(window);
    const Ref<NativeControl> focused = NativeControl::FocusControl();
    if (!page || (focused && focused->HearsKeys()))
        return;
    const Ref<NativeControl> last = NativeControl::LastFocusOf(*page);
    const bool canReturn = last && last->Visible() && TakesFocus(*last);
    const bool returns = canReturn && !last->Finished();
    if (returns || (!page->OnTabFocus(last, forward) && canReturn))
        last->Focus();
    NativeControl::ShowFocus();
}

void KeyNavigation::Leave(const Window& window) {
    const Ref<NativeControl> focused = NativeControl::FocusControl();
    const Ref<View> page = focused && focused->HearsKeys() ? PageOf(*focused->Owner()) : TopPage(window);
    if (!page)
        return;
    // The cross of a dialog comes before its buttons.
    for (const Ref<NativeControl>& control : std::views::reverse(Controls(*page)))
        if (const Ref<Button> button = control.As<Button>(); button && button->KeyCommand() == KeyInfo::Escape())
            return button->Click(false);
}

}
