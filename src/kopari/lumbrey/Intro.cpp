/*
 * Builds the menu screen and ties its music to the life of the view. Init lays out the pictures,
 * the game buttons and the exit button; AfterTransition starts the sounds. Activating and
 * deactivating only continue and pause the music, not the spoken title. Both sounds may be null,
 * as they are made late or not at all, so the other methods check before they use them.
 */
#include "lumbrey/Intro.h"

#include "controls/MenuBar.h"
#include "framework/Sprite.h"
#include "host/ScanGroup.h"
#include "lumbrey/LuResources.h"
#include "resources/Sound.h"
#include "suite/KopButton.h"
#include "suite/KopResources.h"

namespace Lumbrey {

using namespace Quenlow;
using Kopari::KopResources;

void Intro::Init(Kopari::KopWindow& window) {
    constexpr double AboveBottom = 36;
    BaseView::Init(window, *LuResources::Graphics::Splash());
    Make<Sprite>(*this, *LuResources::Graphics::SplashBar())->Place(256, 616, 10);

    using Speech = LuResources::Speech;
    const std::vector<Ref<Button>> games{
        CreateButton(PageId::Name, *Speech::Name()), CreateButton(PageId::Sort, *Speech::Sort()),
        CreateButton(PageId::Match, *Speech::Match()), CreateButton(PageId::Vending, *Speech::Vending())};
    const Rect safe = SafeBounds();
    // The first button's size stands for all four, in the gaps as well as in the steps between
    // them.
    const Quenlow::Size size = games[0]->Size();
    // Two gaps at either side, one between the buttons.
    const double gap = (safe.Width - 4 * size.Width) / 7;
    // With a safe width of 940 and buttons 200 wide, the gap is 140 / 7 = 20. The buttons then
    // begin 40, 260, 480 and 700 from the left edge, and the last ends at 900, which leaves two
    // gaps at the right.
    double x = safe.X + 2 * gap;
    for (const Ref<Button>& game : games) {
        game->Place(x, safe.Bottom() - size.Height - AboveBottom, 100);
        x += size.Width + gap;
    }
    // The exit button stays only where there is a front page to lead back to.
    if (window.HasFrontPage())
        LeadToFrontPage();
    else
        ExitButton()->Purge();
    Make<MenuBar>(*this, KopResources::Fonts::Menu(), true, false);
}

void Intro::LeadToFrontPage() {
    ExitCommand = Kopari::KopWindow::KopIntroCommand();
    // Below the log-out button, which lies here on wide screens.
    ExitButton()->Place(ExitButton()->X(), 100);
    Scanning()->Add(ExitButton());
}

Ref<Button> Intro::CreateButton(PageId game, SpeechResource& name) {
    using Pictures = LuResources::Buttons;
    static const ButtonColors colors(Colors::Black(), Colors::Black(), Colors::White(), Colors::Gray());
    const Ref<FontDef> font = Make<FontDef>(*FontResource::LucidaSans(), 26, FontDefStyles::Bold);
    const Ref<Button> button =
        Make<Kopari::KopButton>(*this, UsCurrency() ? Pictures::UsCoinButton() : Pictures::CaCoinButton(), &name,
                                Commands::Load(game), KeyInfo());
    // The caption is the text of the speech that the button was given, so both come from one
    // resource.
    button->SetButtonCaption(Make<ButtonCaption>(name.Text(), font, colors, CaptionShadow::False));
    return button;
}

void Intro::AfterTransition() {
    constexpr int SoftVolume = 50;
    // Without music the title isn't spoken either. It isn't marked as played, so a later visit
    // with music can still bring it.
    if (Settings()->MusicVolume() <= 0)
        return;
    _music = Make<Sound>(this, LuResources::Music::Intro());
    _music->Loop();
    _music->VolumeTo(SoftVolume, std::chrono::minutes(1));
    // Reads the mark and sets it in one step, so the title is left out as long as these
    // preferences keep it.
    if (std::exchange(Prefs()->PlayedSplashScreen, true))
        return;
    _title = Make<Sound>(this, KopResources::Sounds::Lumbrey());
    _title->SetAuditoryScanningBehavior(AuditoryScanningBehaviorType::SkipPlayback);
    _title->Play();
}

void Intro::OnActivate() {
    BaseView::OnActivate();
    if (_music)
        _music->Unpause();
}

void Intro::OnDeactivate() {
    BaseView::OnDeactivate();
    if (_music)
        _music->Pause();
}

void Intro::Purge() {
    // The fields are emptied before the sounds are purged, so an OnActivate or OnDeactivate that
    // comes after this finds no music to touch.
    for (const Ref<Sound>& sound : {std::exchange(_title, nullptr), std::exchange(_music, nullptr)})
        if (sound)
            sound->Purge();
    BaseView::Purge();
}

}
