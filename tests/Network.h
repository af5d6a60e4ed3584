#pragma once

#include "Stage.h"

#include <QCoreApplication>
#include <QTimer>

namespace Quenlow {

/// Runs the program until something holds that depends on answers from the network. These come in real time, so the
/// test's clock mustn't run away from it here: at most it goes four times as fast while nothing arrives. False when it
/// doesn't hold within the time.
inline bool RunWithNetwork(Stage& stage, const std::function<bool()>& holds, TimeSpan atMost = 60s) {
    QTimer frames;
    frames.start(4ms);
    const auto holdsNow = [&] {
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        return holds();
    };
    return holds() || stage.RunUntil(holdsNow, atMost);
}

}
