#pragma once

#include "users/Achievement.h"

namespace Quenlow {

/// Counts how often a student did something, and awards an achievement each time a goal is reached.
class AchievementCounter : public LongPreference {
public:
    /// Nobody starts with what the guest has done.
    AchievementCounter() { UsersInheritGuestValue = false; }
    void Init(Preferences& preferences, const QString& key);

    /// In place of the one that the goal had before.
    void AddAchievement(qint64 goal, Achievement& achievement);
    /// Makes the achievement, too.
    Ref<Achievement> AddAchievement(qint64 goal, TextResource& label);
    /// Null when there is none for this goal.
    Ref<Achievement> GetAchievement(qint64 goal) const;

    void Increment();

private:
    struct Goal {
        qint64 count;
        Ref<Achievement> achievement;
    };

    std::vector<Goal> _goals;
};

}
