/*
 * Builds the front page in two forms: the title picture and version while somebody logs in, and
 * otherwise also the activity buttons, the menu and the spoken title. Buttons join the scan order
 * as they are made, from left to right.
 */
#include "suite/KopIntro.h"

#include "controls/MenuBar.h"
#include "framework/LookAndFeel.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "resources/Sound.h"
#include "suite/KopButton.h"
#include "suite/KopResources.h"

namespace Kopari {

using namespace Quenlow;

namespace {

constexpr double ButtonWidth = 306;
constexpr double ButtonHeight = 300;
constexpr double ButtonY = 400;
constexpr double SmallestGap = 20;
constexpr int ButtonZ = 100;

}

void KopIntro::Init(KopWindow& owner, bool loggingIn) {
    View::Init(owner);
    SetBackColor(LookAndFeel::Colors::Window());
    const Ref<Sprite> title = Make<Sprite>(*this, *KopResources::Graphics::Intro());
    title->Place((Width() - title->Width()) / 2, 0, 0);
    for (const Ref<Activity>& activity : owner.AllActivities())
        activity->ForgetSplash();
    if (!loggingIn)
        AddActivities(owner);
    AddVersion();
    if (loggingIn)
        return;
    _title = Make<Sound>(this, KopResources::Sounds::Kopari());
    Make<MenuBar>(*this, KopResources::Fonts::Menu(), true, false);
    SetMainFunction([this] { _title->Play(); });
}

void KopIntro::AddActivities(KopWindow& window) {
    KopWindow::Activities offers = window.AllActivities();
    // Works on a copy, so the window keeps its full list.
    std::erase_if(offers, [&](const Ref<Activity>& activity) { return !window.IsOffered(*activity); });
    const Rect safe = SafeBounds();
    const double count = double(offers.size());
    // Shrinks the buttons only when they and the smallest gaps don't fit. In a width of 1024,
    // three stay at scale 1 with gaps of 26.5; four shrink to about 0.75 with gaps of 20.
    const double scale = std::min(1.0, (safe.Width - SmallestGap * (count + 1)) / (ButtonWidth * count));
    const double gap = (safe.Width - ButtonWidth * scale * count) / (count + 1);
    double x = safe.X + gap;
    for (const Ref<Activity>& activity : offers) {
        const Ref<KopButton> button =
            Make<KopButton>(*this, activity->Picture(), activity->Title(), activity->LoadPage(), KeyInfo());
        button->SetScale(scale);
        // Half of the lost height goes above the button, which keeps the row's middle at 550 at
        // each scale.
        button->Place(x, ButtonY + ButtonHeight * (1 - scale) / 2, ButtonZ);
        x += ButtonWidth * scale + gap;
    }
}

void KopIntro::AddVersion() {
    constexpr double RightMargin = 50, BottomMargin = 10;
    const Ref<TextResource> version =
        Make<TextResource>(KopEnglish::Version()->Text() + ' ' + Window::ProgramVersion());
    const Ref<Text> text = Make<Text>(*this, version, KopResources::Fonts::Version(), Colors::White());
    const Rect safe = SafeBounds();
    text->Place(safe.Right() - text->Width() - RightMargin, safe.Bottom() - text->Height() - BottomMargin);
}

void KopIntro::Purge() {
    // _title stays null during login, and the exchange keeps a second Purge from stopping the
    // sound again.
    if (const Ref<Sound> title = std::exchange(_title, nullptr)) {
        title->Stop();
        title->Purge();
    }
    View::Purge();
}

}
