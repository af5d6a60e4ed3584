#pragma once

#include "core/Ref.h"

#include <QString>

namespace Quenlow {

class ResourceFile;

/// Names a picture, a sound, a document or a typeface: one that is packaged with the program, or a file on disk.
class Resource : public Object {
public:
    Resource();
    /// Without a resource file it is a file on disk. A folder may stand in either text.
    void Init(ResourceFile* file, const QString& folder, const QString& filename);

    /// The catalogue it belongs to; null for a file on disk.
    const Ref<ResourceFile>& File() const { return _file; }
    /// "Icons/Small"
    const QString& Folder() const { return _folder; }
    /// "help.png"
    const QString& Filename() const { return _filename; }
    /// For messages.
    const QString& FullPathname() const { return _fullPathname; }
    /// Without the ending: by this the packaged asset is found.
    const QString& AssetPath() const { return _assetPath; }
    const QString& AssetName() const { return _assetName; }

    /// Whether there is such an asset or file.
    virtual bool IsValid() const;
    virtual QString ToString() const { return _fullPathname; }

protected:
    ~Resource() override;

    /// Where a file on disk lies; empty when it isn't there.
    QString DiskPath() const;

private:
    Ref<ResourceFile> _file;
    QString _folder, _filename, _fullPathname, _assetPath, _assetName;
};

}
