#pragma once

#include "framework/Sprite.h"

namespace Quenlow {
class Sound;
class SpeechResource;
}

namespace Kopari {

/// The words that are being spoken, at the bottom of the page. It comes with the speech and goes with it; when speech
/// can't be heard, it stays long enough to be read. Below a dialog it waits until that has spoken.
class KopSpeechBalloon : public Quenlow::Sprite {
public:
    static constexpr Quenlow::TimeSpan FadeDuration = std::chrono::milliseconds(250);

    /// The command is queued on the page when the balloon is gone.
    void Init(Quenlow::View& view, Quenlow::SpeechResource& speech, const Quenlow::CommandInfo& finish = {});
    /// Without a sound it stays until it is purged.
    void Init(Quenlow::View& view, const QString& words, Quenlow::Sound* sound,
              const Quenlow::CommandInfo& finish = {});
    /// How wide a balloon with these words is.
    static int CalcCanvasWidth(const QString& words);

    void OnFrame() override;
    void Purge() override;

private:
    bool IsSpeaking() const;
    void Leave();

    Quenlow::Ref<Quenlow::Sound> _sound;
    Quenlow::CommandInfo _finish;
    /// When it may go at the earliest.
    Quenlow::TimeSpan _minWait{};
    bool _isShown = false, _started = false;
};

}
