/*
 * Shows the settings of the current student or the guest as tabs, with a button to leave the hub
 * where the device is set up for a single hub user. `Init` makes the buttons first, since the tabs
 * fill the space above them. OK lets the tabs write into the program's preferences and saves these
 * only if all is accepted. Logging out takes a detour through a message box, whose answer comes
 * back to `HandleCommand`.
 */
#include "users/UserSettings.h"

#include "controls/GelButton.h"
#include "controls/MessageBox.h"
#include "controls/TabControl.h"
#include "framework/LookAndFeel.h"
#include "geometry/RectUtils.h"
#include "host/Window.h"
#include "resources/Embedded.h"
#include "resources/SpeechResource.h"
#include "resources/SystemLanguage.h"
#include "users/Preferences.h"
#include "users/SystemOptionsTab.h"
#include "users/SystemPreferences.h"
#include "users/UserIcon.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr Size DialogSize(1024, 768);
constexpr double Margin = 22, Spacing = 18;
constexpr double TabsTop = 15;
constexpr int ButtonZ = 500;

// Without a user the title is put together from the words for guest and settings, with a blank
// between them.
Ref<TextResource> TitleFor(const UserIcon* user) {
    if (user)
        return Texts::UsersSettings()->ReplaceText("[user]", user->ToString());
    return Make<TextResource>(LanguageId::SystemLanguage, Texts::Guest()->Text() + ' ' + Texts::Settings()->Text());
}

}

void UserSettings::Init(Quenlow::Window& window) {
    ModalDialog::Init(window, TitleFor(window.User()), DialogSize.Width, DialogSize.Height);
    SetCloseButton(true);
    _ok = CreateAnswerButton(Answer::Ok);
    _cancel = CreateAnswerButton(Answer::Cancel);
    if (window.UsesHub() && window.SystemPreferences()->Hub_SingleUser) {
        _logout = Make<GelButton>(*this, GelColor::Blue, ButtonStyle::Pill, Texts::LogOut());
        _logout->SetScanSpeakSound(Embedded::LogOut());
    }
    PlaceButtons(ClientBounds());
    AddTabs();
}

// Works from the right edge. If that is at 900 and the buttons are 100 wide, OK stands at 778 and
// Cancel at 660. `OnLayoutView` calls this again with the part of the dialog that can be seen.
void UserSettings::PlaceButtons(const Rect& bounds) {
    _ok->Place(bounds.Right() - Margin - _ok->Width(), bounds.Bottom() - Spacing - _ok->Height(), ButtonZ);
    _cancel->Place(_ok->X() - Spacing - _cancel->Width(), _ok->Y(), ButtonZ);
    if (_logout)
        _logout->Place(bounds.Left() + Margin, _ok->Y(), ButtonZ);
}

void UserSettings::AddTabs() {
    const Rect client = ClientBounds();
    const double width = std::min(client.Width, Window::SafeBounds().Width) - 2 * Margin;
    const double top = client.Top() + TabsTop;
    // The height reaches from `top` to just above the buttons: with OK at 700 and `top` at 55 it
    // is 627. So the buttons must have been placed before.
    _tabs = Make<TabControl>(*this, LookAndFeel::Fonts::DialogText(), width, _ok->Y() - Spacing - top);
    _tabs->Place(RectUtils::Centered(width, client.X, client.Width), top);
    // The window gets the control first, so tabs that it adds here stand before the system tab.
    Window()->OnLoadOptions(*_tabs);
    _tabs->AddTab(*Texts::System(), *Make<SystemOptionsTab>(*_tabs), Texts::HelpText::SystemOptions());
}

void UserSettings::OnLayoutView(const Rect& visibleBounds) {
    Rect seen = ClientBounds();
    // On a screen that cuts off the dialog's edges, the buttons move inwards so that they can
    // still be reached.
    seen.Intersect(visibleBounds);
    PlaceButtons(seen);
    ModalDialog::OnLayoutView(visibleBounds);
}

void UserSettings::Save() {
    const Ref<Quenlow::Window> window = Window();
    const Ref<Preferences> settings = window->ProgramPreferences();
    // Taken before `OnOk`, during which tabs may already have changed the settings. If it returns
    // false, the backup undoes that and the dialog stays open.
    const BasePreferences::Backup before = settings->MakeBackup();
    if (_tabs->OnOk()) {
        window->SavePreferences();
        return Close();
    }
    settings->Restore(before);
}

// Neither `OnOk` nor `SavePreferences` is called on this way out, so what was changed in the tabs
// isn't saved by it.
void UserSettings::LeaveHub() {
    const Ref<Quenlow::Window> window = Window();
    window->SystemPreferences()->LeaveHub();
    window->QueueCommand(Window::Command::Login());
    Close();
}

bool UserSettings::HandleCommand(const CommandInfo& info) {
    // The message box gets `_logoutConfirmed` for Yes and a fresh command for No. The fresh one
    // matches no branch here, so it ends up with the base class and the dialog stays as it is.
    if (info == _ok->Command())
        Save();
    else if (info == _cancel->Command())
        Close();
    else if (_logout && info == _logout->Command())
        Make<MessageBox>(*Window(), Texts::QuenlowHub(), Texts::AreYouSureYouWantToLogout(), _logoutConfirmed,
                         CommandInfo::Create(), MessageBox::Wording::YesNo, -20);
    else if (info == _logoutConfirmed)
        LeaveHub();
    else
        return ModalDialog::HandleCommand(info);
    return true;
}

}
