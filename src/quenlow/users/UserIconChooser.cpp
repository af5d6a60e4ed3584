/*
 * Lets a student get a new picture in a modal dialog and hands the result on as a queued command.
 * The pane holds the chosen picture and raises `Changed`, which turns the Save button on or off.
 * Save goes through `SetPicture` to the user manager, and `Report` sends the student that comes
 * back to the window. `Purge` reports too, so a dialog that ends without a picture still answers,
 * and `_close` is emptied with the first answer.
 */
#include "users/UserIconChooser.h"

#include "controls/GelButton.h"
#include "engine/Camera.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "resources/Embedded.h"
#include "resources/SpeechResource.h"
#include "resources/SystemLanguage.h"
#include "users/UserIcon.h"
#include "users/UserIconPane.h"
#include "users/UserManager.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr Rect DialogBounds(340, 100, 600, 400);
constexpr double ButtonsHeight = 85;
constexpr double ButtonMargin = 20, ButtonSpacing = 20;
constexpr int ButtonZ = 500;

}

bool UserIconChooser::IsOffered(const Quenlow::Window& window) {
    return window.UsesUserIcons() && !window.UseAvatars() && !Engine::Camera::Current()->Devices().isEmpty();
}

Ref<UserIcon> UserIconChooser::SetPicture(Quenlow::Window& window, const UserIcon& student,
                                          const Engine::Texture& picture, bool save) {
    try {
        return window.UserManager()->SetUsersIcon(student.ToString(), picture, save);
    } catch (const std::exception& failure) {
        // The failure's text travels as the sub-command. The caller gets null, so the dialog still
        // closes and reports no new picture.
        window.QueueCommand(Window::Command::SoftwareSaveComplete().SubCommand(failure.what()));
        return nullptr;
    }
}

void UserIconChooser::Init(Quenlow::Window& window, const CommandInfo& close) {
    Init(window, *window.User(), close);
}

void UserIconChooser::Init(Quenlow::Window& window, const UserIcon& student, const CommandInfo& close,
                           bool saveOnClose) {
    // Without saving, the command is the one way in which the new picture leaves the dialog.
    if (!saveOnClose && !close)
        throw std::invalid_argument("If saveOnClose is set to false, there must be a closeCommand set");
    _student = &student;
    _close = close;
    _saveOnClose = saveOnClose;
    ModalDialog::Init(window, Texts::ChooseIcon(), DialogBounds);
    SetCloseButton(true);
    Rect client = ClientBounds();
    _pane = Make<UserIconPane>(*this, Rect(client.X, client.Y, client.Width, client.Height - ButtonsHeight));
    // The pane has already raised `Changed` once in its own `Init`, before this handler was there.
    // So the handler doesn't meet a missing `_save`, and the button's first state has to be set by
    // hand below.
    _pane->Changed.Add(this, [this] { _save->SetActive(_pane->Picture()); });

    _save = Make<GelButton>(*this, GelColor::Green, ButtonStyle::Pill, Texts::Save());
    _save->Place(client.Right() - ButtonMargin - _save->Width(), client.Bottom() - ButtonMargin - _save->Height(),
                 ButtonZ);
    _save->SetActive(false);
    _save->SetScanSpeakSound(Embedded::GetEmbeddedSpeech("save"));
    _cancel = CreateAnswerButton(Answer::Cancel);
    _cancel->Place(_save->X() - ButtonSpacing - _cancel->Width(), _save->Y(), ButtonZ);
    Scanning()->Add(_save);
    Scanning()->Add(_cancel);
}

bool UserIconChooser::HandleCommand(const CommandInfo& info) {
    if (info != _save->Command() && info != _cancel->Command())
        return ModalDialog::HandleCommand(info);
    // The picture can be dereferenced because Save is active only while the pane has one. Cancel
    // reports nothing here and leaves that to `Purge`.
    if (info == _save->Command())
        Report(SetPicture(*Window(), *_student, *_pane->Picture(), _saveOnClose));
    Close();
    return true;
}

void UserIconChooser::Report(UserIcon* changed) {
    // Taking the command out first makes a second call do nothing, as when `Purge` follows a Save.
    const CommandInfo close = std::exchange(_close, {});
    if (const Ref<Quenlow::Window> window = Window(); window && close)
        window->QueueCommand(changed ? close.SubCommand(changed) : close);
}

void UserIconChooser::Purge() {
    Report(nullptr);
    ModalDialog::Purge();
}

}
