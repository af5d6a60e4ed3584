#pragma once

#include "controls/TabView.h"
#include "tezzaro/TzPreferences.h"

namespace Quenlow {
class CheckBox;
class GroupBox;
class TextResource;
}

namespace Tezzaro {

/// The activity's page of the options: whether students have it, the order of the keypad, and who works out the change.
class OptionsTab : public Quenlow::TabView {
public:
    void Init(Kopari::KopPreferences& suite, TzPreferences& options, Quenlow::TabControl& tabs);

    using Words = Ref<Quenlow::TextResource>;
    /// Where the very same text stands in a list; -1 when it isn't there.
    static int PositionInList(const Quenlow::TextResource* item, const std::vector<Words>& list);

private:
    /// A titled box with one line to tick.
    void AddGroup(const Words& title, const Words& caption, const Words& help, Quenlow::BoolPreference& setting);
    /// Puts a part of the page below the last one.
    void PlaceNext(Quenlow::NativeSprite& part);

    /// Where the next part goes.
    double _y = 18;
};

}
