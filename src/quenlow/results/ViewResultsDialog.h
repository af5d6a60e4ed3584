#pragma once

#include "controls/ModalDialog.h"

namespace Quenlow {

class Header;
class IVisualFactory;
class PlaybackManager;
class Results;
class ScrollList;

/// Shows what a student did in one run of an activity: to him when a quiz is over, and to the teacher later.
class ViewResultsDialog : public ModalDialog {
public:
    /// With a command, which OK queues, OK is the only way out. Without a factory the answers have their usual look.
    void Init(Quenlow::Window& window, Results& results, bool forTeacher, IVisualFactory* visualFactory = nullptr,
              const CommandInfo& okCommand = {});

    /// Shows them anew, with answers that have come since.
    void ShowResults();
    /// In place of answers that aren't there.
    void ShowMessage(TextResource* message);

    /// Queued when the dialog closes, in whatever way.
    const CommandInfo& FinishCommand() const { return _finishCommand; }
    void SetFinishCommand(const CommandInfo& command) { _finishCommand = command; }

    virtual void PrintResults();
    bool HandleCommand(const CommandInfo& info) override;
    void Close() override;

protected:
    ~ViewResultsDialog() override;

private:
    /// The header, and an empty list below it that takes the room down to the buttons.
    void LayOut();

    /// What the rows and their commands are about.
    Ref<Results> _results;
    Ref<IVisualFactory> _visualFactory;
    Ref<Header> _header;
    Ref<ScrollList> _list;
    Ref<Button> _ok;
    /// Only the teacher can print.
    Ref<Button> _print;
    CommandInfo _okCommand, _finishCommand;
    Ref<PlaybackManager> _playback;
};

}
