#include "hub/HubLogin.h"

#include "controls/Button.h"
#include "controls/CheckBox.h"
#include "controls/MessageBox.h"
#include "engine/Scene.h"
#include "files/Error.h"
#include "framework/PlacementUtils.h"
#include "framework/Text.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "hub/HubConnect.h"
#include "hub/HubRecords.h"
#include "hub/SqlUsers.h"
#include "resources/Embedded.h"
#include "resources/SpeechResource.h"
#include "resources/SystemLanguage.h"
#include "users/EncryptedPreference.h"
#include "users/HubSync.h"
#include "users/LoginSwitches.h"
#include "users/SystemPreferences.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr int ExtraHeight = 35;
constexpr double Gap = 15;
constexpr double PasswordNarrower = 25;
constexpr int RememberZ = 10;
/// A family may type the beginning of its student's id.
constexpr int ShortIdLength = 8;

}

void HubLogin::Init(Quenlow::Window& window, const CommandInfo& success, const CommandInfo& cancel) {
    _success = success;
    _cancel = cancel;
    const Ref<SystemPreferences> device = window.SystemPreferences();
    _offeredName = device->Hub_LoginUsername()->Value();
    _offeredPassword = device->Hub_LoginPassword()->Value();
    _isConnected = device->ValidHub() && !_offeredName.isEmpty();
    InputBox::Init(window, nullptr, Texts::QuenlowHubLogin(), Texts::EmailOrUsernamePrompt(), ExtraHeight,
                   TextBoxType::Full, KeyboardAutoCaps::None);
    Input()->SetText(_offeredName);
    SetOkCaption(Texts::LogIn());
    Input()->SetKeyboardAcceptWord(Texts::Next());
    AddPassword();
    AddRemember();
    if (_isConnected) {
        SetCloseButton(false);
        SetCancelCaption(Texts::Disconnect());
        // A student's switch only leads on.
        Scanning()->Remove(Input());
        Scanning()->Remove(CancelButton());
        OkButton()->SetScanSpeakSound(Embedded::GetEmbeddedSpeech("logIn"));
        _switches = Make<LoginSwitches>(*this);
    }
    OnInput();
}

void HubLogin::AddPassword() {
    _password = Make<TextBox>(*this, Input()->Width() - PasswordNarrower, TextBoxType::Password);
    _password->SetText(_offeredPassword);
    _password->SetKeyboardAcceptWord(Texts::LogIn());
    _password->KeyboardAcceptHandler.Add(this, [this](TextBox& sender) { KeyboardAcceptHandler(sender); });
    _password->KeyboardInputValidHandler.Add(this,
                                             [this](TextBox&, const QString&, bool& valid) { valid = IsOkActive(); });
    _password->Place(Input()->X(), Input()->Bounds().Bottom() + Gap, Input()->Z());
    const Ref<Text> label = Make<Text>(*this, Texts::PasswordPrompt());
    const Ref<Text> prompt = PromptText();
    label->Place(prompt->Bounds().Right() - label->Width(), _password->Y() + prompt->Y() - Input()->Y(), prompt->Z());
}

void HubLogin::AddRemember() {
    _remember = Make<CheckBox>(*this, Texts::RememberMe());
    _remember->SetSelected(!Input()->Text().isEmpty());
    PlacementUtils::PlaceXCentered(*_remember, ClientBounds(), _password->Bounds().Bottom() + Gap, RememberZ);
    SetWarningY(_remember->Bounds().Bottom() + Gap);
}

void HubLogin::Main() {
    // In a text box the switch of a student who waits to log in would type.
    if (!_isConnected)
        InputBox::Main();
}

void HubLogin::OnFrame() {
    constexpr TimeSpan Abandoned = std::chrono::minutes(1);
    InputBox::OnFrame();
    const Ref<Quenlow::Window> window = Window();
    if (!_isConnected || !window || !Input()->Active() || Window::Now() - _lastTyped <= Abandoned)
        return;
    // Students who have touched the boxes couldn't get in any more.
    Input()->SetText(_offeredName);
    _password->SetText(_offeredPassword);
    _lastTyped = Window::Now();
}

bool HubLogin::ValidateInput(const QString& name, Ref<TextResource>& message) {
    _lastTyped = Window::Now();
    const QString password = _password ? _password->Text() : QString();
    const auto because = [&message](const char* text) {
        message = Make<TextResource>(text);
        return false;
    };
    if (name.isEmpty() && password.isEmpty())
        return because("Warning: Syncing to your Hub account may delete local data.");
    if (name.isEmpty())
        return because("Enter a username or email address.");
    if (password.isEmpty())
        return because("Enter your password.");
    if (!SqlUsers::IsValidEmail(name) && !SqlUsers::IsValidUsername(name))
        return because("Enter a valid username or email address.");
    message = TextResource::Empty();
    return true;
}

