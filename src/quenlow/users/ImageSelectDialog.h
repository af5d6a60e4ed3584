#pragma once

#include "controls/ModalDialog.h"

namespace Quenlow {

class ImageChooserBase;

/// Shows one picture of a chooser large, to take it or to go on looking.
class ImageSelectDialog : public ModalDialog {
public:
    void Init(ImageChooserBase& chooser, SpriteResource& picture);

    bool HandleCommand(const CommandInfo& info) override;

private:
    Weak<ImageChooserBase> _chooser;
    Ref<SpriteResource> _picture;
    Ref<Button> _ok, _cancel;
};

}
