#pragma once

#include "engine/Font.h"
#include "engine/Texture.h"

#include <QByteArray>
#include <QStringList>

#include <vector>

namespace Quenlow::Engine {

/// What a packaged file holds. `Any` is for asking whether there is something at all.
enum class AssetKind { Any, Picture, Sound, Font, Data, Video };

/// The files that are packaged with the program. They are found by path without ending and by kind, letter case
/// included, so that nobody needs to know how a picture is stored.
class Assets {
public:
    static bool Has(const QString& path, AssetKind kind = AssetKind::Any);
    /// The content of a file; null when there is none.
    static QByteArray Read(const QString& path, AssetKind kind);
    /// Where a file lies, for what reads it piece by piece; empty when there is none.
    static QString File(const QString& path, AssetKind kind);
    /// All pictures in a file, in order: nothing when there is no such file. Loaded once, and shared. Throws when the
    /// file isn't a picture.
    static std::vector<Ref<Picture>> Pictures(const QString& path);
    /// Null when there is none. A file beside it with "-Bold" at the end of its name holds its bold letters.
    static Ref<Engine::Font> Font(const QString& path);

    /// Forgets the pictures that nobody shows any more.
    static void UnloadUnused();

    /// Looks below these folders from now on, in this order.
    static void SetRoots(const QStringList& folders);
    /// Where the build and the installed program keep them.
    static QStringList DefaultRoots();
};

}
