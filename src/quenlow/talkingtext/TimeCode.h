#pragma once

#include "core/TimeSpan.h"

#include <QString>

#include <pugixml.hpp>

#include <limits>

namespace Quenlow {

/// A part of a recording, in seconds. Files count in frames of the recording.
struct TimeCode {
    static constexpr double FramesPerSecond = 44100.0 / 1152;
    static constexpr double Latest = std::numeric_limits<double>::max();

    double AudioStart = 0;
    double AudioEnd = 0;

    static constexpr double FromFrame(int frame) { return frame / FramesPerSecond; }
    static constexpr TimeCode FromFrames(int start, int end) { return {FromFrame(start), FromFrame(end)}; }
    /// Reads "FrameStart" and "FrameEnd"; a missing one takes the limit. Throws `std::invalid_argument` for what isn't
    /// a whole number, for an end before the start, and for what lies outside the limits. No `max` above 0: any end.
    static TimeCode Read(const pugi::xml_node& element, double min, double max);

    bool Valid() const { return AudioStart < AudioEnd; }
    TimeSpan Duration() const;
    QString ToString() const;

    friend bool operator==(TimeCode, TimeCode) = default;
};

}
