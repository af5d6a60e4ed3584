/*
 * Ties the activity's settings to the suite's preferences, each under a fixed key and with a
 * default. Stored numbers that stand for a choice are checked when they are read, not when they
 * are loaded.
 */
#include "lumbrey/LuPreferences.h"

#include "lumbrey/CurrencyPreferences.h"

namespace Lumbrey {

void LuPreferences::Init(Kopari::KopPreferences& suite) {
    _suite = &suite;
    _simpleMode = suite.Setting<BoolPreference>("Simple", false);
    _sortLevel = suite.Setting<LongPreference>("SortLevel", 0);
    _matchContainer = suite.Setting<LongPreference>("MatchContainer", 0);
    _matchLevel = suite.Setting<LongPreference>("MatchLevel", 0);
    // The default is the same 1 that VendingActivity falls back to; change them together.
    _vendingActivity = suite.Setting<LongPreference>("VendingActivity", 1);
    _coinRotation = suite.Setting<BoolPreference>("CoinRotation", true);
    _coinOverlap = suite.Setting<BoolPreference>("CoinOverlap", true);
    _allowSkips = suite.Setting<BoolPreference>("AllowSkips", true);
    _sortAnimation = suite.Setting<BoolPreference>("SortAnimation", true);
    _offscreenAnim = suite.Setting<BoolPreference>("OffscreenAnim", true);
    _distractors = suite.Setting<BoolPreference>("Distractors", false);
    Make<CurrencyPreferences>(suite);
}

// Both ends count as valid: with a highest of 3, a stored 3 stays and 4 gives the fallback. The
// comparison comes before the conversion to int, so a huge number can't be cut down to one that
// looks valid.
int LuPreferences::WithinOr(int otherwise, const LongPreference& stored, int highest) {
    const auto value = stored.Value();
    return value >= 0 && value <= highest ? int(value) : otherwise;
}

}
