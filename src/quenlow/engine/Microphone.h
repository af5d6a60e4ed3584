#pragma once

#include "core/Ref.h"

#include <QStringList>

namespace Quenlow::Engine {

class Clip;

/// Records from the microphones of the device. One recording runs at a time.
class Microphone : public Object {
public:
    /// The device's own microphones, until something else is set.
    static Ref<Microphone> Current();
    static void SetCurrent(Microphone* microphone);

    void Init() {}

    /// Whether the user allows the program to listen.
    virtual bool Allowed() { return true; }
    /// Asks the user; the answer shows in `Allowed()` some time later.
    virtual void AskToListen() {}

    virtual QStringList Devices() = 0;
    struct RateRange {
        int lowest = 0, highest = 0;
    };
    /// Samples per second that a microphone can deliver; two zeros when it takes every rate.
    virtual RateRange Rates(const QString&) { return {}; }

    /// Starts to fill a new clip of one channel and the full length; null when the microphone doesn't answer.
    virtual Ref<Clip> Start(const QString& device, int seconds, int rate) = 0;
    /// False again once the clip is full.
    virtual bool IsRecording(const QString& device) = 0;
    /// How many samples have been recorded.
    virtual int Position(const QString& device) = 0;
    virtual void End(const QString& device) = 0;
};

}
