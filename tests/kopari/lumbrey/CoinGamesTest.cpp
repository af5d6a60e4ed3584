#include "lumbrey/CoinGame.h"

#include "framework/Text.h"
#include "lumbrey/TextButton.h"

#include <QRegularExpression>

namespace Lumbrey {

namespace {

/// What happens in a game when not everything is right at once.
class CoinGamesTest : public CoinGame {
protected:
    /// What the student has answered, as the results tell it, with a "-" before wrong answers.
    QStringList Answers() {
        QStringList answers;
        const std::function<void(const ResultGroup&)> add = [&](const ResultGroup& group) {
            for (const Ref<ResultItem>& item : group.Items()) {
                const Ref<ResultResponse> response = item.As<ResultResponse>();
                if (const Ref<ResultGroup> inner = item.As<ResultGroup>())
                    add(*inner);
                else if (response)
                    answers += (response->IsCorrect() ? "" : "-") + response->Text;
            }
        };
        for (const Ref<Results>& results : XmlDataRepository::GetResults(*window->User())) {
            results->Load();
            add(*results);
        }
        return answers;
    }
    void Press(const NativeElement& what) { stage->Click(At(what).x(), At(what).y()); }

    void UseOneSwitch() {
        window->Settings()->SetScanType(ScanType::SingleSwitch);
        window->Settings()->SetAutoScanDelay(1);
        window->ScanManager()->ReloadSettings(window->Settings());
    }
    /// Waits for the highlight, and presses the switch.
    bool Switch(const IScannable& item) {
        const bool reached =
            stage->RunUntil([&] { return window->ScanManager()->CurrentScannable().Get() == &item; }, 60s);
        stage->Press(Engine::KeySpace);
        stage->Run(100ms);
        return reached;
    }

