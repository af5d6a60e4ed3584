#include "lumbrey/CoinGame.h"

#include "lumbrey/Sort.h"

namespace Lumbrey {

namespace {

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
    bool BelongsIn(const LuCoin& coins, const DropButton& target) const {
        int worth = coins.Value();
        for (const Ref<NativeElement>& other : coins.ChildElements())
            if (const Ref<LuCoin> coin = other.As<LuCoin>())
                worth += coin->Value();
        return worth == target.Amount();
    }
    /// The largest coin that isn't too much.
    bool BelongsIn(const LuCoin& coin, const VendingMachine& machine) const {
        const int rest = machine.Price() - machine.Total();
        return coin.Value() <= rest && std::ranges::none_of(All<LuCoin>(), [&](const Ref<LuCoin>& other) {
                   return other->Value() > coin.Value() && other->Value() <= rest;
               });
    }

    template <class Target>
    void DragOne() {
        for (const Ref<LuCoin>& coin : All<LuCoin>())
            for (const Ref<Target>& target : All<Target>())
                if (BelongsIn(*coin, *target) && target->AcceptDrops() && !coin->IsMoving())
                    return Carry(*coin, target->DropArea().Center().Native());
    }
    /// Whether the switch is pressed now.
    bool Wants(const Ref<IScannable>& item) const {
        const Ref<LuCoin> coin = item.As<LuCoin>();
        if (const Ref<CoinHolder> holder = item.As<CoinHolder>())
            return BelongsIn(*page.As<Sort>()->ScanCurrency(), *holder);
        if (const Ref<DropButton> target = item.As<DropButton>())
            return BelongsIn(*All<LuCoin>().front(), *target);
        const std::vector<Ref<VendingMachine>> machines = All<VendingMachine>();
        return coin ? machines.empty() || BelongsIn(*coin, *machines.front()) : item && item.As<Button>() == Next();
    }

    /// Plays to the end; sometimes the device sleeps for ten seconds in the middle of something.
    template <class Step>
    void Play(bool withPauses, Step step) {
        const TimeSpan begin = stage->Device().now;
        for (int i = 0; !IsOver() && stage->Device().now - begin < 20min; ++i) {
            step();
            if (withPauses && i % 4 == 3) {
                stage->Device().now += 10s;
                stage->Frame();
            }
        }
        EXPECT_TRUE(IsOver());
    }

    void Open() {
        window->Settings()->StoredQuizProblems()->SetValue(3);
        prefs->SetVendingActivity(GetParam().variant);
        CoinGame::Open(GetParam().page);
    }
    void PlayByTouch(bool withPauses) {
        Play(withPauses, [this] {
            DragOne<CoinHolder>();
            DragOne<DropButton>();
            DragOne<VendingMachine>();
            stage->Run(700ms);
            if (const Ref<Button> next = Next())
                stage->Click(*next->SceneObject());
        });
    }
    void PlayByOneSwitch(bool withPauses) {
        window->Settings()->SetScanType(ScanType::SingleSwitch);
        window->Settings()->SetAutoScanDelay(1);
        window->Settings()->SetAuditoryCue(withPauses ? AuditoryCueType::None : AuditoryCueType::Speech);
        window->ScanManager()->ReloadSettings(window->Settings());
        Play(withPauses, [this] {
            if (Wants(window->ScanManager()->CurrentScannable()))
                stage->Press(Engine::KeySpace);
            stage->Run(200ms);
        });
    }
    /// All problems were solved at once.
    void CheckResults() {
        const std::vector<Ref<Results>> all = XmlDataRepository::GetResults(*window->User());
        ASSERT_EQ(all.size(), 1u);
        EXPECT_EQ(all.front()->Category, GetParam().results);
        EXPECT_EQ(all.front()->Score, 100);
        EXPECT_GE(all.front()->Problems, 3);
        EXPECT_EQ(stage->ErrorLog().toStdString(), "");
    }
};

}

TEST_P(WholeGameTest, ByTouch) {
    Open();
    PlayByTouch(false);
    CheckResults();
}

TEST_P(WholeGameTest, ByOneSwitch) {
    Open();
    PlayByOneSwitch(false);
    CheckResults();
}

TEST_P(WholeGameTest, InSilenceAndWithPauses) {
    window->Settings()->SetMusicVolume(0);
    window->Settings()->SetSoundEffectsVolume(0);
    Open();
    PlayByTouch(true);
    Open();
    PlayByOneSwitch(true);
}

INSTANTIATE_TEST_SUITE_P(Games, WholeGameTest,
                         testing::Values(Game{"Sort", PageId::Sort, 1, "Sort"},
                                         Game{"Match", PageId::Match, 1, "Match"},
                                         Game{"VendingSimple", PageId::Vending, 0, "Vending (Simple)"},
                                         Game{"Vending", PageId::Vending, 1, "Vending"},
                                         Game{"VendingAdvanced", PageId::Vending, 2, "Vending (Advanced)"}),
                         [](const auto& game) { return game.param.name; });

}
