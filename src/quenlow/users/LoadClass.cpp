/*
 * Lists the names of the saved groups, hands the picked one to a handler as a list of users, and
 * deletes groups on request. HandleCommand receives the commands of the list and the buttons.
 * Deleting takes two rounds: the first opens a yes/no alert, and the alert's own command comes
 * back to do the work. Loading closes the dialog whether or not a group was handed over, while
 * deleting leaves it open.
 */
#include "users/LoadClass.h"

#include "controls/Alert.h"
#include "controls/GelButton.h"
#include "controls/ScrollList.h"
#include "controls/ScrollListItem.h"
#include "framework/LookAndFeel.h"
#include "framework/Text.h"
#include "host/Window.h"
#include "resources/SystemLanguage.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr Size DialogSize(600, 384);
constexpr Size ListSize(350, 150);
constexpr Point ListLabel(210, 20);
constexpr int ListZ = 1000;
constexpr int ButtonZ = 500;
constexpr double ButtonMargin = 45;

}

// The buttons come after the list, because AddButtons ends by asking the list for its selection.
// The handler is held weakly, so it may be gone by the time a group is loaded.
void LoadClass::Init(Quenlow::Window& window, ILoadClassHandler& handler) {
    _handler = &handler;
    ModalDialog::Init(window, Texts::LoadGroup(), DialogSize.Width, DialogSize.Height);
    AddList();
    AddButtons();
    SetCloseButton(true);
}

void LoadClass::AddList() {
    const Ref<FontDef> font = LookAndFeel::Fonts::DialogText();
    const Ref<Text> label =
        Make<Text>(*this, Texts::SavedGroups(), font, LookAndFeel::Colors::TextAndCaptions::Color());
    label->Place(ListLabel.X, ClientBounds().Top() + ListLabel.Y, ListZ);
    _groups = Make<ScrollList>(*this, font, ListSize.Width, ListSize.Height);
    _groups->Place(label->X(), label->Bounds().Bottom() + 10, ListZ);
    for (const QString& group : UserManager::ListGroups())
        Make<ScrollListItem>(*_groups, Make<TextResource>(group));
}

void LoadClass::AddButtons() {
    _ok = Make<GelButton>(*this, GelColor::Green, ButtonStyle::Pill, Texts::Load());
    // For a width of 600, Load starts at x = 382, and Cancel ends 52 to the left of that.
    _ok->Place(Width() - 218, Height() - ButtonMargin - _ok->Height(), ButtonZ);
    _cancel = Make<GelButton>(*this, GelColor::Red, ButtonStyle::Pill, Texts::Cancel());
    _cancel->Place(_ok->X() - _cancel->Width() - 52, _ok->Y(), ButtonZ);
    _delete = Make<GelButton>(*this, GelColor::Yellow, ButtonStyle::PillMini, Texts::Delete());
    _delete->Place(50, 150, ButtonZ);
    RefreshButtons();
}

// Runs again after a change of selection and after a deletion, so Load and Delete are active only
// while a row is selected.
void LoadClass::RefreshButtons() {
    for (const Ref<Button>& button : {_ok, _delete})
        button->SetActive(bool(_groups->SelectedItem()));
}

bool LoadClass::HandleCommand(const CommandInfo& info) {
    // Taken before the branches, so that a confirmation that arrives with no row selected doesn't
    // reach DeleteSelected, which uses the selection unchecked.
    const Ref<ScrollListItem> selected = _groups->SelectedItem();
    if (info == _groups->SelectionCommand())
        RefreshButtons();
    else if (info == _delete->Command() && selected)
        AskToDelete(selected->ToString());
    else if (info == _deleteConfirmed && selected)
        DeleteSelected();
    else if (info == _ok->Command())
        LoadSelected();
    else if (info == _cancel->Command())
        Close();
    else
        return ModalDialog::HandleCommand(info);
    return true;
}

void LoadClass::LoadSelected() {
    const Ref<ScrollListItem> selected = _groups->SelectedItem();
    const Ref<ILoadClassHandler> handler = _handler.Live();
    // Somebody else may have deleted the group in the meantime.
    if (selected && handler && UserManager::GroupExists(selected->ToString()))
        handler->LoadClass(Window()->UserManager()->LoadGroupList(selected->ToString()));
    Close();
}

void LoadClass::AskToDelete(const QString& group) {
    Make<Alert>(*Window(), Texts::Warning(), Texts::AreYouSureYouWantToDelete()->ReplaceText("[User]", group),
                _deleteConfirmed, CommandInfo::Create(), MessageBox::Wording::YesNo);
}

void LoadClass::DeleteSelected() {
    UserManager::DeleteGroup(_groups->SelectedItem()->ToString());
    _groups->RemoveSelected();
    RefreshButtons();
}

}