void HubLogin::KeyboardAcceptHandler(TextBox& sender) {
    if (&sender == Input().Get())
        _password->Focus();
    else if (IsOkActive())
        OnOk(Input()->Text());
}

void HubLogin::SetUiActive(bool active) {
    Input()->SetActive(active);
    _password->SetActive(active);
    SetIsOkActive(active);
    SetIsCancelActive(active);
}

// Logging in

bool HubLogin::OnOk(const QString& name) {
    SetUiActive(false);
    _login = Quenlow::Window::RunRoutine(LogIn(this, name, _password->Text()));
    return false;
}

void HubLogin::Fail(const QString& message) {
    SetUiActive(true);
    SetMessage(message, true);
    if (!_isConnected || CloseButton())
        return;
    // The account has changed since yesterday. Until the teacher comes, students go on without it.
    SetCloseButton(true);
    Scanning()->Add(Cross());
}

bool HubLogin::IsRemembered(const QString& name, const QString& password) const {
    return _isConnected && name == _offeredName && password == _offeredPassword;
}

void HubLogin::LogInOffline(const QString& name, const QString& password) {
    if (!IsRemembered(name, password))
        return Fail("Please connect to the internet and try again.");
    StudentSync::FindHomeStudent(*Window());
    Window()->QueueCommand(_success);
    Purge();
}

Engine::Routine HubLogin::FindAccount(QString name, QString password, std::shared_ptr<Account> found, Ref<HubRun> run) {
    const Ref<Engine::RunningRoutine> teacher = Window::RunRoutine(FindTeacher(name, password, found, run));
    co_await Engine::Finish(teacher);
    if (!found->hubId.isEmpty() || run->Failed())
        co_return;
    const Ref<Engine::RunningRoutine> family = Window::RunRoutine(FindFamily(name, password, found, run));
    co_await Engine::Finish(family);
}

Engine::Routine HubLogin::FindTeacher(QString name, QString password, std::shared_ptr<Account> found, Ref<HubRun> run) {
    // The hub compares: an account's password never comes to a device that doesn't know it.
    const QString statement =
        QStringLiteral("select user_id, (password = binary ? or password = binary ?) as is_right from users "
                       "where %1 = ? limit 1")
            .arg(SqlUsers::IsValidEmail(name) ? "email" : "username");
    const QVariantList values{password, EncryptedPreference::EncryptString(password), name};
    const AuroraRequest find(AuroraRequest::Hub, statement, values);
    const HubReply reply = co_await HubRequest(find);
    if (!run->Check(reply, "Error occurred during login attempt: ") || !reply.Found())
        co_return;
    found->hubId = reply.rows.front()["user_id"].toVariant().toString();
    found->isPasswordRight = reply.rows.front()["is_right"].toVariant().toInt() == 1;
}

Engine::Routine HubLogin::FindFamily(QString name, QString password, std::shared_ptr<Account> found, Ref<HubRun> run) {
    const bool isEmail = SqlUsers::IsValidEmail(name);
    if (!isEmail && name.size() != ShortIdLength)
        co_return;
    // A blank would be as good as the empty text of those who have no password.
    const QString statement =
        QStringLiteral("select * from students where %1 = ? and home_password = ? and home_password <> '' limit 1")
            .arg(isEmail ? "home_email" : "left(student_id, 8)");
    const QVariantList values{isEmail ? EncryptedPreference::EncryptString(name) : name, password};
    const AuroraRequest find(AuroraRequest::Software, statement, values);
    const HubReply reply = co_await HubRequest(find);
    if (!run->Check(reply, "Error occurred during login attempt: ") || !reply.Found())
        co_return;
    const HubResultStudent student = reply.First<HubResultStudent>();
    found->hubId = student.hub_id;
    found->homeStudentId = student.student_id;
}

