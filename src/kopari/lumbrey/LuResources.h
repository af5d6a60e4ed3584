/*
 * Names every picture, typeface and sound of the activity, so that other code asks for
 * LuResources::Speech::MatchIntro() and not for a file. Each table has a Folder, and the file
 * names in it are relative to that folder inside the one resource file that Instance returns.
 * Helpers and constants at the head of a table serve the entries below them. Spoken clips take
 * their text from LuStudentLanguage, which connects sound and wording.
 */
#pragma once

#include "framework/FontDef.h"
#include "lumbrey/LuLanguage.h"
#include "resources/ButtonResource.h"
#include "resources/FontResource.h"
#include "resources/HighlightResource.h"
#include "resources/ResourceFile.h"
#include "resources/SpeechResource.h"
#include "resources/Table.h"

namespace Lumbrey {

using Quenlow::ButtonResource;
using Quenlow::FontDef;
using Quenlow::FontDefStyles;
using Quenlow::FontResource;
using Quenlow::HighlightResource;
using Quenlow::Make;
using Quenlow::Ref;
using Quenlow::SoundResource;
using Quenlow::SpeechResource;
using Quenlow::SpriteResource;

/// The activity's pictures, typefaces and sounds. Coins have a table of their own, `LuMoney`, and so has what the
/// vending machine sells.
class LuResources : public Quenlow::ResourceFile {
public:
    static Ref<LuResources> Instance();

    // All sizes share one typeface; the entries differ in size, and Big also in style.
    TABLE(Fonts) {
        static constexpr auto Folder = "LuFonts";
        // May use FormataBq although it is declared further down, because the body of a member
        // function sees the whole class.
        static Ref<FontDef> Formata(int size, FontDefStyles style = FontDefStyles::Regular) {
            return Make<FontDef>(*FormataBq(), size, style);
        }

        RESOURCE(FormataBq, FontResource, "FORMABQM.TTF", "FormataBQ", false);
        ENTRY(Large, FontDef, Formata(72));
        ENTRY(Match, FontDef, Formata(48));
        ENTRY(Sort, FontDef, Formata(40));
        /// On the coin holders.
        ENTRY(Big, FontDef, Formata(41, FontDefStyles::Bold));
        ENTRY(Menu, FontDef, Formata(18));
        ENTRY(Options, FontDef, Formata(20));
    };

    // Most buttons bring a drawn outline for scanning, from a picture in the same folder. Next and
    // Reset use a plain shape over a given area instead, and Border has neither.
    TABLE(Buttons) {
        static constexpr auto Folder = "LuGraphics/Buttons";
        /// The outline that scanning shows, drawn for the button.
        static Ref<HighlightResource> Outline(const char* picture) {
            return Make<HighlightResource>(Instance(), Folder, picture, 0);
        }
        // Shape and Area belong together: the rounded rectangle is laid over that part of the
        // button.
        static constexpr auto Shape = Quenlow::HighlightShape::RoundedRect8;
        // Left, top, width and height, so the area ends at 148 on the right and at 95 below. Next
        // and Reset share it; a new picture for either with other proportions needs an area of its
        // own.
        static Quenlow::Rect Area() {
            return {15, 12, 133, 83};
        }

        RESOURCE(PlayArrow, ButtonResource, "arrow.png", Outline("pig_highlight.png"));
        RESOURCE(Bank, ButtonResource, "bank.png", Outline("bank_highlight.png"));
        RESOURCE(Box, ButtonResource, "box.png", Outline("box_highlight.png"));
        RESOURCE(Pig, ButtonResource, "pig.png", Outline("pig_highlight.png"));
        RESOURCE(Purse, ButtonResource, "purse.png", Outline("purse_highlight.png"));
        /// Around the amounts below the coin holders.
        RESOURCE(Border, ButtonResource, "border.png");
        // No highlight picture is needed here, since the outline comes from Shape and Area.
        RESOURCE(Next, ButtonResource, "next.png", Shape, Area());
        RESOURCE(Reset, ButtonResource, "redo.png", Shape, Area());
        RESOURCE(UsCoinButton, ButtonResource, "USCoinButtons.png", Outline("USCoinButtons_highlight.png"));
        RESOURCE(CaCoinButton, ButtonResource, "CACoinButtons.png", Outline("CACoinButtons_highlight.png"));
    };

    TABLE(Graphics) {
        static constexpr auto Folder = "LuGraphics";

        RESOURCE(Splash, SpriteResource, "splash.png");
        RESOURCE(SplashBar, SpriteResource, "splashBar.png");
    };

