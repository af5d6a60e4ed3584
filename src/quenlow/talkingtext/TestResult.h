#pragma once

#include <QString>

#include <vector>

namespace Quenlow {

/// What a page with questions keeps of a test that a student has taken.
struct TestResult {
    struct WrongType {
        QString QuestionId;
        QString Response;
    };

    QString Key;
    QString TakenDate;
    QString Score;
    std::vector<WrongType> Wrong;
};

}
