#pragma once

#include "controls/IDialogItemOwner.h"
#include "framework/CanvasSprite.h"
#include "geometry/Padding.h"

namespace Quenlow {

/// A frame with a heading that stacks the controls placed in it. A dialog asks it to store what was chosen.
class GroupBox : public CanvasSprite, public IDialogItemOwner {
public:
    /// How far the heading keeps away from the sides.
    static constexpr double HeaderSpacing = 16;
    static constexpr Quenlow::Padding HeaderPadding{4, 0, 4, 4};
    /// How opaque the frame is.
    static constexpr int BorderAlpha = 80;

    /// A width or height that is too small for the heading, such as 0, grows with the contents.
    void Init(View& owner, TextResource* caption, FontDef* font, Quenlow::Color color, double width, double height);
    void Init(View& owner, TextResource* caption, double width, double height);
    /// A group within a group.
    void Init(GroupBox& owner, TextResource* caption, double width, double height);

    /// Puts a control below the others, with some space above and below it.
    void AutoPlace(NativeSprite& child, double childSpacing);
    /// The same with a caption to its left, which is returned.
    Ref<Text> AutoPlaceWithCaption(NativeSprite& child, TextResource* caption, double captionSpacing,
                                   double childSpacing);
    Ref<Text> AddText(TextResource* text);

    Ref<CheckBox> AddCheckBox(TextResource* text) override;
    Ref<RadioButton> AddRadioButton(TextResource* text) override;
    std::vector<Ref<DialogItem>> Children() const override;
    const CommandInfo& ChildSelectedCommand() const override { return _childSelected; }
    void SetChildSelectedCommand(const CommandInfo& command) override { _childSelected = command; }
    Ref<ToggleGroup> Group() const override { return _toggleGroup; }
    double TabWidth() const override { return 1; }
    Ref<FontDef> Font() const override { return _font; }
    Ref<View> Owner() const override { return CanvasSprite::Owner(); }
    /// The frame takes a new colour when its size changes.
    Quenlow::Color Color() const override { return _color; }
    void SetColor(Quenlow::Color color) override { _color = color; }
    Quenlow::Color BorderColor() const { return _color.Alpha(BorderAlpha); }

    /// An inactive group is pale, and so is everything in it; nothing there can be pressed.
    virtual bool Active() const { return !IgnoreMouse(); }
    virtual void SetActive(bool active);

    /// Whether something was chosen that isn't stored yet.
    bool PreferenceChanged() const;
    /// Stores what was chosen in each item's setting.
    void PreferenceUpdate() { StoreSettings(*this); }
    /// The same for all that lies in an element, groups within groups included.
    static void StoreSettings(const NativeElement& parent);

    void OnBoundsChanged() override;

private:
    void DrawFrame();
    /// Makes room for a control that was just placed in a line of that height.
    void Grow(const NativeSprite& child, double lineHeight);

    CommandInfo _childSelected = CommandInfo::Create();
    Ref<FontDef> _font;
    Ref<ToggleGroup> _toggleGroup;
    Ref<Text> _header;
    Quenlow::Color _color;
    /// Where the upper line of the frame runs: through the middle of the heading.
    double _borderY = 0;
    Quenlow::Padding _padding;
    /// Where the next control goes.
    double _autoY = 0;
    bool _autoWidth = false;
    bool _autoHeight = false;
};

}
