#pragma once

#include "host/CommandInfo.h"

namespace Velloro {

/// The activity's pages: its menu, the mall, the till at which the student pays, and the quiz.
enum class Page { Intro, Shop, Pay, Quiz };

struct VlCommand {
    /// Opens the page that it carries, or the menu.
    static const Quenlow::CommandInfo& LoadPage() {
        static const Quenlow::CommandInfo command = Quenlow::CommandInfo::Create();
        return command;
    }
    static Quenlow::CommandInfo LoadPage(Page page) { return LoadPage().SubCommand(page); }
    /// Ends what the mall or the till is saying.
    static const Quenlow::CommandInfo& StopSpeech() {
        static const Quenlow::CommandInfo command = Quenlow::CommandInfo::Create();
        return command;
    }
    /// Goes to the `Shop` that it carries.
    static const Quenlow::CommandInfo& MapStore() {
        static const Quenlow::CommandInfo command = Quenlow::CommandInfo::Create();
        return command;
    }
};

}
