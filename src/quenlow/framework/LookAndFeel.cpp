/*
 * Defines the shared entries that need complete resource types or the program's language texts.
 * Each value is a static local, made on the first call and returned by reference, so callers read
 * and replace the same Ref.
 */
#include "framework/LookAndFeel.h"

#include "resources/Embedded.h"
#include "resources/GelButtonResource.h"
#include "resources/SpeechResource.h"
#include "resources/SystemLanguage.h"

namespace Quenlow {

// The three pictures are fetched only on the first call; an assignment afterwards replaces the
// whole resource.
Ref<GelButtonResource>& LookAndFeel::Dialogs::GelButtonPill() {
    static Ref<GelButtonResource> value = Make<GelButtonResource>(
        *Embedded::RoundedRect26(), *Embedded::RoundedRect26border3(), *Embedded::HighlightRRect26());
    return value;
}

Ref<GelButtonResource>& LookAndFeel::Dialogs::GelButtonPillMini() {
    static Ref<GelButtonResource> value = Make<GelButtonResource>(
        *Embedded::RoundedRect21(), *Embedded::RoundedRect21border3(), *Embedded::HighlightRRect21());
    return value;
}

Ref<GelButtonResource>& LookAndFeel::Dialogs::GelButtonJellybean() {
    static Ref<GelButtonResource> value =
        Make<GelButtonResource>(*Embedded::Circle132(), *Embedded::Circle132border4(), *Embedded::HighlightCircle132());
    return value;
}

Ref<TextResource>& LookAndFeel::Reports::HeaderProblems() {
    // The text is asked for once. Later calls return the stored Ref without going back to
    // SystemLanguage.
    static Ref<TextResource> value = SystemLanguage::Teacher::HeaderProblems();
    return value;
}

// clang-format off
Ref<SpeechResource>& LookAndFeel::ScanSpeakSounds::Ok() { static Ref<SpeechResource> value; return value; }
// Starts as a null Ref, like the other scan sounds, until the program assigns one.
Ref<SpeechResource>& LookAndFeel::ScanSpeakSounds::Cancel() { static Ref<SpeechResource> value; return value; }
Ref<SpeechResource>& LookAndFeel::ScanSpeakSounds::Yes() { static Ref<SpeechResource> value; return value; }
Ref<SpeechResource>& LookAndFeel::ScanSpeakSounds::No() { static Ref<SpeechResource> value; return value; }
Ref<SpeechResource>& LookAndFeel::ScanSpeakSounds::Exit() { static Ref<SpeechResource> value; return value; }

}
