/*
 * Lists the shared resources by name, each with its type, its file and the arguments that type
 * needs. Entries are reached as functions, as `Window` does with its two pictures, while the
 * getters at the end serve files that have no entry. All of it belongs to one catalogue, which
 * `Instance` creates when first asked.
 */
#pragma once

#include "resources/ButtonResource.h"
#include "resources/DialogResource.h"
#include "resources/FontResource.h"
#include "resources/HighlightResource.h"
#include "resources/SoundResource.h"
#include "resources/SpeechResource.h"
#include "resources/XmlResource.h"

namespace Quenlow {

class SpeechResource;

/// The pictures, sounds, typefaces and languages that all programs share.
class Embedded : public ResourceFile {
public:
    // Given to the catalogue when `Instance` makes it.
    static constexpr auto Path = "Quenlow/Resources/Embedded";
    // The getters below pass this on as the folder of their file.
    static constexpr auto Folder = "";
    // How far the scanning frames reach beyond an item on each side. A frame with borders around
    // an item of 100 by 40 thus measures 154 by 94, before it is cut to what the screen can show.
    static constexpr int FrameInset = 27;

    // Use this rather than a catalogue of your own, so that all resources share the same one.
    static Ref<Embedded> Instance();

    // White shapes, tinted by whoever shows them and stretched between their corners.
    RESOURCE(Border1Px, SpriteResource, "border_1px.png");
    RESOURCE(KeyLetter, SpriteResource, "keyLetter.png");
    RESOURCE(PlayArrow, SpriteResource, "playArrow.png");
    RESOURCE(Tooltip, SpriteResource, "tooltip.png");
    RESOURCE(TooltipArrow, SpriteResource, "tooltipArrow.png");
    RESOURCE(Circle132, SpriteResource, "circle132.png");
    RESOURCE(Circle132border4, SpriteResource, "circle132border4.png");
    RESOURCE(RoundedRect4, SpriteResource, "roundedRect4.png");
    RESOURCE(RoundedRect4Invert, SpriteResource, "roundedRect4Invert.png");
    RESOURCE(RoundedRect21, SpriteResource, "roundedRect21.png");
    RESOURCE(RoundedRect21border3, SpriteResource, "roundedRect21border3.png");
    // Also the background of `Window`, so another picture here changes the dialogs too.
    RESOURCE(RoundedRect26, SpriteResource, "roundedRect26.png");
    RESOURCE(RoundedRect26border3, SpriteResource, "roundedRect26border3.png");
    RESOURCE(RoundedTop20, SpriteResource, "roundedTop20.png");
    // Also the inner area of `Window`.
    RESOURCE(RoundedBottom26, SpriteResource, "roundedBottom26.png");

    // Frames for switch scanning.
    RESOURCE(HighlightRect, HighlightResource, "highlightRect.png", FrameInset);
    // The frames from here on differ in shape but share the inset. A picture with another margin
    // needs its own number, or its line won't lie at the edge of the item.
    RESOURCE(HighlightRRect4, HighlightResource, "highlightRRect4.png", FrameInset);
    RESOURCE(HighlightRRect8, HighlightResource, "highlightRRect8.png", FrameInset);
    RESOURCE(HighlightRRect10, HighlightResource, "highlightRRect10.png", FrameInset);
    RESOURCE(HighlightRRect14, HighlightResource, "highlightRRect14.png", FrameInset);
    RESOURCE(HighlightRRect16, HighlightResource, "highlightRRect16.png", FrameInset);
    RESOURCE(HighlightRRect21, HighlightResource, "highlightRRect21.png", FrameInset);
    RESOURCE(HighlightRRect26, HighlightResource, "highlightRRect26.png", FrameInset);
    RESOURCE(HighlightCircle64, HighlightResource, "highlightCircle64.png", FrameInset);
    RESOURCE(HighlightCircle132, HighlightResource, "highlightCircle132.png", FrameInset);
    RESOURCE(HighlightEllipse96By59, HighlightResource, "highlightEllipse96x59.png", FrameInset);

    /// Around the control that hears the keys.
    RESOURCE(FocusFrame, HighlightResource, "focusFrame.png", 6);

