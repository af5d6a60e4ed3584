/*
 * Leads through up to four questions in one dialog, each of which StartStage sets up in place of
 * the last. The answers are collected in members, and nothing is stored until Save hands them to
 * SaveStudent, which queues _saved at its end. HandleCommand then queues the caller's command and
 * closes the dialog. The questions for gender and password appear only when a caller sets them up;
 * otherwise the name is followed by the picture or by saving.
 */
#include "users/AddUser.h"

#include "avatars/AvatarEditor.h"
#include "avatars/AvatarPane.h"
#include "avatars/AvatarPreferences.h"
#include "controls/GelButton.h"
#include "controls/RadioButton.h"
#include "controls/ToggleGroup.h"
#include "engine/Routine.h"
#include "framework/LookAndFeel.h"
#include "framework/Text.h"
#include "host/ScanGroup.h"
#include "host/ScanManager.h"
#include "host/Window.h"
#include "resources/Embedded.h"
#include "resources/SpeechResource.h"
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
    // Opens the avatar of the current user, so SetUser has to come first. The voice goes into the
    // program's preferences, which SaveStudent saves afterwards.
    const Ref<AvatarPreferences> avatar = Make<AvatarPreferences>(window, *window.User());
    avatar->CopyFrom(look);
    window.ProgramPreferences()->SetAvatarVoice(avatar->Voice());
    return avatar->Save(true);
}

/// Outlives the dialog, which may be closed while the hub is being asked.
Engine::Routine SaveStudent(Ref<Window> window, QString name, QString password, QString gender, Ref<XmlDocument> avatar,
                            Ref<Engine::Texture> picture, CommandInfo saved) {
    const Ref<UserIcon> student = window->UserManager()->AddUser(name);
    const Ref<HubSync> hub = window->UsesHub() ? HubSync::Current() : nullptr;
    if (student && hub) {
        const Ref<Engine::RunningRoutine> entering = Window::RunRoutine(hub->EnterStudent(student));
        // The hub has to be done before the student becomes the current user and the answers below
        // are written over what it brought.
        co_await Engine::Finish(entering);
    }
    // This text stays only when AddUser gave no student; otherwise the result of SaveAvatar or an
    // empty text replaces it.
    QString failure = "No folder could be made for " + name;
    if (student) {
        window->SetUser(student);
        // What wasn't asked may have come from the hub.
        if (!password.isEmpty())
            window->ProgramPreferences()->SetPassword(password);
        if (!gender.isEmpty())
            window->ProgramPreferences()->SetGender(gender);
        failure = avatar ? SaveAvatar(*window, *avatar) : QString();
        if (picture)
            UserIconChooser::SetPicture(*window, *student, *picture);
        // Saved in any case, but the first failure is the one that is reported.
        if (const QString other = window->ProgramPreferences()->Save(true); failure.isEmpty())
            failure = other;
    }
    if (!failure.isEmpty())
        window->QueueCommand(Window::Command::SoftwareSaveComplete().SubCommand(failure));
    // Queued after a failure, too, since the dialog waits for it with its buttons switched off.
    window->QueueCommand(saved);
}

}

bool AddUser::HasIconStage(const Quenlow::Window& window) {
    return window.UsesUserIcons() && (window.UseAvatars() || UserIconChooser::IsOffered(window));
}

void AddUser::Init(Quenlow::Window& window, bool onlyIconStage, const CommandInfo& finish) {
    _finish = finish;
    const Ref<UserIcon> user = onlyIconStage ? window.User() : nullptr;
    const Ref<TextResource> title = window.UseAvatars() ? Texts::AddUsersAvatar() : Texts::AddUsersIcon();
    InputBox::Init(window, nullptr, user ? title->ReplaceText("[user]", user->ToString()) : Texts::AddUser(),
                   Texts::NamePrompt(), ExtraHeight, TextBoxType::Full, KeyboardAutoCaps::None);
    Input()->SetMaxLength(MaxLength);
    Input()->SetScanSpeakSounds({Embedded::GetEmbeddedSpeech("name")});
    if (HasIconStage(window))
        SetOkCaption(Texts::Next());
    if (!user)
        return;
    // The icon stage needs the name. Password and gender are read so that SaveStudent writes the
    // same values back.
    _name = user->ToString();
    _password = window.ProgramPreferences()->Password();
    _gender = window.ProgramPreferences()->Gender();
    SetupIconStage();
}

