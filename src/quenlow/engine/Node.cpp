/*
 * Keeps the tree of a scene's nodes and works out where they lie. Parents hold children by Ref and
 * children point back by Weak, so the two form no cycle. Changes of size and place only leave
 * marks: MarkLayout lays a trail upward, and the scene's frame later follows it down through
 * LayOut, which settles a node before its children. Removal has two steps as well: Destroy flags
 * and queues a node, and End takes it apart when the scene empties that queue.
 */
#include "engine/Node.h"

#include "engine/Graphic.h"
#include "engine/Log.h"
#include "engine/Scene.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace Quenlow::Engine {

namespace {

/// Lengths and scales closer together than this are the same.
constexpr double Same = 0.001;

// Turns a pivot, counted upward from the bottom left, into a point counted down from the top left:
// (0, 1) gives (0, 0), and (1, 0) in 100 by 40 gives (100, 40).
QPointF PivotToPoint(QPointF pivot, QSizeF size) {
    return {pivot.x() * size.width(), size.height() - pivot.y() * size.height()};
}

}

void Node::Init(const QString& name, Node* parent) {
    const Ref<Scene> scene = Scene::Current();
    if (!scene)
        throw std::logic_error("Node: no scene");
    _name = name;
    _scene = scene;
    scene->_nodes.push_back(this);
    if (parent)
        SetParent(parent);
}

Ref<Scene> Node::InScene() const {
    return _scene.Lock();
}

bool Node::IsWithin(const Node& node) const {
    const Ref<Node> parent = Parent();
    return this == &node || (parent && parent->IsWithin(node));
}

void Node::RemoveFromParent() {
    const Ref<Node> parent = _parent.Lock();
    if (!parent)
        return;
    // This may drop the last reference to the node, so callers hold one of their own until
    // `_parent` is cleared.
    std::erase_if(parent->_children, [this](const Ref<Node>& child) { return child.Get() == this; });
    parent->MarkPaint();
    _parent = nullptr;
}

void Node::SetParent(Node* parent) {
    if (_destroyed || parent == _parent.Get())
        return;
    const Ref<Node> self = this;
    RemoveFromParent();
    if (parent && !parent->_destroyed) {
        _parent = parent;
        parent->_children.push_back(self);
    } else if (parent) {
        // Nothing above it would ever end it.
        Destroy();
    }
    UpdateActive();
    MarkLayout();
    MarkPaint();
}

int Node::SiblingIndex() const {
    const Ref<Node> parent = _parent.Lock();
    if (!parent)
        return 0;
    const auto at = std::find_if(parent->_children.begin(), parent->_children.end(),
                                 [this](const Ref<Node>& child) { return child.Get() == this; });
    return int(at - parent->_children.begin());
}

void Node::SetSiblingIndex(int index) {
    const Ref<Node> parent = _parent.Lock();
    const int from = SiblingIndex();
    if (!parent)
        return;
    auto& siblings = parent->_children;
    const int to = std::clamp(index, 0, int(siblings.size()) - 1);
    if (to == from)
        return;
    // Shifts only the stretch between both places: with A B C D, moving index 3 to 1 rotates B C D
    // into D B C.
    if (to < from)
        std::rotate(siblings.begin() + to, siblings.begin() + from, siblings.begin() + from + 1);
    else
        std::rotate(siblings.begin() + from, siblings.begin() + from + 1, siblings.begin() + to + 1);
    MarkPaint();
}

void Node::SetActive(bool active) {
    if (active == _active)
        return;
    _active = active;
    UpdateActive();
    MarkPaint();
}

void Node::UpdateActive() {
    const Ref<Node> parent = _parent.Lock();
    const bool active = _active && parent && parent->_activeInScene;
    if (active == _activeInScene)
        return;
    _activeInScene = active;
    // LayOut passes over an inactive node without clearing its mark, while the trail above it is
    // used up, so the trail is laid again.
    if (active)
        MarkLayout();
    if (const Ref<NodeHandler> handler = _handler)
        Guarded("enabled", [&] { active ? handler->OnEnabled() : handler->OnDisabled(); });
    // A copy, because a handler may add, move or remove children meanwhile.
    for (const Ref<Node>& child : std::vector(_children))
        child->UpdateActive();
}

void Node::Destroy() {
    if (_destroyed)
        return;
    _destroyed = true;
    MarkPaint();
    if (const Ref<Scene> scene = _scene.Lock())
        scene->_condemned.push_back(this);
}

void Node::End() {
    const Ref<Node> self = this;
    RemoveFromParent();
    _destroyed = true;
    _activeInScene = false;
    // Children are taken out and cut loose first, so their own RemoveFromParent finds no parent
    // and leaves this list alone.
    const std::vector<Ref<Node>> children = std::exchange(_children, {});
    for (const Ref<Node>& child : children) {
        child->_parent = nullptr;
        child->End();
    }
    // A child condemned along with its parent is ended twice; the handler, taken out here, hears
    // it once.
    if (const Ref<NodeHandler> handler = std::exchange(_handler, nullptr))
        Guarded("destroyed", [&] { handler->OnDestroyed(); });
    _dragHandler = nullptr;
    _graphic = nullptr;
}

void Node::SetAlpha(double alpha) {
    if (alpha == _alpha)
        return;
    _alpha = alpha;
    MarkPaint();
}

void Node::SetClipped(bool clipped) {
    if (clipped == _clipped)
        return;
    _clipped = clipped;
    MarkPaint();
}

