/*
 * Writes a short text with the signal and a backtrace when the program crashes, and lets a later
 * run read and delete such texts. Watch fills in the path and installs the handler; the handler
 * uses only that fixed buffer and its own stack for its data. The process number in the name keeps
 * programs that run at the same time apart.
 */
#include "engine/CrashReports.h"

#include <QDir>
#include <QFile>
#include <QIODevice>

#include <csignal>
#include <cstdlib>
#include <cstring>
#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

namespace Quenlow::Engine {

namespace {

/// A crashed program may not even ask for memory: everything stands ready beforehand.
char reportPath[4096];

QStringList ReportsIn(const QString& folder) {
    return QDir(folder).entryList({"crash-*.txt"}, QDir::Files, QDir::Name);
}

// Afterwards the signal gets its default action back and is raised again, so that the process
// still ends by it and whoever started it sees that.
void Report(int signal) {
    const int file = open(reportPath, O_WRONLY | O_CREAT | O_TRUNC, 0600);
    if (file >= 0) {
        // The size counts the closing null, so the two zeros stand 4 and 3 before the end. Signal
        // 11 puts a 1 in both.
        char line[] = "The program ended with signal 00\n";
        line[sizeof line - 4] = char('0' + signal / 10 % 10);
        line[sizeof line - 3] = char('0' + signal % 10);
        const auto written = write(file, line, sizeof line - 1);
        void* calls[48];
        if (written > 0)
            backtrace_symbols_fd(calls, backtrace(calls, 48), file);
        close(file);
    }
    std::signal(signal, SIG_DFL);
    std::raise(signal);
}

}

void CrashReports::Watch(const QString& folder) {
    QDir().mkpath(folder);
    const QByteArray path = QFile::encodeName(QStringLiteral("%1/crash-%2.txt").arg(folder).arg(getpid()));
    // The last byte is left out and stays zero, which keeps the path terminated.
    std::strncpy(reportPath, path.constData(), sizeof reportPath - 1);
    // The first backtrace loads a library; that must not happen in a crash.
    void* calls[1];
    backtrace(calls, 1);
    for (const int signal : {SIGSEGV, SIGABRT, SIGFPE, SIGILL, SIGBUS})
        std::signal(signal, Report);
}

QStringList CrashReports::Read(const QString& folder) {
    QStringList reports;
    for (const QString& name : ReportsIn(folder)) {
        QFile file(folder + '/' + name);
        // A report that can't be opened is passed over.
        if (file.open(QIODevice::ReadOnly))
            reports.push_back(QString::fromUtf8(file.readAll()));
    }
    return reports;
}

void CrashReports::Remove(const QString& folder) {
    for (const QString& name : ReportsIn(folder))
        QFile::remove(folder + '/' + name);
}

}
