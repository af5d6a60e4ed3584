#pragma once

#include "framework/NativeSprite.h"
#include "host/IScannable.h"

namespace Quenlow {

class Keyboard;
class KeyboardKey;

/// Takes a student with one switch off the on-screen keyboard while the text isn't acceptable: then there is no other
/// way out.
class KeyboardExit : public NativeSprite, public IScannable {
public:
    void Init(Keyboard& keyboard, KeyboardKey& accept);

    Rect ActualBounds() const override { return NativeSprite::ActualBounds(); }
    Ref<ScanGroup> ScanParent() const override;
    void SetScanParent(ScanGroup* parent) override;
    std::vector<Ref<SoundResource>> ScanSpeakSounds() const override { return {}; }
    void ScanSelect() override;
    bool WantsToScan() const override;
    Ref<NativeSprite> CreateHighlight(Quenlow::Color color) override;
    void OnScanStateChanged(bool) override {}

private:
    Weak<Keyboard> _keyboard;
    Weak<KeyboardKey> _accept;
    Weak<ScanGroup> _scanParent;
};

}
