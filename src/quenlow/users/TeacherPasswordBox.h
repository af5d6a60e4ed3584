#pragma once

#include "controls/IInputBoxHandler.h"
#include "controls/InputBox.h"
#include "host/ScanType.h"
#include "users/Abandonment.h"

namespace Quenlow {

/// The lock before everything that is the teacher's. The right password queues a command; where no password is set, it
/// is queued at once, and the box is gone before anybody sees it. A device that belongs to an account on the hub asks
/// for the account's password, others for the teacher's. The account's may have been changed elsewhere: the hub knows.
class TeacherPasswordBox : public InputBox, public IInputBoxHandler {
public:
    void Init(Quenlow::Window& window, const CommandInfo& confirmed);

    /// Opens the lock of every device without a hub account, in small or capital letters; empty for none.
    static QString& MasterPassword();

    void OnInputText(const QString& input) override;
    void OnCancelInput() override {}
    bool VerifyInput(const QString& input, Ref<TextResource>& message) override;
    void OnFrame() override;
    void Purge() override;

protected:
    bool OnOk(const QString& input) override;

private:
    /// All that opens the lock; nothing when it stands open.
    static QStringList Passwords(const Quenlow::Window& window);
    bool Opens(const QString& input) const;
    static Engine::Routine AskHub(Ref<TeacherPasswordBox> box, QString input);
    void AddAccount(const QString& username);

    CommandInfo _confirmed;
    QStringList _passwords;
    /// What the student uses, while the box is open.
    ScanType _scanType = ScanType::Disabled;
    Abandonment _abandonment;
};

}
