/*
 * Keeps track of who uses the program and answers the commands sent to the window. Callers queue a
 * command, the event manager brings it to HandleCommand, and what isn't handled there or in
 * HandleToolCommand is returned as false. Log-ins end in OnLogin, which passes the user to
 * SetUser, where settings, listeners and switch scanning follow. Dialogs of other parts are
 * reached through factories that may be absent, so their results can be null. Questions to the
 * user are answered by further commands, which is why a log-out or an error log takes several
 * passes through HandleCommand.
 */
#include "controls/AchievementNotice.h"
#include "controls/Button.h"
#include "controls/MessageBox.h"
#include "controls/PdfDialog.h"
#include "engine/Log.h"
#include "engine/Scene.h"
#include "files/Error.h"
#include "files/XmlDocument.h"
#include "files/XmlUtils.h"
#include "framework/View.h"
#include "host/CommandEvent.h"
#include "host/EventManager.h"
#include "host/IUserListener.h"
#include "host/ScanManager.h"
#include "host/Window.h"
#include "resources/PdfResource.h"
#include "resources/Sound.h"
#include "resources/SystemLanguage.h"
#include "users/Achievement.h"
#include "users/Preferences.h"
#include "users/SystemPreferences.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

namespace Quenlow {

namespace {

/// Opens a dialog of another part of the program, if that part is there.
template <class Result, class... Parameters, class... Arguments>
Result Open(const char* name, const std::function<Result(Parameters...)>& factory, Arguments&&... arguments) {
    // A missing factory is no error for the caller: the name goes into the log and an empty result
    // comes back, which callers that use the result must be ready for.
    if (factory)
        return factory(std::forward<Arguments>(arguments)...);
    Error::WriteLine(QStringLiteral("Window: this program has no %1").arg(QLatin1String(name)));
    return Result();
}

QString NameOf(const UserIcon* user) {
    return user ? user->ToString() : QString();
}

}

// Each command is created when it is first asked for and stays the same object from then on, so
// comparing with it works wherever it was queued.
#define COMMAND(name)                                                                                                  \
    const CommandInfo& Window::Command::name() {                                                                       \
        static const CommandInfo command = CommandInfo::Create();                                                      \
        return command;                                                                                                \
    }
COMMAND(ErrorLog)
COMMAND(ErrorLogConfirm)
COMMAND(ErrorLogDelete)
COMMAND(About)
COMMAND(UserManagement)
COMMAND(Login)
COMMAND(LogoutRequest)
COMMAND(EditAvatar)
COMMAND(UsersGuide)
COMMAND(CheckForUpdateS3)
COMMAND(UpdateAvailableS3)
COMMAND(NoUpdateAvailableS3)
COMMAND(SoftwareSaveComplete)
COMMAND(PlaySound)
COMMAND(DestroyThisObject)
#undef COMMAND

// --- Who uses the program ---

void Window::ForgetClassWithout(const UserIcon* user) {
    // Clears the class when none of its members is this user. For the guest, whose pointer is
    // null, the members are compared with null in the same way.
    if (std::none_of(_class.begin(), _class.end(),
                     [user](const Ref<UserIcon>& member) { return UserIcon::Same(member, user); }))
        _class.clear();
}

void Window::SetUser(UserIcon* user) {
    ForgetClassWithout(user);
    // The same user again is no change: the settings are only asked to retry, and the listeners
    // hear nothing.
    if (UserIcon::Same(user, _user)) {
        _programPreferences->Retry(NameOf(user));
    } else {
        _user = user;
        _programPreferences->SetUser(NameOf(user));
        // The listeners are told after the user and the settings have changed, so they find the
        // new ones. The loop walks a copy, as a listener may remove itself, and a failure in one
        // is kept from the others.
        for (const Weak<IUserListener>& listener : std::vector(_userListeners))
            if (const Ref<IUserListener> living = listener.Live())
                Engine::Guarded("user change", [&] { living->UserChanging(user); });
    }
    if (_scanManager && !_scanManager->KeepsSettings)
        _scanManager->ReloadSettings(_programPreferences);
}

std::vector<Ref<UserIcon>> Window::GetClass() {
    // A student who logged in alone becomes a class of one on the first request; the guest's class
    // stays empty.
    if (_class.empty() && _user)
        _class = {_user};
    return _class;
}

void Window::SetClass(const std::vector<Ref<UserIcon>>& users) {
    // The class must be stored before SetUser, which clears a class that lacks the new user. The
    // first member is in it, so it survives.
    _class = users;
    if (!users.empty())
        SetUser(users.front());
}

void Window::AddUserListener(IUserListener* listener) {
    // Removing first keeps a listener from being entered twice and then told twice.
    RemoveUserListener(listener);
    if (listener)
        _userListeners.push_back(listener);
}

void Window::RemoveUserListener(IUserListener* listener) {
    std::erase_if(_userListeners, [listener](const Weak<IUserListener>& other) { return other.Get() == listener; });
}

void Window::SavePreferences() {
    QString failure = _programPreferences->Save(true);
    // The device's settings are saved even if the student's could not be. Of two failures the
    // first is the one reported.
    if (const QString other = _systemPreferences->Save(true); failure.isEmpty())
        failure = other;
    // Success is queued as the bare command, failure with its text attached; HandleToolCommand
    // tells them apart by that text.
    QueueCommand(failure.isEmpty() ? Command::SoftwareSaveComplete()
                                   : Command::SoftwareSaveComplete().SubCommand(failure));
}

bool Window::UsesHub() const {
    return _systemPreferences && _systemPreferences->UsesHub();
}

Ref<UserIcon> Window::HubSingleUser() const {
    return UsesHub() ? _systemPreferences->Hub_SingleUser : nullptr;
}

void Window::SetGuestAvatar(XmlDocument* settings) {
    _guestAvatar = settings;
}

Ref<NativeSprite> Window::CreateGuestAvatar(View& view) {
    if (!_guestAvatar)
        return nullptr;
    // The figure is labelled with the name in its settings.
    if (const pugi::xml_node data = _guestAvatar->Native().find_node(
            [](const pugi::xml_node& node) { return std::string_view(node.name()) == "Data"; }))
        XmlUtils::SetAttribute(data, "User", SystemLanguage::Teacher::Guest()->Text());
    return Open("avatars", _dialogs.Avatar, view, *_guestAvatar, true);
}

void Window::NoteSession(UsageEvent event, const QString& user) {
    if (_dialogs.NoteSession)
        Engine::Guarded("usage", [&] { _dialogs.NoteSession(event, user); });
}

void Window::OnSaveFailed() {
    // Whoever saves settings is told at once, and needn't hear it again.
    constexpr TimeSpan AfterOtherMessages = std::chrono::milliseconds(250);
    // Several failures may be queued before the first is handled, so the flag is tested again when
    // the command arrives. The delay lets the message from SavePreferences come first and set it.
    if (!_toldOfFailedSave)
        QueueCommand(_saveFailed, AfterOtherMessages);
}

void Window::OnLogin(UserIcon* user) {
    // A new user hasn't heard of a failed save yet, even if the one before has.
    _toldOfFailedSave = false;
    // This comes before the names are collected, so that members of an earlier class aren't
    // recorded with somebody else's log-in. A class of two is noted as one entry with a comma
    // between the names, the guest with an empty one.
    ForgetClassWithout(user);
    if (_systemPreferences->TrackUsage()) {
        QStringList names;
        for (const Ref<UserIcon>& member : _class)
            names.push_back(NameOf(member));
        NoteSession(UsageEvent::Login, names.isEmpty() ? NameOf(user) : names.join(','));
    }
    // Must be cleared before SetUser, which otherwise leaves the scan settings of the last user in
    // place.
    _scanManager->KeepsSettings = false;
    SetUser(user);
    _systemPreferences->SetLastUser(NameOf(user));
    _systemPreferences->Save(true);
}

void Window::LogOff() {
    NoteSession(UsageEvent::Logoff);
    if (!UsesHub()) {
        Open("log-in dialog", _dialogs.Login, *this);
        return;
    }
    // A fresh command for each dialog; HandleCommand compares with the latest one and then queues
    // the log-in.
    _logoffHub = CommandInfo::Create();
    Open("hub dialog", _dialogs.HubLogoff, *this, _logoffHub);
}

void Window::UserManagement() {
    NoteSession(UsageEvent::Logoff);
    // On a home account the one student's settings open in place of the teacher's options. The
    // window listens for their closing, and ViewClosing then logs the student in again.
    if (!HubSingleUser())
        Open("options dialog", _dialogs.Options, *this);
    else if (const Ref<View> settings = Open("user settings", _dialogs.UserSettings, *this))
        settings->AddCloseListener(this);
}

void Window::ViewClosing(View&) {
    // The window only listens to the settings of a home account's one student.
    if (const Ref<UserIcon> user = HubSingleUser())
        OnLogin(user);
}

Ref<ModalDialog> Window::ViewResults(Results& results, bool teacher) {
    return Open("results dialog", _dialogs.ViewResults, *this, results, teacher);
}

Ref<ModalDialog> Window::ViewHubResults(HubResult& result, bool teacher) {
    return Open("results dialog", _dialogs.ViewHubResults, *this, result, teacher);
}

void Window::PrintResults(Results& results) {
    // The result is held in a member so that it outlives this call; the next print takes its
    // place.
    _printing = Open("printing", _dialogs.PrintResults, *this, results);
}

void Window::PrintHubResults(HubResult& result) {
    _printing = Open("printing", _dialogs.PrintHubResults, *this, result);
}

void Window::OnAchievement(Achievement& achievement) {
    Make<AchievementNotice>(*this, achievement);
}

// --- Commands ---

void Window::QueueCommand(const CommandInfo& command, TimeSpan delay) {
    // Before the event manager exists a command is dropped, not kept for later. An empty command,
    // as message boxes get for a button without effect, is ignored too.
    if (!command || !_eventManager)
        return;
    const Ref<CommandEvent> event = Make<CommandEvent>(command);
    event->SetDelayBeforeHandling(delay);
    _eventManager->QueueEvent(event);
}

void Window::QueueEvent(BaseEvent* event) {
    if (_eventManager)
        _eventManager->QueueEvent(event);
}

bool Window::HandleCommand(const CommandInfo& command) {
    if (command == Command::LogoutRequest())
        RequestLogout(command);
    else if (command == _logoffHub)
        QueueCommand(Command::Login());
    else if (command == _logoutConfirmed) {
        // Set before LogOff, so that it already holds when the log-in dialog is created.
        _forceNextLogin = true;
        LogOff();
    } else if (command == Command::Login())
        Login(command);
    else if (command == _userManagementConfirmed)
        UserManagement();
    else if (command == Command::UserManagement())
        Open("password box", _dialogs.TeacherPassword, *this, _userManagementConfirmed);
    else if (command == Command::About())
        OnAbout();
    else if (command == Command::ErrorLog())
        OfferErrorLog();
    else if (command == Command::ErrorLogConfirm())
        SendErrorLog();
    else if (command == Command::ErrorLogDelete())
        DeleteErrorLog();
    else
        return HandleToolCommand(command);
    return true;
}

bool Window::HandleToolCommand(const CommandInfo& command) {
    if (command == Command::EditAvatar()) {
        if (!IsUserGuest())
            Open("avatar editor", _dialogs.AvatarEditor, *this);
    } else if (command == Command::UsersGuide()) {
        if (const Ref<PdfResource> guide = UsersGuide())
            Make<PdfDialog>(*this, *SystemLanguage::Teacher::UserGuide(), *guide);
    } else if (command == Command::PlaySound()) {
        const Ref<Sound> sound = command.As<Sound>();
        // Without a sound the command counts as not handled.
        if (!sound)
            return false;
        sound->PlayInTurn();
    } else if (command == Command::DestroyThisObject()) {
        if (const Ref<NativeObject> object = command.As<NativeObject>())
            object->Purge();
    } else if (const QString* failure = command.Value<QString>();
               failure && command == Command::SoftwareSaveComplete()) {
        Error::WriteLine("Window.SavePreferences " + *failure);
        // Keeps a save-failed command that is still waiting in the queue from opening a second box
        // about the same trouble.
        _toldOfFailedSave = true;
        Make<MessageBox>(*this, SystemLanguage::Teacher::SaveError(), SystemLanguage::Teacher::UserSettingsSaveError(),
                         CommandInfo(), CommandInfo(), MessageBox::Wording::Ok);
    } else if (command == _saveFailed) {
        // Reads and sets the flag in one step, so of several queued failures only the first opens
        // a box.
        if (!std::exchange(_toldOfFailedSave, true))
            Make<MessageBox>(*this, SystemLanguage::User::Warning(), SystemLanguage::User::WorkNotSaved());
    } else if (command == Command::CheckForUpdateS3()) {
        // Asked by itself every week; a program that isn't updated this way has nothing to complain about.
        const bool* message = command.Value<bool>();
        // The flag in the command decides, such as the false from start-up. Without any
        // information the result is true, and with information of another kind it is false.
        if (_dialogs.CheckForUpdate)
            _dialogs.CheckForUpdate(*this, message ? *message : !command.HasInfo());
    } else if (command == Command::UpdateAvailableS3()) {
        Open("update dialog", _dialogs.DownloadUpdate, *this, command.As<Object>());
    } else if (command == Command::NoUpdateAvailableS3()) {
        Make<MessageBox>(*this, SystemLanguage::Teacher::NoUpdateTitle(), SystemLanguage::Teacher::NoUpdatePrompt(),
                         CommandInfo(), CommandInfo(), MessageBox::Wording::Ok);
    } else if (const Ref<Achievement> achievement = command.As<Achievement>();
               achievement && command == Achievement::Command()) {
        OnAchievement(*achievement);
    } else {
        return false;
    }
    return true;
}

void Window::RequestLogout(const CommandInfo& command) {
    _systemPreferences->Retry();
    const bool* ask = command.Value<bool>();
    // A switch takes minutes to type a password again.
    const bool isHardToReturn =
        _user && _scanManager->ScanType() != ScanType::Disabled && _userManager->HasPassword(_user->ToString());
    // The teacher's password goes before everything else. Next comes the question, if it was asked
    // for or the way back is hard; otherwise the log-out is confirmed at once. All three lead to
    // the same command, so HandleCommand has one place that logs out.
    if (_systemPreferences->SecureLogoutRequired())
        Open("password box", _dialogs.TeacherPassword, *this, _logoutConfirmed);
    else if ((ask && *ask) || isHardToReturn)
        Make<MessageBox>(*this, SystemLanguage::Teacher::Warning(),
                         SystemLanguage::Teacher::AreYouSureYouWantToLogout(), _logoutConfirmed, CommandInfo::Create(),
                         MessageBox::Wording::OkCancel);
    else
        QueueCommand(_logoutConfirmed);
}

void Window::Login(const CommandInfo& command) {
    const QString* text = command.Value<QString>();
    // The order decides: a home account's one student is logged in whatever the command says. Then
    // comes the guest on a device without users, then the student in the command, then the guest
    // for an empty text. A command with none of these opens the dialog.
    if (const Ref<UserIcon> single = HubSingleUser()) {
        OnLogin(single);
    } else if (!_userManager->HasUsers() && AutoLoginAsGuestIfNoUsers()) {
        OnLogin(nullptr);
    } else if (const Ref<UserIcon> user = command.As<UserIcon>()) {
        OnLogin(user);
    } else if (text && text->isEmpty()) {
        OnLogin(nullptr);
    } else {
        NoteSession(UsageEvent::Logoff);
        Open("log-in dialog", _dialogs.Login, *this);
    }
}

void Window::OfferErrorLog() {
    const Ref<TextResource> title = Make<TextResource>("Error Log");
    const Ref<TextResource> prompt =
        Make<TextResource>("An error log has been found.  Would you like to \nsend this to the publisher?");
    // Yes sends the log and No deletes it, so either answer ends the offer.
    Make<MessageBox>(*this, title, prompt, Command::ErrorLogConfirm(), Command::ErrorLogDelete(),
                     MessageBox::Wording::YesNo);
}

void Window::SendErrorLog() {
    const QString subject = QStringLiteral("ErrorLog: %1 %2").arg(ProgramTitle()->Text(), ProgramVersion());
    // The log stays until a letter with it has been opened.
    if (OpenMail(ErrorLogAddress(), subject, Error::EmailText()))
        QueueCommand(Command::ErrorLogDelete());
    else
        Make<MessageBox>(*this, Make<TextResource>("Error Log"), SystemLanguage::Teacher::MailFailed());
}

void Window::DeleteErrorLog() {
    Error::DeleteLog();
    const Ref<View> top = TopView();
    if (!top)
        return;
    // The button that offered the log is hidden and switched off along with it. Only the bare
    // command is looked for; a button whose command carries information is left alone.
    for (const Ref<NativeSprite>& sprite : top->GetSprites())
        if (const Ref<Button> button = sprite.As<Button>();
            button && button->Command() == Command::ErrorLog() && !button->Command().HasInfo()) {
            button->SetActive(false);
            button->SetVisible(false);
        }
}

}
