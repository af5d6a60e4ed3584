#pragma once

#include "results/ResultsTab.h"

namespace Quenlow {

class CheckBox;

/// Lists all that was answered by hand, by activity or by day. Each run can be looked at and printed.
class GeneralResultsTab : public ResultsTab {
public:
    void Init(Quenlow::TabControl& tabs, ResultsSource& source);

    bool HandleCommand(const CommandInfo& info) override;

protected:
    ~GeneralResultsTab() override;

    void Sort(std::vector<Ref<Results>>& results) const override;
    void AddRow(Results& results) override;
    Ref<ScrollListTreeItem> GroupOf(const Results& results) override;
    void OnSelectionChange() override;
    QString SelectedName() const override;

private:
    Ref<NativeSprite> ScoreLine(const Results& results, double dateWidth);

    Ref<Button> _view, _print;
    Ref<CheckBox> _sortByDate;
};

}
