#pragma once

#include "engine/Input.h"
#include "engine/Node.h"
#include "engine/Platform.h"
#include "engine/Routine.h"

#include <QImage>
#include <QPainter>

#include <map>
#include <memory>
#include <typeindex>

namespace Quenlow::Engine {

/// The tree of everything visible and the frames that move it. The logical height is fixed and fits the screen; the
/// width follows the screen's shape.
class Scene : public Object {
public:
    void Init(Platform& platform, QSizeF logicalSize);

    /// The scene of the program that is running now.
    static Ref<Scene> Current();
    void MakeCurrent();
    /// Its clock.
    static TimeSpan Time();
    /// Starts a procedure that goes on over many of its frames.
    static Ref<RunningRoutine> RunRoutine(Routine routine);

    /// What a class keeps for the whole program, such as the control that has the focus: one `T` that is made when it
    /// is first asked for and ends with the scene.
    template <class T>
    static T& State() {
        std::shared_ptr<void>& slot = StateSlot(typeid(T));
        if (!slot)
            slot = std::make_shared<T>();
        return *static_cast<T*>(slot.get());
    }

    /// The node above all others; it fills the canvas.
    Node& Root() { return *_root; }
    Platform& Device() { return *_platform; }
    Engine::Input& Input() { return _input; }
    RoutineRunner& Routines() { return _routines; }

    /// The program's clock. It stands still within a frame.
    TimeSpan Now() const { return _now; }
    TimeSpan FrameDelta() const { return _delta; }
    /// The clock of sounds: it also stands still while the program is in the background.
    TimeSpan SoundTime() const { return _soundTime; }

    QSizeF LogicalSize() const { return _logicalSize; }
    /// What the screen shows, in logical units; the logical area lies in its middle.
    QSizeF CanvasSize() const { return _canvasSize; }
    void SetScreenPixels(QSize pixels);
    QSize ScreenPixels() const { return _screen; }
    double PixelsPerUnit() const { return _pixelsPerUnit; }
    /// The part of the screen that is used; a screen narrower than 4:3 has bars above and below it, one wider than 13:5
    /// at its sides.
    QRect Viewport() const { return _viewport; }
    QPointF ToCanvas(QPointF screenPixels) const;

    /// One frame, without painting: input, callbacks, layout.
    void RunFrame();
    /// Whether what is on the screen is out of date.
    bool NeedsPaint() const { return _needsPaint; }
    void MarkPaint() { _needsPaint = true; }
    /// Paints onto the whole screen.
    void Paint(QPainter& painter);
    /// Waiting routines go on, destroyed nodes leave.
    void EndFrame();

    /// The program goes to the background or comes back; the root's handler hears of it.
    void SetInFront(bool inFront);
    /// Ends everything that is in the scene.
    void Close();

    /// What is on the canvas, as a picture in the screen's pixels.
    QImage Grab();

    /// The top-most node under a point of the canvas that a press reaches.
    Ref<Node> HitTest(QPointF at) const;

private:
    friend class Node;
    using StateSlots = std::map<std::type_index, std::shared_ptr<void>>;

    static std::shared_ptr<void>& StateSlot(std::type_index type);

    struct Clip;
    struct Raised;
    struct Layer;

    /// `clip` is the innermost area that cuts off what reaches beyond it.
    void PaintNode(const Node& node, const QTransform& parentToDevice, double alpha, const Clip& clip,
                   Layer& layer) const;
    void PaintRaised(Layer& layer) const;
    /// Whether the point is cut off by a node around this one, and whether it would be without the innermost of them.
    static Node* Hit(Node& node, QPointF at, bool isCutOff, bool isCutOffOutside);
    void ForEachActive(const char* what, size_t count, void (NodeHandler::*call)());
    void RemoveDestroyed();

    StateSlots _state;
    Ref<Platform> _platform;
    Ref<Node> _root;
    /// All nodes that were ever made and still exist, in the order in which they were made.
    std::vector<Weak<Node>> _nodes;
    std::vector<Ref<Node>> _condemned;
    Engine::Input _input;
    RoutineRunner _routines;

    QSizeF _logicalSize, _canvasSize;
    QSize _screen;
    QRect _viewport;
    double _pixelsPerUnit = 1;
    TimeSpan _now{}, _delta{}, _soundTime{};
    bool _needsPaint = true;
    bool _inFront = true, _wasInFront = true;
};

}
