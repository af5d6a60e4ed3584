#include "resources/JoinedSpeech.h"

#include "engine/Clip.h"

#include <algorithm>

namespace Quenlow {

namespace {

/// Puts a word behind what was said so far, with one channel, and as fast as that. The silence of 10 ms with which each
/// clip begins and ends overlaps the sound of the other, so that neither a hole nor a cut is heard.
void Append(std::vector<std::int16_t>& speech, int rate, const Engine::Clip& word) {
    const std::vector<std::int16_t>& samples = word.Samples();
    const size_t overlap = std::min(speech.size(), size_t(rate / 50)), channels = size_t(word.Channels());
    size_t to = speech.size() - overlap;
    const double step = double(word.Rate()) / rate;
    for (double at = 0; size_t(at) * channels < samples.size(); at += step, ++to) {
        const int sample = samples[size_t(at) * channels];
        if (to < speech.size())
            speech[to] = std::int16_t(std::clamp(speech[to] + sample, -32768, 32767));
        else
            speech.push_back(std::int16_t(sample));
    }
}

}

void JoinedSpeech::Init(std::vector<Ref<SpeechResource>> words, TextResource* text) {
    QString said;
    for (const Ref<SpeechResource>& word : words)
        said += word->Text()->NativeText();
    SpeechResource::Init(nullptr, "", "", text ? Ref<TextResource>(text) : Make<TextResource>(said));
    _words = std::move(words);
}

bool JoinedSpeech::IsValid() const {
    return std::ranges::all_of(_words, [](const Ref<SpeechResource>& word) { return word->IsValid(); });
}

Ref<Engine::Clip> JoinedSpeech::AudioSource() const {
    std::vector<Ref<Engine::Clip>> clips;
    for (const Ref<SpeechResource>& word : _words)
        if (const Ref<Engine::Clip> clip = word->AudioSource())
            clips.push_back(clip);
    if (clips.empty())
        return nullptr;
    const int rate = clips.front()->Rate();
    std::vector<std::int16_t> speech;
    for (const Ref<Engine::Clip>& clip : clips)
        Append(speech, rate, *clip);
    return speech.empty() ? nullptr : Make<Engine::Clip>(std::move(speech), 1, rate);
}

}
