#pragma once

#include "framework/NativeSprite.h"

namespace Quenlow {
class Sound;
}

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

    /// What a press does beside or instead: a sound in place of the amount, and a command on the page.
    Quenlow::Ref<Quenlow::Sound> ClickSound;
    Quenlow::CommandInfo ClickCommand;

    void OnMouseDown(Quenlow::Point mouse, int clicks) override;

private:
    int _amount = 0;
    Quenlow::Ref<Quenlow::Text> _text;
};

}
