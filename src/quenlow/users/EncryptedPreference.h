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
    QString SavedPrefValue() const override;

    /// The same text always gives the same result. The pass phrase is the program's own unless another one is given.
    static QString EncryptString(const QString& text, const QString& passPhrase = ProgramsPassPhrase());
    /// Throws `std::runtime_error` for a text that wasn't made by `EncryptString`.
    static QString DecryptString(const QString& text, const QString& passPhrase = ProgramsPassPhrase());

private:
    static QString ProgramsPassPhrase();
    /// The plain text; the default for one that can't be decrypted.
    QString Decrypted(const QString& stored) const;
    void Store(const QString& text) const;
};

}
