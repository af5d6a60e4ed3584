/*
 * Builds the login dialog and takes one student or a guest from choosing a name to being logged
 * in. Controls report through HandleCommand, which treats the list of names alike in both modes
 * and passes the rest to the handler of the current mode. A chosen name goes through OnUserSelect,
 * which sets the window's user, the picture, the password field and the news to follow. OK then
 * leads to OnOk, which may wait for news, and on to LogInUser. The parts of a mode live in _parts
 * and are replaced together by SetMode.
 */
#include "users/Login.h"

#include "avatars/Avatar.h"
#include "avatars/GuestAvatar.h"
#include "controls/GelButton.h"
#include "controls/MessageBox.h"
#include "controls/TextBox.h"
#include "files/Error.h"
#include "framework/LookAndFeel.h"
#include "framework/PlacementUtils.h"
#include "framework/Text.h"
#include "host/KeyEvent.h"
#include "host/ScanGroup.h"
#include "host/ScanManager.h"
#include "host/Window.h"
#include "resources/Embedded.h"
#include "resources/Sound.h"
#include "resources/SpeechResource.h"
#include "resources/SystemLanguage.h"
#include "users/HubSync.h"
#include "users/LoginNews.h"
#include "users/LoginSwitches.h"
#include "users/NameList.h"
#include "users/SystemPreferences.h"
#include "users/TeacherPasswordBox.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr Size LoginSize(900, 500);
/// Above the on-screen keyboard.
constexpr double NameY = 50, PasswordY = 110, WarningY = 154;
// The middle of the picture: one that fills the full 172 reaches from x = 554 to 726 and from y =
// 80 to 252.
constexpr Point PictureCenter(640, 166);
constexpr double PictureSize = 172;
/// There is room for a hat above it.
constexpr Point AvatarPlace(512, 102);
constexpr double AvatarScale = 0.75;
/// Left of a wheelchair.
constexpr double VersionRight = 484;
/// Only the hub has longer ones.
constexpr qsizetype LongestName = 25;

}

// SetupLoginMode comes last because it already uses the switches, the news and the OK button.
// These three are made once and outlive a change of mode.
void Login::Init(Quenlow::Window& window) {
    ModalDialog::Init(window, Texts::LogIn(), LoginSize.Width, LoginSize.Height);
    _switches = Make<LoginSwitches>(*this);
    _switches->Started.Add(this, [this](const QString& user) { OnSwitchStarted(user); });
    _news = Make<LoginNews>(*this);
    _news->Arrived.Add(this, [this] { OnNews(); });
    const Rect client = ClientBounds();
    _ok = Make<GelButton>(*this, GelColor::Green, ButtonStyle::Jellybean, Texts::Ok());
    _ok->Place(client.Right() - 42 - _ok->Width(), client.Bottom() - 25 - _ok->Height(), PartZ);
    _ok->SetScanSpeakSound(LookAndFeel::ScanSpeakSounds::Ok());
    // The look may ask for another height on the screen. It is followed only if it is positive and
    // the whole dialog still fits into the window there.
    if (const double y = LookAndFeel::Dialogs::LoginY(); y > 0 && y + Height() < window.Height())
        Place(X(), y);
    SetupLoginMode();
}

// The choice is forgotten first, while _mode and _parts still describe the old mode. _parts is
// emptied before the new mode is set up, so a part that the new mode doesn't make is null, and the
// code tests for that.
void Login::SetMode(LoginMode mode) {
    ForgetChoice();
    for (const Ref<NativeSprite>& part : std::exchange(_parts, {}).all)
        part->Purge();
    _mode = mode;
    if (mode == LoginMode::Login)
        SetupLoginMode();
    else
        SetupGroupMode();
}

// What there is to see

void Login::SetupLoginMode() {
    const Ref<Quenlow::Window> window = Window();
    window->SystemPreferences()->Retry();
    // Read before it is reset: it holds for one login only. After a logout the guest isn't logged
    // in automatically, or a device without users would go straight back in and nobody would get
    // to see this dialog.
    const bool loggedOut = window->ForceNextLogin();
    window->SetForceNextLogin(false);
    if (!loggedOut && !window->UserManager()->HasUsers() && window->AutoLoginAsGuestIfNoUsers())
        return LogInGuest();
    SetTitle(Texts::LogIn());
    AddTitleButtons();
    AddNameField();
    AddBottomLine();
    if (_parts.users->Count() == 0)
        TellToAddUsers();
    // Called by hand, because UpdateUserList fills the list and restores its selection without
    // reporting it.
    OnUserSelect();
    _switches->AwaitAnybody();
    if (loggedOut)
        _switches->IgnoreHeldKey();
}

