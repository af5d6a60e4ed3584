/*
 * Builds the options dialog and carries what is done in it to the window's user, the user manager
 * and the system preferences. Which controls exist depends on whether the device uses the hub and
 * on what the window's dialogs offer, so many fields may stay null and are tested first. Choosing
 * a student changes the window's user at once, while the rules are read from their controls when
 * the dialog closes. Commands go through `HandleCommand`, then the hub's handler, then the base
 * class. `OnFrame` closes the dialog after a time without use.
 */
#include "users/OptionsDialog.h"

#include "controls/CheckBox.h"
#include "controls/DropList.h"
#include "controls/GelButton.h"
#include "controls/GroupBox.h"
#include "controls/MessageBox.h"
#include "controls/TextBox.h"
#include "files/Error.h"
#include "framework/PlacementUtils.h"
#include "framework/Sprite.h"
#include "framework/Text.h"
#include "host/ScanManager.h"
#include "host/Window.h"
#include "hub/HubConnect.h"
#include "hub/Mailer.h"
#include "resources/Embedded.h"
#include "resources/SystemLanguage.h"
#include "users/AddUser.h"
#include "users/DeleteUser.h"
#include "users/SystemPreferences.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"
#include "users/UserSettings.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;
using Help = SystemLanguage::Teacher::HelpText;

constexpr Size OptionsSize(900, 700);
constexpr double Margin = 15, GroupHeight = 230;
constexpr double PictureSize = 135;
constexpr int LabelZ = 100, ButtonZ = 500;
/// Between controls.
constexpr double Gap = 18;
/// So long nobody does anything, and the dialog was opened by a stray touch.
constexpr TimeSpan Abandoned = std::chrono::minutes(1);
/// What is opened from here is read and filled in for longer.
constexpr TimeSpan AbandonedBelow = std::chrono::minutes(5);

}

void OptionsDialog::Init(Quenlow::Window& window) {
    ModalDialog::Init(window, Texts::Options(), OptionsSize.Width, OptionsSize.Height);
    SetCloseButton(true);
    SetDefaultFontColor(Colors::White());
    AddErrorLogButton();
    AddStudents();
    const Rect client = ClientBounds();
    AddRules(client.Y + Margin + GroupHeight + 30);
    _ok = Make<GelButton>(*this, GelColor::Green, ButtonStyle::Jellybean, Texts::Ok());
    _ok->Place(client.Right() - 50 - _ok->Width(), client.Bottom() - 20 - _ok->Height(), ButtonZ);
    // This comes last: it ends in `UpdateRules` and `UpdateUsage`, which use the check boxes that
    // `AddRules` makes.
    ListStudents();
}

// What there is to see

void OptionsDialog::AddErrorLogButton() {
    if (!Mailer::HasConnectivity() || Error::EmailText().isEmpty() || Window()->ErrorLogAddress().isEmpty())
        return;
    // The window hides it together with the log.
    const Ref<Button> button = CreateSystemButton(Embedded::IconDebug(), Color(250, 218, 221), 1);
    button->SetCommand(Window::Command::ErrorLog());
}

void OptionsDialog::AddStudents() {
    const Rect client = ClientBounds();
    const Ref<GroupBox> group = Make<GroupBox>(*this, Texts::UserText(), client.Width - 2 * Margin, GroupHeight);
    group->Place(client.X + Margin, client.Y + Margin, 10);
    _students = Make<DropList>(*group, Texts::NamePrompt(), 370, 350);
    _students->SetRolloverHelp(Help::Username());
    // Kept for later, since `ShowStudent` makes a new picture for each choice and centers it in
    // here.
    _pictureFrame = {group->X() + 120, group->Bounds().Bottom() - PictureSize - 8, PictureSize, PictureSize};
    AddStudentButtons(group->Bounds());
}

