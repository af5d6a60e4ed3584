#pragma once

#include "controls/TextBoxType.h"
#include "framework/View.h"

#include <QStringList>

namespace Quenlow {

class FontDef;
class KeyboardKey;
class PositionAnimation;
class TextBox;
enum class KeyAction;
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
    struct KeyWidths {
        double normal, wide, accept, space;
    };

    static bool Covers(const Quenlow::TextBox& textBox, double height);
    void SlideTo(double y, TimeSpan duration);
    void OnHidden();

    void MakeMirror(const Quenlow::TextBox& textBox);
    void MakeKeys(const Quenlow::TextBox& textBox);
    /// Puts the keys of these names side by side.
    void AddRow(const QStringList& names, double x, double y);
    void AddBottomRow(const Quenlow::TextBox& textBox, double start, double y);
    /// They share the rows between these two heights; many words make narrow keys.
    void AddWords(QStringList words, double top, double bottom);
    /// Has the keys that were made from `firstKey` on scanned one after the other.
    void ScanRow(size_t firstKey);
    Ref<KeyboardKey> AddKey(KeyAction action, const QString& text, const Rect& bounds, Color color, bool special);
    void AssignSymbols(TextBoxType type);
    void AssignEmoji();
    bool TypeWord(Quenlow::TextBox& textBox, const QString& word);

    Weak<Quenlow::TextBox> _textBox;
    Ref<Quenlow::TextBox> _mirror;
    Ref<FontDef> _font, _specialFont, _emojiFont;
    std::vector<Ref<KeyboardKey>> _keys;
    Ref<KeyboardKey> _accept;
    QString _acceptWord;
    KeyWidths _widths{71, 151, 197, 477};
    bool _narrow = false;
    Ref<PositionAnimation> _sliding;
    /// Between the keys of a row, and between the rows.
    double _gap = 0, _rowGap = 0;
    KeyboardPage _page{};
    bool _isHiding = false;
    bool _caps = false;
};

}
