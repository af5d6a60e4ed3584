/*
 * Gives a popup a title bar with small buttons, answer buttons in the right wording, and dragging
 * by the title bar. Init sets up the popup first, since the title is fitted to its width, and ends
 * by queueing a NewModal command that carries the dialog. Other dialogs hear of it in
 * HandleCommand and get OnNewModal. The cross takes the same way: its command arrives in
 * HandleCommand and goes through OnCloseButton, where OnClosing can refuse. A drag lives in
 * _dragStart from the press to the release.
 */
#include "controls/ModalDialog.h"

#include "controls/Button.h"
#include "controls/GelButton.h"
#include "controls/Keyboard.h"
#include "controls/TextBox.h"
#include "framework/IconCell.h"
#include "framework/LookAndFeel.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "resources/DialogResource.h"
#include "resources/Embedded.h"
#include "resources/SpeechResource.h"
#include "resources/SystemLanguage.h"

namespace Quenlow {

namespace {

/// Buttons of the title bar stand this far from the top, and from the right edge or the middle part.
constexpr double ButtonY = 11;
constexpr double CloseMargin = 18;
constexpr double ToolMargin = 85;
constexpr double ToolSpacing = 15;

/// A small, round button of the title bar.
class SystemButton : public Button {
protected:
    Rect FocusArea() const override { return Rect(Size()); }
};

}

void ModalDialog::Init(Quenlow::Window& window, TextResource* title, const Rect& bounds, DialogResource& frame,
                       Color backColor, Color clientColor, Color defaultFontColor) {
    Popup::Init(window, bounds, frame, backColor, clientColor, defaultFontColor);
    // Must be known before CreateAnswerButton is called, which chooses its words by it.
    _forTeacher = IsForTeacher(title);
    _title = Make<Text>(*this, TextResource::Empty(), LookAndFeel::Fonts::DialogsTitle(),
                        LookAndFeel::Colors::WindowTitle());
    // A press on the title's letters has to reach the dialog, or it couldn't be dragged there.
    _title->SetIgnoreMouse(true);
    _title->SetTextShadow(true);
    SetTitle(title);
    SetZ(window.GetNextViewZ(true));
    // The on-screen keyboard would cover the dialog.
    const Ref<Keyboard> keyboard = window.GetKeyboard();
    if (const Ref<TextBox> typing = keyboard ? keyboard->TextBox() : nullptr)
        typing->RemoveFocus();
    QueueCommand(NewModal().SubCommand(this));
}

void ModalDialog::Init(Quenlow::Window& window, TextResource* title, const Rect& bounds) {
    Init(window, title, bounds, *Embedded::Window(), LookAndFeel::Colors::WindowBorder(),
         LookAndFeel::Colors::WindowClient(), LookAndFeel::Colors::WindowDefaultFont());
}

void ModalDialog::Init(Quenlow::Window& window, TextResource* title, double width, double height) {
    // Centred in the default size, whatever size the window has at the moment.
    const Quenlow::Size screen = Window::DefaultSize();
    Init(window, title, Rect((screen.Width - width) / 2, (screen.Height - height) / 2, width, height));
}

const CommandInfo& ModalDialog::NewModal() {
    // One command shared by all dialogs, made at the first call. Which dialog has opened is told
    // by the sub-command.
    static const CommandInfo command = CommandInfo::Create();
    return command;
}

// Goes by the language the text belongs to. Without a text the dialog counts as one for students.
bool ModalDialog::IsForTeacher(TextResource* text) {
    return text && text->Language() == LanguageId::SystemLanguage;
}

Ref<TextResource> ModalDialog::Title() const {
    return _title ? _title->Value() : nullptr;
}

void ModalDialog::SetTitle(TextResource* title) {
    if (!_title)
        return;
    const Ref<FontDef>& font = LookAndFeel::Fonts::DialogsTitle();
    const double width = title ? font->MeasureString(title, -1, TextJustify::Left).Width : 0;
    // Between the small buttons at both ends.
    const double room = Width() - 2 * ToolMargin;
    // Always starts from the standard font, so a short title after a long one is large again. In a
    // dialog 704 wide the room is 704 - 170 = 534; a title 800 wide in size 30 gets 30 * 534 /
    // 800, cut down to 20. The size never falls below 1.
    _title->SetFont(width > room ? Make<FontDef>(*font, std::max(1, int(font->Size() * room / width))) : font);
    _title->SetValue(title);
    _title->Place((Width() - _title->Width()) / 2, (TitleBarHeight - _title->Height()) / 2, Sprite::TopMost);
}

void ModalDialog::SetCloseButton(bool close) {
    // Asking for the present state changes nothing; otherwise a second cross would be laid over
    // the first.
    if (close == CloseButton())
        return;
    if (!close)
        return std::exchange(_close, nullptr)->Purge();
    _close = CreateSystemButton(Embedded::IconX(), LookAndFeel::Colors::ThemeRed(), 0);
    _close->SetScanSpeakSound(Embedded::Close());
    // The frame lies on the cross's edge, since the dialog ends close to it.
    _close->SetHighlightInfo(Embedded::HighlightRRect16());
    _close->HighlightArea = Rect(_close->Size()).InflateRect(-5);
    // The cross gets a scan group of its own and isn't mixed with the dialog's other buttons.
    _wayOut = Make<ScanGroup>(*this, ScanGroupStyle::Individually);
    _wayOut->Add(_close);
}

// Null when there is no cross or when it doesn't want to be scanned at present.
Ref<IScannable> ModalDialog::WayOut() const {
    if (!_close || !_close->WantsToScan())
        return nullptr;
    return _close;
}

Ref<Button> ModalDialog::CreateSystemButton(SpriteResource* icon, Color color, int position) {
    const Ref<Button> button = Make<SystemButton>(*this, Embedded::BtnSettings2());
    const double width = button->Width();
    button->SetIcon(icon, Rect(4, 4, width - 8, button->Height() - 8), 1);
    if (const Ref<NativeSprite> picture = button->IconCell().Icon())
        picture->SetBackColor(color);

    const double step = width + ToolSpacing;
    const double right = Width() - width;
    // The index is the position: 0 is the cross at the right edge, 1, 2 and 5 run inwards from the
    // left, 3 and 4 from the right. For a button 40 wide in a dialog of 704 they are 646, 85, 140,
    // 579, 524 and 195.
    const double places[] = {right - CloseMargin,       ToolMargin,           ToolMargin + step, right - ToolMargin,
                             right - ToolMargin - step, ToolMargin + 2 * step};
    const bool known = position >= 0 && position < int(std::size(places));
    // An unknown position puts the button at the left edge.
    button->Place(known ? places[position] : 0, ButtonY, Sprite::TopMost);
    if (position == 0)
        button->SetKeyCommand(KeyInfo::Escape());
    return button;
}

Ref<GelButton> ModalDialog::CreateAnswerButton(Answer answer) {
    using Teacher = SystemLanguage::Teacher;
    using Student = SystemLanguage::User;
    using Speech = LookAndFeel::ScanSpeakSounds;
    // Indexed by the value of Answer, so the rows must stay in the order of that enum.
    const struct {
        GelColor color;
        Ref<TextResource> forTeacher, forStudent;
        Ref<SpeechResource> speech;
    } looks[] = {{GelColor::Green, Teacher::Ok(), Student::Ok(), Speech::Ok()},
                 {GelColor::Red, Teacher::Cancel(), Student::Cancel(), Speech::Cancel()},
                 {GelColor::Green, Teacher::Yes(), Student::Yes(), Speech::Yes()},
                 {GelColor::Red, Teacher::No(), Student::No(), Speech::No()}};
    const auto& look = looks[int(answer)];
    const Ref<GelButton> button =
        Make<GelButton>(*this, look.color, ButtonStyle::Pill, _forTeacher ? look.forTeacher : look.forStudent);
    button->SetScanSpeakSound(look.speech);
    // The colour also decides the key: green answers take Enter, red ones Escape. The caller still
    // has to place the button and add it to scanning.
    button->SetKeyCommand(look.color == GelColor::Green ? KeyInfo::Enter() : KeyInfo::Escape());
    return button;
}

void ModalDialog::OnLayoutView(const Rect& visibleBounds) {
    // The same place as position 0 of CreateSystemButton, worked out again because the dialog's
    // width may have changed.
    if (_close)
        _close->Place(Width() - _close->Width() - CloseMargin, ButtonY, Sprite::TopMost);
    Popup::OnLayoutView(visibleBounds);
}

void ModalDialog::OnCloseButton() {
    // OnClosing has the last word; if it returns false, the dialog stays open.
    if (_close && OnClosing())
        Close();
}

// A dialog passes over the news of its own opening, since the sub-command is then the dialog
// itself.
bool ModalDialog::HandleCommand(const CommandInfo& info) {
    if (_close && info == _close->Command()) {
        OnCloseButton();
        return true;
    }
    // Not handled, so that every open dialog hears of the new one.
    if (info == NewModal())
        if (const Ref<ModalDialog> opened = info.As<ModalDialog>(); opened && opened != this)
            OnNewModal(*opened);
    return false;
}

void ModalDialog::OnMouseDown(Point mouse, int clicks) {
    // Capturing the mouse is the last condition, so it is tried only when all the others hold, and
    // without it no drag begins.
    const Ref<Quenlow::Window> window = Window();
    // The press may have gone past the veil to a dialog that another one covers.
    if (window && !_cantMoveWindow && mouse.Y <= TitleBarHeight && !IgnoreMouse() &&
        window->CanViewAcceptKeydown(*this) && CaptureMouse())
        _dragStart = mouse;
    Popup::OnMouseDown(mouse, clicks);
}

void ModalDialog::OnMouseMove(Point mouse) {
    if (const Ref<Quenlow::Window> window = Window(); window && _dragStart) {
        const Rect visible = window->VisibleBounds();
        // The mouse is measured from the dialog, which moves along, so _dragStart stays the same
        // during the drag. Pressed at 100 and now at 130, a dialog at 200 goes to 230. In a window
        // seen from 0 to 1000, one 704 wide stays between 0 and 296.
        const double x = X() + mouse.X - _dragStart->X;
        const double y = Y() + mouse.Y - _dragStart->Y;
        // Where the dialog is larger than the window, its right and lower edges stay in sight.
        Place(std::min(std::max(x, visible.Left()), visible.Right() - Width()),
              std::min(std::max(y, 0.0), visible.Bottom() - Height()));
    }
    Popup::OnMouseMove(mouse);
}

void ModalDialog::OnMouseUp(Point mouse) {
    // Releases the mouse only if a drag had begun, so a capture made for something else isn't
    // ended here.
    if (std::exchange(_dragStart, std::nullopt))
        ReleaseMouseCapture();
    Popup::OnMouseUp(mouse);
}

}
