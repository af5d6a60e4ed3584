#include "users/ImageChooser.h"

#include "framework/LookAndFeel.h"
#include "framework/PlacementUtils.h"
#include "framework/Text.h"
#include "resources/NativeFile.h"
#include "resources/SpriteResource.h"
#include "resources/SystemLanguage.h"

#include <QStandardPaths>

namespace Quenlow {

void ImageChooser::Init(Quenlow::Window& window, bool fullThumbFrame) {
    ImageChooserBase::Init(window, SystemLanguage::Teacher::PhotoPicker(), false, fullThumbFrame);
    Reload();
}

void ImageChooser::TellNoPhotos() {
    const QString folder = QStandardPaths::displayName(QStandardPaths::PicturesLocation);
    _noPhotos = Make<Text>(*this, SystemLanguage::Teacher::NoPhotos()->ReplaceText("[folder]", folder),
                           LookAndFeel::Fonts::DialogText(), Colors::JetBlack());
    PlacementUtils::PlaceCentered(*_noPhotos, ClientBounds());
}

void ImageChooser::LoadPage(int page) {
    ImageChooserBase::LoadPage(page);
    if (!_noPhotos)
        TellNoPhotos();
    NativeFile::PhotoLoader(
        page, ThumbCount(), this, [this](int loaded, int position, int, int photos, Engine::Texture& photo) {
            _noPhotos->SetVisible(false);
            OnPageLoad(loaded, (photos + ThumbCount() - 1) / ThumbCount());
            AddImage(*Make<SpriteResource>(photo, QStringLiteral("%1-%2").arg(loaded).arg(position)), position);
        });
}

}
