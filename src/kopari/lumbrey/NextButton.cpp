/*
 * Two buttons share one place in a transparent sprite as large as the larger of each measure, and
 * the progress decides which one is seen. Init must come first, since the other methods reach
 * through the buttons it makes. The choice is made only when Show is called, so a change in the
 * progress needs another call to become visible.
 */
#include "lumbrey/NextButton.h"

#include "framework/View.h"
#include "geometry/Colors.h"
#include "geometry/RectUtils.h"
#include "host/ScanGroup.h"
#include "suite/KopButton.h"

namespace Lumbrey {

using namespace Quenlow;

void NextButton::Init(Kopari::KopProgress& progress, SpriteResource& next, SpriteResource& done) {
    const Ref<View> page = progress.Owner();
    _progress = &progress;
    _next = Make<Kopari::KopButton>(*page, &next);
    _done = Make<Kopari::KopButton>(*page, &done);
    NativeSprite::Init(*page, {std::max(_next->Width(), _done->Width()), std::max(_next->Height(), _done->Height())});
    SetBackColor(Colors::Transparent());
    for (const Ref<Button>& button : {_next, _done})
        button->MoveWith(this, RectUtils::Centered(button->Width(), Width()),
                         RectUtils::Centered(button->Height(), Height()), 1);
    Show(false);
}

const CommandInfo& NextButton::NextCommand() const {
    return _next->Command();
}

const CommandInfo& NextButton::DoneCommand() const {
    return _done->Command();
}

void NextButton::SetDoneCommand(const CommandInfo& command) {
    _done->SetCommand(command);
}

void NextButton::Show(bool show) {
    const Ref<Kopari::KopProgress> progress = _progress.Live();
    // The progress is held weakly; once it is gone, "next" is the one that fits. At 9 of 10 it is
    // "next" too, at 10 of 10 "done".
    const bool isLast = progress && progress->Value() == progress->Max();
    _next->SetVisible(show && !isLast);
    _done->SetVisible(show && isLast);
}

void NextButton::AddToScanning(ScanGroup& group) {
    group.Add(_next);
    group.Add(_done);
}

void NextButton::SetScanSpeak(SoundResource* next, SoundResource* done) {
    _next->SetScanSpeakSound(next);
    _done->SetScanSpeakSound(done);
}

}
