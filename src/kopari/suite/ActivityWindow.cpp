/*
 * Narrows the suite's window to the one activity in _shown: whatever page is asked for, EnterPage
 * opens it there. Title, login delay, About box and blank page come from the activity where it has
 * them, and otherwise from KopWindow.
 */
#include "suite/ActivityWindow.h"

#include "controls/TabControl.h"
#include "framework/LookAndFeel.h"
#include "framework/View.h"
#include "resources/SpeechResource.h"
#include "resources/SystemLanguage.h"
#include "suite/KopOptions.h"

namespace Kopari {

using namespace Quenlow;

void ActivityWindow::Init(const Activities& all, Activity& shown) {
    // Set before the base starts up, so that overrides called from there can use it.
    _shown = &shown;
    KopWindow::Init(all);
}

void ActivityWindow::EnterPage(Activity*, const CommandInfo& page) {
    AddMissingMoney();
    KopWindow::EnterPage(_shown, page);
}

// Asks again before each piece, so switching on stops as soon as the activity is possible. If it
// never is, all pieces end up switched on.
void ActivityWindow::AddMissingMoney() {
    for (const CurrencyType piece : AllCurrency)
        if (!_shown->IsPossibleWith(Settings()->Currency()))
            Settings()->Money(piece)->SetValue(true);
}

Ref<TextResource> ActivityWindow::ProgramTitle() const {
    return _shown->Title()->Text();
}

Ref<Preferences> ActivityWindow::InitPreferences() {
    const Ref<Preferences> settings = KopWindow::InitPreferences();
    Settings()->HasOneActivity = true;
    return settings;
}

void ActivityWindow::OnStartup() {
    KopWindow::OnStartup();
    LookAndFeel::Colors::Window() = Color(1, 63, 63);
    // The page is there already and needs the new colour set directly.
    Page()->SetBackColor(LookAndFeel::Colors::Window());
}

Ref<View> ActivityWindow::CreateTitlePage() {
    const CommandInfo title = _shown->TitlePage();
    return title ? _shown->CreatePage(*this, title) : KopWindow::CreateTitlePage();
}

TimeSpan ActivityWindow::LoginDelay() const {
    return _shown->TitlePage() ? std::chrono::seconds(4) : KopWindow::LoginDelay();
}

void ActivityWindow::OnAbout() {
    if (!_shown->OpenAbout(*this))
        KopWindow::OnAbout();
}

void ActivityWindow::OnLoadOptions(TabControl& tabs) {
    tabs.AddTab(*SystemLanguage::Teacher::ProgramSettings(), *Make<KopOptions>(*this, tabs, Activities{_shown}),
                SystemLanguage::Teacher::HelpText::ProgramOptions());
    _shown->AddOptions(*this, tabs);
    // Goes straight to Window, so nothing from KopWindow's own version happens here.
    Window::OnLoadOptions(tabs);
}

void ActivityWindow::OnLogin(UserIcon* user) {
    _shown->ForgetSplash();
    KopWindow::OnLogin(user);
}

void ActivityWindow::LogOff() {
    // Going through EnterPage means that missing money is added here too, before the base logs
    // off.
    if (const CommandInfo blank = _shown->BlankPage())
        EnterPage(_shown, blank);
    KopWindow::LogOff();
}

}
