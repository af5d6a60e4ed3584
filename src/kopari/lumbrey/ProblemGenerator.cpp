/*
 * Deals out coin problems from a bag of combinations and moves the level by streaks of equal
 * answers. NextProblem counts the last answer first, which may change the level and fill the bag
 * anew, and draws only then. Level and bag belong together, so the level is changed through
 * SetCurrentLevel alone.
 */
#include "lumbrey/ProblemGenerator.h"

#include <algorithm>
#include <iostream>

namespace Lumbrey {

void ProblemGenerator::Init(const std::vector<int>& values, const std::vector<Level>& levels, int maxLevel,
                            int increment, int rapidIncrement) {
    _values = values;
    _levels = levels;
    _maxLevel = maxLevel;
    _increment = increment;
    _rapidIncrement = rapidIncrement;
    // Comes last, as it reads the values and levels just stored; there must be at least one level.
    SetCurrentLevel(0);
}

void ProblemGenerator::SetHighestLevel(std::int64_t level) {
    _highestLevel = int(std::clamp<std::int64_t>(level, 0, _maxLevel));
    SetCurrentLevel(0);
}

void ProblemGenerator::SetCurrentLevel(int level) {
    _currentLevel = std::clamp(level, 0, int(_levels.size()) - 1);
    _highestLevel = std::max(_highestLevel, _currentLevel);
    _bag = Combinations(_values, _levels[size_t(_currentLevel)].DifferentCoins);
}

int ProblemGenerator::LevelIncrement() const {
    return _currentLevel < _highestLevel && !_anyWrong && _rapidIncrement > 0 ? _rapidIncrement : _increment;
}

void ProblemGenerator::SetLevelIncrement(int answers) {
    if (answers > 0)
        _increment = answers;
}

void ProblemGenerator::CheckLevel(bool correct) {
    _anyWrong |= !correct;
    // The first call finds -1, skips this test and raises the streak to 0. A different answer
    // later is the first of a new streak: right, right, wrong leaves it at 1.
    if (_streak >= 0 && correct != _correctStreak) {
        _correctStreak = correct;
        _streak = 1;
        return;
    }
    if (++_streak != LevelIncrement())
        return;
    _streak = 0;
    // At either end the level and its bag stay as they are, but the streak has still begun again.
    const int next = _currentLevel + (correct ? 1 : -1);
    if (next >= 0 && next <= _maxLevel)
        SetCurrentLevel(next);
}

std::vector<int> ProblemGenerator::NextProblem(bool correct, std::vector<int>& differentCoins) {
    CheckLevel(correct);
    const Level& level = _levels[size_t(_currentLevel)];
    if (_bag.IsEmpty())
        _bag = Combinations(_values, level.DifferentCoins);
    differentCoins = _bag.Get();
    // Each kind comes at least once: kinds 5 and 10 with 4 coins give 5, 10 and two random picks
    // from them. TotalCoins must not be below the number of kinds, or resize would cut some off.
    std::vector<int> coins = differentCoins;
    coins.resize(size_t(level.TotalCoins));
    for (size_t i = differentCoins.size(); i < coins.size(); ++i)
        coins[i] = differentCoins[size_t(Quenlow::Random::Next(int(differentCoins.size())))];
    return coins;
}

std::vector<std::vector<int>> ProblemGenerator::Combinations(const std::vector<int>& values, int count) {
    const size_t size = std::min(values.size(), size_t(std::max(count, 1)));
    std::vector<std::vector<int>> choices;
    // Marks the values of a choice; going back through the permutations takes the choices in order.
    std::vector<bool> chosen(values.size());
    // Two of {1, 5, 10} run through the marks 110, 101 and 011, giving {1, 5}, {1, 10} and {5,
    // 10}.
    std::fill_n(chosen.begin(), size, true);
    do {
        std::vector<int>& choice = choices.emplace_back();
        for (size_t i = 0; i < values.size(); ++i)
            if (chosen[i])
                choice.push_back(values[i]);
    } while (std::prev_permutation(chosen.begin(), chosen.end()));
    return choices;
}

void ProblemGenerator::Output(const std::vector<int>& values, int count) {
    std::cout << "Values: ";
    for (const int value : values)
        std::cout << ' ' << value;
    std::cout << "\nn: " << count << '\n';
    for (const std::vector<int>& choice : Combinations(values, count)) {
        std::cout << "  ";
        for (const int value : choice)
            std::cout << " [" << value << ']';
        std::cout << '\n';
    }
    std::cout << std::endl;
}

}
