/*
 * Lays out the menu page, whose buttons carry commands that open the quiz or the mall, and says
 * the title once. The page has no state of its own but the sound that is playing; whether the
 * title was said is kept in the preferences.
 */
#include "velloro/Intro.h"

#include "controls/MenuBar.h"
#include "resources/Embedded.h"
#include "resources/Sound.h"
#include "suite/KopButton.h"
#include "suite/KopResources.h"
#include "velloro/VlCommand.h"
#include "velloro/VlResources.h"

namespace Velloro {

using namespace Quenlow;
using Kopari::KopButton;

void Intro::Init(Kopari::KopWindow& owner, VlPreferences& options) {
    using Pictures = VlResources::Buttons;
    using Names = VlResources::Sounds::Buttons;
    View::Init(owner);
    _options = &options;
    AddBackdrop(*VlResources::Graphics::Splash());
    Make<KopButton>(*this, Pictures::Quiz(), Names::Quiz(), VlCommand::LoadPage(Page::Quiz), KeyInfo::F11())
        ->Place(414, 459, 10);
    Make<KopButton>(*this, Pictures::Shop(), Names::Shop(), VlCommand::LoadPage(Page::Shop), KeyInfo::F12())
        ->Place(798, 459, 10);
    // Without a front page there is nowhere to go back to, so neither the button nor its Escape
    // key is made.
    if (owner.HasFrontPage())
        Make<KopButton>(*this, Embedded::ExitButton(), Names::Exit(), Kopari::KopWindow::KopIntroCommand(),
                        KeyInfo::Escape())
            ->Place(210, 100, 10);
    Make<MenuBar>(*this, Kopari::KopResources::Fonts::Menu(), true, false);
    SetMainFunction([this] { PlayTitle(); });
}

void Intro::PlayTitle() {
    // Reads the old flag and sets it in one step, so a menu opened again stays silent until the
    // flag is cleared elsewhere.
    if (std::exchange(_options->PlayedSplashScreen, true))
        return;
    _title = Make<Sound>(this, VlResources::Sounds::Velloro());
    _title->SetAuditoryScanningBehavior(AuditoryScanningBehaviorType::SkipPlayback);
    _title->Play();
}

void Intro::Purge() {
    // The member is emptied before the sound is purged, so a second Purge finds nothing to stop. A
    // menu that never played its title has nothing here either.
    if (const Ref<Sound> title = std::exchange(_title, nullptr))
        title->Purge();
    View::Purge();
}

}
