#pragma once

#include "hub/HubRecords.h"

#include <map>

namespace Quenlow {

/// What the students of an account are called on its devices, where a name is that of a folder, and nobody else's.
class StudentNames {
public:
    /// The name as a folder can have it, and a keyboard. On the web it may have come with tabs, with accents beside
    /// their letters, or with another apostrophe.
    static QString Here(const QString& name);
    /// All names of an account, by the students' ids. Of those who are called alike, the first one who was entered has
    /// the name alone, and the others are "Emma2" and "Emma3". Whose name was deleted by mistake is "2", and can go on.
    static std::map<QString, QString> Of(std::vector<HubResultStudent> students);
};

}
