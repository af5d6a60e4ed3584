#include "lumbrey/LuPreferences.h"

namespace Lumbrey {

void LuPreferences::Init(Kopari::KopPreferences& suite) {
    _simpleMode = suite.Setting<BoolPreference>("Simple", false);
    _sortLevel = suite.Setting<LongPreference>("SortLevel", 0);
    _matchContainer = suite.Setting<LongPreference>("MatchContainer", 0);
    _matchLevel = suite.Setting<LongPreference>("MatchLevel", 0);
    _vendingActivity = suite.Setting<LongPreference>("VendingActivity", 1);
    _sortAnimation = suite.Setting<BoolPreference>("SortAnimation", true);
    // Nothing acts on these, but they belong to the file that students' devices and the hub share.
    for (const char* key : {"CoinRotation", "CoinOverlap", "AllowSkips", "OffscreenAnim"})
        suite.Setting<BoolPreference>(key, true);
    suite.Setting<BoolPreference>("Distractors", false);
    suite.Setting<Quenlow::StringPreference>("MoneySet", "US");
}

int LuPreferences::WithinOr(int otherwise, const LongPreference& stored, int highest) {
    const auto value = stored.Value();
    return value >= 0 && value <= highest ? int(value) : otherwise;
}

}
