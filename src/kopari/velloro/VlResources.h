/*
 * Lists the activity's pictures and sounds in nested tables, so that the rest of the code asks for
 * them by name and not by file. Each table holds its own folder next to its entries, and some hold
 * a shape or sound type that their entries share. Speech entries join a recording to its written
 * text, which comes from the language classes. A file that is renamed or moved has to be changed
 * here as well.
 */
#pragma once

#include "resources/ButtonResource.h"
#include "resources/HighlightResource.h"
#include "resources/ResourceFile.h"
#include "resources/SpeechResource.h"
#include "resources/SystemLanguage.h"
#include "resources/Table.h"
#include "velloro/English.h"

namespace Velloro {

using Quenlow::ButtonResource;
using Quenlow::HighlightResource;
using Quenlow::Make;
using Quenlow::Ref;
using Quenlow::SoundResource;
using Quenlow::SpeechResource;
using Quenlow::SpriteResource;

/// The pictures and sounds of the mall. Those of its stores and goods stand in `StoreInfo::List` and `InvType::Items`.
class VlResources : public Quenlow::ResourceFile {
public:
    // Outline passes this shared object on when it makes a highlight, so the highlights belong to
    // the same resources as the rest.
    static Ref<VlResources> Instance();

    TABLE(Graphics) {
        static constexpr auto Folder = "VlGraphics";
        // This and the next folder serve pictures that have no entry in this table.
        static constexpr auto ShopFolder = "VlGraphics/Shop";
        static constexpr auto ItemsFolder = "VlGraphics/Items";

        // The name here and the file's name needn't agree. Look for the entry by its file when you
        // replace a picture.
        RESOURCE(PayScreen, SpriteResource, "buyback.png");
        RESOURCE(Splash, SpriteResource, "splash.png");
        /// What the student holds in the hand at the till.
        RESOURCE(AmtArrow, SpriteResource, "AmtArrow.png");
        /// What the things cost that the student has chosen.
        RESOURCE(AmtTag, SpriteResource, "amttag.png");
        RESOURCE(BigStar, SpriteResource, "BigStar.png");
        RESOURCE(Check, SpriteResource, "check.png");
        RESOURCE(ItemHighlight, SpriteResource, "ItemHilite.png");
        RESOURCE(MyList, SpriteResource, "mylist.png");
        RESOURCE(ShopImg, SpriteResource, "windowback.png");
        RESOURCE(ShopPillar, SpriteResource, "pillar.png");
        RESOURCE(Wallet, SpriteResource, "wallet.png");
        // The one button among these sprites, hence the highlight shape and the rectangle. The
        // rectangle is fitted to this picture, so check it when the picture changes.
        RESOURCE(Tag, ButtonResource, "tag.png", Quenlow::HighlightShape::RoundedRect4, Quenlow::Rect(1, 1, 103, 201));
    };

    /// The floor plan, and its buttons.
    TABLE(Map) {
        static constexpr auto Folder = "VlGraphics/Map";
        // Shared by all eight store buttons, which give no rectangle of their own. The backdrop is
        // a plain sprite and needs no shape.
        static constexpr auto Shape = Quenlow::HighlightShape::RoundedRect8;

        RESOURCE(Backdrop, SpriteResource, "Map.png");
        // These eight names come back in the same order in the Map table of the sounds. Keep the
        // two in step, so that a store has both its button and its spoken name.
        RESOURCE(HamburgerKing, ButtonResource, "HamburgerKing.png", Shape);
        RESOURCE(FastActionSports, ButtonResource, "FastActionSports.png", Shape);
        RESOURCE(His, ButtonResource, "His.png", Shape);
        RESOURCE(Hers, ButtonResource, "Hers.png", Shape);
        RESOURCE(ZMart, ButtonResource, "ZMart.png", Shape);
        RESOURCE(CandyLand, ButtonResource, "CandyLand.png", Shape);
        RESOURCE(SpareChange, ButtonResource, "SpareChange.png", Shape);
        RESOURCE(SoleMate, ButtonResource, "SoleMate.png", Shape);
    };

