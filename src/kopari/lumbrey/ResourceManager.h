#pragma once

#include "resources/ResourceFile.h"

namespace Lumbrey {

/// Chooses among catalogues of the same kind, one for each language or set of money. They lie side by side in a folder;
/// an index beside it names them. One that lacks a certain document is no use, and the default stands in for it.
class ResourceManager : public Quenlow::Object {
public:
    using ResourceFile = Quenlow::ResourceFile;

    void Init() {}

    /// Throws when not even the default catalogue is complete.
    void Load(ResourceFile& defaultResource);
    const Quenlow::Ref<ResourceFile>& DefaultResource() const { return _default; }
    /// The catalogue of that name, or the default one.
    Quenlow::Ref<ResourceFile> FindResource(const QString& name);
    /// All that the index names, as far as they are there.
    std::vector<Quenlow::Ref<ResourceFile>> ListResources();

    virtual bool VerifyResource(ResourceFile& resources) { return bool(GetDataFile(resources)); }
    /// The document that each catalogue must have; null when it is missing or damaged.
    Quenlow::Ref<Quenlow::XmlDocument> GetDataFile(ResourceFile& resources);

protected:
    /// Sets the three names below.
    virtual void InializeResourceFilenames() = 0;

    /// The document, with its folder; where the catalogues lie; and the ending of their names.
    QString DataFile, ResourcePath, ResourceExtension;

private:
    /// Null when there is no such catalogue with the document in it.
    Quenlow::Ref<ResourceFile> Open(const QString& name) const;

    Quenlow::Ref<ResourceFile> _default;
};

}
