#pragma once

#include "framework/View.h"

namespace Quenlow {

class Sprite;

/// The picture of a page that is turned like the page of a book: one half of the old page rises, falls over the middle
/// and shows the new page on its back.
class TransitionTurnView : public View {
public:
    /// The page lies at `page` in its container. `newPage` shows what will be there in the end.
    void Init(IViewContainer& container, bool forward, const Rect& page, int z, const QImage& oldPage,
              const QImage& newPage);

    /// From 0, where the right half lies flat, over -90, where it stands on its edge, to -180, where it is turned over.
    void Turn(double degrees);

private:
    Ref<Sprite> AddHalf(const QImage& picture, const QString& name, double x, int z);

    bool _forward = true;
    int _startZ = 0;
    double _half = 0;
    /// The room above the page, into which the turning half rises.
    double _offsetY = 0;
    /// The turning half from the front and from the back.
    Weak<Sprite> _front, _back;
    Weak<Sprite> _shadow;
};

}
