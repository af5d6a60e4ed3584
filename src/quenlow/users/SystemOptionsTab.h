#pragma once

#include "controls/TabView.h"
#include "host/ICommandHandler.h"

namespace Quenlow {

class Button;
class CheckBox;
class DropList;
class GroupBox;
class Preferences;
class Slider;
class TextBox;

/// The page of the settings that every program has: volumes, the student's picture and password, and how he works with
/// switches.
class SystemOptionsTab : public TabView, public ICommandHandler {
public:
    void Init(Quenlow::TabControl& tabs);

    bool OnOk() override;
    bool HandleCommand(const CommandInfo& info) override;
    /// The dialog where the picture is chosen has closed.
    void OnActivate() override;

private:
    void AddScanning();
    void AddVolumes(double x);
    void AddUser(double x, double y);
    void UpdateScanning();
    void ShowPicture();
    void ChoosePicture();

    Ref<Preferences> _settings;
    Ref<Slider> _music, _effects;

    // Null in programs without switches. The position in each list is the setting's value; a delay's is one more.
    Ref<DropList> _scanning, _scanDelay, _scanDevice, _debounce, _highlightColor, _auditoryCue;
    Ref<CheckBox> _auditoryRollover;

    // Null for the guest.
    Ref<TextBox> _password;
    Ref<GroupBox> _pictureFrame;
    Ref<NativeSprite> _picture;
    /// Null where there is nothing to choose.
    Ref<Button> _choose;
};

}
