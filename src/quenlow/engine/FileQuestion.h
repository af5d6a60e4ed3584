#pragma once

#include <QString>

namespace Quenlow::Engine {

/// What the system's dialog for files is to ask for.
struct FileQuestion {
    enum class Kind { File, Folder, Save };

    Kind kind;
    /// A description, "|", and the patterns: "Image Files (*.jpg, *.png)|*.jpg;*.jpeg;*.png".
    QString filter;
    QString initialDirectory;
    /// What a file to save is called at first.
    QString filename;
};

}