void OptionsDialog::AddStudentButtons(const Rect& frame) {
    const Ref<Quenlow::Window> window = Window();
    const bool usesHub = window->UsesHub();
    // Each row grows to the left.
    double x = frame.Right() - Gap;
    // Places a button with its right edge at x, then moves x to where the next one ends. In a
    // frame that ends at 1000, x begins at 982; a button 100 wide starts at 882, and the next one
    // ends at 864.
    const auto add = [&](const Ref<Button>& button, double y, const Ref<TextResource>& help) {
        button->SetRolloverHelp(help);
        button->Place(x - button->Width(), y, ButtonZ);
        x = button->X() - Gap;
        return button;
    };
    if (!usesHub) {
        const double top = frame.Top() + Gap + 10;
        _add = add(Make<GelButton>(*this, GelColor::Yellow, ButtonStyle::PillMini, Texts::Add()), top,
                   Help::AddUserHelp());
        _delete =
            add(Make<GelButton>(*this, GelColor::Red, ButtonStyle::PillMini, Texts::Delete()), top, Help::DeleteUser());
        // The second row starts at the right edge again.
        x = frame.Right() - Gap;
    }
    const double bottom = frame.Bottom() - Gap - GelButton::PillSize().Height;
    const auto pill = [this](const Ref<TextResource>& caption) {
        return Make<GelButton>(*this, GelColor::Blue, ButtonStyle::Pill, caption);
    };
    // The button is only made when there is a browser to open, so `HandleCommand` can call that
    // without asking again.
    if (!usesHub && window->UsesResults() && window->Dialogs().ResultsBrowser)
        _results = add(pill(Texts::Results()), bottom, Help::UserResults());
    _settings = add(pill(Texts::Settings()), bottom, Help::UserSettings());
    if (usesHub) {
        // `_hub` is one field for two buttons, of which a dialog has at most one.
        // `HandleHubCommand` asks `UsesHub()` to tell whether a press means logging out or in.
        _hub = add(pill(Texts::LogOut()), bottom, nullptr);
        AddHubLogo(frame);
    } else if (window->Dialogs().HubLogin) {
        _hub = add(Make<GelButton>(*this, GelColor::Blue, ButtonStyle::Pill, *Embedded::HubLogo(),
                                   Rect(GelButton::PillSize()).InflateRect(-10, -12)),
                   bottom, nullptr);
    }
}

void OptionsDialog::AddHubLogo(const Rect& frame) {
    constexpr Quenlow::Size Room(297, 125);
    const Ref<Sprite> logo = Make<Sprite>(*this, *Embedded::HubLogo());
    // The logo takes the upper right of the group, where a device without the hub has the buttons
    // for adding and deleting.
    logo->PlaceWithBounds({{frame.Right() - Gap - Room.Width, frame.Y + Gap}, Room}, LabelZ, BoundsFit::Fit,
                          BoundsJustify::MiddleCenter);
    logo->SetOpacity(0.5);
}

void OptionsDialog::AddRules(double y) {
    const Ref<Quenlow::Window> window = Window();
    const Ref<SystemPreferences> rules = window->SystemPreferences();
    const double x = ClientBounds().X + Margin + Gap;
    // Each call moves y down by the height of its box and a gap, so the order of the calls is the
    // order on the screen.
    const auto add = [&](double indent, const Ref<TextResource>& caption, const Ref<TextResource>& help, bool isOn) {
        const Ref<CheckBox> box = Make<CheckBox>(*this, caption);
        box->SetRolloverHelp(help);
        box->SetSelected(isOn);
        box->Place(x + indent, y, LabelZ);
        y += box->Height() + Gap;
        return box;
    };
    if (!window->UsesHub()) {
        const Ref<Text> label = Make<Text>(*this, Texts::TeacherPasswordPrompt());
        label->Place(x, y, LabelZ);
        _password = Make<TextBox>(*this, 230, TextBoxType::Password);
        _password->PlaceWithCaption(label);
        _password->SetRolloverHelp(Help::TeacherPassword());
        _password->SetText(rules->TeacherPassword());
        y += label->Height() + Gap;
        // Indented, as it depends on the password above it: `UpdateRules` makes it available only
        // while there is one.
        _secureLogout = add(40, Texts::SecureLogout(), Help::SecureLogoutHelp(), rules->SecureLogout());
    }
    _typeName = add(0, Texts::UserMustTypeName(), Help::UserMustTypeNameHelp(), rules->MustTypeUsername());
    _guestLogins = add(0, Texts::AllowGuestLogins(), Help::GuestLogins(), rules->AllowGuestLogins());
    _trackUsage = add(0, Texts::TrackUsage(), Help::TrackUsageHelp(), rules->TrackUsage());
    if (window->UsesHub() || !window->Dialogs().UsageReport)
        return;
    // Stands beside the check box for tracking, so it needs that box placed first and takes no row
    // of its own.
    _usage = Make<GelButton>(*this, GelColor::Blue, ButtonStyle::PillMini, Texts::Usage());
    _usage->SetRolloverHelp(Help::UsageHelp());
    _usage->Place(_trackUsage->Bounds().Right() + Gap,
                  RectUtils::Centered(_usage->Height(), _trackUsage->Y(), _trackUsage->Height()), ButtonZ);
}

// Students

void OptionsDialog::ListStudents() {
    const Ref<Quenlow::Window> window = Window();
    const Ref<UserManager> students = window->UserManager();
    _students->ChangeQuietly([&] {
        _students->Clear();
        // The guest is always in the list and has no `UserIcon`, so `Chosen()` is null for him.
        _students->Add(Texts::GuestInList());
        for (const Ref<UserIcon>& student : students->ListUserIcons())
            _students->Add(student);
        if (window->User())
            _students->SetSelectionData(students->UserIconFromString(window->User()->ToString()));
    });
    // Called even when the same student is chosen as before, because his picture or his usage data
    // may have changed meanwhile.
    OnStudentChosen();
}

