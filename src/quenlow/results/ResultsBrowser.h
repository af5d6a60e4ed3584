#pragma once

#include "controls/ModalDialog.h"

namespace Quenlow {

class CheckBox;
class Results;
class ScrollList;
class ScrollListItem;
class ScrollListTreeItem;

/// The teacher's list of all that the current student did, by activity or by day. Each run of an activity can be looked
/// at or deleted, and so can all runs of a group.
class ResultsBrowser : public ModalDialog {
public:
    void Init(Quenlow::Window& window);

    bool HandleCommand(const CommandInfo& info) override;

protected:
    ~ResultsBrowser() override;

private:
    Ref<Button> AddButton(TextResource* caption, TextResource* help, double y);
    void ListResults();
    void AddRow(Results& results);
    /// The row of a tree below which the run belongs; made when it is missing.
    Ref<ScrollListTreeItem> GroupOf(const Results& results);
    Ref<ScrollListTreeItem> Group(ScrollListTreeItem* parent, const QString& name);
    Ref<NativeSprite> ScoreLine(const Results& results, double dateWidth);

    Ref<Results> SelectedResults() const;
    void OnSelectionChange();
    void AskToDelete();
    void DeleteSelected();

    Ref<ScrollList> _list;
    Ref<CheckBox> _sortByDate;
    Ref<Button> _view, _delete, _deleteAll, _ok;
    CommandInfo _deleteConfirmed = CommandInfo::Create();
};

}