// The settings button belongs to the mode and is purged with it. Help and info aren't put into
// _parts, so they stay when the mode changes, and the tests for null keep them from being made
// twice.
void Login::AddTitleButtons() {
    using Colors = LookAndFeel::Colors;
    _parts.settings = CreateSystemButton(Embedded::IconSettings(), Colors::ThemeBlue(), 1);
    _parts.all.push_back(_parts.settings);
    if (!_help && Window()->UsersGuide()) {
        _help = CreateSystemButton(Embedded::IconHelp(), Colors::ThemeYellow(), 2);
        _help->SetCommand(Window::Command::UsersGuide());
    }
    if (!_info) {
        _info = CreateSystemButton(Embedded::IconInfo(), Colors::ThemeGreen(), 3);
        _info->SetCommand(Window::Command::About());
    }
}

// Captions are aligned at their right ends: one that is 100 wide starts 54 from the left edge of
// the client area. The height counts from the top of the client area.
Ref<Text> Login::AddPrompt(TextResource* text, double y) {
    const Ref<Text> prompt = Make<Text>(*this, text, LookAndFeel::Fonts::DialogText(), Colors::White());
    prompt->Place(ClientBounds().Left() + PromptRight - prompt->Width(), ClientBounds().Top() + y, PartZ);
    return prompt;
}

void Login::AddNameField() {
    const Ref<Text> prompt = AddPrompt(Texts::NamePrompt(), NameY);
    _parts.users = AddPart(Make<NameList>(*this, FieldWidth, ListHeight));
    _parts.users->SetScanSpeakSounds({Embedded::GetEmbeddedSpeech("name")});
    UpdateUserList();
    // Typing needs names to compare with, so an empty list stays visible even where the rules ask
    // for typing. There it can show the note that no users exist.
    if (!Window()->SystemPreferences()->MustTypeUsername() || _parts.users->Count() == 0)
        return _parts.users->PlaceWithCaption(prompt);

    // The list stays as that of the names to match.
    _parts.users->SetVisible(false);
    // Without a command the hidden list reports nothing, so OnUsernameTyped calls OnUserSelect
    // itself. Dropping the selection keeps the last user's name from being chosen before anything
    // is typed.
    _parts.users->SetSelectionCommand({});
    _parts.users->SetSelection(-1);
    _parts.username = AddPart(Make<TextBox>(*this, LookAndFeel::Fonts::DialogText(), FieldWidth, TextBoxType::Full));
    _parts.username->PlaceWithCaption(prompt);
    // Raised to the longest name in the list, so that every name can be typed in full: with one of
    // 31 letters the limit is 31, otherwise it stays at 25.
    qsizetype longest = LongestName;
    for (const DropListItem& item : _parts.users->Items())
        longest = std::max(longest, item.Text.size());
    _parts.username->SetMaxLength(int(longest));
    _parts.username->SetScanSpeakSounds({Embedded::GetEmbeddedSpeech("name")});
    _parts.username->SetKeyboardAcceptWord(Texts::Ok());
    _parts.username->KeyboardInputValidHandler.Add(
        this, [this](TextBox&, const QString& input, bool& valid) { valid = _parts.users->FindName(input) >= 0; });
    _parts.username->KeyboardAcceptHandler.Add(this, [this](TextBox&) { GoOn(); });
}

