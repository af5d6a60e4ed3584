/*
 * Declares a list row with an up and a down state, on which the folding tree rows build.
 */
#pragma once

#include "controls/ScrollListItem.h"
#include "host/CommandInfo.h"

namespace Quenlow {

namespace Engine {
class Picture;
}

/// A row whose icon shows one of two states.
class ScrollListToggle : public ScrollListItem {
public:
    void Init(ScrollList& list, SpriteResource& up, SpriteResource& down, TextResource* text, Object* info = nullptr);
    void Init(ScrollListTreeItem& owner, SpriteResource& up, SpriteResource& down, TextResource* text,
              Object* info = nullptr);

    bool IsDown() const { return _isDown; }
    // Sets the state and the icon without going through Toggle(), so what a derived class adds
    // there doesn't happen.
    void SetIsDown(bool down);
    /// Changes the state, as a press does.
    virtual void Toggle() { SetIsDown(!IsDown()); }
    const CommandInfo& ToggleCommand() const { return _toggleCommand; }
    void SetToggleCommand(const CommandInfo& command) { _toggleCommand = command; }

protected:
    ~ScrollListToggle() override;

private:
    CommandInfo _toggleCommand = CommandInfo::Create();
    // The first picture of each resource given to Init, or null if it has none.
    Ref<Engine::Picture> _up, _down;
    bool _isDown = false;
};

}
