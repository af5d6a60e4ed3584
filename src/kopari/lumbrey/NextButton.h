#pragma once

#include "framework/NativeSprite.h"
#include "suite/KopProgress.h"

namespace Quenlow {
class Button;
class ScanGroup;
class SoundResource;
class SpriteResource;
}

namespace Lumbrey {

/// Leads on when a problem is solved: "next", or "done" after the last one of the quiz. Both look and do the same, and
/// are spoken differently.
class NextButton : public Quenlow::NativeSprite {
public:
    void Init(Kopari::KopProgress& progress, Quenlow::SpriteResource& picture);

    /// What either of them queues.
    const Quenlow::CommandInfo& Command() const { return _command; }
    /// Shows the one that fits, or hides both, as at the beginning.
    void Show(bool show);
    void AddToScanning(Quenlow::ScanGroup& group);
    void SetScanSpeak(Quenlow::SoundResource* next, Quenlow::SoundResource* done);

private:
    Quenlow::Ref<Quenlow::Button> _next, _done;
    Quenlow::Weak<Kopari::KopProgress> _progress;
    Quenlow::CommandInfo _command = Quenlow::CommandInfo::Create();
};

}
