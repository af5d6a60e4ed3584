#include "users/UserDialogs.h"

#include "avatars/Avatar.h"
#include "avatars/AvatarEditor.h"
#include "host/Window.h"
#include "users/Login.h"
#include "users/OptionsDialog.h"
#include "users/TeacherPasswordBox.h"
#include "users/UserSettings.h"

namespace Quenlow {

void AddUserDialogs(Dialogs& dialogs) {
    dialogs.Login = [](Window& window) { Make<Login>(window); };
    dialogs.TeacherPassword = [](Window& window, const CommandInfo& confirmed) {
        Make<TeacherPasswordBox>(window, confirmed);
    };
    dialogs.Options = [](Window& window) { Make<OptionsDialog>(window); };
    dialogs.UserSettings = [](Window& window) { return Make<UserSettings>(window); };
    dialogs.AvatarEditor = [](Window& window) { Make<AvatarEditor>(window, *window.User()); };
    dialogs.Avatar = [](View& view, XmlDocument& settings, bool canBlink) {
        return Make<Avatar>(view, settings, canBlink);
    };
}

}
