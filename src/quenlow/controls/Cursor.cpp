/*
 * Makes a line blink by comparing the scene's time with a deadline in each frame.
 */
#include "controls/Cursor.h"

#include "engine/Scene.h"

namespace Quenlow {

void Cursor::Init(View& view, double height) {
    NativeSprite::Init(view, Quenlow::Size(DefaultWidth, height));
    SetVisible(false);
}

void Cursor::SetActive(bool active) {
    if (std::exchange(_active, active) != active)
        ResetBlink();
}

void Cursor::Show(bool shown) {
    _shown = shown;
    SetVisible(shown);
    // Counts from now, not from the old deadline, so a late frame delays the rhythm instead of
    // causing quick flips to catch up.
    _blink = Engine::Scene::Time() + BlinkTime;
}

void Cursor::ResetBlink() {
    Show(_active);
}

void Cursor::OnFrame() {
    NativeSprite::OnFrame();
    if (_active && Engine::Scene::Time() > _blink)
        Show(!_shown);
}

void Cursor::OnBoundsChanged() {
    NativeSprite::OnBoundsChanged();
    ResetBlink();
}

}
