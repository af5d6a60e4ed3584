#pragma once

#include "core/Ref.h"
#include "core/TimeSpan.h"

#include <QDateTime>
#include <QSize>
#include <QString>

#include <vector>

namespace Quenlow::Engine {

/// What the program asks of the device it runs on. Tests answer in its place, with a clock of their own.
class Platform : public Object {
public:
    void Init() {}

    /// Time since the program started; never goes back.
    virtual TimeSpan Now() = 0;
    /// The local date and time.
    virtual QDateTime Today() = 0;
    /// Whether sounds go to a device; otherwise they take their time in silence.
    virtual bool HasSoundDevice() = 0;
    /// Where the program may write.
    virtual QString DataFolder() = 0;

    virtual QString ClipboardText() = 0;
    virtual void SetClipboardText(const QString& text) = 0;
    /// False when nothing on the device opens such an address.
    virtual bool OpenUrl(const QString& url) = 0;
    /// Keeps the screen from going dark, or leaves it to the device's settings again.
    virtual void KeepAwake(bool awake) = 0;
    /// Of the whole screen, in pixels.
    virtual QSize NativeResolution() { return {}; }
    /// What the screen can be set to instead.
    virtual std::vector<QSize> Resolutions() { return {}; }
    virtual bool IsFullScreen() { return false; }
    /// Fills the screen in this resolution, or becomes a window of this size.
    virtual void SetResolution(QSize, bool /*fullScreen*/) {}
    /// False only when the system says that there is no network.
    virtual bool HasNetwork() { return true; }
    /// "en-GB"
    virtual QString Culture() = 0;
    virtual QString Version();
};

}
