/*
 * Lays out a dialog with a prompt, a text box, a warning line and two buttons, and judges the text
 * through a handler held weakly. `Init` makes the OK button first, because the other parts take
 * their caption or position from it. Each update of the text box leads to `OnInput`, which sets
 * both the OK button and the warning. OK, Cancel and the keyboard's accept key go through `OnOk`
 * or `OnCancel`, whose result decides whether the box closes.
 */
#include "controls/InputBox.h"

#include "controls/Button.h"
#include "framework/LookAndFeel.h"
#include "framework/Text.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "users/Preferences.h"

namespace Quenlow {

namespace {

constexpr int ControlZ = 500;
constexpr double OkX = 550;
constexpr double ButtonSpacing = 52;
constexpr double ButtonMargin = 25;
constexpr double PromptMargin = 50;
constexpr double InputWidth = 250;

Rect DialogBounds(const Window& window, int extraHeight) {
    const Ref<Preferences> preferences = window.ProgramPreferences();
    const bool keyboard = preferences && preferences->VirtualKeyboard();
    const int top = keyboard ? InputBox::InputBoxYAboveKeyboard : InputBox::InputBoxY;
    // Extra height is split between top and bottom, so the middle stays put: without the keyboard,
    // 100 more moves the top from 192 to 142 and makes the box 484 high, with its middle still at
    // 384.
    return {300, double(top - extraHeight / 2), InputBox::InputBoxWidth, InputBox::InputBoxHeight + extraHeight};
}

}

void InputBox::Init(Quenlow::Window& window, IInputBoxHandler* handler, TextResource* title, TextResource* prompt,
                    int extraHeight, TextBoxType type, KeyboardAutoCaps autoCaps) {
    ModalDialog::Init(window, title, DialogBounds(window, extraHeight));
    _handler = handler;
    const double bottom = ClientBounds().Bottom() - ButtonMargin;
    _ok = CreateAnswerButton(Answer::Ok);
    _ok->Place(OkX, bottom - _ok->Height(), ControlZ);
    _okBounds = _ok->Bounds();

    // Needs `_ok`, whose caption becomes the keyboard's accept word.
    MakeInput(prompt, type, autoCaps);
    const Ref<FontDef> font = LookAndFeel::Fonts::DialogText();
    _warning = Make<Text>(*this, TextResource::Empty(), font, Colors::Red());
    _warning->Place(Width() / 2, _ok->Y() - (font->Height() + ButtonSpacing), ControlZ);

    _cancel = CreateAnswerButton(Answer::Cancel);
    _cancel->Place(_ok->X() - _cancel->Width() - ButtonSpacing, bottom - _cancel->Height(), ControlZ);
    Scanning()->Add(_input);
    Scanning()->Add(_ok);
    Scanning()->Add(_cancel);
    SetCloseButton(true);
    // Sets the OK button and the warning for the text at the start; it needs both to exist.
    OnInput();
    SetMainFunction([this] { Main(); });
}

void InputBox::MakeInput(TextResource* prompt, TextBoxType type, KeyboardAutoCaps autoCaps) {
    const Ref<FontDef> font = LookAndFeel::Fonts::DialogText();
    _input = Make<TextBox>(*this, font, InputWidth, type);
    _input->SetKeyboardAutoCaps(autoCaps);
    _input->SetKeyboardAcceptWord(_ok->Caption()->Text);
    _input->KeyboardAcceptHandler.Add(this, [this](TextBox& sender) { KeyboardAcceptHandler(sender); });
    _input->KeyboardInputValidHandler.Add(this, [this](TextBox&, const QString& input, bool& valid) {
        Ref<TextResource> message;
        valid = ValidateInput(input, message);
    });
    _prompt = Make<Text>(*this, prompt, font);
    // Prompt, gap and text box are centred as one line, the gap being one font height. In a box
    // 768 wide, a prompt of 100, a gap of 20 and a text box of 250 make 370, so the prompt starts
    // at 199 and the text box at 319.
    const double line = _prompt->Width() + font->Height() + _input->Width();
    _prompt->Place((Width() - line) / 2, ClientBounds().Top() + PromptMargin, ControlZ);
    _input->Place(_prompt->Bounds().Right() + font->Height(), _prompt->Y() - (_input->Height() - _prompt->Height()) / 2,
                  ControlZ);
}

void InputBox::Main() {
    _input->Focus();
}

void InputBox::SetPrompt(TextResource* prompt) {
    _prompt->SetValue(prompt);
    const double line = _prompt->Width() + _prompt->Font()->Height() + _input->Width();
    _prompt->Place((Width() - line) / 2, _prompt->Y(), ControlZ);
}

void InputBox::SetOkCaption(TextResource* caption) {
    // The caption is dereferenced, so it must not be null.
    _ok->SetText(*caption);
    _input->SetKeyboardAcceptWord(caption);
}

void InputBox::SetCancelCaption(TextResource* caption) {
    _cancel->SetText(*caption);
}

// False as long as there is no button, and the setter then does nothing.
bool InputBox::IsOkActive() const {
    return _ok && _ok->Active();
}

void InputBox::SetIsOkActive(bool active) {
    if (_ok)
        _ok->SetActive(active);
}

bool InputBox::IsCancelActive() const {
    return _cancel && _cancel->Active();
}

void InputBox::SetIsCancelActive(bool active) {
    if (_cancel)
        _cancel->SetActive(active);
}

void InputBox::SetMessage(TextResource* message, bool warning) {
    _warning->SetColor(warning ? LookAndFeel::Colors::WarningText() : DefaultFontColor());
    _warning->SetValue(message);
    // Centred anew because the width changes with the words. The height is kept, so a position
    // given to `SetWarningY` lasts.
    _warning->Place((Width() - _warning->Width()) / 2, _warning->Y());
}

void InputBox::SetMessage(const QString& message, bool warning) {
    SetMessage(Make<TextResource>(message), warning);
}

double InputBox::WarningY() const {
    return _warning->Y();
}

void InputBox::SetWarningY(double y) {
    _warning->Place(_warning->X(), y);
}

bool InputBox::ValidateInput(const QString&, Ref<TextResource>& message) {
    // Filled before the handler is asked, so there is a text to show even if the handler rejects
    // the input without giving one. With no handler, or one that is gone, any text is accepted.
    message = TextResource::Empty();
    const Ref<IInputBoxHandler> handler = Handler();
    return !handler || handler->VerifyInput(_input->Text(), message);
}

void InputBox::OnInput() {
    Ref<TextResource> message;
    const bool valid = ValidateInput(_input->Text(), message);
    SetIsOkActive(valid);
    // A message that comes with an accepted text isn't shown.
    SetMessage(valid ? TextResource::Empty() : message, true);
}

bool InputBox::OnOk(const QString& input) {
    if (const Ref<IInputBoxHandler> handler = Handler())
        handler->OnInputText(input);
    // True even when the handler is gone, so that the box still closes.
    return true;
}

bool InputBox::OnCancel() {
    if (const Ref<IInputBoxHandler> handler = Handler())
        handler->OnCancelInput();
    return true;
}

void InputBox::KeyboardAcceptHandler(TextBox&) {
    // This way in doesn't pass through the button, so its state has to be checked here; otherwise
    // a rejected text could be accepted.
    if (IsOkActive() && OnOk(_input->Text()))
        Purge();
}

bool InputBox::HandleCommand(const CommandInfo& info) {
    bool done = false;
    if (info == _ok->Command())
        done = OnOk(_input->Text());
    else if (info == _cancel->Command())
        done = OnCancel();
    else if (info == _input->UpdateCommand())
        OnInput();
    else
        return ModalDialog::HandleCommand(info);
    // When `OnOk` or `OnCancel` returns false the box stays open, but the command still counts as
    // handled.
    if (done)
        Purge();
    return true;
}

}
