#pragma once

#include <QString>

#include <exception>

namespace Quenlow {

/// The program's error log: whatever went wrong today without stopping the program. The teacher can mail it to the
/// maker. Writing never fails for those who write.
class Error {
public:
    static void WriteLine(const QString& message);
    static void WriteLine(const QString& message, const std::exception& exception);

    static bool HasLog();
    /// The whole log; empty when there is none.
    static QString EmailText();
    static void DeleteLog();

private:
    static QString Filename();
};

}
