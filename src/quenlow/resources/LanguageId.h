#pragma once

namespace Quenlow {

/// Which translation may change a text.
enum class LanguageId {
    /// None: names, and texts that come from users.
    DoNotLocalize = 0,
    /// That for the language of the device: texts for teachers.
    SystemLanguage = 1,
    /// That for the language chosen in the program: texts for students.
    UserLanguage = 2
};

}
