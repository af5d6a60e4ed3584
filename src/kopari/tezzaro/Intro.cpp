/*
 * Builds the menu and plays its opening once. The buttons only send commands that load a page, so
 * the menu knows nothing of the pages behind them. PlayTitle runs as the main function and chains
 * the spoken title to the music, and Purge takes both down again.
 */
#include "tezzaro/Intro.h"

#include "controls/MenuBar.h"
#include "resources/Embedded.h"
#include "resources/Sound.h"
#include "suite/KopButton.h"
#include "suite/KopResources.h"
#include "tezzaro/TzCommand.h"
#include "tezzaro/TzResources.h"

namespace Tezzaro {

using namespace Quenlow;
using Kopari::KopButton;

void Intro::Init(Kopari::KopWindow& owner, TzPreferences& options) {
    constexpr double StartY = 410;
    constexpr int ButtonZ = 100;
    using Pictures = TzResources::Buttons;
    using Names = TzResources::Sounds::Buttons;
    View::Init(owner);
    AddBackdrop(*TzResources::Graphics::Title());
    _options = &options;
    const Ref<Button> quiz =
        Make<KopButton>(*this, Pictures::Quiz(), Names::Quiz(), TzCommand::LoadPage(Page::Quiz), KeyInfo::F11());
    const Ref<Button> start =
        Make<KopButton>(*this, Pictures::Start(), Names::Start(), TzCommand::LoadPage(Page::Change), KeyInfo::F12());
    start->Place(880, StartY, ButtonZ);
    // Centres the quiz button on the start button: with heights of 80 and 120 it would begin 20
    // lower, at 430.
    quiz->Place(600, StartY + (start->Height() - quiz->Height()) / 2, ButtonZ);
    // Only with a front page is there somewhere to go back to.
    if (owner.HasFrontPage())
        Make<KopButton>(*this, Embedded::ExitButton(), Names::Exit(), Kopari::KopWindow::KopIntroCommand(),
                        KeyInfo::Escape())
            ->Place(210, 100, 5);
    Make<MenuBar>(*this, Kopari::KopResources::Fonts::Menu(), true, false);
    SetMainFunction([this] { PlayTitle(); });
}

void Intro::PlayTitle() {
    // The flag lives in the preferences, not in this view, so coming back from another page
    // doesn't play the title again.
    if (std::exchange(_options->PlayedSplashScreen, true))
        return;
    const Ref<Sound> title = Make<Sound>(this, TzResources::Sounds::Tezzaro());
    title->SetAuditoryScanningBehavior(AuditoryScanningBehaviorType::SkipPlayback);
    _music = Make<Sound>(this, TzResources::Sounds::Music::Intro());
    _music->SetSilenceAfter(std::chrono::seconds(1));
    _music->SetNext(title);
    _music->Play();
}

void Intro::Purge() {
    // _music is null if the title wasn't played or was purged before. The spoken title is held by
    // no member and is reached through Next, so it has to go before the music does.
    if (const Ref<Sound> music = std::exchange(_music, nullptr)) {
        music->Next()->Purge();
        music->Purge();
    }
    View::Purge();
}

}
