/*
 * Stores a recording through XmlDataRepository and writes only its identifier beside the text. The
 * sound itself is loaded on demand, held for the next time and let go by Purge.
 */
#include "results/ResultSound.h"

#include "files/Error.h"
#include "files/XmlUtils.h"
#include "resources/Sound.h"
#include "results/XmlDataRepository.h"

namespace Quenlow {

ResultSound::~ResultSound() = default;

void ResultSound::Init(const QString& text, Sound* sound) {
    ResultItem::Init(text);
    if (sound)
        FileIdentifier = XmlDataRepository::SaveSound(*sound);
}

Ref<Sound> ResultSound::Load(View& view) {
    // A sound that was destroyed in the meantime is loaded again instead of being handed out.
    if (!_sound || _sound->Destroyed())
        _sound = XmlDataRepository::LoadSound(view, FileIdentifier);
    return _sound;
}

void ResultSound::Play(View& view) {
    if (const Ref<Sound> sound = Load(view))
        sound->Play();
    else
        Error::WriteLine("Could not load sound");
}

void ResultSound::Purge() {
    // The member is emptied first, so the next Load fetches the recording afresh.
    if (const Ref<Sound> sound = std::exchange(_sound, nullptr))
        sound->Purge();
}

void ResultSound::Delete() {
    Purge();
    XmlDataRepository::DeleteSound(FileIdentifier);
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
