/*
 * Points a sound at a resource file or at a path on disk, and fetches the clip from whichever it
 * was given.
 */
#include "resources/SpeechResource.h"

#include "engine/Clip.h"
#include "resources/ResourceFile.h"

namespace Quenlow {

void SoundResource::Init(ResourceFile* file, const QString& folder, const QString& name, SoundType type) {
    Resource::Init(file, folder, name);
    _type = type;
}

void SoundResource::Init(const QString& path, SoundType type) {
    Init(nullptr, "", path, type);
}

Ref<Engine::Clip> SoundResource::AudioSource() const {
    if (File())
        return File()->GetSound(*this);
    // An empty name gives null without trying to load anything.
    return Filename().isEmpty() ? nullptr : Engine::Clip::Load('/' + FullPathname());
}

void SpeechResource::Init(ResourceFile* file, const QString& folder, const QString& name, TextResource* text) {
    SoundResource::Init(file, folder, name, SoundType::Speech);
    // A null text is replaced here by the empty one.
    _text = text ? Ref<TextResource>(text) : TextResource::Empty();
}

}
