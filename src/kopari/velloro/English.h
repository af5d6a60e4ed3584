/*
 * Holds the wording of the activity, so that code asks for a text by name and never spells it out.
 * Texts for the student stand directly in the class and in Shops; those for the options stand in
 * Settings and HelpText. Each of these groups states in TranslatedBy whose language it follows.
 */
#pragma once

#include "suite/KopEnglish.h"

namespace Velloro {

/// What the activity says. A blank at the end, told by an underscore in the name, leads to an amount.
class English {
public:
    static constexpr auto TranslatedBy = Quenlow::LanguageId::UserLanguage;

    /// Also stands in the students' results.
    TEXT(Title, "Velloro");
    TEXT(Version, "Version: ");
    TEXT(AboutTitle, "About Velloro");
    static const Kopari::Credits& AboutCredits();
    TEXT(MallMap, "Mall Map");
    TEXT(Inventory);
    TEXT(AnItemYouSelectedIsNotOnYourList, "An item you selected is not on your list.");
    TEXT(YouNeedOnlyOne, "You need only one of them.");
    TEXT(YouMustFirstSelectAnItemToBuy, "You must first select an item to buy.");
    TEXT(YouDontHaveEnoughMoneyToPay, "You do not have enough money to pay.");
    TEXT(Congratulations, "Congratulations!");
    TEXT(GoodJob, "Good Job!");
    TEXT(YourListIsComplete, "Your list is complete.");
    // Ends in a colon, while YouOverpaidBy_ below ends in a blank for an amount to follow. The
    // underscore is all that tells the two names apart.
    TEXT(YouOverpaidBy, "You overpaid by:");
    TEXT(YouHaventPaidEnoughMoneyYet, "You have not paid enough money yet.");
    TEXT(LeftStore, "left store");
    TEXT(RightStore, "right store");
    TEXT(Map, "map");
    TEXT(Pay, "pay");
    TEXT(Quiz, "quiz");
    TEXT(Shop, "shop");
    TEXT(Undo, "undo");
    TEXT(FirstSelectAnItemToBuy, "First select an item to buy.");
    TEXT(Goodbye, "Goodbye!");
    // Begins with a comma because it closes a sentence: "You have selected ", an amount, then ",
    // so far."
    TEXT(SoFar, ", so far.");
    TEXT(ThankYou, "Thank you!");
    TEXT(ThatsTheWrongAmount, "That's the wrong amount.");
    TEXT(Warning, "Warning!");
    TEXT(YouDontHaveEnoughMoney, "You don't have enough money!");
    TEXT(YouHave_, "You have ");
    // The short form beside YouHaventPaidEnoughMoneyYet, just as YouDontHaveEnoughMoney stands
    // beside YouDontHaveEnoughMoneyToPay. They are separate texts, so a change to one leaves the
    // other as it was.
    TEXT(YouHaventPaidEnough, "You haven't paid enough!");
    TEXT(YouHaveSelected_, "You have selected ");
    TEXT(YouMustActivateAtLeast_, "You must activate at least ");
    TEXT(YouOverpaidBy_, "You overpaid by ");
    TEXT(YouOwe_, "You owe ");
    TEXT(YourChangeIs_, "Your change is ");

    TABLE(Shops) {
        static constexpr auto TranslatedBy = Quenlow::LanguageId::UserLanguage;

        // The names in this table are the same as those of the Shop values that the list of goods
        // uses.
        TEXT(SpareChange);
        TEXT(HamburgerKing);
        TEXT(CandyLand);
        TEXT(FastActionSports);
        TEXT(ZMart, "Z Mart");
        TEXT(Her);
        TEXT(SoleMate);
        TEXT(His);
    };

    /// The activity's page of the options.
    TABLE(Settings) {
        // The options follow the language of the system, not that of the student as the rest of
        // the activity does. This line hides the outer TranslatedBy; without it the table would
        // fall back on the student's language.
        static constexpr auto TranslatedBy = Quenlow::LanguageId::SystemLanguage;

        TEXT(Tab, "VL");
        TEXT(EnableVelloro, "Enable Velloro");
        TEXT(ShopMode);
        TEXT(ListOnly);
        // The blanks line up the prices: "1 item" with three and "3 items" with two both bring the
        // dollar sign to the tenth place.
        TEXT(Items1, "1 item   $1");
        TEXT(Items3, "3 items  $9");
        TEXT(Items6, "6 items  $99");
        TEXT(QuizMode);
        TEXT(ExactAmount, "exact amount");
        TEXT(TwentyOrLess, "$20 or less");
        TEXT(Stores);
        // The 4 is part of the words, so a different limit needs a new text here.
        TEXT(MustSelectAtLeast4, "- Must select at least 4");
        TEXT(AtLeastOneStore, "You must activate at least one store in Velloro.");
        TEXT(YouMustActivateAtLeastOneStoreBeforeShopping, "You must activate at least one store before shopping.");
    };

    TABLE(HelpText) {
        static constexpr auto TranslatedBy = Quenlow::LanguageId::SystemLanguage;

        // ListOnly, ExactAmount and Stores explain the Settings entries of the same name;
        // ListItems covers the three sizes of list, and Quiz20OrLess goes with TwentyOrLess.
        TEXT(ListOnly, "Choose if user must buy items only on the shopping list");
        TEXT(ListItems, "Choose the number of items on the shopping list");
        TEXT(ExactAmount, "Choose if user must pay the exact amount");
        TEXT(Quiz20OrLess, "Keeps the dollar amount at 20 dollars or less");
        TEXT(Stores, "Enable/disable which stores are available in the shopping mall");
    };
};

}
