#pragma once

#include "core/Ref.h"
#include "core/TimeSpan.h"
#include "host/CommandInfo.h"

#include <QString>

namespace Quenlow {
class ButtonResource;
class SpeechResource;
class TabControl;
class View;
}

namespace Kopari {

class KopWindow;
struct StudentMoney;

/// One of the programs behind the buttons of the front page. The suite's tables keep pictures and words of the first
/// three; a new one keeps its own.
class Activity : public Quenlow::Object {
public:
    void Init() {}

    /// Stands in the students' settings.
    virtual QString Id() const = 0;
    /// Its button on the front page, as large as those in `KopResources::Buttons`, and what that says.
    virtual Quenlow::Ref<Quenlow::ButtonResource> Picture() const = 0;
    virtual Quenlow::Ref<Quenlow::SpeechResource> Title() const = 0;
    /// Students only have it if it is possible with the money that their teacher has chosen for them.
    virtual bool IsPossibleWith(const StudentMoney&) const { return true; }

    /// Opens one of its pages: the one that the command carries, or its first.
    virtual const Quenlow::CommandInfo& LoadPage() const = 0;
    /// Makes its settings, in the file of the suite's.
    virtual void InitPreferences(KopWindow& window) = 0;
    /// Null when there is no such page.
    virtual Quenlow::Ref<Quenlow::View> CreatePage(KopWindow& window, const Quenlow::CommandInfo& page) = 0;
    virtual void AddOptions(KopWindow& window, Quenlow::TabControl& tabs) = 0;
    /// Opens the activity's own About box; false when it has none.
    virtual bool OpenAbout(KopWindow&) { return false; }
    /// Has it say its name again when it is next entered.
    virtual void ForgetSplash() {}

    // What it may bring along to a program of its own, see `ActivityWindow`.
    /// Opens what is shown until somebody logs in. Without it that is the suite's title.
    virtual Quenlow::CommandInfo TitlePage() const { return {}; }
    /// Opens what is shown after somebody has logged off. Without it the last page stays.
    virtual Quenlow::CommandInfo BlankPage() const { return {}; }
    /// How long its pages fade into each other.
    virtual Quenlow::TimeSpan FadeTime() const { return {}; }
};

}
