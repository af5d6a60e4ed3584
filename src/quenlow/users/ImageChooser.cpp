#include "users/ImageChooser.h"

#include "resources/NativeFile.h"
#include "resources/SpriteResource.h"
#include "resources/SystemLanguage.h"

namespace Quenlow {

void ImageChooser::Init(Quenlow::Window& window, bool fullThumbFrame) {
    ImageChooserBase::Init(window, SystemLanguage::Teacher::PhotoPicker(), false, fullThumbFrame);
    Reload();
}

void ImageChooser::LoadPage(int page) {
    ImageChooserBase::LoadPage(page);
    NativeFile::PhotoLoader(
        page, ThumbCount(), this, [this](int loaded, int position, int, int photos, Engine::Texture& photo) {
            OnPageLoad(loaded, (photos + ThumbCount() - 1) / ThumbCount());
            AddImage(*Make<SpriteResource>(photo, QStringLiteral("%1-%2").arg(loaded).arg(position)), position);
        });
}

}
