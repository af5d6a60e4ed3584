#pragma once

#include "suite/KopWindow.h"

namespace Kopari {

/// A program of a single activity, for teachers who want nothing else on the device. Its menu is the front page.
/// Students, settings and results are those of the suite.
class ActivityWindow : public KopWindow {
public:
    void Init(Activity& activity);

    bool IsOffered(const Activity&) const override { return true; }
    Ref<Quenlow::TextResource> ProgramTitle() const override;
    Ref<Quenlow::PdfResource> UsersGuide() const override { return nullptr; }
    Ref<Quenlow::Preferences> InitPreferences() override;
    void OnStartup() override;
    void OnAbout() override;
    void OnLoadOptions(Quenlow::TabControl& tabs) override;
    void OnLogin(Quenlow::UserIcon* user) override;

protected:
    Ref<Quenlow::View> CreatePage(Activity* activity, const CommandInfo& page) override;

private:
    Activity& Only() const { return *AllActivities().front(); }
};

}
