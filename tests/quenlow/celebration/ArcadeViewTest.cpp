/*
 * Turns arrow keys, Return and a click into letters of a string, so the order of the calls a game
 * receives can be compared at once.
 */
#include "controls/DialogTest.h"

#include "celebration/ArcadeView.h"

namespace Quenlow {

namespace {

class Game : public ArcadeView {
public:
    QString moves;

protected:
    void OnUpButton() override { moves += 'U'; }
    void OnDownButton() override { moves += 'D'; }
    void OnLeftButton() override { moves += 'L'; }
    void OnRightButton() override { moves += 'R'; }
    void OnSelectButton() override { moves += 'S'; }
};

}

TEST(ArcadeViewTest, KeysMoveUnlessTheirButtonIsHidden) {
    Stage stage;
    const Ref<TestWindow> window = stage.Start<TestWindow>();
    const Ref<Game> game = Make<Game>(*window);
    stage.Frame(2);
    for (const int key : {Engine::KeyUp, Engine::KeyDown, Engine::KeyLeft, Engine::KeyRight, Engine::KeyReturn})
        stage.Press(key);
    EXPECT_EQ(game->moves, "UDLRS");
    game->SetWantsLeft(false);
    stage.Press(Engine::KeyLeft);
    // The left button is hidden now, so its key adds no letter.
    EXPECT_EQ(game->moves, "UDLRS");

    // A press on a button leaves the keys to the game.
    stage.Click(*game->GetSprites()[1]->SceneObject());
    stage.Run(600ms);
    stage.Press(Engine::KeyReturn);
    // The click added the second U and Return the last S, so the clicked button didn't swallow the
    // key.
    EXPECT_EQ(game->moves, "UDLRSUS");
}

}
