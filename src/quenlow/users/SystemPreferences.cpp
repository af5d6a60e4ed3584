#include "users/SystemPreferences.h"

#include "host/Window.h"
#include "hub/HubUtils.h"
#include "users/HubSync.h"
#include "users/UserIcon.h"

namespace Quenlow {

void SystemPreferences::Init(Quenlow::Window* window) {
    BasePreferences::Init(window, SystemFilename());

    _hubUsername = Make<StringPreference>(*this, "hub_username", "");
    _hubPassword = Make<EncryptedPreference>(*this, "hub_password", "");
    _hubId = Make<EncryptedPreference>(*this, "hub_id", "");
    _hubLoginUsername = Make<EncryptedPreference>(*this, "hub_login_username", "");
    _hubLoginPassword = Make<EncryptedPreference>(*this, "hub_login_password", "");
    _mustTypeUsername = Make<BoolPreference>(*this, "Must Type Username", false);
    _secureLogout = Make<BoolPreference>(*this, "secure_logout", true);
    _lastUser = Make<StringPreference>(*this, "last_user", "");
    _allowGuestLogins = Make<BoolPreference>(*this, "Guest Logins", true);
    _autoLoginIfSingleUser = Make<BoolPreference>(*this, "Auto Login Single User", !AllowGuestLogins());
    _teacherPassword = Make<EncryptedPreference>(*this, "teacher_password", "");
    _fullscreenBestResolution = Make<BoolPreference>(*this, "best_resolution", true);
    _trackUsage = Make<BoolPreference>(*this, "track_usage", true);
    _autoUpdate = Make<BoolPreference>(*this, "auto update", true);
    _lastUpdate = Make<LongPreference>(*this, "Last Update", 0);
    _lastStart = Make<StringPreference>(*this, "last_start", "");
    News();
    _hubHomeStudentId = Make<EncryptedPreference>(*this, "hub_home_student_id", "");
}

void SystemPreferences::JoinHub(const QString& id, const QString& homeStudentId, const QString& username,
                                const QString& password, bool remember) {
    // The rules are those of the account, whatever was changed on the device before.
    if (id != Hub_Id())
        News().Clear(HubUtils::Never());
    SetHub_Id(id);
    _hubHomeStudentId->SetValue(homeStudentId);
    SetHub_Username(username);
    SetHub_Password(password);
    Hub_SingleUser = nullptr;
    if (!remember)
        return ForgetHubLogin();
    _hubLoginUsername->SetValue(username);
    _hubLoginPassword->SetValue(password);
    SaveKnown();
}

void SystemPreferences::ChangeHubPassword(const QString& password) {
    SetHub_Password(password);
    if (!_hubLoginUsername->Value().isEmpty())
        _hubLoginPassword->SetValue(password);
    Save(true);
}

void SystemPreferences::ForgetHubLogin() {
    _hubLoginUsername->SetValue("");
    _hubLoginPassword->SetValue("");
    SaveKnown();
}

void SystemPreferences::LeaveHub() {
    JoinHub("", "", "", "", false);
}

bool SystemPreferences::UsesHub() const {
    const bool account = !Hub_Username().isEmpty() && !Hub_Password().isEmpty();
    const bool login = !Hub_Id().isEmpty() && !_hubLoginUsername->Value().isEmpty();
    return (account || login) && HubSync::Current();
}

QString SystemPreferences::Save(bool force) {
    if (!IsModified())
        return {};
    // Who logged in last is no rule, and only goes along with one: a log-in alone is no news for the hub.
    const QStringList rules =
        ChangedAmong({_mustTypeUsername, _secureLogout, _allowGuestLogins, _autoLoginIfSingleUser, _trackUsage});
    if (!rules.isEmpty()) {
        News().Add(rules + QStringList(_lastUser->Key()), ValidHub());
        MarkKnown();
        if (UsesHub())
            HubSync::Current()->UploadSettings(*this);
    }
    return BasePreferences::Save(force);
}

}
