#include "results/ResultSound.h"

#include "host/XmlUtils.h"
#include "resources/Sound.h"
#include "results/XmlDataRepository.h"

namespace Quenlow {

Ref<Sound> ResultSound::Load(View& view) const {
    return XmlDataRepository::LoadSound(view, FileIdentifier);
}

pugi::xml_node ResultSound::Serialize(pugi::xml_node parent) const {
    const pugi::xml_node element = ResultItem::Serialize(parent);
    if (!FileIdentifier.isEmpty())
        XmlUtils::SetAttribute(element, "filename", FileIdentifier);
    return element;
}

void ResultSound::Deserialize(const pugi::xml_node& element) {
    ResultItem::Deserialize(element);
    FileIdentifier = XmlUtils::GetAttribute(element, "filename");
}

}
