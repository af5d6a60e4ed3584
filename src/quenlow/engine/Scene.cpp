#include "engine/Scene.h"

#include "engine/Graphic.h"
#include "engine/Log.h"
#include "engine/Voice.h"

#include <algorithm>
#include <cmath>

namespace Quenlow::Engine {

namespace {

/// A screen narrower than this shows the program in an area of this shape.
constexpr double NarrowestShape = 4.0 / 3.0;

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

Ref<RunningRoutine> Scene::Run(Routine routine) {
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

    void Apply(QPainter& painter) const {
        painter.setTransform(toDevice);
        painter.setClipRect(QRectF({0, 0}, size), Qt::IntersectClip);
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
    PaintNode(*_root, toDevice, 1, screen, painter, again);
    _needsPaint |= again;
}

void Scene::PaintNode(const Node& node, const QTransform& parentToDevice, double alpha, const Clip& clip,
                      QPainter& painter, bool& again) const {
    alpha *= node._alpha;
    if (!node._active || node._destroyed || alpha <= 0)
        return;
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
        node._graphic->Paint({painter, toDevice, alpha, &again}, node._size);
    const Clip own{&around, toDevice, node._size};
    const bool clips = node._clips && !node._children.empty();
    if (clips) {
        painter.save();
        own.Apply(painter);
    }
    for (const Ref<Node>& child : node._children)
        PaintNode(*child, toDevice, alpha, clips ? own : around, painter, again);
    if (clips)
        painter.restore();
    if (escapes)
        painter.restore();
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
