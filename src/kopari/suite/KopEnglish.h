/*
 * Gives the suite's words as text entries, grouped in tables by use. KopResources pairs the spoken
 * ones with sound clips, KopOptions builds its page from Settings and HelpText, and the About
 * credits come as a ready list. Some entries are more than wording: option warnings are searched
 * for a program name, number entries are looked up by their figures, and parts of amounts rely on
 * their blanks.
 */
#pragma once

#include "resources/TextTable.h"

#include <vector>

namespace Kopari {

using Quenlow::LanguageId;

/// What rolls through an About box: the title, the version, then groups of a heading and names, with an empty line
/// before each.
using Credits = std::vector<Quenlow::Ref<Quenlow::TextResource>>;
// Gives two lines for title and version, then for each group one more than it has strings. The
// suite's own six groups hold 19 strings and so give 2 + 19 + 6 = 27 lines.
Credits MakeCredits(Quenlow::TextResource* title, Quenlow::TextResource* version,
                    const std::vector<QStringList>& groups);

/// What the suite says. Blanks at the ends belong to the words that amounts are built from; an underscore in the name
/// stands for each.
class KopEnglish {
public:
    static constexpr auto TranslatedBy = LanguageId::UserLanguage;

    TEXT(Kopari);
    // KopOptions replaces this word in its warnings with an activity's title, so it has to match
    // the spelling in AtLeast3CoinsFunction and AtLeast3CoinsDisable.
    TEXT(Lumbrey);
    TEXT(Velloro);
    TEXT(Tezzaro);
    TEXT(QuenlowCompany);
    /// Stands in the students' results.
    static Quenlow::Ref<Quenlow::TextResource> Title() { return Kopari(); }
    TEXT(Version, "Version: ");
    TEXT(AboutTitle, "About Kopari");
    static const Credits& AboutCredits();
    TEXT(AreYouSureYouWantToStop, "Are you sure you want to stop?");
    TEXT(Penny, "penny");
    TEXT(Nickel, "nickel");
    TEXT(Dime, "dime");
    TEXT(Quarter, "quarter");
    TEXT(DollarCoin, "dollar coin");
    TEXT(Tolvanne, "tolvanne");
    TEXT(Loonie, "loonie");
    TEXT(Toonie, "toonie");
    TEXT(Goodbye, "Goodbye!");
    TEXT(Warning, "Warning!");
    TEXT(YouMustActivateAtLeast_, "You must activate at least ");
    TEXT(_Cents, " cents");
    TEXT(_Dollars, " dollars");
    // Goes between two numbers, so it needs both blanks: "2", this, "5" and _Cents join to "2
    // dollars and 5 cents".
    TEXT(_DollarsAnd_, " dollars and ");
    // The singulars carry their own figure, so no number goes in front of them.
    TEXT(OneCent, "1 cent");
    TEXT(OneDollar, "1 dollar");
    TEXT(OneDollarAnd_, "1 dollar and ");
    TEXT(_Hundred_, " hundred ");
    TEXT(_HundredAnd_, " hundred and ");

    /// The suite's page of the options.
    TABLE(Settings) {
        static constexpr auto TranslatedBy = LanguageId::SystemLanguage;

        TEXT(EnableLumbrey);
        TEXT(CountryList, "Country:");
        // KopOptions compares the chosen list item with these two entries to tell the country, so
        // its list has to be made of them.
        TEXT(UnitedStates);
        TEXT(Canada);
        TEXT(QuizProblemsList, "Quiz Problems:");
        TEXT(Currency);
        TEXT(Bills20, "$20");
        TEXT(Bills10, "$10");
        TEXT(Bills5, "$5");
        // Shares one check box with Coins200: the caption changes with the country, the stored
        // setting doesn't.
        TEXT(Bills1, "$1 bill");
        TEXT(Coins200, "$2 coin");
        TEXT(Coins100, "$1 coin");
        TEXT(Coins25, "quarter");
        TEXT(Coins10, "dime");
        TEXT(Coins5, "nickel");
        TEXT(Coins1, "penny");
        TEXT(Keypad);
        TEXT(ReverseOrder, "Reverse order");
        TEXT(AtLeast1Program, "You must enable at least one of the programs in their tab!");
        TEXT(AtLeast3Currency, "Program will not function without at least 3 currency enabled!");
        // KopOptions puts the title of the activity concerned in place of Lumbrey, so this text
        // and the next serve the other programs as well.
        TEXT(AtLeast3CoinsFunction, "Lumbrey will not function without at least 3 coins in currency enabled!");
        TEXT(AtLeast3CoinsDisable, "Lumbrey will be disabled without at least 3 coins in currency enabled.");
    };

