/*
 * Tells how each piece of money looks and where it lies in the drawer. Of looks a piece up in a
 * table for its country, and PlaceInDrawer answers its fixed place or, if it has none, works one
 * out. Pieces without a fixed place share the coin tray evenly, counting only those that are
 * switched on.
 */
#include "tezzaro/MoneyInfo.h"

#include "suite/KopResources.h"
#include "tezzaro/TzResources.h"

namespace Tezzaro {

using Kopari::CountryType;
using Kopari::CurrencyType;
using Kopari::StudentMoney;
using Quenlow::Point;

namespace {

using Money = Kopari::KopResources::Money;
using Notes = TzResources::Money;
using Table = std::array<MoneyInfo, Kopari::AllCurrency.size()>;

constexpr double NoteY = 382;

// The same picture serves on the counter and in the drawer. Without a place the coin goes into the
// shared tray.
MoneyInfo Coin(const Ref<Kopari::MoneyResource>& picture, std::optional<Point> place = {}) {
    return {picture, picture, place};
}

MoneyInfo Note(const Ref<Kopari::MoneyResource>& picture, const Ref<ButtonResource>& inDrawer, double x) {
    return {picture, inDrawer, Point(x, NoteY)};
}

}

// The rows must follow the order of CurrencyType, whose value is the index. The same index can
// mean different pieces: at 5 stands UsaD01 in one table and CanC200 in the other. The tables are
// static, so the reference stays valid.
const MoneyInfo& MoneyInfo::Of(CountryType country, CurrencyType type) {
    static const Table unitedStates{Coin(Money::UsaC01()),
                                    Coin(Money::UsaC05()),
                                    Coin(Money::UsaC10()),
                                    Coin(Money::UsaC25()),
                                    Coin(Money::UsaC100()),
                                    Note(Money::UsaD01(), Notes::UsaD01(), 284),
                                    Note(Money::UsaD05(), Notes::UsaD05(), 400),
                                    Note(Money::UsaD10(), Notes::UsaD10(), 519),
                                    Note(Money::UsaD20(), Notes::UsaD20(), 622)};
    static const Table canada{Coin(Money::CanC01()),
                              Coin(Money::CanC05()),
                              Coin(Money::CanC10()),
                              Coin(Money::CanC25()),
                              Coin(Money::CanC100()),
                              Coin(Money::CanC200(), Point(300, 405)),
                              Note(Money::CanD05(), Notes::CanD05(), 400),
                              Note(Money::CanD10(), Notes::CanD10(), 519),
                              Note(Money::CanD20(), Notes::CanD20(), 622)};
    return (country == CountryType::UnitedStates ? unitedStates : canada)[size_t(type)];
}

Point MoneyInfo::PlaceInDrawer(const StudentMoney& currency, CurrencyType type) {
    constexpr double TrayX = 268, TrayWidth = 498, TrayMiddleY = 563;
    const MoneyInfo& piece = Of(currency.Country, type);
    if (piece.DrawerPlace)
        return *piece.DrawerPlace;
    int coins = 0, before = 0;
    double width = 0, widthBefore = 0;
    for (const CurrencyType other : Kopari::AllCurrency) {
        const MoneyInfo& coin = Of(currency.Country, other);
        // A coin with a place of its own, such as CanC200, takes no room in the tray.
        if (coin.DrawerPlace || !currency.IsOn(other))
            continue;
        if (other < type) {
            ++before;
            widthBefore += coin.Graphics->Width;
        }
        ++coins;
        width += coin.Graphics->Width;
    }
    // The free width is split into one gap more than there are coins. Two coins 60 and 90 wide
    // leave 348, so each gap is 116: they begin at 384 and 560, and 116 remain at the right end.
    // The divisor is at least 1, even with no coins.
    const double gap = (TrayWidth - width) / (coins + 1);
    return {TrayX + widthBefore + (before + 1) * gap, TrayMiddleY - piece.Graphics->Height * LyingCoin / 2};
}

}
