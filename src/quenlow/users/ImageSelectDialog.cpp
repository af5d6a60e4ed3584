#include "users/ImageSelectDialog.h"

#include "controls/Button.h"
#include "framework/Sprite.h"
#include "geometry/RectUtils.h"
#include "resources/SpriteResource.h"
#include "resources/SystemLanguage.h"
#include "users/ImageChooserBase.h"

namespace Quenlow {

namespace {

constexpr double DialogSize = 640;
constexpr Size LargestPicture(480, 420);
constexpr double PictureY = 225;
constexpr double ButtonMargin = 25, ButtonSpacing = 52;
constexpr int PictureZ = 100, ButtonZ = 500;

}

void ImageSelectDialog::Init(ImageChooserBase& chooser, SpriteResource& picture) {
    ModalDialog::Init(*chooser.Window(), SystemLanguage::Teacher::ImageSelect(), DialogSize, DialogSize);
    SetCloseButton(true);
    _chooser = &chooser;
    _picture = &picture;
    const Rect client = ClientBounds();
    const Ref<Sprite> shown = Make<Sprite>(*this, picture);
    const double scale =
        std::min({1.0, LargestPicture.Width / shown->Width(), LargestPicture.Height / shown->Height()});
    shown->SetSize({scale * shown->Width(), scale * shown->Height()});
    shown->Place(RectUtils::Centered(shown->Width(), client.X, client.Width), client.Y + PictureY - shown->Height() / 2,
                 PictureZ);

    _ok = CreateAnswerButton(Answer::Ok);
    _ok->Place(client.Right() - ButtonMargin - _ok->Width(), client.Bottom() - ButtonMargin - _ok->Height(), ButtonZ);
    _cancel = CreateAnswerButton(Answer::Cancel);
    _cancel->Place(_ok->X() - ButtonSpacing - _cancel->Width(), _ok->Y(), ButtonZ);
}

bool ImageSelectDialog::HandleCommand(const CommandInfo& info) {
    if (info != _ok->Command() && info != _cancel->Command())
        return ModalDialog::HandleCommand(info);
    const Ref<ImageChooserBase> chooser = _chooser.Live();
    Close();
    if (chooser && info == _ok->Command())
        chooser->Choose(*_picture);
    return true;
}

}
