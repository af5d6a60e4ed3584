#pragma once

#include "resources/SpeechResource.h"

#include <vector>

namespace Quenlow {

/// Words that were recorded one by one and are played as one recording. With the short silence between sounds that
/// follow each other, "twenty cents" is easily taken for "twenty-eight cents".
class JoinedSpeech : public SpeechResource {
public:
    /// Without a text it reads as its words do.
    void Init(std::vector<Ref<SpeechResource>> words, TextResource* text = nullptr);

    const std::vector<Ref<SpeechResource>>& Words() const { return _words; }

    bool IsValid() const override;
    Ref<Engine::Clip> AudioSource() const override;

private:
    std::vector<Ref<SpeechResource>> _words;
};

}
