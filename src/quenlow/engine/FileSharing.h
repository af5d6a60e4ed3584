#pragma once

#include <QString>

namespace Quenlow::Engine {

/// Hands a file over to another program of the device. False when none takes it.
class FileSharing {
public:
    /// Shows it, in the program made for such files.
    static bool Open(const QString& filename);
    /// Lets people choose where to send it.
    static bool Share(const QString& filename, const QString& message);
};

}
