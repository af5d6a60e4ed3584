/*
 * Keeps a student's common settings as text and numbers and offers them as enums and checked
 * ranges. Init makes the settings, and the getters and setters translate through tables in which
 * the first entry stands for unknown text. Settings fall into two groups for the hub: those in
 * _common, and the children without HubIgnoreKey, which are the program's own. Save compares both
 * groups with what was last marked as known, notes the changes as news, asks for an upload where
 * the hub is in use and then lets the base class save.
 */
#include "users/Preferences.h"

#include "files/Error.h"
#include "geometry/Colors.h"
#include "host/Window.h"
#include "users/HubSync.h"
#include "users/SystemPreferences.h"

namespace Quenlow {

namespace {

/// A value and the text that stands for it in the file.
template <class E>
struct Choice {
    E value;
    const char* text;
};

// The order of a table matters only for its first entry, which Read gives for text it doesn't
// find.
constexpr Choice<ScanType> ScanTypes[] = {
    {ScanType::Disabled, "Disabled"}, {ScanType::SingleSwitch, "Single"}, {ScanType::DoubleSwitch, "Double"}};
// AbleNet comes first here although it is second in the enum, because it is the fallback; Read and
// Write go by value, not by position.
constexpr Choice<ScanDevice> ScanDevices[] = {{ScanDevice::AbleNet, "AbleNet"},
                                              {ScanDevice::SwitchInterface, "SwitchInterface"}};
constexpr Choice<AuditoryCueType> AuditoryCues[] = {
    {AuditoryCueType::None, "None"}, {AuditoryCueType::Speech, "Speech"}, {AuditoryCueType::Sound, "Sound"}};
constexpr Choice<HighlightColorType> HighlightColors[] = {{HighlightColorType::Yellow, "Yellow"},
                                                          {HighlightColorType::Green, "Green"},
                                                          {HighlightColorType::Red, "Red"},
                                                          {HighlightColorType::Black, "Black"}};
constexpr Choice<HighlightSizeType> HighlightSizes[] = {{HighlightSizeType::Normal, "Normal"},
                                                        {HighlightSizeType::Large, "Large"},
                                                        {HighlightSizeType::ExtraLarge, "ExtraLarge"}};
// An unset voice is stored as an empty text, and unknown text counts as unset, too.
constexpr Choice<AvatarVoice> Voices[] = {
    {AvatarVoice::NotDetermined, ""}, {AvatarVoice::Boy, "boy"}, {AvatarVoice::Girl, "girl"}};

/// The value that the text stands for; the first of the table for any other text.
template <class E, size_t N>
E Read(const Choice<E> (&choices)[N], const QString& text) {
    for (const Choice<E>& choice : choices)
        if (text == choice.text)
            return choice.value;
    return choices[0].value;
}

// Stores the text of the value. A value that the table lacks leaves the setting as it was.
template <class E, size_t N>
void Write(const Choice<E> (&choices)[N], E value, StringPreference& setting) {
    for (const Choice<E>& choice : choices)
        if (value == choice.value)
            setting.SetValue(choice.text);
}

/// The stored number; one out of range is put right in the file, too.
int ReadInRange(LongPreference& setting, int min, int max) {
    // The minimum replaces values on either side: with a range of 1 to 8, a stored 12 becomes 1,
    // not 8. So a getter that calls this can change the set.
    if (setting.Value() < min || setting.Value() > max)
        setting.SetValue(min);
    return int(setting.Value());
}

// Unlike ReadInRange, this corrects nothing: a value out of range is only logged, and the setting
// keeps its old one.
void WriteInRange(LongPreference& setting, int value, int min, int max, const char* complaint) {
    if (value < min || value > max)
        Error::WriteLine(QString("GlobalPreferences.%1: %2").arg(complaint).arg(value));
    else
        setting.SetValue(value);
}

}

template <class P, class Default>
Ref<P> Preferences::Local(const QString& key, const Default& defaultValue) {
    const Ref<P> setting = Make<P>(*this, key, defaultValue);
    // Keeps the setting out of the list of the program's own settings that Save draws up.
    setting->HubIgnoreKey = true;
    return setting;
}

template <class P, class Default>
Ref<P> Preferences::Common(const QString& key, const Default& defaultValue) {
    // Goes through Local so that Save doesn't count the setting twice, once here and once as the
    // program's own.
    const Ref<P> setting = Local<P>(key, defaultValue);
    _common.push_back(setting);
    return setting;
}

void Preferences::Init(Quenlow::Window* window) {
    // The base comes first, since each setting made below registers with this set and reads its
    // value from it at once.
    BasePreferences::Init(window, Filename(), window ? window->User().Get() : nullptr);

    _hubStudentId = Local<StringPreference>("HubStudentId", "");
    _scanType = Common<StringPreference>("ScanType", "Disabled");
    _autoScanDelay = Common<LongPreference>("AutoScanDelay", 1);
    // Looks at the raw value, because AutoScanDelay() would turn the 0 into 1 and the sign that
    // scanning was off would be lost. _scanType must exist by now.
    if (_autoScanDelay->Value() == 0) {
        // Older files switched scanning off so.
        SetScanType(ScanType::Disabled);
        SetAutoScanDelay(1);
    }
    // No member holds these two; being in _common is enough for Save to watch them.
    Common<StringPreference>("Scan Next", "Right Arrow");
    Common<StringPreference>("Scan Select", "Enter Key");
    // Made without Local or Common, so its HubIgnoreKey stays false and Save counts it among the
    // program's own settings.
    _scanDevice = Make<StringPreference>(*this, "ScanDevice", "AbleNet");
    // The yes/no setting only supplies the default of the cue: true gives "Speech", false "None".
    // An AuditoryCue that is already stored wins.
    const bool speaks = Local<BoolPreference>("AuditoryScan", true)->Value();
    _auditoryCue = Common<StringPreference>("AuditoryCue", speaks ? "Speech" : "None");
    _auditoryRollover = Common<BoolPreference>("AuditoryRollover", false);
    _highlightColor = Common<StringPreference>("HighlightColor", "Yellow");
    _highlightSize = Common<StringPreference>("HighlightSize", "Normal");
    _debounce = Common<LongPreference>("Debounce", 0);
    _password = Common<EncryptedPreference>("UserPassword", "");
    _gender = Common<StringPreference>("Gender", "");
    _virtualKeyboard = Common<BoolPreference>("OnscreenKeyboard", false);
    _musicVolume = Common<LongPreference>("MusicVolume", 100);
    _soundEffectsVolume = Common<LongPreference>("SoundEffectsVolume", 100);
    _avatarVoice = Common<StringPreference>("avatar_voice", "");
    _hubStudentId->UsersInheritGuestValue = false;
    CommonNews();
    ProgramNews();
    MarkKnown();
}

QString Preferences::Save(bool force) {
    if (!IsModified())
        return {};
    // Settings made by Common or Local are left out here; the common ones are compared through
    // _common instead.
    std::vector<Ref<Preference>> program;
    std::copy_if(Children().begin(), Children().end(), std::back_inserter(program),
                 [](const auto& setting) { return !setting->HubIgnoreKey; });
    // Both lists are needed before MarkKnown below, as a setting that has been marked is no longer
    // news.
    const QStringList newCommon = ChangedAmong(_common), newProgram = ChangedAmong(program);
    const bool isOnHub = !_hubStudentId->Value().isEmpty();
    if (!newCommon.isEmpty())
        CommonNews().Add(newCommon, isOnHub);
    if (!newProgram.isEmpty())
        ProgramNews().Add(newProgram, isOnHub);
    if (!newCommon.isEmpty() || !newProgram.isEmpty()) {
        // Set whether or not an upload follows, so changes made without a hub stay noted as not
        // sent.
        HubDirty = true;
        MarkKnown();
        // A set can be without a window, and then nothing is uploaded.
        const Ref<Quenlow::Window> window = Window();
        if (window && window->SystemPreferences() && window->SystemPreferences()->UsesHub())
            HubSync::Current()->UploadSettings(*this, !newCommon.isEmpty(), !newProgram.isEmpty());
    }
    return BasePreferences::Save(force);
}

ScanType Preferences::ScanType() const {
    const QString text = _scanType->Value();
    // The method hides the enum of the same name, hence the qualified type. Before "::" only types
    // and namespaces are looked up, so ScanType::Disabled works without it.
    const Quenlow::ScanType type = Read(ScanTypes, text);
    // Read gives Disabled both for "Disabled" and for unknown text; comparing the text tells them
    // apart, so that "Triple" is logged and "Disabled" isn't.
    if (type == ScanType::Disabled && text != ScanTypes[0].text)
        Error::WriteLine("Preference.ScanType.get unsupported: " + text);
    return type;
}

void Preferences::SetScanType(Quenlow::ScanType type) {
    Write(ScanTypes, type, *_scanType);
}

int Preferences::AutoScanDelay() const {
    return ReadInRange(*_autoScanDelay, 1, MaxAutoScanDelay);
}

void Preferences::SetAutoScanDelay(int seconds) {
    WriteInRange(*_autoScanDelay, seconds, 1, MaxAutoScanDelay, "AutoScanDelay.set out of bounds");
}

int Preferences::Debounce() const {
    // A stored 5 is over the maximum of 3 and becomes 0, which is no pause at all.
    return ReadInRange(*_debounce, 0, MaxDebounce);
}

void Preferences::SetDebounce(int seconds) {
    WriteInRange(*_debounce, seconds, 0, MaxDebounce, "Debounce.set out of range");
}

ScanDevice Preferences::ScanningDevice() const {
    return Read(ScanDevices, _scanDevice->Value());
}
void Preferences::SetScanningDevice(ScanDevice device) {
    Write(ScanDevices, device, *_scanDevice);
}

AuditoryCueType Preferences::AuditoryCue() const {
    return Read(AuditoryCues, _auditoryCue->Value());
}
void Preferences::SetAuditoryCue(AuditoryCueType cue) {
    Write(AuditoryCues, cue, *_auditoryCue);
}

HighlightColorType Preferences::HighlightColor() const {
    return Read(HighlightColors, _highlightColor->Value());
}
void Preferences::SetHighlightColor(HighlightColorType color) {
    Write(HighlightColors, color, *_highlightColor);
}

HighlightSizeType Preferences::HighlightSize() const {
    return Read(HighlightSizes, _highlightSize->Value());
}

Color Preferences::GetHighlightInformation() const {
    switch (HighlightColor()) {
    case HighlightColorType::Green:
        return {0, 255, 0};
    case HighlightColorType::Red:
        return Colors::Red();
    case HighlightColorType::Black:
        return Colors::Black();
    // Leaves the switch for the return at the end, which gives yellow. Unknown stored text ends
    // here too, since Read turns it into Yellow.
    case HighlightColorType::Yellow:
        break;
    }
    return Colors::Yellow();
}

AvatarVoice Preferences::AvatarVoice() const {
    return Read(Voices, _avatarVoice->Value());
}

void Preferences::SetAvatarVoice(Quenlow::AvatarVoice voice) {
    // The table does have an entry for NotDetermined, but it serves reading only: once a voice is
    // stored, this setter can't empty it again.
    if (voice == AvatarVoice::NotDetermined)
        Error::WriteLine("SystemPreferences.Voice set to undetermined!");
    else
        Write(Voices, voice, *_avatarVoice);
}

}
