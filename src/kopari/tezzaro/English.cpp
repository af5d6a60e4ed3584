/*
 * Builds the credits from the title, the version and a list of roles on the first call, and
 * answers the same object ever after, so callers may hold on to the reference.
 */
#include "tezzaro/English.h"

namespace Tezzaro {

const Kopari::Credits& English::AboutCredits() {
    static const Kopari::Credits credits =
        Kopari::MakeCredits(Title(), Version(),
                            {{"producer", "Quenlow Company"},
                             {"design", "the cash register", "customers and their money", "the keypad"},
                             {"software engineer", "Quenlow Company"},
                             {"installer", "Quenlow Company"},
                             {"graphics", "Quenlow Company"},
                             {"© 2026", "Quenlow Company"}});
    return credits;
}

}
