#include "users/TeacherPasswordBox.h"

#include "controls/MessageBox.h"
#include "engine/Scene.h"
#include "framework/PlacementUtils.h"
#include "framework/Text.h"
#include "host/ScanManager.h"
#include "host/Window.h"
#include "resources/SystemLanguage.h"
#include "users/Deployment.h"
#include "users/HubSync.h"
#include "users/SystemPreferences.h"
#include "users/UserManager.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr int ExtraHeight = -50;
constexpr double AccountSpacing = 20;
constexpr int AccountZ = 100;
/// So long nobody types, and the box was opened by a stray touch.
constexpr TimeSpan Abandoned = std::chrono::seconds(30);

/// The hub may keep a password encrypted; null for a text that isn't.
QString Decrypted(const QString& stored) {
    try {
        return EncryptedPreference::DecryptString(stored);
    } catch (const std::runtime_error&) {
        return {};
    }
}

}

QString& TeacherPasswordBox::MasterPassword() {
    static QString password = KOPARI_MASTER_PASSWORD;
    return password;
}

QStringList TeacherPasswordBox::Passwords(const Quenlow::Window& window) {
    const SystemPreferences& settings = *window.SystemPreferences();
    QStringList passwords;
    if (window.UsesHub()) {
        passwords = {settings.Hub_Password(), Decrypted(settings.Hub_Password())};
        if (settings.Hub_Password().isEmpty())
            passwords = {settings.Hub_LoginPassword()->Value()};
    }
    passwords.removeAll(QString());
    // An account whose password didn't reach this device must not leave the lock open.
    if (passwords.isEmpty() && !settings.TeacherPassword().isEmpty())
        passwords = {settings.TeacherPassword()};
    return passwords;
}

void TeacherPasswordBox::Init(Quenlow::Window& window, const CommandInfo& confirmed) {
    _confirmed = confirmed;
    window.SystemPreferences()->Retry();
    _passwords = Passwords(window);
    InputBox::Init(window, this, Texts::EnterPassword(),
                   window.UsesHub() ? Texts::HubPasswordPrompt() : Texts::TeacherPasswordPrompt(), ExtraHeight,
                   TextBoxType::Password, KeyboardAutoCaps::None);
    if (_passwords.isEmpty()) {
        window.QueueCommand(_confirmed);
        return Purge();
    }
    if (const QString account = window.SystemPreferences()->Hub_Username(); !account.isEmpty())
        AddAccount(account);
    // The teacher types with the same keys that a student's switch sends.
    _scanType = window.ScanManager()->ScanType();
    window.ScanManager()->SetScanType(ScanType::Disabled);
}

void TeacherPasswordBox::OnFrame() {
    InputBox::OnFrame();
    if (const Ref<Quenlow::Window> window = Window(); window && _abandonment.IsDue(*window, Abandoned))
        Close();
}

void TeacherPasswordBox::Purge() {
    const ScanType student = std::exchange(_scanType, ScanType::Disabled);
    if (const Ref<Quenlow::Window> window = Window(); window && student != ScanType::Disabled)
        window->ScanManager()->SetScanType(student);
    InputBox::Purge();
}

void TeacherPasswordBox::AddAccount(const QString& username) {
    const Ref<Text> text = Make<Text>(*this, Texts::PasswordForHubUsername()->ReplaceText("[HubAccount]", username));
    PlacementUtils::PlaceXCentered(*text, ClientBounds(), Input()->Bounds().Bottom() + AccountSpacing, AccountZ);
    SetWarningY(text->Bounds().Bottom());
}

bool TeacherPasswordBox::VerifyInput(const QString& input, Ref<TextResource>& message) {
    message = TextResource::Empty();
    // Blanks and the first digits may come from a switch.
    if (!input.isEmpty() && !QStringLiteral(" 12345").contains(input.back()))
        _abandonment.NoteUse();
    return !input.isEmpty();
}

bool TeacherPasswordBox::Opens(const QString& input) const {
    const bool isMaster = !Window()->UsesHub() && !MasterPassword().isEmpty() &&
                          input.compare(MasterPassword(), Qt::CaseInsensitive) == 0;
    return isMaster || _passwords.contains(input);
}

bool TeacherPasswordBox::OnOk(const QString& input) {
    if (Opens(input) || !Window()->UsesHub() || !Engine::Scene::Current()->Device().HasNetwork())
        return InputBox::OnOk(input);
    Input()->SetActive(false);
    SetIsOkActive(false);
    SetMessage(Texts::Connecting(), false);
    Quenlow::Window::RunRoutine(AskHub(this, input));
    return false;
}

Engine::Routine TeacherPasswordBox::AskHub(Ref<TeacherPasswordBox> box, QString input) {
    const auto isRight = std::make_shared<bool>(false);
    const Ref<Engine::RunningRoutine> asking = Window::RunRoutine(HubSync::Current()->AskPassword(input, isRight));
    co_await Engine::FinishWithin(asking, HubSync::Patience);
    if (box->Destroyed())
        co_return;
    if (*isRight) {
        box->Window()->SystemPreferences()->ChangeHubPassword(input);
        box->_passwords.push_back(input);
    }
    box->OnInputText(input);
    box->Purge();
}

void TeacherPasswordBox::OnInputText(const QString& input) {
    const Ref<Quenlow::Window> window = Window();
    if (Opens(input))
        window->QueueCommand(_confirmed);
    else
        Make<MessageBox>(*window, Texts::Warning(), Texts::InvalidPassword(), CommandInfo(), CommandInfo(),
                         MessageBox::Wording::OkCancel);
}

}
