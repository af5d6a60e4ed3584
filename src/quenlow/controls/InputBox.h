#pragma once

#include "controls/IInputBoxHandler.h"
#include "controls/ModalDialog.h"
#include "controls/TextBox.h"

namespace Quenlow {

/// Asks for one line of text. OK wakes up only while the text is acceptable, and a line above the buttons says what is
/// wrong with it.
class InputBox : public ModalDialog {
public:
    static constexpr double InputBoxWidth = 768;
    static constexpr double InputBoxHeight = 384;
    /// The dialog's top, without and with the on-screen keyboard.
    static constexpr int InputBoxY = 192;
    static constexpr int InputBoxYAboveKeyboard = 32;

    void Init(Quenlow::Window& window, IInputBoxHandler* handler, TextResource* title, TextResource* prompt,
              int extraHeight, TextBoxType type, KeyboardAutoCaps autoCaps);

    const Ref<TextBox>& Input() const { return _input; }
    void SetInput(TextBox* input) { _input = input; }
    Ref<IInputBoxHandler> Handler() const { return _handler.Live(); }
    void SetHandler(IInputBoxHandler* handler) { _handler = handler; }
    const Ref<Text>& PromptText() const { return _prompt; }
    /// The text box stays where it is.
    void SetPrompt(TextResource* prompt);
    Ref<Button> OkButton() const { return _ok; }
    Ref<Button> CancelButton() const { return _cancel; }
    /// Where the OK button was placed at first.
    const Rect& OkBounds() const { return _okBounds; }
    /// The accept key of the on-screen keyboard takes the same word.
    void SetOkCaption(TextResource* caption);
    void SetCancelCaption(TextResource* caption);
    bool IsOkActive() const;
    void SetIsOkActive(bool active);
    bool IsCancelActive() const;
    void SetIsCancelActive(bool active);

    /// The line above the buttons.
    void SetMessage(TextResource* message, bool warning);
    void SetMessage(const QString& message, bool warning);
    double WarningY() const;
    void SetWarningY(double y);

    /// Judges the text anew.
    void OnInput();
    bool HandleCommand(const CommandInfo& info) override;

protected:
    /// Runs once the box is on the screen: the text box gets the focus.
    virtual void Main();
    virtual bool ValidateInput(const QString& input, Ref<TextResource>& message);
    /// The text was accepted; false leaves the box open.
    virtual bool OnOk(const QString& input);
    virtual bool OnCancel();
    /// Enter, or the accept key of the on-screen keyboard.
    virtual void KeyboardAcceptHandler(TextBox& sender);

private:
    void MakeInput(TextResource* prompt, TextBoxType type, KeyboardAutoCaps autoCaps);

    Weak<IInputBoxHandler> _handler;
    Ref<TextBox> _input;
    Ref<Text> _prompt, _warning;
    Ref<GelButton> _ok, _cancel;
    Rect _okBounds;
};

}
