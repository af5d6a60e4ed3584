/*
 * Carries settings between two preference stores and plain fields that a game can read and change
 * freely. Reading also remembers both stores weakly, and saving writes to those same two; a
 * detached copy remembers neither, so saving it changes nothing.
 */
#include "lumbrey/MoneyOptions.h"

#include "lumbrey/CurrencyPreferences.h"

namespace Lumbrey {

void MoneyOptions::SetFromPreferences(Kopari::KopPreferences& suite, LuPreferences& activity) {
    _suite = &suite;
    _activity = &activity;
    MoneySet = Quenlow::Make<CurrencyPreferences>(suite)->MoneySet();
    SimpleMode = activity.SimpleMode()->Value();
    CoinRotation = activity.CoinRotation()->Value();
    CoinOverlap = activity.CoinOverlap()->Value();
    Problems = suite.QuizProblems();
    // ViewId has to be right before this runs: it decides which preference stands behind Level. On
    // a page other than these three Level is 0, and Save leaves the level preferences alone.
    Level = ViewId == PageId::Sort      ? activity.SortLevel()->Value()
            : ViewId == PageId::Match   ? activity.MatchLevel()->Value()
            : ViewId == PageId::Vending ? activity.VendingActivity()
                                        : 0;
}

void MoneyOptions::Save() {
    const Ref<Kopari::KopPreferences> suite = _suite.Lock();
    const Ref<LuPreferences> activity = _activity.Lock();
    if (!suite || !activity)
        return;
    Quenlow::Make<CurrencyPreferences>(*suite)->SetMoneySet(MoneySet);
    activity->SimpleMode()->SetValue(SimpleMode);
    activity->CoinRotation()->SetValue(CoinRotation);
    activity->CoinOverlap()->SetValue(CoinOverlap);
    if (ViewId == PageId::Sort)
        activity->SortLevel()->SetValue(Level);
    else if (ViewId == PageId::Match)
        activity->MatchLevel()->SetValue(Level);
    else if (ViewId == PageId::Vending)
        activity->SetVendingActivity(int(Level));
    suite->Save();
}

MoneyOptions MoneyOptions::Copy() const {
    MoneyOptions copy = *this;
    copy._suite = nullptr;
    copy._activity = nullptr;
    return copy;
}

}
