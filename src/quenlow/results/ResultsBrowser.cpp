#include "results/ResultsBrowser.h"

#include "controls/CheckBox.h"
#include "controls/GelButton.h"
#include "controls/MessageBox.h"
#include "controls/ScrollList.h"
#include "controls/ScrollListTreeItem.h"
#include "framework/LookAndFeel.h"
#include "framework/StackPanel.h"
#include "framework/Text.h"
#include "host/Window.h"
#include "resources/SystemLanguage.h"
#include "results/XmlDataRepository.h"

#include <algorithm>

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr Size DialogSize(960, 700);
constexpr double Gap = 24;
constexpr double DateWidth = 300;
constexpr int PartZ = 100;

QString TimeOf(const Results& results) {
    return Results::ShortTimeString(results.StartTime);
}

QString DateAndTimeOf(const Results& results) {
    return Results::ShortDateString(results.StartTime) + ' ' + TimeOf(results);
}

/// The newest first, below its activity unless only dates count.
bool ComesBefore(const Results& a, const Results& b, bool byDate) {
    int order = 0;
    if (!byDate)
        order = a.Activity.localeAwareCompare(b.Activity);
    if (!byDate && order == 0)
        order = a.Category.localeAwareCompare(b.Category);
    return order != 0 ? order < 0 : a.StartTime > b.StartTime;
}

}

ResultsBrowser::~ResultsBrowser() = default;

void ResultsBrowser::Init(Quenlow::Window& window) {
    ModalDialog::Init(window, Texts::Results(), DialogSize.Width, DialogSize.Height);
    SetCloseButton(true);
    SetDefaultFont(LookAndFeel::Fonts::DialogText());
    const Rect client = ClientBounds();

    _ok = CreateAnswerButton(Answer::Ok);
    const double right = client.Right() - Gap - _ok->Width();
    _ok->Place(right, client.Bottom() - Gap - _ok->Height(), PartZ);
    _deleteAll = AddButton(Texts::DeleteAll(), Texts::HelpText::DeleteAllHelp(), _ok->Y() - Gap - _ok->Height());
    _delete = AddButton(Texts::Delete(), Texts::HelpText::DeleteHelp(), _deleteAll->Y() - Gap - _ok->Height());
    _view = AddButton(Texts::View(), Texts::HelpText::ViewHelp(), client.Y + Gap);

    _sortByDate = Make<CheckBox>(*this, Texts::SortByDate());
    _sortByDate->Place(right - Gap - _sortByDate->Width(), client.Bottom() - Gap - _sortByDate->Height(), PartZ);
    const double top = client.Y + Gap;
    _list = Make<ScrollList>(*this, right - client.X - 2 * Gap, _sortByDate->Y() - Gap / 2 - top);
    _list->Place(client.X + Gap, top, PartZ);
    _list->SetWantsTreeSelection(true);
    _list->SetDoubleClickHandler(_view);
    ListResults();
}

Ref<Button> ResultsBrowser::AddButton(TextResource* caption, TextResource* help, double y) {
    const Ref<Button> button = Make<GelButton>(*this, GelColor::Blue, ButtonStyle::Pill, caption);
    button->SetRolloverHelp(help);
    button->Place(_ok->X(), y, PartZ);
    return button;
}

// The list

void ResultsBrowser::ListResults() {
    _list->Clear();
    std::vector<Ref<Results>> all;
    if (const Ref<UserIcon>& user = Window()->User())
        all = XmlDataRepository::GetResults(*user, Results::DataType::General);
    const bool byDate = _sortByDate->Selected();
    std::ranges::stable_sort(all, [byDate](const auto& a, const auto& b) { return ComesBefore(*a, *b, byDate); });
    for (const Ref<Results>& results : all)
        AddRow(*results);
    _list->Expand();
    _list->EnsureItemVisible(0);
    OnSelectionChange();
}

void ResultsBrowser::AddRow(Results& results) {
    const Ref<ScrollListTreeItem> group = GroupOf(results);
    const double dateWidth = DateWidth - ScrollListItem::Indent() * group->TreeLevel();
    const Ref<ScrollListItem> row = Make<ScrollListItem>(*group, *ScoreLine(results, dateWidth), &results);
    row->SetDisplay(_sortByDate->Selected() ? TimeOf(results) : DateAndTimeOf(results));
}

