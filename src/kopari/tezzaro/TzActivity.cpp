/*
 * Connects the activity to the suite's window: its picture and title, its pages, its tab in the
 * options and its about box. InitPreferences has to come first, because the pages, the tab and
 * ForgetSplash all use the _options that it makes.
 */
#include "tezzaro/TzActivity.h"

#include "controls/TabControl.h"
#include "suite/KopAbout.h"
#include "suite/KopEnglish.h"
#include "suite/KopResources.h"
#include "suite/KopWindow.h"
#include "tezzaro/English.h"
#include "tezzaro/Intro.h"
#include "tezzaro/OptionsTab.h"
#include "tezzaro/Quiz.h"
#include "tezzaro/TzCommand.h"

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
    // One object is shared by the pages and the options tab, so a page sees what the tab changes,
    // and PlayedSplashScreen outlives a single menu page.
    _options = Make<TzPreferences>(*window.Settings());
}

Ref<View> TzActivity::CreatePage(KopWindow& window, const CommandInfo& page) {
    const Page* wanted = page.Value<Page>();
    // A command without a Page gives a null pointer here and leads to the menu, as plain
    // LoadPage() does.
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

bool TzActivity::OpenAbout(KopWindow& window) {
    Make<Kopari::KopAbout>(window, English::AboutTitle(), English::AboutCredits());
    return true;
}

}
