/*
 * Replaces the wording of the given texts by a culture's translation, and leaves them as they are
 * when there is no catalogue or its document can't be had.
 */
#include "lumbrey/LanguageResources.h"

#include "files/XmlDocument.h"
#include "lumbrey/Extensions.h"
#include "resources/SystemLanguage.h"

namespace Lumbrey {

using namespace Quenlow;

void LanguageResources::LoadResources(ResourceFile& resources, const QString& culture, const TextTable& texts) {
    // The culture "fr-CA" leads to "Languages/fr-CA.lang".
    const QString name = "Languages/" + culture + ".lang";
    if (texts.empty() || !resources.VerifyResourceExists(name, "language.xml"))
        return;
    if (const Ref<XmlDocument> document = Extensions::GetXmlDocument(resources, name, "language.xml"))
        SystemLanguage::Translate(texts, LanguageId::UserLanguage, document->Root());
}

}
