#pragma once

#include "hub/HubRecords.h"

namespace Quenlow {

/// An account on the hub, under which a school or a family logs in its devices. Passwords are kept as
/// `EncryptedPreference` writes them.
struct SqlUsers {
    static inline const QString DatabaseName = AuroraRequest::Hub, TableName = QStringLiteral("users");

    enum class LoginType { Email, Username };
    enum class UserType { User, Manager, Admin, LockedUser };

    QString user_id, username, email, first_name, last_name, password;
    /// Null once the account's address is confirmed; empty for an account that needn't confirm it.
    std::optional<QString> verification_code;
    std::optional<QString> temp_password;
    QDateTime temp_pass_expiration;
    /// The number of a `UserType`.
    QString is_admin;
    int data_retention_months = 0, sound_effects = 0;

    HUB_FIELDS(user_id, username, email, first_name, last_name, password, verification_code, temp_password,
               temp_pass_expiration, is_admin, data_retention_months, sound_effects)

    /// One address, which may stand in angle brackets behind a name.
    static bool IsValidEmail(const QString& email);
    /// Letters without accents, digits, blanks and hyphens.
    static bool IsValidUsername(const QString& username);

    static Ref<Engine::RunningRoutine> QueryForAccount(const QString& entry, LoginType type,
                                                       Aurora::QueryResult result);
    /// Other accounts that use the name or the address already: who they are, and nothing else of them.
    static Ref<Engine::RunningRoutine> QueryForAccount(const QString& email, const QString& username,
                                                       const QString& userId, Aurora::QueryResult result);
    static Ref<Engine::RunningRoutine> InsertUser(const QString& email, const QString& username,
                                                  const QString& firstName, const QString& lastName,
                                                  const QString& password, UserType userType, bool verified,
                                                  Aurora::QueryResult result);

    // Changes of this account. Each calls back once, with the account as it is then.
    using UserResult = std::function<void(const SqlUsers& user, const QString& error)>;
    /// For a day; an empty one takes it back.
    void SetTemporaryPassword(const QString& tempPassword, UserResult result) const;
    /// Reads `verification_code` again.
    void CheckForVerification(UserResult result) const;
    void VerifyUser(UserResult result) const;
    void UpdatePassword(const QString& newPassword, UserResult result) const;
    /// A new address has to be confirmed, unless the account counts as verified.
    void UpdateProfile(const QString& newEmail, const QString& newUsername, const QString& newFirstName,
                       const QString& newLastName, bool soundEffects, UserType userType, bool verified,
                       UserResult result) const;
    void UpdateDataRetention(int months, UserResult result) const;

private:
    void ForgetTemporaryPassword();
    /// Writes the named fields of the changed account.
    void Change(const SqlUsers& changed, const QStringList& fields, UserResult result) const;
};

}