void Login::AddBottomLine() {
    const Ref<Quenlow::Window> window = Window();
    const Rect client = ClientBounds();
    // Moves right with each button that is really added, so the group button takes the first place
    // when guests aren't allowed.
    double x = client.Left() + ButtonMargin.X;
    const auto addButton = [&](GelColor color, const Ref<TextResource>& caption) {
        const Ref<Button> button = Make<GelButton>(*this, color, ButtonStyle::Pill, caption);
        AddPart(button)->Place(x, client.Bottom() - ButtonMargin.Y - button->Height(), PartZ);
        x += button->Width() + ButtonSpacing;
        return button;
    };
    if (window->SystemPreferences()->AllowGuestLogins()) {
        _parts.guest = addButton(GelColor::Yellow, Texts::Guest());
        _parts.guest->SetScanSpeakSound(Embedded::GetEmbeddedSpeech("guest"));
    }
    // The names are counted before TellToAddUsers puts its note into the list. A group needs at
    // least two names to choose from.
    if (window->MaxClassSize() > 1 && _parts.users->Count() > 1)
        _parts.group = addButton(GelColor::Blue, Texts::Group());

    const Ref<Text> version = Make<Text>(*this, Texts::Version()->ReplaceText("[version]", Window::ProgramVersion()),
                                         LookAndFeel::Fonts::DialogText(), Colors::LightGray());
    AddPart(version)->Place(VersionRight - version->Width(), client.Bottom() - 10 - version->Height(), PartZ);
}

void Login::TellToAddUsers() {
    // The note below becomes an entry of the list, so from here on the count no longer tells that
    // there are no users. OnFrame relies on this flag instead, and SetMode clears it along with
    // the other parts.
    _parts.isEmpty = true;
    _parts.users->Add(DropListItem(Texts::NoUsersExist()->Text()));
    _parts.users->SetActive(false);
    _parts.users->Label()->SetColor(Colors::LightGray());
    if (_parts.guest)
        _parts.guest->SetRolloverHelp(Texts::HelpText::LoginAsGuestUser());
    _parts.settings->SetRolloverHelp(Texts::HelpText::OptionsAddUsersAndChangeSettings());
    const Ref<Text> hint = Make<Text>(*this, Texts::HelpText::TouchSettingsToAddUsers(),
                                      LookAndFeel::Fonts::DialogText(), LookAndFeel::Colors::WarningText());
    AddPart(hint)->Place(_parts.users->X(), ClientBounds().Top() + PasswordY, PartZ);
}

void Login::OnFrame() {
    ModalDialog::OnFrame();
    // The drive with all students may have been away for a moment.
    const Ref<Quenlow::Window> window = Window();
    if (window && IsActive() && _parts.isEmpty && window->UserManager()->HasUsers())
        SetMode(LoginMode::Login);
}

// Choosing a name

void Login::UpdateUserList() {
    const Ref<Quenlow::Window> window = Window();
    const Ref<UserManager> users = window->UserManager();
    const Ref<UserIcon> last = users->UserIconFromString(window->SystemPreferences()->LastUser());
    const std::vector<Ref<UserIcon>> members = ClassUsers();
    // Clearing and selecting below would otherwise be reported as choices. The list gets a fresh
    // command at the end, and whoever calls this method has to see to OnUserSelect.
    _parts.users->SetSelectionCommand({});
    _parts.users->Clear();
    for (const Ref<UserIcon>& user : users->ListUserIcons())
        if (std::ranges::find(members, user) == members.end())
            _parts.users->Add(user);
    // The window's present user goes before the one who logged in last, so a choice survives a
    // change of mode or of the group.
    _parts.users->SetSelectionData(window->User() ? window->User() : last);
    _parts.users->SetSelectionCommand(CommandInfo::Create());
}

// The order matters for OK: the end of waiting makes the controls active again, and only then is
// OK turned off. In group mode OK is left alone, since it depends on the members and not on the
// chosen name.
void Login::ForgetChoice() {
    _news->Follow(nullptr);
    SetIsWaiting(false);
    if (const Ref<NativeSprite> picture = std::exchange(_picture, nullptr))
        picture->Purge();
    ForgetPassword();
    if (_mode == LoginMode::Login)
        _ok->SetActive(false);
}

// The field is destroyed together with what was typed, so a password never carries over to another
// name. The warning is only hidden, and LogInUser shows it again when it is needed.
void Login::ForgetPassword() {
    if (const Ref<TextBox> password = std::exchange(_password, nullptr))
        password->Purge();
    if (_parts.warning)
        _parts.warning->SetVisible(false);
}

