/*
 * Lists runs as a tree with their answers below them, and plays runs and answers through one
 * PlaybackManager. Compare works in two presses: the first remembers the selected run, shows a
 * copy of it in a second list and hands that copy to the playback, and the next one ends the
 * comparison. Whether `_compared` is set tells which of the two states holds. StopComparing
 * restores the plain state and also sets it up at the start, so both states must be kept in step
 * there and in StartComparing.
 */
#include "results/VoiceResultsTab.h"

#include "controls/Button.h"
#include "controls/ScrollList.h"
#include "controls/ScrollListTreeItem.h"
#include "framework/LookAndFeel.h"
#include "framework/Text.h"
#include "resources/SystemLanguage.h"
#include "results/DefaultVisualFactory.h"
#include "results/PlaybackManager.h"
#include "results/ResultSound.h"
#include "results/XmlDataRepository.h"

#include <algorithm>

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

}

VoiceResultsTab::~VoiceResultsTab() = default;

void VoiceResultsTab::Init(Quenlow::TabControl& tabs, ResultsSource& source) {
    ResultsTab::Init(tabs, source);
    _playback = Make<PlaybackManager>(*this);
    _visuals = Make<DefaultVisualFactory>(*this);
    _play = AddButton(Texts::Play(), Texts::HelpText::PlayHelp(), Gap);
    _compare = AddButton(Texts::Compare(), Texts::HelpText::CompareHelp(), _play->Bounds().Bottom() + Gap);

    List()->SetHeight(Height() - 2 * Gap);
    const Rect all = List()->Bounds();
    _listHeight = all.Height;
    _compareCaption = Make<Text>(*this, TextResource::Space());
    // With a height of 500, a caption of 20 and a Gap of 10, the lower list gets 235. The caption
    // then starts 25 above it, and StartComparing leaves the upper list 500 - 235 - 25 - 10 = 230.
    const double half = (all.Height - _compareCaption->Height() - Gap) / 2;
    _compareList = Make<ScrollList>(*this, all.Width, half);
    _compareList->Place(all.X, all.Bottom() - half, PartZ);
    _compareList->SetWantsSelection(false);
    _compareCaption->Place(all.X, _compareList->Y() - 1.25 * _compareCaption->Height(), PartZ);
    // Sets the state without a comparison, for which the playback, the second list, its caption
    // and `_listHeight` must be there already.
    StopComparing();
    LoadResults();
}

// The list

void VoiceResultsTab::AddRow(Results& results) {
    const Ref<TextResource> date = Make<TextResource>(results.GetDateString(true));
    AddAnswers(*Make<ScrollListTreeItem>(*GroupOf(results), date, &results));
}

void VoiceResultsTab::AddAnswers(ScrollListTreeItem& run) {
    const Ref<Results> results = run.Info().As<Results>();
    // The line of text that stands in for the answers gets no info, and so SelectedRun finds no
    // run for it.
    if (!XmlDataRepository::ResultsExist(*results)) {
        Make<ScrollListItem>(run, Texts::Loading());
        return;
    }
    results->Load();
    // The further in a run stands, the narrower its answers: a list 600 wide with an indent of 20
    // leaves 600 - 20 * 3 = 540 at level 1. Deep nesting or a narrow list still leaves 50.
    const double width = std::max(50.0, List()->Width() - ScrollListItem::Indent() * (run.TreeLevel() + 2));
    for (const Ref<ResultItem>& item : results->Items()) {
        const Ref<ScrollListItem> row = Make<ScrollListItem>(run, *_visuals->GetVisual(*item, width), item.Get());
        // The button that plays it must feel the finger.
        row->Visual()->SetIgnoreMouse(false);
    }
}

Ref<ScrollListTreeItem> VoiceResultsTab::SelectedRun() const {
    const Ref<ScrollListItem> row = List()->SelectedItem();
    if (!row || !row->Info())
        return nullptr;
    // A run stands for itself, an answer for the run above it.
    return SelectedResults() ? row.As<ScrollListTreeItem>() : row->ParentItem();
}

