#pragma once

namespace Quenlow {

struct Dialogs;

/// Enters all that tells what was done with the program in the window's table: results and minutes of use.
void AddResultDialogs(Dialogs& dialogs);

}
