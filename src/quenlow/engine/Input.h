#pragma once

#include "core/TimeSpan.h"
#include "engine/Node.h"
#include "engine/TremblingHand.h"

#include <map>
#include <set>
#include <vector>

namespace Quenlow::Engine {

/// Touches, mouse, wheel and keys. The window of the system only stores them here; they reach the program at the
/// beginning of the next frame, so that a tap that waited while a page was loading is still a short tap.
class Input {
public:
    /// Further presses on the same thing within this time count on.
    static constexpr TimeSpan ClickTime = std::chrono::milliseconds(300);

    /// `Leave`: the mouse is no longer over the program.
    enum class Phase { Press, Move, Release, Leave };

    /// The mouse is pointer 0; every finger has a number of its own. Positions are in canvas units.
    void StorePointer(int pointer, Phase phase, QPointF at);
    void StoreWheel(QPointF steps, QPointF at);
    /// `latched`: modifiers that the system holds, as with sticky keys or on its own on-screen keyboard.
    void StoreKey(int key, bool down, const std::set<int>& latched = {});
    /// Characters that were composed from several keys or typed by a key of another keyboard.
    void StoreText(const QString& text);
    /// The system takes the fingers and the mouse away, as for a gesture of its own: their presses choose nothing.
    void StoreLostPointers();
    /// The window lost its place in front: what is held counts as let go.
    void StoreLeft();

    /// Delivers everything that was stored since the last frame.
    void Deliver(Scene& scene, TimeSpan now);
    /// Knows which taps count. Whoever changes what is on the screen tells it.
    TremblingHand& Hand() { return _hand; }
    /// Fingers that lie on the node, or on something below it, choose nothing.
    void LosePresses(const Node& node);

    // The state of this frame, for those who ask.
    QPointF PointerPosition() const { return _position; }
    bool PointerWentDown() const { return _wentDown; }
    bool PointerWentUp() const { return _wentUp; }
    /// Whether the pointer went up because the system took it away.
    bool PointerWasLost() const { return _wasLost; }
    /// Where fingers (or the pressed mouse) are now.
    std::vector<QPointF> Touches() const;
    /// A key that went down, and all that were held at that moment, though they may be up again by now; or characters
    /// that were composed.
    struct KeyPress {
        int key;
        std::set<int> latched = {};
        QString text = {};
        std::set<int> held = {};
        /// It was let go a moment before, more quickly than any hand does that.
        bool bounces = false;
    };
    /// In the order in which they were typed.
    const std::vector<KeyPress>& KeysDown() const { return _keysDown; }
    bool KeyWentUp(int key) const { return _keysUp.contains(key); }
    bool KeyHeld(int key) const { return _keysHeld.contains(key); }

    /// The one object that is selected, such as the text box being typed in.
    Ref<Node> Selected() const { return _selected.Live(); }
    void Select(Node* node);
    /// True while the selection is changing hands.
    bool IsSelecting() const { return _selecting; }

private:
    struct Stored {
        int pointer;
        Phase phase;
        QPointF at;
    };
    /// What one finger, or the mouse, is doing.
    struct Touch {
        QPointF at, pressedAt;
        bool down = false, dragging = false;
        /// When it went on from where it was let go.
        std::optional<TimeSpan> leftAt;
        Weak<Node> pressed, dragged;
        std::vector<Weak<Node>> entered;
    };

    void DeliverPointer(Scene& scene, const Stored& event, TimeSpan now);
    void LosePointers();
    void Press(Scene& scene, int pointer, Touch& touch, TimeSpan now);
    void Move(Touch& touch, QPointF at);
    void Release(int pointer, Touch& touch, QPointF at);
    /// Whether a finger drags the node already; a second one mustn't pull it away.
    bool IsDragged(const Node* node) const;
    void Hover(Touch& touch, Node* hit);
    int CountClick(Node* node, TimeSpan now);

    std::vector<Stored> _stored;
    std::vector<std::pair<QPointF, QPointF>> _wheel;
    std::vector<std::pair<KeyPress, bool>> _storedKeys;
    std::map<int, TimeSpan> _releasedAt;

    std::map<int, Touch> _touches;
    TremblingHand _hand;
    QPointF _position;
    bool _wentDown = false, _wentUp = false, _wasLost = false;
    std::set<int> _keysUp, _keysHeld;
    std::vector<KeyPress> _keysDown;

    Weak<Node> _lastClicked;
    TimeSpan _lastClick{};
    int _clicks = 0;

    Weak<Node> _selected;
    bool _selecting = false;
};

}