void VoiceResultsTab::OnSelectionChange() {
    ResultsTab::OnSelectionChange();
    if (!_playback->HasSelected(List()->SelectedItem()))
        _playback->Stop();
    // A line of text has nothing to play.
    const Ref<ScrollListItem> row = List()->SelectedItem();
    const bool isHeard = SelectedResults() || (row && row->Info().As<ResultSound>());
    const Ref<ScrollListTreeItem> run = isHeard ? SelectedRun() : nullptr;
    _play->SetActive(run);
    const Ref<ScrollListTreeItem> group = run ? run->ParentItem() : nullptr;
    // Stays active during a comparison, as the same button ends it. Otherwise the group must hold
    // a second run to compare with.
    _compare->SetActive(_compared || (group && group->Children().size() > 1));
}

// Hearing

void VoiceResultsTab::StartComparing(ScrollListTreeItem& run) {
    _compared = &run;
    run.SetForeground(Colors::Red());
    // The next press chooses what is compared with it.
    List()->SetSelectedItem(nullptr);
    _compare->SetBackColor(LookAndFeel::Colors::ThemeYellow());
    // The copy shares the results of the run but gets rows of its own, since the run stays where
    // it is in the upper list.
    const Ref<ScrollListTreeItem> copy =
        Make<ScrollListTreeItem>(*_compareList, Make<TextResource>(run.Display()), run.Info().Get());
    AddAnswers(*copy);
    copy->Expand();
    _playback->SetComparison(copy);
    _compareCaption->SetValue(Texts::CompareTo()->ReplaceText("{0}", run.Display()));
    List()->SetHeight(_compareCaption->Y() - Gap - List()->Y());
    for (const Ref<NativeSprite>& part : {Ref<NativeSprite>(_compareList), Ref<NativeSprite>(_compareCaption)})
        part->SetVisible(true);
}

void VoiceResultsTab::StopComparing() {
    _playback->Stop();
    // The playback lets go of the copy before Clear() takes it out of the list.
    _playback->SetComparison(nullptr);
    // Null when nothing was compared, as on the call from Init.
    if (const Ref<ScrollListTreeItem> run = std::exchange(_compared, nullptr))
        run->SetForeground({});
    _compareList->Clear();
    _compare->SetBackColor(LookAndFeel::Colors::ThemeBlue());
    List()->SetHeight(_listHeight);
    for (const Ref<NativeSprite>& part : {Ref<NativeSprite>(_compareList), Ref<NativeSprite>(_compareCaption)})
        part->SetVisible(false);
}

void VoiceResultsTab::OnDelete(ScrollListItem& row) {
    _playback->Stop();
    const auto* group = dynamic_cast<ScrollListTreeItem*>(&row);
    // When a whole group goes, the row passed here is the group's, so its children must be
    // searched for the compared run.
    if (_compared && (_compared == &row || (group && group->ChildrenContains(_compared))))
        StopComparing();
}

void VoiceResultsTab::OnUnselected() {
    _playback->Stop();
}

void VoiceResultsTab::Purge() {
    _playback->Stop();
    ResultsTab::Purge();
}

bool VoiceResultsTab::HandleCommand(const CommandInfo& info) {
    // Compare starts a comparison when there is none and a run is selected; during one the
    // selection doesn't matter and the press ends it. Sounds of single answers are left to the
    // base class while this tab is hidden.
    if (info == _play->Command())
        _playback->Play(List()->SelectedItem());
    else if (info == _compare->Command() && !_compared && SelectedRun())
        StartComparing(*SelectedRun());
    else if (info == _compare->Command())
        StopComparing();
    else if (info == Results::PlayResults() && Visible())
        _playback->Play(info.As<ResultSound>());
    else
        return ResultsTab::HandleCommand(info);
    return true;
}

}
