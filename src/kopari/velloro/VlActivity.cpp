/*
 * Ties the mall into the suite: it supplies the picture, title, options and pages. InitPreferences
 * has to run first, since the other methods use `_options` unchecked. CreatePage also governs the
 * trip, which the shop and the till share and which ends when the menu is opened.
 */
#include "velloro/VlActivity.h"

#include "controls/TabControl.h"
#include "suite/KopAbout.h"
#include "suite/KopEnglish.h"
#include "suite/KopResources.h"
#include "suite/KopWindow.h"
#include "velloro/English.h"
#include "velloro/Intro.h"
#include "velloro/OptionsTab.h"
#include "velloro/PayScreen.h"
#include "velloro/QuizScreen.h"
#include "velloro/ShopScreen.h"
#include "velloro/Trip.h"
#include "velloro/VlCommand.h"

namespace Velloro {

using namespace Quenlow;
using Kopari::KopEnglish;
using Kopari::KopWindow;

Ref<ButtonResource> VlActivity::Picture() const {
    return Kopari::KopResources::Buttons::Velloro();
}

Ref<SpeechResource> VlActivity::Title() const {
    return Kopari::KopResources::Sounds::Velloro();
}

const CommandInfo& VlActivity::LoadPage() const {
    return VlCommand::LoadPage();
}

void VlActivity::InitPreferences(KopWindow& window) {
    _options = Make<VlPreferences>(*window.Settings());
}

Ref<View> VlActivity::CreatePage(KopWindow& window, const CommandInfo& page) {
    // A command that carries no page opens the menu, and so does the till when there is no trip to
    // pay for.
    const Page* wanted = page.Value<Page>();
    switch (wanted ? *wanted : Page::Intro) {
    case Page::Shop:
        // Coming back from the till finds the same shelves, list and wallet. Changed settings for
        // stores and list size therefore count only from the next trip.
        if (!_trip)
            _trip = Make<Trip>(window.Settings()->CountrySetting(), _options->OpenStores(), _options->ListSize());
        return Make<ShopScreen>(window, *_options, *_trip);
    case Page::Pay:
        if (_trip)
            return Make<PayScreen>(window, *_trip);
        break;
    case Page::Quiz:
        return Make<QuizScreen>(window, *_options);
    case Page::Intro:
        break;
    }
    // Who leaves the mall goes on a new trip next time.
    _trip = nullptr;
    return Make<Intro>(window, *_options);
}

void VlActivity::AddOptions(KopWindow& window, TabControl& tabs) {
    tabs.AddTab(*English::Settings::Tab(), *Make<OptionsTab>(*window.Settings(), *_options, tabs),
                KopEnglish::HelpText::VelloroTab());
}

bool VlActivity::OpenAbout(KopWindow& window) {
    Make<Kopari::KopAbout>(window, English::AboutTitle(), English::AboutCredits());
    return true;
}

}
