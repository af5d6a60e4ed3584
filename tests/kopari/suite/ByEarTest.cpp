/*
 * Plays the activities like somebody who meets the things on the page one at a time and presses
 * when the right one comes up. A test hands student->Work two functions: one is given a thing and
 * may press, the other says when to stop. Functions such as PayFromWallet or GiveChange are thus
 * called again and again and keep their progress in fields: begun marks since when words count,
 * pieces and digits hold what is still to be given or typed. NextProblem moves begun on and clears
 * both, so it has to follow the press that ends a step.
 */
#include "lumbrey/LuPreferences.h"
#include "lumbrey/VendingGenerator.h"
#include "suite/Listener.h"
#include "suite/Screens.h"

#include <numeric>
#include <set>

namespace Kopari {

namespace {

struct Student {
    Switches switches;
    CountryType country;
    /// Works out the change at the register.
    bool subtracts;

    // googletest's PrintToString finds this function, and its text becomes part of the test's
    // name. It may therefore hold letters, digits and underscores, and has to differ from student
    // to student.
    friend void PrintTo(const Student& student, std::ostream* out) {
        *out << student.switches.name << (student.country == CountryType::Canada ? "InCanada" : "");
    }
};

/// Somebody who can't read works with switches, and is told nothing but what the program says.
class ByEarTest : public ActivityTest, public testing::WithParamInterface<Student> {
public:
    using Thing = Listener::Thing;

    KopWindow::Activities Activities() const override { return AllActivities(); }

    void SetUp() override {
        ActivityTest::SetUp();
        Prepare([](KopPreferences& settings) {
            settings.SetScanType(GetParam().switches.type);
            settings.SetCountry(GetParam().country);
            settings.Setting<BoolPreference>("CalcOwnChangeBack", false)->SetValue(GetParam().subtracts);
            settings.StoredQuizProblems()->SetValue(Problems);
        });
        LogInAsAnn();
        student = std::make_unique<Listener>(*stage, *window, GetParam().switches);
    }
    void TearDown() override {
        EXPECT_EQ(student->CutOffBySteps().join('\n').toStdString(), "");
        EXPECT_EQ(stage->ErrorLog(), "");
    }

    /// Chooses one thing after the other by its name.
    void Enter(const QStringList& names) {
        // A name is looked for after the one before it was pressed. Once isChosen is set, the ||
        // keeps the same name from being pressed a second time before Work stops.
        for (const QString& name : names) {
            bool isChosen = false;
            student->Work([&](const Thing& thing) { isChosen = isChosen || (thing.name == name && student->Press()); },
                          [&] { return isChosen; });
        }
        NextProblem();
    }
    void NextProblem() {
        // Amounts told before the last press no longer count. The plans must go at the same time,
        // or the next problem would be paid with the pieces of this one.
        begun = student->PressedAt();
        pieces.reset();
        digits.reset();
    }

    // --- Paying ---

