#pragma once

#include <QDateTime>
#include <QString>

namespace Quenlow {

/// Small texts that the hub's databases want in one form.
class HubUtils {
public:
    /// Easy to read aloud and to copy: nothing that looks like something else.
    static inline const QString CodeCharacters = QStringLiteral("abcdefghjkmnpqrstuvwxyz23456789");

    /// "2026-03-02 09:00:00", as the date itself reads, whatever its time zone.
    static QString ToSql(const QDateTime& date);
    static QString SqlDateTime(const QDateTime& date) { return ToSql(date); }
    /// The date of such a text; what is no date counts as the earliest one. All of them can be compared.
    static QDateTime FromSql(const QString& text);
    /// 0001-01-01 00:00:00: older than everything that was ever saved.
    static QDateTime Never();
    /// Universal time to the second, as the hub keeps it.
    static QDateTime Now();
    /// 36 characters.
    static QString NewId();

    /// Lower case, and only letters without accents, digits, blanks and hyphens.
    static QString Sanitize(const QString& search);
    /// The text up to the last such character.
    static QString RemoveLastCharacter(const QString& text, QChar character);
    /// A code that nobody can guess.
    static QString GenerateCode(int length);
};

}
