/*
 * Gives the tests a window that starts with a title and plain preferences, counts log-ins after
 * the base class has handled them, and lets a test choose whether the guest logs in by himself.
 */
#pragma once

#include "host/EventManager.h"
#include "host/Window.h"
#include "resources/TextResource.h"
#include "users/Preferences.h"

namespace Quenlow {

/// A program without anything of its own.
class TestWindow : public Window {
public:
    Ref<TextResource> ProgramTitle() const override { return Make<TextResource>("Test"); }
    Ref<Preferences> InitPreferences() override { return Make<Preferences>(*this); }
    void OnStartup() override {}
    bool AutoLoginAsGuestIfNoUsers() const override { return guestLogsIn; }
    void OnLogin(UserIcon* user) override {
        Window::OnLogin(user);
        ++logins;
    }

    bool guestLogsIn = true;
    int logins = 0;
};

}
