#include "users/AddUser.h"

#include "avatars/AvatarEditor.h"
#include "avatars/AvatarPane.h"
#include "avatars/AvatarPreferences.h"
#include "controls/GelButton.h"
#include "engine/Routine.h"
#include "framework/Text.h"
#include "host/Window.h"
#include "resources/SystemLanguage.h"
#include "users/HubSync.h"
#include "users/UserIcon.h"
#include "users/UserIconChooser.h"
#include "users/UserIconPane.h"
#include "users/UserManager.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr int ExtraHeight = 10;
constexpr int MaxLength = 25;
constexpr double Margin = 10, ButtonsHeight = 100;

QString SaveAvatar(Window& window, XmlDocument& look) {
    const Ref<AvatarPreferences> avatar = Make<AvatarPreferences>(window, *window.User());
    avatar->CopyFrom(look);
    window.ProgramPreferences()->SetAvatarVoice(avatar->Voice());
    return avatar->Save(true);
}

/// Outlives the dialog, which may be closed while the hub is being asked.
Engine::Routine SaveStudent(Ref<Window> window, QString name, Ref<XmlDocument> avatar, Ref<Engine::Texture> picture,
                            CommandInfo saved) {
    const Ref<UserIcon> student = window->UserManager()->AddUser(name);
    const Ref<HubSync> hub = window->UsesHub() ? HubSync::Current() : nullptr;
    if (student && hub) {
        const Ref<Engine::RunningRoutine> entering = Window::RunRoutine(hub->EnterStudent(student));
        co_await Engine::Finish(entering);
    }
    QString failure = "No folder could be made for " + name;
    if (student) {
        window->SetUser(student);
        failure = avatar ? SaveAvatar(*window, *avatar) : QString();
        if (picture)
            UserIconChooser::SavePicture(*window, *picture);
        // The hub gets the settings of a new student only when they are changed.
        if (const QString other = window->ProgramPreferences()->BasePreferences::Save(true); failure.isEmpty())
            failure = other;
    }
    if (!failure.isEmpty())
        window->QueueCommand(Window::Command::SoftwareSaveComplete().SubCommand(failure));
    window->QueueCommand(saved);
}

}

void AddUser::Init(Quenlow::Window& window) {
    InputBox::Init(window, nullptr, Texts::AddUser(), Texts::NamePrompt(), ExtraHeight, TextBoxType::Alpha,
                   KeyboardAutoCaps::None);
    Input()->SetMaxLength(MaxLength);
    if (window.UseAvatars() || UserIconChooser::IsOffered(window))
        SetOkCaption(Texts::Next());
}

bool AddUser::ValidateInput(const QString& input, Ref<TextResource>& message) {
    const QString name = input.trimmed();
    message = TextResource::Empty();
    if (name.isEmpty())
        return false;
    if (!UserManager::ValidUsername(name))
        message = Texts::InvalidUsername();
    else if (Window()->UserManager()->UserExists(name))
        message = Texts::UserAlreadyExists();
    else
        return true;
    return false;
}

bool AddUser::OnOk(const QString& input) {
    const Ref<Quenlow::Window> window = Window();
    if (_avatars) {
        Save(_avatars->Look(), nullptr);
    } else if (_pictures) {
        Save(nullptr, _pictures->Picture());
    } else {
        _name = input.trimmed();
        if (window->UseAvatars())
            AskAvatar();
        else if (UserIconChooser::IsOffered(*window))
            AskPicture();
        else
            Save(nullptr, nullptr);
    }
    return false;
}

bool AddUser::OnCancel() {
    if (_name.isEmpty())
        return true;
    Save(nullptr, nullptr);
    return false;
}

Rect AddUser::EndName() {
    Input()->RemoveFocus();
    Input()->SetVisible(false);
    SetPrompt(TextResource::Empty());
    SetOkCaption(Texts::Finish());
    SetIsOkActive(false);
    const Rect client = ClientBounds();
    return {client.X, client.Y + Margin, client.Width, client.Height - Margin - ButtonsHeight};
}

void AddUser::AskAvatar() {
    const Rect room = EndName();
    CancelButton()->SetVisible(false);
    _avatars = Make<AvatarPane>(*this, room, _name);
    _avatars->Changed.Add(this, [this] { OnAvatarPicked(); });
}

void AddUser::OnAvatarPicked() {
    SetIsOkActive(true);
    if (_edit)
        return;
    _edit = Make<GelButton>(*this, GelColor::Yellow, ButtonStyle::Pill, Texts::Edit());
    _edit->Place(CancelButton()->X(), CancelButton()->Y(), CancelButton()->Z());
}

void AddUser::AskPicture() {
    SetTitle(Texts::AddUserIcon());
    const Rect room = EndName();
    _pictures = Make<UserIconPane>(*this, room.InflateRect(-Margin, 0));
    _pictures->Changed.Add(this, [this] { SetIsOkActive(_pictures->Picture()); });
}

void AddUser::Save(XmlDocument* avatar, Engine::Texture* picture) {
    // A second press would save twice.
    for (const Ref<Button>& button : {OkButton(), CancelButton(), _edit})
        if (button)
            button->SetActive(false);
    Input()->SetActive(false);
    Window::RunRoutine(SaveStudent(Window(), _name, avatar, picture, _saved));
}

bool AddUser::HandleCommand(const CommandInfo& info) {
    if (info == _saved)
        Close();
    else if (_edit && info == _edit->Command())
        _editor = Make<AvatarEditor>(*Window(), *_avatars->Look(), _name);
    else if (_editor && info == _editor->CommandOk())
        Save(_editor->Settings(), nullptr);
    else
        return InputBox::HandleCommand(info);
    return true;
}

}
