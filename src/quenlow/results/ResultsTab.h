#pragma once

#include "controls/TabView.h"
#include "host/ICommandHandler.h"
#include "results/Results.h"

#include <vector>

namespace Quenlow {

class Button;
class ScrollList;
class ScrollListItem;
class ScrollListTreeItem;
class TextResource;

/// A page of the results browser: runs of one kind as a tree, with buttons beside it. One run can be deleted, and so
/// can all runs of a group.
class ResultsTab : public TabView, public ICommandHandler {
public:
    /// Without a user, as for the guest, there are no results.
    void Init(Quenlow::TabControl& tabs, UserIcon* user, Results::DataType type);

    bool HandleCommand(const CommandInfo& info) override;
    bool OnOk() override { return true; }

protected:
    ~ResultsTab() override;

    static constexpr double Gap = 24;
    static constexpr int PartZ = 100;

    /// In the column beside the list.
    Ref<Button> AddButton(TextResource* caption, TextResource* help, double y);
    const Ref<ScrollList>& List() const { return _list; }
    bool HasResults() const { return _hasResults; }

    /// Reads the runs and shows them.
    void LoadResults();
    void ShowResults(const std::vector<Ref<Results>>& results);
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
    void ShowIfEmpty();
    void AskToDelete();
    void DeleteSelected();

    Ref<UserIcon> _user;
    Results::DataType _type = Results::DataType::General;
    Ref<ScrollList> _list;
    bool _hasResults = false;
    Ref<Button> _delete, _deleteAll, _ok;
    CommandInfo _deleteConfirmed = CommandInfo::Create();
};

}
