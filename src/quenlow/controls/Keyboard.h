#pragma once

#include "controls/TextBoxType.h"
#include "framework/View.h"

namespace Quenlow {

class FontDef;
class KeyboardKey;
class PositionAnimation;
class TextBox;
enum class KeyboardPage;

/// The keyboard that slides up from the bottom of the screen while a text box has the focus. Its keys fit what the box
/// takes; when it would cover the box, it shows a copy of it. Switch scanning goes through its rows.
class Keyboard : public View {
public:
    void Init(Quenlow::TextBox& textBox);
    /// For a window of which no more than that can be seen.
    void Init(Quenlow::TextBox& textBox, double visibleWidth);

    /// Where the keyboard for a box begins, just below the screen.
    static Rect CalcBounds(const Quenlow::TextBox& textBox, double visibleWidth);
    static double GetWidth(TextBoxType type);
    static double GetHeight(TextBoxType type);

    /// The box that is being typed in.
    Ref<Quenlow::TextBox> TextBox() const { return _textBox.Live(); }
    /// The copy of the box; null while the box can be seen.
    const Ref<Quenlow::TextBox>& Mirror() const { return _mirror; }
    /// All keys, also those that aren't shown at the moment.
    const std::vector<Ref<KeyboardKey>>& Keys() const { return _keys; }
    // Of letters, of special keys, and of emoji.
    const Ref<FontDef>& Font() const { return _font; }
    const Ref<FontDef>& SpecialFont() const { return _specialFont; }
    const Ref<FontDef>& EmojiFont() const { return _emojiFont; }

    /// The box has changed: its copy and the accept key follow.
    void Refresh();
    void SetAllKeysCaps(bool caps);
    void ShowPage(KeyboardPage page);
    /// Does what the key stands for; true when that changed anything.
    bool ProcessKeyboardKey(KeyboardKey& key);

    /// Slides away and is gone then, unless `CancelHide` brings it back.
    void Hide();
    void CancelHide();
    bool IsHiding() const { return _isHiding; }

    void OnFrame() override;
    void OnMouseDown(Point mouse, int clicks) override;

protected:
    ~Keyboard() override;

private:
    static bool Covers(const Quenlow::TextBox& textBox, double height);
    void SlideTo(double y, TimeSpan duration);
    void OnHidden();

    void MakeMirror(const Quenlow::TextBox& textBox);
    void MakeKeys(const Quenlow::TextBox& textBox, double visibleWidth);
    bool TypeWord(Quenlow::TextBox& textBox, const QString& word);

    Weak<Quenlow::TextBox> _textBox;
    Ref<Quenlow::TextBox> _mirror;
    Ref<FontDef> _font, _specialFont, _emojiFont;
    std::vector<Ref<KeyboardKey>> _keys;
    Ref<KeyboardKey> _accept;
    Ref<PositionAnimation> _sliding;
    KeyboardPage _page{};
    bool _isHiding = false;
    bool _caps = false;
};

}
