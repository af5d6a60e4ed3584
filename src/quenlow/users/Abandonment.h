#pragma once

#include "engine/Scene.h"
#include "host/Window.h"
#include "users/UserManager.h"

namespace Quenlow {

/// Notices that a teacher's dialog was left open on a device on which somebody works with a switch, who couldn't leave
/// it. On other devices it waits for the teacher.
class Abandonment {
public:
    /// Somebody is there.
    void NoteUse() { _lastUse = Engine::Scene::Time(); }
    /// Whether nobody was there for so long. Answers true once, then waits anew.
    bool IsDue(const Window& window, TimeSpan patience) {
        if (Engine::Scene::Time() - _lastUse <= patience)
            return false;
        NoteUse();
        return !window.UserManager()->SwitchUsers().isEmpty();
    }

private:
    TimeSpan _lastUse = Engine::Scene::Time();
};

}
