#pragma once

#include "engine/Texture.h"
#include "framework/View.h"

namespace Quenlow {

/// Shows what a camera sees, cropped to a square.
class WebCamView : public View {
public:
    void Init(IViewContainer& owner, const Rect& bounds, const QString& device);

    /// Whether the camera has delivered a picture.
    bool HasPicture() const { return _texture->Width() > 1; }
    /// The middle of the present picture.
    Ref<Engine::Texture> SnapShot() const;
    void SetDevice(const QString& device);
    /// A stopped camera leaves its last picture.
    void Play();
    void Stop();

    void OnFrame() override;
    void OnDestroyed() override;

private:
    QString _device;
    bool _isPlaying = false;
    Ref<Engine::Texture> _texture;
    Ref<NativeSprite> _image;
};

}
