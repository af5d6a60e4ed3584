#pragma once

#include "suite/Activity.h"
#include "suite/KopWindow.h"

namespace Lumbrey {

class LuPreferences;

/// Counting coins: students name, sort and match them, and buy things from a vending machine.
class LuActivity : public Kopari::Activity {
public:
    /// The settings that the window's program has for this activity.
    static Quenlow::Ref<LuPreferences> Preferences(const Kopari::KopWindow& window);

    QString Id() const override { return "Lumbrey"; }
    Quenlow::Ref<Quenlow::ButtonResource> Picture() const override;
    Quenlow::Ref<Quenlow::SpeechResource> Title() const override;
    bool IsPossibleWith(const Kopari::StudentMoney& money) const override { return money.Coins() >= 3; }
    const Quenlow::CommandInfo& LoadPage() const override;
    void InitPreferences(Kopari::KopWindow& window) override;
    Quenlow::Ref<Quenlow::View> CreatePage(Kopari::KopWindow& window, const Quenlow::CommandInfo& page) override;
    void AddOptions(Kopari::KopWindow& window, Quenlow::TabControl& tabs) override;
    bool OpenAbout(Kopari::KopWindow& window) override;
    /// The menu says the activity's title once for each time that students come from the front page.
    void ForgetSplash() override;

    Quenlow::CommandInfo TitlePage() const override;
    Quenlow::CommandInfo BlankPage() const override;
    Quenlow::TimeSpan FadeTime() const override { return std::chrono::milliseconds(250); }

private:
    Quenlow::Ref<LuPreferences> _preferences;
};

}
