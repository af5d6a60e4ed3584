#pragma once

#include "suite/Activity.h"
#include "tezzaro/TzPreferences.h"

namespace Tezzaro {

/// The cash register: students count what a customer pays, give change, and show in a quiz that they can.
class TzActivity : public Kopari::Activity {
public:
    QString Id() const override { return "Tezzaro"; }
    Quenlow::Ref<Quenlow::ButtonResource> Picture() const override;
    Quenlow::Ref<Quenlow::SpeechResource> Title() const override;
    const Quenlow::CommandInfo& LoadPage() const override;
    void InitPreferences(Kopari::KopWindow& window) override;
    Ref<Quenlow::View> CreatePage(Kopari::KopWindow& window, const Quenlow::CommandInfo& page) override;
    void AddOptions(Kopari::KopWindow& window, Quenlow::TabControl& tabs) override;
    bool OpenAbout(Kopari::KopWindow& window) override;
    void ForgetSplash() override { _options->PlayedSplashScreen = false; }

private:
    Ref<TzPreferences> _options;
};

}
