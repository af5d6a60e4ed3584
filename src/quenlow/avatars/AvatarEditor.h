#pragma once

#include "controls/ModalDialog.h"

namespace Quenlow {

class Avatar;
class AvatarTab;
class CheckBox;
class TabControl;
class UserIcon;
class XmlDocument;

/// Where an avatar is put together, part by part. The figure in the middle shows every choice at once; only OK stores
/// them.
class AvatarEditor : public ModalDialog {
public:
    /// Edits a student's own avatar.
    void Init(Quenlow::Window& window, UserIcon& student);
    /// Edits a figure that stands elsewhere. It changes with OK.
    void Init(Quenlow::Window& window, Quenlow::Avatar& original, const QString& name);
    /// Edits a copy of a look, for somebody of that name. Take it from `Settings` after `CommandOk`.
    void Init(Quenlow::Window& window, XmlDocument& look, const QString& name);
    /// An empty dialog, for editors of other figures.
    void Init(Quenlow::Window& window, const QString& title, double width, double height);

    /// For those who must choose something.
    void HideCancelButton();

    /// Queued on the window after OK.
    const CommandInfo& CommandOk() const { return _commandOk; }
    const Ref<XmlDocument>& Settings() const;
    const Ref<Quenlow::Avatar>& Avatar() const { return _avatar; }

    bool HandleCommand(const CommandInfo& info) override;

private:
    void Create(Quenlow::Window& window, const std::function<Ref<Quenlow::Avatar>(View&)>& makeAvatar);
    void AddTabs();
    void PlaceAvatar();
    /// Shows the whole figure while clothes are chosen, and else a larger head.
    void OnSelectTab();
    void Save();

    const CommandInfo _commandOk = CommandInfo::Create(), _tabSelected = CommandInfo::Create();
    Ref<Quenlow::Avatar> _avatar;
    Weak<Quenlow::Avatar> _original;
    /// Holds the figure, in front of the pages.
    Ref<View> _clip;
    Ref<TabControl> _tabs;
    Ref<AvatarTab> _body;
    Ref<CheckBox> _wheelchair;
    Ref<Button> _ok, _cancel;
};

}
