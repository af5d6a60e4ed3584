/*
 * Plays the coin games as students with fingers, a mouse, keys or switches do, and checks what
 * they see, hear and have stored as answers. A test sets its options first, opens a page, acts,
 * and lets simulated time pass before it looks. `HolderFor`, `SortAll` and `Switch` perform the
 * usual moves, and `Answers` reads the stored results of all runs so far, so its counts grow from
 * one run to the next within a test. Pages are drawn up anew on opening, so some tests open one
 * repeatedly until it suits them.
 */
#include "lumbrey/CoinGame.h"

#include "framework/Text.h"
#include "lumbrey/Sort.h"
#include "lumbrey/StaticSound.h"
#include "lumbrey/TextButton.h"
#include "resources/Sound.h"
#include "suite/KopSpeechBalloon.h"
#include "suite/SpokenAmount.h"

#include <QRegularExpression>

#include <set>

namespace Lumbrey {

namespace {

/// What happens in a game when not everything is right at once.
class CoinGamesTest : public CoinGame {
protected:
    /// What the student has answered, as the results tell it, with a "-" before wrong answers.
    QStringList Answers() {
        QStringList answers;
        // Groups can contain groups, so this calls itself, which takes a `std::function` with a
        // name. Answers come out in the order in which they are stored, whatever their depth.
        const std::function<void(const ResultGroup&)> add = [&](const ResultGroup& group) {
            for (const Ref<ResultItem>& item : group.Items()) {
                const Ref<ResultResponse> response = item.As<ResultResponse>();
                if (const Ref<ResultGroup> inner = item.As<ResultGroup>())
                    add(*inner);
                else if (response)
                    answers += (response->IsCorrect() ? "" : "-") + response->Text;
            }
        };
        for (const Ref<Results>& results : Stored())
            add(*results);
        return answers;
    }
    void UseOneSwitch() {
        window->Settings()->SetScanType(ScanType::SingleSwitch);
        window->Settings()->SetAutoScanDelay(1);
        // Comes after both settings, as it is this call that passes them to the scan manager.
        window->ScanManager()->ReloadSettings(window->Settings());
    }
    /// Waits for the highlight, and presses the switch.
    bool Switch(const IScannable& item) {
        // The highlight moves on by itself, so it may take a while to come round to the item. The
        // switch is pressed even when it hasn't, so callers have to check the result.
        const bool reached =
            stage->RunUntil([&] { return window->ScanManager()->CurrentScannable().Get() == &item; }, 60s);
        stage->Press(Engine::KeySpace);
        stage->Run(100ms);
        return reached;
    }

