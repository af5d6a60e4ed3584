/*
 * Collects pointer, wheel, key and text events as they come and hands them out once a frame. The
 * Store methods append to queues; Deliver empties these in the order pointers, wheel, keys, and
 * turns pointer events into presses, drags and hovers on the nodes that are hit. An entry in
 * `_touches` follows each pointer and holds its nodes weakly, so they are looked up again before a
 * handler is called. Handlers run through Guarded, so one that throws doesn't stop the others.
 * What went down or up in a frame can be asked for until the next Deliver.
 */
#include "engine/Input.h"

#include "engine/Keys.h"
#include "engine/Log.h"
#include "engine/Scene.h"

#include <algorithm>
#include <cmath>

namespace Quenlow::Engine {

namespace {

/// A press becomes a drag once it has moved this far, in canvas units.
constexpr double DragThreshold = 10;
/// Stands for all pointers, or all keys, that are down when their turn comes.
constexpr int All = -1;

double Distance(QPointF a, QPointF b) {
    return std::hypot(a.x() - b.x(), a.y() - b.y());
}

/// The nearest node from `node` upward of which `get` finds a handler.
template <class Get>
Ref<Node> Nearest(Node* node, Get get) {
    for (Ref<Node> at = node; at; at = at->Parent())
        if (get(*at))
            return at;
    return nullptr;
}

}

// A move is merged just with the entry right before it, so the order among presses and other
// pointers stays. Move, move, press, move of one finger is kept as move, press, move.
void Input::StorePointer(int pointer, Phase phase, QPointF at) {
    // Only the last of several moves matters.
    if (phase == Phase::Move && !_stored.empty() && _stored.back().pointer == pointer &&
        _stored.back().phase == Phase::Move)
        _stored.pop_back();
    _stored.push_back({pointer, phase, at});
}

void Input::StoreWheel(QPointF steps, QPointF at) {
    _wheel.push_back({steps, at});
}

void Input::StoreKey(int key, bool down, const std::set<int>& latched) {
    // The contact of a switch bounces, and a frame may begin in between.
    constexpr TimeSpan Bounce = std::chrono::milliseconds(15);
    // The time is taken here and not in Deliver, where a slow frame would make all its keys look
    // simultaneous. With a release at 100 ms, a press at 110 ms is marked as a bounce and one at
    // 115 ms isn't. A marked press is stored all the same; whoever reads it decides.
    const TimeSpan now = Scene::Current()->Device().Now();
    KeyPress press{key, latched};
    if (down)
        press.bounces = now < _releasedAt[key] + Bounce;
    else
        _releasedAt[key] = now;
    _storedKeys.push_back({press, down});
}

// Text shares the queue of the keys, so that it keeps its place among them.
void Input::StoreText(const QString& text) {
    if (!text.isEmpty())
        _storedKeys.push_back({{KeyNone, {}, text}, true});
}

void Input::StoreLostPointers() {
    // It goes to the end of the queue: a press stored earlier is still delivered, and then taken
    // back with the rest.
    StorePointer(All, Phase::Release, Nowhere);
}

void Input::StoreLeft() {
    StoreKey(All, false);
    StoreLostPointers();
}

void Input::Deliver(Scene& scene, TimeSpan now) {
    _wentDown = _wentUp = _wasLost = false;
    _hand.OnFrame(now);
    // The queue is emptied before the loop, so events that a handler stores meanwhile wait for the
    // next frame and don't disturb the iteration.
    for (const Stored& event : std::exchange(_stored, {}))
        event.pointer == All ? LosePointers() : DeliverPointer(scene, event, now);
    for (const auto& [steps, at] : std::exchange(_wheel, {})) {
        const Ref<Node> hit = scene.HitTest(at);
        if (const Ref<Node> node = Nearest(hit, [](Node& n) { return bool(n.Wheel()); }))
            Guarded("wheel", [&, steps = steps] { node->Wheel()->OnWheel(steps); });
    }
    _keysDown.clear();
    _keysUp.clear();
    // A key that goes down and up within one frame ends up in both `_keysDown` and `_keysUp`, but
    // not in `_keysHeld`. Repeated downs of a held key are dropped, as the insertion fails; text
    // always passes and is never held.
    for (auto& [press, down] : std::exchange(_storedKeys, {})) {
        if (press.key == All)
            _keysUp.merge(std::exchange(_keysHeld, {}));
        else if (!down && _keysHeld.erase(press.key))
            _keysUp.insert(press.key);
        else if (down && (!press.text.isEmpty() || _keysHeld.insert(press.key).second)) {
            // A copy of this moment, the key itself included. If Shift and A go down and up again
            // in one frame, the press of A still shows both.
            press.held = _keysHeld;
            _keysDown.push_back(press);
        }
    }
    // What was taken away from under a finger isn't held any more, even if it comes back.
    for (auto& [pointer, touch] : _touches)
        if (const Ref<Node> held = touch.dragged.Live(); held && !touch.dragging && !held->BlocksHits())
            touch.dragged = nullptr;
}

void Input::DeliverPointer(Scene& scene, const Stored& event, TimeSpan now) {
    // The first finger speaks for the whole pointer that the window asks for.
    const bool primary = std::none_of(_touches.begin(), _touches.end(), [&](const auto& other) {
        return other.first != event.pointer && other.second.down;
    });
    // A new pointer gets its entry here. References into a map stay valid when other entries are
    // added.
    Touch& touch = _touches[event.pointer];
    if (event.phase == Phase::Leave)
        return Hover(touch, nullptr);
    // Of a finger that comes down again, the release was lost.
    if (event.phase == Phase::Press)
        Release(event.pointer, touch, Nowhere);
    // `leftAt` is the frame of the first move since the last release. Press takes a pointer for a
    // mouse if that was an earlier frame; a finger's move and press that arrive together don't
    // count.
    if (event.phase == Phase::Release)
        touch.leftAt.reset();
    else if (event.phase == Phase::Move && !touch.leftAt)
        touch.leftAt = now;
    // This must come before Press, which tests the hit at `touch.at`. On a release it also lets a
    // drag reach the last position before it ends.
    Move(touch, event.at);
    if (primary)
        _position = event.at;
    if (event.phase != Phase::Release)
        Hover(touch, scene.HitTest(event.at));
    if (event.phase == Phase::Press) {
        Press(scene, event.pointer, touch, now);
        _wentDown |= primary && touch.down;
    }
    if (event.phase != Phase::Release)
        return;
    // Read before Release, which clears `down`.
    _wentUp |= primary && touch.down;
    Release(event.pointer, touch, event.at);
    // The mouse stays over something after its button is up, so it hovers on and keeps its entry;
    // a finger is gone.
    if (event.pointer == 0)
        return Hover(touch, scene.HitTest(event.at));
    Hover(touch, nullptr);
    _touches.erase(event.pointer);
}

void Input::LosePointers() {
    for (auto& [pointer, touch] : _touches) {
        _wentUp |= touch.down;
        _wasLost |= touch.down;
        Release(pointer, touch, Nowhere);
        Hover(touch, nullptr);
    }
    _touches.clear();
}

// Just the press is taken away. The touch stays down and a drag goes on, but no further pointer-up
// or move reaches the node.
void Input::LosePresses(const Node& node) {
    for (auto& [pointer, touch] : _touches) {
        const Ref<Node> pressed = touch.pressed.Live();
        if (!touch.down || !pressed || !pressed->IsWithin(node))
            continue;
        // Cleared before the handler runs, so that a handler that leads back here doesn't get a
        // second pointer-up.
        touch.pressed = nullptr;
        if (const Ref<PointerHandler> handler = pressed->Pointer())
            Guarded("lost press", [&] { handler->OnPointerUp(Nowhere); });
    }
}

void Input::Press(Scene& scene, int pointer, Touch& touch, TimeSpan now) {
    const Ref<Node> hit = scene.HitTest(touch.at);
    // Some screens report a finger as a mouse, but it isn't seen on its way.
    const bool isMouse = touch.leftAt && *touch.leftAt < now;
    // After a refusal `down` stays false, and Move and Release then call no handler for this
    // touch.
    if (!_hand.Press(pointer, touch.at, hit, isMouse))
        return;
    touch.down = true;
    touch.pressedAt = touch.at;
    const auto keeps = [](Node& node) { return node.KeepsSelection(); };
    if (!Nearest(hit, keeps))
        Select(Nearest(hit, [](Node& node) { return bool(node.Selection()); }));
    // The nodes for dragging and for pressing are searched separately, so a press may go to a
    // child while one of its parents is dragged.
    touch.dragged = Nearest(hit, [](Node& node) { return bool(node.Dragging()); });
    const Ref<Node> pressed = Nearest(hit, [](Node& node) { return bool(node.Pointer()); });
    touch.pressed = pressed;
    const int clicks = CountClick(pressed, now);
    if (pressed)
        Guarded("press", [&] { pressed->Pointer()->OnPointerDown(touch.at, clicks); });
}

// Presses on one node at 0, 200 and 450 ms count 1, 2, 3; another at 750 ms is no longer within
// 300 ms of the last and counts 1. A press on nothing breaks the series.
int Input::CountClick(Node* node, TimeSpan now) {
    const bool again = node && node == _lastClicked.Get() && now - _lastClick < ClickTime;
    _clicks = again ? _clicks + 1 : 1;
    _lastClicked = node;
    _lastClick = now;
    return _clicks;
}

void Input::Move(Touch& touch, QPointF at) {
    if (at == touch.at)
        return;
    touch.at = at;
    const Ref<Node> dragged = touch.dragged.Live();
    const Ref<DragHandler> handler = dragged ? dragged->Dragging() : nullptr;
    if (touch.down && handler) {
        // A way of 6 across and 8 down is just enough. The drag begins at the place of the press
        // and is told the current position right after, so the first stretch isn't lost.
        if (!touch.dragging && Distance(at, touch.pressedAt) >= DragThreshold && !IsDragged(dragged)) {
            touch.dragging = true;
            Guarded("drag begin", [&] { handler->OnDragBegin(touch.pressedAt); });
        }
        if (touch.dragging)
            Guarded("drag", [&] { handler->OnDrag(at); });
    }
    if (const Ref<Node> pressed = touch.pressed.Live(); touch.down && pressed && pressed->Pointer())
        Guarded("move", [&] { pressed->Pointer()->OnPointerMove(at); });
}

bool Input::IsDragged(const Node* node) const {
    return std::any_of(_touches.begin(), _touches.end(),
                       [node](const auto& touch) { return touch.second.dragging && touch.second.dragged == node; });
}

void Input::Release(int pointer, Touch& touch, QPointF at) {
    // `at` may be Nowhere, so the hand gets the last known position. It is told even of touches
    // that it refused.
    _hand.Release(pointer, touch.at);
    if (!touch.down)
        return;
    // Cleared before the handlers run: if one of them calls LosePresses, this touch is skipped and
    // no second pointer-up is sent. The pointer-up comes before the end of the drag.
    touch.down = false;
    if (const Ref<Node> pressed = touch.pressed.Live(); pressed && pressed->Pointer())
        Guarded("release", [&] { pressed->Pointer()->OnPointerUp(at); });
    if (const Ref<Node> dragged = touch.dragged.Live(); touch.dragging && dragged && dragged->Dragging())
        Guarded("drag end", [&] { dragged->Dragging()->OnDragEnd(at); });
    touch.dragging = false;
    touch.pressed = touch.dragged = nullptr;
}

// The pointer counts as over the hit node and all its parents that have a pointer handler. Going
// from one child to its sibling exits the first and enters the second, while their common parent
// hears nothing. Exits come before enters.
void Input::Hover(Touch& touch, Node* hit) {
    std::vector<Weak<Node>> entered;
    for (Ref<Node> node = hit; node; node = node->Parent())
        if (node->Pointer())
            entered.push_back(node);
    const auto contains = [](const std::vector<Weak<Node>>& nodes, const Node* node) {
        return std::any_of(nodes.begin(), nodes.end(), [node](const auto& other) { return other.Get() == node; });
    };
    const std::vector<Weak<Node>> before = std::exchange(touch.entered, entered);
    for (const auto& node : before)
        if (const Ref<Node> left = node.Live(); left && !contains(entered, left) && left->Pointer())
            Guarded("exit", [&] { left->Pointer()->OnPointerExit(touch.at); });
    for (const auto& node : entered)
        if (const Ref<Node> reached = node.Live(); reached && !contains(before, reached) && reached->Pointer())
            Guarded("enter", [&] { reached->Pointer()->OnPointerEnter(touch.at); });
}

std::vector<QPointF> Input::Touches() const {
    std::vector<QPointF> positions;
    for (const auto& [pointer, touch] : _touches)
        if (touch.down)
            positions.push_back(touch.at);
    return positions;
}

// Calls made while the handlers run are ignored, so a handler can't redirect the selection.
// `_selected` changes before both handlers, which therefore already see the new one.
void Input::Select(Node* node) {
    const Ref<Node> before = _selected.Live();
    if (before.Get() == node || _selecting)
        return;
    _selecting = true;
    _selected = node;
    if (before && before->Selection())
        Guarded("deselected", [&] { before->Selection()->OnDeselected(); });
    if (node && node->Selection())
        Guarded("selected", [&] { node->Selection()->OnSelected(); });
    _selecting = false;
}

}