void Node::SetRaised(bool raised) {
    if (raised == _raised)
        return;
    _raised = raised;
    MarkPaint();
}

void Node::SetClips(bool clips) {
    if (clips == _clips)
        return;
    _clips = clips;
    MarkPaint();
}

Ref<Graphic> Node::Shown() const {
    return _graphic;
}

void Node::Show(Graphic* graphic) {
    if (_graphic)
        _graphic->_node = nullptr;
    _graphic = graphic;
    if (_graphic)
        _graphic->_node = this;
    MarkLayout();
    MarkPaint();
}

void Node::SetPreferredWidth(double width) {
    if (width == _preferredWidth)
        return;
    _preferredWidth = width;
    MarkLayout();
}

void Node::SetPreferredHeight(double height) {
    if (height == _preferredHeight)
        return;
    _preferredHeight = height;
    MarkLayout();
}

void Node::SetPlacement(const Placement& placement) {
    _placement = placement;
    MarkLayout();
}

void Node::MarkPaint() {
    if (!_activeInScene)
        return;
    if (const Ref<Scene> scene = _scene.Lock())
        scene->MarkPaint();
}

void Node::MarkLayout() {
    // The climb ends at the first node already marked, counting on everything above that one being
    // marked too.
    _layoutMarked = true;
    for (Ref<Node> above = _parent.Lock(); above && !above->_layoutBelow; above = above->_parent.Lock())
        above->_layoutBelow = true;
}

QTransform Node::ToCanvas() const {
    QTransform transform = _toParent;
    for (Ref<Node> above = _parent.Lock(); above; above = above->_parent.Lock())
        transform *= above->_toParent;
    return transform;
}

QSizeF Node::WantedSize() const {
    const QSizeF natural =
        _graphic && (_preferredWidth < 0 || _preferredHeight < 0) ? _graphic->NaturalSize() : QSizeF(0, 0);
    return {_preferredWidth < 0 ? natural.width() : _preferredWidth,
            _preferredHeight < 0 ? natural.height() : _preferredHeight};
}

void Node::LayOutNow() {
    LayOut(true);
}

void Node::LayOut(bool parentChanged) {
    if (!_active)
        return;
    // The exchange comes first, or a changed parent would skip it and leave the mark for another
    // pass.
    const bool marked = std::exchange(_layoutMarked, false) || parentChanged;
    const bool below = std::exchange(_layoutBelow, false);
    if (!marked && !below)
        return;
    bool resized = false;
    if (marked) {
        const QSizeF size = WantedSize();
        const QTransform toParent = _toParent;
        resized = size != _size;
        _size = size;
        if (const Ref<Node> parent = _parent.Lock())
            PlaceIn(parent->_size, parent->_contentSize.value_or(parent->_size));
        if (resized || toParent != _toParent) {
            MarkPaint();
            // The handler hears of the new rectangle before the children are laid out, so what it
            // marks below is still done in this pass.
            if (const Ref<NodeHandler> handler = _handler)
                handler->OnLaidOut();
        }
    }
    for (const Ref<Node>& child : _children)
        child->LayOut(resized);
}

void Node::PlaceIn(QSizeF parentRect, QSizeF parentContent) {
    const double width = _size.width(), height = _size.height();
    // Everything below is counted upward from the bottom left, like the pivots.
    QPointF hook(0.5, 0.5), at, reference(0, 1);
    if (_placement.anchor) {
        const Placement::Anchor& anchor = *_placement.anchor;
        hook = anchor.to;
        reference = anchor.from;
        at = {anchor.offset.x(), -anchor.offset.y()};
        // Keeps `point` in step for readers of Placed: in 400 by 300, both pivots (1, 0), offset
        // (-10, -10) and size 100 by 40 give (290, 250).
        _placement.point = PivotToPoint(anchor.to, parentContent) + anchor.offset - PivotToPoint(anchor.from, _size);
    } else {
        // In a parent without width or height the element begins at its edge.
        const double x = parentContent.width() < Same ? 0 : _placement.point.x();
        const double y = parentContent.height() < Same ? 0 : _placement.point.y();
        // Counted from the middle of the content box, which is centred on the parent: point (10,
        // 20) in 400 by 300 becomes (-190, 130).
        at = {x - parentContent.width() / 2, parentContent.height() / 2 - y};
    }
    const QPointF turn = _placement.rotatePivot, grow = _placement.scalePivot, scale = _placement.scale;
    at += QPointF((turn.x() - reference.x()) * width, (turn.y() - reference.y()) * height);
    // The transform below scales about the turning point; this shift makes up for a different
    // `scalePivot`. At width 100, turn 0.5, grow 0 and scale 2 it adds 50, and the left edge
    // stays.
    if (std::abs(scale.x() - 1) > Same || std::abs(scale.y() - 1) > Same)
        at +=
            QPointF((turn.x() - grow.x()) * width * (scale.x() - 1), (turn.y() - grow.y()) * height * (scale.y() - 1));

    // QTransform puts each call in front of the earlier ones, so a point is first shifted by the
    // pivot, then scaled, turned and put in place.
    QTransform transform;
    transform.translate(parentRect.width() * hook.x() + at.x(), parentRect.height() * (1 - hook.y()) - at.y());
    transform.rotate(_placement.rotation);
    transform.scale(scale.x(), scale.y());
    transform.translate(-turn.x() * width, -(1 - turn.y()) * height);
    _toParent = transform;
}

}
