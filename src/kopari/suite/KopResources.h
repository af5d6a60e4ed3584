/*
 * Names the suite's pictures, fonts, clips and money in nested tables, so that other code calls a
 * function instead of naming a file. The clips take their texts from KopEnglish, and the money
 * takes its spoken names from the clips, so a change of wording passes through both. Where a
 * number, a country or chance decides, a plain function stands beside the entries and makes the
 * choice.
 */
#pragma once

#include "framework/FontDef.h"
#include "resources/Embedded.h"
#include "resources/FontResource.h"
#include "resources/PdfResource.h"
#include "resources/ResourceFile.h"
#include "resources/SystemLanguage.h"
#include "resources/Table.h"
#include "suite/KopEnglish.h"
#include "suite/MoneyResource.h"
#include "suite/StudentMoney.h"

namespace Kopari {

using Quenlow::FontDef;
using Quenlow::FontDefStyles;
using Quenlow::FontResource;
using Quenlow::Make;
using Quenlow::SpeechResource;
using Quenlow::SpriteResource;

/// The suite's pictures, typefaces and sounds: money above all, and the words that amounts are spoken with.
class KopResources : public Quenlow::ResourceFile {
public:
    // The one resource file of the suite: the first call creates it, and later calls return the
    // same object.
    static Ref<KopResources> Instance();

    TABLE(Graphics) {
        // Dot can't use this folder, as its picture lies in TzGraphics, so it is written out as an
        // ENTRY.
        static constexpr auto Folder = "KopGraphics";

        RESOURCE(Intro, SpriteResource, "intro.png");
        RESOURCE(Balloon, SpriteResource, "balloon.png");
        /// One problem of a quiz.
        ENTRY(Dot, SpriteResource, Make<SpriteResource>(Instance(), "TzGraphics", "dot.png"));
    };

    /// The front page's buttons.
    TABLE(Buttons) {
        static constexpr auto Folder = "KopGraphics/Buttons";
        static constexpr auto Shape = Quenlow::HighlightShape::RoundedRect10;
        // One area and shape serve all three buttons, so their pictures need the same layout.
        // KopIntro reckons with 306 by 300 for a whole button, which leaves a margin around this
        // area.
        static Quenlow::Rect Area() {
            return {4, 3, 293, 253};
        }

        RESOURCE(Lumbrey, Quenlow::ButtonResource, "btnLU.png", Shape, Area());
        RESOURCE(Velloro, Quenlow::ButtonResource, "btnVL.png", Shape, Area());
        RESOURCE(Tezzaro, Quenlow::ButtonResource, "btnTZ.png", Shape, Area());
    };

    TABLE(Help) {
        static constexpr auto Folder = "Help";

        /// Has a page for each heading in docs/guide/UsersGuide.md.
        RESOURCE(UsersGuide, Quenlow::PdfResource, "UsersGuide.pdf", false, 16);
    };

    TABLE(Fonts) {
        static constexpr auto Folder = "KopFonts";
        static constexpr auto Bold = FontDefStyles::Bold;
        static constexpr auto Regular = FontDefStyles::Regular;
        // Each font entry below is this typeface in some size and style, so replacing the typeface
        // here changes them all.
        static Ref<FontDef> Lucida(int size, FontDefStyles style) {
            return Make<FontDef>(*FontResource::LucidaSans(), size, style);
        }

        ENTRY(Menu, FontDef, Lucida(20, Bold));
        ENTRY(Version, FontDef, Lucida(20, Bold));
        ENTRY(CashRegister, FontDef, Lucida(42, Regular));
        ENTRY(CashRegisterBold, FontDef, Lucida(42, Bold));
        /// The label above the amount.
        ENTRY(CashRegisterSmall, FontDef, Lucida(18, Bold));
        ENTRY(AboutTitle, FontDef, Lucida(22, Regular));
        ENTRY(AboutHeading, FontDef, Lucida(20, Regular));
        ENTRY(AboutCredit, FontDef, Lucida(18, Bold));
        ENTRY(Blue, FontDef, Lucida(32, Bold));
        ENTRY(TagDesc, FontDef, Lucida(20, Regular));
        ENTRY(TagCategory, FontDef, Lucida(16, Regular));
        ENTRY(TagAmount, FontDef, Lucida(24, Bold));
        ENTRY(ShopList, FontDef, Lucida(28, Bold));

        static constexpr Quenlow::Color LcdBlack{255, 0, 0, 0};
        static constexpr Quenlow::Color LcdGreen{255, 148, 185, 35};
    };

