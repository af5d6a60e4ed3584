#pragma once

#include "results/ResultItem.h"

namespace Quenlow {

class Sound;
class View;

/// An answer that was spoken and recorded.
class ResultSound : public ResultItem {
public:
    void Init() {}
    void Init(const QString& text, Sound* sound);

    /// Names the recording; empty when there is none.
    QString FileIdentifier;
    /// The recording, ready to be played; null when there is none, or it can't be read.
    Ref<Sound> Load(View& view);
    void Play(View& view);
    /// Ends the recording and gives back its memory.
    void Purge();
    /// Deletes the recording.
    void Delete();

    const char* Tag() const override { return "sound"; }
    pugi::xml_node Serialize(pugi::xml_node parent) const override;
    void Deserialize(const pugi::xml_node& element) override;

protected:
    ~ResultSound() override;

private:
    Ref<Sound> _sound;
};

}