// Everything of the previous choice goes first, so a password field always starts empty for a new
// name. With no name chosen, the window keeps the user it has. Group mode asks for no password and
// follows no news.
void Login::OnUserSelect() {
    ForgetChoice();
    if (const Ref<UserIcon> user = _parts.users->Selected()) {
        SelectUser(user);
        ShowPicture(*user);
        if (_mode == LoginMode::Login) {
            UpdatePassword(*user);
            _news->Follow(user);
        }
    }
    UpdateScanning();
}

void Login::ShowPicture(UserIcon& user) {
    if (const Ref<NativeSprite> before = std::exchange(_picture, nullptr))
        before->Purge();
    if (Window()->UseAvatars() && user.HasAvatar()) {
        _picture = Make<Avatar>(*this, user, false);
        _picture->SetScale(AvatarScale);
        return _picture->Place(AvatarPlace.X, AvatarPlace.Y, PartZ);
    }
    _picture = user.CreateSprite(*this, PictureSize, PictureSize);
    // Centred by its actual size: a picture of 172 by 120 goes to x = 554, y = 106. An avatar is
    // placed by AvatarPlace instead.
    _picture->Place(PictureCenter.X - _picture->Width() / 2, PictureCenter.Y - _picture->Height() / 2, PartZ);
}

void Login::OnUsernameTyped() {
    const int index = _parts.users->FindName(_parts.username->Text());
    // The name may be checked several times without a change, by the update command and again by
    // GoOn. Going on from here would throw away a password that is already typed. A text without a
    // match gives -1 and clears the choice.
    if (index == _parts.users->Selection())
        return;
    _parts.users->SetSelection(index);
    OnUserSelect();
}

// Also runs when news arrive for a name that is still chosen. If a password is asked before and
// after, field and OK stay as they are. If it has been dropped, the field goes and OK turns
// active; if it is new, an empty field appears and OK waits for typing.
void Login::UpdatePassword(const UserIcon& user) {
    const bool isAsked = Window()->UserManager()->HasPassword(user.ToString());
    // What has been typed stays.
    if (isAsked && _password)
        return;
    ForgetPassword();
    if (isAsked)
        AskPassword();
    _ok->SetActive(!isAsked);
}

void Login::AskPassword() {
    _password = Make<TextBox>(*this, LookAndFeel::Fonts::DialogText(), FieldWidth, TextBoxType::Password);
    _password->PlaceWithCaption(AddPrompt(Texts::PasswordPrompt(), PasswordY));
    _password->SetScanSpeakSounds({Embedded::GetEmbeddedSpeech("password")});
    _password->SetKeyboardAcceptWord(Texts::Ok());
    // The on-screen keyboard only asks for some text here. Whether the password is right is
    // decided in LogInUser.
    _password->KeyboardInputValidHandler.Add(
        this, [](TextBox&, const QString& input, bool& valid) { valid = !input.isEmpty(); });
    _password->KeyboardAcceptHandler.Add(this, [this](TextBox&) { GoOn(); });
}

QString Login::GetPassword() const {
    return _password ? _password->Text() : QString();
}

void Login::OnPasswordTyped() {
    const bool typed = !GetPassword().isEmpty();
    _ok->SetActive(typed);
    if (typed && _parts.warning)
        _parts.warning->SetVisible(false);
}

// What the student has changed on other devices

void Login::SetIsWaiting(bool isWaiting) {
    // Callers end the waiting without knowing whether there was any. Without this test, OnNews
    // would turn OK on for a student who hasn't typed the password yet.
    if (_isWaiting == isWaiting)
        return;
    _isWaiting = isWaiting;
    std::vector<Ref<NativeSprite>> parts = _parts.all;
    // OK and the password field aren't among the parts of the mode, so they are added to the copy.
    // Parts that aren't controls, such as plain texts, are passed over.
    parts.insert(parts.end(), {_ok, _password});
    for (const Ref<NativeSprite>& part : parts)
        if (const Ref<NativeControl> control = part.As<NativeControl>())
            control->SetActive(!isWaiting);
}

