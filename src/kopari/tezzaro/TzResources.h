/*
 * Names the pictures and sounds of the register, grouped in tables by use. Each table has its own
 * Folder, and its entries give only the file name within it. Pictures that can be pressed carry an
 * outline for scanning, and spoken clips carry their words from English. The lists of digits are
 * declared here but built in the source file, as they are made in a loop.
 */
#pragma once

#include "resources/ButtonResource.h"
#include "resources/HighlightResource.h"
#include "resources/ResourceFile.h"
#include "resources/SpeechResource.h"
#include "resources/Table.h"
#include "tezzaro/English.h"

#include <vector>

namespace Tezzaro {

using Quenlow::ButtonResource;
using Quenlow::HighlightResource;
using Quenlow::Make;
using Quenlow::Ref;
using Quenlow::SoundResource;
using Quenlow::SpeechResource;
using Quenlow::SpriteResource;

/// The pictures and sounds of the cash register.
class TzResources : public Quenlow::ResourceFile {
public:
    // Hands out a Ref to the one object that the resources made by Outline and Digits belong to.
    static Ref<TzResources> Instance();

    TABLE(Graphics) {
        // Hidden by the Folder of any table nested further in, so an entry moved to another table
        // also needs its file moved.
        static constexpr auto Folder = "TzGraphics";

        RESOURCE(Title, SpriteResource, "Splash.png");
        RESOURCE(Register, SpriteResource, "CashRegister.png");
        RESOURCE(RegisterDrawer, SpriteResource, "CashRegister_Drawer.png");
        RESOURCE(RegisterDrawerTop, SpriteResource, "CashRegister_DrawerTop.png");
        RESOURCE(RegisterDrawerFront, SpriteResource, "CashRegister_DrawerFront.png");
        RESOURCE(Receipt, SpriteResource, "receipt.jpg");
        /// What the keys lie on.
        RESOURCE(Keypad, SpriteResource, "Keypad.png");
        /// A penny that turns round, frame by frame.
        RESOURCE(PennySpin, SpriteResource, "PennySpin.psd");
    };

    /// Notes as they lie in the drawer.
    TABLE(Money) {
        static constexpr auto Folder = "TzGraphics/Money";
        /// The outline that scanning shows, drawn for the note.
        static Ref<HighlightResource> Outline(const char* picture) {
            // The outline comes from a picture of its own, where the keys of the Buttons table
            // make do with a shape and a rectangle.
            return Make<HighlightResource>(Instance(), Folder, picture, 0);
        }

        // Each note needs two files, the picture and its _highlight twin; a new picture of another
        // form needs a new outline too. The Canadian notes begin at D05 and the American ones at
        // D01, so code that picks by country finds no Canadian D01 here.
        RESOURCE(CanD05, ButtonResource, "RegCanD05.png", Outline("RegCanD05_highlight.png"));
        RESOURCE(CanD10, ButtonResource, "RegCanD10.png", Outline("RegCanD10_highlight.png"));
        RESOURCE(CanD20, ButtonResource, "RegCanD20.png", Outline("RegCanD20_highlight.png"));
        RESOURCE(UsaD01, ButtonResource, "RegUsaD01.png", Outline("RegUsaD01_highlight.png"));
        RESOURCE(UsaD05, ButtonResource, "RegUsaD05.png", Outline("RegUsaD05_highlight.png"));
        RESOURCE(UsaD10, ButtonResource, "RegUsaD10.png", Outline("RegUsaD10_highlight.png"));
        RESOURCE(UsaD20, ButtonResource, "RegUsaD20.png", Outline("RegUsaD20_highlight.png"));
    };

    TABLE(Buttons) {
        static constexpr auto Folder = "TzGraphics/Buttons";
        // Shared by the entries below and by the digit keys that Digits() makes.
        static constexpr auto Shape = Quenlow::HighlightShape::RoundedRect10;
        // The part of a key's picture that the outline goes round. Enter, Undo and the ten digits
        // use it, so a change here moves the outline of twelve keys at once, and their pictures
        // must share one layout.
        static Quenlow::Rect KeyArea() {
            return {4, 4, 92, 78};
        }

        // Quiz and Start have pictures with a layout of their own, so each brings its own
        // rectangle.
        RESOURCE(Quiz, ButtonResource, "quiz.png", Shape, Quenlow::Rect(4, 4, 79, 67));
        RESOURCE(Start, ButtonResource, "start.png", Shape, Quenlow::Rect(6, 6, 93, 77));
        RESOURCE(Enter, ButtonResource, "keyEnter.png", Shape, KeyArea());
        RESOURCE(Undo, ButtonResource, "keyUndo.png", Shape, KeyArea());
        /// The keys from 0 to 9.
        static const std::vector<Ref<ButtonResource>>& Digits();
    };

