#include "engine/Scene.h"

#include "engine/Graphic.h"
#include "engine/Log.h"
#include "engine/Voice.h"

#include <algorithm>
#include <cmath>

namespace Quenlow::Engine {

namespace {

/// A screen narrower or wider than these shows the program in an area of this shape. The pictures behind the pages are
/// wide enough for the widest: a window that fills a 21:9 screen but for its title bar.
constexpr double NarrowestShape = 4.0 / 3.0, WidestShape = 2.6;

Weak<Scene>& CurrentScene() {
    static Weak<Scene> scene;
    return scene;
}

}

QString Platform::Version() {
    return QStringLiteral(KOPARI_VERSION);
}

void Scene::Init(Platform& platform, QSizeF logicalSize) {
    _platform = &platform;
    _logicalSize = logicalSize;
    MakeCurrent();
    _now = platform.Now();
    _root = Make<Node>("Root");
    _root->_activeInScene = true;
    _root->SetContentSize(logicalSize);
    SetScreenPixels(logicalSize.toSize());
}

Ref<Scene> Scene::Current() {
    return CurrentScene().Lock();
}

TimeSpan Scene::Time() {
    const Ref<Scene> scene = Current();
    return scene ? scene->Now() : TimeSpan();
}

Ref<RunningRoutine> Scene::RunRoutine(Routine routine) {
    const Ref<Scene> scene = Current();
    return scene ? scene->Routines().Start(std::move(routine)) : nullptr;
}

std::shared_ptr<void>& Scene::StateSlot(std::type_index type) {
    // Without a scene, as in small tests, everybody still has a place.
    static StateSlots withoutScene;
    const Ref<Scene> scene = Current();
    if (scene && !withoutScene.empty())
        std::exchange(withoutScene, {});
    return (scene ? scene->_state : withoutScene)[type];
}

void Scene::MakeCurrent() {
    CurrentScene() = this;
}

void Scene::SetScreenPixels(QSize pixels) {
    _screen = pixels.expandedTo({1, 1});
    _viewport = QRect({0, 0}, _screen);
    if (_screen.width() < _screen.height() * NarrowestShape) {
        const int height = std::max(1, int(std::lround(_screen.width() / NarrowestShape)));
        _viewport = QRect(0, (_screen.height() - height) / 2, _screen.width(), height);
    } else if (_screen.width() > _screen.height() * WidestShape) {
        const int width = int(_screen.height() * WidestShape);
        _viewport = QRect((_screen.width() - width) / 2, 0, width, _screen.height());
    }
    _pixelsPerUnit = _viewport.height() / _logicalSize.height();
    _canvasSize = {_viewport.width() / _pixelsPerUnit, _logicalSize.height()};
    _root->SetPreferredWidth(_canvasSize.width());
    _root->SetPreferredHeight(_canvasSize.height());
    _root->_size = _canvasSize;
    for (const Ref<Node>& child : _root->Children())
        child->MarkLayout();
    MarkPaint();
}

QPointF Scene::ToCanvas(QPointF screenPixels) const {
    return (screenPixels - QPointF(_viewport.topLeft())) / _pixelsPerUnit;
}

void Scene::ForEachActive(const char* what, size_t count, void (NodeHandler::*call)()) {
    for (size_t i = 0; i < std::min(count, _nodes.size()); ++i) {
        const Ref<Node> node = _nodes[i].Lock();
        if (!node || !node->_activeInScene || !node->_handler)
            continue;
        const Ref<NodeHandler> handler = node->_handler;
        if (!node->_started) {
            node->_started = true;
            Guarded("first frame", [&] { handler->OnFirstFrame(); });
        }
        Guarded(what, [&] { ((*handler).*call)(); });
    }
}

void Scene::RunFrame() {
    MakeCurrent();
    const TimeSpan now = _platform->Now();
    _delta = now - _now;
    _now = now;
    if (std::exchange(_wasInFront, _inFront) && _inFront)
        _soundTime += _delta;
    _input.Deliver(*this, now);
    ForEachActive("frame", _nodes.size(), &NodeHandler::OnFrame);
    _routines.Run(RoutineStep::Frame);
    // Nodes made while this runs join in, so that a new page is complete in its first picture.
    ForEachActive("late frame", SIZE_MAX, &NodeHandler::OnLateFrame);
    _root->LayOut(false);
}

/// An area that cuts off what reaches beyond it, and the one around it; the outermost is the screen.
struct Scene::Clip {
    const Clip* outer;
    QTransform toDevice;
    QSizeF size;

    void Apply(QPainter& painter, double rim = 0) const {
        painter.setTransform(toDevice);
        painter.setClipRect(QRectF({0, 0}, size).adjusted(-rim, -rim, rim, rim), Qt::IntersectClip);
    }
};

/// A node that waits until all else of its layer is painted, and what cuts it off inside the layer.
struct Scene::Raised {
    Ref<Node> node;
    QTransform parentToDevice;
    double alpha;
    std::vector<Clip> clips;
};

/// A page or a dialog while it is painted.
struct Scene::Layer {
    QPainter& painter;
    bool& again;
    const Clip& around;
    /// Its own edges, which don't cut off what is raised; null when they cut off nothing.
    const Clip* edges = nullptr;
    std::vector<Raised> raised = {};

