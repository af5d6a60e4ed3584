#pragma once

#include "host/CommandInfo.h"

namespace Tezzaro {

/// The activity's pages: its menu, the register to practise at, and the quiz.
enum class Page { Intro, Change, Quiz };

struct TzCommand {
    /// Opens the page that it carries, or the menu.
    static const Quenlow::CommandInfo& LoadPage() {
        static const Quenlow::CommandInfo command = Quenlow::CommandInfo::Create();
        return command;
    }
    static Quenlow::CommandInfo LoadPage(Page page) { return LoadPage().SubCommand(page); }
};

}
