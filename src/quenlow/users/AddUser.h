#pragma once

#include "controls/InputBox.h"
#include "engine/Texture.h"

namespace Quenlow {

class AvatarEditor;
class AvatarPane;
class UserIconPane;
class XmlDocument;

/// Makes a new student: asks for the name, then for an avatar or a picture, whichever the program shows. Nothing is
/// made before the name is confirmed; the new student is the current user when the dialog closes.
class AddUser : public InputBox {
public:
    void Init(Quenlow::Window& window);

    bool HandleCommand(const CommandInfo& info) override;

protected:
    bool ValidateInput(const QString& input, Ref<TextResource>& message) override;
    bool OnOk(const QString& input) override;
    /// Once there is a name, only the picture is cancelled.
    bool OnCancel() override;

private:
    /// Clears the room where the second question goes.
    Rect EndName();
    void AskAvatar();
    void OnAvatarPicked();
    void AskPicture();
    void Save(XmlDocument* avatar, Engine::Texture* picture);

    QString _name;
    const CommandInfo _saved = CommandInfo::Create();

    // The second question. Null until it is asked.
    Ref<AvatarPane> _avatars;
    Ref<Button> _edit;
    Ref<AvatarEditor> _editor;
    Ref<UserIconPane> _pictures;
};

}
