#pragma once

#include "framework/StackPanel.h"

namespace Quenlow {

class Results;

/// The lines above a student's answers, on the screen and on paper. A line may be empty.
struct HeaderLines {
    explicit HeaderLines(const Results& results);

    QString user, problems, timeTaken;
    QString title, activity;
    QString score, date, time;
};

/// What stands above a student's answers: who did what, when, and how well.
class Header : public StackPanel {
public:
    void Init(View& view, Results& results, double width);

    /// "59s", or "62m 5s"; empty for no time at all.
    static QString GetTimeString(qint64 milliseconds);
    /// For how long the student took, for each problem if that is known. Empty when it was no time worth telling.
    /// Counts what was loaded.
    static QString GetTimeLine(const Results& results);
};

}