Ref<ScrollListTreeItem> ResultsBrowser::GroupOf(const Results& results) {
    if (_sortByDate->Selected())
        return Group(nullptr, Results::ShortDateString(results.StartTime));
    Ref<ScrollListTreeItem> group = Group(nullptr, results.Activity);
    for (const QString& part : results.Category.split('/', Qt::SkipEmptyParts))
        group = Group(group, part);
    return group;
}

Ref<ScrollListTreeItem> ResultsBrowser::Group(ScrollListTreeItem* parent, const QString& name) {
    for (const Ref<ScrollListItem>& row : _list->Items())
        if (const Ref<ScrollListTreeItem> group = row.As<ScrollListTreeItem>();
            group && group->ParentItem().Get() == parent && group->Display() == name)
            return group;
    const Ref<TextResource> text = Make<TextResource>(name);
    return parent ? Make<ScrollListTreeItem>(*parent, text) : Make<ScrollListTreeItem>(*_list, text);
}

Ref<NativeSprite> ResultsBrowser::ScoreLine(const Results& results, double dateWidth) {
    if (_sortByDate->Selected()) {
        QStringList parts{results.Activity, results.Category, TimeOf(results), results.GetScoreString()};
        parts.removeAll(QString());
        return Make<Text>(*this, Make<TextResource>(parts.join(" - ")));
    }
    const Ref<StackPanel> line = Make<StackPanel>(*this, StackDirection::Horizontal, 0);
    line->Add(Make<Text>(*this, Make<TextResource>(DateAndTimeOf(results)), dateWidth, TextJustify::Left));
    line->Add(Make<Text>(*this, Make<TextResource>(results.GetScoreString())));
    return line;
}

Ref<Results> ResultsBrowser::SelectedResults() const {
    const Ref<ScrollListItem> row = _list->SelectedItem();
    return row ? row->Info().As<Results>() : nullptr;
}

void ResultsBrowser::OnSelectionChange() {
    const bool hasResults = _list->Count() > 0;
    if (!hasResults)
        Make<ScrollListItem>(*_list, Texts::NoResults());
    _list->SetWantsSelection(hasResults);
    _sortByDate->SetActive(hasResults);
    const bool isOne = bool(SelectedResults());
    _view->SetActive(isOne);
    _delete->SetActive(isOne);
    _deleteAll->SetActive(hasResults && !isOne && _list->SelectedItem());
}

// What the teacher does

bool ResultsBrowser::HandleCommand(const CommandInfo& info) {
    if (info == _ok->Command())
        Close();
    else if (info == _list->SelectionCommand())
        OnSelectionChange();
    else if (info == _sortByDate->SelectionCommand())
        ListResults();
    else if (info == _view->Command())
        Window()->ViewResults(*SelectedResults(), true);
    else if (info == _delete->Command() || info == _deleteAll->Command())
        AskToDelete();
    else if (info == _deleteConfirmed)
        DeleteSelected();
    else
        return ModalDialog::HandleCommand(info);
    return true;
}

void ResultsBrowser::AskToDelete() {
    const Ref<TextResource> question =
        SelectedResults() ? Texts::ConfirmDelete()->ReplaceText("{0}", _list->SelectedItem()->Display())
                          : Texts::ConfirmDeleteAll();
    const Ref<MessageBox> box = Make<MessageBox>(*Window(), Texts::DeleteResults(), question, _deleteConfirmed,
                                                 CommandInfo::Create(), MessageBox::Wording::OkCancel);
    // A student who works with a switch can't delete anything.
    box->RemoveButtonsFromScanning();
}

void ResultsBrowser::DeleteSelected() {
    Ref<ScrollListItem> row = _list->SelectedItem();
    if (!row)
        return;
    std::vector<Ref<ScrollListItem>> rows{row};
    if (const Ref<ScrollListTreeItem> group = row.As<ScrollListTreeItem>())
        rows = _list->DescendantsOf(*group);
    for (const Ref<ScrollListItem>& each : rows)
        if (const Ref<Results> results = each->Info().As<Results>())
            XmlDataRepository::Delete(*results);
    // Groups go with their last row.
    while (const Ref<ScrollListTreeItem> group = row->ParentItem()) {
        if (group->Children().size() > 1)
            break;
        row = group;
    }
    _list->Remove(row, true);
    OnSelectionChange();
}

}
