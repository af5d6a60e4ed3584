#pragma once

#include "velloro/InvType.h"
#include "velloro/Wallet.h"

#include <map>

namespace Velloro {

/// A thing on a store's shelf.
struct StoreInv {
    Ref<InvType> Item;
    /// Today's price, in cents.
    int Price = 0;
    /// It is no longer there.
    bool IsBought = false;
};

/// A line of the shopping list.
struct ShopListItem {
    Ref<InvType> Item;
    bool IsBought = false;
};

/// What comes of taking things to the till.
enum class Sale { Done, NotOnList, OnlyOne, NothingSelected, NotEnoughMoney };

/// A trip to the mall: what the stores have today and for how much, the shopping list, and a wallet with enough money
/// for it. It lasts until the student leaves the mall.
class Trip : public Quenlow::Object {
public:
    static constexpr size_t MaxStoreItems = 5;

    /// At least one store is open. The list has up to `listSize` things; the longer it is, the dearer they may be.
    void Init(Kopari::CountryType country, Shops open, int listSize);

    bool IsOpen(Shop store) const { return _open.testFlag(store); }
    int OpenStores() const { return int(_inventory.size()); }
    /// What stands on a store's shelf, in its places.
    const std::vector<StoreInv>& Inventory(const StoreInfo& store) const { return _inventory.at(store.Id); }
    const std::vector<ShopListItem>& List() const { return _list; }
    bool IsListComplete() const;

    /// Where the student is.
    const Ref<StoreInfo>& CurrentStore() const { return _store; }
    void SetCurrentStore(const Ref<StoreInfo>& store) { _store = store; }
    /// The open stores stand in a ring.
    Ref<StoreInfo> NextStore() const { return StoreAt(1); }
    Ref<StoreInfo> PrevStore() const { return StoreAt(-1); }

    /// Takes things from the current store's shelf, by their places, and ticks them off the list. With `listOnly` one
    /// thing is bought for each line of the list, so that the money is enough for all of them.
    Sale Buy(const std::vector<size_t>& places, bool listOnly);
    /// What is still to be paid, in cents.
    int Owed() const { return _owed; }
    /// In cents.
    int WalletTotal() const { return _wallet.Total(_money); }
    const Wallet& Money() const { return _wallet; }
    /// The till was paid, and this is what the student has left.
    void SettleWith(const Wallet& wallet);

private:
    void Stock();
    void WriteList(int listSize);
    /// Today's highest price of all things that will do for a line of the list.
    int DearestFor(const QString& label) const;
    ShopListItem* FindOnList(const InvType& item);
    Ref<StoreInfo> StoreAt(int stepsAway) const;

    StudentMoney _money;
    Shops _open;
    std::map<Shop, std::vector<StoreInv>> _inventory;
    std::vector<ShopListItem> _list;
    Ref<StoreInfo> _store;
    Wallet _wallet;
    int _owed = 0;
};

}
