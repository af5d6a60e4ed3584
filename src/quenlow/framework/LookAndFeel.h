/*
 * Gives dialogs and controls one shared, changeable set of colours, fonts and settings. Each entry
 * is a function returning a reference to its own static local, which is made on the first call and
 * lives until the program ends. Reading and assigning therefore go through the same call, and no
 * entry depends on the order in which source files are initialised. The first call is guarded by
 * the language against threads racing to make the value, but later assignments are not.
 */
#pragma once

#include "framework/FontDef.h"
#include "geometry/ButtonColors.h"
#include "geometry/Colors.h"

#include <optional>

namespace Quenlow {

// Declarations are enough here, because the entries that build or hold these resources have their
// bodies in the source file.
class GelButtonResource;
class SpeechResource;
class TextResource;

// One entry on each line:
// clang-format off

/// The look of the whole program: colours, fonts and pictures that dialogs and controls share. Every entry can be
/// assigned; what is drawn later takes the new value.
class LookAndFeel {
public:
    // Inside LookAndFeel this name hides the general palette, which is why the palette is written
    // as Quenlow::Colors.
    class Colors {
    public:
        static Color& ThemeBlue() { static Color value(44, 151, 222); return value; }
        static Color& ThemeYellow() { static Color value(242, 197, 0); return value; }
        static Color& ThemeGreen() { static Color value(31, 206, 109); return value; }
        static Color& ThemeRed() { static Color value(233, 75, 53); return value; }

        static Color& GelBorder() { static Color value(175, 255, 255, 255); return value; }
        static ButtonColors& GelCaption() {
            static ButtonColors value = ButtonColors::Shades(Quenlow::Colors::White());
            value.Down = value.Up;
            return value;
        }
        // Has the same numbers as ThemeBlue but is a value of its own: assigning ThemeBlue leaves
        // this one as it was.
        static Color& TabBehind() { static Color value(44, 151, 222); return value; }

        // Copies the palette colour on the first call, so assigning the entry never alters the
        // palette.
        static Color& Window() { static Color value = Quenlow::Colors::JetBlack(); return value; }
        static Color& Background() { static Color value = Quenlow::Colors::Cream(); return value; }
        static Color& Border() { static Color value = Quenlow::Colors::LightGray(); return value; }
        static Color& WindowBorder() { static Color value(44, 62, 81); return value; }
        static Color& WindowClient() { static Color value(92, 110, 127); return value; }
        static Color& WindowTitle() { static Color value = Quenlow::Colors::Cream(); return value; }
        static Color& WindowDefaultFont() { static Color value = Quenlow::Colors::Cream(); return value; }
        static Color& WarningText() { static Color value = Quenlow::Colors::Yellow(); return value; }
        /// The veil over everything below a dialog, and below an alert.
        static Color& ModalBlock() { static Color value(150, 0, 0, 0); return value; }
        // Takes its numbers in the order of ModalBlock, with the opacity first: 215 against 150
        // makes this veil the denser one.
        static Color& ModalAlert() { static Color value(215, 15, 0, 0); return value; }

        static Color& MenuBackground() { static Color value(220, 45, 62, 80); return value; }
        static Color& MenuDown() { static Color value(93, 110, 126); return value; }
        static Color& MenuRollover() { static Color value(53, 176, 137); return value; }
        // Starts equal to MenuRollover but is stored apart, so a new menu accent has to be
        // assigned to both.
        static Color& MenuBorder() { static Color value(53, 176, 137); return value; }
        static Color& MenuText() { static Color value = Quenlow::Colors::White(); return value; }
        static Color& MenuTextDown() { static Color value = Quenlow::Colors::White(); return value; }
        static Color& MenuTextRollover() { static Color value = Quenlow::Colors::White(); return value; }
        static Color& MenuTextDisabled() { static Color value(160, 160, 160); return value; }
        static Color& IosMenuColor() { static Color value = Quenlow::Colors::White(); return value; }

        // NativeElement::SetShadow copies this when an element's shadow is switched on for the
        // first time. Elements that have had a shadow keep their colour when the entry changes.
        static Color& SpriteShadow() { static Color value = Quenlow::Colors::Shadow(); return value; }
        // Serves as the colour of a HighlightBox made without one, and as the first colour of an
        // element's outline. Both copy it, so a change reaches only boxes and outlines made
        // afterwards.
        static Color& Highlight() { static Color value = Quenlow::Colors::DarkBlue(); return value; }
        static Color& HighlightWithoutFocus() { static Color value(166, 176, 194); return value; }

