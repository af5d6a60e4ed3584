/*
 * Shows the entries of a drop list as a scrolling list above or below its box, on a transparent
 * view as large as the visible window. Init makes a row per entry, has Place fit the list into the
 * room there is, then marks the chosen row. A press or a switch on a row ends in
 * Choices::OnClickItem, which closes the popup and passes the choice on. Escape or a press beside
 * the list closes it without a choice.
 */
#include "controls/DropListPopup.h"

#include "controls/DropList.h"
#include "controls/ScrollList.h"
#include "controls/ScrollListItem.h"
#include "engine/Scene.h"
#include "framework/LookAndFeel.h"
#include "framework/Text.h"
#include "host/KeyEvent.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "resources/TextResource.h"

#include <algorithm>

namespace Quenlow {

namespace {

/// The least room for an open list.
constexpr double LeastHeight = 150;
/// Between the list and the edge of the screen.
constexpr double Margin = 4;

/// All entries; pressing one chooses it and closes the list.
class Choices : public ScrollList {
public:
    void Init(View& owner, DropList& dropList) {
        ScrollList::Init(owner, dropList.Font(), dropList.Width(), dropList.Height());
        _dropList = &dropList;
        // Scanning and opening select rows just to mark them, so selecting must not queue a
        // command here.
        SetSelectionCommand({});
    }
    void OnClickItem(ScrollListItem& item) override {
        const Ref<DropList> dropList = _dropList.Live();
        if (!dropList)
            return;
        // The index is taken before Close purges the popup. The selection is set afterwards, so
        // its command is queued with the list closed.
        const int index = IndexOf(&item);
        dropList->Close();
        dropList->SetSelection(index);
    }
    bool OnFocusedKeyDown(KeyDownEvent& key) override {
        const Ref<DropList> dropList = _dropList.Live();
        if (key.KeyInfo() != KeyInfo::Escape() || !dropList)
            return ScrollList::OnFocusedKeyDown(key);
        dropList->Close();
        return true;
    }

private:
    Weak<DropList> _dropList;
};

/// One entry. Switch scanning shows it by selecting it.
class Choice : public ScrollListItem, public IScannable {
public:
    Rect ActualBounds() const override { return ScrollListItem::ActualBounds(); }
    Ref<ScanGroup> ScanParent() const override { return _scanParent.Lock(); }
    void SetScanParent(ScanGroup* parent) override { _scanParent = parent; }
    std::vector<Ref<SoundResource>> ScanSpeakSounds() const override { return {}; }
    void ScanSelect() override { List()->OnClickItem(*this); }
    bool WantsToScan() const override { return true; }
    Ref<NativeSprite> CreateHighlight(Quenlow::Color) override { return nullptr; }
    /// Unlike in other lists, a long or trembling press counts, too, unless it has moved the list.
    void OnMouseDown(Point mouse, int clicks) override {
        _scrolledAtPress = List()->ScrollOffset().Y;
        NativeSprite::OnMouseDown(mouse, clicks);
    }
    void OnMouseUp(Point mouse) override {
        // OnClickItem purges the popup, so this reference keeps the row alive until the method
        // ends.
        const Ref<Choice> self = this;
        NativeSprite::OnMouseUp(mouse);
        const Ref<ScrollList> list = List();
        // For a row 30 high, the press counts if the list has scrolled by less than 15 since.
        if (list && ActualBounds().Contains(mouse) &&
            std::abs(list->ScrollOffset().Y - _scrolledAtPress) < Height() / 2)
            list->OnClickItem(*this);
    }
    void OnScanStateChanged(bool highlighted) override {
        if (const Ref<ScrollList> list = List(); list && highlighted)
            list->SetSelectedItem(this);
    }

protected:
    int IndentLevels() const override { return 0; }

private:
    Weak<ScanGroup> _scanParent;
    double _scrolledAtPress = 0;
};

}

void DropListPopup::Init(DropList& owner, double height) {
    const Ref<Quenlow::Window> window = owner.Window();
    View::Init(*window, window->VisibleBounds());
    SetBackColor(Colors::Transparent());
    SetZ(window->GetNextViewZ(true));
    _dropList = &owner;
    _openedAt = Quenlow::Window::Now();
    // A hand that taps on doesn't close it again.
    Engine::Scene::Current()->Input().Hand().NoteChange();

    _choices = Make<Choices>(*this, owner);
    _choices->SetOutline(true);
    _choices->SetOutlineColor(Colors::Gray());
    // The rows keep the order of the entries, as OnClickItem uses a row's index as that of the
    // entry.
    for (const DropListItem& item : owner.Items()) {
        const Ref<Text> text = Make<Text>(*this, Make<TextResource>(item.Text), owner.Font());
        text->SetPadding({4, 1});
        const Ref<Choice> row = Make<Choice>(*_choices, *text, item.Data);
        row->SetForeground(item.Color);
        Scanning()->Add(row);
    }
    // The box is shifted into this view's coordinates. The rows have to exist by now, since Place
    // adds up their heights.
    Place(owner.ActualBounds().OffsetRect(-X(), -Y()), std::max(height, LeastHeight));
    _choices->SetSelectedIndex(owner.Selection());
    _choices->Focus();
}

void DropListPopup::Place(const Rect& box, double height) {
    double whole = 0, widest = 0;
    for (const Ref<ScrollListItem>& row : _choices->Items()) {
        whole += row->Height();
        widest = std::max(widest, row->PreferredWidth());
    }
    // The list goes below if the wanted height fits there or there is no more room above. In a
    // view 600 high, a box from 500 to 536 leaves 60 below and 496 above. A list of 300 limited to
    // 200 thus goes above, from 300 to 500, and keeps its scrollbar.
    const double below = Height() - box.Bottom() - Margin, above = box.Top() - Margin;
    const bool goesBelow = below >= std::min(whole, height) || below >= above;
    const double shown = std::min({whole, height, goesBelow ? below : above});
    // Has to come before the width, which includes the scrollbar's size.
    if (whole <= shown)
        _choices->SetScrollbarSize(0);
    // The cap leaves a margin on both sides and so keeps the clamp's upper bound from falling
    // below its lower one. In a view 800 wide, a list 150 wide for a box at 700 moves to 646.
    const double width = std::min(std::max(box.Width, widest + _choices->ScrollbarSize()), Width() - 2 * Margin);
    _choices->SetBounds({std::clamp(box.X, Margin, Width() - width - Margin),
                         goesBelow ? box.Bottom() : box.Top() - shown, width, shown});
}

void DropListPopup::OnMouseDown(Point mouse, int clicks) {
    View::OnMouseDown(mouse, clicks);
    // The click that has opened the list may be over within a frame, as those of a head mouse are.
    const bool hasOpenedIt = Quenlow::Window::Now() == _openedAt;
    if (const Ref<DropList> owner = _dropList.Live(); owner && !hasOpenedIt && !_choices->Bounds().Contains(mouse))
        owner->Close();
}

}