    Ref<CoinHolder> HolderFor(const LuCoin& coin, bool right = true) {
        // With `right` false this is the first holder of another value, and null when there is
        // none.
        for (const Ref<CoinHolder>& holder : All<CoinHolder>())
            if ((holder->Value() == coin.Value()) == right)
                return holder;
        return nullptr;
    }
    void SortAll() {
        // The list is made once, before the first coin moves, so coins that vanish into a holder
        // don't disturb the loop. Each needs a holder of its value on the page.
        for (const Ref<LuCoin>& coin : All<LuCoin>()) {
            Carry(*coin, At(*HolderFor(*coin)));
            stage->Run(3s);
        }
    }
};

}

TEST_F(CoinGamesTest, NamesOfACoin) {
    Open(PageId::Name);
    // Null when no coin of this value is shown in this size, which the checks below use to see
    // which coin is the enlarged one.
    const auto coin = [this](int value, ImageSize size) {
        for (const Ref<LuCoin>& each : All<LuCoin>())
            if (each->Value() == value && each->ImageSize() == size)
                return each;
        return Ref<LuCoin>();
    };
    const auto press = [this](const NativeElement& element) {
        stage->Click(At(element).x(), At(element).y());
        stage->Run(100ms);
    };
    const auto active = [this] {
        const std::vector<Ref<TextButton>> names = All<TextButton>();
        return std::ranges::count_if(names, [](const Ref<TextButton>& name) { return name->Active(); });
    };
    EXPECT_TRUE(coin(1, ImageSize::Enlarged));
    // The page begins with the enlarged penny. Pressing the small quarter highlights that one and
    // puts it in the place of the penny.
    press(*coin(25, ImageSize::Normal));
    EXPECT_TRUE(coin(25, ImageSize::Normal)->Highlight());
    EXPECT_FALSE(coin(1, ImageSize::Normal)->Highlight());
    EXPECT_FALSE(coin(1, ImageSize::Enlarged));
    for (const char* name : {"quarter", "25¢", "25 cents"})
        EXPECT_TRUE(stage->Shows(name)) << name;

    // Each press turns the coin and says its next name; meanwhile the other names rest.
    const Ref<LuCoin> large = coin(25, ImageSize::Enlarged);
    // Two sides and three names take turns: the four presses show the sides flipped, normal,
    // flipped, normal, and say the names 0, 1, 2 and 0 again. The fourth press proves that the
    // names start over.
    for (int i = 0; i < 4; ++i) {
        press(*large);
        EXPECT_EQ(large->IsFlipped(), i % 2 == 0);
        EXPECT_EQ(active(), 1);
        EXPECT_TRUE(All<TextButton>()[size_t(i % 3)]->Active());
        // After three seconds the name has been said, and all three can be pressed again.
        stage->Run(3s);
        EXPECT_EQ(active(), 3);
    }
    EXPECT_FALSE(window->ScanManager()->Paused());
    stage->Save("name-quarter.png");

    const bool before = large->IsFlipped();
    // The taps are 200 ms apart. If each of them turned the coin, four turns would cancel out and
    // the old side would show, so a different side means that some were ignored.
    for (int tap = 0; tap < 4; ++tap) {
        press(*large);
        stage->Run(100ms);
    }
    EXPECT_NE(large->IsFlipped(), before) << "a trembling hand turns it once";
    stage->Run(3s);

    // However often a name is pressed, all of them can be pressed again afterwards.
    for (const Ref<TextButton>& name : All<TextButton>())
        for (int i = 0; i < 8; ++i) {
            // With the 100 ms inside `press`, there are 530 ms from one press to the next, so a
            // press can come while the name before it is still being dealt with.
            press(*name);
            stage->Run(430ms);
        }
    stage->Run(3s);
    EXPECT_EQ(active(), 3);
    // A pause that isn't taken back would leave students who use a switch without a highlight.
    EXPECT_FALSE(window->ScanManager()->Paused());
}

/// All Canadian coins have the same face; American ones can be told apart from either side.
TEST_F(CoinGamesTest, CanadianCoinsShowTheirValue) {
    for (const auto country : {Kopari::CountryType::Canada, Kopari::CountryType::UnitedStates}) {
        window->Settings()->SetCountry(country);
        std::set<bool> sides;
        // Fifteen pages for each country. American coins have to turn up on both sides among them,
        // which a single page needn't show, while one Canadian coin on the wrong side is enough to
        // fail.
        for (int i = 0; i < 5; ++i)
            for (const PageId game : {PageId::Sort, PageId::Match, PageId::Vending}) {
                Open(game);
                for (const Ref<LuCoin>& coin : All<LuCoin>())
                    sides.insert(coin->IsFlipped());
            }
        EXPECT_EQ(sides, country == Kopari::CountryType::Canada ? std::set{true} : std::set({false, true}));
    }
}

TEST_F(CoinGamesTest, CoinsThatAreSortedWrongComeBack) {
    window->Settings()->StoredQuizProblems()->SetValue(1);
    Open(PageId::Sort);
    const Ref<LuCoin> coin = All<LuCoin>().front();
    const QPointF home = At(*coin);
    // Let go beside the holders, the coin only goes home. This isn't an answer, as the count at
    // the end shows.
    stage->Drag(home, {900, 380});
    EXPECT_NE(At(*coin), home);
    stage->Run(2s);
    EXPECT_EQ(At(*coin), home);

    // Both are looked up while the coin is at home, and both are used again for the switch below.
    const Ref<CoinHolder> wrong = HolderFor(*coin, false), right = HolderFor(*coin);
    Carry(*coin, At(*wrong));
    // Half a second is in the middle of the slide, when the coin is hidden; after four more
    // seconds it is back, and the holder's total is 0 again.
    stage->Run(500ms);
    EXPECT_FALSE(coin->Visible()) << "it slides down inside";
    stage->Run(4s);
    EXPECT_EQ(wrong->Total(), 0);
    EXPECT_TRUE(coin->Visible());
    EXPECT_EQ(At(*coin), home);

    // With a switch, too, and it goes on afterwards.
    UseOneSwitch();
    // The same coin can be chosen a second time because the wrong holder gives it back. The right
    // one keeps it.
    for (const Ref<CoinHolder>& holder : {wrong, right}) {
        ASSERT_TRUE(Switch(*coin));
        ASSERT_TRUE(Switch(*holder));
        stage->Run(4s);
    }
    EXPECT_EQ(right->Total(), coin->Value());
    stage->Save("sort-one-in.png");

    const QString first = coin->MoneyDataInfo()->DisplayName() + " placed in " + wrong->Label();
    SortAll();
    stage->RunUntil([this] { return IsOver(); }, 60s);
    QStringList answers = Answers();
    // Four coins make four answers, though the first coin went wrong twice, once by hand and once
    // by switch. It counts as wrong a single time, and its later success doesn't change that.
    ASSERT_EQ(answers.size(), 4);
    EXPECT_EQ(answers.filter("-"), QStringList("-" + first));
}

/// The way to a holder may lead across others: a coin belongs where it is let go. With all coins of a country there are
/// up to five holders, close together.
TEST_F(CoinGamesTest, CoinsAreDraggedStraightToTheirHolder) {
    prefs->SortAnimation()->SetValue(false);
    constexpr int Problems = 14;
    window->Settings()->StoredQuizProblems()->SetValue(Problems);
    for (const auto country : {Kopari::CountryType::UnitedStates, Kopari::CountryType::Canada}) {
        window->Settings()->SetCountry(country);
        for (const Kopari::CurrencyType type : Kopari::AllCurrency)
            window->Settings()->Money(type)->SetValue(true);
        prefs->SortLevel()->SetValue(6);
        Open(PageId::Sort);
        // Not each problem needs five holders, so the largest number seen in a run is kept. It
        // proves that the crowded case was really played.
        size_t holders = 0;
        for (int problem = 0; problem < Problems; ++problem) {
            holders = std::max(holders, All<CoinHolder>().size());
            SortAll();
            // A coin dropped into the wrong holder would be visible again by now, because
            // `SortAll` waits three seconds after each.
            ASSERT_TRUE(All<LuCoin>().empty()) << "a coin came back";
            stage->Run(3s);
        }
        EXPECT_TRUE(IsOver());
        EXPECT_EQ(holders, 5u);
    }
    // The 28 problems need more than seven coins each on average to get there, so a run with few
    // coins can't pass unnoticed.
    EXPECT_GT(Answers().size(), 200);
    EXPECT_EQ(Answers().filter("-"), QStringList());
}

/// Whenever a student catches a coin that was sent off by a tap, with whichever finger and however long it is only
/// touched: the coin is in one place, and counts there. Some machines put it back on the table once it is paid.
TEST_F(CoinGamesTest, ACoinThatIsCaughtOnItsWayCountsOnce) {
    // The variant is the vending activity and means nothing to the sorting game. In the last row
    // the paid coin returns to the table.
    const struct {
        PageId page;
        int variant;
        bool givesBack;
    } games[] = {{PageId::Sort, 0, false}, {PageId::Vending, 0, false}, {PageId::Vending, 1, true}};
    // What lies on the table and what has been taken in, together. A coin that moves from one to
    // the other leaves the sum as it is; one that is counted twice or lost changes it.
    const auto worthOfAll = [this] {
        int worth = 0;
        for (const Ref<LuCoin>& coin : All<LuCoin>())
            worth += coin->Value();
        for (const Ref<CoinHolder>& holder : All<CoinHolder>())
            worth += holder->Total();
        for (const Ref<VendingMachine>& machine : All<VendingMachine>())
            worth += machine->Total();
        return worth;
    };
    const auto place = [this](const LuCoin& coin) {
        return page.As<Sort>() ? HolderFor(coin)->DropArea().Center().Native()
                               : All<VendingMachine>().front()->DropArea().Center().Native();
    };
    // These are 3 games, 8 moments, 3 lengths of touch and 2 fingers, so 144 runs. The moments
    // reach from a coin that has just set off to one that should have arrived.
    for (const auto& [game, variant, givesBack] : games)
        for (const TimeSpan moment : {0ms, 100ms, 200ms, 300ms, 400ms, 500ms, 700ms, 1000ms})
            for (const TimeSpan touched : {0ms, 600ms, 900ms})
                for (const int finger : {0, 1}) {
                    SCOPED_TRACE(QString("%1 %2 %3 %4 %5")
                                     .arg(Title(game))
                                     .arg(variant)
                                     .arg(ToSeconds(moment))
                                     .arg(ToSeconds(touched))
                                     .arg(finger)
                                     .toStdString());
                    prefs->SetVendingActivity(variant);
                    Open(game);
                    const int worth = worthOfAll();
                    // A coin that is worth more than the price falls out of the machine again,
                    // which is least likely with the smallest.
                    const Ref<LuCoin> coin = std::ranges::min(All<LuCoin>(), {}, &LuCoin::Value);
                    const QPointF to = place(*coin);
                    // The tap picks the coin, and the click on its goal sends it off.
                    Tap(*coin);
                    stage->Click(to.x(), to.y());
                    stage->Run(moment);
                    // Where the coin is by now, on its way or at its end; the finger goes down
                    // right there.
                    const QPointF at = At(*coin);
                    stage->MouseDown(at.x(), at.y(), finger);
                    stage->Run(touched);
                    // A small move first, so that a drag begins near the coin before the finger
                    // jumps to the goal.
                    MoveFinger(finger, at + QPointF(0, 30));
                    MoveFinger(finger, to);
                    stage->MouseUp(to.x(), to.y(), finger);
                    stage->Run(5s);
                    // With coins of 5 and 10 the sum is 15. If the 5 is paid and kept, it stays
                    // 15; if it is paid and given back, it lies on the table and counts in the
                    // machine, which makes 20. Paid twice, it would be 25.
                    EXPECT_EQ(worthOfAll(), givesBack ? worth + coin->Value() : worth);
                    EXPECT_EQ(coin->Visible(), givesBack);
                }
}

/// The same for coins that are matched: they are judged once.
TEST_F(CoinGamesTest, CoinsThatAreCaughtOnTheirWayAreOneAnswer) {
    window->Settings()->StoredQuizProblems()->SetValue(1);
    int runs = 0;
    for (const TimeSpan moment : {0ms, 100ms, 200ms, 400ms, 600ms, 800ms})
        for (const int finger : {0, 1}) {
            Open(PageId::Match);
            const Ref<LuCoin> coin = All<LuCoin>().front();
            const std::vector<Ref<DropButton>> targets = All<DropButton>();
            // One container has to show the value of the coin, since the result is used without a
            // check.
            const auto right = std::ranges::find(targets, coin->Value(), &DropButton::Amount);
            const QPointF to = At(**right);
            // The tap on the right container sends the coin there. `Carry` then catches it under
            // way and brings it to the same place, so two events could both claim the answer.
            Tap(**right);
            stage->Run(moment);
            Carry(*coin, to, finger);
            EXPECT_TRUE(stage->RunUntil([this] { return IsOver(); }));
            // Answers of earlier runs stay stored, so after the twelve runs there have to be
            // exactly twelve.
            EXPECT_EQ(Answers().size(), ++runs);
        }
    EXPECT_TRUE(Answers().filter("-").empty());
}

/// While the student goes on, a worn disk takes its time to store the last answer.
TEST_F(CoinGamesTest, ATapIsNoRestingFingerWhileTheDiskIsBusy) {
    Open(PageId::Sort);
    const Ref<LuCoin> coin = All<LuCoin>().front();
    Tap(*coin);
    // The coin stays chosen meanwhile, so the tap on a holder is what sends it off.
    stage->Run(600ms);
    const QPointF holder = At(*All<CoinHolder>().front());
    stage->MouseDown(holder.x(), holder.y());
    // The clock jumps by 600 ms without a frame in between, as when the program is held up. A
    // finger held that long while frames go by would count as resting, but this one has to count
    // as a tap.
    stage->Device().now += 600ms;
    stage->MouseUp(holder.x(), holder.y());
    EXPECT_TRUE(stage->RunUntil([&] { return coin->IsMoving(); }, 1s));
}

TEST_F(CoinGamesTest, ASwitchGoesOnAfterAHelpersTouch) {
    Open(PageId::Sort);
    const Ref<LuCoin> coin = All<LuCoin>().front();
    // By touch, before the switch is set up. The next coin in the list then has to get the
    // highlight.
    Carry(*coin, At(*HolderFor(*coin)));
    stage->Run(3s);
    UseOneSwitch();
    EXPECT_TRUE(Switch(*All<LuCoin>().front()));
}

/// Whoever presses the switch at whatever lights up first never leaves the game by accident.
TEST_F(CoinGamesTest, TheFirstThingThatLightsUpIsNotTheWayOut) {
    UseOneSwitch();
    for (const PageId game : {PageId::Name, PageId::Sort, PageId::Match, PageId::Vending}) {
        Open(game);
        // Up to twelve things in a row are chosen just as they light up, unless the game ends
        // before that.
        for (int press = 0; press < 12 && !IsOver(); ++press) {
            ASSERT_TRUE(stage->RunUntil([this] { return bool(window->ScanManager()->CurrentScannable()); }, 60s));
            // Anything that isn't a button gives null here and so differs from the exit.
            EXPECT_NE(window->ScanManager()->CurrentScannable().As<Button>(), page.As<BaseView>()->ExitButton())
                << Title(game) << press;
            stage->Press(Engine::KeySpace);
            // Waits until the highlight is gone, so that the next round meets a new one and not
            // the one just pressed.
            stage->RunUntil([this] { return !window->ScanManager()->CurrentScannable(); }, 3s);
        }
    }
}

/// A helper may have paid while the request was still being said.
TEST_F(CoinGamesTest, WhoHasPaidIsLedOnAndNotOut) {
    UseOneSwitch();
    prefs->SetVendingActivity(0);
    for (const TimeSpan wait : {0ms, 1000ms, 2000ms, 3000ms}) {
        // Loaded by hand, because `Open` would let five seconds pass and the request would be
        // over. It is repeated until there are at most two coins, which are paid quickly enough
        // for the short waits to matter.
        do {
            window->QueueCommand(Commands::Load(PageId::Vending));
            stage->Run(400ms);
            page = window->Page();
        } while (All<LuCoin>().size() > 2);
        stage->Run(wait);
        // In this activity all coins together make the price, so that the button that leads on has
        // to appear afterwards.
        for (const Ref<LuCoin>& coin : All<LuCoin>())
            Carry(*coin, All<VendingMachine>().front()->DropArea().Center().Native());
        ASSERT_TRUE(stage->RunUntil([this] { return bool(Next()); }));
        // Null while something other than a button has the highlight, so the wait below ends at
        // the first button, which may be neither the exit nor anything else but `Next`.
        const auto framed = [this] { return window->ScanManager()->CurrentScannable().As<Button>(); };
        ASSERT_TRUE(stage->RunUntil([&] { return bool(framed()); }));
        EXPECT_EQ(framed(), Next()) << ToSeconds(wait);
    }
}

TEST_F(CoinGamesTest, TheSumCanBeSkipped) {
    Open(PageId::Sort);
    // Twice, because a sum that was broken off could still disturb the problem after it.
    for (int problem = 0; problem < 2; ++problem) {
        SortAll();
        stage->Run(2s);
        EXPECT_TRUE(stage->Shows("+"));
        stage->Save("sort-sum.png");
        EXPECT_TRUE(All<LuCoin>().empty());
        // This click ends the sum, and a tenth of a second later the four coins of the next
        // problem are there.
        stage->Click(1100, 80);
        stage->Run(100ms);
        const std::vector<Ref<LuCoin>> coins = All<LuCoin>();
        EXPECT_EQ(coins.size(), 4u);
        stage->Run(10s);
        // The very same coins, not just as many: a sum that went on in secret would have cleared
        // them or moved on to another problem by now.
        EXPECT_EQ(All<LuCoin>(), coins) << "the sum goes on in the next problem";
    }
}

/// "3 cents plus next 5 cents" isn't understood.
TEST_F(CoinGamesTest, NothingIsNamedInTheMiddleOfTheSum) {
    window->Settings()->SetScanType(ScanType::DoubleSwitch);
    window->ScanManager()->ReloadSettings(window->Settings());
    Open(PageId::Sort);
    SortAll();
    // Looks at the latest utterance alone, so something must have been heard before the first
    // call.
    const auto hears = [this](const char* words) {
        return stage->RunUntil([=, this] { return stage->Heard().back().words == words; });
    };
    ASSERT_TRUE(hears("plus"));
    // The number of utterances so far marks where the search for cues begins.
    const ptrdiff_t plus = ptrdiff_t(stage->Heard().size());
    // The press moves the highlight while the sum is being said. Its name mustn't come before
    // "equals", but has to be heard afterwards.
    stage->Press(Engine::KeySpace);
    ASSERT_TRUE(hears("equals"));
    EXPECT_TRUE(std::none_of(stage->Heard().begin() + plus, stage->Heard().end(),
                             [](const Utterance& each) { return each.isCue; }));
    EXPECT_TRUE(hears("next"));
}

/// Whatever is touched meanwhile: praise, comfort and the sum are heard alone.
TEST_F(CoinGamesTest, OneVoiceSpeaksAtATime) {
    for (const PageId game : {PageId::Match, PageId::Sort}) {
        Open(game);
        // Sorting everything starts the sum. In the matching game the taps themselves bring
        // comfort or praise.
        if (game == PageId::Sort)
            SortAll();
        int spoken = 0, both = 0;
        for (int frame = 0; frame < 1000 && !IsOver(); ++frame) {
            const std::vector<Ref<DropButton>> targets = All<DropButton>();
            const std::vector<Ref<CoinHolder>> holders = All<CoinHolder>();
            // A tap every 35 frames, on one after the other: with four containers, frames 0, 35,
            // 70 and 105 give the numbers 0, 3, 2 and 1.
            if (frame % 35 == 0)
                Tap(game == PageId::Sort ? static_cast<NativeElement&>(*holders[size_t(frame) % holders.size()])
                                         : *targets[size_t(frame) % targets.size()]);
            stage->Frame();
            // The page's own voice; the amounts that containers say are played by `StaticSound`. A
            // frame in which both are heard is what must not happen.
            const bool speaks = page.As<MoneyView>()->IsSpeaking();
            spoken += speaks;
            both += speaks && StaticSound::IsPlaying();
        }
        // Without this the test would also pass if the page had said nothing at all.
        EXPECT_GT(spoken, 100);
        EXPECT_EQ(both, 0);
    }
}

/// Who can't read chooses a container by its name, also the one that was the last answer.
TEST_F(CoinGamesTest, EachProblemNamesItsFirstContainer) {
    for (const ScanType switches : {ScanType::SingleSwitch, ScanType::DoubleSwitch}) {
        window->Settings()->SetScanType(switches);
        window->ScanManager()->ReloadSettings(window->Settings());
        Open(PageId::Match);
        const Ref<LuCoin> solved = All<LuCoin>().front();
        const auto isFramed = [&](auto&& wanted) {
            return stage->RunUntil([&] {
                const Ref<DropButton> framed = window->ScanManager()->CurrentScannable().As<DropButton>();
                // With two switches Space has to be pressed to get further. It is pressed only
                // while no container is framed, so that one just reached isn't left again.
                if (!framed && switches == ScanType::DoubleSwitch)
                    stage->Press(Engine::KeySpace);
                return framed && wanted(*framed);
            });
        };
        // The right container is chosen on purpose: it may be the first to be framed in the next
        // problem, and then must say its name although it was framed last.
        ASSERT_TRUE(isFramed([&](const DropButton& each) { return each.Amount() == solved->Value(); }));
        stage->Press(Engine::KeyReturn);
        // Both conditions are needed: the old coin must be gone and a new one there, or the
        // container framed next could still belong to the solved problem.
        ASSERT_TRUE(stage->RunUntil([&] { return solved->Destroyed() && !All<LuCoin>().empty(); }));
        ASSERT_TRUE(isFramed([](const DropButton&) { return true; }));
        // By then nobody counts as speaking who has only praised the student.
        stage->Run(400ms);
        EXPECT_TRUE(Sound::IsAnybodySpeaking()) << int(switches);
    }
}

/// Whoever has "Auditory Rollover" hears it where the mouse rests, and where the keys have answered.
TEST_F(CoinGamesTest, AContainerSaysEachAmountOnce) {
    window->Settings()->SetAuditoryRollover(true);
    Open(PageId::Match);
    size_t before = stage->Heard().size();
    // Counts what was said since `before`, and moves that on for the next call. The container is
    // asked for its words after the ten seconds, so they are those of the problem shown by then.
    const auto expectSaid = [&](const DropButton& container) {
        stage->Run(10s);
        const std::vector<Utterance>& heard = stage->Heard();
        EXPECT_EQ(std::ranges::count(heard.begin() + before, heard.end(), Words(container.ScanSpeakSounds()),
                                     &Utterance::words),
                  1);
        before = heard.size();
    };
    const QPointF mouse = At(*All<DropButton>().front());
    stage->MouseMove(mouse.x(), mouse.y());
    expectSaid(*All<DropButton>().front());
    // The mouse leaves the container, so that what is heard below comes from the keys.
    stage->MouseMove(0, 0);

    for (int problem = 0; problem < 3; ++problem) {
        const Ref<LuCoin> coin = All<LuCoin>().front();
        const auto focused = [] { return NativeControl::VisibleFocus().As<DropButton>(); };
        // Goes round with Tab until the focus is on the right container. It ends because one
        // container has the value of the coin.
        while (!focused() || focused()->Amount() != coin->Value())
            stage->Press(Engine::KeyTab);
        const Ref<DropButton> answer = focused();
        stage->Press(Engine::KeyReturn);
        ASSERT_TRUE(stage->RunUntil([&] { return coin->Destroyed(); }));
        // What was said up to the answer is left out. After it the container holds the focus in a
        // new problem and has to say its new amount once.
        before = stage->Heard().size();
        expectSaid(*answer);
    }
}

/// The price is the task, so everybody is told, and can ask for it.
TEST_F(CoinGamesTest, VendingSaysThePrice) {
    Open(PageId::Vending);
    // The first of the clips for the price gives the words that the machine is expected to say.
    const QString price = "It costs " + Words({Kopari::SpokenAmount::Clips(All<VendingMachine>().front()->Price())[0]});
    const auto told = [&] {
        return std::ranges::count_if(stage->Heard(), [&](const Utterance& each) {
            // Something may be said before the price within one utterance, so only the end is
            // compared. A price that was cut off or hasn't ended doesn't count as told.
            return each.words.endsWith(price) && each.ended && !each.wasCut;
        });
    };
    EXPECT_TRUE(stage->RunUntil([&] { return told() == 1; }));
    // The item that says "It costs" when it is scanned repeats the price once it is chosen, which
    // makes the second time.
    for (const Ref<IScannable>& item : page->Scanning()->List())
        if (Words(item->ScanSpeakSounds()) == "It costs")
            item->ScanSelect();
    stage->Run(5s);
    EXPECT_EQ(told(), 2);
}

/// Also to somebody who was still listening to the last one.
TEST_F(CoinGamesTest, VendingSaysEachNewPrice) {
    prefs->SetVendingActivity(0);
    Open(PageId::Vending);
    // All coins together are the price in this activity, so the last one finishes the problem.
    for (const Ref<LuCoin>& coin : All<LuCoin>()) {
        Carry(*coin, All<VendingMachine>().front()->DropArea().Center().Native());
        stage->Run(1s);
    }
    ASSERT_TRUE(stage->RunUntil([this] { return bool(Next()); }));
    for (const Ref<IScannable>& item : page->Scanning()->List())
        if (Words(item->ScanSpeakSounds()) == "It costs")
            item->ScanSelect();
    // The old price is still being said when the next problem is asked for.
    stage->Run(200ms);
    stage->Click(*Next()->SceneObject());
    stage->Run(5s);
    // Read after the change, so it is the new price. It has to be the last thing heard, not
    // swallowed by the old one.
    const int price = All<VendingMachine>().front()->Price();
    EXPECT_EQ(stage->Heard().back().words.toStdString(),
              ("It costs " + Words({Kopari::SpokenAmount::Clips(price)[0]})).toStdString());
}

/// Whoever can't read needs it, however quickly coins are paid, and whatever becomes of them.
TEST_F(CoinGamesTest, NoCoinCutsOffThePrice) {
    prefs->SetVendingActivity(1);
    Open(PageId::Vending);
    stage->Run(5s);
    const Ref<VendingMachine> machine = All<VendingMachine>().front();
    // Pays until a coin is refused, so both a coin that is accepted and one that falls out are
    // tried. This machine puts paid coins back, so large ones stay at hand.
    for (bool isRefused = false; !isRefused;) {
        const int rest = machine->Price() - machine->Total();
        std::vector<Ref<LuCoin>> coins = All<LuCoin>();
        // A coin that pays the rest exactly would end the problem. With a price of 60 and coins of
        // 25, 10 and 5, two coins of 25 leave 10; the 10 is passed over, and the 25 is refused.
        std::erase_if(coins, [rest](const Ref<LuCoin>& coin) { return coin->Value() == rest; });
        const Ref<LuCoin> largest = std::ranges::max(coins, {}, &LuCoin::Value);
        isRefused = largest->Value() > rest;
        // Right before the coin goes in, so that its sounds meet the price in the middle.
        machine->SayPrice();
        Carry(*largest, machine->DropArea().Center().Native());
        stage->Run(5s);
        EXPECT_TRUE(stage->Heard().back().words.startsWith("It costs"));
        EXPECT_FALSE(stage->Heard().back().wasCut) << isRefused;
    }
}

/// With two switches the request comes again, but not to somebody who has paid already.
TEST_F(CoinGamesTest, NobodyIsAskedToPayTwice) {
    window->Settings()->SetScanType(ScanType::DoubleSwitch);
    window->ScanManager()->ReloadSettings(window->Settings());
    prefs->SetVendingActivity(0);
    Open(PageId::Vending);
    const auto asked = [this] {
        return std::ranges::count_if(stage->Heard(),
                                     [](const Utterance& each) { return each.words.startsWith("Insert coins"); });
    };
    // Long enough for the request to be repeated once.
    stage->Run(25s);
    EXPECT_EQ(asked(), 2);
    for (const Ref<LuCoin>& coin : All<LuCoin>()) {
        Carry(*coin, All<VendingMachine>().front()->DropArea().Center().Native());
        stage->Run(1s);
    }
    ASSERT_TRUE(stage->RunUntil([this] { return bool(Next()); }));
    // A full minute, more than twice the time that brought the repetition, passes without another
    // request, though the scan goes on.
    stage->Run(1min);
    EXPECT_EQ(asked(), 2);
}

/// A finger that rests on a container only hears its amount. After a tap, comfort waits until the amount has been said.
TEST_F(CoinGamesTest, AContainerThatIsHeldIsNoAnswer) {
    Open(PageId::Match);
    const Ref<LuCoin> coin = All<LuCoin>().front();
    const QPointF home = At(*coin);
    const auto targets = All<DropButton>();
    const Ref<DropButton> wrong =
        *std::ranges::find_if(targets, [&](auto& each) { return each->Amount() != coin->Value(); });
    // The rest comes first, as the coin has to be at home for its last check, and the tap then
    // sends it off.
    for (const bool rests : {true, false}) {
        stage->MouseDown(At(*wrong).x(), At(*wrong).y());
        // 600 ms is a finger that rests, 100 ms a tap.
        stage->Run(rests ? 600ms : 100ms);
        stage->MouseUp(At(*wrong).x(), At(*wrong).y());
        // In both cases the container says its amount as soon as the finger is lifted.
        EXPECT_TRUE(stage->RunUntil([&] { return StaticSound::IsPlaying(wrong); }, 100ms));
        // After a tap the page begins to comfort the student, and at that moment the amount is no
        // longer playing. After a rest the five seconds pass without a word, and the coin hasn't
        // moved.
        EXPECT_EQ(stage->RunUntil([this] { return page.As<MoneyView>()->IsSpeaking(); }, 5s), !rests);
        EXPECT_FALSE(StaticSound::IsPlaying());
        EXPECT_TRUE(!rests || At(*coin) == home);
    }
}

/// A tap on a container is no answer to a problem that comes meanwhile, or that nobody can have seen yet.
TEST_F(CoinGamesTest, APressIsNoAnswerToALaterProblem) {
    // Times from the end of the praise to the press, and from there to the release. They cover a
    // short tap, a finger held for two seconds until the next problem is there, a press without
    // length, and one that begins late.
    const struct { TimeSpan afterPraise, held; } presses[] = {{0ms, 50ms}, {0ms, 2000ms}, {50ms, 0ms}, {300ms, 400ms}};
    for (const auto& [afterPraise, held] : presses)
        for (const size_t container : {0u, 1u}) {
            Open(PageId::Match);
            const Ref<LuCoin> solved = All<LuCoin>().front();
            const std::vector<Ref<DropButton>> targets = All<DropButton>();
            Carry(*solved, At(**std::ranges::find(targets, solved->Value(), &DropButton::Amount)));
            ASSERT_TRUE(stage->RunUntil([this] { return page.As<MoneyView>()->IsSpeaking(); }));
            // The start of the praise has to be awaited first, or the page would count as silent
            // before it has said anything.
            ASSERT_TRUE(stage->RunUntil([this] { return !page.As<MoneyView>()->IsSpeaking(); }));
            stage->Run(afterPraise);
            const QPointF at = At(*targets[container]);
            // With the second finger, as the first one has dragged the coin.
            stage->MouseDown(at.x(), at.y(), 1);
            stage->Run(held);
            stage->MouseUp(at.x(), at.y(), 1);
            ASSERT_TRUE(stage->RunUntil([this] { return !All<LuCoin>().empty(); }, 100ms));
            const Ref<LuCoin> next = All<LuCoin>().front();
            const QPointF home = At(*next);
            // A press that was kept for later would move the coin in one of these 100 frames.
            for (int frame = 0; frame < 100; ++frame, stage->Frame())
                ASSERT_TRUE(next->Visible() && At(*next) == home) << ToSeconds(afterPraise) << ", " << ToSeconds(held);
            // Whoever has seen it is heard.
            stage->Click(at.x(), at.y());
            // Right or wrong, the coin sets off. It may already have been destroyed when the
            // answer was right.
            EXPECT_TRUE(stage->RunUntil([&] { return next->Destroyed() || At(*next) != home; }, 200ms));
        }
}

/// An arm has come to lie on the container soon after the coins.
TEST_F(CoinGamesTest, ASwitchAnswersBesideAnArmThatRests) {
    UseOneSwitch();
    Open(PageId::Match);
    const Ref<LuCoin> solved = All<LuCoin>().front();
    const std::vector<Ref<DropButton>> targets = All<DropButton>();
    Carry(*solved, At(**std::ranges::find(targets, solved->Value(), &DropButton::Amount)));
    ASSERT_TRUE(stage->RunUntil([this] { return !All<LuCoin>().empty(); }));
    const Ref<LuCoin> next = All<LuCoin>().front();
    const QPointF home = At(*next);
    // This finger isn't lifted again during the test, so the switch has to work beside it.
    stage->MouseDown(At(*targets[0]).x(), At(*targets[0]).y(), 1);
    stage->Run(1s);
    // The switch chooses the very container on which the arm lies, the hardest case. Whether that
    // is the right one doesn't matter, since the coin leaves its place either way.
    EXPECT_TRUE(Switch(*targets[0]));
    EXPECT_TRUE(stage->RunUntil([&] { return At(*next) != home; }, 200ms));
}

/// Whoever misses a coin by a little, or slips while tapping it, neither leaves the game nor gives an answer. What is
/// asked for hides none.
TEST_F(CoinGamesTest, CoinsLieApartFromWhatCanBePressed) {
    constexpr double Slip = 20;
    for (const Kopari::CurrencyType type : Kopari::AllCurrency)
        window->Settings()->Money(type)->SetValue(true);
    for (const PageId game : {PageId::Sort, PageId::Vending})
        for (int i = 0; i < 42; ++i) {
            window->Settings()->SetCountry(i % 2 ? Kopari::CountryType::Canada : Kopari::CountryType::UnitedStates);
            prefs->SetVendingActivity(i % 3);
            window->QueueCommand(Commands::Load(game));
            // Much shorter than in `Open`, as only the places matter here and there are 84 pages.
            stage->Run(100ms);
            page = window->Page();
            // The exit, then holders and machines. Each game has just one of these two kinds and
            // adds nothing for the other, so one list serves both.
            std::vector<Rect> places{page.As<BaseView>()->ExitButton()->Bounds()};
            for (const Ref<CoinHolder>& holder : All<CoinHolder>())
                places.push_back(holder->Bounds());
            for (const Ref<VendingMachine>& machine : All<VendingMachine>())
                places.push_back(machine->Bounds());
            ASSERT_EQ(All<Kopari::KopSpeechBalloon>().size(), 1u);
            const QRectF request = All<Kopari::KopSpeechBalloon>().front()->Bounds().Native();
            for (const Ref<LuCoin>& coin : All<LuCoin>()) {
                // The coin is made larger by 20 on its sides, so a finger that misses it by as
                // much still hits nothing else. The request is checked without this margin, as it
                // must merely stay uncovered.
                for (const Rect& place : places)
                    EXPECT_FALSE(coin->Bounds().InflateRect(Slip).Native().intersects(place.Native())) << Title(game);
                EXPECT_FALSE(coin->Bounds().Native().intersects(request)) << Title(game);
            }
        }
    EXPECT_EQ(stage->ErrorLog().toStdString(), "");
}

/// Whoever answers right all the time gets large heaps. They still lie apart from the containers, and count for the one
/// to which the student moves the coin under the finger.
TEST_F(CoinGamesTest, LargeHeapsAreDraggedStraightToTheirContainer) {
    constexpr double Slip = 20;
    using enum Kopari::CurrencyType;
    size_t answers = 0, largest = 0;
    for (const auto country : {Kopari::CountryType::UnitedStates, Kopari::CountryType::Canada})
        for (const bool allCoins : {false, true})
            for (const int problems : {30, 50}) {
                SCOPED_TRACE(QString("%1 %2 %3").arg(int(country)).arg(allCoins).arg(problems).toStdString());
                window->Settings()->SetCountry(country);
                for (const auto type : {DollarCoin, LoBill})
                    window->Settings()->Money(type)->SetValue(allCoins);
                window->Settings()->StoredQuizProblems()->SetValue(problems);
                Open(PageId::Match);
                for (int problem = 0; problem < problems; ++problem) {
                    ASSERT_TRUE(stage->RunUntil([this] { return !All<LuCoin>().empty(); }));
                    // The first coin carries the others as its children, so the whole heap is
                    // collected from it, and the worth is the sum over all.
                    std::vector<Ref<LuCoin>> heap{All<LuCoin>().front()};
                    for (const Ref<NativeElement>& other : heap.front()->ChildElements())
                        if (const Ref<LuCoin> coin = other.As<LuCoin>())
                            heap.push_back(coin);
                    largest = std::max(largest, heap.size());
                    int worth = 0;
                    for (const Ref<LuCoin>& coin : heap)
                        worth += coin->Value();
                    Ref<DropButton> right;
                    for (const Ref<DropButton>& container : All<DropButton>()) {
                        if (container->Amount() == worth)
                            right = container;
                        // Each coin is tested by itself where it really lies, including those that
                        // hang on the first one.
                        for (const Ref<LuCoin>& coin : heap)
                            EXPECT_FALSE(coin->ActualBounds().InflateRect(Slip).Native().intersects(
                                container->Bounds().Native()));
                    }
                    // A different coin of the heap is held from one problem to the next: with
                    // three coins it is 0, 1, 2 and 0 again. Held by an outer coin, the middle of
                    // the heap ends up beside the container, and still the finger decides.
                    const Rect held = heap[size_t(problem) % heap.size()]->ActualBounds();
                    stage->Drag(held.Center().Native(), At(*right), 100ms);
                    ++answers;
                    ASSERT_TRUE(stage->RunUntil([&] { return heap.front()->Destroyed(); })) << "the heap came back";
                }
                EXPECT_TRUE(stage->RunUntil([this] { return IsOver(); }));
            }
    // Proves that the largest heaps were really reached, as small ones would fit easily.
    EXPECT_EQ(largest, 8u);
    // Both countries, both settings and both lengths make 320 problems, each with one answer.
    EXPECT_EQ(Answers().size(), answers);
    EXPECT_EQ(Answers().filter("-"), QStringList());
    EXPECT_EQ(stage->ErrorLog().toStdString(), "");
}

TEST_F(CoinGamesTest, WhoLeavesAfterTheLastProblemKeepsTheResults) {
    window->Settings()->StoredQuizProblems()->SetValue(1);
    prefs->SortAnimation()->SetValue(false);
    Open(PageId::Sort);
    // Left before anything was sorted, the game ends without results.
    stage->Press(Engine::KeyEscape);
    stage->Run(1s);
    EXPECT_TRUE(IsOver());
    EXPECT_TRUE(Answers().empty());

    Open(PageId::Sort);
    SortAll();
    // The problem is solved, but the page is still there. Leaving it now keeps the four answers.
    stage->Click(260, 80);
    stage->Run(1s);
    EXPECT_TRUE(IsOver());
    EXPECT_EQ(Answers().size(), 4);
}

TEST_F(CoinGamesTest, EachAnswerIsKeptUnlessTheStudentLeavesTheRun) {
    prefs->SortAnimation()->SetValue(false);
    // The run that is left comes first. Its answers are thrown away, so the second run begins at
    // zero, and the same numbers hold for both.
    for (const bool leaves : {true, false}) {
        Open(PageId::Sort);
        SortAll();
        stage->Run(3s);
        EXPECT_EQ(Answers().size(), 4);
        // One coin of the second problem raises the count to 5 at once, and the other three to 8.
        // Answers are thus stored as they are given, not at the end of a problem.
        const Ref<LuCoin> coin = All<LuCoin>().front();
        Carry(*coin, At(*HolderFor(*coin)));
        stage->Run(3s);
        EXPECT_EQ(Answers().size(), 5);
        SortAll();
        EXPECT_EQ(Answers().size(), 8);
        if (leaves) {
            Tap(*page.As<BaseView>()->ExitButton());
            stage->Run(1s);
            EXPECT_TRUE(Answers().empty());
        }
    }
    // After another start the eight answers of the run that wasn't left are still there.
    Start();
    EXPECT_EQ(Answers().size(), 8);
}

TEST_F(CoinGamesTest, WrongContainersDisappearAfterAWhile) {
    for (const auto type : {Kopari::CurrencyType::DollarCoin, Kopari::CurrencyType::LoBill})
        window->Settings()->Money(type)->SetValue(true);
    window->Settings()->StoredQuizProblems()->SetValue(1);
    Open(PageId::Match);
    const Ref<LuCoin> coin = All<LuCoin>().front();
    const QPointF home = At(*coin);
    std::vector<Ref<DropButton>> targets = All<DropButton>();
    ASSERT_EQ(targets.size(), 4u);
    const auto right = std::ranges::find(targets, coin->Value(), [](const auto& target) { return target->Amount(); });
    // From here on `targets[0]` is the right container and 1 to 3 are wrong ones.
    std::iter_swap(right, targets.begin());
    const QString first = "-" + targets[1]->AmountText() + " placed in " + targets[0]->AmountText();

    UseOneSwitch();
    // Five wrong answers. All four containers are there until the fourth of them takes one away,
    // so the fifth round starts with three, and two are left after it.
    for (size_t i = 1; i <= 5; ++i) {
        EXPECT_EQ(All<DropButton>().size(), i == 5 ? 3u : 4u);
        // Gives the numbers 1, 3, 1, 2 and 3 for `i` from 1 to 5. The first is fixed because the
        // stored answer names it.
        const Ref<DropButton> target = targets[1 + i % 3 * (i > 1)];
        // By hand and by switch in turn, as both have to count towards the same limit.
        if (i % 2)
            Carry(*coin, At(*target));
        else
            EXPECT_TRUE(Switch(*target));
        stage->Run(2s);
        EXPECT_EQ(At(*coin), home);
    }
    EXPECT_EQ(All<DropButton>().size(), 2u);
    stage->Save("match-late.png");
    EXPECT_TRUE(Switch(*targets[0]));
    stage->RunUntil([this] { return IsOver(); });
    // Five wrong answers and a right one are stored as a single answer, the first.
    EXPECT_EQ(Answers(), QStringList(first));
}

TEST_F(CoinGamesTest, CoinsOfAClusterMoveTogether) {
    prefs->MatchLevel()->SetValue(10);
    Open(PageId::Match);
    // Solves problems until one comes whose first coin has others attached to it.
    while (All<LuCoin>().front()->ChildElements().empty()) {
        const Ref<LuCoin> coin = All<LuCoin>().front();
        for (const Ref<DropButton>& target : All<DropButton>())
            if (target->Amount() == coin->Value())
                Carry(*coin, At(*target));
        stage->Run(5s);
    }
    // By whichever coin they are held.
    const Ref<LuCoin> lead = All<LuCoin>().front();
    const Ref<NativeElement> other = lead->ChildElements().front();
    // The middle of the attached coin, where the finger takes hold; the lead coin is then expected
    // to move by the same distance.
    const QPointF at = other->ActualBounds().Center().Native(), home = At(*lead);
    const Ref<LuCoin> otherCoin = other.As<LuCoin>();
    ASSERT_TRUE(otherCoin);
    stage->MouseDown(at.x(), at.y());
    // Two frames after each event, so that the heap can follow before the finger moves on.
    stage->Frame(2);
    stage->MouseMove(at.x() + 50, at.y() + 20);
    stage->Frame(2);
    stage->MouseMove(at.x() + 100, at.y() + 40);
    stage->Frame(2);
    EXPECT_EQ(At(*lead), home + QPointF(100, 40));
    stage->MouseUp(at.x() + 100, at.y() + 40);
    stage->Run(2s);
    // Let go away from its container, the heap returns as a whole.
    EXPECT_EQ(At(*lead), home);
}

/// Who pays with the smallest coins first may be left with a rest that no coin fits. The payment begins anew, twice;
/// then the next problem is offered.
TEST_F(CoinGamesTest, PaymentsThatLeadNowhere) {
    window->Settings()->StoredQuizProblems()->SetValue(1);
    // Without pennies and nickels, prices that end in 5 can leave a rest that no coin fits.
    for (const auto type : {Kopari::CurrencyType::Penny, Kopari::CurrencyType::Nickel})
        window->Settings()->Money(type)->SetValue(false);
    window->Settings()->Money(Kopari::CurrencyType::DollarCoin)->SetValue(true);
    for (const int activity : {1, 2}) {
        prefs->SetVendingActivity(activity);
        // In activity 1 a paid coin comes back and can be used repeatedly; in activity 2 each can
        // be used once.
        const bool again = activity == 1;
        const auto smallestFirst = [this] {
            std::vector<Ref<LuCoin>> coins = All<LuCoin>();
            std::ranges::sort(coins, {}, [](const Ref<LuCoin>& coin) { return coin->Value(); });
            return coins;
        };
        const auto leadsNowhere = [&] {
            int rest = All<VendingMachine>().front()->Price();
            // Works out what is left when the smallest coins go first. If they come back, 85
            // leaves 5 after coins of 10, and 25 doesn't fit. If they don't, 35 with two coins of
            // 10 and one of 25 leaves 15, though 10 and 25 would have paid it.
            for (const Ref<LuCoin>& coin : smallestFirst())
                rest = again ? rest % coin->Value() : rest < coin->Value() ? rest : rest - coin->Value();
            return rest > 0;
        };
        // Opens new pages until the price is one at which this way of paying gets stuck.
        do
            Open(PageId::Vending);
        while (!leadsNowhere());
        const size_t coins = All<LuCoin>().size();
        const Ref<VendingMachine> machine = All<VendingMachine>().front();
        for (int payment = 0; payment < 3; ++payment) {
            EXPECT_EQ(machine->Total(), 0);
            // Exit, and the button that gives the money back.
            for (int i = 0; i < 60 && !Next() && All<Button>().size() == 1; ++i) {
                Carry(*smallestFirst().front(), machine->DropArea().Center().Native());
                stage->Run(1s);
            }
            stage->Save(QString("vending-nowhere-%1-%2.png").arg(activity).arg(payment));
            // After the first two failed payments the money can be taken back; after the third the
            // student is led on instead.
            EXPECT_EQ(bool(Next()), payment == 2);
            if (payment == 2)
                break;
            // A coin that is still on its way doesn't count for the new payment.
            if (!All<LuCoin>().empty())
                Carry(*smallestFirst().front(), machine->DropArea().Center().Native());
            // Presses the button that gives the money back. All coins have to be on the table
            // again afterwards, with a total of 0.
            stage->Click(1100, 680);
            stage->Run(3s);
            EXPECT_EQ(All<LuCoin>().size(), coins);
        }
        ASSERT_TRUE(Next());
        stage->Click(*Next()->SceneObject());
        stage->Run(1s);
        EXPECT_TRUE(IsOver());
    }
    // One wrong answer for each activity, however many payments were tried. It begins with the
    // price and the first coin of 10¢, the smallest one.
    EXPECT_EQ(Answers().filter(QRegularExpression("^-\\$\\d+\\.\\d\\d paid with 10¢, ")).size(), 2);
}

/// Pennies could pay everything, but not in a child's lifetime. All of it is done by tapping.
TEST_F(CoinGamesTest, NobodyHasToPayWithPenniesToTheEnd) {
    using enum Kopari::CurrencyType;
    window->Settings()->SetCountry(Kopari::CountryType::Canada);
    for (const auto type : {Nickel, Dime, Quarter})
        window->Settings()->Money(type)->SetValue(false);
    window->Settings()->Money(DollarCoin)->SetValue(true);
    window->Settings()->StoredQuizProblems()->SetValue(1);
    Ref<VendingMachine> machine;
    // Pays with the largest coin that fits both the rest and the limit. A penny fits as long as
    // anything is left to pay, so there is a coin to tap.
    const auto pay = [&](int largest) {
        const int rest = machine->Price() - machine->Total();
        Ref<LuCoin> best;
        for (const Ref<LuCoin>& coin : All<LuCoin>())
            if (coin->Value() <= std::min(rest, largest) && (!best || coin->Value() > best->Value()))
                best = coin;
        Tap(*best);
        stage->Run(100ms);
        const QPointF slot = machine->DropArea().Center().Native();
        stage->Click(slot.x(), slot.y());
        stage->Run(2s);
    };
    do {
        Open(PageId::Vending);
        machine = All<VendingMachine>().front();
    } while (machine->Price() % 100 == 0 || machine->Price() < 200);
    // Exit, and the button that gives the money back.
    for (int i = 0; i < 30 && All<Button>().size() == 1; ++i)
        pay(1);
    // For a price of 205, five pennies leave 200, which large coins can pay. The sixth leaves 199,
    // which would take 99 more pennies, and so the button appears after price % 100 + 1 pennies.
    EXPECT_EQ(machine->Total(), machine->Price() % 100 + 1);
    stage->Save("vending-pennies.png");
    stage->Click(1100, 680);
    stage->Run(1s);
    EXPECT_EQ(machine->Total(), 0);
    // Now with coins of up to two dollars, so that pennies pay just the odd cents.
    while (machine->Total() < machine->Price())
        pay(200);
    ASSERT_TRUE(stage->RunUntil([this] { return bool(Next()); }));
    stage->Click(*Next()->SceneObject());
    stage->Run(1s);
    // Beginning anew isn't held against the student: there is one answer, and it is right.
    EXPECT_TRUE(Answers().filter("-").empty());
    EXPECT_EQ(Answers().size(), 1);
}

TEST_F(CoinGamesTest, CoinsThatAreTooMuchFallOut) {
    prefs->SetVendingActivity(1);
    window->Settings()->StoredQuizProblems()->SetValue(1);
    // Null when each coin is worth at most the price. That depends on the page, so up to a hundred
    // more are opened to find a suitable one.
    const auto tooMuch = [this] {
        for (const Ref<LuCoin>& coin : All<LuCoin>())
            if (coin->Value() > All<VendingMachine>().front()->Price())
                return coin;
        return Ref<LuCoin>();
    };
    Open(PageId::Vending);
    for (int i = 0; i < 100 && !tooMuch(); ++i)
        Open(PageId::Vending);
    const Ref<LuCoin> coin = tooMuch();
    const Ref<VendingMachine> machine = All<VendingMachine>().front();
    const QPointF home = At(*coin);
    UseOneSwitch();
    for (int i = 0; i < 2; ++i) {
        // Choosing the coin is enough with one switch: it goes to the machine by itself, since
        // there is no second place to choose.
        ASSERT_TRUE(Switch(*coin));
        stage->Run(6s);
        EXPECT_TRUE(coin->Visible());
        EXPECT_EQ(At(*coin), home);
        EXPECT_EQ(machine->Total(), 0);
    }
    // Both attempts are remembered as inserted, although neither counts towards the total.
    EXPECT_EQ(machine->InsertedMoney().size(), 2u);
}

TEST_F(CoinGamesTest, PagesCloseWithoutATrace) {
    for (const PageId id : {PageId::Name, PageId::Sort, PageId::Match, PageId::Vending}) {
        std::vector<int> objects;
        for (int i = 0; i < 4; ++i) {
            Open(id);
            const Ref<LuCoin> coin = All<LuCoin>().front();
            Tap(*coin);
            // The coin has just been chosen or sent off, so the page is closed while things are
            // still under way.
            stage->Run(500ms);
            if (id == PageId::Sort)
                Carry(*coin, At(*HolderFor(*coin)));
            else if (id == PageId::Vending)
                Carry(*coin, All<VendingMachine>().front()->DropArea().Center().Native());
            // The test lets go of the page before it is replaced, or it would itself keep alive
            // what it counts.
            page = nullptr;
            window->QueueCommand(Commands::Load(PageId::Intro));
            stage->Run(3s);
            objects.push_back(Object::LiveCount());
        }
        // The early rounds may create things that stay for later ones, so the last two are
        // compared. A page that leaves something behind would make the number grow each time.
        EXPECT_EQ(objects[2], objects[3]) << int(id);
    }
}

}