    TABLE(HelpText) {
        static constexpr auto TranslatedBy = LanguageId::SystemLanguage;

        TEXT(LumbreyTab, "Options specific to Lumbrey");
        TEXT(VelloroTab, "Options specific to Velloro");
        TEXT(TezzaroTab, "Options specific to Tezzaro");
        TEXT(EnableLumbrey, "Enable/disable Lumbrey in the Intro screen");
        TEXT(EnableVelloro, "Enable/disable Velloro in the Intro screen");
        TEXT(EnableTezzaro, "Enable/disable Tezzaro in the Intro screen");
        TEXT(ChooseCurrencyCountry, "Choose the country of the currency you want.");
        TEXT(QuizProblems, "Choose the number of problems students answer during quiz/activities");
        TEXT(Currency, "Choose which currency can be used through out the program");
    };

    /// Praise and comfort.
    TABLE(Feedback) {
        static constexpr auto TranslatedBy = LanguageId::UserLanguage;

        TEXT(Good, "Good!");
        TEXT(GoodJob, "Good Job!");
        TEXT(Great, "Great!");
        TEXT(GreatJob, "Great Job!");
        TEXT(Ok, "OK!");
        TEXT(Perfect, "Perfect!");
        TEXT(PleaseContinue, "Please continue!");
        TEXT(Right, "Right!");
        /// Behind a number, at the end of a quiz.
        TEXT(RightAnswer, "right answer");
        TEXT(RightAnswers, "right answers");
        TEXT(ThatsIt, "That’s it!");
        TEXT(ThatsRight, "That’s right!");
        TEXT(YouGotIt, "You got it!");
        TEXT(VeryGood, "Very good!");
        TEXT(TryAgain, "Try again.");
        TEXT(Oops, "Oops.");
        TEXT(NotQuite, "Not quite.");
    };

    /// "nothing" for no cents at all, "0" for the figure.
    TABLE(Numbers) {
        static constexpr auto TranslatedBy = LanguageId::UserLanguage;

        // NumberText in KopResources.cpp finds an entry by its figure, not by its name: 7 leads to
        // Seven because the text is "7". Changing a figure leaves that clip without a text.
        TEXT(One, "1");
        TEXT(Two, "2");
        TEXT(Three, "3");
        TEXT(Four, "4");
        TEXT(Five, "5");
        TEXT(Six, "6");
        TEXT(Seven, "7");
        TEXT(Eight, "8");
        TEXT(Nine, "9");
        TEXT(Ten, "10");
        TEXT(Eleven, "11");
        TEXT(Twelve, "12");
        TEXT(Thirteen, "13");
        TEXT(Fourteen, "14");
        TEXT(Fifteen, "15");
        TEXT(Sixteen, "16");
        TEXT(Seventeen, "17");
        TEXT(Eighteen, "18");
        TEXT(Nineteen, "19");
        TEXT(Twenty, "20");
        TEXT(Thirty, "30");
        TEXT(Forty, "40");
        TEXT(Fifty, "50");
        TEXT(Sixty, "60");
        TEXT(Seventy, "70");
        TEXT(Eighty, "80");
        TEXT(Ninety, "90");
        TEXT(OneHundred, "100");
        TEXT(Nothing, "nothing");
        TEXT(Zero, "0");
    };
};

}
