#pragma once

#include "core/Ref.h"
#include "host/ICommandHandler.h"

#include <deque>
#include <vector>

namespace Quenlow {

class ResultSound;
class ScrollListItem;
class ScrollListTreeItem;
class Sound;
class View;

/// Plays recorded answers, one at a time, and tells when a recording is missing. From a list it plays a whole run, each
/// answer after the other, as a teacher listens through it; what is heard is selected in the list.
class PlaybackManager : public Object, public ICommandHandler {
public:
    void Init(View& owner);

    /// Plays this answer only.
    void Play(ResultSound* answer);
    /// Plays what stands in a row: an answer, or all those of a run. The row that plays already begins anew, and what
    /// follows it stays.
    void Play(ScrollListItem* row);
    /// Plays the whole run that the row's answer belongs to.
    void PlayAll(const ScrollListItem& row);
    void Stop();
    /// Whether it was the manager that selected the row, and not somebody who wants to hear something else.
    bool HasSelected(const ScrollListItem* row) const;

    /// Another run, in another list: from now on each answer is followed by that run's answer to the same question.
    void SetComparison(ScrollListTreeItem* run);

    bool HandleCommand(const CommandInfo& command) override;

protected:
    ~PlaybackManager() override;

private:
    /// Adds an answer to what will be played; rows that hold none are passed over.
    void Add(ScrollListItem& row);
    Ref<ScrollListItem> GetComparison(const ScrollListItem& row) const;
    void PlayNext();
    /// Without a recording everything ends with a message.
    void Start(ResultSound* answer);

    Weak<View> _owner;
    Weak<ScrollListTreeItem> _comparison;
    Ref<ScrollListItem> _current;
    std::deque<Ref<ScrollListItem>> _waiting;
    std::vector<Ref<ScrollListItem>> _selected;
    Ref<Sound> _sound;
    /// Comes when the recording is over. Each has its own, so that one that comes late means nothing.
    CommandInfo _finished;
};

}
