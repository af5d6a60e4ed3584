#pragma once

#include "controls/IDialogItemOwner.h"
#include "controls/NativeControl.h"
#include "geometry/Padding.h"
#include "host/IScannable.h"

namespace Quenlow {

class ScanGroup;
class Sprite;
class Text;

/// A line of a dialog that can be on or off: a small picture and a caption. It can have items of its own, indented
/// below it, which can be used only while it is on. Nothing is stored before the dialog asks for it.
class DialogItem : public NativeControl, public IDialogItemOwner, public IScannable {
public:
    /// What a line is higher than its font.
    static constexpr double ExtraHeight = 10;
    static constexpr Quenlow::Padding RowPadding{0, 2, 0, 2};
    static double GetHeight(const FontDef& font);

    virtual bool Selected() const { return _selected; }
    /// A change queues the same commands as a press.
    virtual void SetSelected(bool selected);
    /// Queued on the view after each change; of two radio buttons that change places only the new one reports.
    const CommandInfo& SelectionCommand() const { return _selectionCommand; }
    void SetSelectionCommand(const CommandInfo& command) { _selectionCommand = command; }

    Ref<TextResource> Text() const;
    /// Blanks around the text are dropped.
    void SetText(TextResource* text);
    /// Lays the line out anew.
    void Rebuild();

    void SetActive(bool active) override;
    Quenlow::Color Color() const override;
    void SetColor(Quenlow::Color color) override;
    Ref<FontDef> Font() const override { return NativeControl::Font(); }
    Ref<View> Owner() const override { return NativeControl::Owner(); }

    // The items below this one.
    void AddItem(DialogItem* item);
    Ref<CheckBox> AddCheckBox(TextResource* text) override;
    Ref<RadioButton> AddRadioButton(TextResource* text) override;
    std::vector<Ref<DialogItem>> Children() const override { return _items; }
    const CommandInfo& ChildSelectedCommand() const override { return _childSelected; }
    void SetChildSelectedCommand(const CommandInfo& command) override { _childSelected = command; }
    Ref<ToggleGroup> Group() const override { return _group; }
    double TabWidth() const override;
    bool ItemsHaveDoubleLines() const;
    /// The width the line was made for; -1 when it is as wide as its caption.
    double GetMaxWidth() const { return _maxWidth; }

    /// Whether something was chosen here or below that isn't stored yet.
    virtual bool PreferenceChanged() const;
    virtual void PreferenceUpdate();

    // Switch scanning.
    /// Holds the items below.
    const Ref<Quenlow::ScanGroup>& ScanGroup() const { return _scanGroup; }
    Rect ActualBounds() const override;
    Ref<Quenlow::ScanGroup> ScanParent() const override;
    void SetScanParent(Quenlow::ScanGroup* parent) override;
    std::vector<Ref<SoundResource>> ScanSpeakSounds() const override { return _scanSpeakSounds; }
    virtual void SetScanSpeakSounds(const std::vector<Ref<SoundResource>>& sounds) { _scanSpeakSounds = sounds; }
    virtual void SetScanSpeakSound(SoundResource* sound);
    bool WantsToScan() const override { return Active() && Visible(); }
    void ScanSelect() override { SetSelected(!Selected()); }
    Ref<NativeSprite> CreateHighlight(Quenlow::Color color) override { return NativeControl::CreateHighlight(color); }
    void OnScanStateChanged(bool) override {}

    void OnMouseDown(Point mouse, int clicks) override;
    void OnMouseUp(Point mouse) override;
    /// Blank and Enter change the item that has the focus.
    bool OnFocusedKeyDown(KeyDownEvent& key) override;
    void Purge() override;
    void OnDestroyed() override;

protected:
    ~DialogItem() override;

    void Init(View& view, SpriteResource& on, SpriteResource& off, TextResource* caption, double maxWidth,
              FontDef* font, std::optional<Quenlow::Color> color);
    void Init(IDialogItemOwner& owner, SpriteResource& on, SpriteResource& off, TextResource* caption, double maxWidth);

    /// The student pressed the item.
    virtual void Toggle() { SetSelected(!Selected()); }
    /// Whether a change to this state is told.
    virtual bool Reports(bool) const { return true; }

private:
    void OnValueChanged();
    void UpdateChildren();

    Weak<IDialogItemOwner> _itemOwner;
    CommandInfo _selectionCommand = CommandInfo::Create();
    CommandInfo _childSelected;
    Ref<ToggleGroup> _group;
    Ref<Sprite> _off, _on;
    Ref<Quenlow::Text> _caption;
    std::vector<Ref<DialogItem>> _items;
    double _maxWidth = -1;
    bool _selected = false;
    bool _pressed = false;
    /// Presses before that are those of a hand that trembles.
    TimeSpan _restsUntil = TimeSpan::min();

    Ref<Quenlow::ScanGroup> _scanGroup;
    Weak<Quenlow::ScanGroup> _scanParent;
    std::vector<Ref<SoundResource>> _scanSpeakSounds;
};

}
