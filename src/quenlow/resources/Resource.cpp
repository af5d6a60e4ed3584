/*
 * Takes folder and filename apart once, in Init, and keeps the paths made from them: one with the
 * ending, for messages and files on disk, and one without it, for packaged assets. Whether a
 * catalogue was given decides which of them IsValid looks up.
 */
#include "resources/Resource.h"

#include "engine/Assets.h"
#include "resources/ResourceFile.h"

#include <QFileInfo>

namespace Quenlow {

Resource::Resource() = default;
Resource::~Resource() = default;

void Resource::Init(ResourceFile* file, const QString& folder, const QString& filename) {
    _file = file;
    const QString name = ResourceFile::NativePath(filename);
    const qsizetype slash = name.lastIndexOf('/');
    // "Icons" and "Small\help.png" give the folder "Icons/Small" and the filename "help.png".
    // Without a slash the position is -1, so nothing is added to the folder and the whole name is
    // kept.
    _folder = ResourceFile::Join(ResourceFile::NativePath(folder), name.left(std::max<qsizetype>(slash, 0)));
    _filename = name.mid(slash + 1);
    // Only the last ending goes: "a.b.png" becomes "a.b". A name without a dot stays whole,
    // because left(-1) returns all of it.
    _assetName = _filename.left(_filename.lastIndexOf('.'));
    const auto below = [this](const QString& root, const QString& last) {
        return ResourceFile::Join(ResourceFile::Join(root, _folder), last);
    };
    _fullPathname = below(file ? file->FullPathname() : QString(), _filename);
    _assetPath = below(file ? file->Folder() : QString(), _assetName);
}

bool Resource::IsValid() const {
    return _file ? Engine::Assets::Has(_assetPath) : !DiskPath().isEmpty();
}

QString Resource::DiskPath() const {
    // The path lost the "/" that it may have begun with.
    for (const QString& path : {'/' + _fullPathname, _fullPathname})
        if (QFileInfo(path).isFile())
            return path;
    return {};
}

}
