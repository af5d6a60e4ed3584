/*
 * Plays recordings from a queue. Playing a row fills the queue; PlayNext takes the first row,
 * selects it in its list and starts its sound. The end of a sound comes back as a command, which
 * HandleCommand answers with PlayNext until the queue is empty and Stop clears all state. Start
 * also serves single answers that have no row.
 */
#include "results/PlaybackManager.h"

#include "controls/MessageBox.h"
#include "controls/ScrollList.h"
#include "controls/ScrollListTreeItem.h"
#include "host/EventManager.h"
#include "host/Window.h"
#include "resources/Sound.h"
#include "resources/SystemLanguage.h"
#include "results/ResultSound.h"
#include "results/Results.h"

#include <algorithm>

namespace Quenlow {

PlaybackManager::~PlaybackManager() = default;

void PlaybackManager::Init(View& owner) {
    _owner = &owner;
    owner.Window()->EventManager()->AddLink(this);
}

void PlaybackManager::Play(ResultSound* answer) {
    Stop();
    Start(answer);
}

void PlaybackManager::Play(ScrollListItem* row) {
    if (!row)
        return;
    // Only the sound starts anew; Stop would empty the queue.
    if (row == _current) {
        Start(row->Info().As<ResultSound>());
        return;
    }
    Stop();
    // Must follow Stop, which clears this list.
    _selected.push_back(row);
    const Ref<ScrollListTreeItem> run = Ref<ScrollListItem>(row).As<ScrollListTreeItem>();
    if (!run || !run->Info().As<Results>())
        Add(*row);
    else
        for (const Ref<ScrollListItem>& answer : run->Children())
            Add(*answer);
    // Nothing playable was found, so Start is left to show its message.
    if (_waiting.empty())
        Start(nullptr);
    else
        PlayNext();
}

void PlaybackManager::PlayAll(const ScrollListItem& row) {
    if (const Ref<ScrollListTreeItem> run = row.ParentItem(); run && run->Info().As<Results>())
        Play(run);
}

void PlaybackManager::Stop() {
    // The member is emptied first, so that whatever Purge sets off finds no sound here.
    if (const Ref<Sound> sound = std::exchange(_sound, nullptr))
        sound->Purge();
    _finished = {};
    _current = nullptr;
    _waiting.clear();
    _selected.clear();
}

bool PlaybackManager::HasSelected(const ScrollListItem* row) const {
    return std::ranges::count(_selected, row, &Ref<ScrollListItem>::Get) > 0;
}

void PlaybackManager::SetComparison(ScrollListTreeItem* run) {
    _comparison = run;
}

void PlaybackManager::Add(ScrollListItem& row) {
    if (!row.Info().As<ResultSound>())
        return;
    // The other run's answer goes right behind its own, so two runs are heard as a1, b1, a2, b2.
    _waiting.push_back(&row);
    if (const Ref<ScrollListItem> other = GetComparison(row))
        _waiting.push_back(other);
}

Ref<ScrollListItem> PlaybackManager::GetComparison(const ScrollListItem& row) const {
    const Ref<ScrollListTreeItem> run = _comparison.Live(), own = row.ParentItem();
    // A run isn't compared with itself, nor with another in the same list.
    if (!run || !own || run->List() == row.List() || run->Info() == own->Info())
        return nullptr;
    const QString question = row.Info().As<ResultItem>()->ToString();
    const auto answersIt = [&question](const Ref<ScrollListItem>& other) {
        const Ref<ResultSound> answer = other ? other->Info().As<ResultSound>() : nullptr;
        return answer && answer->ToString() == question;
    };
    // The same question may come several times.
    if (const Ref<ScrollListItem> beside = run->ChildAt(own->IndexOf(&row)); answersIt(beside))
        return beside;
    // Reached only if the row at the same place has another question. Looking there first pairs a
    // question that stands at places 0 and 2 correctly, where a search would find place 0 both
    // times.
    const std::vector<Ref<ScrollListItem>> others = run->Children();
    const auto found = std::ranges::find_if(others, answersIt);
    return found == others.end() ? nullptr : *found;
}

void PlaybackManager::PlayNext() {
    if (_waiting.empty())
        return Stop();
    _current = _waiting.front();
    _waiting.pop_front();
    // Noted before the list selects the row, so that HasSelected is already true for anyone who
    // reacts to the selection.
    _selected.push_back(_current);
    if (const Ref<ScrollList> list = _current->List())
        list->SetSelectedItem(_current);
    Start(_current->Info().As<ResultSound>());
}

void PlaybackManager::Start(ResultSound* answer) {
    if (const Ref<Sound> before = std::exchange(_sound, nullptr))
        before->Purge();
    const Ref<View> owner = _owner.Live();
    if (!owner)
        return;
    _sound = answer ? answer->Load(*owner) : nullptr;
    if (!_sound) {
        // Clears the queue before the message, so that nothing plays on after it.
        Stop();
        Make<MessageBox>(*owner->Window(), SystemLanguage::Teacher::BadSoundTitle(),
                         SystemLanguage::Teacher::BadSound());
        return;
    }
    // Set before playing, so that even a very short sound ends with the right command.
    _finished = CommandInfo::Create();
    _sound->SetFinishCommand(_finished);
    _sound->Play();
}

bool PlaybackManager::HandleCommand(const CommandInfo& command) {
    // With nothing playing the command is empty, and an empty one must not count as a match.
    if (!_finished || command != _finished)
        return false;
    PlayNext();
    return true;
}

}
