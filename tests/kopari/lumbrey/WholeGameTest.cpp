/*
 * Plays whole games up to the stored result, for each entry in a list of games and for several
 * ways to use the device. The BelongsIn overloads hold the rules of the games: MoveOne uses them
 * to find a move for a hand, and Wants to tell whether the scanned item should be chosen. Most
 * tests open a game, let Play repeat a step until it is over, and let CheckResults compare what
 * was stored. CheckResults expects a single result, so tests that check several rounds on one disk
 * delete theirs in between.
 */
#include "lumbrey/CoinGame.h"

#include "controls/KeyTarget.h"
#include "lumbrey/Sort.h"
#include "suite/KopProgress.h"

namespace Lumbrey {

namespace {

// `variant` is the vending activity and is set for the other pages too; `results` is the category
// under which the result must be stored.
struct Game {
    const char* name;
    PageId page;
    int variant;
    const char* results;
};

class WholeGameTest : public CoinGame, public testing::WithParamInterface<Game> {
protected:
    // What the games ask for.
    bool BelongsIn(const LuCoin& coin, const CoinHolder& holder) const { return coin.Value() == holder.Value(); }
    // Coins can be child elements of a coin, so the worth is the outer coin plus its direct
    // children: a 25 with a 10 and a 5 inside fits a target of 40.
    bool BelongsIn(const LuCoin& coins, const DropButton& target) const {
        int worth = coins.Value();
        for (const Ref<NativeElement>& other : coins.ChildElements())
            if (const Ref<LuCoin> coin = other.As<LuCoin>())
                worth += coin->Value();
        return worth == target.Amount();
    }
    /// The largest coin that isn't too much.
    bool BelongsIn(const LuCoin& coin, const VendingMachine& machine) const {
        // With a price of 40 and 25 paid the rest is 15, so a 10 belongs in and a 25 doesn't; a 5
        // has to wait as long as a 10 is there.
        const int rest = machine.Price() - machine.Total();
        return coin.Value() <= rest && std::ranges::none_of(All<LuCoin>(), [&](const Ref<LuCoin>& other) {
                   return other->Value() > coin.Value() && other->Value() <= rest;
               });
    }

    // Makes at most one move, for the first coin and target that fit, and none on a page without
    // such targets, so a step can call it for one kind after another. Coins that are still moving
    // are passed over.
    template <class Target>
    void MoveOne(const std::function<void(const LuCoin&, QPointF)>& move) {
        for (const Ref<LuCoin>& coin : All<LuCoin>())
            for (const Ref<Target>& target : All<Target>())
                if (BelongsIn(*coin, *target) && target->AcceptDrops() && !coin->IsMoving())
                    return move(*coin, target->DropArea().Center().Native());
    }
    /// How a hand taps where it means one press.
    struct Hand {
        int taps;
        TimeSpan held, every;
    };
    void Tap(QPointF at, const Hand& hand) {
        constexpr TimeSpan Frame = 16ms;
        // Each wait is a frame shorter than the hand asks for: Hand{8, 50ms, 150ms} waits 34 ms
        // pressed and 84 ms released. `every` must be longer than `held` plus a frame, or the
        // second wait would be negative.
        for (int i = 0; i < hand.taps; ++i) {
            stage->MouseDown(at.x(), at.y());
            stage->Run(hand.held - Frame);
            stage->MouseUp(at.x(), at.y());
            stage->Run(hand.every - hand.held - Frame);
        }
    }
    /// Whether the switch is pressed now.
    bool Wants(const Ref<IScannable>& item) const {
        const Ref<LuCoin> coin = item.As<LuCoin>();
        // The page must be Sort whenever a holder comes up. Without a coin from ScanCurrency() no
        // holder is wanted.
        if (const Ref<CoinHolder> holder = item.As<CoinHolder>())
            return page.As<Sort>()->ScanCurrency() && BelongsIn(*page.As<Sort>()->ScanCurrency(), *holder);
        if (const Ref<DropButton> target = item.As<DropButton>())
            return !All<LuCoin>().empty() && BelongsIn(*All<LuCoin>().front(), *target);
        const std::vector<Ref<VendingMachine>> machines = All<VendingMachine>();
        // Without a machine any coin is wanted. The button is tested before the comparison,
        // because otherwise an item that is no button would equal a missing Next().
        return coin ? machines.empty() || BelongsIn(*coin, *machines.front())
                    : item.As<Button>() && item.As<Button>() == Next();
    }

