#pragma once

#include "framework/NativeSprite.h"
#include "host/IScannable.h"

namespace Quenlow {
class Sound;
}

namespace Lumbrey {

/// An amount on one of the machine's displays. A press says it, and so does scanning.
class PriceDisplay : public Quenlow::NativeSprite, public Quenlow::IScannable {
public:
    /// A part of a larger sprite.
    void Init(Quenlow::NativeSprite& parent, const Quenlow::Rect& bounds, Quenlow::Color color);

    /// In cents.
    void SetAmount(int cents);
    /// "$0.35"
    QString ToString() const;

    /// What a press does beside or instead: a sound in place of the amount, and a command on the page.
    Quenlow::Ref<Quenlow::Sound> ClickSound;
    Quenlow::CommandInfo ClickCommand;

    void OnMouseDown(Quenlow::Point mouse, int clicks) override;

    // For switches and keys, which hear what a press says.
    Quenlow::Rect ActualBounds() const override { return NativeSprite::ActualBounds(); }
    Quenlow::Ref<Quenlow::ScanGroup> ScanParent() const override { return _scanParent.Lock(); }
    void SetScanParent(Quenlow::ScanGroup* parent) override { _scanParent = parent; }
    std::vector<Quenlow::Ref<Quenlow::SoundResource>> ScanSpeakSounds() const override;
    void ScanSelect() override { OnMouseDown({}, 1); }
    bool WantsToScan() const override { return Visible(); }
    Quenlow::Ref<Quenlow::NativeSprite> CreateHighlight(Quenlow::Color color) override;
    void OnScanStateChanged(bool) override {}

private:
    Quenlow::Weak<Quenlow::ScanGroup> _scanParent;
    int _amount = 0;
    Quenlow::Ref<Quenlow::Text> _text;
};

}
