#include "users/TeacherPasswordBox.h"

#include "controls/MessageBox.h"
#include "framework/PlacementUtils.h"
#include "framework/Text.h"
#include "host/Window.h"
#include "resources/SystemLanguage.h"
#include "users/Deployment.h"
#include "users/SystemPreferences.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr int ExtraHeight = -50;
constexpr double AccountSpacing = 20;
constexpr int AccountZ = 100;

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
        Purge();
    } else if (const QString account = window.SystemPreferences()->Hub_Username(); !account.isEmpty()) {
        AddAccount(account);
    }
}

void TeacherPasswordBox::AddAccount(const QString& username) {
    const Ref<Text> text = Make<Text>(*this, Texts::PasswordForHubUsername()->ReplaceText("[HubAccount]", username));
    PlacementUtils::PlaceXCentered(*text, ClientBounds(), Input()->Bounds().Bottom() + AccountSpacing, AccountZ);
}

bool TeacherPasswordBox::VerifyInput(const QString& input, Ref<TextResource>& message) {
    message = TextResource::Empty();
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
