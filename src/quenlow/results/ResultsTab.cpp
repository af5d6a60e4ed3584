/*
 * Shows runs from a ResultsSource as a tree and lets the teacher delete one of them or a whole
 * group. LoadResults puts up a message and asks the source, whose callback hands the runs to
 * ShowResults. Deleting goes from a button through a question back to HandleCommand, then to the
 * source, which reports each run so that Remove can take out its row. The source may answer late,
 * so its callbacks hold the tab weakly and do nothing once it is gone. The delete buttons follow
 * the selection and are set again after each change of the list.
 */
#include "results/ResultsTab.h"

#include "controls/GelButton.h"
#include "controls/MessageBox.h"
#include "controls/ScrollList.h"
#include "controls/ScrollListTreeItem.h"
#include "controls/TabControl.h"
#include "host/Window.h"
#include "resources/SystemLanguage.h"
#include "results/ResultsSource.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

/// Below the list, for what else a page offers.
constexpr double Footer = 40;

}

ResultsTab::~ResultsTab() = default;

void ResultsTab::Init(Quenlow::TabControl& tabs, ResultsSource& source) {
    TabView::Init(tabs);
    SetDefaultFontColor(tabs.DefaultFontColor());
    _source = &source;
    // Comes first because the other buttons take their place and spacing from it, upwards. With a
    // height of 600, a gap of 10 and buttons 40 high, Ok stands at 550, Delete All at 500 and
    // Delete at 450.
    _ok = Make<GelButton>(*this, GelColor::Green, ButtonStyle::Pill, Texts::Ok());
    _ok->Place(Width() - Gap - _ok->Width(), Height() - Gap - _ok->Height(), PartZ);
    _deleteAll = AddButton(Texts::DeleteAll(), Texts::HelpText::DeleteAllHelp(), _ok->Y() - Gap - _ok->Height());
    _delete = AddButton(Texts::Delete(), Texts::HelpText::DeleteHelp(), _deleteAll->Y() - Gap - _ok->Height());
    _list = Make<ScrollList>(*this, _ok->X() - 2 * Gap, Height() - 2 * Gap - Footer);
    _list->Place(Gap, Gap, PartZ);
    _list->SetWantsTreeSelection(true);
}

Ref<Button> ResultsTab::AddButton(TextResource* caption, TextResource* help, double y) {
    const Ref<Button> button = Make<GelButton>(*this, GelColor::Blue, ButtonStyle::Pill, caption);
    button->SetRolloverHelp(help);
    button->Place(_ok->X(), y, PartZ);
    return button;
}

// The list

void ResultsTab::LoadResults() {
    // Must come before Load: a source may call back at once, and the message would then replace
    // the list.
    ShowMessage(Texts::LoadingResults());
    _source->Load([waiting = Weak<ResultsTab>(this)](const std::vector<Ref<Results>>* results) {
        const Ref<ResultsTab> tab = waiting.Live();
        if (!tab)
            return;
        if (!results)
            return tab->ShowMessage(Texts::ConnectionFailed());
        tab->_results = *results;
        tab->ShowResults();
    });
}

void ResultsTab::ShowResults() {
    if (_results.empty())
        return ShowMessage(Texts::NoResults());
    _list->Clear();
    Sort(_results);
    for (const Ref<Results>& results : _results)
        AddRow(*results);
    // The groups serve only while rows are added; if kept, the next filling would hang its rows on
    // groups of a cleared list.
    _groups.clear();
    _list->Expand();
    _list->EnsureItemVisible(0);
    _list->SetWantsSelection(true);
    OnSelectionChange();
}

void ResultsTab::ShowMessage(TextResource* message) {
    _list->Clear();
    Make<ScrollListItem>(*_list, message);
    // The message is a row too, and must not be selectable.
    _list->SetWantsSelection(false);
    OnSelectionChange();
}

Ref<ScrollListTreeItem> ResultsTab::GroupOf(const Results& results) {
    // Activity "Money" with category "Coins/Easy" gives Money, Coins, Easy from the top; an empty
    // category leaves just the activity.
    QStringList names = results.Category.split('/', Qt::SkipEmptyParts);
    names.prepend(results.Activity);
    if (_source->HasPrograms())
        names.prepend(results.ProgramTitle);
    Ref<ScrollListTreeItem> group;
    for (const QString& name : names)
        group = Group(group, name);
    return group;
}

