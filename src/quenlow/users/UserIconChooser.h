#pragma once

#include "controls/ModalDialog.h"
#include "engine/Texture.h"

namespace Quenlow {

class UserIconPane;

/// Gives the current student another picture.
class UserIconChooser : public ModalDialog {
public:
    /// Whether students of this device get pictures: it must have a camera, and no avatars in their place.
    static bool IsOffered(const Quenlow::Window& window);
    /// Gives the current student this picture. The teacher is told when it can't be saved.
    static void SavePicture(Quenlow::Window& window, const Engine::Texture& picture);

    void Init(Quenlow::Window& window);

    bool HandleCommand(const CommandInfo& info) override;

private:
    Ref<UserIconPane> _pane;
    Ref<Button> _save, _cancel;
};

}
