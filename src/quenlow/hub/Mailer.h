#pragma once

#include "core/Ref.h"
#include "engine/Routine.h"
#include "host/CommandInfo.h"

#include <QString>

namespace Quenlow {

class Window;

/// Sends letters: through the device's mail program, the maker's web site or the hub. What goes wrong on the way stands
/// in the error log.
class Mailer {
public:
    static bool HasConnectivity();

    /// With the mail program, the command comes at once. Otherwise each address, with "," or ";" in between, gets a
    /// letter from the maker's web site, and the command comes when the first one has been sent.
    static void Post(Window& window, const QString& subject, const QString& mailto, const QString& body,
                     const CommandInfo& onSend, bool throughEmailClient);
    /// Through the hub; the command comes when the letter has been sent.
    static Ref<Engine::RunningRoutine> PostThroughSmtp(Window& window, const QString& subject, const QString& to,
                                                       const QString& toName, const QString& from,
                                                       const QString& fromName, const QString& body, bool html,
                                                       const CommandInfo& onSend, const QString& bcc);
};

}
