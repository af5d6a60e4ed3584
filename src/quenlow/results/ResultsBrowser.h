#pragma once

#include "controls/ModalDialog.h"

namespace Quenlow {

struct HubResultStudent;
class ResultsSource;
class UserIcon;

/// The teacher's list of all that a student did. Recorded answers have a page of their own, which is there only for
/// students who have some.
class ResultsBrowser : public ModalDialog {
public:
    /// The current user's.
    void Init(Quenlow::Window& window);
    void Init(Quenlow::Window& window, TextResource* title, UserIcon* user);
    /// What the hub has of a student, from all devices and programs.
    void Init(Quenlow::Window& window, const HubResultStudent& student);

private:
    /// `voice` may be null.
    void Init(Quenlow::Window& window, TextResource* title, ResultsSource& general, ResultsSource* voice);
};

}
