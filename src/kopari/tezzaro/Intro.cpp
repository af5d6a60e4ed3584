#include "tezzaro/Intro.h"

#include "controls/Button.h"
#include "controls/MenuBar.h"
#include "host/ScanGroup.h"
#include "resources/Embedded.h"
#include "resources/Sound.h"
#include "suite/KopResources.h"
#include "suite/KopWindow.h"
#include "tezzaro/TzCommand.h"
#include "tezzaro/TzResources.h"

namespace Tezzaro {

using namespace Quenlow;

void Intro::Init(Quenlow::Window& owner, TzPreferences& options) {
    constexpr double StartY = 410;
    constexpr int ButtonZ = 100;
    using Pictures = TzResources::Buttons;
    using Names = TzResources::Sounds::Buttons;
    View::Init(owner, *TzResources::Graphics::Title());
    _options = &options;
    const Ref<Button> quiz = AddButton(Pictures::Quiz(), Names::Quiz(), TzCommand::LoadPage(Page::Quiz));
    const Ref<Button> start = AddButton(Pictures::Start(), Names::Start(), TzCommand::LoadPage(Page::Change));
    start->Place(880, StartY, ButtonZ);
    quiz->Place(600, StartY + (start->Height() - quiz->Height()) / 2, ButtonZ);
    AddButton(Embedded::ExitButton(), Names::Exit(), Kopari::KopWindow::KopIntroCommand())->Place(210, 100, 5);
    Make<MenuBar>(*this, Kopari::KopResources::Fonts::Menu(), true, false);
    SetMainFunction([this] { PlayTitle(); });
}

Ref<Button> Intro::AddButton(const Ref<SpriteResource>& picture, const Ref<SpeechResource>& name,
                             const CommandInfo& command) {
    const Ref<Button> button = Make<Button>(*this, picture);
    button->SetCommand(command);
    button->SetScanSpeakSound(name);
    Scanning()->Add(button);
    return button;
}

void Intro::PlayTitle() {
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
    if (const Ref<Sound> music = std::exchange(_music, nullptr)) {
        music->Next()->Purge();
        music->Purge();
    }
    View::Purge();
}

}
