#pragma once

#include "controls/TabView.h"
#include "host/ICommandHandler.h"
#include "results/Results.h"

#include <map>
#include <vector>

namespace Quenlow {

class Button;
class ModalDialog;
class ResultsSource;
class ScrollList;
class ScrollListItem;
class ScrollListTreeItem;
class TextResource;

/// A page of the results browser: runs of one kind as a tree, with buttons beside it. One run can be deleted, and so
/// can all runs of a group.
class ResultsTab : public TabView, public ICommandHandler {
public:
    void Init(Quenlow::TabControl& tabs, ResultsSource& source);

    bool HandleCommand(const CommandInfo& info) override;
    bool OnOk() override { return true; }

protected:
    ~ResultsTab() override;

    static constexpr double Gap = 24;
    static constexpr int PartZ = 100;

    /// In the column beside the list.
    Ref<Button> AddButton(TextResource* caption, TextResource* help, double y);
    const Ref<ScrollList>& List() const { return _list; }
    bool HasResults() const { return !_results.empty(); }
    const Ref<ResultsSource>& Source() const { return _source; }

    /// Has the runs brought, and shows them when they are there.
    void LoadResults();
    void ShowResults();
    virtual void Sort(std::vector<Ref<Results>>&) const {}
    virtual void AddRow(Results& results) = 0;
    /// The row of a tree below which the run belongs; made when it is missing.
    virtual Ref<ScrollListTreeItem> GroupOf(const Results& results);
    Ref<ScrollListTreeItem> Group(ScrollListTreeItem* parent, const QString& name);

    Ref<Results> SelectedResults() const;
    /// Something else was selected, or there are no results any more: switches the buttons.
    virtual void OnSelectionChange();
    /// What the question before a deletion calls the selected run.
    virtual QString SelectedName() const;
    /// The selected row is about to go, with all below it.
    virtual void OnDelete(ScrollListItem&) {}

private:
    /// In place of the runs.
    void ShowMessage(TextResource* message);
    void AskToDelete();
    void DeleteSelected();
    /// Takes a run out of the list that is gone where it came from.
    void Remove(const Results& results);

    Ref<ResultsSource> _source;
    std::vector<Ref<Results>> _results;
    Ref<ScrollList> _list;
    /// While the list is being filled: its groups by their names and the groups that they are in.
    std::map<std::pair<Ref<ScrollListTreeItem>, QString>, Ref<ScrollListTreeItem>> _groups;
    Ref<Button> _delete, _deleteAll, _ok;
    CommandInfo _deleteConfirmed = CommandInfo::Create();
};

}
