#pragma once

#include "host/CommandInfo.h"

namespace Lumbrey {

enum class PageId { Intro, Blank, TitlePage, Splash, Name, Sort, Match, Vending, Reward };

/// Its name, for messages.
constexpr const char* Title(PageId page) {
    constexpr const char* titles[] = {"intro", "blank", "title page", "splash", "name",
                                      "sort",  "match", "vending",    "reward"};
    return titles[int(page)];
}

/// Opens a page of the activity; without a page it opens the menu.
struct Commands {
    static const Quenlow::CommandInfo& Load() {
        static const Quenlow::CommandInfo command = Quenlow::CommandInfo::Create();
        return command;
    }
    static Quenlow::CommandInfo Load(PageId page) { return Load().SubCommand(page); }
};

}
