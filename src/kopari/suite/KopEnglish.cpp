/*
 * Builds the lines of the About box from title, version and groups, once for the whole run.
 */
#include "suite/KopEnglish.h"

namespace Kopari {

using namespace Quenlow;

Credits MakeCredits(TextResource* title, TextResource* version, const std::vector<QStringList>& groups) {
    Credits credits{title, version};
    for (const QStringList& group : groups) {
        // A group of two strings adds three lines: an empty one, the heading and the name.
        credits.push_back(TextResource::Empty());
        for (const QString& line : group)
            credits.push_back(Make<TextResource>(line));
    }
    return credits;
}

const Credits& KopEnglish::AboutCredits() {
    // The first call builds the list; later ones return the same object, so callers may keep the
    // reference.
    static const Credits credits = MakeCredits(
        Title(), Version(),
        {{"design", "pages and words", "coins and notes", "sounds and music", "switch scanning", "letters and colours"},
         {"graphics", "Quenlow Company"},
         {"narration", "Kokoro, with the voice Heart"},
         {"software engineer", "Quenlow Company", "built with Qt"},
         {"quality assurance", "teachers", "students", "their families"},
         {"2026", "Quenlow Company"}});
    return credits;
}

}
