#pragma once

#include "controls/InputBox.h"
#include "engine/Texture.h"

namespace Quenlow {

class AvatarEditor;
class AvatarPane;
class RadioButton;
class UserIconPane;
class XmlDocument;

/// Makes a new student: asks for the name, then for an avatar or a picture, whichever the program shows. Nothing is
/// made before the name is confirmed; the new student is the current user when the dialog closes.
class AddUser : public InputBox {
public:
    enum class AddUserStage { Name, Gender, Password, Icon };

    /// `onlyIconStage` asks for another avatar or picture of the current user. `finish` is queued on the window when
    /// all is stored, and also when the cross closes the dialog.
    void Init(Quenlow::Window& window, bool onlyIconStage = false, const CommandInfo& finish = {});

    AddUserStage Stage() const { return _stage; }
    void OnFrame() override;

    // Questions that stand before the picture only where somebody wants them.
    void SetupGenderStage();
    void SetupPasswordStage();

    bool HandleCommand(const CommandInfo& info) override;

protected:
    bool ValidateInput(const QString& input, Ref<TextResource>& message) override;
    bool OnOk(const QString& input) override;
    /// Once there is a name, only the question is cancelled.
    bool OnCancel() override;
    void OnCloseButton() override;

private:
    /// Whether students get an avatar or a picture after their name.
    static bool HasIconStage(const Quenlow::Window& window);
    void SetupIconStage();
    /// The last question, or none any more.
    void GoOn(bool toIcon);
    /// Clears the room for another question.
    void StartStage(AddUserStage stage, TextResource* prompt, TextResource* okCaption);
    void AskAvatar(const Rect& room);
    void OnAvatarPicked();
    void AskPicture(const Rect& room);
    void Save(XmlDocument* avatar, Engine::Texture* picture);
    void Finish();

    AddUserStage _stage = AddUserStage::Name;
    QString _name, _password, _gender;
    const CommandInfo _saved = CommandInfo::Create();
    CommandInfo _finish;

    // Null while they aren't asked for.
    Ref<RadioButton> _female, _male;
    Ref<AvatarPane> _avatars;
    Ref<Button> _edit;
    Ref<AvatarEditor> _editor;
    Ref<UserIconPane> _pictures;
};

}