    // The clip and the text of an entry have to say the same: whoever changes the words in English
    // has to replace the recording as well, and the other way round.
    TABLE(Sounds) {
        static constexpr auto Folder = "TzSounds";

        RESOURCE(QuenlowCompany, SpeechResource, "QuenlowCompany.mp3", English::QuenlowCompany());
        RESOURCE(Kopari, SpeechResource, "Kopari.mp3", English::Kopari());
        RESOURCE(Goodbye, SpeechResource, "Goodbye.mp3", English::Goodbye());
        RESOURCE(CountTheMoneyAndEnterIt, SpeechResource, "CountTheMoneyAndEnterIt.mp3",
                 English::CountTheMoneyAndEnterIt());
        RESOURCE(GiveTheCustomerTheirChange, SpeechResource, "GiveTheCustomerTheirChange.mp3",
                 English::GiveTheCustomerTheirChange());
        RESOURCE(Tezzaro, SpeechResource, "Tezzaro.mp3", English::Title());
        RESOURCE(SoFar, SpeechResource, "SoFar.mp3", English::SoFar());
        RESOURCE(ThankYou, SpeechResource, "ThankYou.mp3", English::ThankYou());
        // Close to ThatsTheWrongAmount, but a clip and a text of its own; the two can't stand in
        // for each other without changing what the student hears.
        RESOURCE(ThatsNotTheCorrectAmount, SpeechResource, "ThatsNotTheCorrectAmount.mp3",
                 English::ThatsNotTheCorrectAmount());
        RESOURCE(ThatsTheWrongAmount, SpeechResource, "ThatsTheWrongAmount.mp3", English::ThatsTheWrongAmount());
        // The English name ends in an underscore and the resource's name does not. The same holds
        // for the other entries here that take such a text, from TheCustomerOwes to YourChangeIs.
        RESOURCE(TheCorrectAmountIs, SpeechResource, "TheCorrectAmountIs.mp3", English::TheCorrectAmountIs_());
        RESOURCE(TheCustomerOwes, SpeechResource, "TheCustomerOwes.mp3", English::TheCustomerOwes_());
        RESOURCE(TheyPaid, SpeechResource, "TheyPaid.mp3", English::TheyPaid_());
        RESOURCE(Warning, SpeechResource, "Warning.mp3", English::Warning());
        RESOURCE(YouHave, SpeechResource, "YouHave.mp3", English::YouHave_());
        RESOURCE(YouHaveGiven, SpeechResource, "YouHaveGiven.mp3", English::YouHaveGiven_());
        // The shorter of two messages for too little money; the next one adds "MoneyYet" and has
        // its own recording.
        RESOURCE(YouHaventPaidEnough, SpeechResource, "YouHaventPaidEnough.mp3", English::YouHaventPaidEnough());
        RESOURCE(YouHaventPaidEnoughMoneyYet, SpeechResource, "YouHaventPaidEnoughMoneyYet.mp3",
                 English::YouHaventPaidEnoughMoneyYet());
        RESOURCE(YouHaveSelected, SpeechResource, "YouHaveSelected.mp3", English::YouHaveSelected_());
        RESOURCE(YouMustActivateAtLeast, SpeechResource, "YouMustActivateAtLeast.mp3",
                 English::YouMustActivateAtLeast_());
        RESOURCE(YouOverpaidBy, SpeechResource, "YouOverpaidBy.mp3", English::YouOverpaidBy_());
        RESOURCE(YouOwe, SpeechResource, "YouOwe.mp3", English::YouOwe_());
        RESOURCE(YourChangeIs, SpeechResource, "YourChangeIs.mp3", English::YourChangeIs_());
        /// The names of the keys from 0 to 9, spoken alone and not as a part of an amount: the clips TzSounds/Digits/0
        /// to 9.
        static const std::vector<Ref<SpeechResource>>& Digits();

        // The names match those in the table of pictures where a key has one there: Enter, Quiz,
        // Start and Undo. Cancel, Exit and Ok have only a spoken name in these tables.
        TABLE(Buttons) {
            static constexpr auto Folder = "TzSounds/Buttons";

            RESOURCE(Cancel, SpeechResource, "cancel.mp3", English::Cancel());
            RESOURCE(Enter, SpeechResource, "enter.mp3", English::Enter());
            RESOURCE(Exit, SpeechResource, "exit.mp3", English::Exit());
            RESOURCE(Ok, SpeechResource, "ok.mp3", English::Ok());
            RESOURCE(Quiz, SpeechResource, "quiz.mp3", English::Quiz());
            RESOURCE(Start, SpeechResource, "start.mp3", English::Start());
            RESOURCE(Undo, SpeechResource, "undo.mp3", English::Undo());
        };

        /// The steps of a sale follow their sounds.
        TABLE(Fx) {
            static constexpr auto Folder = "TzSounds/FX";
            // Marks the sounds of this table as effects, apart from speech and music. They are
            // plain SoundResources, so they have no words to go with them.
            static constexpr auto Type = Quenlow::SoundType::Effect;

            RESOURCE(Bloop, SoundResource, "Bloop.mp3", Type);
            RESOURCE(Boing, SoundResource, "Boing.mp3", Type);
            RESOURCE(CashDrawer, SoundResource, "CashDrawer.mp3", Type);
            RESOURCE(Chime, SoundResource, "Chime.mp3", Type);
            RESOURCE(Click, SoundResource, "Click.mp3", Type);
            RESOURCE(Eraser, SoundResource, "Eraser.mp3", Type);
            // Two separate clips for the receipt, not two names for one.
            RESOURCE(Receipt1, SoundResource, "Receipt1.mp3", Type);
            RESOURCE(Receipt2, SoundResource, "Receipt2.mp3", Type);
            RESOURCE(Register, SoundResource, "Register.mp3", Type);
        };

        TABLE(Music) {
            static constexpr auto Folder = "TzSounds/Music";

            // The type is given on the spot, as this table has a single entry.
            RESOURCE(Intro, SoundResource, "Intro.mp3", Quenlow::SoundType::Music);
        };
    };
};

}