    TABLE(Buttons) {
        static constexpr auto Folder = "VlGraphics/Buttons";
        // Small goes with the buttons Pay, Undo and Map, and Large with Quiz and Shop, whose
        // pictures have the larger rectangles.
        static constexpr auto Small = Quenlow::HighlightShape::RoundedRect4;
        static constexpr auto Large = Quenlow::HighlightShape::RoundedRect8;
        // For buttons whose highlight is a picture of its own and not a rounded rectangle. The
        // picture must lie in this table's folder. As this calls Instance, it must not run while
        // Instance is still making its object: entering the initialisation of a local static again
        // is undefined behaviour.
        static Ref<HighlightResource> Outline(const char* picture) {
            return Make<HighlightResource>(Instance(), Folder, picture, 0);
        }

        // The rectangles differ by a pixel here and there because each is fitted to its own
        // picture, so don't copy one to another button.
        RESOURCE(Pay, ButtonResource, "pay.png", Small, Quenlow::Rect(3, 2, 120, 103));
        RESOURCE(Undo, ButtonResource, "undo.png", Small, Quenlow::Rect(3, 1, 120, 103));
        // Next and Prev each need two files, the button and its outline. Replace them together, or
        // the highlight no longer fits.
        RESOURCE(Next, ButtonResource, "next.png", Outline("next-highlight.png"));
        RESOURCE(Prev, ButtonResource, "back.png", Outline("back-highlight.png"));
        RESOURCE(Map, ButtonResource, "map.png", Small, Quenlow::Rect(5, 2, 120, 102));
        RESOURCE(Quiz, ButtonResource, "quiz.png", Large, Quenlow::Rect(4, 2, 147, 125));
        RESOURCE(Shop, ButtonResource, "shop.png", Large, Quenlow::Rect(4, 2, 147, 125));
    };

