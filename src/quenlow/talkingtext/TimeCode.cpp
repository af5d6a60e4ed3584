/*
 * Turns frame numbers from XML attributes into a checked span in seconds, and measures and formats
 * such spans. Each end is read by itself, then the pair is held against each other and the limits;
 * whatever is refused is logged before it is thrown.
 */
#include "talkingtext/TimeCode.h"

#include "files/Error.h"
#include "files/XmlUtils.h"

#include <QLocale>

#include <cmath>
#include <stdexcept>

namespace Quenlow {

namespace {

QString Number(double value) {
    return QLocale::c().toString(value, 'g', QLocale::FloatingPointShortest);
}

[[noreturn]] void Fail(const QString& log, const QString& message) {
    Error::WriteLine(log);
    throw std::invalid_argument(message.toStdString());
}

// `missing` is in seconds already and comes back as it is; only a written frame is converted.
// Frame 1225 at 38.28125 frames a second gives 32 seconds.
double ReadFrame(const pugi::xml_node& element, const char* attribute, double missing, const QString& name) {
    const QString text = XmlUtils::GetAttribute(element, attribute);
    if (text.isEmpty())
        return missing;
    bool valid = false;
    const int frame = text.toInt(&valid);
    if (!valid)
        Fail(name.toLower() + ':' + text, "Invalid Audio" + name);
    return TimeCode::FromFrame(frame);
}

}

TimeCode TimeCode::Read(const pugi::xml_node& element, double min, double max) {
    const double start = ReadFrame(element, "FrameStart", min, "Start");
    const double end = ReadFrame(element, "FrameEnd", max, "End");
    if (end < start)
        Fail("AudioStart:" + Number(start) + " FrameEnd:" + Number(end),
             "TimeCode AudioStart is after AudioEnd: " + Number(start));
    if (max > 0 && end > max)
        Fail("AudioEnd:" + Number(end) + " max:" + Number(max), "AudioEnd after max allowed: " + Number(end));
    if (start < min)
        Fail("AudioStart:" + Number(start) + " min:" + Number(min), "AudioStart before min allowed: " + Number(start));
    return {start, end};
}

TimeSpan TimeCode::Duration() const {
    // Frame times are rarely whole milliseconds: one frame lasts 26.12 ms and counts as 26.
    return FromMilliseconds(std::round((AudioEnd - AudioStart) * 1000));
}

QString TimeCode::ToString() const {
    return "TimeCode: " + Number(AudioStart) + " - " + Number(AudioEnd);
}

}
