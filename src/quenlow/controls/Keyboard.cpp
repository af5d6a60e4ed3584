/*
 * Brings up an on-screen keyboard for one text box, types into that box and slides away again.
 * Init computes the place below the screen, builds the keys from a KeyboardLayout and starts the
 * slide. A pressed key then comes back through ProcessKeyboardKey, which hands it to the box or
 * switches the page or the case. OnFrame starts hiding as soon as the box is gone or fails
 * KeyboardCheckFocus, and OnHidden tells the box and purges the view.
 */
#include "controls/Keyboard.h"

#include "controls/KeyboardExit.h"
#include "controls/KeyboardKey.h"
#include "controls/TextBox.h"
#include "framework/Sprite.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "motion/Animation.h"
#include "resources/FontResource.h"

#include <algorithm>

namespace Quenlow {

namespace {

constexpr TimeSpan SlideUpTime = std::chrono::milliseconds(500);
constexpr TimeSpan SlideDownTime = std::chrono::milliseconds(250);
constexpr Color KeyboardColor(187, 86, 95, 109);

}

Keyboard::~Keyboard() = default;

// Coming and going

double Keyboard::GetWidth(TextBoxType type) {
    return type == TextBoxType::Numeric ? 375 : 1024;
}

double Keyboard::GetHeight(TextBoxType type) {
    // Alpha and Numeric have four rows of keys, the other types five.
    return type == TextBoxType::Alpha || type == TextBoxType::Numeric ? 325 : 375;
}

bool Keyboard::Covers(const Quenlow::TextBox& textBox, double height) {
    return !textBox.KeyboardDontMirror &&
           textBox.AbsoluteY() + textBox.Height() > Quenlow::Window::DefaultSize().Height - height;
}

Rect Keyboard::CalcBounds(const Quenlow::TextBox& textBox, double visibleWidth) {
    const Quenlow::Size window = Quenlow::Window::DefaultSize();
    const double width = std::min(GetWidth(textBox.TextBoxType()), visibleWidth);
    double height = GetHeight(textBox.TextBoxType());
    if (Covers(textBox, height))
        height += 1.5 * Make<FontDef>(*textBox.Font(), 36)->Height();
    return {(window.Width - width) / 2, window.Height, width, height};
}

void Keyboard::Init(Quenlow::TextBox& textBox) {
    Init(textBox, Quenlow::Window::MainWindow()->VisibleBounds().Width);
}

void Keyboard::Init(Quenlow::TextBox& textBox, double visibleWidth) {
    const Rect bounds = CalcBounds(textBox, visibleWidth);
    const Ref<Quenlow::Window> window = Quenlow::Window::MainWindow();
    const Ref<Keyboard> before = window->GetKeyboard();
    View::Init(*window, bounds);
    _textBox = &textBox;
    // The keys ask for these fonts while MakeKeys creates them, so the fonts must be there first.
    _font = Make<FontDef>(*textBox.Font(), 36);
    _specialFont = FontDef::ItcStone36B();
    _emojiFont = Make<FontDef>(*textBox.Font(), 44);
    SetBackColor(KeyboardColor);
    SetZ(Sprite::TopMost);
    // Typing on it must not take the focus from the box.
    SceneObject()->SetKeepsSelection(true);
    // This height may already include the room for the copy. A box covered by the lower keyboard
    // is covered by the higher one too, so the answer agrees with CalcBounds.
    if (Covers(textBox, bounds.Height))
        MakeMirror(textBox);
    MakeKeys(textBox, visibleWidth);
    SetAllKeysCaps(textBox.AutoCaps());
    Refresh();
    const double restingY = bounds.Y - bounds.Height;
    // Y grows downwards, so the new keyboard starts as high as the old one stood, but no higher
    // than its own resting place. On a screen 700 high, one of 325 that follows one of 375 starts
    // at max(325, 375) = 375, already at rest.
    if (before) {
        // From box to box the keyboard stays where it is.
        SetLocation({X(), std::max(before->Y(), restingY)});
        before->OnHidden();
    }
    SlideTo(restingY, SlideUpTime);
}

void Keyboard::SlideTo(double y, TimeSpan duration) {
    if (_sliding)
        _sliding->Stop();
    _sliding = Make<PositionAnimation>(*this, duration, Point(X(), y));
    _sliding->Begin();
}

void Keyboard::Hide() {
    // OnFrame calls this in each frame while the box lacks the focus; the flag lets the slide
    // start once.
    if (std::exchange(_isHiding, true))
        return;
    SlideTo(Quenlow::Window::DefaultSize().Height, SlideDownTime);
    // The handler belongs to this slide alone, so coming up doesn't end in OnHidden.
    _sliding->Completed.Add(this, [this] { OnHidden(); });
}

// Puts the keyboard back at rest without a slide. If the box still fails KeyboardCheckFocus, the
// next OnFrame hides it again.
void Keyboard::CancelHide() {
    if (!std::exchange(_isHiding, false))
        return;
    _sliding->Stop();
    SetLocation({X(), Quenlow::Window::DefaultSize().Height - Height()});
}

void Keyboard::OnHidden() {
    // Keeps the keyboard alive to the end of this method, even if the box lets go of it.
    const Ref<Keyboard> self = this;
    if (const Ref<Quenlow::TextBox> textBox = TextBox())
        textBox->OnKeyboardHidden(*this);
    Purge();
}

void Keyboard::OnFrame() {
    const Ref<Quenlow::TextBox> textBox = TextBox();
    if (!textBox || !textBox->KeyboardCheckFocus())
        Hide();
    View::OnFrame();
}

void Keyboard::OnMouseDown(Point mouse, int clicks) {
    CancelHide();
    View::OnMouseDown(mouse, clicks);
}

// The keys

void Keyboard::MakeMirror(const Quenlow::TextBox& textBox) {
    _mirror = Make<Quenlow::TextBox>(*this, textBox.Font(), std::min(textBox.Width(), Width()), textBox.NumLines(),
                                     textBox.TextBoxType());
    _mirror->SetMaxLength(textBox.MaxLength());
    // The copy takes no input, but it must look like the box in use: full opacity and a cursor,
    // although it is inactive.
    _mirror->SetDisabledOpacity(1);
    _mirror->SetActive(false);
    _mirror->SetActiveCursor(true);
}

void Keyboard::MakeKeys(const Quenlow::TextBox& textBox, double visibleWidth) {
    const bool hasEmoji = _emojiFont->Font() == FontResource::Emoji();
    const KeyboardLayout layout(textBox, Size(), visibleWidth, _mirror ? _mirror->Height() : 0, hasEmoji);
    if (_mirror)
        _mirror->Place((Width() - _mirror->Width()) / 2, layout.RowGap(), 1000);
    for (const std::vector<KeyboardLayout::Key>& row : layout.Rows()) {
        const Ref<ScanGroup> group = Make<ScanGroup>(*this, ScanGroupStyle::Individually);
        for (const KeyboardLayout::Key& planned : row) {
            const Ref<KeyboardKey> key = Make<KeyboardKey>(*this, planned);
            _keys.push_back(key);
            group->Add(key);
            if (key->Action() == KeyAction::Accept)
                _accept = key;
        }
        Scanning()->Add(group);
    }
    // Each layout has one accept key, so _accept is set by now. The exit comes after all rows and
    // asks that key whether it is needed.
    Scanning()->Add(Make<KeyboardExit>(*this, *_accept));
    ShowPage(KeyboardPage::Letters);
}

// Backspace and accept stay on each page, and so does the key that opened it, since pressing that
// again leads back to the letters through ProcessKeyboardKey.
void Keyboard::ShowPage(KeyboardPage page) {
    _page = page;
    for (const Ref<KeyboardKey>& key : _keys) {
        const KeyAction action = key->Action();
        const bool types = action == KeyAction::Type, isWord = action == KeyAction::TypeWord;
        const bool isMark = types && !key->Text().front().isLetterOrNumber();
        const bool always = action == KeyAction::Backspace || action == KeyAction::Accept;
        key->SetPage(page);
        switch (page) {
        case KeyboardPage::Letters:
            key->SetVisible(!isWord);
            break;
        case KeyboardPage::Symbols:
            // Marks stay as they are, such as the space bar or a comma; "Q" has no symbol and
            // disappears.
            key->SetVisible(types ? isMark || key->HasSymbol() : always || action == KeyAction::ShowSymbols);
            break;
        case KeyboardPage::Words:
            key->SetVisible(always || isWord || action == KeyAction::ShowWords);
            break;
        case KeyboardPage::Emoji:
            key->SetVisible(always || types || action == KeyAction::ShowEmoji);
            break;
        }
    }
}

void Keyboard::SetAllKeysCaps(bool caps) {
    _caps = caps;
    for (const Ref<KeyboardKey>& key : _keys)
        if (key->Action() == KeyAction::Type)
            key->SetCaps(caps);
}

void Keyboard::Refresh() {
    const Ref<Quenlow::TextBox> textBox = TextBox();
    if (!textBox)
        return;
    if (_mirror) {
        if (_mirror->Text() != textBox->Display())
            _mirror->SetText(textBox->Display());
        _mirror->SetCursorIndex(textBox->CursorIndex());
    }
    // Switching this off also makes KeyboardExit want to be scanned.
    _accept->SetActive(textBox->IsKeyboardTextValid());
}

bool Keyboard::ProcessKeyboardKey(KeyboardKey& key) {
    const Ref<Quenlow::TextBox> textBox = TextBox();
    if (!textBox)
        return false;
    const auto toggle = [this](KeyboardPage page) {
        ShowPage(_page == page ? KeyboardPage::Letters : page);
        return true;
    };
    switch (key.Action()) {
    case KeyAction::Type:
        return textBox->OnKeyboard(key.Text());
    case KeyAction::TypeWord:
        return TypeWord(*textBox, key.Text());
    case KeyAction::Backspace:
        return textBox->OnBackspace();
    case KeyAction::Left:
        return textBox->OnLeft();
    case KeyAction::Right:
        return textBox->OnRight();
    case KeyAction::Accept:
        return textBox->OnEnter();
    case KeyAction::Shift:
        SetAllKeysCaps(!_caps);
        return true;
    case KeyAction::ShowSymbols:
        return toggle(KeyboardPage::Symbols);
    case KeyAction::ShowWords:
        return toggle(KeyboardPage::Words);
    case KeyAction::ShowEmoji:
        return toggle(KeyboardPage::Emoji);
    }
    return false;
}

bool Keyboard::TypeWord(Quenlow::TextBox& textBox, const QString& word) {
    const QString before = textBox.Text();
    if (before.isEmpty())
        return textBox.OnKeyboard(word.first(1).toUpper() + word.mid(1));
    const bool isMark = word.size() == 1 && word.front().isPunct();
    return textBox.OnKeyboard(isMark || before.endsWith(' ') ? word : ' ' + word);
}

}
