#pragma once

#include "controls/ModalDialog.h"
#include "engine/Texture.h"

namespace Quenlow {

class UserIcon;
class UserIconPane;

/// Gives a student another picture.
class UserIconChooser : public ModalDialog {
public:
    /// Whether students of this device get pictures: it must have a camera, and no avatars in their place.
    static bool IsOffered(const Quenlow::Window& window);
    /// The student with this picture, which stays his if it is saved. The teacher is told when that fails.
    static Ref<UserIcon> SetPicture(Quenlow::Window& window, const UserIcon& student, const Engine::Texture& picture,
                                    bool save = true);

    /// For the current student.
    void Init(Quenlow::Window& window, const CommandInfo& close = {});
    /// `close` is queued on the window when the dialog closes: about the student with the new picture, or about nothing
    /// when there is none. Whoever doesn't have the picture saved here must take it from there.
    void Init(Quenlow::Window& window, const UserIcon& student, const CommandInfo& close, bool saveOnClose = true);

    bool HandleCommand(const CommandInfo& info) override;
    void Purge() override;

private:
    /// The first answer counts.
    void Report(UserIcon* changed);

    Ref<const UserIcon> _student;
    CommandInfo _close;
    bool _saveOnClose = true;
    Ref<UserIconPane> _pane;
    Ref<Button> _save, _cancel;
};

}
