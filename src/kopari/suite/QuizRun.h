#pragma once

#include "results/Results.h"

namespace Quenlow {
class TextResource;
}

namespace Kopari {

class KopProgress;
class KopView;

/// One run of a quiz: a dot on the page for each problem, and the student's answers. Each is stored at once, should the
/// program end now; those of the guest are forgotten.
class QuizRun : public Quenlow::Object {
public:
    void Init(KopView& page, const Quenlow::TextResource& activity);

    /// The number of the current problem, from 1.
    int Position() const { return _results->Problems + 1; }
    /// Notes an answer as it stands in the results.
    void Answer(const QString& text, bool correct);
    /// Goes on to the next problem. False after the last one: then the student sees and hears how it went.
    bool GoOn();
    /// The quiz is over, or the student stops.
    void Save();

private:
    Quenlow::Weak<KopView> _page;
    Quenlow::Ref<KopProgress> _progress;
    Quenlow::Ref<Quenlow::Results> _results;
};

}