    std::vector<int> SeenMoney(const Rect& part = Listener::Everywhere) const {
        return Listener::SeenMoney(*window->Page(), part);
    }
    static int Sum(const std::vector<int>& money) { return std::accumulate(money.begin(), money.end(), 0); }
    /// The fewest of these pieces that pay an amount, or as little as possible above it.
    static std::vector<int> Choose(int cents, const std::vector<int>& from) {
        // Maps each sum that can be reached to the shortest way found to pay it, beginning with
        // nothing for 0. For 30 cents from 25, 10, 10 and 5, the sums 30 (25 + 5) and 35 (25 + 10)
        // remain at the end, and the smaller one wins.
        std::map<int, std::vector<int>> sums{{0, {}}};
        // The inner loop runs over a copy of the sums, so that a piece isn't added to a sum it has
        // just made itself.
        for (const int piece : from)
            for (const auto& [sum, with] : std::map(sums)) {
                // The map is in ascending order: from here on the sums are enough already, and
                // another piece would only be wasted.
                if (sum >= cents)
                    break;
                std::vector<int>& known = sums[sum + piece];
                // A sum that [] has just created is empty and takes the first way found; later a
                // way has to be shorter to replace it.
                if (known.empty() || with.size() + 1 < known.size()) {
                    known = with;
                    known.push_back(piece);
                }
            }
        // What is left begins with the exact amount or the least above it: 30 cents from two
        // quarters gives both, 50. If everything together is too little, nothing is left and the
        // result is empty.
        std::erase_if(sums, [cents](const auto& sum) { return sum.first < cents; });
        return sums.empty() ? std::vector<int>() : sums.begin()->second;
    }
    /// Chooses the thing if it is one of the pieces to be given.
    void Give(const Thing& thing) {
        // The piece is struck off after the press has worked, so a press that fails leaves it due.
        // Of two equal pieces one is erased. The plan must exist already.
        if (const auto piece = std::ranges::find(*pieces, thing.cents); piece != pieces->end() && student->Press())
            pieces->erase(piece);
    }
    /// What was missed can be heard again.
    void AskFor(const QString& display, const Thing& thing) {
        if (thing.name == display && student->IsQuiet())
            student->Press();
    }
    // Goes one step further per thing: hears the amount, plans the pieces, gives them, then
    // presses "pay". The plan is made once, so pieces already given don't change what is still
    // due.
    void PayFromWallet(const Thing& thing) {
        constexpr Rect Wallet{0, 0, 760, 768};
        const std::optional<int> owed = student->Told("You owe", begun);
        if (!owed)
            AskFor("You owe", thing);
        else if (!pieces)
            pieces = Choose(*owed, SeenMoney(Wallet));
        else if (!pieces->empty())
            Give(thing);
        else if (thing.name == "pay" && student->Press())
            NextProblem();
    }

    // --- The register ---

    void Serve(const Thing& thing) {
        // The same function serves both steps of a sale. Entering the payment ends with
        // NextProblem, which leaves the first instruction behind, so that the second one is found
        // next.
        const QStringList told = student->Told(begun);
        if (told.contains("Count the money and enter it."))
            EnterPayment(thing);
        else if (told.contains("Give the customer their change."))
            GiveChange(thing);
    }
    void EnterPayment(const Thing& thing) {
        // The sum is typed in cents without a point: 1275 is entered as 1, 2, 7, 5 and then
        // "enter". An empty string means that all digits are typed, whereas no value means that
        // the money isn't counted yet.
        if (!digits)
            digits = QString::number(Sum(SeenMoney()));
        if (thing.name != (digits->isEmpty() ? "enter" : digits->left(1)) || !student->Press())
            return;
        if (digits->isEmpty())
            NextProblem();
        else
            digits->remove(0, 1);
    }
    void GiveChange(const Thing& thing) {
        constexpr Rect Drawer{246, 300, 540, 468};
        // The drawer is planned as if each piece seen there could be taken five times. With 25 and
        // 10 in it, 80 cents become two of 25 and three of 10; one of each would reach no more
        // than 35.
        constexpr int MostOfAKind = 5;
        const std::optional<int> paid = student->Told("They paid", begun),
                                 bill = student->Told("The customer owes", begun);
        std::optional<int> change = student->Told("You owe", begun);
        // Who has heard both amounts subtracts: 2000 paid on a bill of 1275 gives 725. This goes
        // before a change that was told.
        if (paid && bill)
            change = *paid - *bill;
        // Nothing can be planned yet, so whichever of the three displays comes up is asked to
        // speak, as long as it is quiet.
        if (!change) {
            for (const char* display : {"They paid", "The customer owes", "You owe"})
                AskFor(display, thing);
            return;
        }
        if (!pieces) {
            std::vector<int> drawer;
            for (const int piece : SeenMoney(Drawer))
                drawer.insert(drawer.end(), MostOfAKind, piece);
            pieces = Choose(*change, drawer);
        }
        if (!pieces->empty()) {
            Give(thing);
        } else if (thing.name == "enter" && student->Press()) {
            // Counts here, after the change was handed over, because ServesThreeCustomers stops at
            // this number.
            ++served;
            NextProblem();
        }
    }

    // --- Shopping ---

