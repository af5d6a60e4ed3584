#include "velloro/Intro.h"

#include "controls/Button.h"
#include "controls/MenuBar.h"
#include "framework/Sprite.h"
#include "host/ScanGroup.h"
#include "resources/Embedded.h"
#include "resources/Sound.h"
#include "suite/KopResources.h"
#include "suite/KopWindow.h"
#include "velloro/VlCommand.h"
#include "velloro/VlResources.h"

namespace Velloro {

using namespace Quenlow;

void Intro::Init(Quenlow::Window& owner, VlPreferences& options) {
    using Pictures = VlResources::Buttons;
    using Names = VlResources::Sounds::Buttons;
    View::Init(owner);
    _options = &options;
    const Ref<Sprite> splash = Make<Sprite>(*this, *VlResources::Graphics::Splash());
    splash->Place((Width() - splash->Width()) / 2, 0, 0);
    const auto add = [this](const Ref<ButtonResource>& picture, const Ref<SpeechResource>& name,
                            const CommandInfo& command, Point place) {
        const Ref<Button> button = Make<Button>(*this, picture);
        button->SetScanSpeakSound(name);
        button->SetCommand(command);
        button->Place(place.X, place.Y, 10);
        Scanning()->Add(button);
    };
    add(Pictures::Quiz(), Names::Quiz(), VlCommand::LoadPage(Page::Quiz), {414, 459});
    add(Pictures::Shop(), Names::Shop(), VlCommand::LoadPage(Page::Shop), {798, 459});
    add(Embedded::ExitButton(), Names::Exit(), Kopari::KopWindow::KopIntroCommand(), {210, 100});
    Make<MenuBar>(*this, Kopari::KopResources::Fonts::Menu(), true, false);
    SetMainFunction([this] { PlayTitle(); });
}

void Intro::PlayTitle() {
    if (std::exchange(_options->PlayedSplashScreen, true))
        return;
    _title = Make<Sound>(this, VlResources::Sounds::Velloro());
    _title->SetAuditoryScanningBehavior(AuditoryScanningBehaviorType::SkipPlayback);
    _title->Play();
}

void Intro::Purge() {
    if (const Ref<Sound> title = std::exchange(_title, nullptr))
        title->Purge();
    View::Purge();
}

}
