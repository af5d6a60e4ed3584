/*
 * Checks what is heard by somebody who goes from thing to thing with Tab or rests a finger on
 * them. Hear() notes how long the log of utterances is, acts, waits for silence and returns the
 * words that were added; Rest() and GoThroughWithKeys() are built on it, so that both ways can be
 * compared. Shown() sums up the texts and the money in sight, and tells whether listening or
 * dragging has changed the page. The later tests cut speech off at various moments and look in the
 * log for what was said again.
 */
#include "controls/NativeControl.h"
#include "controls/TextBox.h"
#include "lumbrey/CoinHolder.h"
#include "lumbrey/DropButton.h"
#include "resources/Sound.h"
#include "suite/Listener.h"
#include "suite/Screens.h"
#include "suite/SpokenDisplay.h"
#include "velloro/MoneyStack.h"
#include "velloro/ShopScreen.h"

namespace Kopari {

namespace {

/// Somebody who can't read goes through a page with keys or with a finger, to hear what stands on it.
class ListeningTest : public ActivityTest {
public:
    // Pairs what the keys made a thing say with its centre, where a finger can be rested later.
    struct Place {
        QPointF at;
        QString words;
    };

    KopWindow::Activities Activities() const override { return AllActivities(); }

    void Open(const char* page) {
        Prepare([](KopPreferences& settings) { settings.SetAuditoryRollover(true); });
        LogInAsAnn();
        const std::vector<Screen> screens = StudentScreens();
        // The page has to be a name from StudentScreens(), as the iterator is used directly. The
        // std::string makes this a comparison of letters, not of addresses.
        std::ranges::find(screens, std::string(page), &Screen::name)->open(*window);
        stage->Run(5s);
        // Without this, the greeting of the page would be mixed into the words of the first
        // Hear().
        HearOut();
    }

