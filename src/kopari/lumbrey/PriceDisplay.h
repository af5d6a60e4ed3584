#pragma once

#include "suite/SpokenDisplay.h"

namespace Quenlow {
class Sound;
class SpeechResource;
}

namespace Lumbrey {

/// An amount on one of the machine's displays. A press says it.
class PriceDisplay : public Kopari::SpokenDisplay {
public:
    /// A part of a larger sprite. What it says begins with these words: "It costs".
    void Init(Quenlow::NativeSprite& parent, const Quenlow::Rect& bounds, Quenlow::Color color,
              Quenlow::SpeechResource& lead);

    /// In cents.
    void SetAmount(int cents);
    /// "$0.35"
    QString ToString() const;
    /// "It costs 35 cents", in one recording.
    Quenlow::Ref<Quenlow::SpeechResource> Sentence() const;

    /// What a press does beside or instead: a sound in place of the amount, and a command on the page.
    Quenlow::Ref<Quenlow::Sound> ClickSound;
    Quenlow::CommandInfo ClickCommand;

    void OnMouseDown(Quenlow::Point mouse, int clicks) override;

private:
    int _amount = 0;
    Quenlow::Ref<Quenlow::SpeechResource> _lead;
    Quenlow::Ref<Quenlow::Text> _text;
};

}
