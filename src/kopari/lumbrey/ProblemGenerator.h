#pragma once

#include "core/Object.h"
#include "lumbrey/Bag.h"

#include <cstdint>

namespace Lumbrey {

/// Thinks up the problems of a game, and makes them harder or easier as the student answers. Each run begins with the
/// easiest ones and climbs fast, as long as all answers are right, to where the student has been before.
class ProblemGenerator : public Quenlow::Object {
public:
    /// How many kinds of coins a problem has, and how many coins in all.
    struct Level {
        int DifferentCoins;
        int TotalCoins;
    };

    /// The values of the coins in play, in cents; the levels from the easiest on, and the last that can be reached. So
    /// many equal answers in a row change the level, and so many are enough on the way back to the highest.
    void Init(const std::vector<int>& values, const std::vector<Level>& levels, int maxLevel, int increment = 5,
              int rapidIncrement = 2);
    void Init(const std::vector<int>& values, const std::vector<Level>& levels) {
        Init(values, levels, int(levels.size()) - 1);
    }

    const std::vector<int>& Values() const { return _values; }
    int MaxLevel() const { return _maxLevel; }
    int CurrentLevel() const { return _currentLevel; }
    void SetCurrentLevel(int level);
    int HighestLevel() const { return _highestLevel; }
    /// What the student has reached before; the run begins at the easiest level.
    void SetHighestLevel(std::int64_t level);

    /// Counts an answer; enough right or wrong ones in a row change the level. The first call only opens the run.
    void CheckLevel(bool correct);
    /// How many it takes now: fewer while the level is below the highest and nothing was wrong yet.
    int LevelIncrement() const;
    /// Only counts above 0.
    void SetLevelIncrement(int answers);
    /// Counts the answer to the last problem and returns the coins of the next one. Every choice of coins comes once
    /// before any comes again.
    virtual std::vector<int> NextProblem(bool correct, std::vector<int>& differentCoins);

    /// Every choice of `count` of the values, or of all when there are fewer, in their order.
    static std::vector<std::vector<int>> Combinations(const std::vector<int>& values, int count);
    /// Lists them on the console.
    static void Output(const std::vector<int>& values, int count);

private:
    std::vector<int> _values;
    std::vector<Level> _levels;
    int _maxLevel = 0;
    int _increment = 0, _rapidIncrement = 0;
    int _currentLevel = 0;
    int _highestLevel = 0;
    /// The choices that haven't come yet at this level.
    Bag<std::vector<int>> _bag;
    bool _anyWrong = false;
    /// Equal answers in a row, and what they were; -1 before the first call.
    int _streak = -1;
    bool _correctStreak = false;
};

}
