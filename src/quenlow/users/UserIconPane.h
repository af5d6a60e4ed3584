#pragma once

#include "engine/Texture.h"
#include "framework/View.h"
#include "host/ICommandHandler.h"

namespace Quenlow {

class Button;
class DropList;
class WebCamView;

/// The part of a dialog where a student gets a picture, from a file or from a camera of the device.
class UserIconPane : public View, public ICommandHandler {
public:
    void Init(View& dialog, const Rect& bounds);

    /// Null while none is chosen.
    const Ref<Engine::Texture>& Picture() const { return _picture; }
    /// Another picture was chosen, or none.
    Event<> Changed;

    bool HandleCommand(const CommandInfo& info) override;
    void OnFrame() override;

private:
    void AddCamera(const QStringList& devices);
    void AddButtons();
    void ChooseFile();
    /// Shows the picture in place of what the camera sees; null brings the camera back.
    void SetPicture(Engine::Texture* picture);

    Ref<Engine::Texture> _picture;
    Ref<NativeSprite> _shown;
    /// Where the picture appears.
    Rect _frame;
    Ref<Button> _fromFile, _snapshot, _clear;

    // Null on a device without a camera.
    Ref<DropList> _devices;
    Ref<WebCamView> _camera;
};

}
