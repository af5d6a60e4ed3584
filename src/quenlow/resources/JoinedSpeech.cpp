#include "resources/JoinedSpeech.h"

#include "engine/Clip.h"

#include <algorithm>
#include <cstdlib>

namespace Quenlow {

namespace {

bool IsAudible(std::int16_t sample) {
    constexpr int Faintest = 32; // -60 dB
    return std::abs(sample) > Faintest;
}

/// Puts a word behind what was said so far, with one channel, and as fast as that.
void Append(std::vector<std::int16_t>& speech, int rate, const Engine::Clip& word, bool isFirst, bool isLast) {
    const std::vector<std::int16_t>& samples = word.Samples();
    const auto begin = isFirst ? samples.begin() : std::find_if(samples.begin(), samples.end(), IsAudible);
    const auto end = isLast ? samples.end() : std::find_if(samples.rbegin(), samples.rend(), IsAudible).base();
    const size_t channels = size_t(word.Channels()), first = size_t(begin - samples.begin()) / channels,
                 last = size_t(end - samples.begin()) / channels;
    if (last <= first)
        return;
    const double step = double(word.Rate()) / rate;
    for (double at = double(first); size_t(at) < last; at += step)
        speech.push_back(samples[size_t(at) * channels]);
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
        Append(speech, rate, *clip, clip == clips.front(), clip == clips.back());
    return speech.empty() ? nullptr : Make<Engine::Clip>(std::move(speech), 1, rate);
}

}
