#pragma once

#include "host/CommandInfo.h"

namespace Quenlow {
class ButtonResource;
class SoundResource;
class TabControl;
class View;
}

namespace Kopari {

class KopWindow;

/// One of the programs behind the buttons of the front page.
class Activity : public Quenlow::Object {
public:
    void Init() {}

    /// Opens one of its pages: the one that the command carries, or its first.
    virtual const Quenlow::CommandInfo& LoadPage() const = 0;
    /// Makes its settings, in the file of the suite's.
    virtual void InitPreferences(KopWindow& window) = 0;
    /// Null when there is no such page.
    virtual Quenlow::Ref<Quenlow::View> CreatePage(KopWindow& window, const Quenlow::CommandInfo& page) = 0;
    virtual void AddOptions(KopWindow& window, Quenlow::TabControl& tabs) = 0;
    /// Has it say its name again when it is next entered.
    virtual void ForgetSplash() {}
};

}
