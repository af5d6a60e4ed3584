#pragma once

#include "velloro/Wallet.h"

#include <deque>

namespace Velloro {

/// How a quiz is to be paid: the teacher's choice.
struct QuizRules {
    /// Paying too much is wrong, too.
    bool ExactAmount = true;
    bool TwentyOrLess = false;
};

/// A problem of the quiz: an amount in cents, and the money to pay it with.
struct QuizProblem {
    int Owed = 0;
    Wallet Money;

    /// A problem by chance that the pieces that are switched on can solve; there are at least three of them. An exact
    /// amount is none of the last few, which `recent` keeps.
    static QuizProblem Draw(const StudentMoney& currency, const QuizRules& rules, std::deque<int>& recent);
};

/// Whether the payment is right.
bool IsPaid(int owed, int paid, const QuizRules& rules);
/// How the student's results tell of a payment: "$ 7.35 underpaid by $ 2.35".
QString DescribePayment(int owed, int paid, const QuizRules& rules);

}