    void Shop(const Thing& thing) {
        // Being told what is owed means that the shopper is at the till. Both flags are cleared
        // there, so that the search after paying starts afresh with the list then heard.
        if (student->Told(begun).contains("You owe")) {
            PayFromWallet(thing);
            knowsList = hasChosen = false;
            return;
        }
        const QStringList list = student->Told(begun);
        // Stays set once something was told and silence followed; later speech doesn't take it
        // back. Without it the shopper would walk on before having heard the whole list.
        knowsList = knowsList || (!list.isEmpty() && student->IsQuiet());
        if (hasChosen) {
            // Waits with "pay" until an amount is among the words told since begun.
            if (thing.name == "pay" && student->Cents(list.join(' ')) && student->Press())
                NextProblem();
        } else if (!thing.goods.isEmpty() && list.contains(thing.goods)) {
            // Takes over whether the press worked, so that a thing that was missed is tried again
            // the next time it comes up.
            hasChosen = student->Press();
        } else if (thing.name == "right store" && knowsList && !IsOnShelf(list)) {
            student->Press();
        }
    }
    // Compares what the shelf shows with the words of the list. One match is enough to keep the
    // shopper in this store.
    bool IsOnShelf(const QStringList& list) const {
        constexpr Rect Shelf{240, 182, 610, 430};
        return std::ranges::any_of(Listener::Seen(*window->Page(), Shelf), [&](const Ref<NativeElement>& thing) {
            return list.contains(Listener::Goods(*thing));
        });
    }

    // --- Coins ---

    /// Chooses each coin once, and its names.
    void Learn(const Thing& thing) {
        // Coins and names take turns: a further coin is pressed when there are at least as many
        // names as coins. After the first coin, a name has to be chosen before the second. "exit"
        // waits until the tray shows no coin that is still unknown.
        constexpr Rect Tray{0, 540, 1368, 228};
        const auto isNew = [this](int kind) { return !coins.contains(kind); };
        if (thing.cents > 0) {
            if (isNew(thing.cents) && names.size() >= qsizetype(coins.size()) && student->Press())
                coins.insert(thing.cents);
        } else if (thing.name == "exit") {
            if (std::ranges::none_of(SeenMoney(Tray), isNew))
                student->Press();
        } else if (!names.contains(thing.name) && student->Press()) {
            names += thing.name;
        }
    }
    void Sort(const Thing& thing) {
        // A press that fails sets the coin to 0, which matches no name, since names are tried for
        // coins above 0.
        if (thing.cents > 0)
            coin = student->Press() ? thing.cents : 0;
        else if (coin > 0 && Listener::Cents(thing.name) == coin && student->Press())
            student->Forget();
    }
    void Match(const Thing& thing) {
        // The sum of the money on the page has to equal the worth that the name stands for.
        if (Listener::Cents(thing.name) == Sum(SeenMoney()) && student->Press())
            student->Forget();
    }
    void Buy(const Thing& thing) {
        constexpr int MostOfAKind = 15;
        // These two end a problem and return early, pressed or not, so that they aren't taken for
        // pieces of money.
        if (thing.name == "next" || thing.name == "done") {
            if (student->Press())
                NextProblem();
            return;
        }
        const std::optional<int> price = Listener::Cents(student->Told(begun).join(' '));
        if (!price)
            return;
        if (!pieces) {
            std::vector<int> table = SeenMoney();
            pieces = Choose(*price, table);
            // First each piece on the table is used once. For 75 cents from 25, 10 and 5 that
            // yields nothing, so fifteen more of each are added and three of 25 are found. The
            // loop runs over a copy because inserting into the table would invalidate its
            // iterators.
            if (Sum(*pieces) != *price) {
                // They come back.
                for (const int kind : std::vector(table))
                    table.insert(table.end(), MostOfAKind, kind);
                pieces = Choose(*price, table);
            }
        }
        Give(thing);
    }

    // --- Whole activities ---

    /// Works in this activity until its page is left, and what was achieved has been heard.
    void Finish(const QStringList& way, void (ByEarTest::*react)(const Thing&)) {
        Enter(way);
        // Remembered after entering, so that Work ends when another page has come and no dialog
        // lies on top of it. Until then "OK" is pressed wherever it comes up, and the rest is left
        // to the given function.
        const Ref<View> page = window->Page();
        student->Work(
            [&](const Thing& thing) {
                if (thing.name != "OK")
                    (this->*react)(thing);
                else
                    student->Press();
            },
            [&] { return window->Page() != page && window->TopView() == window->Page(); });
    }
    // Begun still stands at the last step of the quiz, so the praise must have been heard after
    // it. "3 right" fits Problems and has to change with it.
    void PassQuiz(const QString& activity, void (ByEarTest::*react)(const Thing&)) {
        Finish({activity, "quiz"}, react);
        ExpectAllRight();
        EXPECT_TRUE(student->Told(begun).join(' ').contains("3 right", Qt::CaseInsensitive));
    }
    void BuyFromMachine(Lumbrey::VendingActivity variant) {
        Lumbrey::LuActivity::Preferences(*window)->SetVendingActivity(int(variant));
        Finish({"Lumbrey", "Vending"}, &ByEarTest::Buy);
        ExpectAllRight();
    }
    void ExpectAllRight() {
        const std::vector<Ref<Results>> all = Stored();
        // The assertion has to come first: it leaves this function when there is no result, and
        // front() of an empty vector isn't allowed.
        ASSERT_EQ(all.size(), 1u);
        EXPECT_EQ(all.front()->Score, 100) << qPrintable(student->Transcript());
        EXPECT_GE(all.front()->Problems, Problems);
    }