    // The pictures inside the views. Bank, Box, Pig and Purse also exist in Buttons, from other
    // files: a new look for a container has to be made in both places.
    TABLE(Images) {
        static constexpr auto Folder = "LuGraphics/Images";

        RESOURCE(VendingMachine, SpriteResource, "vendingmachine.png");
        RESOURCE(Bank, SpriteResource, "bankIcon.png");
        RESOURCE(Box, SpriteResource, "boxIcon.png");
        RESOURCE(Pig, SpriteResource, "pigIcon.png");
        RESOURCE(Purse, SpriteResource, "purseIcon.png");
        RESOURCE(VendingDoor, SpriteResource, "VendingDoor.png");
        RESOURCE(VendingGlow, SpriteResource, "VendingGlow.png");
        // Goes with VendingGlow and has to fit its outline, so the two pictures should be changed
        // together.
        RESOURCE(VendingGlowHighlight, HighlightResource, "VendingGlow-Highlight.png", 0);
        RESOURCE(Arrow, SpriteResource, "bouncingarrow.png");
        RESOURCE(CoinTray, SpriteResource, "tray.png");
        // The holder comes as separate pictures for its back, for up and for down, with one
        // highlight for them all.
        RESOURCE(CoinHolderBack, SpriteResource, "coinholder(Back).png");
        RESOURCE(CoinHolderUp, SpriteResource, "coinholder(Up).png");
        RESOURCE(CoinHolderDown, SpriteResource, "coinholder(Down).png");
        RESOURCE(CoinHolderHighlight, HighlightResource, "coinholder(Highlight).png", 0);
    };

    // Inside LuResources the name View now means this table; the framework's class of that name
    // has to be written in full there.
    TABLE(View) {
        static constexpr auto Folder = "LuGraphics/Views";

        RESOURCE(Background, SpriteResource, "background.png");
    };

    TABLE(Music) {
        static constexpr auto Folder = "LuSounds/Music";
        // Passed to each entry below, which makes them music, while those in Sound are effects. A
        // sound moved between the two tables therefore changes its kind as well.
        static constexpr auto Type = Quenlow::SoundType::Music;

        RESOURCE(Intro, SoundResource, "introB.mp3", Type);
        RESOURCE(Reward, SoundResource, "prizewinner.mp3", Type);
    };

    TABLE(Sound) {
        static constexpr auto Folder = "LuSounds/FX";
        static constexpr auto Type = Quenlow::SoundType::Effect;

        RESOURCE(Bing, SoundResource, "bing.mp3", Type);
        RESOURCE(Bloop, SoundResource, "bloop.mp3", Type);
        RESOURCE(CoinExplosion, SoundResource, "coinExplosion.mp3", Type);
        RESOURCE(CoinFlip, SoundResource, "coinFlip.mp3", Type);
        /// The machine judges a coin when this has faded away.
        RESOURCE(CoinDrop, SoundResource, "coinDrop.mp3", Type);
        RESOURCE(Reject, SoundResource, "reject.mp3", Type);
        RESOURCE(Reveal, SoundResource, "reveal.mp3", Type);
    };

    // Clips with a second argument carry the text that they say, in the student's language. Exit,
    // Next, Done, Reset and the two signs are given only their file.
    TABLE(Speech) {
        static constexpr auto Folder = "LuSounds/Speech";

        RESOURCE(Exit, SpeechResource, "exit.mp3");
        // The text is the student's wording, not the caption of the same name in the options.
        RESOURCE(Name, SpeechResource, "name.mp3", LuStudentLanguage::Name());
        RESOURCE(Sort, SpeechResource, "sort.mp3", LuStudentLanguage::Sort());
        RESOURCE(Match, SpeechResource, "match.mp3", LuStudentLanguage::Match());
        RESOURCE(Vending, SpeechResource, "vending.mp3", LuStudentLanguage::Vending());
        RESOURCE(NameIntro, SpeechResource, "nameIntro.mp3", LuStudentLanguage::NameIntro());
        RESOURCE(SortIntro, SpeechResource, "sortIntro.mp3", LuStudentLanguage::SortIntro());
        RESOURCE(MatchIntro, SpeechResource, "matchIntro.mp3", LuStudentLanguage::MatchIntro());
        RESOURCE(VendingIntro, SpeechResource, "vendingIntro.mp3", LuStudentLanguage::VendingIntro());
        RESOURCE(ItCosts, SpeechResource, "itCosts.mp3", LuStudentLanguage::ItCosts());
        RESOURCE(YouHavePaid, SpeechResource, "youHavePaid.mp3", LuStudentLanguage::YouHavePaid());
        RESOURCE(Next, SpeechResource, "next.mp3");
        RESOURCE(Done, SpeechResource, "done.mp3");
        RESOURCE(Reset, SpeechResource, "reset.mp3");
        RESOURCE(EqualsSign, SpeechResource, "equals.mp3");
        RESOURCE(PlusSign, SpeechResource, "plus.mp3");
    };
};

}
