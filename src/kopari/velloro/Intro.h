#pragma once

#include "framework/View.h"
#include "suite/KopWindow.h"
#include "velloro/VlPreferences.h"

namespace Quenlow {
class Sound;
}

namespace Velloro {

/// The activity's menu: the quiz, and the mall. It says the activity's name when the student comes from the front page.
class Intro : public Quenlow::View {
public:
    void Init(Kopari::KopWindow& owner, VlPreferences& options);

    void Purge() override;

private:
    void PlayTitle();

    Ref<VlPreferences> _options;
    Ref<Quenlow::Sound> _title;
};

}
