#pragma once

#include "host/CommandInfo.h"

namespace Lumbrey {

enum class PageId { Intro, Name, Sort, Match, Vending, Reward };

/// Opens a page of the activity; without a page it opens the menu.
struct Commands {
    static const Quenlow::CommandInfo& Load() {
        static const Quenlow::CommandInfo command = Quenlow::CommandInfo::Create();
        return command;
    }
    static Quenlow::CommandInfo Load(PageId page) { return Load().SubCommand(page); }
};

}
