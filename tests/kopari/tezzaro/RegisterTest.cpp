/*
 * Plays whole sales at the register through its window, as a student would: type the payment,
 * press Enter, take the change out of the drawer, press Enter again. RegisterTest supplies these
 * steps as Type, Give and Sell, and reads the drawn sale from the page to know the right answers.
 * Sounds and movements take time, so a test waits with RunUntil for a button of the next step
 * before it goes on: "7" or "enter" for the payment, "quarter" or "penny" for the drawer. Settings
 * made with Prepare come before the login. The quiz goes straight to the change and stores its
 * results.
 */
#include "engine/Clip.h"
#include "resources/Sound.h"
#include "suite/ActivityTest.h"
#include "suite/QuizRun.h"
#include "suite/SpokenAmount.h"
#include "tezzaro/MoneyInfo.h"
#include "tezzaro/Quiz.h"
#include "tezzaro/TzActivity.h"
#include "tezzaro/TzResources.h"
#include "users/UserSettings.h"

#include <set>

namespace Tezzaro {

using namespace Quenlow;
using Kopari::CurrencyType;

namespace {

/// Ann works at the cash register.
class RegisterTest : public Kopari::ActivityTest {
public:
    Kopari::KopWindow::Activities Activities() const override { return {Make<TzActivity>()}; }
    /// Money on the counter doesn't count.
    Ref<Button> Find(const QString& name) const override {
        // On pages other than the register there is no ChangeView, and then no button is left out.
        // On the register a coin that was given must not be found in place of the one in the
        // drawer.
        const Ref<ChangeView> screen = Page<ChangeView>();
        for (const Ref<Button>& button : Buttons())
            if (Words(button->ScanSpeakSounds()) == name &&
                (!screen || std::ranges::count(screen->Money(), button) == 0))
                return button;
        return nullptr;
    }
    // Presses one key per digit, from the left: 15 is "1" and then "5". It adds to what is already
    // entered, so the display has to be empty for the amount to come out right.
    void Type(int cents) {
        for (const QChar digit : QString::number(cents))
            Choose(QString(digit));
    }
    /// Counts a customer's payment and gives the change.
    void Sell() {
        // The key "7" is only there while a payment is counted, and "quarter" only once the drawer
        // is open. A failed ASSERT leaves just this method, not the test that called it.
        ASSERT_TRUE(RunUntil([&] { return bool(Find("7")); }));
        const Problem sale = Page<ChangeView>()->Sale();
        Type(sale.Tendered);
        EXPECT_EQ(Page<ChangeView>()->AmountEntered(), sale.Tendered);
        Choose("enter");
        ASSERT_TRUE(RunUntil([&] { return bool(Find("quarter")); }));
        Give(sale.Change());
        EXPECT_EQ(Page<ChangeView>()->AmountEntered(), sale.Change());
        Choose("enter");
    }
    void Give(int cents) {
        // The pieces are chosen from the money that the student has switched on, and each is found
        // by the name it is spoken with in the student's country.
        for (const CurrencyType piece : PiecesFor(window->Settings()->Currency(), cents))
            Choose(Words(MoneyInfo::Of(window->Settings()->CountrySetting(), piece).Graphics->ScanSpeech));
    }
};

}

TEST_F(RegisterTest, StopsSayingAnAmountThatChanges) {
    LogInAsGuest();
    Choose("Tezzaro");
    Choose("start");
    ASSERT_TRUE(RunUntil([&] { return bool(Find("enter")); }));
    // The greeting of the sale gets time to pass, so that the text looked for below comes from the
    // click.
    stage->Run(4s);
    Type(15);
    stage->Run(2s);
    stage->Click(580, 115);
    stage->Run(600ms);
    // Undo turns 15 into 1, which makes the sentence wrong. It has to vanish at once, without any
    // time run in between.
    EXPECT_TRUE(stage->Shows("You have selected $0.15, so far."));
    Choose("undo");
    EXPECT_FALSE(stage->Shows("You have selected $0.15, so far."));
}

TEST_F(RegisterTest, SellsAndGivesChange) {
    LogInAsGuest();
    Choose("Tezzaro");
    Choose("start");
    ASSERT_TRUE(RunUntil([&] { return bool(Find("enter")); }));
    const Problem sale = Page<ChangeView>()->Sale();
    EXPECT_FALSE(Find("undo")) << "nothing was typed yet";
    EXPECT_TRUE(ScansLast(Find("exit")));

    // The display takes four digits and ignores the rest, so 123456 stays at 1234 and four undos
    // empty it.
    Type(123456);
    EXPECT_EQ(Page<ChangeView>()->AmountEntered(), 1234);
    for (int i = 0; i < 4; ++i)
        Choose("undo");
    EXPECT_EQ(Page<ChangeView>()->AmountEntered(), 0);
    EXPECT_FALSE(Find("undo"));

    const QString wrong = "That is not the correct amount.";
    const QString told = "The correct amount is " + Kopari::KopView::AmountToString(sale.Tendered) + '.';
    // The third wrong answer in a row tells the correct amount, and the fourth is answered like
    // the first again. Nothing is typed meanwhile, so the amount handed in is 0 each time.
    for (const QString& answer : {wrong, wrong, told, wrong}) {
        Choose("enter");
        EXPECT_TRUE(stage->Shows(answer)) << qPrintable(answer);
        stage->Save("register-wrong.png");
        stage->Click("OK");
        stage->Run(1s);
    }
    Type(sale.Tendered);
    Choose("enter");

    ASSERT_TRUE(RunUntil([&] { return bool(Find("quarter")); }));
    // An empty payment could be entered, as the loop above did, but empty change can't be handed
    // over: the button is missing until a piece lies on the counter.
    EXPECT_FALSE(Find("enter")) << "no change was given yet";
    EXPECT_TRUE(ScansLast(Find("exit")));
    Choose("quarter");
    Choose("quarter");
    Choose("dime");
    EXPECT_EQ(Page<ChangeView>()->AmountEntered(), 60);
    // Undo takes back the piece given last. From 60 the dime goes first, which leaves 50, then one
    // quarter after the other.
    for (const int left : {50, 25, 0}) {
        Choose("undo");
        EXPECT_EQ(Page<ChangeView>()->AmountEntered(), left);
    }
    EXPECT_FALSE(Find("enter"));
    Give(sale.Change());
    Choose("enter");
    EXPECT_TRUE(stage->Shows("Thank you!"));

    ASSERT_TRUE(RunUntil([&] { return bool(Find("7")); })) << "the next customer";
    EXPECT_EQ(stage->ErrorLog(), "");
}

/// "20.00" and four pennies are the most ordinary things at a register.
TEST_F(RegisterTest, CountsEachCalmTap) {
    LogInAsAnn();
    Choose("Tezzaro");
    Choose("start");
    ASSERT_TRUE(RunUntil([&] { return bool(Find("enter")); }));
    const auto entered = [&] { return Page<ChangeView>()->AmountEntered(); };
    // For the key "1" the number of digits is the number of taps: 111 means three. An empty
    // display reads 0, which would count as one digit, so it is told apart.
    ExpectTapsToCount(*Find("1"), [&] { return entered() ? int(QString::number(entered()).size()) : 0; });
    Choose("undo");
    Type(Page<ChangeView>()->Sale().Tendered);
    Choose("enter");
    ASSERT_TRUE(RunUntil([&] { return bool(Find("penny")); }));
    // A penny is worth one cent, so the amount itself is the number of taps.
    ExpectTapsToCount(*Find("penny"), entered);
}

/// Whoever gives a coin goes on to the notes while it still slides over them, or drags money to the customer slowly.
TEST_F(RegisterTest, TakesHandsAsTheyAre) {
    LogInAsAnn();
    Choose("Tezzaro");
    Choose("quiz");
    ASSERT_TRUE(RunUntil([&] { return bool(Find("quarter")); }));
    // The quiz speaks and moves at its start. The taps below should meet a drawer at rest.
    stage->Run(5s);
    const struct {
        const char *coin, *note;
        int cents;
    } ways[] = {{"quarter", "20 dollars", 2025}, {"nickel", "10 dollars", 1005}, {"penny", "5 dollars", 501}};
    for (const auto& [coin, note, cents] : ways)
        for (const bool isDragged : {false, true}) {
            // Each way starts with an empty counter, or the sums of the rounds would run together.
            // The undo button disappears with the last piece, which ends the loop.
            while (Find("undo"))
                Choose("undo");
            stage->Run(1s);
            for (const char* money : {coin, note}) {
                const QPointF at = stage->CenterOf(*Find(money)->SceneObject());
                // A drag from a point to the same point is a tap of 300 ms. Otherwise the money is
                // pulled to the counter within a second.
                stage->Drag(at, isDragged ? QPointF(1070, 420) : at, isDragged ? 1s : 300ms);
                // The pause is kept short, so that the note is taken while the coin may still be
                // on its way. Both have to count: a quarter and 20 dollars make 2025.
                stage->Run(200ms);
            }
            EXPECT_EQ(Page<ChangeView>()->AmountEntered(), cents) << isDragged;
        }
}

/// A hand that taps Enter on and on, until the next customer has paid, still means the customer before.
TEST_F(RegisterTest, TapsThatGoOnMeanTheLastCustomer) {
    LogInAsAnn();
    Choose("Tezzaro");
    Choose("start");
    ASSERT_TRUE(RunUntil([&] { return bool(Find("enter")); }));
    // The place is remembered, because the button can't be found at all times while the taps go
    // on.
    const QPointF enter = stage->CenterOf(*Find("enter")->SceneObject());
    Type(Page<ChangeView>()->Sale().Tendered);
    Choose("enter");
    ASSERT_TRUE(RunUntil([&] { return bool(Find("quarter")); }));
    Give(Page<ChangeView>()->Sale().Change());
    // The first click hands over the change. Taps are counted only once "7" shows that the next
    // customer's payment can be typed, so the loop ends after eight taps at that customer. None of
    // them may hand in the empty payment there, which would bring up the warning.
    for (int tapsAtNext = 0; tapsAtNext < 8; tapsAtNext += bool(Find("7"))) {
        stage->Click(enter.x(), enter.y());
        stage->Run(220ms);
        ASSERT_FALSE(stage->Shows("That is not the correct amount."));
    }
}

/// In both countries, on a wide screen and on a small tablet.
TEST_F(RegisterTest, ShowsAllMoneyAndKeys) {
    // Saves a picture and checks that each button of the page lies wholly within the visible part
    // of the window. The name of the button is printed with a failure.
    const auto look = [this](const QString& name) {
        stage->Save(name);
        const Rect visible = window->VisibleBounds();
        for (const Ref<Button>& button : Buttons())
            EXPECT_TRUE(visible.Contains(button->ActualBounds()))
                << qPrintable(name) << ": " << qPrintable(Words(button->ScanSpeakSounds()));
    };
    for (const auto country : {Kopari::CountryType::UnitedStates, Kopari::CountryType::Canada})
        for (const QSize& screen : {QSize(1366, 768), QSize(1024, 768)}) {
            // The dollar coin is switched on to have one more piece in the drawer, which makes it
            // the harder case for the space.
            Prepare([&](Kopari::KopPreferences& settings) {
                settings.SetCountry(country);
                settings.Money(CurrencyType::DollarCoin)->SetValue(true);
            });
            stage->Scene().SetScreenPixels(screen);
            // Two places are filled here and %3 is left over. name.arg("menu") fills it later
            // without changing name, so one pattern serves for all pictures of a round.
            const QString name = QString("register-%1-%2-%3.png").arg(int(country)).arg(screen.width());
            LogInAsAnn();
            Choose("Tezzaro");
            look(name.arg("menu"));
            Choose("start");
            look(name.arg("keypad"));
            ASSERT_TRUE(RunUntil([&] { return bool(Find("enter")); }));
            stage->Run(3s);
            look(name.arg("payment"));
            Type(Page<ChangeView>()->Sale().Tendered);
            Choose("enter");
            ASSERT_TRUE(RunUntil([&] { return bool(Find("quarter")); }));
            look(name.arg("drawer"));
            for (const CurrencyType piece : {CurrencyType::Penny, CurrencyType::Quarter, CurrencyType::LoBill}) {
                Kopari::MoneyResource& money = *MoneyInfo::Of(country, piece).Graphics;
                // This depends on the country alone. In the drawer only coins are checked against
                // it, but once given, a note is as well: Canadian money shows its back, American
                // money its front.
                const bool isCanadianCoin = country == Kopari::CountryType::Canada;
                if (money.IsCoin) {
                    EXPECT_EQ(ShowsBack(*Find(Words(money.ScanSpeech)), money), isCanadianCoin);
                }
                Choose(Words(money.ScanSpeech));
                EXPECT_EQ(ShowsBack(*Page<ChangeView>()->Money().back(), money), isCanadianCoin);
                Choose("undo");
            }
            // $99.41 is no handful: four twenties, a ten and a five are already six notes. The
            // counter is as crowded as this test makes it.
            Give(9941);
            stage->Run(1s);
            look(name.arg("change"));
        }
}

/// The quiz can be answered by ear alone.
TEST_F(RegisterTest, SaysHowMuchChangeIsDue) {
    for (const bool subtracts : {false, true}) {
        Prepare([=](Kopari::KopPreferences& settings) {
            // With this option the student works out the change alone, so the quiz must say what
            // is due and not give the answer away.
            settings.Setting<BoolPreference>("CalcOwnChangeBack", false)->SetValue(subtracts);
        });
        LogInAsAnn();
        Choose("Tezzaro");
        Choose("quiz");
        ASSERT_TRUE(RunUntil([&] { return bool(Find("penny")); }));
        const Problem sale = Page<ChangeView>()->Sale();
        // An amount may be spoken in several clips. Only the first is compared with the last sound
        // in the queue.
        const Ref<SpeechResource> told =
            Page<ChangeView>()->GetLastSoundInSpeechQueue()->Resource().As<SpeechResource>();
        EXPECT_EQ(told->Text()->Text(),
                  Kopari::SpokenAmount::Clips(subtracts ? sale.Due : sale.Change()).front()->Text()->Text());
    }
}

/// With two switches nothing speaks by itself, so whoever waits for help gets it.
TEST_F(RegisterTest, AsksAgainWhoWaitsWithTwoSwitches) {
    // Counts how often the question was heard since the stage began. The loop logs in three times,
    // so each round compares with its own count from before.
    const auto asked = [this] {
        return std::ranges::count(stage->Heard(), QString("Count the money and enter it."), &Utterance::words);
    };
    for (const ScanType switches : {ScanType::Disabled, ScanType::SingleSwitch, ScanType::DoubleSwitch}) {
        Prepare([=](Kopari::KopPreferences& settings) { settings.SetScanType(switches); });
        LogInAsAnn();
        Choose("Tezzaro");
        Choose("start");
        const auto before = asked();
        // The first question is awaited, however long the customer takes to pay. From here on it
        // counts as one.
        ASSERT_TRUE(RunUntil([&] { return asked() > before; }));
        stage->Run(15s);
        // The key is pressed halfway through 30 seconds, and no repeat may come in that time,
        // whatever the switches.
        Choose("5");
        stage->Run(15s);
        EXPECT_EQ(asked() - before, 1) << "the student is at work";
        stage->Run(3min);
        // Three idle minutes bring three more questions with two switches, 1 + 3 = 4. With one
        // switch or none it stays at the first.
        EXPECT_EQ(asked() - before, switches == ScanType::DoubleSwitch ? 4 : 1);
    }
}

/// Who can't see the money counts by its names. Who types has counted, and doesn't wait for it any more.
TEST_F(RegisterTest, ASwitchComesToTheMoneyUntilSomethingIsTyped) {
    // Runs until the scan frame stands on a piece of money on the counter. If it never does,
    // RunUntil gives up and the answer is false, which is what the test expects after a key was
    // typed.
    const auto comesToMoney = [this] {
        return RunUntil([this] {
            const Ref<Button> framed = window->ScanManager()->CurrentScannable().As<Button>();
            return std::ranges::count(Page<ChangeView>()->Money(), framed) > 0;
        });
    };
    Prepare([](Kopari::KopPreferences& settings) { settings.SetScanType(ScanType::SingleSwitch); });
    // From here on Choose works with a switch, so the scan has to reach a button before it can be
    // chosen.
    press = &RegisterTest::UseSwitch;
    LogInAsAnn();
    Choose("Tezzaro");
    Choose("start");
    EXPECT_TRUE(comesToMoney());
    Choose("7");
    EXPECT_FALSE(comesToMoney());
    // Undo empties the display again, and with that the money is worth visiting once more.
    Choose("undo");
    EXPECT_TRUE(comesToMoney());
}

TEST_F(RegisterTest, SaysWhatIsTouched) {
    Prepare([](Kopari::KopPreferences& settings) {
        settings.Setting<BoolPreference>("CalcOwnChangeBack", false)->SetValue(true);
    });
    LogInAsAnn();
    Choose("Tezzaro");
    Choose("start");
    ASSERT_TRUE(RunUntil([&] { return bool(Find("enter")); }));
    const Problem sale = Page<ChangeView>()->Sale();
    // Clicks a place in the window, not a button, and looks for the sentence that belongs to what
    // is displayed there.
    const auto expectSpoken = [&](double x, double y, const QString& words) {
        stage->Click(x, y);
        stage->Run(500ms);
        EXPECT_TRUE(stage->Shows(words)) << qPrintable(words) << " in " << qPrintable(stage->Texts().join(" | "));
    };
    // Always two decimals and a leading zero, so 3 cents become "$0.03".
    const auto amount = [](int cents) { return '$' + QString::number(cents / 100.0, 'f', 2); };
    Type(3);
    expectSpoken(580, 115, "You have selected $0.03, so far.");
    expectSpoken(875, 40, "The customer owes " + amount(sale.Due));
    Choose("undo");
    Type(sale.Tendered);
    Choose("enter");
    // The payment was accepted, but until the drawer opens the display still tells what was
    // entered.
    expectSpoken(580, 115, "You have selected " + amount(sale.Tendered) + ", so far.");
    // The words turn up a second time when the customer's display shows the amount too. Before
    // that there is nothing to click at the place used next.
    ASSERT_TRUE(RunUntil([&] { return stage->Texts().count("Amount Paid") == 2; })) << "the customer's display, too";
    expectSpoken(800, 65, "You have selected " + amount(sale.Tendered) + ", so far.");
    ASSERT_TRUE(RunUntil([&] { return bool(Find("quarter")); }));
    expectSpoken(800, 50, "They paid " + amount(sale.Tendered));
    expectSpoken(800, 85, "The customer owes " + amount(sale.Due));
    stage->Save("register-subtraction.png");
    Choose("quarter");
    // The coin has to come to rest before its center is taken, or the click would go to where it
    // was.
    stage->Run(1s);
    const QPointF coin = stage->CenterOf(*Page<ChangeView>()->Money().back()->SceneObject());
    expectSpoken(coin.x(), coin.y(), "$0.25");
}

/// For students who can't read. Scanning waits while a box is read out.
TEST_F(RegisterTest, ReadsOutQuestionsAndAmounts) {
    Prepare([](Kopari::KopPreferences& settings) {
        // Scanning is switched on because the time is measured by its pause: without a scan there
        // would be nothing to hold up.
        settings.SetScanType(ScanType::SingleSwitch);
        settings.SetAuditoryCue(AuditoryCueType::Speech);
    });
    LogInAsAnn();
    Choose("Tezzaro");
    Choose("start");
    ASSERT_TRUE(RunUntil([&] { return bool(Find("enter")); }));
    stage->Run(5s);
    const auto secondsSpoken = [&](const QString& button) {
        // Between two clips there is a moment of silence.
        int quiet = 0;
        // Only five checks in a row without a pause count as the end. A gap between clips is
        // shorter, and the next clip sets the count back to 0.
        const auto hasEnded = [&] {
            quiet = window->ScanManager()->IsPausedDuringPlayback() ? 0 : quiet + 1;
            return quiet == 5;
        };
        // Touches a button, measures how long the box that opens is read out, and closes it with
        // OK. The 200 ms let the reading begin, or the silence before it would be taken for the
        // end.
        Touch(*Find(button));
        stage->Run(200ms);
        const TimeSpan start = Window::Now();
        EXPECT_TRUE(RunUntil(hasEnded));
        const double seconds = ToSeconds(Window::Now() - start);
        stage->Click("OK");
        stage->Run(1s);
        return seconds;
    };
    const double wrong = secondsSpoken("enter");
    EXPECT_GT(wrong, 1);
    // This second wrong answer is needed only for the count: the third one tells the correct
    // amount and so takes longer to read.
    secondsSpoken("enter");
    EXPECT_GT(secondsSpoken("enter"), 1.4 * wrong) << "the amount follows";
    EXPECT_GT(secondsSpoken("exit"), 1);
}

/// With a keyboard alone: the student types what was paid and takes the change out of the drawer.
TEST_F(RegisterTest, IsWorkedWithKeys) {
    LogInAsAnn();
    Choose("Tezzaro");
    // F12 is the key for "start" in the menu and, further down, for Enter at the register.
    stage->Press(Engine::KeyF1 + 11);
    // The first customer is served with the digits above the letters, the second with the number
    // pad. In both rows the digits follow each other, so zero + 7 is the key for 7.
    for (const int zero : {int('0'), int(Engine::KeyPad0)}) {
        ASSERT_TRUE(RunUntil([&] { return bool(Find("enter")); }));
        // 77 is typed twice and taken back twice, first with Backspace and then with F11. Nothing
        // may be left over, or the payment typed next would be wrong.
        for (const int key : {zero + 7, zero + 7, int(Engine::KeyBackspace), int(Engine::KeyBackspace), zero + 7,
                              zero + 7, Engine::KeyF1 + 10, Engine::KeyF1 + 10}) {
            stage->Press(key);
            stage->Run(100ms);
        }
        for (const QChar digit : QString::number(Page<ChangeView>()->Sale().Tendered)) {
            stage->Press(zero + digit.digitValue());
            stage->Run(70ms);
        }
        EXPECT_EQ(Page<ChangeView>()->AmountEntered(), Page<ChangeView>()->Sale().Tendered);
        // Return and F12 both hand in the amount, one for each round.
        stage->Press(zero == '0' ? Engine::KeyReturn : Engine::KeyF1 + 11);
        ASSERT_TRUE(RunUntil([&] { return bool(Find("quarter")); }));
        for (const CurrencyType piece :
             PiecesFor(window->Settings()->Currency(), Page<ChangeView>()->Sale().Change())) {
            // The function keys follow the numbers of the money, with the penny on F1.
            stage->Press(Engine::KeyF1 + int(piece));
            stage->Run(70ms);
        }
        stage->Press(Engine::KeyReturn);
        ASSERT_TRUE(RunUntil([&] { return bool(Find("7")); })) << "the next customer";
    }
    stage->Press(Engine::KeyEscape);
    stage->Run(1s);
    EXPECT_TRUE(stage->Shows("Are you sure you want to stop?"));
    // While the question is open a digit must not reach the keypad behind it.
    stage->Press('7');
    EXPECT_EQ(Page<ChangeView>()->AmountEntered(), 0) << "the question comes first";
}

/// Tab comes to the drawer and to the counter, and only what lies in the drawer can be given.
TEST_F(RegisterTest, GivenMoneyHasANameOfItsOwn) {
    LogInAsGuest();
    Choose("Tezzaro");
    Choose("quiz");
    Choose("quarter");
    // The piece given last is at the back of Money(). Its name differs from plain "quarter", which
    // is that of the coin in the drawer.
    const Ref<Button> given = Page<ChangeView>()->Money().back();
    EXPECT_EQ(Words(given->ScanSpeakSounds()), "You have selected quarter");
}

/// Two hands type faster than a key comes up, and the program may stutter.
TEST_F(RegisterTest, KeysCountInTheirOrder) {
    LogInAsAnn();
    Choose("Tezzaro");
    Choose("start");
    ASSERT_TRUE(RunUntil([&] { return bool(Find("enter")); }));
    // Each row is typed after a "1". In the last one 12 loses its 2 and gets a 3, which makes 13.
    // If Backspace were handled before or after the digits, the result would differ.
    const std::pair<std::vector<int>, int> typed[] = {
        {{'2', '5', '0'}, 1250}, {{'0', '0'}, 100}, {{'2', Engine::KeyBackspace, '3'}, 13}};
    for (const auto& [keys, cents] : typed)
        for (const TimeSpan pause : {0ms, 32ms}) {
            Choose("1");
            for (const int key : keys) {
                // A key goes down and up before the program runs again. With a pause of 0 ms all
                // keys of a row may wait together, and still none may be lost or change places.
                stage->Scene().Input().StoreKey(key, true);
                stage->Scene().Input().StoreKey(key, false);
                stage->Run(pause);
            }
            stage->Run(600ms);
            EXPECT_EQ(Page<ChangeView>()->AmountEntered(), cents) << ToSeconds(pause);
            // Four is the most that the display holds. On a shorter amount the spare presses do
            // nothing.
            for (int digit = 0; digit < 4; ++digit) {
                stage->Press(Engine::KeyBackspace);
                stage->Run(100ms);
            }
            EXPECT_LT(Page<ChangeView>()->UndoKey()->Opacity(), 1) << "nothing is left";
        }
    // Stores two full presses of a key before any time passes, as a stutter of the program would
    // gather them.
    const auto pressTwiceAtOnce = [this](int key) {
        for (const bool down : {true, false, true, false})
            stage->Scene().Input().StoreKey(key, down);
        stage->Run(1s);
    };
    // Nothing is entered, so Return is a wrong answer. One OK has to be enough: the second press
    // must not bring up the warning again.
    pressTwiceAtOnce(Engine::KeyReturn);
    stage->Click("OK");
    stage->Run(1s);
    EXPECT_FALSE(stage->Shows("That is not the correct amount.")) << "one answer";
    Type(Page<ChangeView>()->Sale().Tendered);
    Choose("enter");
    ASSERT_TRUE(RunUntil([&] { return bool(Find("penny")); }));
    // What holds for Enter doesn't hold for money: here both presses count, and two pennies are
    // given.
    pressTwiceAtOnce(Engine::KeyF1);
    EXPECT_EQ(Page<ChangeView>()->AmountEntered(), 2) << "two coins";
}

/// A finger presses Enter and, beside it, Undo.
TEST_F(RegisterTest, OfTwoKeysTheFirstOneCounts) {
    LogInAsAnn();
    Choose("Tezzaro");
    Choose("quiz");
    constexpr int Undo = Engine::KeyF1 + 10;
    // Holds the first key while the second is pressed and released, then lets go. It returns the
    // amount that is left on the counter.
    const auto press = [this](int first, int second, TimeSpan later) {
        stage->KeyDown(first);
        stage->Run(later);
        stage->Press(second);
        stage->KeyUp(first);
        stage->Run(300ms);
        return Page<ChangeView>()->AmountEntered();
    };
    for (const auto& [enter, undo] :
         {std::pair<int, int>(Engine::KeyF12, Undo), {Engine::KeyReturn, Engine::KeyBackspace}})
        for (const TimeSpan later : {0ms, 32ms}) {
            ASSERT_TRUE(RunUntil([&] { return bool(Find("penny")); }));
            const int change = Page<ChangeView>()->Sale().Change();
            Give(change);
            // The extra penny makes the change wrong by one cent, and taking it back makes it
            // right. If Enter counted along with Undo, the correct change would be handed over and
            // its button would be gone.
            Choose("penny");
            EXPECT_EQ(press(undo, enter, later), change);
            EXPECT_TRUE(Find("enter")) << "nothing was handed over";
            // Now Enter comes first: the change is handed over, and Undo must not take a piece
            // from it afterwards.
            EXPECT_EQ(press(enter, undo, later), change);
            EXPECT_FALSE(Find("enter"));
        }
}

/// Enter presses what visibly has the focus. Whatever was only touched, it is the register's own key.
TEST_F(RegisterTest, EnterMeansTheRegisterUnlessTabWasUsed) {
    LogInAsAnn();
    Choose("Tezzaro");
    Choose("start");
    ASSERT_TRUE(RunUntil([&] { return bool(Find("7")); }));
    const auto entered = [&] { return Page<ChangeView>()->AmountEntered(); };
    const auto enter = [&] {
        stage->Press(Engine::KeyReturn);
        stage->Run(1s);
    };
    const auto warns = [&] { return stage->Shows("That is not the correct amount."); };
    Type(10);
    enter();
    // The last touch was on the key "0". Had Return pressed that key again, the amount would be
    // 100 and there would be no warning.
    EXPECT_TRUE(warns());
    EXPECT_EQ(entered(), 10);
    // With the message open, Return closes it and doesn't hand in the 10 again.
    enter();
    EXPECT_FALSE(warns()) << "the message has one button";
    EXPECT_EQ(entered(), 10);
    // Tab gives a key the visible focus. Return then presses this key, and 10 becomes 107.
    while (NativeControl::VisibleFocus() != Find("7"))
        stage->Press(Engine::KeyTab);
    enter();
    EXPECT_EQ(entered(), 107);
    for (int i = 0; i < 3; ++i)
        Choose("undo");
    const Problem sale = Page<ChangeView>()->Sale();
    Type(sale.Tendered);
    // The digits were chosen anew since Tab was used, so Return hands in the payment again.
    enter();

    ASSERT_TRUE(RunUntil([&] { return bool(Find("penny")); }));
    Choose(Words(MoneyInfo::Of(Kopari::CountryType::UnitedStates, CurrencyType::Ten).Graphics->ScanSpeech));
    stage->Press(Engine::KeyF1);
    stage->Run(1s);
    // The ten was touched last, then F1 added a penny. Return must hand in these 1001 cents and
    // not give another ten, which would make 2001.
    EXPECT_EQ(entered(), 1001);
    enter();
    EXPECT_TRUE(warns());
    EXPECT_EQ(entered(), 1001);
}

/// By touch, with keyboard and mouse, and with switches; also with a hand that shakes or presses for long.
TEST_F(RegisterTest, SellsAndStoresAQuiz) {
    const struct {
        const char* name;
        Press press;
        ScanType scanning;
    } ways[] = {{"touch", &RegisterTest::Touch, ScanType::Disabled},
                {"slow", &RegisterTest::TouchSlowly, ScanType::Disabled},
                {"taps", &RegisterTest::TapEightTimes, ScanType::Disabled},
                {"keys", &RegisterTest::UseKeys, ScanType::Disabled},
                {"switch", &RegisterTest::UseSwitch, ScanType::SingleSwitch},
                {"switch-twice", &RegisterTest::UseSwitchTwice, ScanType::SingleSwitch},
                {"switch-held", &RegisterTest::HoldSwitch, ScanType::SingleSwitch},
                {"switches", &RegisterTest::UseTwoSwitches, ScanType::DoubleSwitch}};
    size_t runs = 0;
    for (const auto& [name, way, scanning] : ways) {
        // Choose works in this way until the next round, so the login, the sales and the quiz all
        // go through it.
        press = way;
        SCOPED_TRACE(name);
        Prepare([scanning = scanning](Kopari::KopPreferences& settings) {
            // Five problems end the quiz by themselves, which the wait for the page to go relies
            // on.
            settings.StoredQuizProblems()->SetValue(5);
            settings.SetScanType(scanning);
            settings.SetAuditoryCue(AuditoryCueType::Speech);
        });
        LogInAsAnn();
        Choose("Tezzaro");
        Choose("start");
        for (int customer = 0; customer < 2; ++customer)
            Sell();
        // Leaves the register for the menu of the activity, from where the quiz can be started.
        window->EnterPage(window->AllActivities().front());
        stage->Run(1s);
        Choose("quiz");
        for (int problem = 1; problem <= 5; ++problem) {
            ASSERT_TRUE(RunUntil([&] { return bool(Find("quarter")); }));
            ASSERT_EQ(Page<Quiz>()->Run()->Position(), problem);
            Give(Page<Quiz>()->Sale().Change());
            // One quarter too much makes the second of five answers wrong. That gives the 80% and
            // the text of Items()[1] below.
            if (problem == 2)
                Choose("quarter");
            stage->Save(QString("quiz-%1.png").arg(name));
            Choose("enter");
        }
        ASSERT_TRUE(RunUntil([&] { return !Page<Quiz>(); }));
        stage->Run(1s);
        stage->Save(QString("quiz-%1-results.png").arg(name));
        // Each way adds one stored run to those before it, and the newest is at the front.
        ASSERT_EQ(Stored().size(), ++runs);
        const Ref<Results> run = Stored().front();
        EXPECT_EQ(run->Problems, 5);
        EXPECT_EQ(run->GetScoreString(), "80%");
        EXPECT_TRUE(run->Items()[1]->Text.endsWith(" overpaid by $ .25"));
        EXPECT_EQ(stage->ErrorLog(), "");
    }
}

TEST_F(RegisterTest, KeepsEachAnswerOfAQuiz) {
    LogInAsAnn();
    Choose("Tezzaro");
    Choose("quiz");
    // The copies are needed after the loop. A QTemporaryDir removes its folder when it is
    // destroyed, so the list keeps all three alive.
    std::vector<std::shared_ptr<QTemporaryDir>> disks;
    while (disks.size() < 3) {
        ASSERT_TRUE(RunUntil([&] { return bool(Find("quarter")); }));
        // One quarter is given whatever the change is. Right or wrong, the answer has to be
        // stored.
        Choose("quarter");
        Choose("enter");
        disks.push_back(CopyDisk());
    }
    for (int killedAfter = 1; killedAfter <= 3; ++killedAfter) {
        // Starts again from the disk as it was after that answer, as if the program had been
        // killed there. There must be one quiz with just the answers given until then, not one for
        // each answer.
        StartFrom(*disks[size_t(killedAfter - 1)]);
        ASSERT_EQ(Stored().size(), 1);
        EXPECT_EQ(Stored().front()->Problems, killedAfter);
    }
}

TEST_F(RegisterTest, ForgetsTheGuestsQuiz) {
    LogInAsGuest();
    // One problem is enough to finish the quiz, so that a student's result would be stored at this
    // point.
    window->Settings()->StoredQuizProblems()->SetValue(1);
    Choose("Tezzaro");
    Choose("quiz");
    Choose("quarter");
    Choose("enter");
    ASSERT_TRUE(RunUntil([&] { return !Page<Quiz>(); }));
    EXPECT_TRUE(Stored().empty());
    EXPECT_EQ(stage->ErrorLog(), "");
}

/// The steps of a sale follow their sounds and movements, whatever becomes of those.
TEST_F(RegisterTest, AlwaysGoesOn) {
    // Two sales in a row show that the steps also lead on to the next customer. Sell waits for
    // each step, so a sale that gets stuck fails there.
    const auto work = [this] {
        LogInAsAnn();
        Choose("Tezzaro");
        Choose("start");
        for (int customer = 0; customer < 2; ++customer)
            Sell();
    };
    {
        SCOPED_TRACE("silent");
        Prepare([](Kopari::KopPreferences& settings) {
            settings.SetSoundEffectsVolume(0);
            settings.SetMusicVolume(0);
        });
        work();
    }
    {
        SCOPED_TRACE("naps");
        // The effects were silenced in the part before and are turned up again, so that sales have
        // sounds to wait for during the naps.
        Prepare([](Kopari::KopPreferences& settings) { settings.SetSoundEffectsVolume(100); });
        napping = true;
        work();
        // The last part has to run without naps, or a failure could have two causes.
        napping = false;
    }
    {
        SCOPED_TRACE("no recordings");
        StartDamaged({"TzSounds"});
        work();
        // The missing sound is reported in the log, while the sales go on without it.
        EXPECT_TRUE(stage->ErrorLog().contains("Bloop"));
    }
}

TEST_F(RegisterTest, KeepsAQuizThatIsPutAway) {
    LogInAsAnn();
    Choose("Tezzaro");
    Choose("quiz");
    for (const size_t answers : {1, 2}) {
        Choose("quarter");
        Choose("enter");
        EXPECT_TRUE(stage->Shows("Thank you!"));
        // The window goes to the back and returns. That stores the quiz so far, and the second
        // time the same entry has to grow to two answers instead of getting a neighbour.
        stage->Scene().SetInFront(false);
        stage->Scene().SetInFront(true);
        ASSERT_EQ(Stored().size(), 1);
        EXPECT_EQ(Stored().front()->Items().size(), answers);
    }
    Choose("exit");
    stage->Click("OK");
    ASSERT_TRUE(RunUntil([&] { return !Page<Quiz>(); }));
    // Leaving early keeps the quiz and doesn't store it a second time.
    EXPECT_EQ(Stored().size(), 1);
}

/// The student asks to leave while the last customer is thanked.
TEST_F(RegisterTest, ClosesItsQuestionWithThePage) {
    Prepare([](Kopari::KopPreferences& settings) { settings.StoredQuizProblems()->SetValue(1); });
    LogInAsAnn();
    Choose("Tezzaro");
    Choose("quiz");
    Choose("quarter");
    // The page may end sooner than a button takes a second touch.
    Find("exit")->SetIgnoreDebounce(true);
    // The only answer ends the quiz. Touch is followed by just 100 ms here, because the question
    // has to open while the page is still there.
    Touch(*Find("enter"));
    stage->Run(100ms);
    Touch(*Find("exit"));
    stage->Run(100ms);
    EXPECT_TRUE(stage->Shows("Are you sure you want to stop?"));
    ASSERT_TRUE(RunUntil([&] { return !Page<Quiz>(); }));
    stage->Run(1s);
    // The page closed without an answer to the question, which must not stay behind on the next
    // page.
    EXPECT_FALSE(stage->Shows("Are you sure you want to stop?"));
}

TEST_F(RegisterTest, LeavesNothingBehind) {
    LogInAsAnn();
    Choose("Tezzaro");
    std::set<int> objects;
    for (int i = 0; i < 3; ++i) {
        for (const char* page : {"start", "quiz"}) {
            Choose(page);
            // The register is ready when it shows "7" and the quiz when it shows "quarter".
            // QString makes this a comparison of the text, where two char pointers would compare
            // addresses.
            ASSERT_TRUE(RunUntil([&] { return bool(Find(page == QString("start") ? "7" : "quarter")); }));
            Choose("exit");
            stage->Click("OK");
            ASSERT_TRUE(RunUntil([&] { return bool(Find("start")); }));
            stage->Run(600ms);
        }
        stage->Run(2s);
        // The first round isn't counted, as things that are made once and kept may appear in it.
        // After the second and third round the number of objects has to be the same, so the set
        // holds one value.
        if (i > 0)
            objects.insert(Object::LiveCount());
    }
    EXPECT_EQ(objects.size(), 1);
}

TEST_F(RegisterTest, FollowsItsOptions) {
    LogInAsAnn();
    Make<UserSettings>(*window);
    stage->Run(1s);
    stage->Click("TZ");
    stage->Run(600ms);
    // The options are clicked by the words on the page, after the settings of the activity were
    // opened with "TZ".
    for (const char* option : {"Reverse order", "Calculate own change"}) {
        stage->Click(option);
        stage->Run(600ms);
    }
    stage->Save("register-options.png");
    stage->Click("OK");
    stage->Run(1s);
    Choose("Tezzaro");
    Choose("start");
    ASSERT_TRUE(RunUntil([&] { return bool(Find("1")); }));
    // Y grows downwards. In reverse order 1 stands above 7, and 0 stays below both.
    EXPECT_LT(Find("1")->ActualBounds().Y, Find("7")->ActualBounds().Y);
    EXPECT_LT(Find("7")->ActualBounds().Y, Find("0")->ActualBounds().Y);
}

/// What the page has to say meanwhile is heard after the question.
TEST_F(RegisterTest, TheQuestionIsHeardToItsEnd) {
    const auto length = [](SoundResource& speech) { return FromSeconds(speech.AudioSource()->Length()); };
    LogInAsGuest();
    Choose("Tezzaro");
    Choose("quiz");
    ASSERT_TRUE(RunUntil([&] { return bool(Find("exit")); }));
    // The page has just begun, so its own sentence is still ahead or under way when the question
    // is asked.
    stage->Run(250ms);
    Touch(*Find("exit"));
    TimeSpan spoken{};
    // Adds up the frames of 16 ms in which somebody speaks, over ten seconds. Speech at the same
    // time counts once, so the sum passes both lengths only if the two sentences are heard one
    // after the other and neither is cut short.
    for (const TimeSpan end = stage->Device().now + 10s; stage->Device().now < end; stage->Frame())
        spoken += Sound::IsAnybodySpeaking() ? 16ms : 0ms;
    // Nobody has answered, so the question is still open after the page has spoken.
    ASSERT_TRUE(stage->Shows("Cancel"));
    EXPECT_GT(spoken, length(*Kopari::KopResources::Sounds::AreYouSureYouWantToStop()) +
                          length(*TzResources::Sounds::GiveTheCustomerTheirChange()));
}

}
