/*
 * Turns the register of ChangeView into a quiz by overriding its steps for the start, the answer,
 * the end of a sale and the exit.
 */
#pragma once

#include "tezzaro/ChangeView.h"

namespace Kopari {
class QuizRun;
}

namespace Tezzaro {

/// Customer after customer waits for change, and every answer counts.
class Quiz : public ChangeView {
public:
    void Init(Quenlow::Window& owner, TzPreferences& options);

    bool IsQuiz() const override { return true; }
    void OnChangeGiven() override;
    void OnChangeBackFinish() override;

    // Empty until Init has made the run.
    const Ref<Kopari::QuizRun>& Run() const { return _run; }

protected:
    void OnStart() override;
    void OnExit() override;

private:
    Ref<Kopari::QuizRun> _run;
};

}
