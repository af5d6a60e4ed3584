/*
 * Lays a centred row of dots along the owner's lower edge and recolours them as problems are done.
 * The row itself is transparent; the dots are sprites of the owner that move with it.
 */
#include "suite/KopProgress.h"

#include "framework/Sprite.h"
#include "framework/View.h"
#include "geometry/Colors.h"
#include "host/Window.h"
#include "suite/KopPreferences.h"
#include "suite/KopResources.h"

#include <algorithm>

namespace Kopari {

using namespace Quenlow;

void KopProgress::Init(View& owner) {
    const Ref<KopPreferences> settings = owner.Window()->ProgramPreferences().As<KopPreferences>();
    Init(owner, settings ? settings->QuizProblems() : KopPreferences::DefaultQuizProblems);
}

int KopProgress::CalcCanvasWidth(int max) {
    constexpr int Spacing = 20, WidestRow = 970;
    // No gap follows the last dot: 10 dots need 32 * 10 - 20 = 300. From 31 dots on, the row stays
    // at 970.
    return std::min(WidestRow, (int(Diameter) + Spacing) * max - Spacing);
}

void KopProgress::Init(View& owner, int max) {
    constexpr double AboveBottom = 8;
    constexpr int RowZ = 1000;
    const double width = CalcCanvasWidth(max);
    NativeSprite::Init(owner, Quenlow::Size(width, Diameter));
    SetBackColor(Colors::Transparent());
    SetIgnoreMouse(true);
    Place((owner.Width() - width) / 2, owner.Height() - Diameter - AboveBottom, RowZ);
    // Dots stand 32 apart for 10 and about 9.7 for 100, where they overlap. A single dot gets no
    // step, which avoids dividing by zero.
    const double step = max > 1 ? (width - Diameter) / (max - 1) : 0;
    for (int i = 0; i < max; ++i) {
        const Ref<Sprite> dot = Make<Sprite>(owner, *KopResources::Graphics::Dot());
        dot->SetOpacity(0.6);
        dot->MoveWith(this, i * step, 0, 1);
        _dots.push_back(dot);
    }
    SetValue(0);
}

// Recolours the whole row, so the number may also go down; one above Max() lights every dot.
void KopProgress::SetValue(int done) {
    _value = done;
    for (int i = 0; i < Max(); ++i)
        _dots[size_t(i)]->SetBackColor(i < done ? Quenlow::Color(200, 255, 255, 255) : Quenlow::Color(100, 0, 0, 0));
}

}
