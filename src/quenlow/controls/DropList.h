#pragma once

#include "controls/DropListItem.h"
#include "controls/NativeControl.h"
#include "controls/SideCaption.h"
#include "geometry/Padding.h"
#include "host/IScannable.h"

#include <vector>

namespace Quenlow {

class DropListPopup;
class GroupBox;

/// A box that shows what was chosen and opens into a list of all that can be. A switch chooses the next entry instead.
class DropList : public NativeControl, public IScannable {
public:
    /// Around the text of the closed box.
    static constexpr Quenlow::Padding LabelPadding{0, 8, 0, 8};
    static double GetHeight(const FontDef& font);

    /// The height is that of the open list, at most; the closed box is as high as its font asks for.
    void Init(View& owner, double width, double height, FontDef* font = nullptr);
    void Init(View& owner, const std::vector<DropListItem>& data, double width, double height, FontDef* font = nullptr);
    /// With a caption to its left, at the view's upper left corner until it is placed.
    void Init(View& owner, TextResource* caption, const std::vector<DropListItem>& data, double width, double height,
              std::optional<double> captionSpacing = {});
    // Placed by the group box.
    void Init(GroupBox& owner, TextResource* caption, double width, double height);
    void Init(GroupBox& owner, TextResource* caption, const std::vector<DropListItem>& data, double width,
              double height);

    // --- Entries ---

    /// The first one is chosen at once.
    void Add(const DropListItem& item);
    void SetData(const std::vector<DropListItem>& data);
    void Clear();
    /// False when the object isn't there. Another entry that was chosen stays so.
    bool Remove(const Object* data);
    bool Contains(const Object* data) const { return Find(data) >= 0; }
    /// Asks the entries for their colours again.
    void Refresh();
    int Count() const { return int(_items.size()); }
    std::vector<Ref<Object>> GetData() const;
    /// Null outside the list. It is valid until the list changes.
    DropListItem* GetItem(int index);
    const std::vector<DropListItem>& Items() const { return _items; }

    // --- What is chosen ---

    /// Queued on the view whenever another entry was chosen, also from code.
    const CommandInfo& SelectionCommand() const { return _selectionCommand; }
    void SetSelectionCommand(const CommandInfo& command) { _selectionCommand = command; }
    /// Lets entries and choice be changed without queuing the command.
    template <class Change>
    void ChangeQuietly(Change change) {
        const CommandInfo command = std::exchange(_selectionCommand, {});
        change();
        _selectionCommand = command;
    }
    /// -1 while nothing is chosen.
    int Selection() const { return _selection; }
    void SetSelection(int index);
    DropListItem* SelectedItem() { return GetItem(_selection); }
    QString SelectionText() const;
    Ref<Object> SelectionData() const;
    // These choose the first such entry; when there is none, nothing changes. An object of the same kind that reads
    // alike counts as the same, such as a student with a new picture.
    template <class T>
    void SetSelectionData(const Ref<T>& data) {
        if (data)
            SetSelection(DropListItem(data));
    }
    void SetSelection(const DropListItem& like);
    void SetSelectionText(const QString& text);

    // --- The caption ---

    Ref<Text> Label() const { return _caption.Label(); }
    /// Puts the list beside a caption that has its place already. Without a spacing it is the height of the font.
    void PlaceWithCaption(Text* label, std::optional<double> captionSpacing = {});
    /// Places the caption, and the list beside it.
    void PlaceCaption(double x, double y, int z);

    // --- Open and closed ---

    bool IsOpen() const { return bool(_popup.Live()); }
    void Open();
    void Close();

    void SetActive(bool active) override;
    void SetVisible(bool visible) override;
    void SetRolloverHelp(TextResource* help) override;

    // Switch scanning.
    Rect ActualBounds() const override { return NativeControl::ActualBounds(); }
    Ref<ScanGroup> ScanParent() const override;
    void SetScanParent(ScanGroup* parent) override;
    std::vector<Ref<SoundResource>> ScanSpeakSounds() const override { return _scanSpeakSounds; }
    void SetScanSpeakSounds(const std::vector<Ref<SoundResource>>& sounds) { _scanSpeakSounds = sounds; }
    void ScanSelect() override;
    bool WantsToScan() const override { return Active() && Visible() && Count() > 1; }
    Ref<NativeSprite> CreateHighlight(Quenlow::Color color) override { return NativeControl::CreateHighlight(color); }
    void OnScanStateChanged(bool) override {}

    void OnMouseUp(Point mouse) override;
    /// Enter opens the list, arrow keys choose the entry before or after.
    bool OnFocusedKeyDown(KeyDownEvent& key) override;
    void OnBoundsChanged() override;
    void Purge() override;
    void OnDestroyed() override;

protected:
    ~DropList() override;

private:
    int Find(const Object* data) const;
    void OnSelectionChanged();
    void ShowSelection();
    void PlaceParts();

    std::vector<DropListItem> _items;
    int _selection = -1;
    CommandInfo _selectionCommand = CommandInfo::Create();
    double _openHeight = 0;
    SideCaption _caption;
    /// Cuts off a text that is too long.
    Ref<NativeSprite> _window;
    Ref<Text> _text;
    Ref<NativeSprite> _arrow;
    Weak<DropListPopup> _popup;
    Weak<ScanGroup> _scanParent;
    std::vector<Ref<SoundResource>> _scanSpeakSounds;
};

}
