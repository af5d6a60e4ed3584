/*
 * Runs the suite in one window with a single current page in _view. Startup shows the title page;
 * after that a login, KopIntroCommand or an activity's load command leads to EnterPage, which
 * swaps the pages. InitPreferences creates the settings, RepairSettings makes them usable at each
 * swap, and IsOffered decides between the activity and the front page. Keys go to the current page
 * first, then to its buttons.
 */
#include "suite/KopWindow.h"

#include "controls/TabControl.h"
#include "files/Error.h"
#include "framework/LookAndFeel.h"
#include "host/EventManager.h"
#include "host/KeyEvent.h"
#include "host/ScanGroup.h"
#include "hub/Hub.h"
#include "motion/TransitionType.h"
#include "resources/SystemLanguage.h"
#include "results/ResultDialogs.h"
#include "suite/KopAbout.h"
#include "suite/KopIntro.h"
#include "suite/KopOptions.h"
#include "suite/KopResources.h"
#include "suite/KopView.h"
#include "users/Deployment.h"
#include "users/UserDialogs.h"

#include <algorithm>
#include <cstdio>

namespace Kopari {

using namespace Quenlow;

void KopWindow::Init(const Activities& activities) {
    // Stored before the base class starts, as InitPreferences loops over this list and would
    // register no activities if it were still empty.
    _activities = activities;
    Window::Init();
}

const CommandInfo& KopWindow::KopIntroCommand() {
    static const CommandInfo command = CommandInfo::Create();
    return command;
}

Ref<TextResource> KopWindow::ProgramTitle() const {
    return KopEnglish::Kopari();
}

Ref<PdfResource> KopWindow::UsersGuide() const {
    return KopResources::Help::UsersGuide();
}

QString KopWindow::ErrorLogAddress() const {
    return KOPARI_ERROR_LOG_ADDRESS;
}

bool KopWindow::IsOffered(const Activity& activity) const {
    return _settings->Enabled(activity.Id())->Value() && activity.IsPossibleWith(_settings->Currency());
}

Ref<Preferences> KopWindow::InitPreferences() {
    // The activities are handed the window in the loop and may ask it for Settings(), so the
    // settings have to exist by then.
    _settings = Make<KopPreferences>(*this);
    for (const Ref<Activity>& activity : _activities) {
        // What the hub tells before anybody asks would be lost otherwise.
        _settings->Enabled(activity->Id());
        activity->InitPreferences(*this);
    }
    return _settings;
}

void KopWindow::OnStartup() {
    AddUserDialogs(Dialogs());
    AddResultDialogs(Dialogs());
    Hub::AddTo(Dialogs());
    LookAndFeel::Colors::Window() = Color(6, 73, 59);
    LookAndFeel::Colors::SpriteShadow() = Color(100, 0, 0, 0);
    LookAndFeel::Colors::WindowBorder() = Color(27, 65, 74);
    LookAndFeel::Colors::MenuBackground() = Color(27, 65, 74);
    LookAndFeel::Colors::WindowClient() = Color(76, 139, 107);
    LookAndFeel::Colors::TabBehind() = Color(57, 121, 94);
    LookAndFeel::ScanSpeakSounds::Exit() = KopResources::Sounds::Buttons::Exit();
    LookAndFeel::ScanSpeakSounds::Ok() = KopResources::Sounds::Buttons::Ok();
    LookAndFeel::ScanSpeakSounds::Cancel() = KopResources::Sounds::Buttons::Cancel();
    LookAndFeel::ScanSpeakSounds::Yes() = KopResources::Sounds::Buttons::Yes();
    LookAndFeel::ScanSpeakSounds::No() = KopResources::Sounds::Buttons::No();
    // Colours and button sounds are set by now, so the title page is built with them. A page that
    // is already there is kept.
    if (!_view)
        _view = CreateTitlePage();
}

Ref<View> KopWindow::CreateTitlePage() {
    return Make<KopIntro>(*this, true);
}

void KopWindow::OnAbout() {
    Make<KopAbout>(*this, KopEnglish::AboutTitle(), KopEnglish::AboutCredits(), KopAbout::Kind::Suite);
}

// The order of these calls is the order in which tabs are added: the suite's own, those of the
// activities as listed, then the base class's.
void KopWindow::OnLoadOptions(TabControl& tabs) {
    tabs.AddTab(*SystemLanguage::Teacher::ProgramSettings(), *Make<KopOptions>(*this, tabs, _activities),
                SystemLanguage::Teacher::HelpText::ProgramOptions());
    for (const Ref<Activity>& activity : _activities)
        activity->AddOptions(*this, tabs);
    Window::OnLoadOptions(tabs);
}

void KopWindow::OnLogin(UserIcon* user) {
    Window::OnLogin(user);
    EnterPage();
}

bool KopWindow::HandleCommand(const CommandInfo& command) {
    if (command == KopIntroCommand()) {
        EnterPage();
        return true;
    }
    for (const Ref<Activity>& activity : _activities)
        if (command == activity->LoadPage()) {
            // The received command is passed on rather than LoadPage(), because it carries which
            // page of the activity is wanted.
            EnterPage(activity, command);
            return true;
        }
    return Window::HandleCommand(command);
}

bool KopWindow::HandleKeyDown(KeyDownEvent& key) {
    const KeyInfo pressed = key.KeyInfo();
    const bool isSwitch = EventManager()->IsScanNextKey(pressed) || EventManager()->IsScanSelectKey(pressed);
    // Switch keys are left to the scanning, and repeats are refused so that a held key doesn't
    // press a button again and again. An empty key could match a button that has no key.
    if (!_view || pressed == KeyInfo::Empty() || key.IsRepeat() || isSwitch || !CanViewAcceptKeydown(*_view))
        return false;
    if (const Ref<KopView> page = _view.As<KopView>(); page && page->OnKey(pressed))
        return true;
    // The first button in scanning order that has this key and takes clicks wins. One that takes
    // none is passed over, so another with the same key can still answer.
    for (const Ref<IScannable>& item : _view->Scanning()->List())
        if (const Ref<Button> button = item.As<Button>();
            button && button->KeyCommand() == pressed && button->WantsClicks()) {
            button->Click(false);
            return true;
        }
    return false;
}

void KopWindow::RepairSettings() {
    using enum CurrencyType;
    // Money comes first, since IsOffered judges the activities below by the currency.
    if (_settings->Currency().Coins() + _settings->Currency().Bills() < KopPreferences::FewestPieces) {
        for (const CurrencyType piece : {Penny, Nickel, Dime, Quarter, LoBill, Five, Ten, Twenty})
            _settings->Money(piece)->SetValue(true);
        Error::WriteLine("Currency < 3, resetting to all!");
    }
    const auto isOffered = [this](const Ref<Activity>& each) { return IsOffered(*each); };
    // An empty list has to return here: any_of gives false for it, and the message would be logged
    // at each page change.
    if (_activities.empty() || std::ranges::any_of(_activities, isOffered))
        return;
    for (const Ref<Activity>& each : _activities)
        _settings->Enabled(each->Id())->SetValue(true);
    Error::WriteLine("No activity was enabled, enabling all!");
}

void KopWindow::EnterPage(Activity* activity, const CommandInfo& page) {
    // Until the new page is made, Page() is null and HandleKeyDown ignores keys. Without a fade
    // the old page is purged before the new one is built; with one it is kept for Transition.
    const Ref<View> before = std::exchange(_view, nullptr);
    const bool fades = before && FadeTime() > TimeSpan::zero();
    if (before && !fades)
        before->Purge();
    RepairSettings();
    // A teacher may have changed the settings from another device since the student saw the front page.
    if (activity && IsOffered(*activity))
        _view = activity->CreatePage(*this, page);
    // Also catches a CreatePage that returns nothing, so the window isn't left without a page.
    if (!_view)
        _view = Make<KopIntro>(*this, false);
    // This purges the old page, too.
    if (fades)
        _view->Transition(TransitionType::Fade, before, FadeTime());
    // Tells whoever drives the program from outside where it has arrived.
    if (qEnvironmentVariableIsSet("KOPARI_SHOW_PAGES"))
        std::fprintf(stderr, "Page %s %s\n", qPrintable(activity ? activity->Id() : "Kopari"),
                     qPrintable(ClassName(*_view)));
}

void KopWindow::OnDestroyed() {
    _view = nullptr;
    Window::OnDestroyed();
}

}