Ref<ScrollListTreeItem> ResultsTab::Group(ScrollListTreeItem* parent, const QString& name) {
    // The parent is part of the key, so "Easy" may stand under two activities. A new key makes an
    // empty entry, which the reference fills.
    Ref<ScrollListTreeItem>& group = _groups[{parent, name}];
    if (!group) {
        const Ref<TextResource> text = Make<TextResource>(name);
        group = parent ? Make<ScrollListTreeItem>(*parent, text) : Make<ScrollListTreeItem>(*_list, text);
    }
    return group;
}

Ref<Results> ResultsTab::SelectedResults() const {
    const Ref<ScrollListItem> row = _list->SelectedItem();
    return row ? row->Info().As<Results>() : nullptr;
}

void ResultsTab::OnSelectionChange() {
    const Ref<ScrollListItem> row = _list->SelectedItem();
    _delete->SetActive(SelectedResults());
    // A group row carries no run, so at most one of the two buttons is active.
    _deleteAll->SetActive(row.As<ScrollListTreeItem>() && !row->Info());
}

// What the teacher does

bool ResultsTab::HandleCommand(const CommandInfo& info) {
    if (info == _ok->Command())
        TabControl()->Owner()->Close();
    else if (info == _list->SelectionCommand())
        OnSelectionChange();
    else if (info == _delete->Command() || info == _deleteAll->Command())
        AskToDelete();
    else if (info == _deleteConfirmed)
        DeleteSelected();
    else
        return false;
    return true;
}

QString ResultsTab::SelectedName() const {
    return _list->SelectedItem()->Display();
}

void ResultsTab::AskToDelete() {
    const Ref<TextResource> question =
        SelectedResults() ? Texts::ConfirmDelete()->ReplaceText("{0}", SelectedName()) : Texts::ConfirmDeleteAll();
    // OK sends _deleteConfirmed; the cancel command is new and matches nothing in HandleCommand.
    const Ref<MessageBox> box = Make<MessageBox>(*Window(), Texts::DeleteResults(), question, _deleteConfirmed,
                                                 CommandInfo::Create(), MessageBox::Wording::OkCancel);
    // A student who works with a switch can't delete anything.
    box->RemoveButtonsFromScanning();
}

void ResultsTab::DeleteSelected() {
    Ref<ScrollListItem> row = _list->SelectedItem();
    if (!row)
        return;
    OnDelete(*row);
    std::vector<Ref<ScrollListItem>> rows{row};
    // A group stands for everything below it; subgroups among the rows carry no run and are passed
    // over in the loop.
    if (const Ref<ScrollListTreeItem> group = row.As<ScrollListTreeItem>(); group && !SelectedResults())
        rows = _list->DescendantsOf(*group);
    std::vector<Ref<Results>> runs;
    for (const Ref<ScrollListItem>& each : rows)
        if (const Ref<Results> results = each->Info().As<Results>())
            runs.push_back(results);
    // However many stay, the teacher hears of it once.
    const auto isTold = std::make_shared<bool>(false);
    _source->Delete(runs, [waiting = Weak<ResultsTab>(this), isTold](Results& run, bool isGone) {
        const Ref<ResultsTab> tab = waiting.Live();
        if (tab && isGone)
            tab->Remove(run);
        else if (tab && !std::exchange(*isTold, true))
            Make<MessageBox>(*tab->Window(), Texts::DeleteResults(), Texts::ConnectionFailed());
    });
}

void ResultsTab::Remove(const Results& results) {
    Ref<ScrollListItem> row = _list->FindItemByInfo(results);
    if (!row)
        return;
    std::erase_if(_results, [&](const Ref<Results>& each) { return each == &results; });
    if (_results.empty())
        return ShowMessage(Texts::NoResults());
    // Groups go with their last row.
    while (const Ref<ScrollListTreeItem> group = row->ParentItem()) {
        // If Money holds only Coins, and Coins only this run, the climb ends at Money and the
        // whole branch goes; with a second child in Money, only Coins goes.
        if (group->Children().size() > 1)
            break;
        row = group;
    }
    _list->Remove(row, true);
    OnSelectionChange();
}

}
