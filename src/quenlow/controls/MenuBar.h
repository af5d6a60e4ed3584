#pragma once

#include "framework/NativeSprite.h"
#include "host/IUserListener.h"

namespace Quenlow {

class Button;
class FontDef;

/// The strip of icons across the top of a program's first page: settings, users' guide, about, and log out with the
/// user's name beside it. It is made after the page's own buttons, so that a switch comes to "log out" last.
class MenuBar : public NativeSprite, public IUserListener {
public:
    /// The font is of no effect; the bar has its own.
    void Init(View& view, FontDef* font, bool about, bool askToLogout);
    void Init(View& view) { Init(view, nullptr, false, false); }

    /// Lays the icons out across the visible width; also called when the screen changes its size.
    void OnLayoutButtons();
    void UserChanging(UserIcon* user) override;
    void OnFrame() override;
    void DisableSettings();
    void DisableUserGuide();
    void Purge() override;

protected:
    ~MenuBar() override;

private:
    /// A group of students is logged in together.
    bool IsUsingClasses() const;
    Ref<TextResource> UserLabel(UserIcon* user) const;
    template <class Kind>
    Ref<Button> AddButton(const QString& picture, const CommandInfo& command);

    Ref<Button> _settings, _help, _about, _logout;
    Ref<Text> _user;
};

}
