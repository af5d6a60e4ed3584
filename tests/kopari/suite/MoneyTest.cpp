/*
 * Checks how amounts of money are laid out, chosen, spoken and written. Currencies are built with
 * exactly the pieces a case needs and then asked which one fits an amount in cents. Speech is
 * checked both as data, where an amount becomes one clip with a text and a length, and on a
 * running stage, where a view queues a number, plays it and lets its sound go. Amounts are whole
 * cents throughout, so 105 stands for one dollar and five cents.
 */
#include "Stage.h"

#include "engine/Clip.h"
#include "resources/Sound.h"
#include "suite/KopProgress.h"
#include "suite/KopResources.h"
#include "suite/KopSpeechBalloon.h"
#include "suite/KopView.h"
#include "suite/KopWindow.h"
#include "suite/SpokenAmount.h"

#include <gtest/gtest.h>

namespace Kopari {

using enum CurrencyType;

namespace {

// Starts with nothing switched on and sets one flag for each listed piece, using the enum value as
// index. The order of the list doesn't matter, and naming a piece twice changes nothing.
StudentMoney With(CountryType country, std::initializer_list<CurrencyType> pieces) {
    StudentMoney currency{country, {}};
    for (const CurrencyType piece : pieces)
        currency.On[size_t(piece)] = true;
    return currency;
}

double Seconds(const Ref<SpeechResource>& speech) {
    return speech->AudioSource()->Length();
}

}

/// Dots and balloons can be given a place before they are made.
TEST(Widths, AreKnownBeforehand) {
    // The width stops growing at the top: 31 and 50 dots both give 970.
    for (const auto& [dots, width] : {std::pair(1, 12), {10, 300}, {30, 940}, {31, 970}, {50, 970}})
        EXPECT_EQ(KopProgress::CalcCanvasWidth(dots), width) << dots;
    Quenlow::Stage stage;
    const int margins = KopSpeechBalloon::CalcCanvasWidth("");
    // An empty balloon consists of its margins only, so subtracting them leaves the bare word. Two
    // words in one balloon then need twice that width but the margins just once, give or take 1
    // for rounding.
    const int word = KopSpeechBalloon::CalcCanvasWidth("penny") - margins;
    EXPECT_EQ(margins, 30);
    EXPECT_GT(word, 30);
    EXPECT_NEAR(KopSpeechBalloon::CalcCanvasWidth("pennypenny"), 2 * word + margins, 1);
}

TEST(StudentMoney, ADollarBillIsATwoDollarCoinInCanada) {
    const StudentMoney us = With(CountryType::UnitedStates, {Penny, Quarter, DollarCoin, LoBill, Five});
    const StudentMoney canada = With(CountryType::Canada, {Penny, Quarter, DollarCoin, LoBill, Five});
    // LoBill counts as a bill in the United States, giving 3 coins and 2 bills. In Canada the same
    // piece is a coin, which leaves Five as the only bill: 4 and 1.
    EXPECT_EQ(std::pair(us.Coins(), us.Bills()), std::pair(3, 2));
    EXPECT_EQ(std::pair(canada.Coins(), canada.Bills()), std::pair(4, 1));
    // With 150 cents, the American LoBill and DollarCoin both fit. The Canadian LoBill is worth
    // 200 and doesn't, so the answer there is DollarCoin.
    EXPECT_EQ(us.LargestWithin(150), LoBill) << "the bill goes before the coin";
    EXPECT_EQ(us.Smaller(LoBill, true), DollarCoin);
    EXPECT_EQ(canada.LargestWithin(150), DollarCoin);
    EXPECT_TRUE(canada.IsValueOn(200, true));
    EXPECT_FALSE(us.IsValueOn(200, true));
}

TEST(StudentMoney, WalksOnlyOverWhatIsSwitchedOn) {
    const StudentMoney currency = With(CountryType::UnitedStates, {Quarter, Five, Twenty});
    // One cent short of Five, and nothing between it and Quarter is on, so the answer drops to
    // Quarter. With 10 cents even Quarter is too much and there is no answer.
    EXPECT_EQ(currency.LargestWithin(499), Quarter);
    EXPECT_EQ(currency.LargestWithin(2000), Twenty);
    EXPECT_EQ(currency.LargestWithin(10), std::nullopt);
    // The flag decides whether pieces that are off get skipped: below Twenty comes Five with it,
    // and Ten, which is off, without it.
    EXPECT_EQ(currency.Smaller(Twenty, true), Five);
    EXPECT_EQ(currency.Smaller(Twenty, false), Ten);
    EXPECT_EQ(currency.Smaller(Quarter, true), std::nullopt);
    EXPECT_EQ(currency.Smallest(true), Quarter);
    // Asked repeatedly, because a single answer other than Twenty wouldn't show that Twenty can't
    // come up.
    for (int i = 0; i < 50; ++i)
        EXPECT_NE(currency.AnyWithin(500), Twenty);
}

TEST(SpokenAmount, IsSaidAsPeopleSayIt) {
    const std::pair<int, const char*> cases[] = {
        {0, "nothing"},
        {1, "1 cent"},
        {7, "7 cents"},
        {25, "25 cents"},
        {100, "1 dollar"},
        {101, "1 dollar and 1 cent"},
        {105, "1 dollar and 5 cents"},
        {300, "3 dollars"},
        {1919, "19 dollars and 19 cents"},
        {2010, "20 dollars and 10 cents"},
        {4599, "45 dollars and 99 cents"},
        {10950, "109 dollars and 50 cents"},
    };
    for (const auto& [cents, words] : cases) {
        const std::vector<Ref<SpeechResource>> clips = SpokenAmount::Clips(cents);
        // Has to stop the test when it fails, since the next line reads the first clip and the
        // list could be empty.
        ASSERT_EQ(clips.size(), 1u) << "there would be a hole between them";
        EXPECT_EQ(clips[0]->Text()->Text(), words);
    }
}

TEST(SpokenAmount, HasNoSilenceBetweenItsWords) {
    using Sounds = KopResources::Sounds;
    constexpr double SilentEnds = 0.02;
    // 4520 cents are said with five recordings, which meet at four places. Each meeting takes 0.02
    // seconds off, so the clip is 0.08 seconds shorter than its parts together.
    const double words = Seconds(Sounds::Numbers::Tens(4)) + Seconds(Sounds::Numbers::Digit(5)) +
                         Seconds(Sounds::DollarsAnd()) + Seconds(Sounds::Numbers::Tens(2)) + Seconds(Sounds::Cents());
    EXPECT_NEAR(Seconds(SpokenAmount::Clips(4520)[0]), words - 4 * SilentEnds, 0.004);
}

TEST(SpokenAmount, ReadsWrittenAmounts) {
    // A number needs a dollar or cent sign to be an amount, so a bare 25 gives none. 0.29 and 1.15
    // are there because their products with 100 come out just below 29 and 115 in floating point,
    // where cutting off the fraction would lose a cent.
    const std::pair<const char*, std::optional<int>> cases[] = {
        {"$0.29", 29}, {"$1.15", 115}, {"$2", 200}, {"$ 1.05", 105}, {"25¢", 25}, {"25", {}}, {"$x", {}}, {"", {}}};
    for (const auto& [text, cents] : cases)
        EXPECT_EQ(SpokenAmount::Cents(QString::fromUtf8(text)), cents) << text;
}

TEST(KopView, SpeaksAgainAfterASentence) {
    Quenlow::Stage stage;
    const Ref<KopWindow> window = stage.Start<KopWindow>(KopWindow::Activities{});
    const Ref<KopView> page = Make<KopView>(*window);
    for (const int number : {45, 0, 99}) {
        page->QueueSpeechDigit(number);
        // Taken before playing starts and held through the round, so that the same sound can still
        // be asked whether it is over. Waiting for its end lets the next number start with the
        // speech finished.
        const Ref<Quenlow::Sound> speech = page->GetLastSoundInSpeechQueue();
        page->PlaySpeech();
        EXPECT_TRUE(stage.RunUntil([&] { return speech->IsPlaying(); })) << number;
        EXPECT_TRUE(stage.RunUntil([&] { return speech->Destroyed(); }));
    }
    page->QueueSpeechDigit(100);
    EXPECT_TRUE(page->GetLastSoundInSpeechQueue()->Destroyed()) << "there is no such number";
}

TEST(KopView, WritesAmountsLikeATill) {
    // Below a dollar nothing stands before the point, while the cents keep two digits: 5 becomes
    // .05 and not .5.
    const std::pair<int, const char*> cases[] = {
        {0, "$ .00"}, {5, "$ .05"}, {25, "$ .25"}, {105, "$ 1.05"}, {1230, "$ 12.30"}};
    for (const auto& [cents, text] : cases)
        EXPECT_EQ(KopView::AmountToString(cents), text);
}

}
