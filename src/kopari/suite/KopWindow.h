#pragma once

#include "host/IKeyDownHandler.h"
#include "host/Window.h"
#include "suite/Activity.h"
#include "suite/KopPreferences.h"

namespace Kopari {

using Quenlow::CommandInfo;
using Quenlow::Ref;

/// The suite: it opens on the front page, lets a student log in and leads to the activities and back. There is one
/// page at a time.
class KopWindow : public Quenlow::Window, public Quenlow::IKeyDownHandler {
public:
    /// In the order of their buttons.
    using Activities = std::vector<Ref<Activity>>;

    void Init(const Activities& activities);

    /// Back to the front page.
    static const CommandInfo& KopIntroCommand();

    const Ref<KopPreferences>& Settings() const { return _settings; }
    const Activities& AllActivities() const { return _activities; }
    /// Whether the student can have it: the teacher has left it on, and it is possible with the student's money.
    virtual bool IsOffered(const Activity& activity) const;
    /// Whether an activity's menu has a page to lead back to.
    virtual bool HasFrontPage() const { return true; }
    /// Purges the page that is shown and opens one of an activity, named by what the command carries. Without an
    /// activity, or with one that isn't offered, it is the front page.
    virtual void EnterPage(Activity* activity = nullptr, const CommandInfo& page = {});
    const Ref<Quenlow::View>& Page() const { return _view; }

    QString HubId() const override { return "KOP"; }
    Ref<Quenlow::TextResource> ProgramTitle() const override;
    Ref<Quenlow::PdfResource> UsersGuide() const override;
    bool UsesSoundMusic() const override { return true; }
    bool UseAvatars() const override { return true; }
    QString ErrorLogAddress() const override;
    Ref<Quenlow::Preferences> InitPreferences() override;
    void OnStartup() override;
    void OnAbout() override;
    void OnLoadOptions(Quenlow::TabControl& tabs) override;
    void OnLogin(Quenlow::UserIcon* user) override;
    bool HandleCommand(const CommandInfo& command) override;
    /// Leaves a key to the page, or presses the button that is known by it.
    bool HandleKeyDown(Quenlow::KeyDownEvent& key) override;
    void OnDestroyed() override;

protected:
    /// What is shown until somebody logs in.
    virtual Ref<Quenlow::View> CreateTitlePage();
    /// How long a page fades into the next one.
    virtual Quenlow::TimeSpan FadeTime() const { return {}; }

private:
    /// A student can't work with too few pieces of money, nor be left without any activity.
    void RepairSettings();

    Activities _activities;
    Ref<KopPreferences> _settings;
    Ref<Quenlow::View> _view;
};

}
