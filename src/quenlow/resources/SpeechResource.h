#pragma once

#include "resources/SoundResource.h"
#include "resources/TextResource.h"

namespace Quenlow {

/// Names recorded speech, and what it says.
class SpeechResource : public SoundResource {
public:
    void Init(ResourceFile* file, const QString& folder, const QString& name, TextResource* text = nullptr);

    /// The empty text when it wasn't told.
    const Ref<TextResource>& Text() const { return _text; }

private:
    Ref<TextResource> _text;
};

}
