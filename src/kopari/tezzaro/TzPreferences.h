#pragma once

#include "suite/KopPreferences.h"

namespace Tezzaro {

using Quenlow::BoolPreference;
using Quenlow::Ref;

/// What a teacher chooses for a student in this activity. It lives in the suite's file.
class TzPreferences : public Quenlow::Object {
public:
    void Init(Kopari::KopPreferences& suite) {
        _suite = &suite;
        _reverseKeypad = suite.Setting<BoolPreference>("ReverseKeypad", false);
        _calcOwnChangeBack = suite.Setting<BoolPreference>("CalcOwnChangeBack", false);
    }

    /// The keypad begins with 1 2 3 at the top, as on a telephone, instead of 7 8 9 as on a calculator.
    const Ref<BoolPreference>& ReverseKeypad() const { return _reverseKeypad; }
    /// The register shows what was paid and what is due, and the student works out the change.
    const Ref<BoolPreference>& CalcOwnChangeBack() const { return _calcOwnChangeBack; }

    void Save() { _suite->Save(true); }

    /// Whether the menu has said the activity's title since the student came from the front page.
    bool PlayedSplashScreen = false;

private:
    Ref<Kopari::KopPreferences> _suite;
    Ref<BoolPreference> _reverseKeypad, _calcOwnChangeBack;
};

}
