#pragma once

#include <QString>

#include <concepts>
#include <exception>

namespace Quenlow {

/// The program's error log: whatever went wrong today without stopping the program. The teacher can mail it to the
/// maker. Writing never fails for those who write.
class Error {
public:
    static void WriteLine(const QString& message);
    static void WriteLine(const QString& message, const std::exception& exception);
    /// Puts the texts in place of %1, %2 and so on.
    template <std::convertible_to<QString>... Texts>
    requires(sizeof...(Texts) > 0) static void WriteLine(const QString& message, const Texts&... texts) {
        WriteLine(message.arg(QString(texts)...));
    }

    /// Only today's messages are kept; otherwise those of this year.
    static bool EraseDaily();
    static void SetEraseDaily(bool daily);

    static bool HasLog();
    /// The whole log; empty when there is none.
    static QString EmailText();
    static void DeleteLog();

private:
    static QString Filename();
};

}
