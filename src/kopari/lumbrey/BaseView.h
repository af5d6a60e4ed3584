#pragma once

#include "geometry/ButtonColors.h"
#include "geometry/Colors.h"
#include "host/ICommandHandler.h"
#include "host/ScanManager.h"
#include "lumbrey/LuPreferences.h"
#include "lumbrey/PageId.h"
#include "suite/KopView.h"
#include "suite/KopWindow.h"

namespace Quenlow {
class Button;
class Sprite;
}

namespace Lumbrey {

using Quenlow::CommandInfo;
using Quenlow::ScanningDelay;

/// A page of the activity: its backdrop, and a button that leads out.
class BaseView : public Kopari::KopView, public Quenlow::ICommandHandler {
public:
    /// Between the things on a page.
    static constexpr double Gap = 24;

    void Init(Kopari::KopWindow& window);
    void Init(Kopari::KopWindow& window, Quenlow::SpriteResource& backdrop);

    /// The activity's settings; those of the suite are `Settings()`.
    const Ref<LuPreferences>& Prefs() const { return _prefs; }

    const Ref<Quenlow::Sprite>& BackdropSprite() const { return _backdrop; }
    const Ref<Quenlow::Button>& ExitButton() const { return _exitButton; }
    /// What the exit button leads to: the menu, unless a page sets something else.
    CommandInfo ExitCommand = Commands::Load(PageId::Intro);
    /// Where the page lays out its content.
    Quenlow::Rect LayoutBounds;
    /// Makes the whole page small or large enough for a place inside another one.
    void ScaleView(const Quenlow::Rect& bounds);

    bool HandleCommand(const CommandInfo& command) override;
    /// Goes on after a pause with the next step in due time, or with the first item when `delay` is `Reset`.
    virtual void PauseScanning(bool pause, ScanningDelay delay = ScanningDelay::Normal);
    void Purge() override;

protected:
    /// The page is on the screen; comes once.
    virtual void AfterTransition() {}
    void ResetScanning();
    void QueuePage(PageId page, Quenlow::TimeSpan delay = {}) { QueueCommand(Commands::Load(page), delay); }

private:
    Ref<LuPreferences> _prefs;
    Ref<Quenlow::Sprite> _backdrop;
    Ref<Quenlow::Button> _exitButton;
    bool _scanningPaused = false;
};

/// The labels of the activity's buttons.
constexpr Quenlow::ButtonColors DefaultButtonColors{Quenlow::Colors::White(), Quenlow::Colors::White(),
                                                    Quenlow::Colors::Yellow(), Quenlow::Colors::DarkGray()};

}
