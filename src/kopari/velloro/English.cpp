/*
 * Puts together the credits of the about box, once, on the first call.
 */
#include "velloro/English.h"

namespace Velloro {

const Kopari::Credits& English::AboutCredits() {
    // Kept inside the function so that Title() and Version() are first asked for when the credits
    // are needed, not at the start of the program; the reference handed out stays good from then
    // on.
    static const Kopari::Credits credits =
        Kopari::MakeCredits(Title(), Version(),
                            {{"producer", "Quenlow Company"},
                             {"design", "the mall and its stores", "shopping lists", "wallet and till"},
                             {"graphics", "goods and prices", "shop fronts"},
                             {"narration", "Kokoro, with the voice Heart"},
                             {"software engineer", "Quenlow Company"},
                             {"quality assurance", "students", "teachers"},
                             {"installer", "Quenlow Company"},
                             {"© 2026", "Quenlow Company"}});
    return credits;
}

}
