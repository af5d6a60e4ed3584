/*
 * A line of a dialog that is on or off, drawn as two stacked pictures and a caption, with further
 * lines indented below it. By default presses, keys and switches all end in SetSelected, which
 * shows or hides the upper picture, enables the lines below and queues the commands. Rebuild sizes
 * the line itself, then UpdateChildren stacks the lines below from its lower edge. Init has to run
 * first, since it makes the parts the others use.
 */
#include "controls/DialogItem.h"

#include "controls/CheckBox.h"
#include "controls/GroupBox.h"
#include "controls/RadioButton.h"
#include "controls/ToggleGroup.h"
#include "engine/TremblingHand.h"
#include "framework/LookAndFeel.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "geometry/RectUtils.h"
#include "host/KeyEvent.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "resources/Embedded.h"

#include <algorithm>
#include <cmath>

namespace Quenlow {

DialogItem::~DialogItem() = default;

double DialogItem::GetHeight(const FontDef& font) {
    return font.Height() + ExtraHeight;
}

// Making and placing

void DialogItem::Init(View& view, SpriteResource& on, SpriteResource& off, TextResource* caption, double maxWidth,
                      FontDef* font, std::optional<Quenlow::Color> color) {
    NativeControl::Init(view, *CreateImage(), font);
    SetBackColor(Colors::Transparent());
    SetHighlightInfo(Embedded::HighlightRect());
    _scanGroup = Make<Quenlow::ScanGroup>(view, ScanGroupStyle::Individually);
    _group = Make<ToggleGroup>();
    _maxWidth = maxWidth;

    _off = Make<Sprite>(view, off);
    const double scale = RectUtils::ScaleToFit(_off->Height(), GetHeight(*Font()) - RowPadding.Height());
    _off->SetSize({_off->Width() * scale, _off->Height() * scale});
    _off->MoveWith(this, 0, 0, 0);
    _on = Make<Sprite>(view, on);
    _on->SetSize(_off->Size());
    _on->MoveWith(_off, 0, 0, 1);
    _on->SetVisible(false);
    _caption = Make<Quenlow::Text>(view, caption, Font(), color);
    _caption->MoveWith(this, 0, 0, 0);
    for (const Ref<NativeSprite>& part : {Ref<NativeSprite>(_off), Ref<NativeSprite>(_caption)})
        part->SetIgnoreMouse(true);
    Rebuild();
}

void DialogItem::Init(IDialogItemOwner& owner, SpriteResource& on, SpriteResource& off, TextResource* caption,
                      double maxWidth) {
    Init(*owner.Owner(), on, off, caption, maxWidth, owner.Font(), owner.Color());
    _itemOwner = &owner;
    if (GroupBox* group = dynamic_cast<GroupBox*>(&owner))
        group->AutoPlace(*this, 0);
}

void DialogItem::Rebuild() {
    if (Destroyed())
        return;
    const double left = _off->Width() + std::floor(Font()->SpaceWidth());
    // The caption is measured without a limit first and wrapped only if it doesn't fit beside the
    // picture. With a maximum of 200 and a left of 30, a caption 190 wide would reach 220, so it
    // is wrapped at 170. A maximum of -1 is never above left, so nothing is wrapped.
    _caption->SetMaxWidth(-1, TextJustify::Left);
    if (_maxWidth > left && left + _caption->Width() > _maxWidth)
        _caption->SetMaxWidth(_maxWidth - left, TextJustify::Left);

    // A wrapped caption can make the row higher: with a font 20 high and a caption 40 high it is
    // max(30, 44) = 44.
    const double height = std::max(GetHeight(*Font()), _caption->Height() + RowPadding.Height());
    _off->Place(0, RectUtils::Centered(_off->Height(), height));
    _caption->Place(left, RectUtils::Centered(_caption->Height(), height));
    SetSize({_maxWidth > 0 ? _maxWidth : left + _caption->Width(), height});
    // A frame around the line leaves the lines above and below free.
    HighlightArea = Rect(Size()).InflateRect(6, -4);
    // The items below start at this line's height, so they move after SetSize.
    UpdateChildren();
}

Ref<TextResource> DialogItem::Text() const {
    return _caption->Value();
}

void DialogItem::SetText(TextResource* text) {
    const Ref<TextResource> before = Text();
    _caption->SetValue(text ? Make<TextResource>(text->Text().trimmed()) : TextResource::Empty());
    if (Text() != before)
        Rebuild();
}

Quenlow::Color DialogItem::Color() const {
    return _caption->Color();
}

void DialogItem::SetColor(Quenlow::Color color) {
    _caption->SetColor(color);
}

void DialogItem::SetActive(bool active) {
    NativeControl::SetActive(active);
    SetOpacity(active ? 1 : 0.5);
}

// On and off

void DialogItem::SetSelected(bool selected) {
    if (selected == _selected || Destroyed())
        return;
    _selected = selected;
    _on->SetVisible(selected);
    OnValueChanged();
}

void DialogItem::OnValueChanged() {
    for (const Ref<DialogItem>& item : _items)
        item->SetActive(_selected);
    const Ref<View> view = Owner();
    if (!view || !Reports(_selected))
        return;
    if (const Ref<IDialogItemOwner> owner = _itemOwner.Live(); owner && owner->ChildSelectedCommand())
        view->QueueCommand(owner->ChildSelectedCommand());
    if (_selectionCommand)
        view->QueueCommand(_selectionCommand);
}

void DialogItem::OnMouseDown(Point mouse, int clicks) {
    NativeControl::OnMouseDown(mouse, clicks);
    // Presses on the items below arrive here, too.
    if (!NativeControl::ActualBounds().Contains(mouse))
        return;
    // A hand that trembles ticks once.
    const TimeSpan now = Window::Now();
    // Each press starts the pause anew, whether it counts or not. If the pause were 300 ms, a
    // press at 1000 would count and bar others through 1300; one at 1200 would be dropped and move
    // that to 1500. The |= keeps a press that has counted until the release.
    _pressed |= now > std::exchange(_restsUntil, now + Engine::TremblingHand::Pause);
}

void DialogItem::OnMouseUp(Point mouse) {
    NativeControl::OnMouseUp(mouse);
    // A release bars presses for a while, too; the max keeps it from shortening a longer pause.
    _restsUntil = std::max(_restsUntil, Window::Now() + Engine::TremblingHand::ShortestLift);
    // The exchange stands first so that the mark is cleared even when the release is outside;
    // otherwise a later release could toggle without a press.
    if (std::exchange(_pressed, false) && NativeControl::ActualBounds().Contains(mouse))
        Toggle();
}

bool DialogItem::OnFocusedKeyDown(KeyDownEvent& key) {
    if (!key.IsPress())
        return false;
    Toggle();
    return true;
}

// The items below

void DialogItem::UpdateChildren() {
    const double gap = ItemsHaveDoubleLines() ? 4 : 0;
    double y = Height();
    for (const Ref<DialogItem>& item : _items) {
        item->MoveWith(this, TabWidth(), y, 1);
        item->SetActive(_selected);
        y += item->Height() + gap;
    }
}

void DialogItem::AddItem(DialogItem* item) {
    if (!item)
        return;
    _items.push_back(item);
    _scanGroup->Add(item);
    // All items are placed again, as the new one may bring in the gap, and it takes its active
    // state from this line.
    UpdateChildren();
}

Ref<CheckBox> DialogItem::AddCheckBox(TextResource* text) {
    // The indent comes off the width: 200 becomes 180 with a font 20 high. An unlimited line hands
    // on -1.
    const Ref<CheckBox> item = Make<CheckBox>(*this, text, _maxWidth > 0 ? _maxWidth - TabWidth() : -1);
    AddItem(item);
    return item;
}

Ref<RadioButton> DialogItem::AddRadioButton(TextResource* text) {
    const Ref<RadioButton> item = Make<RadioButton>(*this, text, _maxWidth > 0 ? _maxWidth - TabWidth() : -1);
    // Asked before AddItem, while the new button isn't among the items yet, so that the first one
    // starts out selected.
    if (GetRadios().empty())
        item->SetSelected(true);
    AddItem(item);
    return item;
}

double DialogItem::TabWidth() const {
    return Font()->Height();
}

bool DialogItem::ItemsHaveDoubleLines() const {
    return std::ranges::any_of(_items, [](const Ref<DialogItem>& item) { return item->GroupSize() > 1; });
}

bool DialogItem::PreferenceChanged() const {
    return std::ranges::any_of(_items, [](const Ref<DialogItem>& item) { return item->PreferenceChanged(); });
}

void DialogItem::PreferenceUpdate() {
    for (const Ref<DialogItem>& item : _items)
        item->PreferenceUpdate();
}

// Switch scanning

Rect DialogItem::ActualBounds() const {
    // Reaches down through all levels, whereas the mouse handlers call the NativeControl version
    // to test this line alone.
    Rect bounds = NativeControl::ActualBounds();
    for (const Ref<DialogItem>& item : _items)
        bounds.Union(item->ActualBounds());
    return bounds;
}

Ref<ScanGroup> DialogItem::ScanParent() const {
    return _scanParent.Lock();
}

void DialogItem::SetScanParent(Quenlow::ScanGroup* parent) {
    _scanParent = parent;
}

void DialogItem::SetScanSpeakSound(SoundResource* sound) {
    SetScanSpeakSounds({sound});
}

// The end

void DialogItem::Purge() {
    // The list is emptied before the loop, so that OnDestroyed, which clears _items, can't disturb
    // it.
    for (const Ref<DialogItem>& item : std::exchange(_items, {}))
        item->Purge();
    NativeControl::Purge();
}

void DialogItem::OnDestroyed() {
    _items.clear();
    NativeControl::OnDestroyed();
}

}
