/*
 * Opens catalogues by name and falls back on the default one when the wanted one is absent or
 * fails VerifyResource. Load must run first: it has the subclass set the names that paths are
 * built from, and keeps the default that the searches use.
 */
#include "lumbrey/ResourceManager.h"

#include "files/Error.h"
#include "files/XmlUtils.h"
#include "lumbrey/Extensions.h"
#include "resources/XmlResource.h"

#include <stdexcept>

namespace Lumbrey {

using namespace Quenlow;

void ResourceManager::Load(ResourceFile& defaultResource) {
    // Must precede the check, which looks for DataFile.
    InializeResourceFilenames();
    if (!VerifyResource(defaultResource))
        throw std::runtime_error("Missing resources");
    _default = &defaultResource;
}

Ref<ResourceFile> ResourceManager::Open(const QString& name) const {
    const Ref<ResourceFile> resources =
        Make<ResourceFile>(QStringLiteral("%1/%2.%3").arg(ResourcePath, name, ResourceExtension));
    return resources->VerifyResourceExists("", DataFile) ? resources : nullptr;
}

Ref<ResourceFile> ResourceManager::FindResource(const QString& name) {
    const Ref<ResourceFile> resources = Open(name);
    // Open only finds that the document exists; VerifyResource, unless overridden, also needs it
    // to load.
    return resources && VerifyResource(*resources) ? resources : _default;
}

std::vector<Ref<ResourceFile>> ResourceManager::ListResources() {
    std::vector<Ref<ResourceFile>> found;
    const Ref<XmlDocument> index = Extensions::GetXmlDocument(*_default, "", ResourcePath + ".xml");
    if (!index)
        return found;
    // An entry counts as soon as its document exists. The index's order is kept, and
    // VerifyResource isn't asked.
    for (const pugi::xml_node& entry : index->Root().children())
        if (const Ref<ResourceFile> resources = Open(XmlUtils::GetAttribute(entry, "file")))
            found.push_back(resources);
    return found;
}

Ref<XmlDocument> ResourceManager::GetDataFile(ResourceFile& resources) {
    if (!resources.VerifyResourceExists("", DataFile))
        return nullptr;
    const Ref<XmlDocument> document = Make<XmlResource>(&resources, "", DataFile)->Document();
    if (!document)
        Error::WriteLine("Corrupt or missing resource file");
    return document;
}

}