// Reached when the news arrive or when the patience runs out. If OK had been pressed, the login
// goes on by itself. Suppose a student without a password pressed OK and the news bring one:
// UpdatePassword adds the field and turns OK off, so the focus goes there instead of logging in.
void Login::OnNews() {
    const bool wasWaiting = _isWaiting;
    _news->Stop();
    SetIsWaiting(false);
    const Ref<UserIcon> user = _parts.users->Selected();
    // In this frame another name was chosen.
    if (!user || !UserIcon::Same(user, Window()->User()))
        return;
    // Has to come before UpdateScanning, which asks the list again who uses a switch.
    _parts.users->ForgetSwitchUsers();
    SelectUser(user);
    ShowPicture(*user);
    UpdatePassword(*user);
    UpdateScanning();
    if (wasWaiting && _ok->Active())
        LogInUser();
    else if (wasWaiting)
        QueueCommand(_typePassword);
}

void Login::Purge() {
    // Stopped before the base class takes the dialog down, because the news call back into it.
    if (_news)
        _news->Stop();
    ModalDialog::Purge();
}

// Going on

bool Login::HandleCommand(const CommandInfo& info) {
    if (ModalDialog::HandleCommand(info))
        return true;
    if (info == _parts.users->SelectionCommand())
        OnUserSelect();
    else if (info == _parts.users->GotFocusCommand())
        _isPicked = true;
    else
        return _mode == LoginMode::Login ? HandleLoginCommand(info) : HandleClassCommand(info);
    return true;
}

bool Login::HandleLoginCommand(const CommandInfo& info) {
    // The guest and group buttons may not exist, so a null button simply matches nothing.
    const auto isFrom = [&info](const Ref<Button>& button) { return button && info == button->Command(); };
    const bool isGuest = isFrom(_parts.guest);
    // The rules are read again at the moment of the press and before anything is done. If they say
    // no, the mode is set up anew and shows what is allowed now.
    if ((isFrom(_ok) || isGuest) && IsForbidden(isGuest))
        SetMode(LoginMode::Login);
    else if (isFrom(_ok))
        OnOk();
    else if (info == _waitedEnough && _isWaiting)
        OnNews();
    else if (isGuest)
        LogInGuest();
    else if (isFrom(_parts.group))
        SetMode(LoginMode::Group);
    else if (isFrom(_parts.settings))
        Make<TeacherPasswordBox>(*Window(), _settingsConfirmed);
    else if (info == _settingsConfirmed)
        OpenOptions();
    else if (_parts.username && info == _parts.username->UpdateCommand())
        OnUsernameTyped();
    else if (_password && info == _password->UpdateCommand())
        OnPasswordTyped();
    else if (_password && info == _typePassword)
        _password->Focus();
    else
        return false;
    return true;
}

bool Login::HandleKeyDown(KeyDownEvent& key) {
    // Enter counts only after the list of names has had the focus, and a key that is held down
    // counts once.
    if (!key.IsEnter() || key.IsRepeat() || !_isPicked || _mode != LoginMode::Login ||
        !Window()->CanViewAcceptKeydown(*this))
        return false;
    // When the hand has gone, the key is a switch's.
    if (!_switches->SeesHand() && !_parts.users->SwitchUsers().isEmpty())
        return false;
    GoOn();
    return true;
}

bool Login::IsForbidden(bool asGuest) const {
    const Ref<SystemPreferences> rules = Window()->SystemPreferences();
    rules->Retry();
    return asGuest ? !rules->AllowGuestLogins() : rules->MustTypeUsername() && !_parts.username;
}

// The name is checked before the password, since a changed name replaces the password field. Both
// checks settle whether OK is active. The result is queued as a command, so that it passes the
// rules in HandleLoginCommand just as a press of the button does.
void Login::GoOn() {
    if (_isWaiting)
        return;
    // The last letter may have come in the same frame.
    if (_parts.username)
        OnUsernameTyped();
    if (_password)
        OnPasswordTyped();
    QueueCommand(_ok->Active() ? _ok->Command() : _typePassword);
}

void Login::OnOk() {
    const Ref<UserIcon> user = _parts.users->Selected();
    // A password that is wrong here may be right since a moment ago.
    const auto isWrongHere = [&] { return !Window()->UserManager()->VerifyUser(*user, GetPassword()); };
    // Fetches if the news aren't fresh, or if they are, none are on the way and the password fails
    // here. With fresh news and a right password nothing is fetched, and the login follows at
    // once.
    if (user && (!_news->IsFresh() || (!_news->IsComing() && isWrongHere())))
        _news->Fetch();
    if (!_news->IsComing())
        return LogInUser();
    SetIsWaiting(true);
    // That of the last time may still be on its way.
    _waitedEnough = CommandInfo::Create();
    // Ends the waiting even if no news ever arrive. OnNews then logs in with what is known on this
    // device.
    QueueCommand(_waitedEnough, HubSync::LoginPatience);
}