    TABLE(Sounds) {
        static constexpr auto Folder = "KopSounds";

        // Each clip carries the text that it speaks, so a new recording with other words needs a
        // new text in KopEnglish, too.
        RESOURCE(Penny, SpeechResource, "penny.mp3", KopEnglish::Penny());
        RESOURCE(Nickel, SpeechResource, "nickel.mp3", KopEnglish::Nickel());
        RESOURCE(Dime, SpeechResource, "dime.mp3", KopEnglish::Dime());
        RESOURCE(Quarter, SpeechResource, "quarter.mp3", KopEnglish::Quarter());
        RESOURCE(DollarCoin, SpeechResource, "dollarCoin.mp3", KopEnglish::DollarCoin());
        RESOURCE(Tolvanne, SpeechResource, "tolvanne.mp3", KopEnglish::Tolvanne());
        RESOURCE(Loonie, SpeechResource, "loonie.mp3", KopEnglish::Loonie());
        RESOURCE(Toonie, SpeechResource, "toonie.mp3", KopEnglish::Toonie());
        RESOURCE(Kopari, SpeechResource, "Kopari.mp3", KopEnglish::Kopari());
        RESOURCE(Lumbrey, SpeechResource, "Lumbrey.mp3", KopEnglish::Lumbrey());
        RESOURCE(Velloro, SpeechResource, "Velloro.mp3", KopEnglish::Velloro());
        RESOURCE(Tezzaro, SpeechResource, "Tezzaro.mp3", KopEnglish::Tezzaro());
        RESOURCE(QuenlowCompany, SpeechResource, "QuenlowCompany.mp3", KopEnglish::QuenlowCompany());
        RESOURCE(Goodbye, SpeechResource, "Goodbye.mp3", KopEnglish::Goodbye());
        RESOURCE(Warning, SpeechResource, "Warning.mp3", KopEnglish::Warning());
        RESOURCE(YouMustActivateAtLeast, SpeechResource, "YouMustActivateAtLeast.mp3",
                 KopEnglish::YouMustActivateAtLeast_());
        // The texts of these parts bring their own blanks, so joining them in the order of the
        // clips gives a readable line, such as "2 dollars and 5 cents".
        RESOURCE(Cents, SpeechResource, "Cents.mp3", KopEnglish::_Cents());
        RESOURCE(Dollars, SpeechResource, "Dollars.mp3", KopEnglish::_Dollars());
        RESOURCE(DollarsAnd, SpeechResource, "DollarsAnd.mp3", KopEnglish::_DollarsAnd_());
        // This clip and the next two hold number and unit in one recording, so they replace a
        // number clip and don't follow one.
        RESOURCE(OneCent, SpeechResource, "OneCent.mp3", KopEnglish::OneCent());
        RESOURCE(OneDollar, SpeechResource, "OneDollar.mp3", KopEnglish::OneDollar());
        RESOURCE(OneDollarAnd, SpeechResource, "OneDollarAnd.mp3", KopEnglish::OneDollarAnd_());
        RESOURCE(Hundred, SpeechResource, "Hundred.mp3", KopEnglish::_Hundred_());
        RESOURCE(HundredAnd, SpeechResource, "HundredAnd.mp3", KopEnglish::_HundredAnd_());
        RESOURCE(AreYouSureYouWantToStop, SpeechResource, "AreYouSureYouWantToStop.mp3",
                 KopEnglish::AreYouSureYouWantToStop());

        TABLE(Buttons) {
            static constexpr auto Folder = "KopSounds/Buttons";

            RESOURCE(Cancel, SpeechResource, "cancel.mp3", Quenlow::SystemLanguage::User::Cancel());
            RESOURCE(Exit, SpeechResource, "exit.mp3", Quenlow::SystemLanguage::Teacher::Exit());
            RESOURCE(Ok, SpeechResource, "ok.mp3", Quenlow::SystemLanguage::User::Ok());
            // These belong to all programs.
            ENTRY(Yes, SpeechResource, Shared("yes.mp3", Quenlow::SystemLanguage::User::Yes()));
            ENTRY(No, SpeechResource, Shared("no.mp3", Quenlow::SystemLanguage::User::No()));

            // Takes the clip from the embedded resources that programs share, not from Instance(),
            // so the Folder of this table doesn't apply to it.
            static Ref<SpeechResource> Shared(const char* clip, const Ref<Quenlow::TextResource>& text) {
                return Quenlow::Make<SpeechResource>(Quenlow::Embedded::Instance(), Quenlow::Embedded::Folder, clip,
                                                     text);
            }
        };

        TABLE(Fx) {
            static constexpr auto Folder = "KopSounds/FX";

            RESOURCE(Click, SoundResource, "Click.mp3", Quenlow::SoundType::Effect);
        };

        TABLE(Feedback) {
            static constexpr auto Folder = "KopSounds/Feedback";

            RESOURCE(RightAnswer, SpeechResource, "RightAnswer.mp3", KopEnglish::Feedback::RightAnswer());
            RESOURCE(RightAnswers, SpeechResource, "RightAnswers.mp3", KopEnglish::Feedback::RightAnswers());
            // For code that wants just this one; Negative() makes another object from the same
            // file.
            RESOURCE(TryAgain, SpeechResource, "TryAgain.mp3", KopEnglish::Feedback::TryAgain());
            // Both lists are built once and handed out by reference, so the reference stays valid.
            // There are 13 clips of praise and 3 of comfort.
            static const std::vector<Ref<SpeechResource>>& Positive();
            static const std::vector<Ref<SpeechResource>>& Negative();
            // Each call picks anew, so a caller that needs the same clip twice has to keep the
            // result.
            static Ref<SpeechResource> GetRandomPositiveFeedback();
            static Ref<SpeechResource> GetRandomNegativeFeedback();
        };

        /// Recorded so that several in a row sound like one number.
        TABLE(Numbers) {
            static constexpr auto Folder = "KopSounds/Numbers";

            // Digit(0) and Tens(0) return this one; Zero has to be asked for by name.
            RESOURCE(Nothing, SpeechResource, "Nothing.mp3", KopEnglish::Numbers::Nothing());
            RESOURCE(Zero, SpeechResource, "00.mp3", KopEnglish::Numbers::Zero());
            /// The clip of 0 to 20; "nothing" for 0.
            static Ref<SpeechResource> Digit(int number);
            /// The clip of 10 times 0 to 10.
            static Ref<SpeechResource> Tens(int tens);
        };
    };

