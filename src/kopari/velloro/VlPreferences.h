#pragma once

#include "suite/KopPreferences.h"
#include "velloro/QuizProblem.h"
#include "velloro/StoreInfo.h"

namespace Velloro {

using Quenlow::BoolPreference;
using Quenlow::LongPreference;

/// What a teacher chooses for a student in this activity. It lives in the suite's file.
class VlPreferences : public Quenlow::Object {
public:
    static constexpr int DefaultListSize = 3;
    static constexpr int LongestList = 6;

    void Init(Kopari::KopPreferences& suite);

    /// The stores of the mall. When all were closed, all open again.
    Shops OpenStores();
    void SetOpenStores(Shops stores);
    /// How many things stand on a shopping list. A stored number that makes no sense reads as the default.
    int ListSize() const;
    /// The number as it is stored.
    const Ref<LongPreference>& ShopMode() const { return _shopMode; }
    /// Only what stands on the list may be bought.
    const Ref<BoolPreference>& ListOnly() const { return _listOnly; }
    const Ref<BoolPreference>& QuizExactAmount() const { return _quizExactAmount; }
    const Ref<BoolPreference>& Quiz20OrLess() const { return _quiz20OrLess; }
    QuizRules Quiz() const { return {_quizExactAmount->Value(), _quiz20OrLess->Value()}; }

    void Save() { _suite->Save(true); }

    /// Whether the menu has said the activity's title since the student came from the front page.
    bool PlayedSplashScreen = false;
    /// What was asked last in quizzes, so that it isn't asked again soon.
    std::deque<int> RecentAmounts;

private:
    Ref<Kopari::KopPreferences> _suite;
    Ref<LongPreference> _activeStores, _shopMode;
    Ref<BoolPreference> _listOnly, _quizExactAmount, _quiz20OrLess;
};

}