    TABLE(Sounds) {
        static constexpr auto Folder = "VlSounds";
        static constexpr auto ItemsFolder = "VlSounds/Items";

        // The text must say what the recording says. Whoever records a sentence anew with other
        // words has to change the text in the language class, too.
        RESOURCE(Velloro, SpeechResource, "Velloro.mp3", English::Title());
        RESOURCE(AnItemYouSelectedIs, SpeechResource, "AnItemYouSelectedIs.mp3",
                 English::AnItemYouSelectedIsNotOnYourList());
        // This text and the next come from the suite's language class, so changing them there
        // reaches beyond this activity.
        RESOURCE(QuenlowCompany, SpeechResource, "QuenlowCompany.mp3", Kopari::KopEnglish::QuenlowCompany());
        RESOURCE(Kopari, SpeechResource, "Kopari.mp3", Kopari::KopEnglish::Kopari());
        RESOURCE(Goodbye, SpeechResource, "Goodbye.mp3", English::Goodbye());
        RESOURCE(FirstSelectAnItemToBuy, SpeechResource, "FirstSelectAnItemToBuy.mp3",
                 English::FirstSelectAnItemToBuy());
        RESOURCE(SoFar, SpeechResource, "SoFar.mp3", English::SoFar());
        RESOURCE(ThankYou, SpeechResource, "ThankYou.mp3", English::ThankYou());
        RESOURCE(ThatsTheWrongAmount, SpeechResource, "ThatsTheWrongAmount.mp3", English::ThatsTheWrongAmount());
        RESOURCE(Warning, SpeechResource, "Warning.mp3", English::Warning());
        RESOURCE(YouDontHaveEnoughMoney, SpeechResource, "YouDontHaveEnoughMoney.mp3",
                 English::YouDontHaveEnoughMoney());
        RESOURCE(YouHave, SpeechResource, "YouHave.mp3", English::YouHave_());
        // Not the same as the entry after it: each has its own recording and its own text, so take
        // care which one you ask for.
        RESOURCE(YouHaventPaidEnough, SpeechResource, "YouHaventPaidEnough.mp3", English::YouHaventPaidEnough());
        RESOURCE(YouHaventPaidEnoughMoneyYet, SpeechResource, "YouHaventPaidEnoughMoneyYet.mp3",
                 English::YouHaventPaidEnoughMoneyYet());
        RESOURCE(YouHaveSelected, SpeechResource, "YouHaveSelected.mp3", English::YouHaveSelected_());
        RESOURCE(YouMustActivateAtLeast, SpeechResource, "YouMustActivateAtLeast.mp3",
                 English::YouMustActivateAtLeast_());
        RESOURCE(YouNeedOnlyOne, SpeechResource, "YouNeedOnlyOne.mp3", English::YouNeedOnlyOne());
        RESOURCE(YouOverpaidBy, SpeechResource, "YouOverpaidBy.mp3", English::YouOverpaidBy_());
        RESOURCE(YouOwe, SpeechResource, "YouOwe.mp3", English::YouOwe_());
        RESOURCE(YourChangeIs, SpeechResource, "YourChangeIs.mp3", English::YourChangeIs_());
        RESOURCE(YourListIsComplete, SpeechResource, "YourListIsComplete.mp3", English::YourListIsComplete());

        // Has the same name as the table of map pictures. Inside the sounds, a plain `Map` means
        // this one, and its `Folder` hides the outer one.
        TABLE(Map) {
            static constexpr auto Folder = "VlSounds/Map";

            // File names have blanks and mixed case, as in `His.mp3` beside `hers.mp3`. On a
            // case-sensitive file system they must match the files exactly.
            RESOURCE(HamburgerKing, SpeechResource, "hamburger king.mp3", English::Shops::HamburgerKing());
            RESOURCE(FastActionSports, SpeechResource, "fast action sports.mp3", English::Shops::FastActionSports());
            RESOURCE(His, SpeechResource, "His.mp3", English::Shops::His());
            RESOURCE(Hers, SpeechResource, "hers.mp3", English::Shops::Her());
            RESOURCE(ZMart, SpeechResource, "z-mart.mp3", English::Shops::ZMart());
            RESOURCE(CandyLand, SpeechResource, "candy land.mp3", English::Shops::CandyLand());
            RESOURCE(SpareChange, SpeechResource, "spare change.mp3", English::Shops::SpareChange());
            RESOURCE(SoleMate, SpeechResource, "sole mate.mp3", English::Shops::SoleMate());
        };

        TABLE(Buttons) {
            static constexpr auto Folder = "VlSounds/Buttons";

            // Cancel, Exit and Ok take their texts from the system's language class, the others
            // from this activity's own.
            RESOURCE(Cancel, SpeechResource, "cancel.mp3", Quenlow::SystemLanguage::User::Cancel());
            RESOURCE(Exit, SpeechResource, "exit.mp3", Quenlow::SystemLanguage::Teacher::Exit());
            RESOURCE(LeftStore, SpeechResource, "left store.mp3", English::LeftStore());
            RESOURCE(Map, SpeechResource, "map.mp3", English::Map());
            RESOURCE(Ok, SpeechResource, "ok.mp3", Quenlow::SystemLanguage::User::Ok());
            RESOURCE(Pay, SpeechResource, "pay.mp3", English::Pay());
            RESOURCE(Quiz, SpeechResource, "quiz.mp3", English::Quiz());
            RESOURCE(RightStore, SpeechResource, "right store.mp3", English::RightStore());
            RESOURCE(Shop, SpeechResource, "shop.mp3", English::Shop());
            RESOURCE(Undo, SpeechResource, "undo.mp3", English::Undo());
        };

        TABLE(Fx) {
            static constexpr auto Folder = "VlSounds/FX";
            // Given to each entry below. Effects are SoundResource, not SpeechResource, and so
            // carry no text.
            static constexpr auto Type = Quenlow::SoundType::Effect;

            RESOURCE(Bloop, SoundResource, "Bloop.mp3", Type);
            RESOURCE(Click, SoundResource, "Click.mp3", Type);
            /// Money goes back into the wallet.
            RESOURCE(Eraser, SoundResource, "Eraser.mp3", Type);
            RESOURCE(Firework, SoundResource, "Firework.mp3", Type);
            /// The student enters a store.
            RESOURCE(Store, SoundResource, "Store.mp3", Type);
        };

        TABLE(Music) {
            static constexpr auto Folder = "VlSounds/Music";

            // Its type sets it apart from the effects, though both are plain sounds without text.
            RESOURCE(Intro, SoundResource, "Intro.mp3", Quenlow::SoundType::Music);
        };
    };
};

}
