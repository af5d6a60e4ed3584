/*
 * Fills a list with runs, grouped by activity or by day, and hands the selected one to the source
 * for viewing or printing. One check box decides the grouping. Sorting, grouping, the text of a
 * row and the name of the selection each read it afresh, so they must keep treating it alike.
 * Toggling it changes no data: its command has the list shown again through ShowResults.
 */
#include "results/GeneralResultsTab.h"

#include "controls/Button.h"
#include "controls/CheckBox.h"
#include "controls/ScrollList.h"
#include "controls/ScrollListTreeItem.h"
#include "framework/StackPanel.h"
#include "framework/Text.h"
#include "host/Window.h"
#include "resources/SystemLanguage.h"
#include "results/ResultsSource.h"

#include <algorithm>

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr double DateWidth = 300;

/// Without the empty ones.
QString Join(QStringList parts) {
    // In Qt a null string equals an empty one, so both kinds go and no separator stands without a
    // text beside it.
    parts.removeAll(QString());
    return parts.join(" - ");
}

}

GeneralResultsTab::~GeneralResultsTab() = default;

void GeneralResultsTab::Init(Quenlow::TabControl& tabs, ResultsSource& source) {
    ResultsTab::Init(tabs, source);
    _view = AddButton(Texts::View(), Texts::HelpText::ViewHelp(), Gap);
    _print = AddButton(Texts::Print(), Texts::HelpText::PrintHelp(), _view->Bounds().Bottom() + Gap);
    List()->SetDoubleClickHandler(_view);
    _sortByDate = Make<CheckBox>(*this, Texts::SortByDate());
    _sortByDate->Place(List()->Bounds().Right() - _sortByDate->Width(), Height() - Gap - _sortByDate->Height(), PartZ);
    // Comes last: the overrides for rows and selection use the check box and the buttons without a
    // null check, should the list be filled at once.
    LoadResults();
}

void GeneralResultsTab::Sort(std::vector<Ref<Results>>& results) const {
    // The newest first, below its activity unless only dates count.
    const auto nameOf = [](const Results& each) { return each.ProgramTitle + ' ' + each.GetSortString(); };
    // With the box selected every comparison of names counts as 0 and the start time alone
    // decides. Otherwise runs at 9:00 and 10:00 of one activity stay together, the one of 10:00
    // first.
    std::ranges::stable_sort(results, [&, byDate = _sortByDate->Selected()](const auto& a, const auto& b) {
        const int order = byDate ? 0 : nameOf(*a).localeAwareCompare(nameOf(*b));
        return order != 0 ? order < 0 : a->StartTime > b->StartTime;
    });
}

void GeneralResultsTab::AddRow(Results& results) {
    const Ref<ScrollListTreeItem> group = GroupOf(results);
    // Deeper rows begin further right, so their date column shrinks by as much and the scores stay
    // aligned. With an indent of 20, a group at level 2 leaves 300 - 40 = 260.
    const double dateWidth = DateWidth - ScrollListItem::Indent() * group->TreeLevel();
    const Ref<ScrollListItem> row = Make<ScrollListItem>(*group, *ScoreLine(results, dateWidth), &results);
    row->SetDisplay(_sortByDate->Selected() ? Results::ShortTimeString(results.StartTime)
                                            : results.GetDateString(true));
}

Ref<ScrollListTreeItem> GeneralResultsTab::GroupOf(const Results& results) {
    return _sortByDate->Selected() ? Group(nullptr, results.GetDateString(false)) : ResultsTab::GroupOf(results);
}

Ref<NativeSprite> GeneralResultsTab::ScoreLine(const Results& results, double dateWidth) {
    if (_sortByDate->Selected()) {
        // An empty title is dropped by Join, so sources without programs of their own get no gap
        // here.
        const QString program = Source()->HasPrograms() ? results.ProgramTitle : QString();
        const QString time = Results::ShortTimeString(results.StartTime);
        return Make<Text>(*this, Make<TextResource>(Join(
                                     {program, results.Activity, results.Category, time, results.GetScoreString()})));
    }
    const Ref<StackPanel> line = Make<StackPanel>(*this, StackDirection::Horizontal, 0);
    line->Add(Make<Text>(*this, Make<TextResource>(results.GetDateString(true)), dateWidth, TextJustify::Left));
    line->Add(Make<Text>(*this, Make<TextResource>(results.GetScoreString())));
    return line;
}

void GeneralResultsTab::OnSelectionChange() {
    ResultsTab::OnSelectionChange();
    for (const Ref<Button>& button : {_view, _print})
        button->SetActive(SelectedResults());
    _sortByDate->SetActive(HasResults());
}

QString GeneralResultsTab::SelectedName() const {
    if (!_sortByDate->Selected())
        return ResultsTab::SelectedName();
    // By date, a run must be selected when this is called, since the result is used unchecked.
    const Ref<Results> results = SelectedResults();
    return Join({results->Activity, results->Category, results->GetDateString(true)});
}

bool GeneralResultsTab::HandleCommand(const CommandInfo& info) {
    // Without a selection, the commands of both buttons go on to the base class, while the check
    // box still works.
    const Ref<Results> selected = SelectedResults();
    if (selected && info == _view->Command())
        Source()->View(*Window(), *selected);
    else if (selected && info == _print->Command())
        Source()->Print(*Window(), *selected);
    else if (info == _sortByDate->SelectionCommand())
        ShowResults();
    else
        return ResultsTab::HandleCommand(info);
    return true;
}

}
