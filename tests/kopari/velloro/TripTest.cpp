/*
 * Checks the mall game's goods and trips against its real lists of items and stores. The Goods
 * tests read those lists alone: assets, labels and how many items each store carries. The Trip
 * tests make a trip from a country, a set of open stores and a list size, then look at its list,
 * shelves, wallet, way round the mall and sales. GoodsOf flattens the shelves of the open stores,
 * and MostFor takes the dearest match from it. Tests that judge drawn goods seed the shared random
 * generator first, so a failure can be repeated.
 */
#include "velloro/Trip.h"

#include "core/Random.h"
#include "resources/SpeechResource.h"
#include "resources/SpriteResource.h"
#include "resources/TextResource.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

namespace Velloro {

namespace {

using Kopari::AllCurrency;
using Kopari::CountryType;
using Quenlow::Make;

// 255 is eight set bits, as many as the stores counted in HaveLabels. CanAlwaysBePaid counts from
// 1 up to this value and so takes every combination of them but the empty one.
constexpr Shops AllStores = Shops::fromInt(255);
// In cents. It bounds both a wallet and the sum of one store's shelf.
constexpr int MostCents = 9999;

// Closed stores are skipped before their inventory is asked for. The entries are copies, so a
// later sale doesn't show in them.
std::vector<std::pair<Ref<StoreInfo>, StoreInv>> GoodsOf(const Trip& trip) {
    std::vector<std::pair<Ref<StoreInfo>, StoreInv>> goods;
    for (const Ref<StoreInfo>& store : StoreInfo::List())
        if (trip.IsOpen(store->Id))
            for (const StoreInv& thing : trip.Inventory(*store))
                goods.push_back({store, thing});
    return goods;
}

/// What students may have to pay for a line of the list: for a single one they can put back what is too dear.
int MostFor(const Trip& trip, const ShopListItem& line, bool isSingle) {
    // Stays 0 if nothing on the shelves matches. With shoes at 2000 and women's shoes at 3000, a
    // longer list counts 3000 for "shoes", as both have that label; a single line for the plain
    // shoes counts 2000.
    int cents = 0;
    for (const auto& [store, thing] : GoodsOf(trip))
        if (isSingle ? thing.Item == line.Item : thing.Item->ListLabel() == line.Item->ListLabel())
            cents = std::max(cents, thing.Price);
    return cents;
}

}

TEST(Goods, HavePicturesAndClips) {
    const auto expectAsset = [](const Ref<Quenlow::Resource>& resource) {
        EXPECT_TRUE(resource->IsValid()) << resource->FullPathname().toStdString();
    };
    for (const Ref<InvType>& item : InvType::Items())
        for (const Ref<Quenlow::Resource>& resource :
             std::vector<Ref<Quenlow::Resource>>{item->Image, item->Speech, item->ListSpeech()})
            expectAsset(resource);
    for (const Ref<StoreInfo>& store : StoreInfo::List())
        expectAsset(store->Logo);
}

TEST(Goods, HaveLabels) {
    // The description has to be in the list, letter for letter, as the result is dereferenced at
    // once.
    const auto find = [](const QString& description) {
        return *std::ranges::find(InvType::Items(), description, &InvType::Description);
    };
    const struct {
        const char *description, *label, *spoken;
    } cases[] = {{"basketball", "ball", "ball"},
                 {"aspirin", "aspirin", "aspirin"},
                 {"shoes", "shoes", "shoes"},
                 {"women’s shoes", "shoes", "shoes"},
                 {"winter hat", "hat", "hat"}};
    for (const auto& [description, label, spoken] : cases) {
        EXPECT_EQ(find(description)->ListLabel(), label);
        EXPECT_EQ(find(description)->ListSpeech()->Text()->Text(), spoken);
    }
    EXPECT_EQ(find("cola")->CategorySpeech, find("milk")->CategorySpeech);
    EXPECT_EQ(find("women’s shoes")->Speech->Filename(), "womens shoes.mp3");
    EXPECT_EQ(StoreInfo::GetStore(Shop::Her)->Name()->Text(), "Her");

    // The flag adds 0 or 1, so an item sold in three stores counts once in each of them.
    std::map<Shop, int> sold;
    for (const Ref<InvType>& item : InvType::Items())
        for (const Ref<StoreInfo>& store : StoreInfo::List())
            sold[store->Id] += item->Stores.testFlag(store->Id);
    // An item that is added, dropped or moved to another store changes these counts, and they have
    // to follow.
    const std::map<Shop, int> expected{
        {Shop::SpareChange, 30}, {Shop::HamburgerKing, 24}, {Shop::CandyLand, 11}, {Shop::FastActionSports, 16},
        {Shop::ZMart, 62},       {Shop::Her, 21},           {Shop::SoleMate, 9},   {Shop::His, 19}};
    EXPECT_EQ(sold, expected);
}

/// Whatever stores a teacher leaves open, there is something to buy, and whatever a student takes for a line of the
/// list, the wallet is enough for all of it.
TEST(Trip, CanAlwaysBePaid) {
    Quenlow::Random::Seed(1);
    // Starts at 1, since 0 would leave no store open.
    for (int open = 1; open <= AllStores.toInt(); ++open)
        for (const int listSize : {1, 2, 3, 6})
            for (const CountryType country : {CountryType::UnitedStates, CountryType::Canada}) {
                const Ref<Trip> trip = Make<Trip>(country, Shops::fromInt(open), listSize);
                SCOPED_TRACE(testing::Message() << "stores " << open << ", list of " << listSize);
                int cents = 0;
                std::set<QString> labels;
                for (const ShopListItem& entry : trip->List()) {
                    // What counts is the size asked for: a longer list that came out with one line
                    // is still priced by label.
                    cents += MostFor(*trip, entry, listSize == 1);
                    labels.insert(entry.Item->ListLabel());
                }
                ASSERT_GE(trip->List().size(), 1u);
                // The list may be shorter than asked when the open stores sell too few different
                // labels.
                ASSERT_LE(int(trip->List().size()), listSize);
                ASSERT_EQ(labels.size(), trip->List().size()) << "something stands there twice";
                ASSERT_LE(cents, trip->WalletTotal());
                ASSERT_LE(trip->WalletTotal(), MostCents);
            }
}

TEST(Trip, AsksForWhateverTheMallSells) {
    Quenlow::Random::Seed(4);
    std::map<QString, int> wanted;
    for (int day = 0; day < 300; ++day) {
        const Ref<Trip> trip = Make<Trip>(CountryType::UnitedStates, AllStores, 6);
        for (const ShopListItem& entry : trip->List())
            ++wanted[entry.Item->ListLabel()];
        // A list of one takes an item with a list price of a dollar at most.
        ASSERT_LE(Make<Trip>(CountryType::UnitedStates, AllStores, 1)->List()[0].Item->Price, 100);
    }
    // No label stands twice in a list, so this asks for each in more than 30 of 300 lists. A label
    // that was never drawn gets 0 here and fails.
    for (const char* label : {"shoes", "clothes", "ball", "food"})
        EXPECT_GT(wanted[label], 30) << label;
}

TEST(Trip, StocksTheOpenStores) {
    Quenlow::Random::Seed(2);
    for (int day = 0; day < 200; ++day) {
        const Ref<Trip> trip = Make<Trip>(CountryType::UnitedStates, AllStores, 6);
        std::set<InvType*> seen;
        std::map<Shop, int> sums;
        for (const auto& [store, thing] : GoodsOf(*trip)) {
            const InvType& item = *thing.Item;
            ASSERT_TRUE(seen.insert(thing.Item.Get()).second) << "sold in two stores";
            ASSERT_TRUE(item.Stores.testFlag(store->Id));
            // For a price of 500 with a GiveTake of 100, a cheaper store may ask 400 to 500 and
            // another store 500 to 600. The lower limit doesn't hold from 1995 up, so an item of
            // 2500 may cost 1995.
            ASSERT_LE(thing.Price, store->Cheaper ? item.Price : item.Price + item.GiveTake);
            ASSERT_TRUE(thing.Price >= item.Price - (store->Cheaper ? item.GiveTake : 0) || thing.Price >= 1995);
            sums[store->Id] += thing.Price;
        }
        for (const auto& [store, sum] : sums)
            ASSERT_LE(sum, MostCents);
        ASSERT_EQ(trip->List().size(), 6u);
    }
    // The shelf is full even so, while the list stops at the three labels this store has.
    const Ref<Trip> shoesOnly = Make<Trip>(CountryType::UnitedStates, Shop::SoleMate, 6);
    EXPECT_EQ(shoesOnly->Inventory(*shoesOnly->CurrentStore()).size(), Trip::MaxStoreItems);
    EXPECT_LE(shoesOnly->List().size(), 3u) << "there are only shoes, socks and polish";
}

TEST(Trip, LeadsRoundTheMall) {
    // The sign of steps gives the direction. The store at the start is named too, so two steps
    // give three names.
    const auto walk = [](Shops open, int steps) {
        const Ref<Trip> trip = Make<Trip>(CountryType::Canada, open, 3);
        QStringList way{trip->CurrentStore()->Name()->Text()};
        for (int step = 0; step < std::abs(steps); ++step) {
            trip->SetCurrentStore(steps > 0 ? trip->NextStore() : trip->PrevStore());
            way << trip->CurrentStore()->Name()->Text();
        }
        return way.join(", ");
    };
    const Shops three = Shop::SoleMate | Shop::Her | Shop::CandyLand;
    EXPECT_EQ(walk(three, 3), "Sole Mate, Her, Candy Land, Sole Mate");
    EXPECT_EQ(walk(three, -2), "Sole Mate, Candy Land, Her");
    EXPECT_EQ(walk(Shop::His, 1), "His, His");
}

TEST(Trip, SellsWhatCanBePaid) {
    Quenlow::Random::Seed(3);
    // Goods for a dollar at most, of which one is on the list.
    const Ref<Trip> trip = Make<Trip>(CountryType::UnitedStates, Shop::HamburgerKing, 1);
    const QString wanted = trip->List()[0].Item->ListLabel();
    // A reference, because IsBought is read through it after the sale.
    const std::vector<StoreInv>& shelf = trip->Inventory(*trip->CurrentStore());
    std::vector<size_t> all, fitting, others;
    for (size_t place = 0; place < shelf.size(); ++place) {
        all.push_back(place);
        (shelf[place].Item->ListLabel() == wanted ? fitting : others).push_back(place);
    }
    ASSERT_FALSE(others.empty());
    // Each refused sale must leave the list open and nothing owed. With false, money is judged
    // before the list: the same goods that were NotOnList become NotEnoughMoney.
    EXPECT_EQ(trip->Buy({}, true), Sale::NothingSelected);
    EXPECT_EQ(trip->Buy(all, true), Sale::NotOnList);
    EXPECT_EQ(trip->Buy(fitting, true), Sale::OnlyOne);
    EXPECT_EQ(trip->Buy(all, false), Sale::NotEnoughMoney);
    EXPECT_FALSE(trip->IsListComplete());
    EXPECT_EQ(trip->Owed(), 0);

    const size_t cheapest = *std::ranges::min_element(fitting, {}, [&](size_t place) { return shelf[place].Price; });
    EXPECT_EQ(trip->Buy({cheapest}, true), Sale::Done);
    EXPECT_EQ(trip->Owed(), shelf[cheapest].Price);
    EXPECT_TRUE(shelf[cheapest].IsBought);
    EXPECT_TRUE(trip->IsListComplete());
    ASSERT_GT(fitting.size(), 1u);
    // Removes the place by its value, so fitting[0] is now another thing for the line that is
    // already done.
    std::erase(fitting, cheapest);
    EXPECT_EQ(trip->Buy({fitting[0]}, true), Sale::OnlyOne) << "it has been bought";
    EXPECT_EQ(trip->Buy({fitting[0], others[0]}, true), Sale::NotOnList) << "the worse mistake is told first";
    // The wallet handed over becomes the trip's wallet, and the debt is gone.
    trip->SettleWith(Wallet());
    EXPECT_EQ(trip->Owed(), 0);
    EXPECT_EQ(trip->WalletTotal(), 0);
}

}
