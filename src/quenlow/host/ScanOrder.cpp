/*
 * Keeps the student's place as a stack of levels, the outermost group first and the entered ones
 * above it. Each call lists the stops of a level anew from the groups, so changes on the page
 * count at once. Next moves on in the top level and drops it when its rounds are over; GoTo moves
 * the place to a given item. Start has to come first: without a level, Enter does nothing and Next
 * finds nothing.
 */
#include "host/ScanOrder.h"

#include <algorithm>

namespace Quenlow {

namespace {

/// A group that holds nothing but one other group stands for that one.
Ref<ScanGroup> Outermost(Ref<ScanGroup> group) {
    // If a page holds only a group of five buttons, scanning begins with the five buttons, not
    // with one frame around them.
    while (group && group->WantsToScan()) {
        const std::vector<Ref<IScannable>> members = group->List();
        const Ref<ScanGroup> only = members.size() == 1 ? members[0].As<ScanGroup>() : nullptr;
        if (!only)
            break;
        group = only;
    }
    return group;
}

bool BelongsTo(Ref<ScanGroup> group, const ScanGroup* outer) {
    while (group && group != outer) {
        const Ref<ScanGroup> parent = group->ScanParent();
        // A group may still know a parent that has let it go, so the parent is asked as well.
        if (!parent || !parent->Contains(group))
            return false;
        group = parent;
    }
    return bool(group);
}

}

void ScanOrder::Start(ScanGroup* all) {
    _all = all;
    _levels.assign(1, {all});
}

void ScanOrder::Enter(ScanGroup& group) {
    if (_levels.empty())
        return;
    if (_levels.size() > 1 && _levels.back().group == &group)
        _levels.pop_back();
    // When the student comes back to this level, its rounds count from the start.
    _levels.back().rounds = 0;
    _levels.push_back({&group});
}

void ScanOrder::LeaveRemoved() {
    // Cutting at the first level that no longer belongs takes the deeper ones along and ends the
    // loop.
    for (size_t i = 1; i < _levels.size(); ++i)
        if (!BelongsTo(_levels[i].group.Live(), _levels[i - 1].group))
            _levels.resize(i);
}

Ref<IScannable> ScanOrder::Next(int rounds) {
    LeaveRemoved();
    while (!_levels.empty()) {
        const bool outermost = _levels.size() == 1;
        const std::vector<Stop> stops = StopsOf(_levels.back());
        // Zero means no limit, since Advance raises its count before comparing.
        if (const Ref<IScannable> next = Advance(_levels.back(), stops, outermost ? 0 : std::max(1, rounds)))
            return next;
        if (outermost)
            break;
        _levels.pop_back();
    }
    return nullptr;
}

bool ScanOrder::GoTo(const IScannable& item) {
    LeaveRemoved();
    // From the inside outwards, so the nearest level that has the item wins and those within it
    // are left.
    for (size_t depth = _levels.size(); depth > 0; --depth) {
        Level& level = _levels[depth - 1];
        const std::vector<Stop> stops = StopsOf(level);
        const auto stop =
            std::find_if(stops.begin(), stops.end(), [&](const Stop& s) { return s.wants && s.item == &item; });
        if (stop == stops.end())
            continue;
        level.last = stop->item;
        level.place = int(stop - stops.begin());
        _levels.resize(depth);
        return true;
    }
    return false;
}

std::vector<ScanOrder::Stop> ScanOrder::StopsOf(const Level& level) const {
    std::vector<Stop> stops;
    // Told by address, so the level must be the element of _levels and not a copy.
    const bool outermost = &level == &_levels.front();
    if (const Ref<ScanGroup> group = outermost ? Outermost(_all.Live()) : level.group.Live())
        AddStops(*group, true, stops);
    return stops;
}

void ScanOrder::AddStops(const ScanGroup& group, bool open, std::vector<Stop>& stops) {
    // Members of an unwilling group are listed all the same, so the places of the others don't
    // shift.
    open = open && group.WantsToScan();
    for (const Ref<IScannable>& item : group.List()) {
        const Ref<ScanGroup> nested = item.As<ScanGroup>();
        if (nested && nested->ScansIndividually())
            AddStops(*nested, open, stops);
        else
            stops.push_back({item, open && item->WantsToScan()});
    }
}

Ref<IScannable> ScanOrder::Advance(Level& level, const std::vector<Stop>& stops, int rounds) {
    const int count = int(stops.size());
    // If C goes from A, B, C, D after a visit at place 2, D now has place 2 and comes next.
    const auto last =
        std::find_if(stops.begin(), stops.end(), [&](const Stop& stop) { return stop.item == level.last.Get(); });
    // What stood behind a stop that has gone stands in its place now.
    int place = last == stops.end() ? level.place : int(last - stops.begin()) + 1;
    // At most one turn, ending with the last stop itself, so a lone item follows itself. Three
    // members and three rounds give nine visits; the tenth call returns null.
    for (int tried = 0; tried < count; ++tried, ++place) {
        if (place >= count) {
            place = 0;
            if (++level.rounds == rounds)
                break;
        }
        if (stops[place].wants) {
            level.last = stops[place].item;
            level.place = place;
            return stops[place].item;
        }
    }
    return nullptr;
}

}
