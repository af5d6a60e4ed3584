#pragma once

#include "suite/KopWindow.h"

namespace Kopari {

/// A program of a single activity, for teachers who want nothing else on the device. Its menu is the front page.
/// Students, settings and results are those of the suite.
class ActivityWindow : public KopWindow {
public:
    /// The others only make their settings: students take these along to the suite and to other devices.
    void Init(const Activities& all, Activity& shown);

    bool IsOffered(const Activity& activity) const override { return &activity == _shown.Get(); }
    bool HasFrontPage() const override { return false; }
    void EnterPage(Activity* activity = nullptr, const CommandInfo& page = {}) override;

    Ref<Quenlow::TextResource> ProgramTitle() const override;
    Ref<Quenlow::PdfResource> UsersGuide() const override { return nullptr; }
    Ref<Quenlow::Preferences> InitPreferences() override;
    void OnStartup() override;
    Quenlow::TimeSpan LoginDelay() const override;
    void OnAbout() override;
    void OnLoadOptions(Quenlow::TabControl& tabs) override;
    void OnLogin(Quenlow::UserIcon* user) override;
    void LogOff() override;

protected:
    Ref<Quenlow::View> CreateTitlePage() override;
    Quenlow::TimeSpan FadeTime() const override { return _shown->FadeTime(); }

private:
    /// In the suite students may do with less money than this activity needs. Here they get the smallest pieces that
    /// they lack.
    void AddMissingMoney();

    Ref<Activity> _shown;
};

}
