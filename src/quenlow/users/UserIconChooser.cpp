#include "users/UserIconChooser.h"

#include "controls/GelButton.h"
#include "engine/Camera.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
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

void UserIconChooser::SavePicture(Quenlow::Window& window, const Engine::Texture& picture) {
    try {
        window.UserManager()->SetUsersIcon(window.User()->ToString(), picture, true);
    } catch (const std::exception& failure) {
        window.QueueCommand(Window::Command::SoftwareSaveComplete().SubCommand(failure.what()));
    }
}

void UserIconChooser::Init(Quenlow::Window& window) {
    ModalDialog::Init(window, Texts::ChooseIcon(), DialogBounds);
    SetCloseButton(true);
    Rect client = ClientBounds();
    _pane = Make<UserIconPane>(*this, Rect(client.X, client.Y, client.Width, client.Height - ButtonsHeight));
    _pane->Changed.Add(this, [this] { _save->SetActive(_pane->Picture()); });

    _save = Make<GelButton>(*this, GelColor::Green, ButtonStyle::Pill, Texts::Save());
    _save->Place(client.Right() - ButtonMargin - _save->Width(), client.Bottom() - ButtonMargin - _save->Height(),
                 ButtonZ);
    _save->SetActive(false);
    _cancel = CreateAnswerButton(Answer::Cancel);
    _cancel->Place(_save->X() - ButtonSpacing - _cancel->Width(), _save->Y(), ButtonZ);
}

bool UserIconChooser::HandleCommand(const CommandInfo& info) {
    if (info != _save->Command() && info != _cancel->Command())
        return ModalDialog::HandleCommand(info);
    if (info == _save->Command())
        SavePicture(*Window(), *_pane->Picture());
    Close();
    return true;
}

}
