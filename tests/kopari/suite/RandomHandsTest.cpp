/*
 * Sends a long row of random touches, keys and pauses to the whole program and looks for three
 * things: amounts that are said differently from what is shown, entries in the error log, and
 * objects that pile up. The touches come in rounds. After each round everything is closed and the
 * live objects are counted, so that the counts are taken in comparable states. The random numbers
 * start from a fixed seed, which gives every run the same row of draws.
 */
#include "framework/View.h"
#include "suite/ActivityTest.h"
#include "suite/Screens.h"

#include <QRegularExpression>
#include <random>

namespace Kopari {
namespace {

/// Everybody touches everything: fingers, keys and switches, wherever they land.
class RandomHandsTest : public ActivityTest {
public:
    KopWindow::Activities Activities() const override { return AllActivities(); }

protected:
    void Touch() {
        // Draws anew at each call, so the two ends of a drag are independent points.
        const auto x = [this] { return 1368 * chance(hands); };
        const auto y = [this] { return 768 * chance(hands); };
        static constexpr int Keys[] = {Engine::KeySpace,
                                       Engine::KeyReturn,
                                       Engine::KeyTab,
                                       Engine::KeyEscape,
                                       Engine::KeyLeft,
                                       Engine::KeyRight,
                                       Engine::KeyF1,
                                       Engine::KeyF1 + 10,
                                       Engine::KeyF12,
                                       '1',
                                       '2',
                                       'a',
                                       Engine::KeyDelete,
                                       Engine::KeyUp,
                                       Engine::KeyDown};
        // One draw picks the kind of touch: half are clicks, 15 percent drags, 5 percent presses
        // without a release, 5 percent releases without a press, and the remaining quarter keys.
        // Presses and releases use pointers 1 to 3, so several fingers can be down at once.
        const double what = chance(hands);
        if (what < 0.5)
            stage->Click(x(), y());
        else if (what < 0.65)
            stage->Drag({x(), y()}, {x(), y()});
        else if (what < 0.7)
            stage->MouseDown(x(), y(), 1 + int(3 * chance(hands)));
        else if (what < 0.75)
            stage->MouseUp(x(), y(), 1 + int(3 * chance(hands)));
        else
            stage->Press(Keys[size_t(chance(hands) * std::size(Keys))]);
        // Multiplying two draws favours short pauses: 150 ms on average, though nearly 600 ms can
        // occur.
        stage->Run(std::chrono::milliseconds(int(600 * chance(hands) * chance(hands))));
    }
    /// What the student has chosen so far is never said otherwise than it is shown.
    void ExpectSaidAsShown() {
        // The sentence is tried first, because the amount inside it would match the second pattern
        // as well and would then confirm itself.
        static const QRegularExpression said("You have selected \\$([0-9.]+), so far"), amount("[0-9]*\\.[0-9]{2}");
        QList<double> told, shown;
        for (const QString& text : stage->Texts())
            if (const auto sentence = said.match(text); sentence.hasMatch())
                told.push_back(sentence.captured(1).toDouble());
            else if (const auto display = amount.match(text); display.hasMatch())
                shown.push_back(display.captured().toDouble());
        for (const double dollars : told)
            EXPECT_TRUE(shown.contains(dollars)) << stage->Texts().join(" | ").toStdString();
    }
    /// What is left when everything is closed and the front page is shown.
    int ObjectsAtRest() {
        // Touch() can leave pointers 1 to 3 pressed, and a finger that is still down would carry
        // over into the next round.
        for (int pointer = 0; pointer < 4; ++pointer)
            stage->MouseUp(0, 0, pointer);
        // Closes one dialog at a time from the top and gives the stage two frames before looking
        // again. The bound of 20 keeps the loop finite if something refuses to go.
        for (int dialogs = 0; dialogs < 20; ++dialogs) {
            const Ref<View> top = window->TopView();
            if (!top || top == window->Page())
                break;
            top->Purge();
            stage->Frame(2);
        }
        window->SetUser(nullptr);
        window->EnterPage();
        // Half a minute on the front page lets sounds and animations run out before the objects
        // are counted.
        stage->Run(30s);
        return Object::LiveCount();
    }

    std::mt19937 hands{7};
    std::uniform_real_distribution<double> chance;
};

TEST_F(RandomHandsTest, BreakNothing) {
    // With KOPARI_RANDOM_TOUCHES=100000 everything was seen after the first half, and nothing new may stay.
    const int touches = std::max(1500, qEnvironmentVariableIntValue("KOPARI_RANDOM_TOUCHES"));
    // An unset variable reads as 0, so the usual run has 1500 touches, 150 in each round.
    constexpr int Rounds = 10;
    std::vector<int> objects;
    for (int round = 0; round < Rounds; ++round) {
        for (int touch = 0; touch < touches / Rounds; ++touch) {
            Touch();
            ExpectSaidAsShown();
        }
        objects.push_back(ObjectsAtRest());
    }
    EXPECT_EQ(stage->ErrorLog().toStdString(), "");
    // Shorter runs may still be opening things for the first time, which raises the count without
    // anything being left behind. In long ones the last count may exceed the one after the sixth
    // round by 5 at most.
    if (touches >= 50000) {
        EXPECT_LE(objects.back(), objects[Rounds / 2] + 5);
    }
}

}
}
