#pragma once

#include "framework/View.h"
#include "host/ICommandHandler.h"
#include "host/IKeyDownHandler.h"
#include "host/IKeyUpHandler.h"

#include <array>

namespace Quenlow {

class Button;

/// The frame of a small game: a black area to play in, and under it four arrows and a button to select, which the arrow
/// keys and Return press, too.
class ArcadeView : public View, public ICommandHandler, public IKeyDownHandler, public IKeyUpHandler {
public:
    void Init(Quenlow::Window& window);
    void Init(Quenlow::Window& window, SpriteResource& background, const Rect& gameBounds);

    /// Where the game draws.
    const Ref<View>& GameView() const { return _gameView; }

    // A game hides the buttons it has no use for; their keys do nothing then.
    bool WantsUp() const { return Wants(Move::Up); }
    void SetWantsUp(bool wants) { SetWants(Move::Up, wants); }
    bool WantsDown() const { return Wants(Move::Down); }
    void SetWantsDown(bool wants) { SetWants(Move::Down, wants); }
    bool WantsLeft() const { return Wants(Move::Left); }
    void SetWantsLeft(bool wants) { SetWants(Move::Left, wants); }
    bool WantsRight() const { return Wants(Move::Right); }
    void SetWantsRight(bool wants) { SetWants(Move::Right, wants); }
    bool WantsSelect() const { return Wants(Move::Select); }
    void SetWantsSelect(bool wants) { SetWants(Move::Select, wants); }

    bool HandleCommand(const CommandInfo& info) override;
    bool HandleKeyDown(KeyDownEvent& key) override;
    void HandleKeyUp(KeyUpEvent& key) override;

protected:
    virtual void OnUpButton() = 0;
    virtual void OnDownButton() = 0;
    virtual void OnLeftButton() = 0;
    virtual void OnRightButton() = 0;
    virtual void OnSelectButton() = 0;

private:
    enum class Move { Up, Down, Left, Right, Select };
    static constexpr int MoveCount = 5;

    bool Wants(Move move) const;
    void SetWants(Move move, bool wants);
    void Do(Move move);
    static std::optional<Move> MoveOfKey(int key);

    Ref<View> _gameView;
    std::array<Ref<Button>, MoveCount> _buttons;
};

}
