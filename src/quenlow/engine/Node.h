#pragma once

#include "core/Ref.h"

#include <QPointF>
#include <QSizeF>
#include <QString>
#include <QTransform>

#include <limits>
#include <optional>
#include <vector>

namespace Quenlow::Engine {

class Graphic;
class Scene;

/// Hears what happens to a node. The node keeps its handler until the node is destroyed.
class NodeHandler : public Object {
public:
    virtual void OnFirstFrame() {}
    virtual void OnFrame() {}
    /// Comes after every `OnFrame` of the frame, also for nodes that were made in this frame.
    virtual void OnLateFrame() {}
    virtual void OnEnabled() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}
    /// The node's rectangle moved or changed its size in the last layout.
    virtual void OnLaidOut() {}
};

/// Where a pointer is let go that the system took away: outside everything, so that nothing is chosen by it.
constexpr QPointF Nowhere{std::numeric_limits<double>::infinity(), std::numeric_limits<double>::infinity()};

/// Hears presses on a node and on whatever below it has no handler of its own. Positions are in canvas units.
class PointerHandler {
public:
    virtual ~PointerHandler() = default;
    virtual void OnPointerDown(QPointF at, int clicks) = 0;
    virtual void OnPointerUp(QPointF at) = 0;
    virtual void OnPointerEnter(QPointF) {}
    virtual void OnPointerExit(QPointF) {}
    virtual void OnPointerMove(QPointF) {}
};

/// Hears drags that begin on a node, once the pointer has moved far enough.
class DragHandler {
public:
    virtual ~DragHandler() = default;
    virtual void OnDragBegin(QPointF at) = 0;
    virtual void OnDrag(QPointF at) = 0;
    virtual void OnDragEnd(QPointF at) = 0;
};

/// Hears the wheel while the pointer is over a node.
class WheelHandler {
public:
    virtual ~WheelHandler() = default;
    virtual void OnWheel(QPointF steps) = 0;
};

/// Hears that its node gains or loses the selection. Only nodes with such a handler can be selected.
class SelectionHandler {
public:
    virtual ~SelectionHandler() = default;
    virtual void OnSelected() {}
    virtual void OnDeselected() {}
};

/// Where a node wants to be within its parent. Pivots are fractions from the bottom left corner, points run down
/// from the top left one.
struct Placement {
    QPointF point;
    struct Anchor {
        QPointF offset, from, to;
    };
    /// When set, the node's point `from` keeps its offset from the parent's point `to`, and `point` follows.
    std::optional<Anchor> anchor;
    QPointF scalePivot{0, 1};
    QPointF rotatePivot{0.5, 0.5};
    QPointF scale{1, 1};
    /// Degrees, clockwise.
    double rotation = 0;
};

/// One object of the scene: a place in the tree, a rectangle, and what it shows.
class Node final : public Object {
public:
    void Init(const QString& name, Node* parent = nullptr);

    const QString& Name() const { return _name; }
    void SetName(const QString& name) { _name = name; }

    Ref<Node> Parent() const { return _parent.Lock(); }
    /// Whether it is the node, or lies somewhere below it.
    bool IsWithin(const Node& node) const;
    /// Moves the node with all below it; it becomes the last child and keeps its placement.
    void SetParent(Node* parent);
    const std::vector<Ref<Node>>& Children() const { return _children; }
    /// Children are drawn in their order, later ones on top. An index past the end means the last place.
    void SetSiblingIndex(int index);
    int SiblingIndex() const;

    bool Active() const { return _active; }
    /// An inactive node and all below it are neither drawn nor hit and get no frames.
    void SetActive(bool active);
    bool ActiveInScene() const { return _activeInScene; }

    /// Takes the node and all below it out of the scene at the end of the frame.
    void Destroy();
    bool Destroyed() const override { return _destroyed; }

