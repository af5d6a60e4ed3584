#pragma once

#include "host/CommandInfo.h"

#include <QString>

#include <vector>

namespace Quenlow {

class FontDef;
class PrintPage;
class ResultGroup;
class Results;
class Window;

/// Puts what a student did in one run of an activity on paper: who, what and when at the top, then every answer, with a
/// crossed box before the wrong ones.
class PrintResults : public Object {
public:
    /// The command is queued once all pages are there.
    void Init(Window& window, Results& results, const CommandInfo& finish = {});

    /// A line of a page, with its top left corner.
    struct Line {
        QString text;
        double x, y;
        /// Has the box.
        bool isWrong;
    };
    using Page = std::vector<Line>;
    /// Large enough for a table at which several people sit.
    static Ref<FontDef> FontFor(const PrintPage& paper);
    /// Breaks the answers into lines and pages for paper of that size. What belongs together stays on one page if it
    /// can.
    static std::vector<Page> LayOut(const ResultGroup& results, const PrintPage& paper);
};

}