Ref<UserIcon> OptionsDialog::Chosen() const {
    return _students->SelectionData().As<UserIcon>();
}

void OptionsDialog::OnStudentChosen() {
    const Ref<Quenlow::Window> window = Window();
    // Null makes the guest the window's user.
    window->SetUser(Chosen());
    // A student's switches would only get in the teacher's way here.
    window->ScanManager()->ReloadSettings(nullptr);
    ShowStudent();
    UpdateRules();
    UpdateUsage();
}

void OptionsDialog::ShowStudent() {
    // `_picture` is emptied before anything else, so it stays null when the guest is chosen.
    if (const Ref<NativeSprite> before = std::exchange(_picture, nullptr))
        before->Purge();
    const Ref<UserIcon> student = Chosen();
    // Both buttons need a student to work on, and either may be missing on this device.
    for (const Ref<Button>& button : {_delete, _results})
        if (button)
            button->SetActive(student);
    if (!student)
        return;
    _picture = student->CreateSprite(*this, PictureSize, PictureSize);
    _picture->SetZ(LabelZ);
    PlacementUtils::PlaceCentered(*_picture, _pictureFrame);
}

void OptionsDialog::DeleteStudent() {
    // This reference keeps the icon alive after the list has dropped it, as its name is still
    // needed for `DeleteUser`.
    const Ref<UserIcon> student = Chosen();
    if (!student)
        return;
    // First comes the next student: the settings of the last one are saved then, which would make the folder anew.
    _students->Remove(student);
    OnStudentChosen();
    Window()->UserManager()->DeleteUser(student->ToString());
    // His work that waits for room on the disk goes with him, before somebody else gets the name.
    if (const auto& noteSession = Window()->Dialogs().NoteSession)
        noteSession(UsageEvent::Logoff, {});
    // Reads the list anew from the user manager, now that the student is gone there, too.
    ListStudents();
}

void OptionsDialog::OnActivate() {
    ModalDialog::OnActivate();
    // The time limit is shorter again from now on. Without this, three minutes spent in a dialog
    // above could count as more than the one minute allowed here, and the options would close at
    // once.
    _abandonment.NoteUse();
    ListStudents();
}

// Rules

void OptionsDialog::UpdateRules() {
    // One entry is the guest, so there are students only from two on. Without any, neither typing
    // a name nor allowing guests makes a difference.
    const bool hasStudents = _students->Count() > 1;
    _typeName->SetActive(hasStudents);
    _guestLogins->SetActive(hasStudents);
    // `AddRules` makes this box and the password together, so testing one of them is enough for
    // both.
    if (_secureLogout)
        _secureLogout->SetActive(hasStudents && !_password->Text().isEmpty());
}

void OptionsDialog::UpdateUsage() {
    if (!_usage)
        return;
    const auto& hasUsage = Window()->Dialogs().HasUsage;
    _usage->SetActive(hasUsage && hasUsage());
    // With tracking off, the button stays as long as there is still data to look at. With tracking
    // on but no data yet, it is visible and inactive.
    _usage->SetVisible(_trackUsage->Selected() || _usage->Active());
}

bool OptionsDialog::OnClosing() {
    const Ref<Quenlow::Window> window = Window();
    const Ref<SystemPreferences> rules = window->SystemPreferences();
    if (_password) {
        // An emptied password is only taken after a question. The old one goes back into the box
        // and the dialog stays open, so cancelling changes nothing. Agreeing sends
        // `_removePassword`, which leads to `RemovePassword` and from there to closing again. If
        // none was saved before, nothing is asked.
        if (_password->Text().isEmpty() && !rules->TeacherPassword().isEmpty()) {
            _password->SetText(rules->TeacherPassword());
            Make<MessageBox>(*window, Texts::Warning(), Texts::TeacherPasswordRemoved(), _removePassword,
                             CommandInfo::Create(), MessageBox::Wording::OkCancel);
            return false;
        }
        rules->SetTeacherPassword(_password->Text());
        rules->SetSecureLogout(_secureLogout->Selected());
    }
    rules->SetMustTypeUsername(_typeName->Selected());
    rules->SetAllowGuestLogins(_guestLogins->Selected());
    rules->SetTrackUsage(_trackUsage->Selected());
    // First the log-in: it would hide that something couldn't be saved.
    window->QueueCommand(Window::Command::Login().SubCommand(true));
    window->SavePreferences();
    return true;
}

void OptionsDialog::RemovePassword() {
    _password->SetText({});
    // The saved password must go before closing: `OnClosing` asks whenever the box is empty and a
    // password is still saved, so it would ask again and never close.
    Window()->SystemPreferences()->SetTeacherPassword({});
    OnCloseButton();
}