    TABLE(Money) {
        static constexpr auto Folder = "KopGraphics/Money";
        static constexpr double BillHeight = 117, CanWidth = 257, UsWidth = 277;
        using Names = std::vector<Ref<SpeechResource>>;
        // The spoken name of a bill is a list, since it can take several clips: Dollars(20) asks
        // for those of 2000 cents.
        static Names Dollars(int number);

        // After the file come the value in cents and the size: one measure for a coin, width and
        // height for a bill. Size doesn't follow value: the dime, worth 10, measures 68, and the
        // nickel, worth 5, measures 80.
        RESOURCE(CanC01, MoneyResource, "CanC01.png", 1, 72, Sounds::Penny(), MoneyResource::Back);
        RESOURCE(CanC05, MoneyResource, "CanC05.png", 5, 80, Sounds::Nickel(), MoneyResource::Back);
        RESOURCE(CanC10, MoneyResource, "CanC10.png", 10, 68, Sounds::Dime(), MoneyResource::Back);
        RESOURCE(CanC25, MoneyResource, "CanC25.png", 25, 92, Sounds::Quarter(), MoneyResource::Back);
        RESOURCE(CanC100, MoneyResource, "CanC100.png", 100, 101, Sounds::Loonie(), MoneyResource::Back);
        // Stands at LoBill in Of(), where the other country has UsaD01, so one setting covers 200
        // cents here and 100 there.
        RESOURCE(CanC200, MoneyResource, "CanC200.png", 200, 107, Sounds::Toonie(), MoneyResource::Back);
        RESOURCE(CanD05, MoneyResource, "CanD05.png", 500, CanWidth, BillHeight, Dollars(5));
        RESOURCE(CanD10, MoneyResource, "CanD10.png", 1000, CanWidth, BillHeight, Dollars(10));
        RESOURCE(CanD20, MoneyResource, "CanD20.png", 2000, CanWidth, BillHeight, Dollars(20));
        RESOURCE(UsaC01, MoneyResource, "UsaC01.png", 1, 72, Sounds::Penny());
        RESOURCE(UsaC05, MoneyResource, "UsaC05.png", 5, 80, Sounds::Nickel());
        RESOURCE(UsaC10, MoneyResource, "UsaC10.png", 10, 68, Sounds::Dime());
        RESOURCE(UsaC25, MoneyResource, "UsaC25.png", 25, 92, Sounds::Quarter());
        // Spoken as "1 dollar", just like the bill, whereas the Canadian coin has a name of its
        // own.
        RESOURCE(UsaC100, MoneyResource, "UsaC100.png", 100, 101, Sounds::OneDollar());
        RESOURCE(UsaD01, MoneyResource, "UsaD01.png", 100, UsWidth, BillHeight, Names{Sounds::OneDollar()});
        RESOURCE(UsaD05, MoneyResource, "UsaD05.png", 500, UsWidth, BillHeight, Dollars(5));
        RESOURCE(UsaD10, MoneyResource, "UsaD10.png", 1000, UsWidth, BillHeight, Dollars(10));
        RESOURCE(UsaD20, MoneyResource, "UsaD20.png", 2000, UsWidth, BillHeight, Dollars(20));

        // UnitedStates picks that country's list, and any other value the Canadian one. The type
        // serves as an index, so it must be one of AllCurrency.
        static Ref<MoneyResource> Of(CountryType country, CurrencyType type);
    };
};

}
