#include "users/TeacherPasswordBox.h"

#include "controls/MessageBox.h"
#include "framework/PlacementUtils.h"
#include "framework/Text.h"
#include "host/ScanManager.h"
#include "host/Window.h"
#include "resources/SystemLanguage.h"
#include "users/Deployment.h"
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
}

bool TeacherPasswordBox::VerifyInput(const QString& input, Ref<TextResource>& message) {
    message = TextResource::Empty();
    _abandonment.NoteUse();
    return !input.isEmpty();
}

void TeacherPasswordBox::OnInputText(const QString& input) {
    const Ref<Quenlow::Window> window = Window();
    const bool isMaster =
        !window->UsesHub() && !MasterPassword().isEmpty() && input.compare(MasterPassword(), Qt::CaseInsensitive) == 0;
    if (_passwords.contains(input) || isMaster)
        window->QueueCommand(_confirmed);
    else
        Make<MessageBox>(*window, Texts::Warning(), Texts::InvalidPassword(), CommandInfo(), CommandInfo(),
                         MessageBox::Wording::OkCancel);
}

}
