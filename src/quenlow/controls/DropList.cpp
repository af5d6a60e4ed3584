/*
 * A closed box that shows the chosen entry and makes a DropListPopup to choose from all of them.
 * _selection is an index into _items, or -1 while nothing is chosen. Arrow keys, switches and the
 * popup go through SetSelection, which clamps the index, and OnSelectionChanged, which updates the
 * box and queues the command. An optional caption follows the box's bounds, visibility and active
 * state. The popup is held weakly and purged along with the box.
 */
#include "controls/DropList.h"

#include "controls/DropListPopup.h"
#include "controls/GroupBox.h"
#include "controls/IDropListSavvyItem.h"
#include "framework/LookAndFeel.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "geometry/RectUtils.h"
#include "host/KeyEvent.h"
#include "host/ScanGroup.h"
#include "resources/Embedded.h"
#include "resources/Sound.h"

#include <algorithm>

namespace Quenlow {

namespace {

constexpr int ListZ = 1000;
/// Left and right of the text and the arrow.
constexpr double Margin = 8;

}

DropListItem::DropListItem(Object* data, const QString& text) : Data(data), Text(text) {
    Refresh();
}

// A plain text becomes an object, too, so SelectionData has something to return for it.
DropListItem::DropListItem(const QString& text) : DropListItem(Make<TextResource>(text)) {}

void DropListItem::Refresh() {
    if (const Ref<IDropListSavvyItem> savvy = Data.As<IDropListSavvyItem>())
        Color = savvy->GetForegroundColor();
}

bool DropListItem::operator==(const DropListItem& other) const {
    // The same object is equal even if its text has changed. Otherwise type and text decide, so
    // two entries made separately from the text "Red" are equal, as both hold a TextResource. A
    // null equals only another null and never reaches the dereferences below.
    if (Data == other.Data || !Data || !other.Data)
        return Data == other.Data;
    const Object &a = *Data, &b = *other.Data;
    return typeid(a) == typeid(b) && Text == other.Text;
}

DropList::~DropList() = default;

double DropList::GetHeight(const FontDef& font) {
    return font.Height() + LabelPadding.Height();
}

// Making and placing

void DropList::Init(View& owner, double width, double height, FontDef* font) {
    NativeControl::Init(owner, *Embedded::RoundedRect4()->CreateNative(), font);
    SetZ(ListZ);
    SetSize({width, GetHeight(*Font())});
    SetOutline(true);
    SetOutlineColor(Colors::Gray());
    SetHighlightInfo(Embedded::HighlightRect());
    _openHeight = height;

    _window = Make<NativeSprite>(owner, Size());
    _window->SetBackColor(Colors::Transparent());
    _window->SceneObject()->SetClips(true);
    _window->SetIgnoreMouse(true);
    _window->MoveWith(this, Margin, 0, 0);
    _text = Make<Text>(owner, TextResource::Empty(), Font());
    _text->MoveWith(_window, 0, LabelPadding.Top, 0);
    _arrow = Make<Sprite>(owner, *Embedded::TreeExpanded());
    _arrow->SetIgnoreMouse(true);
    _arrow->MoveWith(this, 0, 0, 0);
    PlaceParts();
}

void DropList::Init(View& owner, const std::vector<DropListItem>& data, double width, double height, FontDef* font) {
    Init(owner, width, height, font);
    SetData(data);
}

void DropList::Init(View& owner, TextResource* caption, const std::vector<DropListItem>& data, double width,
                    double height, std::optional<double> captionSpacing) {
    Init(owner, data, width, height);
    if (caption)
        PlaceWithCaption(Make<Text>(owner, caption), captionSpacing);
}

void DropList::Init(GroupBox& owner, TextResource* caption, double width, double height) {
    Init(owner, caption, {}, width, height);
}

void DropList::Init(GroupBox& owner, TextResource* caption, const std::vector<DropListItem>& data, double width,
                    double height) {
    Init(*owner.Owner(), data, width, height, owner.Font());
    const double spacing = SideCaption::DefaultSpacing(Font());
    _caption.SetLabel(owner.AutoPlaceWithCaption(*this, caption, spacing, SideCaption::GroupBoxSpacing), spacing);
}

void DropList::PlaceWithCaption(Text* label, std::optional<double> captionSpacing) {
    _caption.SetLabel(label, captionSpacing.value_or(SideCaption::DefaultSpacing(Font())));
    _caption.PlaceControl(*this);
}

void DropList::PlaceCaption(double x, double y, int z) {
    if (!Label())
        return;
    Label()->Place(x, y, z);
    _caption.PlaceControl(*this);
}

void DropList::PlaceParts() {
    // In a box 200 wide, an arrow 16 wide goes to 176 and the window becomes 160 wide; starting at
    // 8, it ends at 168, one margin before the arrow. The max covers boxes too narrow for a text.
    _arrow->SetLocation({Width() - _arrow->Width() - Margin, RectUtils::Centered(_arrow->Height(), Height())});
    _window->SetSize({std::max(0.0, _arrow->X() - 2 * Margin), Height()});
}

void DropList::OnBoundsChanged() {
    NativeControl::OnBoundsChanged();
    PlaceParts();
    _caption.Follow(*this);
}

// Entries

int DropList::Find(const Object* data) const {
    const auto at = std::ranges::find_if(_items, [data](const DropListItem& item) { return item.Data.Get() == data; });
    return at == _items.end() ? -1 : int(at - _items.begin());
}

DropListItem* DropList::GetItem(int index) {
    return index >= 0 && index < Count() ? &_items[size_t(index)] : nullptr;
}

std::vector<Ref<Object>> DropList::GetData() const {
    std::vector<Ref<Object>> data;
    std::ranges::transform(_items, std::back_inserter(data), &DropListItem::Data);
    return data;
}

void DropList::Add(const DropListItem& item) {
    _items.push_back(item);
    // The first entry is chosen without SetSelection, and the check below then reports it. Later
    // entries pass silently unless they hold the chosen object.
    if (Count() == 1)
        _selection = 0;
    if (item.Data == SelectionData())
        OnSelectionChanged();
}

void DropList::SetData(const std::vector<DropListItem>& data) {
    // Clear empties the list first, so data must not be this list's own Items(). Clear queues
    // nothing; the first Add does, so empty data leaves the change unreported.
    Clear();
    for (const DropListItem& item : data)
        Add(item);
}

void DropList::Clear() {
    _items.clear();
    _selection = -1;
    ShowSelection();
}

bool DropList::Remove(const Object* data) {
    const int removed = Find(data);
    if (removed < 0)
        return false;
    _items.erase(_items.begin() + removed);
    // With A, B, C and C chosen, removing A turns 2 into 1, so C stays chosen and no command is
    // queued. Removing C leaves 2 past the end, and SetSelection chooses B. If no entry is left,
    // it gets -1.
    if (removed < _selection)
        --_selection;
    else if (_selection >= Count())
        SetSelection(Count() - 1);
    ShowSelection();
    return true;
}

void DropList::Refresh() {
    for (DropListItem& item : _items)
        item.Refresh();
}

// What is chosen

void DropList::SetSelection(int index) {
    // With 3 entries an index of 3 becomes 2, which the Down key relies on. In an empty list both
    // bounds are -1, so every index becomes -1.
    index = std::clamp(index, -1, Count() - 1);
    if (index == _selection)
        return;
    _selection = index;
    OnSelectionChanged();
}

void DropList::OnSelectionChanged() {
    ShowSelection();
    if (const Ref<View> view = Owner(); view && _selectionCommand)
        view->QueueCommand(_selectionCommand);
}

void DropList::ShowSelection() {
    const DropListItem* item = SelectedItem();
    const Quenlow::Color color = item && item->Color ? *item->Color : LookAndFeel::Colors::TextAndCaptions::Color();
    _text->SetValue(item ? Make<TextResource>(item->Text) : TextResource::Empty());
    _text->SetColor(Active() ? color : LookAndFeel::Colors::TextAndCaptions::Disabled());
}

QString DropList::SelectionText() const {
    return _selection < 0 ? QString() : _items[size_t(_selection)].Text;
}

Ref<Object> DropList::SelectionData() const {
    return _selection < 0 ? nullptr : _items[size_t(_selection)].Data;
}

void DropList::SetSelection(const DropListItem& like) {
    const auto at = std::ranges::find(_items, like);
    if (at != _items.end())
        SetSelection(int(at - _items.begin()));
}

void DropList::SetSelectionText(const QString& text) {
    const auto at = std::ranges::find(_items, text, &DropListItem::Text);
    if (at != _items.end())
        SetSelection(int(at - _items.begin()));
}

// Open and closed

void DropList::Open() {
    // The popup takes its bounds from the window, so there has to be one. A second call does
    // nothing while the popup lives.
    if (!IsOpen() && Window() && !_items.empty())
        _popup = Make<DropListPopup>(*this, _openHeight);
}

void DropList::Close() {
    // _popup is emptied before Purge, so the list counts as closed at once and a nested Close does
    // nothing. The focus, which the popup gave to its choices, then comes back to the box.
    if (const Ref<DropListPopup> popup = std::exchange(_popup, nullptr).Live()) {
        popup->Purge();
        Focus();
    }
}

void DropList::OnMouseUp(Point mouse) {
    NativeControl::OnMouseUp(mouse);
    if (ActualBounds().Contains(mouse))
        Open();
}

bool DropList::OnFocusedKeyDown(KeyDownEvent& key) {
    const KeyInfo pressed = key.KeyInfo();
    if (pressed == KeyInfo::Up() || pressed == KeyInfo::Down()) {
        // The max makes Up end at 0, both at the first entry and with nothing chosen. Arrow keys
        // are handled before IsPress is asked.
        SetSelection(std::max(0, _selection + (pressed == KeyInfo::Up() ? -1 : 1)));
        return true;
    }
    if (!key.IsPress())
        return false;
    Open();
    return true;
}

void DropList::SetActive(bool active) {
    NativeControl::SetActive(active);
    SetBackColor(active ? Colors::White() : Colors::LightGray());
    // The text colour depends on Active(), so it is set again once the base class has changed
    // that.
    ShowSelection();
    _caption.SetActive(active);
}

void DropList::SetVisible(bool visible) {
    NativeControl::SetVisible(visible);
    _caption.SetVisible(visible);
}

void DropList::SetRolloverHelp(TextResource* help) {
    NativeControl::SetRolloverHelp(help);
    _caption.SetRolloverHelp(help);
}

Ref<ScanGroup> DropList::ScanParent() const {
    return _scanParent.Lock();
}

void DropList::SetScanParent(ScanGroup* parent) {
    _scanParent = parent;
}

void DropList::ScanSelect() {
    // What is chosen now may have no word.
    Sound::Click()->Play();
    // Wraps around: with 3 entries, 2 is followed by 0, and so is -1. When a single entry is
    // chosen already, the index stays and just the click is heard.
    if (Count() > 0)
        SetSelection((_selection + 1) % Count());
}

void DropList::Purge() {
    // Unlike Close, this doesn't take the focus back to the box.
    if (const Ref<DropListPopup> popup = std::exchange(_popup, nullptr).Live())
        popup->Purge();
    _caption.Purge();
    NativeControl::Purge();
}

void DropList::OnDestroyed() {
    // Finds nothing after Purge, but removes the popup when the box is destroyed without it.
    if (const Ref<DropListPopup> popup = std::exchange(_popup, nullptr).Live())
        popup->Purge();
    NativeControl::OnDestroyed();
}

}
