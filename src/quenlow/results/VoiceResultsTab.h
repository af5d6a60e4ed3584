#pragma once

#include "results/ResultsTab.h"

namespace Quenlow {

class DefaultVisualFactory;
class PlaybackManager;
class Text;

/// Lists all that was answered by voice. A run can be heard as a whole, and answer by answer against another run.
class VoiceResultsTab : public ResultsTab {
public:
    void Init(Quenlow::TabControl& tabs, ResultsSource& source);

    bool HandleCommand(const CommandInfo& info) override;
    void OnUnselected() override;
    void Purge() override;

protected:
    ~VoiceResultsTab() override;

    void AddRow(Results& results) override;
    void OnSelectionChange() override;
    void OnDelete(ScrollListItem& row) override;

private:
    /// A row for each answer of a run; one that says so when the run's file is gone.
    void AddAnswers(ScrollListTreeItem& run);
    /// The run that is selected, or that holds the selected answer.
    Ref<ScrollListTreeItem> SelectedRun() const;
    void StartComparing(ScrollListTreeItem& run);
    void StopComparing();

    Ref<Button> _play, _compare;
    Ref<PlaybackManager> _playback;
    Ref<DefaultVisualFactory> _visuals;
    /// The run that others are compared with, while there is one. A list of its own shows it again.
    Ref<ScrollListTreeItem> _compared;
    Ref<ScrollList> _compareList;
    Ref<Text> _compareCaption;
    double _listHeight = 0;
};

}
