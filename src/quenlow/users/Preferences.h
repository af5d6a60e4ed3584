#pragma once

#include "host/ScanType.h"
#include "users/BasePreferences.h"
#include "users/EncryptedPreference.h"
#include "users/HubNews.h"

#include <algorithm>

namespace Quenlow {

/// What a student hears when scanning moves on.
enum class AuditoryCueType { None, Speech, Sound };

/// The make of a student's switches, which decides on the keys they send.
enum class ScanDevice { SwitchInterface, AbleNet };

enum class HighlightColorType { Yellow, Green, Red, Black };

/// How thick a frame around things is, in units of the screen.
enum class HighlightSizeType { Normal = 16, Large = 32, ExtraLarge = 48 };

enum class AvatarVoice { Boy, Girl, NotDetermined };

/// The settings that every student has in every program: scanning, highlight, volumes, password. Before somebody logs
/// in, and for the guest, they are the guest's. Each product derives its own set and adds its settings to the same
/// file.
class Preferences : public BasePreferences {
public:
    static constexpr int MaxAutoScanDelay = 8;
    static constexpr int MaxDebounce = 3;

    void Init(Quenlow::Window& window) { Init(&window); }
    /// A set without a window has no current user.
    void Init(Quenlow::Window* window);

    Quenlow::ScanType ScanType() const;
    void SetScanType(Quenlow::ScanType type);
    /// Seconds until the highlight moves on by itself, 1 to 8.
    int AutoScanDelay() const;
    void SetAutoScanDelay(int seconds);
    /// Seconds for which a switch is deaf after each press, 0 to 3.
    int Debounce() const;
    int DebounceActual() const { return Debounce(); }
    void SetDebounce(int seconds);
    ScanDevice ScanningDevice() const;
    void SetScanningDevice(ScanDevice device);

    AuditoryCueType AuditoryCue() const;
    void SetAuditoryCue(AuditoryCueType cue);
    /// Whether things are spoken when the pointer comes to them.
    bool AuditoryRollover() const { return _auditoryRollover->Value(); }
    void SetAuditoryRollover(bool speak) { _auditoryRollover->SetValue(speak); }

    HighlightColorType HighlightColor() const;
    void SetHighlightColor(HighlightColorType color);
    /// Stored for other programs of the student; the frames here have one size.
    HighlightSizeType HighlightSize() const;
    /// The colour in which scanning frames things.
    Color GetHighlightInformation() const;

    // In percent.
    int MusicVolume() const { return int(_musicVolume->Value()); }
    void SetMusicVolume(int volume) { _musicVolume->SetValue(std::clamp(volume, 0, 100)); }
    int SoundEffectsVolume() const { return int(_soundEffectsVolume->Value()); }
    void SetSoundEffectsVolume(int volume) { _soundEffectsVolume->SetValue(std::clamp(volume, 0, 100)); }
    int SpeechVolume() const { return 100; }

    /// What the student types to log in; empty for none.
    QString Password() const { return _password->Value(); }
    void SetPassword(const QString& password) { _password->SetValue(password); }
    QString Gender() const { return _gender->Value(); }
    void SetGender(const QString& gender) { _gender->SetValue(gender); }
    Quenlow::AvatarVoice AvatarVoice() const;
    void SetAvatarVoice(Quenlow::AvatarVoice voice);
    /// The on-screen keyboard always comes up; the stored wish is only kept.
    bool VirtualKeyboard() const { return true; }
    void SetVirtualKeyboard(bool wanted) { _virtualKeyboard->SetValue(wanted); }

    /// The student's id on the hub; empty for a student whom the hub doesn't know.
    const Ref<StringPreference>& Hub_StudentId() const { return _hubStudentId; }
    /// Whether there are changes that may not have reached the hub.
    bool HubDirty = false;
    /// What is new in the row of the settings that every program has, and in that of this program's own.
    HubNews CommonNews() { return {*this, "hub_last_user_pref_save", "hub_news_user_pref"}; }
    HubNews ProgramNews() { return {*this, "hub_last_software_pref_save", "hub_news_software_pref"}; }

    /// Notes what was changed of the settings that the hub keeps, and sends it there.
    QString Save(bool force = false) override;

private:
    /// Makes a setting that every program has. The hub keeps those in a row of their own.
    template <class P, class Default>
    Ref<P> Common(const QString& key, const Default& defaultValue);
    /// Makes a setting that stays in this file.
    template <class P, class Default>
    Ref<P> Local(const QString& key, const Default& defaultValue);

    Ref<StringPreference> _hubStudentId, _scanType, _scanDevice, _auditoryCue, _highlightColor, _highlightSize, _gender,
        _avatarVoice;
    Ref<LongPreference> _autoScanDelay, _debounce, _musicVolume, _soundEffectsVolume;
    Ref<BoolPreference> _auditoryRollover, _virtualKeyboard;
    Ref<EncryptedPreference> _password;
    std::vector<Ref<Preference>> _common;
};

}
