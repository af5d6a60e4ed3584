/*
 * Builds a row of icon buttons with a user label and lays them out again when the label's text
 * changes. Init makes the buttons through AddButton, then the label, registers the bar for changes
 * of user and ends with OnLayoutButtons, which gives everything its place. The log-out button
 * stands to the right of the name, so a new text in the label needs a new layout. Purge ends the
 * registration for users.
 */
#include "controls/MenuBar.h"

#include "controls/Button.h"
#include "framework/LookAndFeel.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "geometry/RectUtils.h"
#include "host/EventManager.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "resources/Embedded.h"
#include "resources/SystemLanguage.h"
#include "users/SystemPreferences.h"
#include "users/UserIcon.h"

namespace Quenlow {

namespace {

constexpr int LabelSize = 22;

/// The only button of the bar that a student needs. Where a teacher's password must be typed, a switch can't use it.
class LogoutButton : public Button {
public:
    // Asks the preference on each call instead of keeping it from creation. Without a window the
    // answer is no.
    bool WantsToScan() const override {
        const Ref<Quenlow::Window> window = Window();
        return window && !window->SystemPreferences()->SecureLogoutRequired() && Button::WantsToScan();
    }
};

}

// Defaulted here, where Button is a complete type; the header only forward-declares it.
MenuBar::~MenuBar() = default;

void MenuBar::Init(View& view, FontDef*, bool about, bool askToLogout) {
    NativeSprite::Init(view, Quenlow::Size(view.VisibleBounds().Width, 1));
    SetBackColor(Colors::Transparent());
    SetZ(Sprite::TopMost);
    const Ref<Quenlow::Window> window = Window();

    _settings = AddButton<Button>("ipadSettings.png", Window::Command::UserManagement());
    if (window->UsersGuide())
        _help = AddButton<Button>("ipadHelp.png", Window::Command::UsersGuide());
    if (about)
        _about = AddButton<Button>("ipadAbout.png", Window::Command::About());
    _logout = AddButton<LogoutButton>("ipadLogout.png", Window::Command::LogoutRequest().SubCommand(askToLogout));
    _logout->SetScanSpeakSound(Embedded::LogOut());
    _logout->SetHighlightInfo(Embedded::HighlightCircle64());
    view.Scanning()->Add(_logout);

    const Ref<FontDef> font = Make<FontDef>(*FontResource::LucidaSans(), LabelSize, FontDefStyles::Regular, true);
    _user = Make<Text>(view, UserLabel(window->User()), font, LookAndFeel::Colors::IosMenuColor());
    // From here on the label's position counts from the log-out button, which must therefore exist
    // first.
    _user->MoveWith(_logout, 0, 0, 1);
    window->AddUserListener(this);
    window->EventManager()->AddLink(this);
    OnLayoutButtons();
}

template <class Kind>
Ref<Button> MenuBar::AddButton(const QString& picture, const CommandInfo& command) {
    // Kind decides the class that is made, while the bar holds it as a plain Button. The button
    // has no place of its own until OnLayoutButtons runs.
    const Ref<Button> button = Make<Kind>(*Owner(), Embedded::GetEmbeddedButton(picture));
    button->SetBackColor(LookAndFeel::Colors::IosMenuColor());
    button->SetCommand(command);
    button->MoveWith(this, 0, 0, 1);
    return button;
}

// A class of one counts as a single user, and so does a missing window.
bool MenuBar::IsUsingClasses() const {
    const Ref<Quenlow::Window> window = Window();
    return window && window->GetClass().size() > 1;
}

// A group comes before any name. The guest's name stands in when there is no user or the user's
// name is empty.
Ref<TextResource> MenuBar::UserLabel(UserIcon* user) const {
    Ref<TextResource> name = SystemLanguage::User::Guest();
    if (IsUsingClasses())
        name = SystemLanguage::Teacher::Group();
    else if (user && !user->Name()->Text().isEmpty())
        name = user->Name();
    return Make<TextResource>(SystemLanguage::User::UserText()->Text() + ": " + name->Text());
}

// The label of a group doesn't depend on the user, so it stays as it is.
void MenuBar::UserChanging(UserIcon* user) {
    if (!_user || IsUsingClasses())
        return;
    _user->SetValue(UserLabel(user));
    OnLayoutButtons();
}

void MenuBar::OnFrame() {
    NativeSprite::OnFrame();
    // Where names are typed, nobody reads behind the log-in who was here.
    if (const Ref<Quenlow::Window> window = Window())
        _user->SetVisible(Owner()->IsActive() || !window->SystemPreferences()->MustTypeUsername());
}

void MenuBar::OnLayoutButtons() {
    const Ref<View> view = Owner();
    if (!view || !_user)
        return;
    const Rect visible = view->VisibleBounds();
    SetLocation(visible.Location());
    SetWidth(visible.Width);

    const double width = _settings ? _settings->Width() : 0, height = _settings ? _settings->Height() : 0;
    // All distances follow the size of the settings icon. With an icon 60 wide in a visible width
    // of 1000, the margin is 45 and the gap 12, so icons of that width stand at 895, 823 and 751.
    const double margin = 0.75 * width, gap = 0.2 * width, top = 0.08 * height;
    double right = visible.Width - width - margin;
    for (const Ref<Button>& button : {_settings, _help, _about}) {
        // An icon that wasn't made leaves no hole; the next one moves up to its place.
        if (!button)
            continue;
        button->Place(right, top);
        right -= gap + button->Width();
    }
    // The frame of switch scanning stands between them.
    constexpr double NameGap = 12;
    // The negative x puts the name to the left of the log-out button. With a margin of 45 and a
    // name 100 wide, the button goes to 157 and the name to 157 - 112 = 45, just at the margin.
    _user->Place(-_user->Width() - NameGap, RectUtils::Centered(_user->Height(), _logout->Height()));
    _logout->Place(margin + _user->Width() + NameGap, top);
}

void MenuBar::DisableSettings() {
    // The member is emptied before the purge, so a later layout skips the icon and a second call
    // does nothing.
    if (const Ref<Button> button = std::exchange(_settings, nullptr))
        button->Purge();
}

void MenuBar::DisableUserGuide() {
    if (const Ref<Button> button = std::exchange(_help, nullptr))
        button->Purge();
}

void MenuBar::Purge() {
    if (const Ref<Quenlow::Window> window = Window())
        window->RemoveUserListener(this);
    NativeSprite::Purge();
}

}
