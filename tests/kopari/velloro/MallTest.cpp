/*
 * Plays a student who shops in the mall and does the money quiz, on a simulated stage whose time
 * moves only as far as a test runs it. The fixture seeds the random numbers, and its helpers build
 * on each other: BuyEverything repeats FetchNext and Pay until the list is done, and Pay lays down
 * money with Take. The helpers read the page that is open at that moment, so the order matters:
 * the trip can be read only in the mall, and the amount owed only at the till or in the quiz.
 * Tests assign the inherited press to repeat the same steps with another way of pressing.
 */
#include "core/Random.h"
#include "suite/ActivityTest.h"
#include "suite/KopSpeechBalloon.h"
#include "users/UserSettings.h"
#include "velloro/MoneyStack.h"
#include "velloro/PayScreen.h"
#include "velloro/QuizScreen.h"
#include "velloro/ShopScreen.h"
#include "velloro/StoreFront.h"
#include "velloro/Trip.h"
#include "velloro/VlActivity.h"

#include <set>

namespace Velloro {

namespace {

using namespace Quenlow;
using Kopari::KopPreferences;

/// Ann goes shopping.
class MallTest : public Kopari::ActivityTest {
public:
    Kopari::KopWindow::Activities Activities() const override { return {Make<VlActivity>()}; }
    void SetUp() override {
        // Comes before the base class sets up, so that whatever is drawn there can be repeated
        // too. Tests that name exact stores or list words depend on this seed.
        Random::Seed(11);
        ActivityTest::SetUp();
    }
    // Callers use the page right after this, so the closing second gives it time to open. Settings
    // and the way of pressing have to be in place before the call.
    void Enter(const QString& button) {
        LogInAsAnn();
        Choose("Velloro");
        Choose(button);
        stage->Run(1s);
    }

    // Needs the ShopScreen to be the open page, as the result of Page is dereferenced at once.
    // After FetchNext the till is open instead, and Shelf, Store and NextOnList can't be used
    // until Pay has returned.
    const Trip& CurrentTrip() const { return *Page<ShopScreen>()->CurrentTrip(); }
    const std::vector<StoreInv>& Shelf() const { return CurrentTrip().Inventory(*CurrentTrip().CurrentStore()); }
    QString Store() const { return CurrentTrip().CurrentStore()->Name()->Text(); }
    // The first entry not yet bought, in list order. The list must not be complete, because the
    // end of the list would be dereferenced then.
    const Ref<InvType>& NextOnList() const {
        return std::ranges::find(CurrentTrip().List(), false, &ShopListItem::IsBought)->Item;
    }
    // Compares addresses, not descriptions: the list and the shelf have to refer to the same
    // InvType object.
    bool IsHere(const InvType& item) const {
        return std::ranges::any_of(Shelf(), [&](const StoreInv& thing) { return thing.Item == &item; });
    }
    /// Walks through the mall until the thing is there, and takes it to the till.
    void FetchNext() {
        // A Ref of its own, not a reference into the list, since the description is still read for
        // the message below, when the mall may have given way to the till.
        const Ref<InvType> wanted = NextOnList();
        // The limit ends the walk when no store has the thing. At one store a step, eight steps
        // pass all of the eight stores that can be open.
        for (int steps = 0; steps < 8 && !IsHere(*wanted); ++steps) {
            Choose("right store");
            stage->Run(500ms);
        }
        Choose(wanted->Description);
        Choose("pay");
        // A fatal assertion leaves only this method, not the test that called it.
        ASSERT_TRUE(RunUntil([&] { return bool(Page<PayScreen>()); })) << qPrintable(wanted->Description);
    }

    // Dividing by 100.0 keeps the cents: 1250 becomes "$12.50" and 5 becomes "$0.05", where a
    // whole-number division would drop them.
    static QString Dollars(int cents) { return '$' + QString::number(cents / 100.0, 'f', 2); }
    static QString Selected(int cents) { return "You have selected " + Dollars(cents) + ", so far."; }

