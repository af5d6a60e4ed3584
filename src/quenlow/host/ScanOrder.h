#pragma once

#include "host/ScanGroup.h"

namespace Quenlow {

/// Where switch scanning is in a nest of groups, and what it visits next. Groups that scan individually are passed
/// through; the others are one stop each until the student enters them. An entered group is left again after some
/// rounds, the outermost one never is.
class ScanOrder {
public:
    /// Begins before the first item of everything in a group.
    void Start(ScanGroup* all);
    /// The next stop that wants to be visited; null when there is none at all.
    Ref<IScannable> Next(int rounds);
    /// Goes on among the members of a group.
    void Enter(ScanGroup& group);
    /// Goes on behind an item of the group that was entered, or of those around it; false when it is no stop there.
    bool GoTo(const IScannable& item);

private:
    struct Stop {
        Ref<IScannable> item;
        bool wants;
    };
    struct Level {
        Weak<ScanGroup> group;
        Weak<IScannable> last{};
        /// Where the last stop was, for when it has gone.
        int place = 0;
        int rounds = 0;
    };

    std::vector<Stop> StopsOf(const Level& level) const;
    static void AddStops(const ScanGroup& group, bool open, std::vector<Stop>& stops);
    /// The next stop of a level; null when it has none or is through with its rounds.
    static Ref<IScannable> Advance(Level& level, const std::vector<Stop>& stops, int rounds);
    /// Leaves entered groups that were taken away from the page meanwhile.
    void LeaveRemoved();

    Weak<ScanGroup> _all;
    std::vector<Level> _levels;
};

}
