/*
 * Puts the student's name into a yes-or-no question and leaves the rest to MessageBox; nothing is
 * deleted here, Yes only queues the caller's command.
 */
#include "users/DeleteUser.h"

#include "resources/SystemLanguage.h"
#include "users/UserIcon.h"

namespace Quenlow {

void DeleteUser::Init(Quenlow::Window& window, const UserIcon& user, const CommandInfo& confirmed) {
    using Texts = SystemLanguage::Teacher;
    MessageBox::Init(window, Texts::Warning(),
                     Texts::AreYouSureYouWantToDelete()->ReplaceText("[User]", user.ToString()), confirmed,
                     CommandInfo::Create(), Wording::YesNo);
}

}
