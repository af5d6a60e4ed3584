#pragma once

#include "users/BasePreferences.h"
#include "users/EncryptedPreference.h"
#include "users/HubNews.h"

namespace Quenlow {

/// The settings of the device: who may log in and how, the teacher's password, the account on the hub, updates. They
/// are the same for all students.
class SystemPreferences : public BasePreferences {
public:
    static QString SystemFilename() { return "system.xml"; }

    void Init(Quenlow::Window& window) { Init(&window); }
    void Init(Quenlow::Window* window);

    // --- Logging in ---

    /// Students type their name instead of picking it.
    bool MustTypeUsername() const { return _mustTypeUsername->Value(); }
    void SetMustTypeUsername(bool must) { _mustTypeUsername->SetValue(must); }
    bool AllowGuestLogins() const { return _allowGuestLogins->Value(); }
    void SetAllowGuestLogins(bool allow) { _allowGuestLogins->SetValue(allow); }
    bool AutoLoginIfSingleUser() const { return _autoLoginIfSingleUser->Value(); }
    void SetAutoLoginIfSingleUser(bool login) { _autoLoginIfSingleUser->SetValue(login); }
    /// Logging out asks for the teacher's password.
    bool SecureLogout() const { return _secureLogout->Value(); }
    void SetSecureLogout(bool secure) { _secureLogout->SetValue(secure); }
    bool SecureLogoutRequired() const { return SecureLogout() && !TeacherPassword().isEmpty(); }
    /// Who logged in last; empty for the guest.
    QString LastUser() const { return _lastUser->Value(); }
    void SetLastUser(const QString& name) { _lastUser->SetValue(name); }
    /// Empty for none.
    QString TeacherPassword() const { return _teacherPassword->Value(); }
    void SetTeacherPassword(const QString& password) { _teacherPassword->SetValue(password); }

    // --- The device's account on the hub ---

    QString Hub_Username() const { return _hubUsername->Value(); }
    void SetHub_Username(const QString& name) { _hubUsername->SetValue(name); }
    /// As the hub keeps it, which may be encrypted.
    QString Hub_Password() const { return _hubPassword->Value(); }
    void SetHub_Password(const QString& password) { _hubPassword->SetValue(password); }
    QString Hub_Id() const { return _hubId->Value(); }
    void SetHub_Id(const QString& id) { _hubId->SetValue(id); }
    /// On a family's device the student who has logged in with a home account; empty in a classroom.
    QString Hub_HomeStudentId() const { return _hubHomeStudentId->Value(); }
    /// What was last typed to log in to the hub, if it is to be remembered.
    const Ref<EncryptedPreference>& Hub_LoginUsername() const { return _hubLoginUsername; }
    const Ref<EncryptedPreference>& Hub_LoginPassword() const { return _hubLoginPassword; }
    /// The device belongs to this account from now on. Its rules for logging in are those of the account.
    void JoinHub(const QString& id, const QString& homeStudentId, const QString& username, const QString& password,
                 bool remember);
    /// The account has another password since it was joined.
    void ChangeHubPassword(const QString& password);
    /// The next start asks for name and password again.
    void ForgetHubLogin();
    /// The device belongs to no account any more.
    void LeaveHub();
    /// Never true in a program without a hub.
    bool UsesHub() const;
    bool ValidHub() const { return !Hub_Id().isEmpty(); }
    /// The account's only student, if it has just one. Not stored.
    Ref<UserIcon> Hub_SingleUser;

    // --- The program ---

    /// The day of the last start, as the clock had it. Invalid before the first one.
    QDate LastStart() const { return QDate::fromString(_lastStart->Value(), Qt::ISODate); }
    void SetLastStart(QDate day) { _lastStart->SetValue(day.toString(Qt::ISODate)); }
    bool FullscreenBestResolution() const { return _fullscreenBestResolution->Value(); }
    void SetFullscreenBestResolution(bool best) { _fullscreenBestResolution->SetValue(best); }
    bool TrackUsage() const { return _trackUsage->Value(); }
    void SetTrackUsage(bool track) { _trackUsage->SetValue(track); }
    bool AutoUpdate() const { return _autoUpdate->Value(); }
    void SetAutoUpdate(bool update) { _autoUpdate->SetValue(update); }
    /// When updates were last looked for, in steps of 100 nanoseconds since the year 1; 0 for never.
    qint64 LastUpdate() const { return _lastUpdate->Value(); }
    void SetLastUpdate(qint64 ticks) { _lastUpdate->SetValue(ticks); }
    /// The same for one student.
    qint64 GetLastUpdate(const QString& user) { return GetUpdatePref(user)->Value(); }
    void SetLastUpdate(const QString& user, qint64 ticks) { GetUpdatePref(user)->SetValue(ticks); }

    /// What is new in the rules for logging in.
    HubNews News() { return {*this, "hub_last_pref_save", "hub_news_pref"}; }
    /// Notes which rules for logging in were changed, and sends them to the hub.
    QString Save(bool force = false) override;

private:
    Ref<LongPreference> GetUpdatePref(const QString& user) { return Setting<LongPreference>("UserUpdates", user, 0); }

    Ref<StringPreference> _hubUsername, _lastUser, _lastStart;
    Ref<EncryptedPreference> _hubPassword, _hubId, _hubLoginUsername, _hubLoginPassword, _teacherPassword,
        _hubHomeStudentId;
    Ref<BoolPreference> _mustTypeUsername, _secureLogout, _allowGuestLogins, _autoLoginIfSingleUser,
        _fullscreenBestResolution, _trackUsage, _autoUpdate;
    Ref<LongPreference> _lastUpdate;
};

}
