/*
 * Keeps a count in the preferences and raises it by one at a time, awarding the achievements whose
 * goal it has reached. The goals live only in memory, so they have to be added before Increment
 * can award them.
 */
#include "users/AchievementCounter.h"

#include "users/Preferences.h"

#include <algorithm>

namespace Quenlow {

void AchievementCounter::Init(Preferences& preferences, const QString& key) {
    LongPreference::Init(preferences, "Achievements", key, 0);
}

void AchievementCounter::AddAchievement(qint64 goal, Achievement& achievement) {
    const auto known = std::ranges::find(_goals, goal, &Goal::count);
    if (known == _goals.end())
        _goals.push_back({goal, &achievement});
    else
        known->achievement = &achievement;
}

Ref<Achievement> AchievementCounter::AddAchievement(qint64 goal, TextResource& label) {
    const Ref<Preferences> preferences = File().As<Preferences>();
    // With the key "Quiz" and the goal 10 the achievement is stored as "Quiz10".
    const Ref<Achievement> achievement = Make<Achievement>(*preferences, Key() + QString::number(goal), label);
    AddAchievement(goal, *achievement);
    return achievement;
}

Ref<Achievement> AchievementCounter::GetAchievement(qint64 goal) const {
    const auto known = std::ranges::find(_goals, goal, &Goal::count);
    return known == _goals.end() ? nullptr : known->achievement;
}

void AchievementCounter::Increment() {
    SetValue(Value() + 1);
    // At least, not exactly: a goal of 10 that is added when the count is 12 is awarded at 13.
    for (const auto& [count, achievement] : _goals)
        if (Value() >= count && !achievement->Value())
            achievement->SetValue(true);
    if (const Ref<BasePreferences> file = File())
        file->Save(true);
}

}
