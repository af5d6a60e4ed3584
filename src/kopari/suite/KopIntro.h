#pragma once

#include "framework/View.h"
#include "suite/KopWindow.h"

namespace Kopari {

/// The front page: the title, a large button for each activity that the student has, and the menu.
class KopIntro : public Quenlow::View {
public:
    /// While somebody is logging in, it shows only the title.
    void Init(KopWindow& owner, bool loggingIn);

    void Purge() override;

private:
    void AddActivities(KopWindow& window);
    void AddVersion();

    Ref<Quenlow::Sound> _title;
};

}
