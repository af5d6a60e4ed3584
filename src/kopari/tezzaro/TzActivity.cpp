#include "activities/tezzaro/TzActivity.h"

#include "activities/tezzaro/English.h"
#include "activities/tezzaro/Intro.h"
#include "activities/tezzaro/OptionsTab.h"
#include "activities/tezzaro/Quiz.h"
#include "activities/tezzaro/TzCommand.h"
#include "dialogs/TabControl.h"
#include "suite/KopEnglish.h"
#include "suite/KopResources.h"
#include "suite/KopWindow.h"

namespace Tezzaro {

using namespace Quenlow;
using Kopari::KopEnglish;
using Kopari::KopWindow;

Ref<ButtonResource> TzActivity::Picture() const {
    return Kopari::KopResources::Buttons::Tezzaro();
}

Ref<SpeechResource> TzActivity::Title() const {
    return Kopari::KopResources::Sounds::Tezzaro();
}

const CommandInfo& TzActivity::LoadPage() const {
    return TzCommand::LoadPage();
}

void TzActivity::InitPreferences(KopWindow& window) {
    _options = Make<TzPreferences>(*window.Settings());
}

Ref<View> TzActivity::CreatePage(KopWindow& window, const CommandInfo& page) {
    const Page* wanted = page.Value<Page>();
    switch (wanted ? *wanted : Page::Intro) {
    case Page::Change:
        return Make<ChangeView>(window, *_options);
    case Page::Quiz:
        return Make<Quiz>(window, *_options);
    case Page::Intro:
        break;
    }
    return Make<Intro>(window, *_options);
}

void TzActivity::AddOptions(KopWindow& window, TabControl& tabs) {
    tabs.AddTab(*English::Settings::Tab(), *Make<OptionsTab>(*window.Settings(), *_options, tabs),
                KopEnglish::HelpText::TezzaroTab());
}

}
