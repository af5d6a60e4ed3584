#pragma once

#include "core/TimeSpan.h"
#include "host/CommandInfo.h"
#include "host/IPeriodical.h"

namespace Quenlow {
class View;
}

namespace Lumbrey {

/// Queues its command on a view again and again while it runs. Whoever starts a timer keeps it.
class PeriodicalTimer : public Quenlow::Object, public Quenlow::IPeriodical {
public:
    void Init(Quenlow::View& owner, Quenlow::TimeSpan period);

    /// Every timer has one of its own.
    const Quenlow::CommandInfo& TimerCommand() const { return _timerCommand; }
    bool Running() const { return _running; }
    Quenlow::TimeSpan Delay() const { return _period; }
    /// Throws for no time at all; then the period stays as it is.
    void SetDelay(Quenlow::TimeSpan period);
    /// The command comes one whole period later.
    void Start();
    void Stop() { _running = false; }
    /// It never runs again.
    void Dispose();
    bool IsDisposed() const { return _isDisposed; }
    /// For whoever uses the timer.
    Quenlow::Weak<Quenlow::Object> Source;

    void PeriodicAction() override;

private:
    Quenlow::Weak<Quenlow::View> _owner;
    Quenlow::CommandInfo _timerCommand = Quenlow::CommandInfo::Create();
    Quenlow::TimeSpan _period{}, _last{};
    bool _running = false, _isDisposed = false;
};

}
