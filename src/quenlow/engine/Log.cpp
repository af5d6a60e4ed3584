/*
 * Sends messages to one hook, or to stderr while none is set. Qt's messages arrive through FromQt
 * and caught exceptions through Guarded, and both end in Write.
 */
#include "engine/Log.h"

#include <cstdio>
#include <exception>

namespace Quenlow::Engine {

namespace {

// Created on first use, so logging works even while other statics are being set up.
Log::Hook& CurrentHook() {
    static Log::Hook hook;
    return hook;
}

void FromQt(QtMsgType type, const QMessageLogContext&, const QString& text) {
    const bool failure = type == QtCriticalMsg || type == QtFatalMsg;
    const bool warning = type == QtWarningMsg;
    Log::Write(failure ? LogKind::Error : warning ? LogKind::Warning : LogKind::Log, text);
}

}

void Log::Write(LogKind kind, const QString& text) {
    // A hook that fails, or logs itself, must not come back here without end.
    static thread_local bool busy = false;
    if (!CurrentHook() || busy) {
        std::fprintf(stderr, "%s\n", qPrintable(text));
        return;
    }
    busy = true;
    try {
        CurrentHook()(kind, text);
    } catch (...) {
        std::fprintf(stderr, "%s\n", qPrintable(text));
    }
    // Reached after a failing hook too, or this thread would never use the hook again.
    busy = false;
}

void Log::SetHook(Hook hook) {
    CurrentHook() = std::move(hook);
    // A null handler gives Qt its default one back.
    qInstallMessageHandler(CurrentHook() ? FromQt : nullptr);
}

void Guarded(const char* what, const std::function<void()>& call) {
    try {
        call();
    } catch (const std::exception& exception) {
        Log::Write(LogKind::Exception, QStringLiteral("%1: %2").arg(QLatin1String(what), exception.what()));
    } catch (...) {
        Log::Write(LogKind::Exception, QStringLiteral("%1: unknown exception").arg(QLatin1String(what)));
    }
}

}