    /// Takes money out of the wallet until it is enough: large pieces as long as they fit, then the smallest.
    int Take(int cents) {
        // Returns what was really taken, which can be more than asked for. With a quarter and two
        // dimes in the wallet, Take(30) takes the quarter, finds nothing that fits the remaining 5
        // cents, adds a dime and returns 35. Take(1) takes exactly one piece, the smallest at
        // hand.
        int taken = 0;
        while (taken < cents) {
            // Collected anew for each piece, because a pile that is used up no longer appears
            // among the buttons.
            std::vector<Ref<MoneyStack>> stacks;
            for (const Ref<Button>& button : Buttons())
                if (const Ref<MoneyStack> stack = button.As<MoneyStack>())
                    stacks.push_back(stack);
            // An empty wallet ends the loop, and the caller gets less than it asked for; Pay
            // checks for that.
            if (stacks.empty())
                break;
            const auto value = [](const Ref<MoneyStack>& stack) { return stack->Picture()->Value; };
            // Falling order serves both choices below: the first stack that fits is the largest
            // one that does, and the last stack is the smallest of all.
            std::ranges::sort(stacks, std::greater(), value);
            const auto fits =
                std::ranges::find_if(stacks, [&](const auto& stack) { return value(stack) <= cents - taken; });
            const Ref<MoneyStack> stack = fits == stacks.end() ? stacks.back() : *fits;
            taken += value(stack);
            Choose(*stack);
        }
        return taken;
    }
    /// Pays, waits for the change, and is back in the mall.
    void Pay() {
        // Read before anything else, as the till closes by itself after the payment and the amount
        // goes with it.
        const int owed = Page<PayScreen>()->Owed();
        ASSERT_GT(owed, 0);
        ASSERT_GE(Take(owed), owed);
        Choose("pay");
        ASSERT_TRUE(RunUntil([&] { return bool(Page<ShopScreen>()); })) << "the till never finishes";
    }
    void BuyEverything() {
        while (!CurrentTrip().IsListComplete()) {
            FetchNext();
            // A fatal failure inside Pay only returns from Pay. Without this check the loop would
            // carry on with a list that may never become complete.
            ASSERT_NO_FATAL_FAILURE(Pay());
        }
        ASSERT_TRUE(RunUntil([&] { return stage->Shows("Your list is complete."); }));
    }
};

}

/// Six words need more room than there is on both sides of the list's middle.
TEST_F(MallTest, ANarrowWindowShowsTheWholeBalloon) {
    // Has to be stored before the mall opens, as the trip draws its list on the way in.
    Prepare([](Kopari::KopPreferences& settings) { settings.Setting<LongPreference>("ShopMode", 0)->SetValue(6); });
    stage->Scene().SetScreenPixels({1024, 768});
    Enter("shop");
    // Gives a null Ref while there is no balloon, so that RunUntil can ask again after each step.
    const auto find = [this] {
        for (const Ref<NativeSprite>& sprite : window->Page()->GetSprites())
            if (const auto balloon = sprite.As<Kopari::KopSpeechBalloon>())
                return balloon;
        return Ref<Kopari::KopSpeechBalloon>();
    };
    ASSERT_TRUE(RunUntil([&] { return bool(find()); }));
    // Makes sure that the balloon is a wide one; a narrow one would fit into the window without
    // proving anything.
    EXPECT_GT(find()->Width(), 350);
    EXPECT_TRUE(window->VisibleBounds().Contains(find()->ActualBounds()));
}

/// Nobody sees a store appear or disappear, in the widest window either.
TEST_F(MallTest, StoresComeAndGoBesideTheWindow) {
    Enter("shop");
    stage->Scene().SetScreenPixels({2600, 1000});
    stage->Frame();
    using Stores = std::map<const NativeElement*, Rect>;
    const auto find = [this] {
        // Widens a store's rectangle to the left only. A store at 500 with a width of 300 counts
        // as reaching from 364 to 800, so the right edge stays where it was.
        constexpr double ToPillar = 136;
        Stores stores;
        for (const Ref<NativeElement>& element : Page<ShopScreen>()->ChildElements())
            if (element.As<StoreFront>()) {
                const Rect store = element->ActualBounds();
                stores[element.Get()] = {store.X - ToPillar, store.Y, store.Width + ToPillar, store.Height};
            }
        return stores;
    };
    int changes = 0;
    // Looks for stores in the first snapshot that the second lacks. Called both ways round, it
    // finds those that vanished and those that appeared, and it judges each by its place in the
    // snapshot that still, or already, had it.
    const auto compare = [&](const Stores& stores, const Stores& others) {
        for (const auto& [store, place] : stores)
            if (!others.contains(store)) {
                ++changes;
                EXPECT_FALSE(place.IntersectsWith(window->VisibleBounds())) << place.X;
            }
    };
    Stores before = find();
    for (const char* way : {"right store", "left store"}) {
        Find(way)->Click(false);
        // One frame at a time, so that a store that comes or goes in the middle of the movement is
        // caught at the place it had just then.
        for (int frame = 0; frame < 90; ++frame) {
            stage->Frame();
            const Stores now = find();
            compare(before, now);
            compare(now, before);
            before = now;
        }
    }
    // Without this count the test would also pass if no store came or went. Two walks make four
    // changes, such as one store appearing and one vanishing on each.
    EXPECT_EQ(changes, 4);
}

TEST_F(MallTest, ShopsFromTheMapToTheFireworks) {
    LogInAsAnn();
    Choose("Velloro");
    stage->Save("mall-menu.png");
    Choose("shop");
    stage->Run(1s);
    stage->Save("mall.png");
    EXPECT_EQ(Store(), "Spare Change");
    Choose("map");
    stage->Run(1s);
    stage->Save("mall-map.png");
    Choose("Candy Land");
    stage->Run(1s);
    EXPECT_EQ(Store(), "Candy Land");
    EXPECT_EQ(stage->Heard().back().words, "Candy Land");
    EXPECT_FALSE(stage->Shows("Mall Map"));

    // Taken before the purchase, for the check after it: the change goes back into the wallet, so
    // only the price may be missing, however much was laid down.
    const int before = CurrentTrip().WalletTotal();
    FetchNext();
    stage->Run(1s);
    stage->Save("mall-till.png");
    const int owed = Page<PayScreen>()->Owed();
    EXPECT_TRUE(stage->Shows("You owe $" + Kopari::Figures(owed)));
    // One piece, which is too little here and has to be refused without closing the till.
    Take(1);
    Choose("pay");
    EXPECT_TRUE(stage->Shows("You have not paid enough money yet."));
    stage->Click("OK");
    stage->Run(1s);
    // One undo is enough, since only one piece was taken. The pay button is there only while
    // something lies in the hand.
    Choose("undo");
    EXPECT_FALSE(Find("pay")) << "nothing is left in the hand";
    // Asks for 20 cents too much on purpose, because the till counts change only after an
    // overpayment.
    EXPECT_GT(Take(owed + 20), owed);
    stage->Save("mall-hand.png");
    Choose("pay");
    EXPECT_TRUE(stage->Shows("Thank you!"));
    ASSERT_TRUE(RunUntil([&] { return stage->Shows("Change Back"); }));
    stage->Run(500ms);
    stage->Save("mall-change.png");
    ASSERT_TRUE(RunUntil([&] { return bool(Page<ShopScreen>()); }));
    EXPECT_EQ(CurrentTrip().WalletTotal(), before - owed);
    stage->Run(1s);
    stage->Save("mall-bought.png");

    // The first thing is bought already, so this fetches the rest of the list.
    BuyEverything();
    stage->Save("mall-complete.png");
    stage->Click("OK");
    stage->Run(1s);
    Choose("shop");
    EXPECT_FALSE(CurrentTrip().IsListComplete()) << "a new trip";
    EXPECT_EQ(stage->ErrorLog(), "");
}

/// Its bell covers no word, of the list or of a store's name.
TEST_F(MallTest, TheDoorRingsBeforeAnybodySpeaks) {
    // Runs the stage for a while and returns the words that were begun meanwhile. On the way it
    // checks that no word starts in a frame in which the door still rings.
    const auto listen = [this](TimeSpan duration) {
        QStringList words;
        bool rang = false;
        // Starts behind what was heard earlier, so words from before the call are not returned.
        size_t heard = stage->Heard().size();
        for (const TimeSpan end = Window::Now() + duration; Window::Now() < end; stage->Frame()) {
            // Asked for in each frame, because right after "shop" is pressed the mall may not be
            // open yet; no mall counts as no ringing.
            const Ref<ShopScreen> mall = Page<ShopScreen>();
            const bool rings = mall && mall->FxTimeLeft() > TimeSpan();
            rang |= rings;
            for (; heard < stage->Heard().size(); ++heard) {
                words += stage->Heard()[heard].words;
                EXPECT_FALSE(rings) << qPrintable(words.back());
            }
        }
        // If the bell never rang, the check inside the loop would hold for no good reason.
        EXPECT_TRUE(rang);
        return words;
    };
    LogInAsAnn();
    Choose("Velloro");
    stage->Run(3s);
    Find("shop")->Click(false);
    // These are the three words of the list that the seed in SetUp leads to. A change in the order
    // of random draws changes them as well.
    EXPECT_EQ(listen(5s), QStringList({"polish", "snack", "food"}));
    Find("right store")->Click(false);
    EXPECT_EQ(listen(3s), QStringList("Sole Mate"));
    Choose("map");
    Find("Candy Land")->Click(false);
    EXPECT_EQ(listen(3s), QStringList("Candy Land"));
}

TEST_F(MallTest, ShopsWithOneSwitch) {
    Prepare([](KopPreferences& settings) { settings.SetScanType(ScanType::SingleSwitch); });
    // Set before Enter, so that logging in and opening the mall are done with the switch too.
    press = &MallTest::UseSwitch;
    Enter("shop");
    Choose("map");
    Choose("Hamburger King");
    EXPECT_EQ(Store(), "Hamburger King");
    EXPECT_TRUE(ScansLast(Find("Exit")));
    BuyEverything();
    EXPECT_EQ(stage->ErrorLog(), "");
}

/// The steps at the till follow sounds and movements, whatever becomes of those.
TEST_F(MallTest, AlwaysGoesOn) {
    // With both volumes at zero, no step at the till may depend on a sound being heard to its end.
    // The second round turns the effects on again and sets napping; in both, Pay fails if the till
    // doesn't lead back to the mall.
    Prepare([](KopPreferences& settings) {
        settings.SetSoundEffectsVolume(0);
        settings.SetMusicVolume(0);
    });
    Enter("shop");
    BuyEverything();
    napping = true;
    Prepare([](KopPreferences& settings) { settings.SetSoundEffectsVolume(100); });
    Enter("shop");
    BuyEverything();
}

/// A finger that taps on and on, and a switch that is pressed twice or for long.
TEST_F(MallTest, ShopsWithAShakingHand) {
    const std::pair<Press, ScanType> ways[] = {{&MallTest::TapEightTimes, ScanType::Disabled},
                                               {&MallTest::UseSwitchTwice, ScanType::SingleSwitch},
                                               {&MallTest::HoldSwitch, ScanType::SingleSwitch}};
    for (const auto& [way, scanning] : ways) {
        // The binding is copied into a capture of its own, since not all compilers let a lambda
        // capture a structured binding directly.
        Prepare([scanning = scanning](KopPreferences& settings) { settings.SetScanType(scanning); });
        press = way;
        Enter("shop");
        const int money = CurrentTrip().WalletTotal();
        BuyEverything();
        // Shows that the purchases were really paid for, not only ticked off.
        EXPECT_LT(CurrentTrip().WalletTotal(), money);
        EXPECT_EQ(stage->ErrorLog(), "");
    }
}

/// At the till of the mall, and in the quiz.
TEST_F(MallTest, CountsEachCalmTap) {
    LogInAsAnn();
    Choose("Velloro");
    const auto leave = [this] {
        Choose("Exit");
        stage->Click("OK");
        stage->Run(1s);
    };
    // The quiz shows its money at once, but in the mall something has to be fetched before there
    // is a till. The page that opened tells which case it is.
    const auto openTill = [this](const char* button) {
        Choose(button);
        stage->Run(1s);
        if (Page<ShopScreen>())
            FetchNext();
    };
    // On equal counts the first stack stays. The result is null if the page shows no money.
    const auto highestStack = [this] {
        Ref<MoneyStack> highest;
        for (const Ref<Button>& button : Buttons())
            if (const Ref<MoneyStack> stack = button.As<MoneyStack>();
                stack && (!highest || stack->Count() > highest->Count()))
                highest = stack;
        return highest;
    };
    for (const char* button : {"shop", "quiz"}) {
        openTill(button);
        // The money is drawn at random, so the page is left and opened again until some stack has
        // at least four pieces to tap, fifty times at most.
        for (int i = 0; i < 50 && highestStack()->Count() < 4; ++i) {
            leave();
            openTill(button);
        }
        const Ref<MoneyStack> stack = highestStack();
        // Negated because each tap takes a piece away: a stack that goes from 5 to 4 is seen as
        // rising from -5 to -4.
        ExpectTapsToCount(*stack, [&] { return -stack->Count(); });
        leave();
    }
}

/// The student may press again while a slow tablet opens the till.
TEST_F(MallTest, NobodyPaysBeforeTheTillIsOpen) {
    Enter("shop");
    Choose(Shelf()[0].Item->Description);
    // The thing chosen may not be on the list, and with ListOnly set a warning would come up
    // instead of the till.
    window->Settings()->Setting<BoolPreference>("ListOnly", true)->SetValue(false);
    stage->Press(Engine::KeyF1 + 11);
    ASSERT_TRUE(RunUntil([&] { return bool(Page<PayScreen>()); }));
    // Moves the clock without running a frame, as if the tablet had been busy all that time. The
    // second press thus comes 600 ms later by the clock, but before the till has drawn anything
    // new.
    stage->Device().now += 600ms;
    stage->Press(Engine::KeyF1 + 11);
    stage->Run(1s);
    // Nothing has been laid down, so a press that reached the till would bring up this message.
    EXPECT_FALSE(stage->Shows("You have not paid enough money yet."));
}

TEST_F(MallTest, UndoHearsEachPressOfItsKey) {
    Enter("quiz");
    for (int piece = 0; piece < 3; ++piece)
        Take(1);
    // Three pieces need three presses. If one at this pace of 250 ms were swallowed, a piece would
    // stay in the hand and the undo button with it.
    for (int press = 0; press < 3; ++press) {
        EXPECT_TRUE(Find("undo"));
        stage->Press(Engine::KeyF1 + 10);
        stage->Run(250ms);
    }
    EXPECT_FALSE(Find("undo"));
}

/// They lie side by side, and a finger presses both.
TEST_F(MallTest, OfTwoKeysTheFirstOneCounts) {
    Enter("quiz");
    constexpr int Undo = Engine::KeyF1 + 10, Pay = Engine::KeyF12;
    // Stores both keys before the stage runs, so they go down in the same frame and come up in the
    // same frame; only their order differs.
    const auto pressBoth = [this](int first, int second) {
        for (const bool down : {true, false}) {
            stage->Scene().Input().StoreKey(first, down);
            stage->Scene().Input().StoreKey(second, down);
            stage->Run(1s);
        }
    };
    const int owed = Page<QuizScreen>()->Owed();
    Take(owed);
    // One piece more than needed. Undo takes it back in the first round, which leaves the right
    // amount in the hand for the second round and its 100%.
    Take(1);
    // With Undo first, the pay key must be ignored. If both counted, an answer would be stored
    // here.
    pressBoth(Undo, Pay);
    EXPECT_EQ(Stored().size(), 0) << "nothing was paid";
    pressBoth(Pay, Undo);
    ASSERT_EQ(Stored().size(), 1);
    EXPECT_EQ(Stored().front()->GetScoreString(), "100%");
}

/// Fingers land on any coin or note that they see, and may drag it to the counter slowly.
TEST_F(MallTest, TakesFromAStackWhereverItIsPressed) {
    Enter("quiz");
    int stacks = 0;
    for (const Ref<Button>& button : Buttons())
        if (const Ref<MoneyStack> stack = button.As<MoneyStack>(); stack && stack->Count() > 1) {
            ++stacks;
            const int before = stack->Count();
            // Two pieces are taken from each stack, which is why it needs more than one: the first
            // is dragged to the counter for a whole second, the second is pressed on the spot.
            for (const TimeSpan way : {1s, 0s}) {
                // Measured again for each piece, as the top piece is a different one after the
                // first is gone. The point lies just inside its right edge: a piece from 200 to
                // 260 is touched at 256.
                const Rect last = stack->Pieces().back()->ActualBounds();
                const QPointF at(last.Right() - 4, last.Y + last.Height / 2);
                stage->Drag(at, way > 0s ? QPointF(1080, 300) : at, way);
                stage->Run(1s);
            }
            EXPECT_EQ(stack->Count(), before - 2) << qPrintable(Words(stack->ScanSpeakSounds()));
        }
    // Fails if no stack had two pieces, since nothing would have been tested then.
    EXPECT_GT(stacks, 0);
}

/// Things without a picture or a voice can still be bought.
TEST_F(MallTest, DoesWithoutPicturesAndClips) {
    StartDamaged({"VlSounds", "VlGraphics/Items"});
    Enter("shop");
    stage->Save("mall-no-pictures.png");
    BuyEverything();
}

TEST_F(MallTest, RepairsSettings) {
    Prepare([](KopPreferences& settings) {
        settings.Setting<LongPreference>("ActiveStores", 0)->SetValue(256);
        settings.Setting<LongPreference>("ShopMode", 0)->SetValue(7);
    });
    Enter("shop");
    // Neither number is used as it stands: the mall opens with all its stores and a list of three
    // things.
    EXPECT_EQ(CurrentTrip().OpenStores(), 8);
    EXPECT_EQ(CurrentTrip().List().size(), 3u);
}

TEST_F(MallTest, TakesHandsAsTheyAre) {
    Enter("shop");
    // Kept for the end of the test, where the same spot is pressed while the store slides.
    const QPointF next = stage->CenterOf(*Find("right store")->SceneObject());
    stage->Drag(next, next + QPointF(30, 5));
    stage->Run(2s);
    EXPECT_EQ(Store(), "Sole Mate") << "a finger that trembles to the right still presses Next";
    // 60 pixels to the left change nothing, while the 200 pixels further down turn to the next
    // store.
    stage->Drag({700, 400}, {640, 400});
    stage->Run(2s);
    EXPECT_EQ(Store(), "Sole Mate") << "too short for a stroke";
    stage->Drag({700, 400}, {500, 400});
    stage->Run(2s);
    EXPECT_EQ(Store(), "Hamburger King");

    // A press under 500 ms chooses the thing or puts it back; a longer one leaves it as it is. In
    // the first round only the 100 ms press counts, so "pay" appears after it. In the second round
    // "pay" stays through 600 ms and 3 s and goes with the 450 ms press.
    for (const bool isChosen : {true, false})
        for (const TimeSpan length : {TimeSpan(600ms), TimeSpan(3s), TimeSpan(isChosen ? 100ms : 450ms)}) {
            const QPointF at = stage->CenterOf(*Find(Shelf()[2].Item->Description)->SceneObject());
            stage->MouseDown(at.x(), at.y());
            stage->Run(length);
            stage->MouseUp(at.x(), at.y());
            stage->Run(1s);
            EXPECT_EQ(bool(Find("pay")), isChosen == (length < 500ms)) << "a finger that rests only listens";
        }
    // Eight taps that each counted would leave the thing as it was. As one tap, the first burst
    // chooses it and the second puts it back.
    for (const bool isChosen : {true, false}) {
        TapEightTimes(*Find(Shelf()[2].Item->Description));
        stage->Run(1s);
        EXPECT_EQ(bool(Find("pay")), isChosen) << "many taps in a row count as one";
    }
    const QPointF thing = stage->CenterOf(*Find(Shelf()[0].Item->Description)->SceneObject());
    // The path is long enough for a stroke, so the store is checked as well: drawing a thing must
    // not turn the page.
    stage->Drag(thing, {1000, 420}, 1s);
    stage->Run(2s);
    EXPECT_EQ(Store(), "Hamburger King");
    EXPECT_TRUE(Find("pay")) << "who draws a thing to the list has chosen it";
    // Next and a thing that slides away, in one go.
    stage->Click(next.x(), next.y());
    stage->Run(60ms);
    stage->Click(300, 480);
    stage->Run(2s);
    EXPECT_FALSE(Find("pay"));
}

TEST_F(MallTest, WarnsBeforeTheTill) {
    Prepare([](KopPreferences& settings) {
        settings.Setting<LongPreference>("ActiveStores", 0)->SetValue(int(Shop::His));
        settings.Setting<LongPreference>("ShopMode", 0)->SetValue(1);
    });
    Enter("shop");
    stage->Save("mall-one-store.png");
    // With a single store open there is nowhere to go, so there is no map.
    EXPECT_FALSE(Find("map"));
    const QString label = CurrentTrip().List()[0].Item->ListLabel();
    // Any thing whose label differs from the listed one will do to bring up the warning.
    const auto other =
        std::ranges::find_if(Shelf(), [&](const StoreInv& thing) { return thing.Item->ListLabel() != label; });
    Choose(other->Item->Description);
    Choose("pay");
    EXPECT_TRUE(stage->Shows("An item you selected is not on your list."));
    stage->Click("OK");
    stage->Run(1s);
    // Otherwise the same warning would come first again and hide the one about the money.
    window->Settings()->Setting<BoolPreference>("ListOnly", true)->SetValue(false);
    // Leaves out the thing chosen above, because choosing it again would put it back. Together the
    // whole shelf costs more than the wallet holds.
    for (const StoreInv& thing : Shelf())
        if (thing.Item != other->Item)
            Choose(thing.Item->Description);
    stage->Save("mall-tags.png");
    Choose("pay");
    EXPECT_TRUE(stage->Shows("You do not have enough money to pay."));
}

TEST_F(MallTest, SaysWhatIsTouched) {
    Enter("shop");
    // The points are places on the page that say an amount when they are touched; they have to
    // follow if the layout moves.
    const auto expectSpoken = [&](double x, double y, const QString& words) {
        stage->Click(x, y);
        stage->Run(500ms);
        EXPECT_TRUE(stage->Shows(words)) << qPrintable(words) << " in " << qPrintable(stage->Texts().join(" | "));
    };
    expectSpoken(460, 130, "You have " + Dollars(CurrentTrip().WalletTotal()));
    const StoreInv thing = Shelf()[0];
    Choose(thing.Item->Description);
    expectSpoken(700, 120, Selected(thing.Price));
    FetchNext();
    expectSpoken(870, 230, "You owe " + Dollars(Page<PayScreen>()->Owed()));
    // The value of the piece is needed, not the 1 that was asked for, as the smallest piece may be
    // worth more.
    const int taken = Take(1);
    expectSpoken(1060, 60, Selected(taken));
}

/// Who has forgotten the list and can't see it asks for it.
TEST_F(MallTest, ReadsTheListToASwitch) {
    Prepare([](KopPreferences& settings) { settings.SetScanType(ScanType::SingleSwitch); });
    Enter("shop");
    FetchNext();
    ASSERT_NO_FATAL_FAILURE(Pay());
    // The labels still to be bought, in list order, which is how the balloon joins them.
    QStringList left;
    for (const ShopListItem& entry : CurrentTrip().List())
        if (!entry.IsBought)
            left += entry.Item->ListLabel();
    // Back in the mall, the list is read out unasked. The test waits until that has come and gone,
    // so that the words at the end can only be the answer to the switch.
    ASSERT_TRUE(RunUntil([&] { return stage->Shows(left.join(", ")); }));
    ASSERT_TRUE(RunUntil([&] { return !stage->Shows(left.join(", ")); }));
    // Space acts on whatever the scan has reached, so it is pressed only once "shop" has its turn.
    ASSERT_TRUE(RunUntil([&] {
        const Ref<IScannable> item = window->ScanManager()->CurrentScannable();
        return item && Words(item->ScanSpeakSounds()) == "shop";
    }));
    stage->Press(Engine::KeySpace);
    stage->Run(500ms);
    EXPECT_TRUE(stage->Shows(left.join(", ")));
}

TEST_F(MallTest, StopsSayingAnAmountThatChanges) {
    Enter("quiz");
    stage->Run(6s);
    // Two calls take one piece each; a single Take(2) could stop after the first.
    const int taken = Take(1) + Take(1);
    stage->Run(2s);
    stage->Click(1060, 60);
    stage->Run(600ms);
    EXPECT_TRUE(stage->Shows(Selected(taken)));
    // No time is run in between: the old amount is wrong from this moment on and must not stay on
    // the page.
    Choose("undo");
    EXPECT_FALSE(stage->Shows(Selected(taken)));
}

TEST_F(MallTest, StopsSayingAPriceWhenAnotherThingIsChosen) {
    Enter("shop");
    stage->Run(4s);
    Choose(Shelf()[0].Item->Description);
    stage->Click(700, 120);
    stage->Run(600ms);
    EXPECT_TRUE(stage->Shows(Selected(Shelf()[0].Price)));
    // The second thing is added to the first, so the price being spoken is no longer the sum.
    Choose(Shelf()[1].Item->Description);
    EXPECT_FALSE(stage->Shows(Selected(Shelf()[0].Price)));
}

TEST_F(MallTest, StopsSayingAPriceWhenTheStoreIsLeft) {
    Enter("shop");
    stage->Run(4s);
    Choose(Shelf()[0].Item->Description);
    Choose("map");
    Choose(Words({CurrentTrip().NextStore()->Speech}));
    stage->Run(1s);
    // The last utterance is the name of the new store, and the one before it is the price, which
    // must have been broken off.
    const Utterance& price = stage->Heard().end()[-2];
    EXPECT_TRUE(price.wasCut) << qPrintable(price.words);
}

/// Whoever takes one piece after the other from the same place gets no others, also when the pile is used up or a piece
/// comes back.
TEST_F(MallTest, EachPileKeepsItsPlace) {
    Enter("quiz");
    // Place and number of pieces for each value of money, so that two snapshots can be compared as
    // a whole.
    const auto piles = [this] {
        std::map<int, std::pair<Point, int>> found;
        for (const Ref<Button>& button : Buttons())
            if (const Ref<MoneyStack> stack = button.As<MoneyStack>())
                found[stack->Picture()->Value] = {stack->Location(), stack->Count()};
        return found;
    };
    for (int problem = 0; problem < 6; ++problem) {
        const auto all = piles();
        for (const Ref<Button>& button : Buttons()) {
            const Ref<MoneyStack> stack = button.As<MoneyStack>();
            if (!stack)
                continue;
            const int value = stack->Picture()->Value;
            // Kept from before the first tap, since the stack itself is gone when its last piece
            // is taken.
            const QPointF place = stage->CenterOf(*stack->SceneObject());
            auto others = all;
            others.erase(value);
            // Starts at -3 to tap three times more than there are pieces: a pile of 2 gets five
            // taps. The last three land on the empty place and must not take anything from a
            // neighbour.
            for (int tap = -3; tap < all.at(value).second; ++tap) {
                stage->Click(place.x(), place.y());
                // Taps that follow each other quickly count as one, so each gets enough time to
                // count by itself.
                stage->Run(560ms);
            }
            EXPECT_EQ(piles(), others) << value;
            // Pieces come back one at a time, and after each the other piles must still be where
            // they were. At the end the whole picture has to match the start.
            while (Find("undo")) {
                Choose("undo");
                auto left = piles();
                left.erase(value);
                EXPECT_EQ(left, others) << value;
            }
            EXPECT_EQ(piles(), all) << value;
        }
        Take(Page<QuizScreen>()->Owed());
        Choose("pay");
        // In the next problem the same places mean something else, from the first tap on.
        for (const Ref<Button>& button : Buttons())
            if (const Ref<MoneyStack> stack = button.As<MoneyStack>()) {
                const int count = stack->Count();
                Choose(*stack);
                EXPECT_EQ(stack->Count(), count - 1);
            }
        // Puts the new problem back as it was, so the next round starts from full piles.
        while (Find("undo"))
            Choose("undo");
    }
}

/// By touch, with keys and with switches; also with a hand that shakes or presses for long.
TEST_F(MallTest, StoresAQuiz) {
    // Results pile up over the ways of pressing, so the expected number grows by one with each.
    size_t runs = 0;
    const std::pair<Press, ScanType> ways[] = {{&MallTest::Touch, ScanType::Disabled},
                                               {&MallTest::TouchSlowly, ScanType::Disabled},
                                               {&MallTest::TapEightTimes, ScanType::Disabled},
                                               {&MallTest::UseKeys, ScanType::Disabled},
                                               {&MallTest::UseSwitch, ScanType::SingleSwitch},
                                               {&MallTest::UseSwitchTwice, ScanType::SingleSwitch},
                                               {&MallTest::UseTwoSwitches, ScanType::DoubleSwitch},
                                               {&MallTest::HoldSwitch, ScanType::SingleSwitch}};
    for (const auto& [way, scanning] : ways) {
        Prepare([scanning = scanning](KopPreferences& settings) {
            settings.StoredQuizProblems()->SetValue(3);
            settings.SetScanType(scanning);
            settings.SetCountry(Kopari::CountryType::Canada);
        });
        press = way;
        Enter("quiz");
        stage->Save("mall-quiz.png");
        for (const Ref<Button>& button : Buttons())
            if (const Ref<MoneyStack> stack = button.As<MoneyStack>()) {
                // Coins show their back and notes do not.
                EXPECT_EQ(ShowsBack(*stack, *stack->Picture()), stack->Picture()->IsCoin);
            }
        for (int problem = 1; problem <= 3; ++problem) {
            // Only the second problem is answered wrongly, with a single piece. Two of three right
            // are 66.67 percent, which is stored as "66%", cut and not rounded, and the wrong
            // answer is item 1, counted from 0.
            Take(problem == 2 ? 1 : Page<QuizScreen>()->Owed());
            Choose("pay");
        }
        ASSERT_TRUE(RunUntil([&] { return !Page<QuizScreen>(); }));
        stage->Run(1s);
        stage->Save("mall-results.png");
        ASSERT_EQ(Stored().size(), ++runs);
        const Ref<Results> run = Stored().front();
        EXPECT_EQ(run->Problems, 3);
        EXPECT_EQ(run->GetScoreString(), "66%");
        EXPECT_TRUE(run->Items()[1]->Text.contains(" underpaid by ")) << qPrintable(run->Items()[1]->Text);
        EXPECT_EQ(stage->ErrorLog(), "");
    }
}

TEST_F(MallTest, KeepsEachAnswerOfAQuiz) {
    Enter("quiz");
    // Owned here until the end, because a QTemporaryDir deletes its folder when it is destroyed
    // and the copies are started from later.
    std::vector<std::shared_ptr<QTemporaryDir>> disks;
    for (const size_t answers : {1, 2}) {
        Take(1);
        Choose("pay");
        // Copied right after the answer, before the program leaves the front, to show what would
        // remain if it were killed at this moment.
        disks.push_back(CopyDisk());
        stage->Scene().SetInFront(false);
        stage->Scene().SetInFront(true);
        // Still one result with one more answer in it: neither the next answer nor the trip to the
        // background may begin a second one.
        ASSERT_EQ(Stored().size(), 1);
        EXPECT_EQ(Stored().front()->Items().size(), answers);
    }
    Choose("Exit");
    stage->Click("OK");
    ASSERT_TRUE(RunUntil([&] { return !Page<QuizScreen>(); }));
    EXPECT_EQ(Stored().size(), 1);
    for (size_t killedAfter = 1; killedAfter <= disks.size(); ++killedAfter) {
        // The first copy holds one answer and the second two, so the index is one less than the
        // number of answers.
        StartFrom(*disks[killedAfter - 1]);
        ASSERT_EQ(Stored().size(), 1);
        EXPECT_EQ(Stored().front()->Items().size(), killedAfter);
    }
}

/// The student asks to leave while the change is counted.
TEST_F(MallTest, ClosesItsQuestionWithThePage) {
    Enter("shop");
    FetchNext();
    // Paying too much makes the till count change, and it closes by itself afterwards, while the
    // question is still open.
    Take(Page<PayScreen>()->Owed() + 1);
    Choose("pay");
    Choose("Exit");
    EXPECT_TRUE(stage->Shows("Are you sure you want to stop?"));
    ASSERT_TRUE(RunUntil([&] { return !Page<PayScreen>(); }));
    stage->Run(1s);
    EXPECT_FALSE(stage->Shows("Are you sure you want to stop?"));
}

TEST_F(MallTest, LeavesNothingBehind) {
    LogInAsAnn();
    Choose("Velloro");
    std::set<int> objects;
    for (int i = 0; i < 4; ++i) {
        // The same seed in each round gives the same stores, things and money, so the object
        // counts can be compared.
        Random::Seed(3);
        for (const char* page : {"shop", "quiz"}) {
            Choose(page);
            // One side has to be a QString, since two plain character pointers would be compared
            // by address.
            if (page == QString("shop")) {
                Choose("map");
                Choose("Sole Mate");
                Choose("right store");
                stage->Run(1s);
            }
            Choose("Exit");
            stage->Click("OK");
            ASSERT_TRUE(RunUntil([&] { return bool(Find("quiz")); }));
            stage->Run(2s);
        }
        // The first round is left out, as it may create objects that are kept for later. The other
        // three must all end with the same count, which leaves one value in the set; a single
        // object lost per round would leave three.
        if (i > 0)
            objects.insert(Object::LiveCount());
    }
    EXPECT_EQ(objects.size(), 1);
}

TEST_F(MallTest, FollowsItsOptions) {
    const auto open = [this] {
        Make<UserSettings>(*window);
        stage->Run(1s);
        stage->Click("VL");
        stage->Run(600ms);
    };
    const auto click = [this](std::initializer_list<const char*> words) {
        for (const char* word : words) {
            stage->Click(word);
            stage->Run(600ms);
        }
    };
    LogInAsAnn();
    open();
    stage->Save("mall-options.png");
    // Turns off all eight stores, which the settings must refuse.
    click({"Spare Change", "Sole Mate", "Hamburger King", "Fast Action Sports", "His", "Her", "Z Mart", "Candy Land",
           "OK"});
    EXPECT_TRUE(stage->Shows("You must activate at least one store in Velloro."));
    // The first "OK" closes the message, and the last one accepts the settings, now with two
    // stores.
    click({"OK", "Candy Land", "Z Mart", "6 items  $99", "OK"});
    Choose("Velloro");
    Choose("shop");
    EXPECT_EQ(CurrentTrip().OpenStores(), 2);
    EXPECT_GT(CurrentTrip().List().size(), 3u);
    stage->Save("mall-long-list.png");
    stage->Scene().SetScreenPixels({1024, 768});
    stage->Run(500ms);
    stage->Save("mall-small.png");
    Choose("Exit");
    click({"OK"});
    stage->Save("mall-small-menu.png");
    Choose("quiz");
    Take(Page<QuizScreen>()->Owed() - 1);
    stage->Run(1s);
    stage->Save("mall-small-quiz.png");
    EXPECT_EQ(stage->ErrorLog(), "");
}

}
