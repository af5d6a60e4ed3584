/*
 * Runs a round of sales: each answer goes to the QuizRun, which then decides whether another
 * customer comes or the page closes.
 */
#include "tezzaro/Quiz.h"

#include "suite/QuizRun.h"
#include "tezzaro/English.h"

namespace Tezzaro {

void Quiz::Init(Quenlow::Window& owner, TzPreferences& options) {
    ChangeView::Init(owner, options);
    _run = Quenlow::Make<Kopari::QuizRun>(*this, *English::Title());
}

void Quiz::OnStart() {
    if (DrawSale())
        EnterSubPage(SubPage::CashBack);
}

void Quiz::OnChangeGiven() {
    // An answer is right only when it matches the change to the cent.
    _run->Answer(DescribeAnswer(Sale().Change(), AmountEntered()), AmountEntered() == Sale().Change());
}

void Quiz::OnChangeBackFinish() {
    RemoveMoney();
    if (!_run->GoOn())
        OnExit();
    else if (DrawSale())
        QueueSubPage(SubPage::CashBack);
}

void Quiz::OnExit() {
    // Saved on every way out, whether the run is over or the student leaves early.
    _run->Save();
    ChangeView::OnExit();
}

}
