#pragma once

#include "velloro/TillScreen.h"
#include "velloro/VlPreferences.h"

namespace Kopari {
class QuizRun;
}

namespace Velloro {

/// One amount after the other is to be paid, and every answer counts.
class QuizScreen : public TillScreen {
public:
    void Init(Quenlow::Window& owner, VlPreferences& options);

protected:
    void OnStart() override;
    void OnPay(int cents) override;
    void OnExit() override;

private:
    Ref<VlPreferences> _options;
    Ref<Kopari::QuizRun> _run;
};

}
