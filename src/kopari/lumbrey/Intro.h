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

    void Purge() override;

protected:
    void AfterTransition() override;

private:
    void LeadToFrontPage();
    Ref<Quenlow::Button> CreateButton(PageId game, Quenlow::SpeechResource& name);

    Ref<Quenlow::Sound> _music, _title;
};

}