        static Color& SoundRecordRecordingColor() { static Color value = Quenlow::Colors::Red(); return value; }
        static Color& SoundRecordPlaybackColor() { static Color value = Quenlow::Colors::Green(); return value; }

        class TextAndCaptions {
        public:
            // The function named Color hides the type of that name within this class, so the type
            // needs its namespace.
            static Quenlow::Color& Color() { static Quenlow::Color value = Quenlow::Colors::JetBlack(); return value; }
            static Quenlow::Color& Disabled() { static Quenlow::Color value = Quenlow::Colors::Gray(); return value; }
            static Quenlow::Color& Highlighting() { static Quenlow::Color value = Quenlow::Colors::Cream(); return value; }
        };

        /// The words that are being spoken.
        class TalkingText {
        public:
            static Color& Highlighting() { static Color value = Quenlow::Colors::HighlightYellow(); return value; }
            // Starts without a value, so a reader must test it before taking the colour.
            static std::optional<Color>& SingleWordHighlighting() { static std::optional<Color> value; return value; }
            static Color& TestText() { static Color value = Quenlow::Colors::LightGray(); return value; }
            static Color& MusicPopup() { static Color value = Quenlow::Colors::Blue(); return value; }
        };
    };

    class Dialogs {
    public:
        /// Where the login dialog stands; -1 leaves it in the middle.
        static double& LoginY() { static double value = -1; return value; }
        // The three button shapes are built in the source file, where the type of the resource is
        // complete.
        static Ref<GelButtonResource>& GelButtonPill();
        static Ref<GelButtonResource>& GelButtonPillMini();
        static Ref<GelButtonResource>& GelButtonJellybean();
        static bool& GelButtonCaptionShadows() { static bool value = true; return value; }
    };

    // Every entry holds its own Ref. Assigning one, such as DialogText, leaves Achievements and
    // Print alone, although they start from the same FontDef function.
    class Fonts {
    public:
        static Ref<FontDef>& DialogText() { static Ref<FontDef> value = FontDef::ItcStone18(); return value; }
        static Ref<FontDef>& DialogsTitle() { static Ref<FontDef> value = FontDef::ItcStone28B(); return value; }
        static Ref<FontDef>& SpeechBalloon() { static Ref<FontDef> value = FontDef::ItcStone36B(); return value; }
        static Ref<FontDef>& Achievements() { static Ref<FontDef> value = FontDef::ItcStone18(); return value; }
        static Ref<FontDef>& RolloverHelp() { static Ref<FontDef> value = FontDef::ItcStone14(); return value; }
        static Ref<FontDef>& ProgressBar() { static Ref<FontDef> value = FontDef::ItcStone14(); return value; }
        static Ref<FontDef>& Print() { static Ref<FontDef> value = FontDef::ItcStone18(); return value; }

        class Buttons {
        public:
            // The button fonts are separate entries as well: giving Big another font does not
            // touch DialogsTitle, which starts from the same one.
            static Ref<FontDef>& Mini() { static Ref<FontDef> value = FontDef::ItcStone16B(); return value; }
            static Ref<FontDef>& Small() { static Ref<FontDef> value = FontDef::ItcStone18B(); return value; }
            static Ref<FontDef>& Big() { static Ref<FontDef> value = FontDef::ItcStone28B(); return value; }
        };
    };

    class Reports {
    public:
        // Returned by reference like the rest, so a caller that needs a fixed value during its
        // work should copy it.
        static double& Padding() { static double value = 14; return value; }
        static Ref<TextResource>& HeaderProblems();
    };

    /// What switch scanning says when it reaches a button of a message box.
    class ScanSpeakSounds {
    public:
        // These start null, and a message box can be reached before any are assigned, so test the
        // Ref before use.
        static Ref<SpeechResource>& Ok();
        static Ref<SpeechResource>& Cancel();
        static Ref<SpeechResource>& Yes();
        static Ref<SpeechResource>& No();
        static Ref<SpeechResource>& Exit();
    };
};

// clang-format on

}
