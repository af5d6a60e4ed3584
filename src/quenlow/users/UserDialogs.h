#pragma once

namespace Quenlow {

struct Dialogs;

/// Enters what concerns students and their settings in the window's table: logging in, the teacher's password and
/// options, each student's settings.
void AddUserDialogs(Dialogs& dialogs);

}
