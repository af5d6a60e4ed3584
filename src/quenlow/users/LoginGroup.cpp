/*
 * Holds the group mode of the login dialog, where names move between the list of all users and the
 * list of the group. The rows of the group list are the only record of who is in it: ClassUsers
 * reads them, and UpdateUserList leaves those users out of the names. Adding, removing and loading
 * each change the rows and then call OnClassChanged, which brings names, picture and buttons into
 * line. OK logs all members in together.
 */
#include "controls/GelButton.h"
#include "controls/MessageBox.h"
#include "controls/ScrollList.h"
#include "controls/ScrollListItem.h"
#include "controls/TextBox.h"
#include "framework/LookAndFeel.h"
#include "framework/Text.h"
#include "host/Window.h"
#include "resources/SystemLanguage.h"
#include "users/Login.h"
#include "users/NameList.h"
#include "users/SaveClass.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr double UsersY = 30;
// Unlike UsersY, which AddPrompt counts from the top of the client area, this is used as it is.
// The list ends at 286, and Load and Save start at 306.
constexpr double ClassY = 166, ClassHeight = 120;

}

// Both lists and the buttons must exist before the three updates at the end, which read the
// members and set the buttons.
void Login::SetupGroupMode() {
    SetTitle(Texts::GroupLogin());
    _parts.users = AddPart(Make<NameList>(*this, FieldWidth, 300));
    _parts.users->PlaceWithCaption(AddPrompt(Texts::UsersPrompt(), UsersY));
    _parts.classList = AddPart(Make<ScrollList>(*this, LookAndFeel::Fonts::DialogText(), FieldWidth, ClassHeight));
    _parts.classList->Place(_parts.users->X(), ClassY, PartZ);
    AddClassButtons();
    UpdateUserList();
    OnUserSelect();
    UpdateClassButtons();
}

void Login::AddClassButtons() {
    const auto addButton = [this](GelColor color, ButtonStyle style, const Ref<TextResource>& caption, Point place) {
        const Ref<Button> button = AddPart(Make<GelButton>(*this, color, style, caption));
        button->Place(place.X, place.Y, PartZ);
        return button;
    };
    const auto addSmall = [&](const Ref<TextResource>& caption, double x, double y) {
        return addButton(GelColor::Yellow, ButtonStyle::PillMini, caption, {x, y});
    };
    _parts.add = addSmall(Texts::Add(), 72, 180);
    _parts.remove = addSmall(Texts::Remove(), 72, 240);
    _parts.load = addSmall(Texts::Load(), _parts.users->X(), ClassY + ClassHeight + 20);
    _parts.save = addSmall(Texts::Save(), _parts.load->Bounds().Right() + 20, _parts.load->Y());
    const double bottom = ClientBounds().Bottom() - ButtonMargin.Y - GelButton::PillSize().Height;
    _parts.cancel =
        addButton(GelColor::Red, ButtonStyle::Pill, Texts::Cancel(), {ClientBounds().Left() + ButtonMargin.X, bottom});
}

// Outside group mode there is no group list and the result is empty, so the login mode lists
// everybody.
std::vector<Ref<UserIcon>> Login::ClassUsers() const {
    std::vector<Ref<UserIcon>> users;
    if (_parts.classList)
        for (const Ref<ScrollListItem>& row : _parts.classList->Items())
            users.push_back(row->Info().As<UserIcon>());
    return users;
}

void Login::UpdateClassButtons() {
    const bool hasMembers = _parts.classList->Count() > 0;
    _parts.add->SetActive(bool(_parts.users->Selected()));
    _parts.remove->SetActive(bool(_parts.classList->SelectedItem()));
    _parts.load->SetActive(UserManager::HasGroups());
    _parts.save->SetActive(hasMembers);
    // Set here alone in group mode, as ForgetChoice leaves OK untouched there.
    _ok->SetActive(hasMembers);
}

void Login::OnActivate() {
    ModalDialog::OnActivate();
    // Groups may have been saved or deleted meanwhile.
    if (_parts.load)
        UpdateClassButtons();
}

bool Login::HandleClassCommand(const CommandInfo& info) {
    if (info == _ok->Command())
        LogInClass();
    else if (info == _parts.cancel->Command())
        SetMode(LoginMode::Login);
    else if (info == _parts.add->Command())
        AddToClass();
    else if (info == _parts.remove->Command())
        RemoveFromClass();
    else if (info == _parts.load->Command())
        Make<Quenlow::LoadClass>(*Window(), *this);
    else if (info == _parts.save->Command())
        Make<SaveClass>(*Window(), ClassUsers());
    else if (info == _parts.classList->SelectionCommand())
        UpdateClassButtons();
    else
        return false;
    return true;
}

// If the login is refused, the dialog stays open with the group as it is.
void Login::LogInClass() {
    if (Window()->UserManager()->Login(ClassUsers()))
        Close();
}

void Login::AddToClass() {
    const Ref<UserIcon> user = _parts.users->Selected();
    if (!user)
        return;
    // With a maximum of 4, the fourth student still gets in and the fifth brings up the message.
    if (_parts.classList->Count() >= Window()->MaxClassSize()) {
        Make<MessageBox>(*Window(), Texts::Warning(), Texts::YouAlreadyHaveMaximumClassSize(), CommandInfo(),
                         CommandInfo(), MessageBox::Wording::Ok);
        return;
    }
    // The new row is selected, so Remove can take the same student out again at once.
    _parts.classList->SetSelectedItem(Make<ScrollListItem>(*_parts.classList, user->Name(), user));
    OnClassChanged();
}

void Login::RemoveFromClass() {
    _parts.classList->RemoveSelected();
    OnClassChanged();
}

void Login::LoadClass(const std::vector<Ref<UserIcon>>& users) {
    // Without a group list the dialog isn't in group mode, and the loaded group is dropped.
    if (!_parts.classList)
        return;
    _parts.classList->Clear();
    for (const Ref<UserIcon>& user : users)
        Make<ScrollListItem>(*_parts.classList, user->Name(), user);
    OnClassChanged();
}

// The names come first, because they depend on the members. The buttons come last, because Add
// depends on the name that is selected after that.
void Login::OnClassChanged() {
    UpdateUserList();
    OnUserSelect();
    UpdateClassButtons();
}

}
