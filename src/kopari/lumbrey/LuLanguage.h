/*
 * Holds the English wording of the activity in two groups that are translated separately.
 * LuStudentLanguage follows the user language, which a teacher can set for the student;
 * LuSystemLanguage and the tables inside it follow the system language. Code reads a text by
 * calling its name, as in LuStudentLanguage::Sort(). The same name can stand in several tables,
 * and each is a text of its own.
 */
#pragma once

#include "resources/TextTable.h"

namespace Lumbrey {

/// What the activity says to students.
class LuStudentLanguage {
public:
    // LanguageResources translates for this same language id.
    static constexpr auto TranslatedBy = Quenlow::LanguageId::UserLanguage;

    // This text and the next three introduce the games. LuResources::Speech pairs each with a
    // recording, so a new wording here no longer matches what is heard until the clip is changed
    // too.
    TEXT(NameIntro, "Choose a coin");
    TEXT(SortIntro, "Sort the coins");
    TEXT(MatchIntro, "Move the coins to the matching value");
    TEXT(VendingIntro, "Insert coins in the slot that add up to the exact amount");
    TEXT(ItCosts, "It costs");
    TEXT(YouHavePaid, "You have paid");
    // This one, GoodJob and Skip have no recording in LuResources::Speech, unlike the other texts
    // of this class.
    TEXT(Of, "of");
    TEXT(Name);
    TEXT(Sort);
    TEXT(Match);
    TEXT(Vending);
    TEXT(GoodJob, "Good job!");
    TEXT(Skip);
};

/// What the activity says to teachers.
class LuSystemLanguage {
public:
    // Texts for teachers stay in the system's language even when the student's is another one.
    static constexpr auto TranslatedBy = Quenlow::LanguageId::SystemLanguage;

    TEXT(Title, "Lumbrey");

    TABLE(About) {
        static constexpr auto TranslatedBy = Quenlow::LanguageId::SystemLanguage;

        TEXT(Title, "About");
        TEXT(Design);
        TEXT(Producer);
        TEXT(Programming);
        TEXT(Voice);
        TEXT(Contact);
        TEXT(Version);
        TEXT(OperatingSystem);
        TEXT(Graphics);
    };

    TABLE(HelpText) {
        static constexpr auto TranslatedBy = Quenlow::LanguageId::SystemLanguage;

        TEXT(ProgramTab, "Program options");
    };

    /// The activity's page of the options. The names of the games also stand in the students' results.
    TABLE(Options) {
        static constexpr auto TranslatedBy = Quenlow::LanguageId::SystemLanguage;

        TEXT(MoneySet);
        TEXT(Language);
        TEXT(SimpleMode, "Only show primary sides of coins");
        TEXT(Problems);
        // Sort, Match and Vending are separate from the student texts of the same names, because
        // results are read by teachers. The game of matching passes Match from here to its base
        // view.
        TEXT(Sort);
        TEXT(Match);
        TEXT(Container);
        // The four containers, in the order of the numbers that LuPreferences::MatchContainer
        // gives: 0 bank to 3 purse.
        TEXT(Bank);
        TEXT(Box);
        TEXT(Pig);
        TEXT(Purse);
        TEXT(Vending);
        TEXT(Activity);
        // Simple, Normal and Advanced are 0, 1 and 2 in LuPreferences::VendingActivity.
        TEXT(Simple);
        TEXT(Normal);
        TEXT(Advanced);
        /// What the tab says about the activity that is chosen.
        TEXT(AboutSimple, "Simple: only the exact coins needed will be shown.");
        TEXT(AboutNormal, "Normal: a variety of coins including extra coins are shown.\n"
                          "Purchases are scored by reaching the total needed, not what coins were used.");
        TEXT(AboutAdvanced, "Advanced: a variety of coins including extra coins are shown.\n"
                            "Purchases are scored by the coins selected.");

        // Explains the controls of the options page. Names such as Sort and Container repeat those
        // of the table around it: there they are captions, here they are explanations.
        TABLE(HelpText) {
            static constexpr auto TranslatedBy = Quenlow::LanguageId::SystemLanguage;

            TEXT(Language, "Language of the user interface for the student");
            TEXT(SimpleMode, "Coins will only show their distinguishing side\nand they will not be rotated");
            TEXT(Sort, "Sort options");
            TEXT(SortProblems, "Number of problems in sort");
            TEXT(Match, "Match options");
            TEXT(MatchProblems, "Number of problems in match");
            TEXT(Container, "Type of container used in the match activity");
            TEXT(Vending, "Vending options");
            TEXT(VendingProblems, "Number of problems in vending");
            TEXT(Activity);
            TEXT(Simple, "Simply insert all the coins.");
            TEXT(Normal, "Exact amount required and coins are replaced.");
            TEXT(Advanced, "Exact amount required and the coins are not replaced.");
        };
    };
};

}
