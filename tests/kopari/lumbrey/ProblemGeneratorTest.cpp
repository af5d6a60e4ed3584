/*
 * Feeds rows of answers to a fresh generator with six levels and compares the current and the
 * highest level it ends on with a table.
 */
#include "lumbrey/ProblemGenerator.h"
#include "core/Ref.h"

#include <gtest/gtest.h>

namespace Lumbrey {

using namespace Quenlow;

/// The level after a row of answers: "+" for right, "-" for wrong. The first one only opens the run.
TEST(ProblemGenerator, LevelsFollowTheAnswers) {
    struct Case {
        int reached;
        const char* answers;
        int current, highest;
    };
    // Below the highest level two right answers after the opening one lift the level, so with 3
    // reached "+++" gives 1 and "+++++++" gives 3. At the highest level it takes five: eleven
    // still give 3, twelve give 4.
    for (const Case& each :
         {Case{3, "+", 0, 3}, Case{3, "-", 0, 3}, Case{3, "++", 0, 3}, Case{3, "+++", 1, 3}, Case{3, "+++++++", 3, 3},
          Case{3, "+++++++++++", 3, 3}, Case{3, "++++++++++++", 4, 4}, Case{3, "+-+++++", 1, 3},
          Case{3, "+-++++", 0, 3}, Case{3, "+++++----", 2, 3}, Case{3, "+++++-----", 1, 3}, Case{0, "+-----", 0, 0},
          Case{0, "+++++", 0, 0}, Case{0, "++++++", 1, 1}, Case{9, "+++++++++++++++++++++++++", 5, 5}}) {
        const Ref<ProblemGenerator> generator = Make<ProblemGenerator>(
            std::vector{1, 5, 10},
            std::vector<ProblemGenerator::Level>{{1, 1}, {1, 2}, {2, 2}, {2, 3}, {3, 3}, {3, 4}});
        // The row with 9 expects 5 for both levels, the last index of the six.
        generator->SetHighestLevel(each.reached);
        for (const char* answer = each.answers; *answer; ++answer)
            generator->CheckLevel(*answer == '+');
        EXPECT_EQ(generator->CurrentLevel(), each.current) << each.reached << ' ' << each.answers;
        EXPECT_EQ(generator->HighestLevel(), each.highest) << each.reached << ' ' << each.answers;
    }
}

}