    // Put together from two other entries instead of a file. The padding is 18 on three sides and
    // 66 on the remaining one.
    ENTRY(Window, DialogResource,
          Make<DialogResource>(*RoundedRect26(), *RoundedBottom26(), Quenlow::Padding(18, 66, 18, 18)));
    RESOURCE(WindowPopup, SpriteResource, "windowPopup.png");

    RESOURCE(BtnSettings, ButtonResource, "btnSettings.png");
    // The size picks the overload of `ButtonResource::Init` that takes one; no highlight is given.
    RESOURCE(BtnSettings2, ButtonResource, "btnSettings2", Size(42, 42));
    // The highlight goes around an area of 96 by 59 that begins 2 from the left and the top, not
    // around the whole picture. The area has the measures of the ellipse, so the two must change
    // together.
    RESOURCE(ExitButton, ButtonResource, "btnExit.png", HighlightShape::Ellipse96x59, Rect(2, 2, 96, 59));
    RESOURCE(IconClear, SpriteResource, "iconClear.png");
    RESOURCE(IconX, SpriteResource, "iconX.png");
    RESOURCE(IconPower, SpriteResource, "iconPower.png");
    RESOURCE(IconSettings, SpriteResource, "iconSettings.png");
    RESOURCE(IconHelp, SpriteResource, "iconHelp.png");
    RESOURCE(IconInfo, SpriteResource, "iconInfo.png");
    RESOURCE(IconDebug, SpriteResource, "iconDebug.png");
    RESOURCE(IconLeft, SpriteResource, "iconLeft.png");
    RESOURCE(IconRight, SpriteResource, "iconRight.png");
    // Both tree arrows have the same size, so a row doesn't shift when it opens.
    RESOURCE(TreeClosed, SpriteResource, "treeClosed", Size(12, 12));
    RESOURCE(TreeExpanded, SpriteResource, "treeExpanded", Size(12, 12));
    RESOURCE(RadioOn, SpriteResource, "radioOn");
    RESOURCE(RadioOff, SpriteResource, "radioOff");
    RESOURCE(CheckOn, SpriteResource, "checkOn");
    RESOURCE(CheckOff, SpriteResource, "checkOff");
    RESOURCE(HubLogo, SpriteResource, "hubLogo");
    RESOURCE(Connection, SpriteResource, "connection.png");

    RESOURCE(Credentials, XmlResource, "credentials.xml");

    // The type is fixed here for each sound, whereas `GetEmbeddedSound` leaves it to the caller.
    RESOURCE(Click, SoundResource, "click.mp3", SoundType::Effect);
    RESOURCE(Beep, SoundResource, "beep.mp3", SoundType::Effect);
    RESOURCE(Blip, SoundResource, "blip.mp3", SoundType::Effect);

    // As speech rather than sound, these can also be words of a `JoinedSpeech`.
    RESOURCE(Close, SpeechResource, "close.mp3");
    RESOURCE(LogOut, SpeechResource, "logOut.mp3");

    TABLE(Languages) {
        // Hides the outer `Folder` inside this table.
        static constexpr auto Folder = "Languages";

        // A new language needs an entry here and a branch in `Lookup`, which otherwise returns
        // null for it.
        RESOURCE(German, XmlResource, "de.xml");
        RESOURCE(England, XmlResource, "en-GB.xml");
        RESOURCE(Spanish, XmlResource, "es.xml");
        RESOURCE(Portuguese, XmlResource, "pt.xml");

        /// The translations for a language ("de") or a culture ("en-GB"); null when there are none.
        static Ref<XmlResource> Lookup(const QString& language);
    };

    // Any other file of this catalogue, by its name alone.
    static Ref<SpriteResource> GetEmbeddedSprite(const QString& image, Point defaultPos = {});
    // The button has neither a highlight nor a caption.
    static Ref<ButtonResource> GetEmbeddedButton(const QString& image);
    // Goes through a sprite resource made just for this call and returns the texture alone.
    static Ref<Engine::Texture> GetEmbeddedImage(const QString& image);
    static Ref<SoundResource> GetEmbeddedSound(const QString& sound, SoundType type);
    static Ref<SpeechResource> GetEmbeddedSpeech(const QString& speech);
    // The family name comes from the caller and isn't read from the file.
    static Ref<FontResource> GetEmbeddedFont(const QString& font, const QString& familyName);
    static Ref<XmlResource> GetEmbeddedXml(const QString& xml);
};

}
