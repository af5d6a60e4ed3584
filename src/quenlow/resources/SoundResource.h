#pragma once

#include "resources/Resource.h"
#include "resources/SoundType.h"

namespace Quenlow {

namespace Engine {
class Clip;
}

/// Names a sound and tells what it is for.
class SoundResource : public Resource {
public:
    void Init(ResourceFile* file, const QString& folder, const QString& name, SoundType type);
    /// A file on disk.
    void Init(const QString& path, SoundType type);

    SoundType Type() const { return _type; }
    /// The sound itself, whole; null when there is none.
    virtual Ref<Engine::Clip> AudioSource() const;

private:
    SoundType _type = SoundType::None;
};

}
