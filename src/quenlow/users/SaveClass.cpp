/*
 * Extends the input box with a list of the saved groups, so that a name can be typed or picked.
 * Init builds the list only if there are groups; picking one copies its name into the text field,
 * from where it takes the same way as a typed name through ValidateInput and OnOk. The users
 * handed to Init are kept until OnOk saves them.
 */
#include "users/SaveClass.h"

#include "controls/ScrollList.h"
#include "controls/ScrollListItem.h"
#include "framework/LookAndFeel.h"
#include "framework/Text.h"
#include "resources/SystemLanguage.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr int ExtraHeight = 100;
constexpr Rect ListBounds(250, 175, 350, 150);
constexpr int ListZ = 1000;
constexpr double WarningShift = 20;
constexpr double TopMargin = 10;

}

void SaveClass::Init(Quenlow::Window& window, const std::vector<Ref<UserIcon>>& users) {
    _users = users;
    InputBox::Init(window, nullptr, Texts::SaveGroup(), Texts::NamePrompt(), ExtraHeight, TextBoxType::AlphaNumeric,
                   KeyboardAutoCaps::None);
    // Keeps the taller dialog from starting above the margin: a Y of -30 becomes 10.
    Place(X(), std::max(TopMargin, Y()));
    if (const QStringList groups = UserManager::ListGroups(); !groups.isEmpty())
        AddList(groups);
    // Relative to the place that InputBox::Init gave the warning, so it has to follow that call.
    SetWarningY(WarningY() + WarningShift);
}

void SaveClass::AddList(const QStringList& groups) {
    const Ref<FontDef> font = LookAndFeel::Fonts::DialogText();
    _groups = Make<ScrollList>(*this, font, ListBounds.Width, ListBounds.Height);
    _groups->Place(ListBounds.X, ListBounds.Y, ListZ);
    for (const QString& group : groups)
        Make<ScrollListItem>(*_groups, Make<TextResource>(group));
    const Ref<Text> label = Make<Text>(*this, Texts::SavedGroups(), font);
    // The label ends 20 units left of the list: one that is 100 wide starts at 250 - 20 - 100 =
    // 130.
    label->Place(ListBounds.X - 20 - label->Width(), ListBounds.Y);
}

bool SaveClass::HandleCommand(const CommandInfo& info) {
    // Without saved groups there is no list, so the null test must come first.
    if (!_groups || info != _groups->SelectionCommand())
        return InputBox::HandleCommand(info);
    // With nothing selected the typed name stays, but the command still counts as handled.
    if (const Ref<ScrollListItem> selected = _groups->SelectedItem())
        Input()->SetText(selected->ToString());
    return true;
}

bool SaveClass::ValidateInput(const QString& input, Ref<TextResource>& message) {
    const bool valid = UserManager::ValidGroupname(input);
    // An empty field gets no complaint, even where the name is refused.
    message = valid || input.isEmpty() ? TextResource::Empty() : Texts::InvalidGroupname();
    return valid;
}

bool SaveClass::OnOk(const QString& input) {
    UserManager::SaveGroupList(input.trimmed(), _users);
    return true;
}

}
