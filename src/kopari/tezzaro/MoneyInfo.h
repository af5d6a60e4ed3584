#pragma once

#include "geometry/Point.h"
#include "suite/MoneyResource.h"
#include "suite/StudentMoney.h"

#include <optional>

namespace Tezzaro {

/// A piece of money at the register: how it looks on the counter and in the drawer, and where in the drawer it lies.
struct MoneyInfo {
    /// Coins in the drawer are seen from the side: so high are they compared to their width.
    static constexpr double LyingCoin = 0.6;

    Kopari::Ref<Kopari::MoneyResource> Graphics;
    Kopari::Ref<Quenlow::SpriteResource> DrawerGraphics;
    /// None for the coins that share the tray.
    std::optional<Quenlow::Point> DrawerPlace;

    static const MoneyInfo& Of(Kopari::CountryType country, Kopari::CurrencyType type);
    /// The place in the drawer. The coins that are switched on lie side by side in the tray, with equal gaps.
    static Quenlow::Point PlaceInDrawer(const Kopari::StudentMoney& currency, Kopari::CurrencyType type);
};

}
