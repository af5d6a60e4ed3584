#pragma once

#include "framework/NativeSprite.h"

namespace Lumbrey {

/// An amount on one of the machine's displays. A press says it.
class PriceDisplay : public Quenlow::NativeSprite {
public:
    /// A part of a larger sprite.
    void Init(Quenlow::NativeSprite& parent, const Quenlow::Rect& bounds, Quenlow::Color color);

    /// In cents.
    void SetAmount(int cents);
    /// "$0.35"
    QString ToString() const;

    void OnMouseDown(Quenlow::Point mouse, int clicks) override;

private:
    int _amount = 0;
    Quenlow::Ref<Quenlow::Text> _text;
};

}
