#include "motion/DragManager.h"

#include "framework/NativeSprite.h"
#include "framework/View.h"
#include "host/Window.h"
#include "motion/IDragTarget.h"
#include "motion/MoveHandler.h"

#include <algorithm>

namespace Quenlow {

namespace {

/// Hands on what the pointer does with a sprite: to the sprite itself, then to the manager.
class SpriteDrag : public Object, public Engine::DragHandler {
public:
    void Init(NativeSprite& sprite, DragManager& manager) {
        _sprite = &sprite;
        _manager = &manager;
    }

    void OnDragBegin(QPointF at) override { Pass(at, &IDragTarget::OnBeginDrag, &DragManager::BeginDrag); }
    void OnDrag(QPointF at) override { Pass(at, &IDragTarget::OnDrag, &DragManager::Drag); }
    void OnDragEnd(QPointF at) override { Pass(at, &IDragTarget::OnEndDrag, &DragManager::EndDrag); }

private:
    void Pass(QPointF at, void (IDragTarget::*tell)(Point), void (DragManager::*move)(NativeElement&, Point)) {
        const Ref<NativeSprite> sprite = _sprite.Live();
        const Ref<Window> window = sprite ? sprite->Window() : nullptr;
        if (!window)
            return;
        const Point point = window->GetLocation(at);
        if (const Ref<IDragTarget> target = sprite.As<IDragTarget>())
            ((*target).*tell)(point);
        if (const Ref<DragManager> manager = _manager.Live())
            ((*manager).*move)(*sprite, point);
    }

    Weak<NativeSprite> _sprite;
    Weak<DragManager> _manager;
};

double SharedBy(const Rect& a, const Rect& b) {
    const double width = std::min(a.Right(), b.Right()) - std::max(a.X, b.X);
    const double height = std::min(a.Bottom(), b.Bottom()) - std::max(a.Y, b.Y);
    return std::max(width, 0.0) * std::max(height, 0.0);
}

/// The sprite, or the one of those that move along with it, under the finger.
Rect PieceUnder(const NativeSprite& sprite, Point finger) {
    const Rect bounds = sprite.Bounds();
    for (const Ref<NativeElement>& child : sprite.ChildElements()) {
        const Rect piece = child->Bounds().OffsetRect(bounds.X, bounds.Y);
        if (child->Visible() && !child->IgnoreMouse() && piece.Contains(finger))
            return piece;
    }
    return bounds;
}

/// How much of an area an element covers, with all that moves along.
double CoveredBy(const NativeElement& element, const Rect& area) {
    const Rect bounds = element.Bounds();
    double covered = SharedBy(area, bounds);
    for (const Ref<NativeElement>& child : element.ChildElements())
        covered += CoveredBy(*child, area.OffsetRect(-bounds.X, -bounds.Y));
    return covered;
}

}

void DragManager::Init(View& owner) {
    _owner = &owner;
    DragBounds = owner.Bounds();
}

void DragManager::AddDrag(NativeSprite& sprite) {
    std::erase_if(_homes, [&](const Home& home) { return home.sprite == &sprite || !home.sprite.Live(); });
    _homes.push_back({&sprite, sprite.Location()});
    if (const Ref<Engine::Node> node = sprite.SceneObject())
        node->SetDragHandler(Make<SpriteDrag>(sprite, *this));
}

void DragManager::AddDrop(IDropTarget& target) {
    std::erase_if(_targets, [](const auto& other) { return !other.Live(); });
    _targets.push_back(&target);
}

void DragManager::RemoveDrop(IDropTarget* target) {
    const auto found =
        std::find_if(_targets.begin(), _targets.end(), [&](const auto& other) { return other == target; });
    if (found != _targets.end())
        _targets.erase(found);
}

void DragManager::MoveBack(NativeSprite* sprite, bool animate) {
    const auto home = std::find_if(_homes.begin(), _homes.end(), [&](const Home& h) { return h.sprite == sprite; });
    if (!sprite || home == _homes.end())
        return;
    const Point place = home->location;
    if (animate && ReturnSpeed > 0)
        sprite->MoveTo(place.X, place.Y, double(ReturnSpeed), MoveAcceleration::Accelerate, _commandReturn);
    else
        sprite->SetLocation(place);
}

Ref<IDropTarget> DragManager::TargetAt(Point point) const {
    for (const Weak<IDropTarget>& entry : _targets)
        if (const Ref<IDropTarget> target = entry.Live())
            if (target->AcceptDrops() && target->DropArea().Contains(point))
                return target;
    return nullptr;
}

Ref<IDropTarget> DragManager::TargetUnder(const NativeSprite& sprite, Point finger) const {
    const Rect held = PieceUnder(sprite, finger);
    Ref<IDropTarget> best;
    std::pair<double, double> most;
    for (const Weak<IDropTarget>& entry : _targets) {
        const Ref<IDropTarget> target = entry.Live();
        if (!target || !target->AcceptDrops())
            continue;
        const Rect area = target->DropArea();
        const std::pair covered(SharedBy(held, area), CoveredBy(sprite, area));
        if (covered <= most)
            continue;
        best = target;
        most = covered;
    }
    return best;
}

void DragManager::BeginDrag(NativeElement& element, Point point) {
    auto* sprite = dynamic_cast<NativeSprite*>(&element);
    // The finger may have lain on something that was taken away meanwhile.
    if (!sprite || !sprite->Visible() || IsDragging())
        return;
    // A sprite that is caught in flight stays in the student's hand.
    if (const Ref<MoveHandler> movement = sprite->MoveHandler())
        movement->Stop();
    _dragItem = sprite;
    _startMouse = point;
    _startPos = sprite->Location();
    _startZ = sprite->Z();
    sprite->SetZ(DragZ);
}

void DragManager::Drag(NativeElement& element, Point point) {
    const Ref<NativeSprite> sprite = DragItem();
    if (!sprite || sprite != &element)
        return;
    sprite->SetLocation(_startPos + (point - _startMouse));
    if (const Ref<IDropTarget> target = TargetAt(point); target && target->HandleDrag(*sprite)) {
        _dragItem = nullptr;
        sprite->SetZ(_startZ);
    }
}

void DragManager::EndDrag(NativeElement& element, Point point) {
    const Ref<NativeSprite> sprite = DragItem();
    if (!sprite || sprite != &element)
        return;
    // Over before anybody is asked: whatever a target does, the next drag can begin.
    _dragItem = nullptr;
    sprite->SetZ(_startZ);
    const Ref<IDropTarget> target = point.IsEmpty() ? nullptr : TargetUnder(*sprite, point);
    const bool taken = target && target->HandleDrop(*sprite);
    if (!taken && ReturnSpeed > 0 && !sprite->Destroyed())
        MoveBack(sprite, true);
}

}
