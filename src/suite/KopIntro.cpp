/*
 * Builds the front page: a title picture, the version in the lower right corner and a button for
 * each enabled activity. While someone is logging in, Init stops after picture and version;
 * otherwise the page also gets the buttons, the menu bar and the spoken title. Each button carries
 * a command taken from its activity, so what opens a page isn't decided here.
 */
#include "suite/KopIntro.h"

#include "dialogs/Button.h"
#include "framework/LookAndFeel.h"
#include "framework/MenuBar.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "host/ScanGroup.h"
#include "resources/Sound.h"
#include "suite/KopResources.h"

namespace Kopari {

using namespace Quenlow;

namespace {

constexpr double ButtonWidth = 306;
constexpr double ButtonY = 400;
constexpr int ButtonZ = 100;

}

void KopIntro::Init(KopWindow& owner, bool loggingIn) {
    View::Init(owner);
    SetBackColor(LookAndFeel::Colors::Window());
    const Ref<Sprite> title = Make<Sprite>(*this, *KopResources::Graphics::Intro());
    title->Place((Width() - title->Width()) / 2, 0, 0);
    // This is done while logging in, too. A choice without an activity is passed over.
    for (const auto choice : {KopChoiceType::Lumbrey, KopChoiceType::Velloro, KopChoiceType::Tezzaro})
        if (const Ref<Activity> activity = owner.GetActivity(choice))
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
    struct Offer {
        KopChoiceType choice;
        bool enabled;
        Ref<ButtonResource> picture;
        Ref<SpeechResource> name;
    };
    const KopPreferences& settings = *window.Settings();
    std::vector<Offer> offers{{KopChoiceType::Lumbrey, settings.IsLumbreyEnabled(), KopResources::Buttons::Orvanta(),
                               KopResources::Sounds::Lumbrey()},
                              {KopChoiceType::Velloro, settings.IsVelloroEnabled(), KopResources::Buttons::Velloro(),
                               KopResources::Sounds::Velloro()},
                              {KopChoiceType::Tezzaro, settings.IsTezzaroEnabled(), KopResources::Buttons::Tezzaro(),
                               KopResources::Sounds::Tezzaro()}};
    std::erase_if(offers, [](const Offer& offer) { return !offer.enabled; });
    const Rect safe = SafeBounds();
    // Disabled offers are gone by now, so the rest spread evenly, with equal gaps between the
    // buttons and at both ends. Three buttons in a safe area 1368 wide leave (1368 - 918) / 4 =
    // 112.5 for each gap and stand at 112.5, 531 and 949.5. With no offers the divisor is still 1.
    const double gap = (safe.Width - ButtonWidth * double(offers.size())) / double(offers.size() + 1);
    double x = safe.X + gap;
    for (const Offer& offer : offers) {
        const Ref<Button> button = Make<Button>(*this, offer.picture);
        const Ref<Activity> activity = window.GetActivity(offer.choice);
        // An enabled choice may have no activity; its button then gets the intro's command
        // instead.
        button->SetCommand(activity ? activity->LoadPage() : KopWindow::KopIntroCommand());
        button->SetScanSpeakSound(offer.name);
        button->Place(x, ButtonY, ButtonZ);
        Scanning()->Add(button);
        x += ButtonWidth + gap;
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
    // _title is null while logging in, and again after a first Purge, since the exchange clears it
    // before the sound is stopped.
    if (const Ref<Sound> title = std::exchange(_title, nullptr)) {
        title->Stop();
        title->Purge();
    }
    View::Purge();
}

}
