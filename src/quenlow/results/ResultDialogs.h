#pragma once

namespace Quenlow {

struct Dialogs;

/// Enters all that tells what was done with the program in the window's table: results, minutes of use, and the users'
/// guide that goes with them.
void AddResultDialogs(Dialogs& dialogs);

}
