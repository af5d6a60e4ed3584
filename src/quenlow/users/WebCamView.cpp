/*
 * Copies each new camera picture into a texture and shows it on a sprite centred in the view. The
 * texture starts as a single pixel, by which HasPicture tells that nothing has arrived yet. Play
 * starts the current camera with the stored device; Stop and the end of the view release it.
 */
#include "users/WebCamView.h"

#include "engine/Camera.h"
#include "engine/Scene.h"
#include "framework/Sprite.h"
#include "geometry/Colors.h"
#include "geometry/RectUtils.h"
#include "host/Window.h"
#include "resources/SpriteResource.h"

namespace Quenlow {

void WebCamView::Init(IViewContainer& owner, const Rect& bounds, const QString& device) {
    View::Init(owner, bounds);
    SetBackColor(Colors::Black());
    _texture = Make<Engine::Texture>(1, 1);
    _image = Make<Sprite>(*this, *Make<SpriteResource>(*_texture, "camera"));
    SetDevice(device);
}

void WebCamView::SetDevice(const QString& device) {
    _device = device;
    Play();
}

void WebCamView::Play() {
    Engine::Camera::Current()->Start(_device);
    _isPlaying = true;
}

void WebCamView::Stop() {
    // The flag is cleared in the same step, so a second call, such as the one from OnDestroyed,
    // leaves the camera alone.
    if (std::exchange(_isPlaying, false))
        Engine::Camera::Current()->Stop();
}

void WebCamView::OnFrame() {
    View::OnFrame();
    const QImage picture = _isPlaying ? Engine::Camera::Current()->Picture() : QImage();
    if (picture.isNull() || picture.cacheKey() == _texture->Pixels().cacheKey())
        return;
    if (picture.size() != _texture->Pixels().size()) {
        _texture->Resize(picture.width(), picture.height());
        // The shorter side fills the view's width and the longer one sticks out equally at both
        // ends: 640 x 480 in a view 300 wide is shown at 400 x 300.
        const double scale = Width() / std::min(picture.width(), picture.height());
        const Quenlow::Size size(scale * picture.width(), scale * picture.height());
        _image->SetBounds(RectUtils::Centered(size, Rect(Size())));
    }
    _texture->EditPixels() = picture;
    Engine::Scene::Current()->MarkPaint();
    Window::DelaySleepTimer({});
}

Ref<Engine::Texture> WebCamView::SnapShot() const {
    const QImage& picture = _texture->Pixels();
    const int side = std::min(picture.width(), picture.height());
    return Make<Engine::Texture>(picture.copy((picture.width() - side) / 2, (picture.height() - side) / 2, side, side));
}

void WebCamView::OnDestroyed() {
    Stop();
    View::OnDestroyed();
}

}