void OptionsDialog::OnFrame() {
    // The exchange below leaves the pointer's former position in `pointer` and the present one in
    // `_lastPointer`. They differ only when it has moved since the last frame, and that counts as
    // use.
    ModalDialog::OnFrame();
    const Ref<Quenlow::Window> window = Window();
    if (!window)
        return;
    // Whoever has logged in to an account only waits while all is sent and fetched, however long that takes.
    if (const Point pointer = std::exchange(_lastPointer, window->MousePosition());
        pointer != _lastPointer || window->TopView().As<HubConnect>())
        _abandonment.NoteUse();
    // One minute counts while this dialog is the active one, five while another covers it.
    if (_abandonment.IsDue(*window, IsActive() ? Abandoned : AbandonedBelow))
        CloseAbandoned();
}

void OptionsDialog::CloseAbandoned() {
    const Ref<Quenlow::Window> window = Window();
    Ref<View> above = window->TopView();
    // Takes away the views from the top down until this one is reached. The test for `Destroyed`
    // ends the loop at a view that has been purged and is still on top, which would otherwise come
    // up for ever.
    while (above && above.Get() != this && !above->Destroyed()) {
        above->Purge();
        above = window->TopView();
    }
    // With the saved password back in the box, `OnClosing` has no reason to ask a question that
    // nobody is there to answer. The check boxes are not put back, so what was ticked is saved.
    if (_password)
        _password->SetText(window->SystemPreferences()->TeacherPassword());
    OnCloseButton();
}

// The hub

bool OptionsDialog::HandleHubCommand(const CommandInfo& info) {
    const Ref<Quenlow::Window> window = Window();
    // Logging out is confirmed first, and `_hubLogoutConfirmed` comes back here as a command of
    // its own. Logging in works likewise with `_hubLoggedIn`.
    if (_hub && info == _hub->Command() && window->UsesHub()) {
        Make<MessageBox>(*window, Texts::QuenlowHub(), Texts::AreYouSureYouWantToLogout(), _hubLogoutConfirmed,
                         CommandInfo::Create(), MessageBox::Wording::YesNo, -20);
    } else if (_hub && info == _hub->Command()) {
        window->Dialogs().HubLogin(*window, _hubLoggedIn, {});
    } else if (info == _hubLoggedIn) {
        window->QueueCommand(Window::Command::Login());
        Close();
    } else if (info == _hubLogoutConfirmed) {
        LeaveHub();
    } else {
        // Tells `HandleCommand` to offer the command to the base class.
        return false;
    }
    return true;
}

void OptionsDialog::LeaveHub() {
    const Ref<Quenlow::Window> window = Window();
    // The preferences change before they are saved, and both happen before the options are opened
    // anew, since the new dialog chooses its controls by `UsesHub()`.
    window->SystemPreferences()->LeaveHub();
    window->SavePreferences();
    // Asks for the teacher's password, then opens the options anew. Until then there must be something to touch.
    window->QueueCommand(Window::Command::UserManagement());
}

void OptionsDialog::OnNewModal(ModalDialog& opened) {
    // This is how the old options go after `LeaveHub`: they stay until the new ones are there.
    // Their controls were made for a device on the hub and no longer fit. Other dialogs leave this
    // one open beneath them.
    if (dynamic_cast<OptionsDialog*>(&opened))
        Close();
}

// What the teacher does

bool OptionsDialog::HandleCommand(const CommandInfo& info) {
    const Ref<Quenlow::Window> window = Window();
    // Every command counts as use, also one that a dialog above sends back, such as
    // `_deleteConfirmed`.
    _abandonment.NoteUse();
    // A button that wasn't made on this device is null and matches nothing.
    const auto isFrom = [&info](const Ref<Button>& button) { return button && info == button->Command(); };
    // The branch for deleting dereferences `Chosen()`. It relies on `ShowStudent`, which keeps
    // that button inactive while the guest is chosen.
    if (info == _students->SelectionCommand())
        OnStudentChosen();
    else if (isFrom(_add))
        Make<AddUser>(*window);
    else if (isFrom(_delete))
        Make<DeleteUser>(*window, *Chosen(), _deleteConfirmed);
    else if (info == _deleteConfirmed)
        DeleteStudent();
    else if (isFrom(_settings))
        Make<UserSettings>(*window);
    else if (isFrom(_results))
        window->Dialogs().ResultsBrowser(*window);
    else if (isFrom(_usage))
        window->Dialogs().UsageReport(*window);
    else if (info == _trackUsage->SelectionCommand())
        UpdateUsage();
    else if (_password && info == _password->UpdateCommand())
        UpdateRules();
    else if (info == _removePassword)
        RemovePassword();
    else if (isFrom(_ok))
        OnCloseButton();
    else
        return HandleHubCommand(info) || ModalDialog::HandleCommand(info);
    return true;
}

}
