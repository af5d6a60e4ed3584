#pragma once

#include "lumbrey/LuResources.h"

#include <vector>

namespace Lumbrey {

/// Something that coins are matched with. Teachers choose one; its place in the list is what is stored.
struct Container {
    Ref<ButtonResource> Image;
    Ref<SpriteResource> Icon;
    Ref<Quenlow::TextResource> Text;

    static const std::vector<Container>& Containers() {
        using Buttons = LuResources::Buttons;
        using Images = LuResources::Images;
        using Names = LuSystemLanguage::Options;
        static const std::vector<Container> all{{Buttons::Bank(), Images::Bank(), Names::Bank()},
                                                {Buttons::Box(), Images::Box(), Names::Box()},
                                                {Buttons::Pig(), Images::Pig(), Names::Pig()},
                                                {Buttons::Purse(), Images::Purse(), Names::Purse()}};
        return all;
    }
};

}
