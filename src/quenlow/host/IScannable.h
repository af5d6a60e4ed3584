#pragma once

#include "core/Ref.h"
#include "geometry/Color.h"
#include "geometry/Rect.h"

#include <vector>

namespace Quenlow {

class NativeSprite;
class ScanGroup;
class Sound;
class SoundResource;

/// Something that students who press one or two switches can reach: a button, a coin, a group of them.
class IScannable {
public:
    virtual ~IScannable() = default;

    /// What it covers, in window coordinates.
    virtual Rect ActualBounds() const = 0;
    /// The group that holds it. The group sets it; implementers only store it, weakly.
    virtual Ref<ScanGroup> ScanParent() const = 0;
    virtual void SetScanParent(ScanGroup* parent) = 0;
    /// Spoken one after the other when scanning reaches it.
    virtual std::vector<Ref<SoundResource>> ScanSpeakSounds() const = 0;
    /// The student chose it.
    virtual void ScanSelect() = 0;
    /// Whether it can be chosen now; what is hidden or inactive can't.
    virtual bool WantsToScan() const = 0;
    /// A new frame around it, or null when it shows by itself that it is the current one.
    virtual Ref<NativeSprite> CreateHighlight(Color color) = 0;
    virtual void OnScanStateChanged(bool highlighted) = 0;
};

/// Something that speaks for itself when scanning reaches it.
class ICustomAuditoryScannable {
public:
    virtual ~ICustomAuditoryScannable() = default;
    /// Starts speaking and returns what plays, or null when there is nothing to say.
    virtual Ref<Sound> StartAuditorySound() = 0;
};

}
