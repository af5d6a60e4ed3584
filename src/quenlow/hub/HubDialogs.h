#pragma once

namespace Quenlow {

struct Dialogs;

/// Enters in the window's table what teachers see of the hub: results that stand there, and new versions.
void AddHubDialogs(Dialogs& dialogs);

}
