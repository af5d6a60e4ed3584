#pragma once

#include "controls/ModalDialog.h"
#include "users/Abandonment.h"

namespace Quenlow {

class CheckBox;
class DropList;
class TextBox;
class UserIcon;

/// What the teacher sets up on a device: its students, with their settings and results, and the rules for logging in.
/// Whoever is chosen here is the window's user. The rules are saved when the dialog closes, which leads back to the
/// log-in.
class OptionsDialog : public ModalDialog {
public:
    void Init(Quenlow::Window& window);

    bool HandleCommand(const CommandInfo& info) override;
    void OnFrame() override;
    /// A dialog above this one has closed: there may be another student, another picture, or no usage data any more.
    void OnActivate() override;

protected:
    /// Saves the rules, unless the teacher must be asked something first.
    bool OnClosing() override;
    void OnNewModal(ModalDialog& opened) override;

private:
    void AddErrorLogButton();
    void AddStudents();
    void AddStudentButtons(const Rect& frame);
    void AddHubLogo(const Rect& frame);
    void AddRules(double y);

    void ListStudents();
    Ref<UserIcon> Chosen() const;
    void OnStudentChosen();
    void ShowStudent();
    void DeleteStudent();

    /// Makes those rules available that are of any effect now.
    void UpdateRules();
    void UpdateUsage();
    void RemovePassword();
    /// Closes the dialog with all that was opened from it. What is half typed is forgotten.
    void CloseAbandoned();

    bool HandleHubCommand(const CommandInfo& info);
    void LeaveHub();

    Ref<DropList> _students;
    Ref<NativeSprite> _picture;
    Rect _pictureFrame;
    Ref<Button> _settings, _ok;
    Ref<CheckBox> _typeName, _guestLogins, _trackUsage;

    // Null on a device that belongs to an account on the hub, which looks after all this, and in programs without it.
    Ref<Button> _add, _delete, _results, _usage;
    Ref<TextBox> _password;
    Ref<CheckBox> _secureLogout;
    const CommandInfo _deleteConfirmed = CommandInfo::Create(), _removePassword = CommandInfo::Create();

    /// Logs in to the hub or out. Null in programs without one.
    Ref<Button> _hub;
    const CommandInfo _hubLoggedIn = CommandInfo::Create(), _hubLogoutConfirmed = CommandInfo::Create();

    Abandonment _abandonment;
    /// Moves while somebody is there.
    Point _lastPointer;
};

}
