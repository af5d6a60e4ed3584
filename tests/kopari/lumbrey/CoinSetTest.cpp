/*
 * Pins down how LuCoinSet writes and speaks amounts, which coins it offers, and that the pictures
 * of coins and vending items load. The tests of text and speech call static functions with plain
 * numbers. The test of the country's coins needs a started window, because CreateSet reads the
 * currency switches and the country from its settings.
 */
#include "Stage.h"
#include "lumbrey/LuActivity.h"
#include "lumbrey/LuCoin.h"
#include "lumbrey/LuCoinSet.h"
#include "lumbrey/VendingItem.h"
#include "resources/SpeechResource.h"
#include "resources/SpriteResource.h"
#include "suite/KopWindow.h"

#include <gtest/gtest.h>

namespace Lumbrey {

using namespace Quenlow;
using Kopari::CurrencyType;

TEST(CoinSet, WritesAmounts) {
    struct Case {
        int cents;
        bool dollarSign, zeros;
        const char* text;
    };
    // Without the dollar sign flag, amounts below 100 are written in cents and larger ones in
    // dollars. The zeros flag keeps empty cents, so 100 becomes $1.00 instead of $1, but 0 stays
    // $0.
    for (const Case& each :
         {Case{0, false, false, "0¢"}, Case{0, true, false, "$0"}, Case{0, true, true, "$0"},
          Case{5, false, false, "5¢"}, Case{7, true, false, "$0.07"}, Case{25, false, true, "25¢"},
          Case{25, true, true, "$0.25"}, Case{100, false, false, "$1"}, Case{100, false, true, "$1.00"},
          Case{105, false, false, "$1.05"}, Case{1000, false, false, "$10"}, Case{1250, true, true, "$12.50"}})
        EXPECT_EQ(LuCoinSet::Convert(each.cents, each.dollarSign, each.zeros), each.text);
}

TEST(CoinSet, SaysNumbers) {
    // Zero gives no clips at all, and thousands are not spoken: 1316 is said as 3 hundred and 16.
    const std::pair<int, const char*> cases[] = {
        {0, ""}, {7, "7"}, {13, "13"}, {20, "20"}, {45, "40 5"}, {200, "2 hundred"}, {1316, "3 hundred and 16"}};
    for (const auto& [number, words] : cases) {
        QStringList said;
        for (const Ref<SpeechResource>& clip : LuCoinSet::NumberToSR(number))
            said += clip->Text()->Text().trimmed();
        EXPECT_EQ(said.join(' ').toLower(), words);
    }
}

TEST(CoinSet, HoldsTheCoinsOfTheCountryThatAreSwitchedOn) {
    Stage stage;
    const Ref<Kopari::KopWindow> window =
        stage.Start<Kopari::KopWindow>(Kopari::KopWindow::Activities{Make<LuActivity>()});
    const auto& settings = window->Settings();
    using Values = std::vector<int>;
    // A new set is built on each call, so it reflects the settings as they stand at that moment.
    const auto values = [&](bool onlyIncluded) { return LuCoinSet::CreateSet(*window, onlyIncluded)->Values(); };
    const auto showsBack = [&] {
        return LuCoinSet::CreateSet(*window, false)->GetCoin(*window->Page(), 5, false)->IsFlipped();
    };

    // Every switch is turned on first, so that the expected values don't depend on the settings
    // the window starts with.
    for (const CurrencyType type : Kopari::AllCurrency)
        settings->Money(type)->SetValue(true);
    EXPECT_EQ(values(true), (Values{1, 5, 10, 25, 100}));
    settings->Money(CurrencyType::Penny)->SetValue(false);
    EXPECT_EQ(values(true), (Values{5, 10, 25, 100}));
    // With onlyIncluded false the switches are ignored, and the penny is back although it is off.
    EXPECT_EQ(values(false), (Values{1, 5, 10, 25, 100}));
    EXPECT_FALSE(showsBack());

    // The two-dollar coin has the switch that the dollar bill has in the United States.
    settings->SetCountry(Kopari::CountryType::Canada);
    // The penny is still off from the step above, so 1 stays out while 200 comes in.
    EXPECT_EQ(values(true), (Values{5, 10, 25, 100, 200}));
    EXPECT_TRUE(showsBack()) << "all have the same front";
    settings->Money(CurrencyType::LoBill)->SetValue(false);
    EXPECT_EQ(values(true), (Values{5, 10, 25, 100}));
    EXPECT_EQ(LuCoinSet::CreateSet(*window, false)->GetByValue(100)->Names().front(), "loonie");
    // LoBill is still off, so looking up 200 among the included coins finds nothing.
    EXPECT_FALSE(LuCoinSet::CreateSet(*window, true)->GetByValue(200));
}

TEST(CoinSet, EveryPictureIsThere) {
    const auto check = [](const Ref<SpriteResource>& picture, size_t frames) {
        EXPECT_TRUE(picture->IsValid()) << picture->AssetName().toStdString();
        EXPECT_EQ(picture->SpritesSource().size(), frames) << picture->AssetName().toStdString();
    };
    for (const Ref<LuCoinInfo>& kind : LuCoinSet::Coins()) {
        check(kind->LargeHighlight(), 1);
        // A kind may have no large picture for one of the two countries, and is then skipped
        // there; where it has one, two frames are expected.
        for (const bool us : {true, false})
            if (kind->Large(us))
                check(kind->Large(us), 2);
    }
    for (const bool us : {true, false})
        for (const VendingItem& item : VendingItem::All(us))
            check(item.Image(), 1);
}

}
