#pragma once

#include "framework/View.h"
#include "suite/KopWindow.h"
#include "tezzaro/TzPreferences.h"

namespace Quenlow {
class Sound;
}

namespace Tezzaro {

/// The activity's menu: the register to practise at, and the quiz. It begins with music when the student comes from the
/// front page.
class Intro : public Quenlow::View {
public:
    void Init(Kopari::KopWindow& owner, TzPreferences& options);

    void Purge() override;

private:
    void PlayTitle();

    Ref<TzPreferences> _options;
    Ref<Quenlow::Sound> _music;
};

}
