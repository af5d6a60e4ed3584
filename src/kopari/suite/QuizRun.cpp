/*
 * Keeps the score of a quiz and moves its progress display. The position is derived from the
 * problem count in the results, so there is no second counter to keep in step: Answer comes first,
 * then GoOn looks at the position, and Save closes the run.
 */
#include "suite/QuizRun.h"

#include "controls/ModalDialog.h"
#include "host/Window.h"
#include "resources/JoinedSpeech.h"
#include "resources/Sound.h"
#include "suite/KopEnglish.h"
#include "suite/KopProgress.h"
#include "suite/KopView.h"
#include "suite/SpokenAmount.h"
#include "users/UserIcon.h"

namespace Kopari {

using namespace Quenlow;

void QuizRun::Init(KopView& page, const TextResource& activity) {
    _page = &page;
    _progress = Make<KopProgress>(page);
    _results = Make<Results>(page.Window()->User(), KopEnglish::Title()->Text(), activity.Text());
    _progress->SetValue(Position());
}

void QuizRun::Answer(const QString& text, bool correct) {
    _results->AddResponse(text, correct);
    _results->StoreAnswers();
}

bool QuizRun::GoOn() {
    // With a Max of 10, position 10 is still a problem to solve and 11 brings up the results.
    if (Position() <= _progress->Max()) {
        _progress->SetValue(Position());
        return true;
    }
    using Words = KopResources::Sounds::Feedback;
    // The sound needs the dialog as its owner; without one the run ends silently.
    if (const Ref<ModalDialog> table = _page->Window()->ViewResults(*_results, false)) {
        const int right = int(_results->Partial);
        const Ref<SpeechResource> answers = right == 1 ? Words::RightAnswer() : Words::RightAnswers();
        Make<Sound>(table, right == 0 ? Words::TryAgain()
                                      : Make<JoinedSpeech>(std::vector{SpokenAmount::Number(right), answers}))
            ->Play();
    }
    return false;
}

void QuizRun::Save() {
    if (_results->Problems > 0)
        _results->Save(true);
}

}
