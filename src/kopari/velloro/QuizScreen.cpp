/*
 * Asks one problem after the other: OnStart draws and shows it, and OnPay hands the answer to the
 * run and either starts again or leaves through OnExit, which saves the run first.
 */
#include "velloro/QuizScreen.h"

#include "suite/QuizRun.h"
#include "velloro/English.h"
#include "velloro/VlCommand.h"

namespace Velloro {

void QuizScreen::Init(Quenlow::Window& owner, VlPreferences& options) {
    TillScreen::Init(owner);
    _options = &options;
    _run = Quenlow::Make<Kopari::QuizRun>(*this, *English::Title());
}

void QuizScreen::OnStart() {
    const QuizProblem problem = QuizProblem::Draw(Currency(), _options->Quiz(), _options->RecentAmounts);
    AskFor(problem.Owed, problem.Money);
    SayOwed();
}

void QuizScreen::OnPay(int cents) {
    // Read once, so that the description and the verdict follow the same rules.
    const QuizRules rules = _options->Quiz();
    TakeHand();
    _run->Answer(DescribePayment(Owed(), cents, rules), IsPaid(Owed(), cents, rules));
    if (_run->GoOn())
        OnStart();
    else
        OnExit();
}

void QuizScreen::OnExit() {
    _run->Save();
    QueueCommand(VlCommand::LoadPage(Page::Intro));
}

}
