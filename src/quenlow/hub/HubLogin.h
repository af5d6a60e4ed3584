#pragma once

#include "controls/InputBox.h"
#include "hub/StudentSync.h"

namespace Quenlow {

class CheckBox;
class LoginSwitches;

/// Where a teacher or a family logs the device in to an account on the hub. A login that is remembered is offered again
/// at each start, and also works without a network. Such a device can only leave its account by "Disconnect", which
/// takes its students off it, or by a log-in to another account. Both ask for the teacher's password.
class HubLogin : public InputBox {
public:
    /// One of the two is queued when the dialog has closed; `cancel` may be empty.
    void Init(Quenlow::Window& window, const CommandInfo& success, const CommandInfo& cancel);
    /// Looks whether the account of this device has another password now, and it is this one.
    static Engine::Routine CheckPassword(QString password, std::shared_ptr<bool> isRight);

    bool HandleCommand(const CommandInfo& info) override;
    void OnFrame() override;
    void Purge() override;

protected:
    void Main() override;
    bool ValidateInput(const QString& input, Ref<TextResource>& message) override;
    bool OnOk(const QString& input) override;
    bool OnCancel() override;
    bool OnClosing() override;
    void KeyboardAcceptHandler(TextBox& sender) override;

private:
    /// Who was found under the typed name; neither id for nobody.
    struct Account : HubAccount {
        bool isPasswordRight = true;
    };

    void AddPassword();
    void AddRemember();
    void SetUiActive(bool active);
    static Engine::Routine LogIn(Ref<HubLogin> dialog, QString name, QString password);
    /// Looks for a teacher, then for a family.
    static Engine::Routine FindAccount(QString name, QString password, std::shared_ptr<Account> found, Ref<HubRun> run);
    static Engine::Routine FindTeacher(QString name, QString password, std::shared_ptr<Account> found, Ref<HubRun> run);
    static Engine::Routine FindFamily(QString name, QString password, std::shared_ptr<Account> found, Ref<HubRun> run);
    bool IsRemembered(const QString& name, const QString& password) const;
    /// A remembered login gets in; anything else has to wait for the network.
    void LogInOffline(const QString& name, const QString& password);
    void Fail(const QString& message);
    /// The account is there and the password right. Only the teacher takes the device out of another account.
    void Open(const HubAccount& account);
    void Join();
    void QueueCancel();
    void Leave();

    CommandInfo _success, _cancel;
    CommandInfo _joinConfirmed = CommandInfo::Create();
    CommandInfo _disconnect = CommandInfo::Create(), _disconnectConfirmed = CommandInfo::Create();
    CommandInfo _sent = CommandInfo::Create(), _unsent = CommandInfo::Create();
    HubAccount _account;
    Ref<TextBox> _password;
    Ref<CheckBox> _remember;
    Weak<Engine::RunningRoutine> _login;
    /// What the boxes began with. The settings forget it as soon as "Remember me" is unticked.
    QString _offeredName, _offeredPassword;
    bool _isConnected = false;
    TimeSpan _lastTyped{};
    /// Null unless students may meet the dialog.
    Ref<LoginSwitches> _switches;
};

}
