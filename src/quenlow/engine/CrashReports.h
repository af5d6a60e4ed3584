#pragma once

#include <QString>
#include <QStringList>

namespace Quenlow::Engine {

/// Notes what ended a run unexpectedly, so that the next one can write it to the error log.
class CrashReports {
public:
    /// From here on a crash leaves a report in the folder.
    static void Watch(const QString& folder);
    /// The texts of earlier reports, oldest first.
    static QStringList Read(const QString& folder);
    static void Remove(const QString& folder);
};

}
