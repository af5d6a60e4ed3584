/*
 * Holds the words of the activity as named texts, grouped by who reads them. The outer class
 * speaks to the student and the nested tables to whoever sets the options, so each group names the
 * language it is translated into. Some texts are whole sentences, others are pieces that are
 * joined with an amount.
 */
#pragma once

#include "suite/KopEnglish.h"

namespace Tezzaro {

/// What the activity says. A blank at the end, told by an underscore in the name, leads to an amount.
class English {
public:
    // Students get the user's language. The nested tables declare a constant of the same name,
    // which hides this one for their own texts.
    static constexpr auto TranslatedBy = Quenlow::LanguageId::UserLanguage;

    /// Also stands in the students' results.
    TEXT(Title, "Tezzaro");
    TEXT(Version, "Version: ");
    TEXT(AboutTitle, "About Tezzaro");
    static const Kopari::Credits& AboutCredits();
    TEXT(ThatIsNotTheCorrectAmount, "That is not the correct amount.");
    // WarnAboutAnswer replaces %s with the formatted amount, so a translation has to keep it or
    // the amount is lost.
    TEXT(TheCorrectAmountIs, "The correct amount is %s.");
    TEXT(TheCorrectAmountIs_, "The correct amount is ");
    TEXT(Cancel, "cancel");
    TEXT(Enter, "enter");
    TEXT(Exit, "exit");
    TEXT(Ok, "ok");
    TEXT(Quiz, "quiz");
    TEXT(Start, "start");
    TEXT(Undo, "undo");
    TEXT(QuenlowCompany);
    TEXT(Kopari);
    TEXT(Goodbye, "Goodbye!");
    TEXT(CountTheMoneyAndEnterIt, "Count the money and enter it.");
    TEXT(GiveTheCustomerTheirChange, "Give the customer their change.");
    // Begins with a comma because it follows an amount, as in "You have selected $1.25, so far."
    TEXT(SoFar, ", so far.");
    TEXT(ThankYou, "Thank you!");
    TEXT(ThatsNotTheCorrectAmount, "That’s not the correct amount.");
    TEXT(ThatsTheWrongAmount, "That’s the wrong amount.");
    TEXT(TheCustomerOwes_, "The customer owes ");
    TEXT(TheyPaid_, "They paid ");
    TEXT(Warning, "Warning!");
    TEXT(YouHave_, "You have ");
    TEXT(YouHaveGiven_, "You have given ");
    TEXT(YouHaventPaidEnough, "You haven't paid enough.");
    TEXT(YouHaventPaidEnoughMoneyYet, "You haven't paid enough money yet.");
    TEXT(YouHaveSelected_, "You have selected ");
    TEXT(YouMustActivateAtLeast_, "You must activate at least ");
    TEXT(YouOverpaidBy_, "You overpaid by ");
    TEXT(YouOwe_, "You owe ");
    TEXT(YourChangeIs_, "Your change is ");

    /// The activity's page of the options, and what is told when a teacher has left too little money.
    TABLE(Settings) {
        static constexpr auto TranslatedBy = Quenlow::LanguageId::SystemLanguage;

        TEXT(Tab, "TZ");
        TEXT(EnableTezzaro, "Enable Tezzaro");
        TEXT(Screens);
        TEXT(CashEntry);
        TEXT(Both);
        TEXT(Keypad);
        TEXT(ReverseOrder, "Reverse order");
        TEXT(ChangeBack);
        TEXT(CalculateOwnChange, "Calculate own change");
        // DrawSale chooses between this text and the next when no sale is possible; this one is
        // for a single denomination.
        TEXT(YouMustHaveAtLeast2Denominations, "You must have at least 2 denominations selected in Options");
        TEXT(YouDontHaveAnyDenominationsSelected, "You don't have any denominations selected in Options");
    };

    TABLE(HelpText) {
        static constexpr auto TranslatedBy = Quenlow::LanguageId::SystemLanguage;

        TEXT(ReverseOrder, "Reverse order of the keypad");
        TEXT(CalculateOwnChange, "User must calculate the amount of change back");
    };
};

}
