#pragma once

#include "suite/Activity.h"
#include "velloro/VlPreferences.h"

namespace Velloro {

class Trip;

/// The mall: students buy what stands on their list with the money in their wallet, and show in a quiz that they can
/// pay.
class VlActivity : public Kopari::Activity {
public:
    QString Id() const override { return "Velloro"; }
    Quenlow::Ref<Quenlow::ButtonResource> Picture() const override;
    Quenlow::Ref<Quenlow::SpeechResource> Title() const override;
    const Quenlow::CommandInfo& LoadPage() const override;
    void InitPreferences(Kopari::KopWindow& window) override;
    Ref<Quenlow::View> CreatePage(Kopari::KopWindow& window, const Quenlow::CommandInfo& page) override;
    void AddOptions(Kopari::KopWindow& window, Quenlow::TabControl& tabs) override;
    bool OpenAbout(Kopari::KopWindow& window) override;
    void ForgetSplash() override { _options->PlayedSplashScreen = false; }

private:
    Ref<VlPreferences> _options;
    /// Null until the student enters the mall.
    Ref<Trip> _trip;
};

}