bool AddUser::ValidateInput(const QString& input, Ref<TextResource>& message) {
    message = TextResource::Empty();
    // An empty password is accepted; SaveStudent then leaves the stored one as it is.
    if (_stage != AddUserStage::Name)
        return !input.isEmpty() || _stage == AddUserStage::Password;
    const QString name = input.trimmed();
    // Nothing typed yet is no mistake: the input is refused, but the message stays empty.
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
    // Every stage answers false, as the dialog is closed by HandleCommand when _saved arrives, not
    // by the press on OK.
    switch (_stage) {
    case AddUserStage::Name:
        _name = UserManager::PlainName(input.trimmed());
        break;
    case AddUserStage::Gender:
        // Not female means male here, because OK is switched on only after one of the two was
        // chosen.
        _gender = _female->Selected() ? "female" : "male";
        break;
    case AddUserStage::Password:
        _password = input;
        break;
    case AddUserStage::Icon:
        Save(_avatars ? _avatars->Look() : nullptr, _pictures ? _pictures->Picture() : nullptr);
        return false;
    }
    // Without a camera a picture can still come from a file.
    GoOn(_stage == AddUserStage::Password ? Window()->UsesUserIcons() : HasIconStage(*Window()));
    return false;
}

// Cancelling the picture saves the student without one, and cancelling the password goes on with
// none. At the name and the gender nothing has been saved or begun, so these two answer true.
bool AddUser::OnCancel() {
    if (_stage == AddUserStage::Icon) {
        Save(nullptr, nullptr);
    } else if (_stage == AddUserStage::Password) {
        _password.clear();
        GoOn(Window()->UsesUserIcons());
    }
    return _stage == AddUserStage::Name || _stage == AddUserStage::Gender;
}

void AddUser::OnCloseButton() {
    Finish();
    InputBox::OnCloseButton();
}

void AddUser::OnFrame() {
    // After a press beside the name, typing still writes it. A switch may leave the keyboard for the buttons.
    const Ref<Quenlow::Window> window = Window();
    // The box is hidden while gender or picture is asked and inactive during saving, so the
    // keyboard isn't drawn back to it then.
    const bool isTyping = Input() && Input()->Visible() && Input()->Active() && !NativeControl::FocusControl();
    if (isTyping && window->TopView() == this && window->ScanManager()->ScanType() == ScanType::Disabled)
        Input()->Focus();
    InputBox::OnFrame();
}

void AddUser::Finish() {
    // Emptying _finish first means it is queued once, even if the cross closes the dialog while
    // SaveStudent is running and _saved arrives later.
    if (const CommandInfo finish = std::exchange(_finish, {}))
        Window()->QueueCommand(finish);
}

// What is asked

void AddUser::StartStage(AddUserStage stage, TextResource* prompt, TextResource* okCaption) {
    // The members are null before their elements are purged, so tests such as those for _edit and
    // _female hold for the new stage alone.
    for (const Ref<NativeElement>& part : std::initializer_list<Ref<NativeElement>>{
             std::exchange(_female, nullptr), std::exchange(_male, nullptr), std::exchange(_avatars, nullptr),
             std::exchange(_edit, nullptr), std::exchange(_pictures, nullptr)})
        if (part)
            part->Purge();
    _stage = stage;
    Input()->RemoveFocus();
    Input()->SetVisible(stage == AddUserStage::Password);
    CancelButton()->SetVisible(true);
    SetPrompt(prompt);
    SetOkCaption(okCaption);
    // Each stage switches OK on again when it has an answer: through a command, a Changed event or
    // OnInput.
    SetIsOkActive(false);
}

void AddUser::SetupGenderStage() {
    StartStage(AddUserStage::Gender, Texts::GenderPrompt(), Texts::Ok());
    const Ref<FontDef> font = LookAndFeel::Fonts::DialogText();
    const Ref<ToggleGroup> group = Make<ToggleGroup>();
    const Rect prompt = PromptText()->Bounds();
    double y = prompt.Y;
    // Each call places one button and moves y on: with a button 30 high and a font 20 high, the
    // second stands 50 below the first.
    const auto add = [&](const Ref<TextResource>& caption, const char* speech) {
        const Ref<RadioButton> button = Make<RadioButton>(*this, font, caption, DefaultFontColor());
        button->SetRadioGroup(group);
        button->SetScanSpeakSound(Embedded::GetEmbeddedSpeech(speech));
        button->Place(prompt.Right() + font->Height(), y, PromptText()->Z());
        y += button->Height() + font->Height();
        // Scanning reaches both answers before OK, which is of no use without one.
        Scanning()->AddBefore(OkButton(), button);
        return button;
    };
    _female = add(SystemLanguage::User::Female(), "female");
    _male = add(SystemLanguage::User::Male(), "male");
}

