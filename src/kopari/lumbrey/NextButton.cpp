#include "lumbrey/NextButton.h"

#include "controls/Button.h"
#include "framework/Colors.h"
#include "framework/View.h"
#include "host/ScanGroup.h"

namespace Lumbrey {

using namespace Quenlow;

void NextButton::Init(Kopari::KopProgress& progress, SpriteResource& picture) {
    const Ref<View> page = progress.Owner();
    _progress = &progress;
    _next = Make<Button>(*page, &picture);
    _done = Make<Button>(*page, &picture);
    NativeSprite::Init(*page, _next->Size());
    SetBackColor(Colors::Transparent());
    for (const Ref<Button>& button : {_next, _done}) {
        button->SetCommand(_command);
        button->MoveWith(this, 0, 0, 1);
    }
    Show(false);
}

void NextButton::Show(bool show) {
    const Ref<Kopari::KopProgress> progress = _progress.Live();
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
