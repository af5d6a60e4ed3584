#pragma once

#include "framework/View.h"
#include "tezzaro/TzPreferences.h"

namespace Quenlow {
class Button;
class Sound;
class SpeechResource;
class SpriteResource;
}

namespace Tezzaro {

/// The activity's menu: the register to practise at, and the quiz. It begins with music when the student comes from the
/// front page.
class Intro : public Quenlow::View {
public:
    void Init(Quenlow::Window& owner, TzPreferences& options);

    void Purge() override;

private:
    Ref<Quenlow::Button> AddButton(const Ref<Quenlow::SpriteResource>& picture,
                                   const Ref<Quenlow::SpeechResource>& name, const Quenlow::CommandInfo& command);
    void PlayTitle();

    Ref<TzPreferences> _options;
    Ref<Quenlow::Sound> _music;
};

}