Engine::Routine HubLogin::CheckPassword(QString password, std::shared_ptr<bool> isRight) {
    const Ref<SystemPreferences> device = Window::MainWindow()->SystemPreferences();
    const auto account = std::make_shared<Account>();
    const Ref<HubRun> run = Make<HubRun>();
    const Ref<Engine::RunningRoutine> finding =
        Window::RunRoutine(FindAccount(device->Hub_Username(), password, account, run));
    co_await Engine::Finish(finding);
    if (!account->isPasswordRight)
        HubUserLoginLog::InsertLoginEntry(account->hubId, false, [](auto&&...) {});
    *isRight = device->ValidHub() && account->isPasswordRight && StudentSync::IsJoined(*Window::MainWindow(), *account);
}

Engine::Routine HubLogin::LogIn(Ref<HubLogin> dialog, QString name, QString password) {
    if (!Engine::Scene::Current()->Device().HasNetwork()) {
        dialog->LogInOffline(name, password);
        co_return;
    }
    dialog->SetMessage("Logging in...", false);
    const auto account = std::make_shared<Account>();
    const Ref<HubRun> run = Make<HubRun>();
    const Ref<Engine::RunningRoutine> finding = Window::RunRoutine(FindAccount(name, password, account, run));
    // With a remembered login students wait behind this dialog, and they needn't wait for a slow hub.
    const TimeSpan patience = dialog->IsRemembered(name, password) ? HubSync::Patience : TimeSpan::max();
    co_await Engine::FinishWithin(finding, patience);
    if (dialog->Destroyed())
        co_return;
    if (!finding->Finished())
        run->SetLost();
    if (run->Failed()) {
        dialog->LogInOffline(name, password);
    } else if (account->hubId.isEmpty()) {
        Error::WriteLine("Error occurred during login attempt: ");
        dialog->Fail("User account not found. Try again.");
    } else if (!account->isPasswordRight) {
        dialog->Fail("Incorrect password");
        HubUserLoginLog::InsertLoginEntry(account->hubId, false, [](auto&&...) {});
    } else {
        dialog->Open({account->hubId, account->homeStudentId, name, password, dialog->_remember->Selected()});
    }
}

void HubLogin::Open(const HubAccount& account) {
    const Ref<Quenlow::Window> window = Window();
    _account = account;
    if (!window->SystemPreferences()->ValidHub() || StudentSync::IsJoined(*window, account))
        return Join();
    SetUiActive(true);
    OnInput();
    window->Dialogs().TeacherPassword(*window, _joinConfirmed);
}

void HubLogin::Join() {
    const HubConnect::Work join = [account = _account](Ref<HubConnect> dialog, Ref<HubRun> run) {
        return StudentSync::Join(dialog, account, run);
    };
    Make<HubConnect>(*Window(), join, _success);
    _cancel = {};
    Purge();
}

// Leaving

void HubLogin::QueueCancel() {
    if (const CommandInfo cancel = std::exchange(_cancel, {}))
        Window()->QueueCommand(cancel);
}

bool HubLogin::OnCancel() {
    const Ref<Quenlow::Window> window = Window();
    if (_isConnected) {
        Make<MessageBox>(*window, Texts::Warning(), Texts::AreYouSureYouWantToDisconnectHub(), _disconnect,
                         CommandInfo::Create(), MessageBox::Wording::YesNo);
        return false;
    }
    window->SystemPreferences()->LeaveHub();
    QueueCancel();
    return true;
}

bool HubLogin::OnClosing() {
    if (!InputBox::OnClosing())
        return false;
    QueueCancel();
    return true;
}

void HubLogin::Purge() {
    // Nobody is logged in behind a teacher who has changed his mind.
    Quenlow::Window::StopRoutine(_login);
    InputBox::Purge();
}

void HubLogin::Leave() {
    StudentSync::Leave(*Window());
    QueueCancel();
    Purge();
}

bool HubLogin::HandleCommand(const CommandInfo& info) {
    const Ref<Quenlow::Window> window = Window();
    if (info == _password->UpdateCommand())
        OnInput();
    else if (info == _disconnect)
        window->Dialogs().TeacherPassword(*window, _disconnectConfirmed);
    else if (info == _disconnectConfirmed)
        Make<HubConnect>(*window, StudentSync::SendAll, _sent, _unsent);
    else if (info == _unsent)
        Make<MessageBox>(*window, Texts::Warning(), Texts::ResultsMayBeUnsent(), _sent, CommandInfo::Create(),
                         MessageBox::Wording::YesNo);
    else if (info == _sent)
        Leave();
    else if (info == _joinConfirmed)
        Join();
    else if (info == _remember->SelectionCommand() && !_remember->Selected())
        window->SystemPreferences()->ForgetHubLogin();
    else
        return InputBox::HandleCommand(info);
    return true;
}

}
