/*
 * Makes up one day at the mall and carries out what is bought on it. Init stocks the shelves
 * first, then writes the list from what stands on them and fills the wallet with the money
 * reserved for that list. After that, Buy only marks things as bought and sets what is owed. The
 * wallet stays whole until SettleWith replaces it and clears the debt.
 */
#include "velloro/Trip.h"

#include "core/Random.h"
#include "suite/SpokenAmount.h"

#include <algorithm>
#include <set>

namespace Velloro {

using Kopari::SpokenAmount;
using Quenlow::Random;

namespace {

std::vector<Ref<StoreInfo>> StoresIn(Shops stores) {
    std::vector<Ref<StoreInfo>> list = StoreInfo::List();
    std::erase_if(list, [stores](const Ref<StoreInfo>& store) { return !stores.testFlag(store->Id); });
    return list;
}

// With a Price of 500 and a GiveTake of 50, a cheaper store asks 500 at most, and any other store
// 500 at least.
int PriceOfDay(const InvType& item, bool cheaper) {
    const int difference = Random::Between(0, item.GiveTake);
    return cheaper ? item.Price - difference : item.Price + difference;
}

/// Lowers the dear things bit by bit until a student could take the whole shelf to the till.
void LowerPrices(std::vector<StoreInv>& shelf) {
    constexpr int Dear = 2000, Step = 5;
    const auto sum = [&shelf] {
        int cents = 0;
        for (const StoreInv& thing : shelf)
            cents += thing.Price;
        return cents;
    };
    // Things under 2000 keep their price, so the loop can only end if MostCents is no less than
    // what then remains: for five things, at most 5 * 1999 = 9995.
    while (sum() > SpokenAmount::MostCents)
        for (StoreInv& thing : shelf)
            if (thing.Price >= Dear)
                thing.Price -= Step;
}

/// What a thing on the list may cost.
int HighestPrice(int listSize) {
    return listSize == 1 ? 100 : listSize == 3 ? 300 : 1650;
}

/// Enough for any store but those that are cheaper anyway.
int MostFor(const InvType& item) {
    return item.Price + item.GiveTake;
}

/// What the whole list may cost: less than $13 for three things up to $3 each, otherwise what a display shows.
int HighestSum(int listSize) {
    return listSize == 3 ? 1300 : SpokenAmount::MostCents;
}

}

// Needs at least one open store, because front() is taken unchecked. Stock and WriteList add to
// what is there without clearing it, so this is for a new Trip.
void Trip::Init(Kopari::CountryType country, Shops open, int listSize) {
    _money = AllPieces(country);
    _open = open;
    _store = StoresIn(open).front();
    Stock();
    WriteList(listSize);
}

void Trip::Stock() {
    std::vector<Ref<InvType>> goods = InvType::Items();
    Random::Shuffle(goods);
    for (const Ref<StoreInfo>& store : StoresIn(_open)) {
        // Creates the entry even if the shelf stays empty, so that at() finds each open store
        // later.
        std::vector<StoreInv>& shelf = _inventory[store->Id];
        // Nothing is sold in two stores on one day.
        std::erase_if(goods, [&](const Ref<InvType>& item) {
            // What doesn't fit here stays in `goods` for the stores that follow.
            if (shelf.size() == MaxStoreItems || !item->Stores.testFlag(store->Id))
                return false;
            shelf.push_back({item, PriceOfDay(*item, store->Cheaper)});
            return true;
        });
        LowerPrices(shelf);
    }
}

void Trip::WriteList(int listSize) {
    std::vector<Ref<InvType>> goods;
    for (const auto& [store, shelf] : _inventory)
        for (const StoreInv& thing : shelf)
            goods.push_back(thing.Item);
    Random::Shuffle(goods);
    int cents = 0;
    // Reserves a line's highest cost, not today's price. With three lines and a limit of 1300,
    // reserves of 330 and 450 leave no room for one of 600, but a cheaper thing further on may
    // still fit.
    const auto add = [&](const Ref<InvType>& item, int highestSum) {
        // Whatever students take for a line, enough is left for the others. A single thing can be put back.
        const int money = listSize == 1 ? MostFor(*item) : std::max(MostFor(*item), DearestFor(item->ListLabel()));
        if (FindOnList(*item) || cents + money > highestSum)
            return;
        _list.push_back({item});
        cents += money;
    };
    for (const Ref<InvType>& item : goods)
        if (int(_list.size()) < listSize && item->Price <= HighestPrice(listSize))
            add(item, HighestSum(listSize));
    // If nothing met the limits, the cheapest thing on the shelves becomes the list. This needs at
    // least one stocked thing.
    if (_list.empty())
        add(*std::ranges::min_element(goods, {}, &InvType::Price), SpokenAmount::MostCents);
    _wallet = Wallet::Break(cents, _money, Breaking::Varied);
}

int Trip::DearestFor(const QString& label) const {
    int cents = 0;
    for (const auto& [store, shelf] : _inventory)
        for (const StoreInv& thing : shelf)
            if (thing.Item->ListLabel() == label)
                cents = std::max(cents, thing.Price);
    return cents;
}

// Compares labels, not things, so whatever shares a label will do for the same line. The pointer
// leads into `_list` and holds as long as no line is added.
ShopListItem* Trip::FindOnList(const InvType& item) {
    const auto found =
        std::ranges::find(_list, item.ListLabel(), [](const ShopListItem& entry) { return entry.Item->ListLabel(); });
    return found == _list.end() ? nullptr : &*found;
}

bool Trip::IsListComplete() const {
    return std::ranges::all_of(_list, &ShopListItem::IsBought);
}

Ref<StoreInfo> Trip::StoreAt(int stepsAway) const {
    const std::vector<Ref<StoreInfo>> stores = StoresIn(_open);
    const int count = int(stores.size());
    const int here = int(std::ranges::find(stores, _store) - stores.begin());
    // Adding `count` keeps the step back from going negative: with 4 stores, from place 0, (0 - 1
    // + 4) % 4 = 3.
    return stores[size_t((here + stepsAway + count) % count)];
}

Sale Trip::Buy(const std::vector<size_t>& places, bool listOnly) {
    std::vector<StoreInv>& shelf = _inventory.at(_store->Id);
    std::set<const ShopListItem*> wanted;
    bool isOnList = true, isNeeded = true;
    int cents = 0;
    for (const size_t place : places) {
        const ShopListItem* const entry = FindOnList(*shelf.at(place).Item);
        isOnList = isOnList && entry;
        // The insertion fails when two chosen things belong to the same line, which makes the
        // second one too many.
        isNeeded = isNeeded && entry && !entry->IsBought && wanted.insert(entry).second;
        cents += shelf.at(place).Price;
    }
    if (listOnly && !isOnList)
        return Sale::NotOnList;
    if (listOnly && !isNeeded)
        return Sale::OnlyOne;
    if (places.empty())
        return Sale::NothingSelected;
    if (cents > WalletTotal())
        return Sale::NotEnoughMoney;
    // Nothing was changed before this point, so a refused sale leaves shelf and list as they were.
    for (const size_t place : places) {
        shelf[place].IsBought = true;
        if (ShopListItem* const entry = FindOnList(*shelf[place].Item))
            entry->IsBought = true;
    }
    _owed = cents;
    return Sale::Done;
}

void Trip::SettleWith(const Wallet& wallet) {
    _wallet = wallet;
    _owed = 0;
}

}
