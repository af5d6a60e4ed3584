#pragma once

#include "core/Ref.h"
#include "host/CommandInfo.h"
#include "host/UsageEvent.h"

#include <QString>

#include <functional>

namespace Quenlow {

struct HubResult;
class ModalDialog;
class NativeSprite;
class Results;
class View;
class Window;
class XmlDocument;

/// What the window opens without knowing it: each part of the program enters its own dialogs here when it starts. For
/// a dialog that nobody has entered, the command does nothing and says so in the error log.
struct Dialogs {
    std::function<void(Window&)> Login;
    /// Queues the command once the teacher's password was typed, or at once when there is none.
    std::function<void(Window&, const CommandInfo& confirmed)> TeacherPassword;
    /// The teacher's dialog for students, usage and the like.
    std::function<void(Window&)> Options;
    std::function<Ref<View>(Window&)> UserSettings;
    std::function<void(Window&)> AvatarEditor;
    /// The figure that an avatar's settings describe.
    std::function<Ref<NativeSprite>(View&, XmlDocument& settings, bool canBlink)> Avatar;
    /// The teacher's list of everything the current student did.
    std::function<void(Window&)> ResultsBrowser;
    /// How long the program was used, day by day.
    std::function<void(Window&)> UsageReport;
    /// Whether there is anything to report yet.
    std::function<bool()> HasUsage;

    std::function<Ref<ModalDialog>(Window&, Results&, bool forTeacher)> ViewResults;
    std::function<Ref<ModalDialog>(Window&, HubResult&, bool forTeacher)> ViewHubResults;
    /// The print job, which lives as long as somebody keeps it.
    std::function<Ref<Object>(Window&, Results&)> PrintResults;
    std::function<Ref<Object>(Window&, HubResult&)> PrintHubResults;

    std::function<void(Window&, const CommandInfo& onSuccess, const CommandInfo& onCancel)> HubLogin;
    /// Brings everything new to the hub before a log-off, then queues the command.
    std::function<void(Window&, const CommandInfo& finished)> HubLogoff;
    /// Fetches what the hub has for this device, then queues the command.
    std::function<void(Window&, const CommandInfo& finished, bool verified)> HubConnect;
    std::function<void(Window&, bool messageOnNoUpdate)> CheckForUpdate;
    std::function<void(Window&, Object* update)> DownloadUpdate;

    /// The names of those who log in; empty for the guest and for other events.
    std::function<void(UsageEvent, const QString& user)> NoteSession;
};

}