    // An empty log is quiet. Otherwise the last utterance, cue or not, must have ended more than
    // 200 ms ago, so a short gap between two sentences isn't taken for the end.
    bool IsQuiet() const {
        const std::vector<Utterance>& heard = stage->Heard();
        return heard.empty() || (heard.back().ended && *heard.back().ended + 200ms < Window::Now());
    }
    void HearOut() {
        // A balloon appears before it speaks.
        stage->Run(500ms);
        ASSERT_TRUE(RunUntil([this] { return IsQuiet(); }));
    }
    /// What is said because of something that is done.
    template <class Action>
    QString Hear(Action action) {
        // An index stays valid while the log grows, where an iterator might not.
        const size_t before = stage->Heard().size();
        action();
        HearOut();
        QStringList words;
        for (size_t i = before; i < stage->Heard().size(); ++i)
            words += stage->Heard()[i].words;
        return words.join(' ');
    }
    // Letting go is part of the action, so whatever is said because of the release is returned,
    // too.
    QString Rest(QPointF finger) {
        return Hear([&] {
            stage->MouseDown(finger.x(), finger.y());
            stage->Run(1s);
            stage->MouseUp(finger.x(), finger.y());
        });
    }
    /// Tab names each thing. Enter has a display say the rest of its sentence; anything else it would choose.
    std::vector<Place> GoThroughWithKeys() {
        std::vector<Place> places;
        std::vector<Ref<NativeControl>> reached;
        for (;;) {
            QString words = Hear([&] { stage->Press(Engine::KeyTab); });
            const Ref<NativeControl> control = NativeControl::FocusControl();
            // Tab has come round, or has found nothing. The words of this last Tab are dropped,
            // since the control is in the list already.
            if (!control || std::ranges::count(reached, control))
                return places;
            reached.push_back(control);
            // The words from Return replace the name that Tab brought; they aren't added to it.
            if (control->Parent().As<SpokenDisplay>())
                words = Hear([&] { stage->Press(Engine::KeyReturn); });
            places.push_back({control->ActualBounds().Center().Native(), words});
        }
    }
    /// All that can be read, and the money that can be seen.
    QString Shown() const {
        QStringList shown = stage->Texts();
        for (const int cents : Listener::SeenMoney(*window->Page()))
            shown += QString::number(cents);
        // Sorted, so that only what is shown matters and not its order. The texts "b" and "a" with
        // a quarter give "25|a|b".
        shown.sort();
        return shown.join('|');
    }
};

class PageWithAmountsTest : public ListeningTest, public testing::WithParamInterface<const char*> {};

}

/// Listening answers nothing.
TEST_P(PageWithAmountsTest, TellsTheSameToKeysAndFingers) {
    Open(GetParam());
    const std::vector<Place> places = GoThroughWithKeys();
    // Lets the page settle, so that a late change from the walk isn't blamed on the finger.
    stage->Run(3s);
    const QString before = Shown();
    int amounts = 0;
    for (const auto& [at, words] : places)
        if (Listener::Cents(words)) {
            EXPECT_EQ(Rest(at).toStdString(), words.toStdString());
            ++amounts;
        }
    // Otherwise a page that tells no amounts would pass without a single comparison.
    EXPECT_GT(amounts, 0);
    stage->Run(3s);
    EXPECT_EQ(Shown().toStdString(), before.toStdString());
}

TEST_F(ListeningTest, HearsWhatAChosenThingCosts) {
    Open("Mall");
    const Velloro::Trip& trip = *Page<Velloro::ShopScreen>()->CurrentTrip();
    // A copy, so that it stays usable while the page changes after the choice.
    const Velloro::StoreInv thing = trip.Inventory(*trip.CurrentStore()).front();
    Choose(thing.Item->Description);
    HearOut();
    int prices = 0;
    for (const auto& [at, words] : GoThroughWithKeys()) {
        EXPECT_NE(words, "") << at.x() << ' ' << at.y();
        // The description may be said without a price, and other things have prices, so both
        // conditions must hold.
        if (!words.startsWith(thing.Item->Description) || !Listener::Cents(words))
            continue;
        EXPECT_EQ(Listener::Cents(words), thing.Price);
        EXPECT_EQ(Rest(at).toStdString(), words.toStdString());
        ++prices;
    }
    EXPECT_EQ(prices, 1);
}

/// Whoever plans the way before moving holds a coin or a thing for long.
TEST_F(ListeningTest, ChoosesWhatIsDraggedAwayHoweverLongItWasHeld) {
    // The distances lead upwards, and the last one is where the finger lets go. "trembling" ends
    // at 30 and "changing its mind" at 10 after having been at 140, and neither may choose; the
    // other two end at 140 and must.
    const struct {
        const char* hand;
        /// How far the finger is from where it came down, every tenth of a second.
        std::vector<double> way;
        bool chooses;
    } hands[] = {{"slow", {5, 10, 20, 30, 45, 60, 80, 100, 120, 140}, true},
                 {"planning", {0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 70, 140}, true},
                 {"trembling", {15, -15, 20, -20, 15, -15, 20, -20, 15, -15, 20, 30}, false},
                 {"changing its mind", {0, 0, 0, 0, 0, 0, 70, 140, 140, 70, 10}, false}};
    LogInAsAnn();
    const std::vector<Screen> screens = StudentScreens();
    for (const char* page : {"Mall", "MallQuiz", "RegisterQuiz"})
        for (const auto& [hand, way, chooses] : hands) {
            // The page is opened anew for each hand, so that an earlier choice can't count for the
            // next.
            std::ranges::find(screens, std::string(page), &Screen::name)->open(*window);
            stage->Run(10s);
            HearOut();
            const auto isMeant = [this](const Ref<Button>& button) {
                const Ref<Velloro::ShopScreen> mall = Page<Velloro::ShopScreen>();
                // Without a shop screen, the thing is a stack of money or whatever is called a
                // quarter.
                return mall ? button->KeyCommand() == KeyInfo::D1()
                            : button.As<Velloro::MoneyStack>() || Words(button->ScanSpeakSounds()) == "quarter";
            };
            // Kept in a variable, because the iterator below points into it.
            const std::vector<Ref<Button>> buttons = Buttons();
            const auto thing = std::ranges::find_if(buttons, isMeant);
            ASSERT_NE(thing, buttons.end()) << page;
            // Measured before the finger comes down; all moves are relative to this spot, even
            // when the thing moves along.
            const QPointF place = stage->CenterOf(*(*thing)->SceneObject());
            const QString before = Shown();
            stage->MouseDown(place.x(), place.y());
            for (const double distance : way) {
                stage->MouseMove(place.x(), place.y() - distance);
                stage->Run(84ms);
            }
            stage->MouseUp(place.x(), place.y() - way.back());
            stage->Run(5s);
            EXPECT_EQ(Shown() != before, chooses) << page << ", " << hand;
        }
}

/// Unless the student has gone on by then.
TEST_F(ListeningTest, HearsANameAgainThatWasInterrupted) {
    Open("FrontPage");
    const Ref<Sound> question = Make<Sound>(window.Get(), KopResources::Sounds::AreYouSureYouWantToStop());
    for (const bool goesOn : {false, true}) {
        // The question comes 200 ms after Tab, to fall into the name. The click stands for a
        // student who goes on.
        const QString heard = Hear([&] {
            stage->Press(Engine::KeyTab);
            stage->Run(200ms);
            question->Play();
            if (goesOn)
                stage->Click(5, 5);
        });
        // If the name is said again, it comes after the question, and "stop?" is no longer the
        // end. After a click nothing may follow the question.
        EXPECT_EQ(heard.endsWith("stop?"), goesOn) << qPrintable(heard);
    }
}

/// Whenever the question comes: before the request, or in the middle of it.
TEST_F(ListeningTest, HearsARequestAgainThatAQuestionHasCutOff) {
    LogInAsAnn();
    const std::vector<Screen> screens = StudentScreens();
    for (const char* page : {"Mall", "MallQuiz", "RegisterQuiz"})
        for (TimeSpan pause = 1s; pause < 6s; pause += 250ms) {
            // The log goes on through all rounds, and only what this round adds is examined.
            const ptrdiff_t before = ptrdiff_t(stage->Heard().size());
            std::ranges::find(screens, std::string(page), &Screen::name)->open(*window);
            stage->Run(pause);
            stage->Press(Engine::KeyEscape);
            stage->Run(2s);
            stage->Click("Cancel");
            HearOut();
            const std::vector<Utterance>& heard = stage->Heard();
            for (auto each = heard.begin() + before; each != heard.end(); ++each) {
                // The search starts at the utterance itself. One that wasn't cut off is its own
                // proof; one that was needs the same words, whole, later on.
                const auto isWhole = [&](const Utterance& later) {
                    return later.words == each->words && !later.wasCut;
                };
                EXPECT_TRUE(std::any_of(each, heard.end(), isWhole)) << page << ": " << qPrintable(each->words);
            }
        }
}

TEST_F(ListeningTest, HearsWhichCoinsTheBoxesAreFor) {
    Open("Sort");
    QStringList byFinger, byKeys;
    // With keys they come when a coin is chosen, and a finger may listen then, too.
    do
        stage->Press(Engine::KeyTab);
    while (!Listener::Worth(*NativeControl::FocusControl()->Parent()));
    stage->Press(Engine::KeyReturn);
    for (const Place& place : GoThroughWithKeys())
        if (Listener::Cents(place.words))
            byKeys += place.words;
    // Taken after the coin was chosen and the keys have gone round, so only the finger can make a
    // difference.
    const QString before = Shown();
    for (const Ref<NativeElement>& element : Listener::Seen(*window->Page()))
        if (element.As<Lumbrey::CoinHolder>())
            byFinger += Rest(element->ActualBounds().Center().Native());
    stage->Run(3s);
    EXPECT_EQ(Shown().toStdString(), before.toStdString());
    // Keys and the tree of elements may come by the boxes in different orders. Sorting removes
    // that, but a box that is missing on one side still shows.
    byFinger.sort();
    byKeys.sort();
    EXPECT_EQ(byFinger.join('|').toStdString(), byKeys.join('|').toStdString());
    // Two empty lists would be equal, too.
    EXPECT_TRUE(Listener::Cents(byFinger.join('|')));
}

/// Whatever the program has to say meanwhile, and whatever opens.
TEST_F(ListeningTest, HearsWhereTheKeysHaveCome) {
    // The last thing heard must be a cue that was said to its end, while the focus can be seen.
    const auto expectNamed = [this] {
        HearOut();
        const Utterance& last = stage->Heard().back();
        EXPECT_TRUE(last.isCue && !last.wasCut && NativeControl::VisibleFocus()) << qPrintable(last.words);
    };
    Open("Match");
    // The first money in sight is taken as the amount asked for; a box with any other amount is a
    // wrong answer.
    const int worth = Listener::SeenMoney(*window->Page()).front();
    const auto isOnWrongAnswer = [worth] {
        const Ref<Lumbrey::DropButton> box = NativeControl::FocusControl().As<Lumbrey::DropButton>();
        return box && box->Amount() != worth;
    };
    // After the wrong answer, Tab comes at different moments of the program's reply, and the name
    // must be heard whole each time.
    for (const TimeSpan pause : {50ms, 600ms, 700ms, 900ms}) {
        do
            stage->Press(Engine::KeyTab);
        while (!isOnWrongAnswer());
        stage->Press(Engine::KeyReturn);
        stage->Run(pause);
        stage->Press(Engine::KeyTab);
        expectNamed();
    }
    Make<Quenlow::AddUser>(*window);
    // A text box brings the keyboard.
    while (!NativeControl::FocusControl().As<TextBox>())
        stage->Press(Engine::KeyTab);
    expectNamed();
}

// The values serve as page names for Open() and as test names, so they must be plain letters and
// differ from each other.
INSTANTIATE_TEST_SUITE_P(Pages, PageWithAmountsTest,
                         testing::Values("Name", "Match", "Vending", "Mall", "MallQuiz", "Register", "RegisterQuiz"),
                         [](const auto& test) { return test.param; });

}
