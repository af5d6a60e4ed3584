/*
 * Keeps the teacher's choices as suite settings and checks the stored numbers when they are read.
 * Init must come first, as it fetches the settings that the other methods use.
 */
#include "velloro/VlPreferences.h"

#include "files/Error.h"

namespace Velloro {

namespace {

// The eight lowest bits, one for each store flag.
constexpr Shops AllStores = Shops::fromInt(255);

}

void VlPreferences::Init(Kopari::KopPreferences& suite) {
    _suite = &suite;
    _activeStores = suite.Setting<LongPreference>("ActiveStores", AllStores.toInt());
    _shopMode = suite.Setting<LongPreference>("ShopMode", DefaultListSize);
    _listOnly = suite.Setting<BoolPreference>("ListOnly", true);
    _quizExactAmount = suite.Setting<BoolPreference>("QuizExactAmount", true);
    _quiz20OrLess = suite.Setting<BoolPreference>("Quiz20OrLess", false);
}

Shops VlPreferences::OpenStores() {
    // Drops bits beyond the eight flags: 259 reads as 3, while 256 reads as 0 and so opens all
    // stores.
    const Shops open = Shops::fromInt(int(_activeStores->Value() & AllStores.toInt()));
    if (open)
        return open;
    SetOpenStores(AllStores);
    Quenlow::Error::WriteLine("Velloro had all stores unselected, resetting to all!");
    return AllStores;
}

void VlPreferences::SetOpenStores(Shops stores) {
    _activeStores->SetValue(stores.toInt());
}

int VlPreferences::ListSize() const {
    const qint64 stored = _shopMode->Value();
    // The stored number itself isn't corrected: 0 or 7 reads as 3 but stays in the settings.
    return stored >= 1 && stored <= LongestList ? int(stored) : DefaultListSize;
}

}
