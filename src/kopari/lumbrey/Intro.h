#pragma once

#include "lumbrey/BaseView.h"

namespace Quenlow {
class Sound;
class SpeechResource;
}

namespace Lumbrey {

/// The activity's menu: a large button for each game, and music.
class Intro : public BaseView {
public:
    void Init(Kopari::KopWindow& window);

    /// Null when the student wants none. It rests below dialogs, so that it ends with the log-out.
    const Ref<Quenlow::Sound>& Music() const { return _music; }

    void OnActivate() override;
    void OnDeactivate() override;
    void Purge() override;

protected:
    void AfterTransition() override;

private:
    void LeadToFrontPage();
    Ref<Quenlow::Button> CreateButton(PageId game, Quenlow::SpeechResource& name);

    Ref<Quenlow::Sound> _music, _title;
};

}