    /// Multiplies into everything below.
    double Alpha() const { return _alpha; }
    void SetAlpha(double alpha);
    /// Off: pointers pass through the node and everything below it.
    bool BlocksHits() const { return _blocksHits; }
    void SetBlocksHits(bool blocks) { _blocksHits = blocks; }
    /// A press on the node or below it leaves the selection where it is, as typing on a keyboard must.
    bool KeepsSelection() const { return _keepsSelection; }
    void SetKeepsSelection(bool keeps) { _keepsSelection = keeps; }
    /// Cuts off what its children draw outside its rectangle; they aren't hit there either.
    bool Clips() const { return _clips; }
    void SetClips(bool clips);
    /// Whether the nearest node around it that clips may cut it off.
    bool Clipped() const { return _clipped; }
    void SetClipped(bool clipped);
    /// A page or a dialog: what is raised in it lies above all else in it, and below the next one.
    void SetIsLayer(bool isLayer) { _isLayer = isLayer; }
    /// Draws the node and all below it above everything else of its layer, wherever it stands in the tree, as the frame
    /// around an item must be seen. It may reach a little beyond a node that cuts off others, and beyond its layer.
    void SetRaised(bool raised);

    Ref<Graphic> Shown() const;
    void Show(Graphic* graphic);

    /// -1 takes the natural size of what the node shows.
    double PreferredWidth() const { return _preferredWidth; }
    double PreferredHeight() const { return _preferredHeight; }
    void SetPreferredWidth(double width);
    void SetPreferredHeight(double height);
    const Placement& Placed() const { return _placement; }
    void SetPlacement(const Placement& placement);
    /// Changes the point about which the node turns; it counts from the next change of place on.
    void SetRotatePivot(QPointF pivot) { _placement.rotatePivot = pivot; }
    /// The box in which children are placed, centred on the node; by default the node's own rectangle.
    void SetContentSize(QSizeF size) { _contentSize = size; }

    /// The rectangle's size after the last layout.
    QSizeF Size() const { return _size; }
    /// From the node's own coordinates to those of its parent, after the last layout.
    const QTransform& ToParent() const { return _toParent; }
    QTransform ToCanvas() const;
    /// Lays this node and everything below it out now.
    void LayOutNow();

    void SetHandler(NodeHandler* handler) { _handler = handler; }
    void SetPointerHandler(PointerHandler* handler) { _pointerHandler = handler; }
    /// The node keeps this one, too.
    void SetDragHandler(DragHandler* handler) { _dragHandler = handler; }
    void SetWheelHandler(WheelHandler* handler) { _wheelHandler = handler; }
    void SetSelectionHandler(SelectionHandler* handler) { _selectionHandler = handler; }
    Ref<PointerHandler> Pointer() const { return _pointerHandler.Live(); }
    Ref<DragHandler> Dragging() const { return _dragHandler; }
    Ref<WheelHandler> Wheel() const { return _wheelHandler.Live(); }
    Ref<SelectionHandler> Selection() const { return _selectionHandler.Live(); }

    Ref<Scene> InScene() const;
    void MarkLayout();
    void MarkPaint();

private:
    friend class Scene;

    void UpdateActive();
    void LayOut(bool parentChanged);
    void PlaceIn(QSizeF parentRect, QSizeF parentContent);
    QSizeF WantedSize() const;
    void RemoveFromParent();
    /// Tells the whole subtree that it is gone and breaks its references.
    void End();

    QString _name;
    Weak<Scene> _scene;
    Weak<Node> _parent;
    std::vector<Ref<Node>> _children;
    Ref<Graphic> _graphic;
    Ref<NodeHandler> _handler;
    Weak<PointerHandler> _pointerHandler;
    Ref<DragHandler> _dragHandler;
    Weak<WheelHandler> _wheelHandler;
    Weak<SelectionHandler> _selectionHandler;

    Placement _placement;
    double _preferredWidth = -1, _preferredHeight = -1;
    std::optional<QSizeF> _contentSize;
    QSizeF _size{0, 0};
    QTransform _toParent;
    double _alpha = 1;

    bool _active = true;
    bool _activeInScene = false;
    bool _blocksHits = true;
    bool _keepsSelection = false;
    bool _clips = false;
    bool _clipped = true;
    bool _isLayer = false;
    bool _raised = false;
    bool _destroyed = false;
    bool _started = false;
    bool _layoutMarked = true;
    bool _layoutBelow = false;
};

}
