/*
 * Shows the frame around a small game and turns its five buttons and their keys into calls of the
 * game's own methods. A click arrives in HandleCommand and a key in HandleKeyDown; both check
 * Wants and then go through Do, which calls the matching virtual method. Whether a move is wanted
 * is kept as the visibility of its button, so Init must have made the buttons before that is asked
 * or set.
 */
#include "celebration/ArcadeView.h"

#include "controls/Button.h"
#include "geometry/Colors.h"
#include "host/KeyEvent.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "resources/ButtonResource.h"
#include "resources/Embedded.h"

namespace Quenlow {

void ArcadeView::Init(Quenlow::Window& window) {
    Init(window, *Embedded::GetEmbeddedSprite("arcadeBackground"), Rect(284, 43, 800, 600));
}

void ArcadeView::Init(Quenlow::Window& window, SpriteResource& background, const Rect& gameBounds) {
    View::Init(window, background);
    _gameView = Make<View>(*this, gameBounds);
    _gameView->SetBackColor(Colors::Black());
    _gameView->SetZ(50);

    // The buttons stand around the middle of the band under the game, in the order in which they are scanned.
    const double x = gameBounds.X + gameBounds.Width / 2;
    // Half the band's height below the game: a game that ends at 643 on a background 768 high
    // gives 643 + 62.5 = 705.5.
    const double y = gameBounds.Bottom() + (Height() - gameBounds.Bottom()) / 2;
    const struct {
        Move move;
        const char* picture;
        Point offset;
    } places[] = {{Move::Select, "arcadeSelect", {220, -50}},
                  {Move::Up, "arcadeUp", {-40, -66}},
                  {Move::Down, "arcadeDown", {-40, 18}},
                  {Move::Left, "arcadeLeft", {-92, -38}},
                  {Move::Right, "arcadeRight", {42, -38}}};
    for (const auto& [move, picture, offset] : places) {
        const Ref<Button> button = Make<Button>(*this, Embedded::GetEmbeddedButton(picture));
        button->Place(x + offset.X, y + offset.Y, 100);
        // The keys belong to the game.
        button->SetWantsFocus(false);
        button->SceneObject()->SetKeepsSelection(true);
        Scanning()->Add(button);
        // Stored by move, not by the table's scanning order: Select is scanned first but has index
        // 4.
        _buttons[size_t(move)] = button;
    }
}

bool ArcadeView::Wants(Move move) const {
    return _buttons[size_t(move)]->Visible();
}

void ArcadeView::SetWants(Move move, bool wants) {
    _buttons[size_t(move)]->SetVisible(wants);
}

void ArcadeView::Do(Move move) {
    switch (move) {
    case Move::Up:
        return OnUpButton();
    case Move::Down:
        return OnDownButton();
    case Move::Left:
        return OnLeftButton();
    case Move::Right:
        return OnRightButton();
    case Move::Select:
        return OnSelectButton();
    }
}

bool ArcadeView::HandleCommand(const CommandInfo& info) {
    // Indices are turned into moves here, so MoveCount has to match the enum.
    for (int i = 0; i < MoveCount; ++i)
        if (Wants(Move(i)) && info == _buttons[size_t(i)]->Command()) {
            Do(Move(i));
            return true;
        }
    return false;
}

std::optional<ArcadeView::Move> ArcadeView::MoveOfKey(int key) {
    switch (key) {
    case Engine::KeyUp:
        return Move::Up;
    case Engine::KeyDown:
        return Move::Down;
    case Engine::KeyLeft:
        return Move::Left;
    case Engine::KeyRight:
        return Move::Right;
    case Engine::KeyReturn:
        return Move::Select;
    default:
        return {};
    }
}

bool ArcadeView::HandleKeyDown(KeyDownEvent& key) {
    const std::optional<Move> move = MoveOfKey(key.KeyInfo().Code);
    if (!move || !Wants(*move))
        return false;
    // The button stays down until HandleKeyUp. Its state is set before Do, which runs the game's
    // own code.
    _buttons[size_t(*move)]->SetState(PushState::Down);
    Do(*move);
    return true;
}

// Doesn't ask Wants: a button that the game hid while its key was held has to come up, too.
void ArcadeView::HandleKeyUp(KeyUpEvent& key) {
    if (const std::optional<Move> move = MoveOfKey(key.KeyInfo().Code))
        _buttons[size_t(*move)]->SetState(PushState::Up);
}

}
