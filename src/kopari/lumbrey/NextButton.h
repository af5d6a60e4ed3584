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

/// Leads on when a problem is solved: "next", or "done" after the last one of the quiz.
class NextButton : public Quenlow::NativeSprite {
public:
    void Init(Kopari::KopProgress& progress, Quenlow::SpriteResource& next, Quenlow::SpriteResource& done);

    const Quenlow::CommandInfo& NextCommand() const;
    const Quenlow::CommandInfo& DoneCommand() const;
    void SetDoneCommand(const Quenlow::CommandInfo& command);
    /// Shows the one that fits, or hides both, as at the beginning.
    void Show(bool show);
    void AddToScanning(Quenlow::ScanGroup& group);
    void SetScanSpeak(Quenlow::SoundResource* next, Quenlow::SoundResource* done);

private:
    Quenlow::Ref<Quenlow::Button> _next, _done;
    Quenlow::Weak<Kopari::KopProgress> _progress;
};

}
