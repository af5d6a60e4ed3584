#include "hub/SqlUsers.h"

#include "hub/HubRequest.h"
#include "hub/HubUtils.h"
#include "users/Deployment.h"
#include "users/EncryptedPreference.h"

#include <QRegularExpression>

#include <algorithm>

namespace Quenlow {

namespace {

constexpr int CodeLength = 10;

bool IsPreVerified(const QString& email) {
    const QStringList domains = QStringLiteral(KOPARI_VERIFIED_DOMAINS).split(',', Qt::SkipEmptyParts);
    return std::ranges::any_of(domains, [&](const QString& domain) { return email.toLower().endsWith(domain); });
}

}

bool SqlUsers::IsValidEmail(const QString& email) {
    // A local part in quotes may hold anything; a domain may also be an address in square brackets.
    static const QString word = R"([^\s()<>\[\]:;@\\,."]+)", quoted = R"("(?:[^"\\]|\\.)*")";
    static const QString words = word + "(?:\\." + word + ")*";
    static const QString address = "(?:" + words + '|' + quoted + ")@(?:" + words + R"(|\[[^\s\[\]]+\]))";
    static const QString name = "(?:" + quoted + R"(|[^<>"@,;:]*))";
    static const QRegularExpression form("^\\s*(?:" + address + '|' + name + "\\s*<" + address + ">)\\s*$");
    return form.match(email).hasMatch();
}

bool SqlUsers::IsValidUsername(const QString& username) {
    return !username.isEmpty() && username.toLower() == HubUtils::Sanitize(username);
}

Ref<Engine::RunningRoutine> SqlUsers::QueryForAccount(const QString& entry, LoginType type,
                                                      Aurora::QueryResult result) {
    SqlUsers wanted;
    wanted.email = wanted.username = entry;
    return Aurora::Query(HubRows::Find(wanted, {type == LoginType::Email ? "email" : "username"}), std::move(result));
}

Ref<Engine::RunningRoutine> SqlUsers::QueryForAccount(const QString& email, const QString& username,
                                                      const QString& userId, Aurora::QueryResult result) {
    const QString query =
        "select user_id, username, email from users where (username = ? or email = ?) and user_id != ?";
    return Aurora::Query(AuroraRequest(DatabaseName, query, {username, email, userId}), std::move(result));
}

Ref<Engine::RunningRoutine> SqlUsers::InsertUser(const QString& email, const QString& username,
                                                 const QString& firstName, const QString& lastName,
                                                 const QString& password, UserType userType, bool verified,
                                                 Aurora::QueryResult result) {
    const QString code = verified || IsPreVerified(email) ? QString() : HubUtils::GenerateCode(CodeLength);
    const QString query = "insert into users (user_id, username, email, first_name, last_name, password, is_admin, "
                          "verification_code, creation_date) values (?, ?, ?, ?, ?, ?, ?, ?, ?)";
    const QVariantList values{HubUtils::NewId(), username, email,
                              firstName,         lastName, EncryptedPreference::EncryptString(password),
                              int(userType),     code,     HubUtils::Now()};
    return Aurora::Query(AuroraRequest(DatabaseName, query, values), std::move(result));
}

void SqlUsers::Change(const SqlUsers& changed, const QStringList& fields, UserResult result) const {
    HubRequest::Start(HubRows::Update(changed, {"user_id"}, fields), [=, before = *this](const HubReply& reply) {
        if (result)
            result(reply.Failed() ? before : changed, reply.error);
    });
}

void SqlUsers::ForgetTemporaryPassword() {
    temp_password.reset();
    temp_pass_expiration = {};
}

void SqlUsers::SetTemporaryPassword(const QString& tempPassword, UserResult result) const {
    SqlUsers changed = *this;
    changed.ForgetTemporaryPassword();
    if (!tempPassword.isEmpty()) {
        changed.temp_password = EncryptedPreference::EncryptString(tempPassword);
        changed.temp_pass_expiration = HubUtils::Now().addDays(1);
    }
    Change(changed, {"temp_password", "temp_pass_expiration"}, std::move(result));
}

void SqlUsers::CheckForVerification(UserResult result) const {
    const AuroraRequest request(DatabaseName, "select verification_code from users where user_id = ?", {user_id});
    HubRequest::Start(request, [result, user = *this](const HubReply& reply) mutable {
        if (reply.Found())
            user.verification_code = reply.First<SqlUsers>().verification_code;
        if (result)
            result(user, reply.error);
    });
}

void SqlUsers::VerifyUser(UserResult result) const {
    SqlUsers changed = *this;
    changed.verification_code.reset();
    Change(changed, {"verification_code"}, std::move(result));
}

void SqlUsers::UpdatePassword(const QString& newPassword, UserResult result) const {
    SqlUsers changed = *this;
    changed.password = EncryptedPreference::EncryptString(newPassword);
    changed.ForgetTemporaryPassword();
    Change(changed, {"password", "temp_password", "temp_pass_expiration"}, std::move(result));
}

void SqlUsers::UpdateProfile(const QString& newEmail, const QString& newUsername, const QString& newFirstName,
                             const QString& newLastName, bool soundEffects, UserType userType, bool verified,
                             UserResult result) const {
    SqlUsers changed = *this;
    changed.username = newUsername;
    changed.email = newEmail;
    changed.first_name = newFirstName;
    changed.last_name = newLastName;
    changed.sound_effects = soundEffects;
    changed.is_admin = QString::number(int(userType));
    if (verified)
        changed.verification_code.reset();
    else if (email.compare(newEmail, Qt::CaseInsensitive) != 0)
        changed.verification_code = HubUtils::GenerateCode(CodeLength);
    Change(changed, {"username", "email", "first_name", "last_name", "sound_effects", "verification_code", "is_admin"},
           std::move(result));
}

void SqlUsers::UpdateDataRetention(int months, UserResult result) const {
    SqlUsers changed = *this;
    changed.data_retention_months = months;
    Change(changed, {"data_retention_months"}, std::move(result));
}

}
