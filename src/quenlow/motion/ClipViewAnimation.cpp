#include "motion/ClipViewAnimation.h"

#include "framework/View.h"

namespace Quenlow {

void ClipViewAnimation::Init(View& view, TimeSpan duration, const Rect& to, const Rect& from) {
    RectAnimation::Init(view, duration, to, from);
    _view = &view;
    _place = view.Location();
    const Ref<View> clip = Make<View>(*view.ViewContainer(), Rect(view.Size()));
    clip->SetZ(view.Z());
    clip->AddView(view);
    view.AddCloseListener(this);
    _clip = clip;
    Step(0);
}

void ClipViewAnimation::Step(double step) {
    const Ref<View> clip = _clip.Live();
    if (!clip)
        return;
    const Rect opening = Lerp(step);
    clip->SetBounds(opening.OffsetRect(_place.X, _place.Y));
    _view->Place(-opening.X, -opening.Y);
}

void ClipViewAnimation::Stop() {
    RectAnimation::Stop();
    const Ref<View> clip = _clip.Live();
    if (!clip)
        return;
    _clip = nullptr;
    if (const Ref<View> view = _view.Live()) {
        clip->ViewContainer()->AddView(*view);
        view->Place(_place.X, _place.Y, clip->Z());
    }
    clip->Purge();
}

}