    Ref<CoinHolder> HolderFor(const LuCoin& coin, bool right = true) {
        for (const Ref<CoinHolder>& holder : All<CoinHolder>())
            if ((holder->Value() == coin.Value()) == right)
                return holder;
        return nullptr;
    }
    void SortAll() {
        for (const Ref<LuCoin>& coin : All<LuCoin>()) {
            Carry(*coin, At(*HolderFor(*coin)));
            stage->Run(3s);
        }
    }
};

}

TEST_F(CoinGamesTest, NamesOfACoin) {
    Open(PageId::Name);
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
    press(*coin(25, ImageSize::Normal));
    EXPECT_TRUE(coin(25, ImageSize::Normal)->Highlight());
    EXPECT_FALSE(coin(1, ImageSize::Normal)->Highlight());
    EXPECT_FALSE(coin(1, ImageSize::Enlarged));
    for (const char* name : {"quarter", "25¢", "25 cents"})
        EXPECT_TRUE(stage->Shows(name)) << name;

    // Each press turns the coin and says its next name; meanwhile the other names rest.
    const Ref<LuCoin> large = coin(25, ImageSize::Enlarged);
    for (int i = 0; i < 4; ++i) {
        press(*large);
        EXPECT_EQ(large->IsFlipped(), i % 2 == 0);
        EXPECT_EQ(active(), 1);
        EXPECT_TRUE(All<TextButton>()[size_t(i % 3)]->Active());
        stage->Run(3s);
        EXPECT_EQ(active(), 3);
    }
    EXPECT_FALSE(window->ScanManager()->Paused());
    stage->Save("name-quarter.png");
}

TEST_F(CoinGamesTest, CoinsThatAreSortedWrongComeBack) {
    window->Settings()->StoredQuizProblems()->SetValue(1);
    Open(PageId::Sort);
    const Ref<LuCoin> coin = All<LuCoin>().front();
    const QPointF home = At(*coin);
    stage->Drag(home, {900, 380});
    EXPECT_NE(At(*coin), home);
    stage->Run(2s);
    EXPECT_EQ(At(*coin), home);

    const Ref<CoinHolder> wrong = HolderFor(*coin, false), right = HolderFor(*coin);
    Carry(*coin, At(*wrong));
    EXPECT_FALSE(coin->Visible());
    stage->Run(4s);
    EXPECT_EQ(wrong->Total(), 0);
    EXPECT_TRUE(coin->Visible());
    EXPECT_EQ(At(*coin), home);

    // With a switch, too, and it goes on afterwards.
    UseOneSwitch();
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
    ASSERT_EQ(answers.size(), 4);
    EXPECT_EQ(answers.filter("-"), QStringList("-" + first));
}

TEST_F(CoinGamesTest, ACoinThatIsCaughtInFlightCountsOnce) {
    Open(PageId::Sort);
    const Ref<LuCoin> coin = All<LuCoin>().front();
    const Ref<CoinHolder> holder = HolderFor(*coin);
    Press(*coin);
    stage->Run(600ms);
    Press(*holder);
    stage->Run(200ms);
    ASSERT_TRUE(coin->IsMoving());
    Carry(*coin, At(*holder));
    stage->Run(5s);
    EXPECT_EQ(holder->Total(), coin->Value());
    EXPECT_EQ(All<LuCoin>().size(), 3u);

    // A helper has shown one coin by hand; the switch still reaches the others.
    UseOneSwitch();
    EXPECT_TRUE(Switch(*All<LuCoin>().front()));
}

TEST_F(CoinGamesTest, TheSumCanBeSkipped) {
    Open(PageId::Sort);
    for (int problem = 0; problem < 2; ++problem) {
        SortAll();
        stage->Run(2s);
        EXPECT_TRUE(stage->Shows("+"));
        stage->Save("sort-sum.png");
        EXPECT_TRUE(All<LuCoin>().empty());
        stage->Click(1100, 80);
        stage->Run(100ms);
        const std::vector<Ref<LuCoin>> coins = All<LuCoin>();
        EXPECT_EQ(coins.size(), 4u);
        stage->Run(10s);
        EXPECT_EQ(All<LuCoin>(), coins) << "the sum goes on in the next problem";
    }
}

TEST_F(CoinGamesTest, WhoLeavesAfterTheLastProblemKeepsTheResults) {
    window->Settings()->StoredQuizProblems()->SetValue(1);
    prefs->SortAnimation()->SetValue(false);
    Open(PageId::Sort);
    stage->Click(260, 80);
    stage->Run(1s);
    EXPECT_TRUE(IsOver());
    EXPECT_TRUE(Answers().empty());

    Open(PageId::Sort);
    SortAll();
    stage->Click(260, 80);
    stage->Run(1s);
    EXPECT_TRUE(IsOver());
    EXPECT_EQ(Answers().size(), 4);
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
    std::iter_swap(right, targets.begin());
    const QString first = "-" + targets[1]->AmountText() + " placed in " + targets[0]->AmountText();

    UseOneSwitch();
    for (size_t i = 1; i <= 5; ++i) {
        EXPECT_EQ(All<DropButton>().size(), i == 5 ? 3u : 4u);
        const Ref<DropButton> target = targets[1 + i % 3 * (i > 1)];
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
    EXPECT_EQ(Answers(), QStringList(first));
}

TEST_F(CoinGamesTest, CoinsOfAClusterMoveTogether) {
    prefs->MatchLevel()->SetValue(10);
    Open(PageId::Match);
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
    const QPointF at = other->ActualBounds().Center().Native(), home = At(*lead);
    const Ref<LuCoin> otherCoin = other.As<LuCoin>();
    ASSERT_TRUE(otherCoin);
    stage->MouseDown(at.x(), at.y());
    stage->Frame(2);
    stage->MouseMove(at.x() + 50, at.y() + 20);
    stage->Frame(2);
    stage->MouseMove(at.x() + 100, at.y() + 40);
    stage->Frame(2);
    EXPECT_EQ(At(*lead), home + QPointF(100, 40));
    stage->MouseUp(at.x() + 100, at.y() + 40);
    stage->Run(2s);
    EXPECT_EQ(At(*lead), home);
}

/// Who pays with the smallest coins first may be left with a rest that no coin fits. The payment begins anew, twice;
/// then the next problem is offered.
TEST_F(CoinGamesTest, PaymentsThatLeadNowhere) {
    window->Settings()->StoredQuizProblems()->SetValue(1);
    for (const auto type : {Kopari::CurrencyType::Penny, Kopari::CurrencyType::Nickel})
        window->Settings()->Money(type)->SetValue(false);
    window->Settings()->Money(Kopari::CurrencyType::DollarCoin)->SetValue(true);
    for (const int activity : {1, 2}) {
        prefs->SetVendingActivity(activity);
        const bool again = activity == 1;
        const auto smallestFirst = [this] {
            std::vector<Ref<LuCoin>> coins = All<LuCoin>();
            std::ranges::sort(coins, {}, [](const Ref<LuCoin>& coin) { return coin->Value(); });
            return coins;
        };
        const auto leadsNowhere = [&] {
            int rest = All<VendingMachine>().front()->Price();
            for (const Ref<LuCoin>& coin : smallestFirst())
                rest = again ? rest % coin->Value() : rest < coin->Value() ? rest : rest - coin->Value();
            return rest > 0;
        };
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
            EXPECT_EQ(bool(Next()), payment == 2);
            if (payment == 2)
                break;
            // A coin that is still on its way doesn't count for the new payment.
            if (!All<LuCoin>().empty())
                Carry(*smallestFirst().front(), machine->DropArea().Center().Native());
            stage->Click(1100, 680);
            stage->Run(3s);
            EXPECT_EQ(All<LuCoin>().size(), coins);
        }
        ASSERT_TRUE(Next());
        stage->Click(*Next()->SceneObject());
        stage->Run(1s);
        EXPECT_TRUE(IsOver());
    }
    EXPECT_EQ(Answers().filter(QRegularExpression("^-\\$\\d+\\.\\d\\d paid with 10¢, ")).size(), 2);
}

TEST_F(CoinGamesTest, CoinsThatAreTooMuchFallOut) {
    prefs->SetVendingActivity(1);
    window->Settings()->StoredQuizProblems()->SetValue(1);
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
        ASSERT_TRUE(Switch(*coin));
        stage->Run(6s);
        EXPECT_TRUE(coin->Visible());
        EXPECT_EQ(At(*coin), home);
        EXPECT_EQ(machine->Total(), 0);
    }
    EXPECT_EQ(machine->InsertedMoney().size(), 2u);
}

TEST_F(CoinGamesTest, PagesCloseWithoutATrace) {
    for (const PageId id : {PageId::Name, PageId::Sort, PageId::Match, PageId::Vending}) {
        std::vector<int> objects;
        for (int i = 0; i < 4; ++i) {
            Open(id);
            const Ref<LuCoin> coin = All<LuCoin>().front();
            Press(*coin);
            stage->Run(500ms);
            if (id == PageId::Sort)
                Carry(*coin, At(*HolderFor(*coin)));
            else if (id == PageId::Vending)
                Carry(*coin, All<VendingMachine>().front()->DropArea().Center().Native());
            page = nullptr;
            window->QueueCommand(Commands::Load(PageId::Intro));
            stage->Run(3s);
            objects.push_back(Object::LiveCount());
        }
        EXPECT_EQ(objects[2], objects[3]) << int(id);
    }
}

}
