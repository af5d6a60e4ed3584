#pragma once

#include "controls/DropListItem.h"
#include "controls/TabView.h"
#include "host/ICommandHandler.h"
#include "suite/KopWindow.h"

namespace Quenlow {
class Text;
}

namespace Lumbrey {

class LuPreferences;
class OptionDropList;

/// The activity's page of the options: whether students have it, how coins look, and how two of the games are played.
class OptionsTab : public Quenlow::TabView, public Quenlow::ICommandHandler {
public:
    void Init(Kopari::KopWindow& window, Quenlow::TabControl& tabs);

    bool OnOk() override;
    bool HandleCommand(const Quenlow::CommandInfo& command) override;

private:
    using Texts = std::vector<Quenlow::DropListItem>;
    /// A titled box with one list in it.
    Quenlow::Ref<OptionDropList> AddList(const Quenlow::Ref<Quenlow::TextResource>& title,
                                         const Quenlow::Ref<Quenlow::TextResource>& caption,
                                         const Quenlow::Ref<Quenlow::TextResource>& help, const Texts& choices);
    /// Puts a part of the page below the last one.
    void PlaceNext(Quenlow::NativeSprite& part);

    /// Where the next part goes.
    double _y = 18;
    Quenlow::Ref<LuPreferences> _prefs;
    Quenlow::Ref<OptionDropList> _matchContainer, _vendingActivity;
    Quenlow::Ref<Quenlow::Text> _activityHelp;
};

}
