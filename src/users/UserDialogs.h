#pragma once

namespace Quenlow {

struct Dialogs;

/// Enters the log-in dialog and the teacher's password box in the window's table.
void AddUserDialogs(Dialogs& dialogs);

}
