#pragma once

#include "controls/ModalDialog.h"
#include "hub/HubRun.h"

namespace Quenlow {

class LoginSwitches;

/// Tells what the device and its account on the hub are exchanging. Students wait in front of it, so it never stays
/// without a way on: when there is no network, or when it takes long, it can be skipped. What wasn't sent goes next
/// time.
class HubConnect : public ModalDialog {
public:
    /// Before a log-off: sends what is new. Without news it closes at once, or in a family's account as soon as it has
    /// fetched what is new for the child.
    void Init(Quenlow::Window& window, const CommandInfo& finished);
    /// Brings students and device in step with the account. Unless it is `verified`, its password may have changed in
    /// the meantime.
    void Init(Quenlow::Window& window, const CommandInfo& finished, bool verified);
    /// What there is to do. A retry does all of it again.
    using Work = std::function<Engine::Routine(Ref<HubConnect> dialog, Ref<HubRun> run)>;
    /// Any other exchange. If there is a second command, it is queued in place of the first one when not everything
    /// could be done, and nobody is asked to try again.
    void Init(Quenlow::Window& window, const Work& work, const CommandInfo& finished,
              const CommandInfo& unfinished = {});

    void SetMessage(TextResource& message);
    /// Closes the dialog and goes on with the program.
    void Finish();
    bool HandleCommand(const CommandInfo& info) override;
    /// The exchange ends with the request that is underway, and touches nobody who logs in now.
    void Purge() override;

private:
    void Build(Quenlow::Window& window, const CommandInfo& finished);
    void Start();
    void Retry();
    static Engine::Routine Follow(Ref<HubConnect> dialog, Work work);
    void OnFailure();
    /// Goes on although something may be missing.
    void Skip();

    CommandInfo _finished, _unfinished;
    /// Who used the program before the exchange, which makes one student after another the current one.
    QString _user;
    Work _work;
    Ref<HubRun> _run;
    Ref<Text> _label;
    Ref<Button> _skip, _retry;
    Ref<LoginSwitches> _switches;
};

}
