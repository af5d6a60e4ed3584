/*
 * Shows the label of an achievement as a band in the middle of the window that rises and fades by
 * itself. Init fits the view to the text and registers Main as its main function, which starts
 * both animations.
 */
#include "controls/AchievementNotice.h"

#include "framework/LookAndFeel.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "host/Window.h"
#include "motion/FloatUp.h"
#include "users/Achievement.h"

namespace Quenlow {

void AchievementNotice::Init(Quenlow::Window& window, Achievement& achievement) {
    const Ref<FontDef>& font = LookAndFeel::Fonts::Achievements();
    const double line = font->Height();
    // Leaves one line height at each side: a text 160 wide in a font 20 high gives a band of 200
    // by 30.
    const double width = font->MeasureString(achievement.Label(), -1, TextJustify::Left).Width + 2 * line;
    const double height = 1.5 * line;
    View::Init(window, Rect((window.Width() - width) / 2, window.Height() * 0.5, width, height));
    SetBackColor(Colors::Transparent());
    SetIgnoreMouse(true);
    SetZ(Sprite::TopMost);

    _label = Make<Text>(*this, achievement.Label(), width, TextJustify::Center, font, Colors::White());
    _label->SetPadding(Padding(0, (height - _label->Height()) / 2));
    _label->SetBackColor(Colors::Black());
    _label->Place(0, 0, 10);
    SetMainFunction([this] { Main(); });
}

void AchievementNotice::Main() {
    SetOpacity(0.8);
    // Ends 0.05 seconds before the rise, so the label is invisible when the movement stops.
    Make<SpriteOpacityAnimation>(*_label, FromSeconds(5.45), 0)->Begin();
    Make<FloatUp>(*this, FromSeconds(5.5), 12)->Begin();
}

}
