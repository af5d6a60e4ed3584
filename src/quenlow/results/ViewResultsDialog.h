#pragma once

#include "controls/ModalDialog.h"

namespace Quenlow {

class IVisualFactory;
class PlaybackManager;
class Results;

/// Shows what a student did in one run of an activity: to him when a quiz is over, and to the teacher later.
class ViewResultsDialog : public ModalDialog {
public:
    /// With a command, which OK queues, OK is the only way out. Without a factory the answers have their usual look.
    void Init(Quenlow::Window& window, Results& results, bool forTeacher, IVisualFactory* visualFactory = nullptr,
              const CommandInfo& okCommand = {});

    /// Queued when the dialog closes, in whatever way.
    const CommandInfo& FinishCommand() const { return _finishCommand; }
    void SetFinishCommand(const CommandInfo& command) { _finishCommand = command; }

    virtual void PrintResults();
    bool HandleCommand(const CommandInfo& info) override;
    void Close() override;

protected:
    ~ViewResultsDialog() override;

private:
    /// What the rows and their commands are about.
    Ref<Results> _results;
    Ref<Button> _ok;
    /// Only the teacher can print.
    Ref<Button> _print;
    CommandInfo _okCommand, _finishCommand;
    Ref<PlaybackManager> _playback;
};

}