    void Raise(Node& node, const QTransform& parentToDevice, double alpha, const Clip& clip) {
        raised.push_back({&node, parentToDevice, alpha, {}});
        for (const Clip* each = &clip; each && each != &around; each = each->outer)
            if (each != edges)
                raised.back().clips.push_back(*each);
    }
};

void Scene::Paint(QPainter& painter) {
    _needsPaint = false;
    bool again = false;
    painter.fillRect(QRect({0, 0}, _screen), Qt::black);
    const Clip screen{nullptr, QTransform::fromTranslate(_viewport.x(), _viewport.y()), _viewport.size()};
    painter.setClipping(false);
    screen.Apply(painter);
    const QTransform toDevice =
        QTransform::fromScale(_pixelsPerUnit, _pixelsPerUnit) * QTransform::fromTranslate(_viewport.x(), _viewport.y());
    Layer layer{painter, again, screen};
    PaintNode(*_root, toDevice, 1, screen, layer);
    PaintRaised(layer);
    _needsPaint |= again;
}

void Scene::PaintNode(const Node& node, const QTransform& parentToDevice, double alpha, const Clip& clip,
                      Layer& layer) const {
    alpha *= node._alpha;
    if (!node._active || node._destroyed || alpha <= 0)
        return;
    QPainter& painter = layer.painter;
    const bool escapes = clip.outer && !node._clipped;
    const Clip& around = escapes ? *clip.outer : clip;
    if (escapes) {
        painter.save();
        painter.setClipping(false);
        for (const Clip* each = &around; each; each = each->outer)
            each->Apply(painter);
    }
    const QTransform toDevice = node._toParent * parentToDevice;
    if (node._graphic)
        node._graphic->Paint({painter, toDevice, alpha, &layer.again}, node._size);
    const Clip own{&around, toDevice, node._size};
    const bool clips = node._clips && !node._children.empty();
    if (clips) {
        painter.save();
        own.Apply(painter);
    }
    const Clip& inside = clips ? own : around;
    Layer ownLayer{painter, layer.again, around, clips ? &own : nullptr};
    Layer& childLayer = node._isLayer ? ownLayer : layer;
    for (const Ref<Node>& child : node._children)
        if (child->_raised)
            childLayer.Raise(*child, toDevice, alpha, inside);
        else
            PaintNode(*child, toDevice, alpha, inside, childLayer);
    if (clips)
        painter.restore();
    PaintRaised(ownLayer);
    if (escapes)
        painter.restore();
}

void Scene::PaintRaised(Layer& layer) const {
    /// How far a frame reaches beyond an item that stands at the edge of a list.
    constexpr double Rim = 17;
    // What is raised may hold others that are.
    for (size_t i = 0; i < layer.raised.size(); ++i) {
        const Raised next = layer.raised[i];
        layer.painter.save();
        for (const Clip& clip : next.clips)
            clip.Apply(layer.painter, Rim);
        PaintNode(*next.node, next.parentToDevice, next.alpha, layer.around, layer);
        layer.painter.restore();
    }
}

void Scene::EndFrame() {
    _routines.Run(RoutineStep::EndOfFrame);
    RemoveDestroyed();
}

void Scene::RemoveDestroyed() {
    while (!_condemned.empty())
        for (const Ref<Node>& node : std::exchange(_condemned, {}))
            node->End();
    std::erase_if(_nodes, [](const Weak<Node>& node) { return !node; });
}

void Scene::SetInFront(bool inFront) {
    if (inFront == _inFront)
        return;
    _inFront = inFront;
    if (!inFront)
        _input.StoreLeft();
    Voice::HoldDevice(!inFront);
    if (const Ref<NodeHandler> handler = _root->_handler)
        Guarded("front", [&] { inFront ? handler->OnEnabled() : handler->OnDisabled(); });
}

void Scene::Close() {
    // The program stores what it would lose, as whenever it is put away.
    SetInFront(false);
    _routines = {};
    RemoveDestroyed();
    _root->End();
    // What ends here may still ask for what it shared with others.
    std::exchange(_state, {});
}

QImage Scene::Grab() {
    QImage picture(_screen, QImage::Format_ARGB32_Premultiplied);
    QPainter painter(&picture);
    const bool needed = _needsPaint;
    Paint(painter);
    _needsPaint |= needed;
    painter.end();
    return picture.copy(_viewport);
}

Ref<Node> Scene::HitTest(QPointF at) const {
    // Under the bars beside the picture may lie more.
    if (!QRectF({0, 0}, _canvasSize).contains(at))
        return nullptr;
    return Hit(*_root, at, false, false);
}

Node* Scene::Hit(Node& node, QPointF at, bool isCutOff, bool isCutOffOutside) {
    if (!node._active || node._destroyed || !node._blocksHits)
        return nullptr;
    bool hasArea = false;
    const QTransform fromParent = node._toParent.inverted(&hasArea);
    if (!hasArea)
        return nullptr;
    const QPointF inside = fromParent.map(at);
    const bool covers = QRectF({0, 0}, node._size).contains(inside);
    if (!node._clipped)
        isCutOff = isCutOffOutside;
    for (auto child = node._children.rbegin(); child != node._children.rend(); ++child) {
        Node* hit = node._clips ? Hit(**child, inside, isCutOff || !covers, isCutOff)
                                : Hit(**child, inside, isCutOff, isCutOffOutside);
        if (hit)
            return hit;
    }
    return covers && !isCutOff && node._graphic ? &node : nullptr;
}

}
