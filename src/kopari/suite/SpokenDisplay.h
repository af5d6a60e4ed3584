#pragma once

#include "suite/ScannableSprite.h"

namespace Kopari {

class Amount;

/// The part of a page that says an amount when it is touched. Switches and keys get to it, too. When scanning comes by
/// it only says how its sentence begins, "You owe", so that what stands behind it isn't kept waiting.
class SpokenDisplay : public ScannableSprite {
public:
    /// With a picture of its own, or as a part of a larger one.
    using Quenlow::Sprite::Init;
    void Init(Quenlow::View& page, Quenlow::Size size);
    /// Writes an amount on it.
    Ref<Amount> AddAmount(Quenlow::Color color, Quenlow::Point place);

    /// Null while there is nothing to say: then scanning passes it by.
    void SetName(Quenlow::SoundResource* name);

    /// As if a finger had touched it.
    void ScanSelect() override { OnMouseDown({}, 1); }
    bool WantsToScan() const override;
    Ref<Quenlow::NativeSprite> CreateHighlight(Quenlow::Color color) override;
};

}
