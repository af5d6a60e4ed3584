#pragma once

#include "framework/Sprite.h"
#include "host/IScannable.h"

namespace Kopari {

using Quenlow::Ref;

/// A sprite that students with a switch can reach.
class ScannableSprite : public Quenlow::Sprite, public Quenlow::IScannable {
public:
    Quenlow::Rect ActualBounds() const override { return Sprite::ActualBounds(); }
    Ref<Quenlow::ScanGroup> ScanParent() const override;
    void SetScanParent(Quenlow::ScanGroup* parent) override;
    std::vector<Ref<Quenlow::SoundResource>> ScanSpeakSounds() const override { return _scanSpeakSounds; }
    template <class Resource>
    void SetScanSpeakSounds(const std::vector<Ref<Resource>>& sounds) {
        _scanSpeakSounds.assign(sounds.begin(), sounds.end());
    }
    /// The outline that belongs to the picture. Whoever asks keeps it, and purges it in the end.
    Ref<Quenlow::NativeSprite> CreateHighlight(Quenlow::Color color) override;
    void OnScanStateChanged(bool) override {}

private:
    Quenlow::Weak<Quenlow::ScanGroup> _scanParent;
    std::vector<Ref<Quenlow::SoundResource>> _scanSpeakSounds;
};

}