void Login::LogInUser() {
    const Ref<UserIcon> user = _parts.users->Selected();
    if (!user)
        return;
    const Ref<Quenlow::Window> window = Window();
    // Clears a group that was logged in before, as this login is for one student.
    window->SetClass({});
    // A password that couldn't be read when he was chosen may be readable by now.
    SelectUser(user);
    if (window->UserManager()->Login(*user, GetPassword()))
        return Close();
    // The login can fail although no password was asked for, so the field may have to be made now.
    // The lines below and the place of the warning rely on it.
    if (!_password)
        AskPassword();
    _password->SetText({});
    _password->Focus();
    _ok->SetActive(false);
    Sound::Beep()->Play();
    if (!_parts.warning) {
        _parts.warning = Make<Text>(*this, Texts::InvalidPassword(), LookAndFeel::Fonts::DialogText(),
                                    LookAndFeel::Colors::WarningText());
        AddPart(_parts.warning)->Place(_password->X(), ClientBounds().Top() + WarningY, PartZ);
    }
    _parts.warning->SetVisible(true);
    const Ref<Sound> speech = Make<Sound>(this, MessageBox::SpeechOf(Texts::InvalidPassword()));
    speech->SetSilenceBefore(MessageBox::BeforeSpeech);
    speech->Play();
}

// May run from SetupLoginMode before any part of the mode exists, so it must not touch _parts.
void Login::LogInGuest() {
    const Ref<Quenlow::Window> window = Window();
    window->SetClass({});
    if (window->UseAvatars()) {
        // The voice of the look that is picked belongs to the guest, not to the name that was shown.
        SelectUser(nullptr);
        Make<GuestAvatar>(*window, Window::Command::Login().SubCommand(""));
    } else {
        window->OnLogin(nullptr);
    }
    Close();
}

void Login::OpenOptions() {
    const Ref<Quenlow::Window> window = Window();
    // Tested before closing, so that the login dialog stays open where there are no options to go
    // to.
    if (!window->Dialogs().Options)
        return Error::WriteLine("Login: this program has no options dialog");
    window->UserManagement();
    Close();
}

// Switches

void Login::SelectUser(UserIcon* user) {
    const Ref<Quenlow::Window> window = Window();
    // As long as nobody uses a switch, the program is also scanned as the chosen student needs it.
    window->ScanManager()->KeepsSettings = window->ScanManager()->ScanType() != ScanType::Disabled;
    // Comes after KeepsSettings, which must already be right when the user changes.
    window->SetUser(user);
}

void Login::UpdateScanning() {
    if (Window()->ScanManager()->ScanType() == ScanType::Disabled)
        return;
    const QStringList& switchUsers = _parts.users->SwitchUsers();
    const Ref<UserIcon> user = _parts.users->Selected();
    // Parts that the current mode lacks are null and skipped. The others are added or taken away
    // each time, so this can be called after any change.
    const auto offer = [this](IScannable* item, bool leadsOn) {
        if (item && leadsOn)
            Scanning()->Add(item);
        else if (item)
            Scanning()->Remove(item);
    };
    offer(_parts.users, true);
    offer(_parts.username, true);
    offer(_password, true);
    // OK is scanned only for a chosen student who uses a switch. If Ann is chosen and only Ben
    // uses one, the switch reaches the names but not OK.
    offer(_ok, user && switchUsers.contains(user->ToString()));
    offer(_parts.guest, switchUsers.contains(QString("")));
}

void Login::OnSwitchStarted(const QString& user) {
    const Ref<UserIcon> chosen = _parts.users->Selected();
    const bool isChosenBySwitch = chosen && _parts.users->SwitchUsers().contains(chosen->ToString());
    // The switch's user is selected only if names aren't typed, no hand has been at the list, and
    // the present choice isn't a switch user already. The scanned parts are updated in either
    // case.
    if (!_parts.username && !_isPicked && !user.isEmpty() && !isChosenBySwitch)
        _parts.users->SetSelection(_parts.users->FindName(user));
    UpdateScanning();
}

}
