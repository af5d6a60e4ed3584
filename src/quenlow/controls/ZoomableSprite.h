#pragma once

#include "controls/ScrollBox.h"

#include <vector>

namespace Quenlow {

class Sprite;

/// Shows a page or another large picture, which is moved with one finger and zoomed with two.
class ZoomableSprite : public ScrollBox {
public:
    /// How many times the first zoom the picture can be enlarged.
    static constexpr double MaxZoom = 2;

    /// Begins as wide as the control, or large enough to fill it.
    void Init(View& owner, SpriteResource& picture, double width, double height, bool fitWidth);
    /// Shows another picture in the size of the first.
    void SetResource(SpriteResource* picture) override;

    /// 1 shows the picture at its natural size.
    double ZoomLevel() const { return _zoomLevel; }
    /// Keeps what is in the middle there.
    void SetZoomLevel(double zoom);
    bool AtMinZoom() const { return _minZoom >= _zoomLevel; }
    bool AtMaxZoom() const { return _maxZoom <= _zoomLevel; }
    /// Queued on the view after each change of the zoom.
    const CommandInfo& ZoomChangedCommand() const { return _zoomChanged; }
    void SetZoomChangedCommand(const CommandInfo& command) { _zoomChanged = command; }

    /// 0 with fewer than two touches.
    static double MeasureDistanceBetweenTouches(const std::vector<QPointF>& touches);

    void OnFrame() override;

protected:
    ~ZoomableSprite() override;

private:
    /// What two fingers began with.
    struct Pinch {
        double distance, zoom;
    };
    void FollowFingers();

    CommandInfo _zoomChanged = CommandInfo::Create();
    Ref<Sprite> _picture;
    Quenlow::Size _pictureSize;
    double _minZoom = 1, _maxZoom = 1, _zoomLevel = 0;
    std::optional<Pinch> _pinch;
};

}
