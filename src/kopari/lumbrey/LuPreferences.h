#pragma once

#include "suite/KopPreferences.h"

namespace Lumbrey {

using Quenlow::BoolPreference;
using Quenlow::LongPreference;
using Quenlow::Ref;

/// What a teacher chooses for a student in this activity, and how far the student has come. It all lives in the suite's
/// file.
class LuPreferences : public Quenlow::Object {
public:
    void Init(Kopari::KopPreferences& suite);

    /// Coins only show the side that tells them apart, and lie upright.
    const Ref<BoolPreference>& SimpleMode() const { return _simpleMode; }
    /// Whether the sum is shown and spoken when all coins are sorted.
    const Ref<BoolPreference>& SortAnimation() const { return _sortAnimation; }
    const Ref<LongPreference>& SortLevel() const { return _sortLevel; }
    const Ref<LongPreference>& MatchLevel() const { return _matchLevel; }

    /// What the coins are put into: 0 bank, 1 box, 2 pig, 3 purse. A stored number that makes no sense reads as 0.
    int MatchContainer() const { return WithinOr(0, *_matchContainer, 3); }
    void SetMatchContainer(int container) { _matchContainer->SetValue(container); }
    /// 0 simple, 1 normal, 2 advanced. A stored number that makes no sense reads as 1.
    int VendingActivity() const { return WithinOr(1, *_vendingActivity, 2); }
    void SetVendingActivity(int activity) { _vendingActivity->SetValue(activity); }

    /// Students answer as many problems in each game as in all quizzes of the suite.
    int SortProblems() const { return _suite->QuizProblems(); }
    int MatchProblems() const { return _suite->QuizProblems(); }
    int VendingProblems() const { return _suite->QuizProblems(); }

    // No game acts on these, but they belong to the file that students' devices and the hub share.
    const Ref<BoolPreference>& CoinRotation() const { return _coinRotation; }
    const Ref<BoolPreference>& CoinOverlap() const { return _coinOverlap; }
    const Ref<BoolPreference>& AllowSkips() const { return _allowSkips; }
    const Ref<BoolPreference>& OffscreenAnim() const { return _offscreenAnim; }
    const Ref<BoolPreference>& Distractors() const { return _distractors; }

    void Save() { _suite->Save(true); }

    /// Whether the menu has said the activity's title since the student came from the front page.
    bool PlayedSplashScreen = false;

private:
    static int WithinOr(int otherwise, const LongPreference& stored, int highest);

    Ref<Kopari::KopPreferences> _suite;
    Ref<BoolPreference> _simpleMode, _sortAnimation;
    Ref<BoolPreference> _coinRotation, _coinOverlap, _allowSkips, _offscreenAnim, _distractors;
    Ref<LongPreference> _sortLevel, _matchLevel, _matchContainer, _vendingActivity;
};

}
