#pragma once

#include "geometry/Point.h"
#include "geometry/Rect.h"
#include "host/CommandInfo.h"
#include "motion/IDropTarget.h"

#include <vector>

namespace Quenlow {

class NativeElement;
class View;

/// Lets students drag sprites around in a view. A sprite that no target takes glides back to where it is at home.
/// One is dragged at a time; a second finger changes nothing.
class DragManager : public Object {
public:
    void Init(View& owner);

    Ref<View> Owner() const { return _owner.Lock(); }
    /// Queued on the view when a sprite has glided home.
    const CommandInfo& CommandReturn() const { return _commandReturn; }
    /// Makes a sprite draggable; its home is where it stands now.
    void AddDrag(NativeSprite& sprite);
    /// What is let go belongs to the target that it covers most; of several pieces that move together, the one under
    /// the finger decides, unless it covers no target. Earlier targets come first where several lie on top of each
    /// other.
    void AddDrop(IDropTarget& target);
    void RemoveDrop(IDropTarget* target);
    /// Sends a sprite home, at once or gliding.
    void MoveBack(NativeSprite* sprite, bool animate);

    bool IsDragging() const { return bool(DragItem()); }
    Ref<NativeSprite> DragItem() const { return _dragItem.Live(); }
    void SetDragItem(NativeSprite* sprite) { _dragItem = sprite; }

    /// Where a sprite lies while it is dragged.
    int DragZ = 100000;
    /// In units in 1/24 second; 0 leaves a refused sprite where it is.
    int ReturnSpeed = 20;
    /// For those who place things; dragging itself has no limits.
    Rect DragBounds;

    // What the pointer does, in window coordinates.
    void BeginDrag(NativeElement& element, Point point);
    void Drag(NativeElement& element, Point point);
    void EndDrag(NativeElement& element, Point point);

private:
    struct Home {
        Weak<NativeSprite> sprite;
        Point location;
    };

    Ref<IDropTarget> TargetAt(Point point) const;
    Ref<IDropTarget> TargetUnder(const NativeSprite& sprite, Point finger) const;

    Weak<View> _owner;
    CommandInfo _commandReturn = CommandInfo::Create();
    std::vector<Home> _homes;
    std::vector<Weak<IDropTarget>> _targets;
    Weak<NativeSprite> _dragItem;
    Point _startPos, _startMouse;
    int _startZ = 0;
};

}