    /// Plays to the end; sometimes the device sleeps for ten seconds in the middle of something.
    template <class Step>
    void Play(bool withPauses, Step step) {
        // The limit is twenty minutes on the device's clock, pauses included, so a game that gets
        // stuck fails below instead of looping on. This relies on steps that move the clock.
        const TimeSpan begin = stage->Device().now;
        for (int i = 0; !IsOver() && stage->Device().now - begin < 20min; ++i) {
            step();
            if (withPauses && i % 4 == 3) {
                // The clock jumps without frames in between, so the single frame that follows has
                // to cope with all ten seconds.
                stage->Device().now += 10s;
                stage->Frame();
            }
        }
        EXPECT_TRUE(IsOver());
    }

    void Open(int problems = 3) {
        window->Settings()->StoredQuizProblems()->SetValue(problems);
        prefs->SetVendingActivity(GetParam().variant);
        CoinGame::Open(GetParam().page);
    }
    void StepByTouch() {
        const auto drag = [this](const LuCoin& coin, QPointF to) { Carry(coin, to); };
        MoveOne<CoinHolder>(drag);
        MoveOne<DropButton>(drag);
        MoveOne<VendingMachine>(drag);
        stage->Run(700ms);
        if (const Ref<Button> next = Next())
            stage->Click(*next->SceneObject());
    }
    void PlayByTouch(bool withPauses) {
        Play(withPauses, [this] { StepByTouch(); });
    }
    void PlayByOneSwitch(bool withPauses, const std::function<void()>& press) {
        window->Settings()->SetScanType(ScanType::SingleSwitch);
        window->Settings()->SetAutoScanDelay(1);
        window->Settings()->SetAuditoryCue(withPauses ? AuditoryCueType::None : AuditoryCueType::Speech);
        // The settings change while the game is already open, so the scan manager has to read them
        // again.
        window->ScanManager()->ReloadSettings(window->Settings());
        Play(withPauses, [&] {
            // An item that isn't wanted needs no press, since scanning goes on by itself.
            if (Wants(window->ScanManager()->CurrentScannable()))
                press();
            stage->Run(200ms);
        });
    }
    /// All problems were solved at once.
    void CheckResults(int problems = 3) {
        const std::vector<Ref<Results>> all = Stored();
        // This has to end the function when nothing was stored, as front() below needs an entry.
        ASSERT_EQ(all.size(), 1u);
        EXPECT_EQ(all.front()->Category, GetParam().results);
        EXPECT_EQ(all.front()->Score, 100);
        EXPECT_EQ(all.front()->Problems, problems);
        EXPECT_EQ(stage->ErrorLog().toStdString(), "");
    }
};

}

TEST_P(WholeGameTest, ByTouch) {
    Open();
    PlayByTouch(false);
    CheckResults();
}

TEST_P(WholeGameTest, KilledAtAnyMoment) {
    Open();
    const Ref<Kopari::KopProgress> progress = All<Kopari::KopProgress>().front();
    std::vector<std::shared_ptr<QTemporaryDir>> disks;
    for (int problem = 1; problem <= 2; ++problem) {
        // The first copy is made once the progress has left 1, the second once it has left 2. Both
        // are needed before StartFrom replaces the running program.
        while (progress->Value() == problem)
            StepByTouch();
        disks.push_back(CopyDisk());
    }
    for (int solved = 1; solved <= 2; ++solved) {
        StartFrom(*disks[size_t(solved - 1)]);
        // The result must count the solved problems with a full score, so the one that was cut off
        // leaves no trace in it.
        CheckResults(solved);
    }
}

/// Quick ones leave before the last coin has arrived, and keep what they did.
TEST_P(WholeGameTest, LeftWithTheLastCoinOnItsWay) {
    // With drop buttons a tap on the target is enough; elsewhere the coin is tapped first. The
    // base class is named because the Tap above hides its own.
    const auto tap = [this](const LuCoin& coin, QPointF to) {
        if (All<DropButton>().empty())
            CoinGame::Tap(coin);
        stage->Click(to.x(), to.y());
    };
    // Tells whether the next move ends the problem. At a machine that is so when a coin matches
    // the rest exactly, such as a 10 at a price of 35 with 25 paid, and MoveOne then picks a coin
    // of that value.
    const auto isLast = [this] {
        for (const Ref<VendingMachine>& machine : All<VendingMachine>())
            return std::ranges::any_of(All<LuCoin>(), [&](const Ref<LuCoin>& coin) {
                return coin->Value() == machine->Price() - machine->Total();
            });
        return !All<DropButton>().empty() || All<LuCoin>().size() == 1;
    };
    for (const TimeSpan wait : {50ms, 300ms, 600ms, 1000ms, 1400ms}) {
        SCOPED_TRACE(ToSeconds(wait));
        Open(1);
        for (bool wasLast = false; !wasLast;) {
            // Asked before the move, which changes what is left. Earlier coins get four seconds to
            // arrive; the last one gets just `wait`.
            wasLast = isLast();
            MoveOne<CoinHolder>(tap);
            MoveOne<DropButton>(tap);
            MoveOne<VendingMachine>(tap);
            stage->Run(wasLast ? wait : 4s);
        }
        stage->Press(Engine::KeyEscape);
        EXPECT_TRUE(stage->RunUntil([this] { return IsOver(); }, 2s));
        CheckResults(1);
        for (const Ref<Results>& results : Stored())
            XmlDataRepository::Delete(*results);
    }
}

/// Hands that drag nothing: a slow one, and some that tap everything again and again.
TEST_P(WholeGameTest, ByTapping) {
    for (const Hand& hand : {Hand{1, 400ms, 550ms}, Hand{8, 50ms, 150ms}, Hand{8, 80ms, 220ms}, Hand{4, 80ms, 450ms}}) {
        SCOPED_TRACE(ToSeconds(hand.every));
        Open();
        const auto tap = [&](const LuCoin& coin, QPointF to) {
            Tap(At(coin), hand);
            Tap(to, hand);
        };
        Play(false, [&] {
            MoveOne<CoinHolder>(tap);
            MoveOne<DropButton>([&](const LuCoin&, QPointF to) { Tap(to, hand); });
            MoveOne<VendingMachine>(tap);
            stage->Run(2s);
            if (const Ref<Button> next = Next())
                Tap(stage->CenterOf(*next->SceneObject()), hand);
        });
        CheckResults();
        for (const Ref<Results>& results : Stored())
            XmlDataRepository::Delete(*results);
    }
}

/// Once, twice each time, and for a long time.
TEST_P(WholeGameTest, ByOneSwitch) {
    const auto press = [this] { stage->Press(Engine::KeySpace); };
    const std::function<void()> hands[] = {press,
                                           [&] {
                                               press();
                                               stage->Run(200ms);
                                               press();
                                           },
                                           [this] {
                                               stage->KeyDown(Engine::KeySpace);
                                               stage->Run(700ms);
                                               stage->KeyUp(Engine::KeySpace);
                                           }};
    for (const auto& hand : hands) {
        Open();
        PlayByOneSwitch(false, hand);
        CheckResults();
        for (const Ref<Results>& results : Stored())
            XmlDataRepository::Delete(*results);
    }
}

TEST_P(WholeGameTest, ByTwoSwitches) {
    window->Settings()->SetScanType(ScanType::DoubleSwitch);
    window->Settings()->SetScanningDevice(ScanDevice::AbleNet);
    window->ScanManager()->ReloadSettings(window->Settings());
    Open();
    Play(false, [&] {
        // One key is pressed in each step: Return chooses a wanted item, Space leads on to the
        // next.
        stage->Press(Wants(window->ScanManager()->CurrentScannable()) ? Engine::KeyReturn : Engine::KeySpace);
        stage->Run(300ms);
    });
    CheckResults();
}

TEST_P(WholeGameTest, ByKeysAlone) {
    Open();
    Play(false, [&] {
        stage->Press(Engine::KeyTab);
        const Ref<NativeControl> focused = NativeControl::VisibleFocus();
        // A KeyTarget has the focus in place of its item, so Wants is asked about the item.
        const Ref<KeyTarget> target = focused.As<KeyTarget>();
        const bool presses = Wants(target ? target->Item() : focused.As<IScannable>());
        if (presses)
            stage->Press(Engine::KeyReturn);
        stage->Run(presses ? 2s : 300ms);
    });
    CheckResults();
}

TEST_P(WholeGameTest, InSilenceAndWithPauses) {
    window->Settings()->SetMusicVolume(0);
    window->Settings()->SetSoundEffectsVolume(0);
    Open();
    PlayByTouch(true);
    // The first result may still be stored now, so CheckResults with its single result doesn't fit
    // here; Play checks that both games end.
    Open();
    PlayByOneSwitch(true, [this] { stage->Press(Engine::KeySpace); });
}

// Test names can't hold spaces or brackets, hence `name` beside the category.
INSTANTIATE_TEST_SUITE_P(Games, WholeGameTest,
                         testing::Values(Game{"Sort", PageId::Sort, 1, "Sort"},
                                         Game{"Match", PageId::Match, 1, "Match"},
                                         Game{"VendingSimple", PageId::Vending, 0, "Vending (Simple)"},
                                         Game{"Vending", PageId::Vending, 1, "Vending"},
                                         Game{"VendingAdvanced", PageId::Vending, 2, "Vending (Advanced)"}),
                         [](const auto& game) { return game.param.name; });

}
