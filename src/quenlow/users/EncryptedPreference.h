#pragma once

#include "users/Preference.h"

namespace Quenlow {

/// A text that nobody should read in the file, such as a password. `Value` is the plain text.
class EncryptedPreference : public StringPreference {
public:
    /// The current user's own value: a password is never inherited from the guest. One that can't be decrypted reads as
    /// the default, and stays in the file until another one is set.
    QString PrefValue() const override;
    void SetPrefValue(const QString& text) override { Store(text); }

    /// The same text always gives the same result.
    static QString EncryptString(const QString& text);
    /// Throws `std::runtime_error` for a text that wasn't made by `EncryptString`.
    static QString DecryptString(const QString& text);

private:
    void Store(const QString& text) const;
};

}
