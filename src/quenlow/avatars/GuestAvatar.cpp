/*
 * Runs the dialog in which a guest picks a figure before playing. A pick raises Changed on the
 * pane, and OnPicked passes the look and its voice on at once and enables OK. OK queues the
 * command given to Init; the cross, where there is one, queues the log-in instead.
 */
#include "avatars/GuestAvatar.h"

#include "avatars/AvatarPane.h"
#include "avatars/AvatarPreferences.h"
#include "controls/Button.h"
#include "controls/MessageBox.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "resources/Sound.h"
#include "resources/SpeechResource.h"
#include "resources/SystemLanguage.h"
#include "users/LoginSwitches.h"
#include "users/UserManager.h"

namespace Quenlow {

namespace {

constexpr Size DialogSize(850, 450);
/// What the figures leave of the dialog.
constexpr double RoomAbove = 20, RoomBelow = 100;
constexpr Point ButtonMargin(75, 25);
/// The frame may take more than a minute to get past all that a guest can look like.
constexpr TimeSpan SwitchGone = std::chrono::minutes(2);

}

void GuestAvatar::Init(Quenlow::Window& window, const CommandInfo& finish) {
    ModalDialog::Init(window, SystemLanguage::Teacher::GuestAvatar(), DialogSize.Width, DialogSize.Height);
    _finish = finish;
    _switches = Make<LoginSwitches>(*this, SwitchGone);
    const Rect client = ClientBounds();
    _looks = Make<AvatarPane>(
        *this, Rect(client.X, client.Y + RoomAbove, client.Width, client.Height - RoomAbove - RoomBelow));
    _looks->Changed.Add(this, [this] { OnPicked(); });

    _ok = CreateAnswerButton(Answer::Ok);
    _ok->Place(client.Right() - ButtonMargin.X - _ok->Width(), client.Bottom() - ButtonMargin.Y - _ok->Height(), 500);
    _ok->SetActive(false);
    Scanning()->Add(_ok);
    // With no users and automatic guest log-in there is no cross, so OK is the button that leads
    // on.
    if (window.UserManager()->HasUsers() || !window.AutoLoginAsGuestIfNoUsers()) {
        SetCloseButton(true);
        Scanning()->Add(Cross());
    }
    SetMainFunction(
        [this] { Make<Sound>(this, MessageBox::SpeechOf(SystemLanguage::Teacher::ThisGuestMostResembles()))->Play(); });
}

// Needs a picked figure, as Look() is used without a test. A temporary settings object reads the
// voice from it.
void GuestAvatar::OnPicked() {
    const Ref<Quenlow::Window> window = Window();
    window->SetGuestAvatar(_looks->Look());
    window->ProgramPreferences()->SetAvatarVoice(Make<AvatarPreferences>(*_looks->Look())->Voice());
    _ok->SetActive(true);
}

void GuestAvatar::OnCloseButton() {
    // OnClosing can refuse; then the dialog stays open and no command is queued.
    if (!CloseButton() || !OnClosing())
        return;
    QueueCommand(Window::Command::Login());
    Close();
}

bool GuestAvatar::HandleCommand(const CommandInfo& info) {
    if (info != _ok->Command())
        return ModalDialog::HandleCommand(info);
    QueueCommand(_finish);
    Close();
    return true;
}

}
