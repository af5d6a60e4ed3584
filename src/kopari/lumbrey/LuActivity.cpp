/*
 * Connects the coin activity to the suite: its picture and title, its settings, its page of the
 * options and its pages. The suite hands over a command, and CreatePage turns the PageId inside it
 * into a view. InitPreferences has to run before the settings are used, because it makes the
 * object that Preferences hands out and that ForgetSplash writes to.
 */
#include "lumbrey/LuActivity.h"

#include "controls/TabControl.h"
#include "files/Error.h"
#include "lumbrey/AboutDialog.h"
#include "lumbrey/Blank.h"
#include "lumbrey/Intro.h"
#include "lumbrey/Match.h"
#include "lumbrey/Name.h"
#include "lumbrey/OptionsTab.h"
#include "lumbrey/Reward.h"
#include "lumbrey/Sort.h"
#include "lumbrey/SplashScreen.h"
#include "lumbrey/StaticSound.h"
#include "lumbrey/VendingView.h"
#include "suite/KopEnglish.h"
#include "suite/KopResources.h"

namespace Lumbrey {

using namespace Quenlow;
using Kopari::KopEnglish;
using Kopari::KopWindow;

// Searches the window's activities and takes the first that is a LuActivity. The result is null
// when the window has none, and also before InitPreferences has run, so callers have to be ready
// for that.
Ref<LuPreferences> LuActivity::Preferences(const KopWindow& window) {
    for (const Ref<Kopari::Activity>& activity : window.AllActivities())
        if (const Ref<LuActivity> lumbrey = activity.As<LuActivity>())
            return lumbrey->_preferences;
    return nullptr;
}

Ref<ButtonResource> LuActivity::Picture() const {
    return Kopari::KopResources::Buttons::Lumbrey();
}

Ref<SpeechResource> LuActivity::Title() const {
    return Kopari::KopResources::Sounds::Lumbrey();
}

const CommandInfo& LuActivity::LoadPage() const {
    return Commands::Load();
}

void LuActivity::InitPreferences(KopWindow& window) {
    _preferences = Make<LuPreferences>(*window.Settings());
}

// Sound is stopped before the new page exists, so that nothing from the old page runs on into it.
// A command without a PageId leads to Intro.
Ref<View> LuActivity::CreatePage(KopWindow& window, const CommandInfo& page) {
    StaticSound::KillSound();
    const PageId* id = page.Value<PageId>();
    switch (id ? *id : PageId::Intro) {
    case PageId::Blank:
        return Make<Blank>(window);
    case PageId::TitlePage:
        return Make<SplashScreen>(window);
    // Splash has no view: the request is written to the error log and the caller gets null. The id
    // can be read here because a missing one has already counted as Intro.
    case PageId::Splash:
        Error::WriteLine(QString(Lumbrey::Title(*id)) + " not defined.");
        return nullptr;
    case PageId::Name:
        return Make<Name>(window);
    case PageId::Sort:
        return Make<Sort>(window);
    case PageId::Match:
        return Make<Match>(window);
    case PageId::Vending:
        return Make<VendingView>(window);
    case PageId::Reward:
        return Make<Reward>(window);
    case PageId::Intro:
        break;
    }
    return Make<Intro>(window);
}

void LuActivity::AddOptions(KopWindow& window, TabControl& tabs) {
    tabs.AddTab(*Make<TextResource>("LU"), *Make<OptionsTab>(window, tabs), KopEnglish::HelpText::LumbreyTab());
}

bool LuActivity::OpenAbout(KopWindow& window) {
    Make<AboutDialog>(window);
    return true;
}

// Needs the object from InitPreferences; there is no check for null.
void LuActivity::ForgetSplash() {
    _preferences->PlayedSplashScreen = false;
}

CommandInfo LuActivity::TitlePage() const {
    return Commands::Load(PageId::TitlePage);
}

CommandInfo LuActivity::BlankPage() const {
    return Commands::Load(PageId::Blank);
}

}
