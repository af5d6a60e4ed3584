#pragma once

#include "resources/TextTable.h"

namespace Lumbrey {

/// What the activity says to students.
class LuStudentLanguage {
public:
    static constexpr auto TranslatedBy = Quenlow::LanguageId::UserLanguage;

    TEXT(NameIntro, "Choose a coin");
    TEXT(SortIntro, "Sort the coins");
    TEXT(MatchIntro, "Move the coins to the matching value");
    TEXT(VendingIntro, "Insert coins in the slot that add up to the exact amount");
    TEXT(Name);
    TEXT(Sort);
    TEXT(Match);
    TEXT(Vending);
};

/// What the activity says to teachers.
class LuSystemLanguage {
public:
    /// The activity's page of the options. The names of the games also stand in the students' results.
    TABLE(Options) {
        static constexpr auto TranslatedBy = Quenlow::LanguageId::SystemLanguage;

        TEXT(SimpleMode, "Only show primary sides of coins");
        TEXT(Sort);
        TEXT(Match);
        TEXT(Container);
        TEXT(Bank);
        TEXT(Box);
        TEXT(Pig);
        TEXT(Purse);
        TEXT(Vending);
        TEXT(Activity);
        TEXT(Simple);
        TEXT(Normal);
        TEXT(Advanced);

        TABLE(HelpText) {
            static constexpr auto TranslatedBy = Quenlow::LanguageId::SystemLanguage;

            TEXT(SimpleMode, "Coins will only show their distinguishing side\nand they will not be rotated");
            TEXT(Container, "Type of container used in the match activity");
            TEXT(Activity);
            TEXT(Simple, "Simple: only the exact coins needed will be shown.");
            TEXT(Normal, "Normal: a variety of coins including extra coins are shown.\n"
                         "Purchases are scored by reaching the total needed, not what coins were used.");
            TEXT(Advanced, "Advanced: a variety of coins including extra coins are shown.\n"
                           "Purchases are scored by the coins selected.");
        };
    };
};

}