    static constexpr int Problems = 3;
    std::unique_ptr<Listener> student;
    TimeSpan begun{};
    /// What is still to be given; nothing before the amount is known.
    std::optional<std::vector<int>> pieces;
    /// What is still to be typed.
    std::optional<QString> digits;
    /// What the chosen coin is worth.
    int coin = 0;
    bool knowsList = false, hasChosen = false;
    /// What was learned: coins by their worth, and how they are called.
    std::set<int> coins;
    QStringList names;
    int served = 0;
};

}

TEST_P(ByEarTest, PaysInTheQuizOfTheMall) {
    PassQuiz("Velloro", &ByEarTest::PayFromWallet);
}

TEST_P(ByEarTest, GivesChangeInTheQuizOfTheRegister) {
    PassQuiz("Tezzaro", &ByEarTest::Serve);
}

TEST_P(ByEarTest, ServesThreeCustomers) {
    Enter({"Tezzaro", "start"});
    student->Work([&](const Thing& thing) { Serve(thing); }, [&] { return served == Problems; });
    // An empty time asks for everything told from the start, so that one wrong payment or change
    // with any of the customers would show.
    EXPECT_FALSE(student->Told({}).join(' ').contains("correct amount"));
}

TEST_P(ByEarTest, BuysWhatIsOnTheList) {
    Enter({"Velloro", "shop"});
    student->Work([&](const Thing& thing) { Shop(thing); },
                  [&] { return student->Told(begun).contains("Your list is complete."); });
}

TEST_P(ByEarTest, LearnsTheNamesOfCoins) {
    Finish({"Lumbrey", "Name"}, &ByEarTest::Learn);
    for (const QString& name : names)
        EXPECT_TRUE(student->Told({}).contains(name)) << qPrintable(name);
    EXPECT_GE(coins.size(), 4u);
    EXPECT_GE(names.size(), qsizetype(coins.size())) << qPrintable(names.join(", "));
}

TEST_P(ByEarTest, SortsCoins) {
    Finish({"Lumbrey", "Sort"}, &ByEarTest::Sort);
    ExpectAllRight();
}

TEST_P(ByEarTest, MatchesCoins) {
    Finish({"Lumbrey", "Match"}, &ByEarTest::Match);
    ExpectAllRight();
}

TEST_P(ByEarTest, BuysFromAMachineWithTheRightCoins) {
    BuyFromMachine(Lumbrey::VendingActivity::Simple);
}

TEST_P(ByEarTest, BuysFromAMachineWithCoinsThatComeBack) {
    BuyFromMachine(Lumbrey::VendingActivity::Normal);
}

TEST_P(ByEarTest, BuysFromAMachineWithSomeOfTheCoins) {
    BuyFromMachine(Lumbrey::VendingActivity::Advanced);
}

// Each kind of switches comes with both countries, once with subtracting and once without.
INSTANTIATE_TEST_SUITE_P(Students, ByEarTest,
                         testing::Values(Student{OneSwitch, CountryType::UnitedStates, false},
                                         Student{OneSwitch, CountryType::Canada, true},
                                         Student{TwoSwitches, CountryType::UnitedStates, true},
                                         Student{TwoSwitches, CountryType::Canada, false},
                                         Student{TwoHastySwitches, CountryType::UnitedStates, false},
                                         Student{TwoHastySwitches, CountryType::Canada, true}),
                         [](const auto& test) { return testing::PrintToString(test.param); });

}
