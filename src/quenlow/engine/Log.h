#pragma once

#include <QString>

#include <functional>

namespace Quenlow::Engine {

enum class LogKind { Error, Assert, Warning, Log, Exception };

/// Where everything below the program's own error log reports what went wrong.
class Log {
public:
    using Hook = std::function<void(LogKind kind, const QString& text)>;

    static void Write(LogKind kind, const QString& text);
    /// Sends all messages to `hook`, those of Qt included; without one they go to the console.
    static void SetHook(Hook hook);
};

/// Runs one callback of a frame: what it throws is logged, and the frame goes on.
void Guarded(const char* what, const std::function<void()>& call);

}
