#pragma once

#include "controls/ModalDialog.h"

namespace Quenlow {

class IVisualFactory;
class Results;
class Sound;

/// Shows what a student did in one run of an activity: to him when a quiz is over, and to the teacher later.
class ViewResultsDialog : public ModalDialog {
public:
    /// With a command, which OK queues, OK is the only way out. Without a factory the answers have their usual look.
    void Init(Quenlow::Window& window, Results& results, bool forTeacher, IVisualFactory* visualFactory = nullptr,
              const CommandInfo& okCommand = {});

    bool HandleCommand(const CommandInfo& info) override;

protected:
    ~ViewResultsDialog() override;

private:
    void Play(Sound* recording);

    /// What the rows and their commands are about.
    Ref<Results> _results;
    Ref<Button> _ok;
    CommandInfo _okCommand;
    Ref<Sound> _playingSound;
};

}
