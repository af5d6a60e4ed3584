/*
 * Fills the table with functions that make each dialog when called, so its users needn't include
 * the dialog classes.
 */
#include "users/UserDialogs.h"

#include "host/Dialogs.h"
#include "users/Login.h"
#include "users/TeacherPasswordBox.h"

namespace Quenlow {

void AddUserDialogs(Dialogs& dialogs) {
    dialogs.Login = [](Window& window) { Make<Login>(window); };
    dialogs.TeacherPassword = [](Window& window, const CommandInfo& confirmed) {
        Make<TeacherPasswordBox>(window, confirmed);
    };
}

}