void AddUser::SetupPasswordStage() {
    StartStage(AddUserStage::Password, Texts::PasswordPrompt(), Texts::Ok());
    Input()->SetScanSpeakSounds({Embedded::GetEmbeddedSpeech("password")});
    Input()->SetText({});
    // StartStage has switched OK off, though an empty password is a valid answer, so the empty
    // text is judged at once.
    OnInput();
}

void AddUser::GoOn(bool toIcon) {
    toIcon ? SetupIconStage() : Save(nullptr, nullptr);
}

void AddUser::SetupIconStage() {
    const Ref<Quenlow::Window> window = Window();
    StartStage(AddUserStage::Icon, TextResource::Empty(), Texts::Finish());
    const Rect client = ClientBounds();
    // A client area 400 high leaves a room of 290: 10 stay free above it and 100 below it for the
    // buttons.
    const Rect room(client.X, client.Y + Margin, client.Width, client.Height - Margin - ButtonsHeight);
    window->UseAvatars() ? AskAvatar(room) : AskPicture(room);
}

void AddUser::AskAvatar(const Rect& room) {
    // Its place is taken by the Edit button, which OnAvatarPicked puts there.
    CancelButton()->SetVisible(false);
    _avatars = Make<AvatarPane>(*this, room, _name);
    _avatars->Changed.Add(this, [this] { OnAvatarPicked(); });
}

void AddUser::OnAvatarPicked() {
    SetIsOkActive(true);
    // Changed can come with further picks, but one button is enough: the look is read from the
    // pane only when Edit is pressed.
    if (_edit)
        return;
    _edit = Make<GelButton>(*this, GelColor::Yellow, ButtonStyle::Pill, Texts::Edit());
    _edit->SetScanSpeakSound(Embedded::GetEmbeddedSpeech("edit"));
    _edit->Place(CancelButton()->X(), CancelButton()->Y(), CancelButton()->Z());
    Scanning()->Add(_edit);
}

void AddUser::AskPicture(const Rect& room) {
    // A new student isn't made before Save, so an unknown name means that one is being added. For
    // a known one the title from Init stays.
    if (!Window()->UserManager()->UserExists(_name))
        SetTitle(Texts::AddUserIcon());
    _pictures = Make<UserIconPane>(*this, room.InflateRect(-Margin, 0));
    // OK follows the picture: without one it is off, and Cancel is the way to save the student.
    _pictures->Changed.Add(this, [this] { SetIsOkActive(_pictures->Picture()); });
}

// What comes of it

void AddUser::Save(XmlDocument* avatar, Engine::Texture* picture) {
    // A second press would save twice.
    for (const Ref<Button>& button : {OkButton(), CancelButton(), _edit})
        if (button)
            button->SetActive(false);
    Input()->SetActive(false);
    Window::RunRoutine(SaveStudent(Window(), _name, _password, _gender, avatar, picture, _saved));
}

bool AddUser::HandleCommand(const CommandInfo& info) {
    const auto isFrom = [&info](const Ref<RadioButton>& button) {
        // The buttons are null outside the gender stage.
        return button && info == button->SelectionCommand();
    };
    if (info == _saved) {
        Finish();
        Close();
    } else if (isFrom(_female) || isFrom(_male)) {
        SetIsOkActive(true);
    } else if (_edit && info == _edit->Command()) {
        // Edit exists only after a pick, so the pane is there and has a look to start from.
        _editor = Make<AvatarEditor>(*Window(), *_avatars->Look(), _name);
    } else if (_editor && info == _editor->CommandOk()) {
        // The edited look is saved at once, without another press on this dialog's OK.
        Save(_editor->Settings(), nullptr);
    } else {
        return InputBox::HandleCommand(info);
    }
    return true;
}

}
