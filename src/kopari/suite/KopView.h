#pragma once

#include "framework/View.h"
#include "host/CommandInfo.h"
#include "host/KeyInfo.h"
#include "suite/KopPreferences.h"
#include "suite/KopResources.h"

namespace Quenlow {
class MessageBox;
class NativeSprite;
class Sound;
}

namespace Kopari {

class Amount;
class KopSpeechBalloon;

/// A page that deals with money: it knows the pieces that the student works with, speaks in sentences that a balloon
/// shows as well, and plays one effect at a time.
class KopView : public Quenlow::View {
public:
    void Init(Quenlow::Window& owner);
    void Init(Quenlow::Window& owner, SpriteResource& backdrop);

    const Ref<KopPreferences>& Settings() const { return _settings; }
    bool UsCurrency() const { return _settings->UsCurrency(); }
    /// The pieces that are switched on at the moment.
    StudentMoney Currency() const { return _settings->Currency(); }

    /// "$ 1.05", "$ .25"
    static QString AmountToString(int cents);

    // Speech: queue clips and amounts, then play them. Each of them adds its words to the balloon unless told not to.
    Ref<Quenlow::Sound> QueueSpeech(SpeechResource& speech, bool skipText = false);
    /// A number from 0 ("nothing") to 99; no other is said.
    void QueueSpeechDigit(int number, bool skipText = false);
    void QueueSpeechAmount(int cents);
    /// The last queued sound, whose finish command comes when all has been said; null when nothing is queued.
    Ref<Quenlow::Sound> GetLastSoundInSpeechQueue() const;
    void PlaySpeech();
    /// The same with other words in the balloon.
    void PlaySpeech(const QString& label);
    void StopSpeech();
    /// What is said now tells the amount of a display. It ends when that changes, as it would go on with the old one.
    void SpeechTells(Amount& display);
    /// Comes from each display that shows another amount.
    void OnAmountChanged(const Amount& display);

    /// Plays an effect in place of the last one; the command comes at its end, also when it can't be heard.
    void PlayFx(SoundResource& effect, const Quenlow::CommandInfo& finish = {});
    void StopFx();
    /// How long the effect still sounds. Speech waits for its end.
    Quenlow::TimeSpan FxTimeLeft() const;

    /// Draws the eye to something: it grows a little and shrinks again.
    static void PulseSprite(Amount& display);
    static void PulseSprite(Quenlow::NativeSprite& sprite);

    /// Asks whether the student wants to stop, and queues the command if so. The question closes with the page. Whoever
    /// stays hears the request again that it has cut off.
    void AskToStop(const Quenlow::CommandInfo& yes);
    /// Tells the student that something isn't right, and says the clips one after another.
    void Warn(Quenlow::TextResource* text, const std::vector<Ref<SpeechResource>>& speech = {});

    /// A key that no control wanted; true when it was of use here.
    virtual bool OnKey(Quenlow::KeyInfo) { return false; }
    void OnActivate() override;
    void Purge() override;

protected:
    /// Below which point of the page the balloon stands.
    virtual double MiddleOfBalloon() const { return Width() / 2; }

private:
    Ref<KopPreferences> _settings;
    Ref<Quenlow::Sound> _fx;
    Ref<Quenlow::Sound> _speech;
    QString _speechText;
    Quenlow::Weak<Amount> _told;
    Ref<KopSpeechBalloon> _speechBalloon;
    Quenlow::Weak<Quenlow::MessageBox> _question;
    bool _isCutOff = false;
};

}
