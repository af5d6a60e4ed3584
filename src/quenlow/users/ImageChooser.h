#pragma once

#include "users/ImageChooserBase.h"

namespace Quenlow {

/// Lets people pick one of the photos on the device.
class ImageChooser : public ImageChooserBase {
public:
    void Init(Quenlow::Window& window, bool fullThumbFrame = true);

protected:
    void LoadPage(int page) override;

private:
    void TellNoPhotos();

    /// Seen until the first photo arrives.
    Ref<Text> _noPhotos;
};

}
