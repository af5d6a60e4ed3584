#pragma once

#include "resources/ResourceFile.h"

namespace Lumbrey {

/// Other languages than English for what the activity says to students.
struct LanguageResources {
    /// Takes the wording of the texts from the culture's catalogue below "Languages", if there is one.
    static void LoadResources(Quenlow::ResourceFile& resources, const QString& culture,
                              const Quenlow::TextTable& texts);
};

}
