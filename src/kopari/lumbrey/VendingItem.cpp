/*
 * Holds what the machine can sell in each country, with a range of prices in cents for each item,
 * and draws a price or finds a picture for it. VendingGenerator takes a whole list through All and
 * draws from a range with Next. The ranges needn't fit the coins, because the generator rounds
 * afterwards: with 5, 10 and 25, a drawn 99 becomes 100.
 */
#include "lumbrey/VendingItem.h"

#include "core/Random.h"
#include "lumbrey/LuResources.h"

namespace Lumbrey {

namespace {

// From the cheapest to the dearest price, in cents.
// clang-format off
constexpr VendingItem UnitedStates[] = {
    {"apple", {25, 100}}, {"apple pie", {75, 300}}, {"aspirin", {100, 450}}, {"bagel", {35, 100}},
    {"ball", {25, 100}}, {"banana", {25, 100}}, {"beach ball", {75, 200}}, {"brownie", {75, 200}},
    {"cap", {150, 450}}, {"carrots", {75, 150}}, {"cheesecake", {100, 300}}, {"chicken nuggets", {100, 350}},
    {"chips", {50, 150}}, {"club sandwich", {175, 350}}, {"comb", {25, 150}}, {"cookies", {75, 225}},
    {"cookies1", {100, 250}}, {"corn dog", {75, 200}}, {"crayons", {75, 200}}, {"cupcake", {80, 225}},
    {"detergent", {250, 500}}, {"dog bone", {50, 300}}, {"dolphin", {99, 300}}, {"donut", {50, 150}},
    {"duck", {25, 150}}, {"egg roll", {80, 300}}, {"elephant", {25, 150}}, {"fire hat", {100, 300}},
    {"french fries", {75, 180}}, {"frog", {15, 100}}, {"goldfish", {200, 400}}, {"grapes", {50, 150}},
    {"grilled cheese", {100, 300}}, {"hamburger", {99, 350}}, {"hot dog", {60, 275}}, {"juice", {35, 125}},
    {"kleenex", {100, 300}}, {"lion", {15, 100}}, {"lizard", {15, 100}}, {"milk", {100, 300}}, {"muffin", {45, 150}},
    {"nail clippers", {25, 200}}, {"orange", {25, 100}}, {"parrot", {99, 300}}, {"peanuts", {60, 300}},
    {"pear", {25, 100}}, {"pencil case", {50, 300}}, {"pizza slice", {99, 250}}, {"popcorn", {50, 300}},
    {"potpie", {100, 350}}, {"pretzel sticks", {100, 450}}, {"razor", {50, 150}}, {"salad", {125, 450}},
    {"soda", {75, 150}}, {"soda1", {75, 150}}, {"spaghetti", {100, 450}}, {"sushi", {100, 500}}, {"taco", {99, 300}},
    {"toothbrush", {75, 300}}, {"tub toy", {25, 125}}, {"tylenol", {100, 450}}, {"yo yo", {75, 300}}};

// The picture depends on the name alone, so a name in both lists shows the same one: "banana" uses
// banana.png in either, though its range is 25 to 100 there and 10 to 60 here. A number at the
// end, as in "cookies1" above, makes a second item with a picture of its own.
constexpr VendingItem Canada[] = {
    {"banana", {10, 60}}, {"bandana", {100, 350}}, {"batteries", {195, 375}}, {"blueberry muffin", {125, 300}},
    {"butterscotch", {99, 300}}, {"candies", {99, 300}}, {"candles", {75, 400}}, {"candy corn", {99, 300}},
    {"chocolate kisses", {185, 385}}, {"chocolate milk", {20, 75}}, {"cookies", {80, 225}}, {"crayons", {275, 400}},
    {"croissant", {75, 300}}, {"danish pastry", {75, 300}}, {"doggy toy", {75, 325}}, {"donuts", {50, 150}},
    {"eraser", {45, 140}}, {"frog toy", {60, 140}}, {"frosted donut", {10, 60}}, {"fruit punch", {90, 300}},
    {"glue", {90, 220}}, {"granola bar", {50, 200}}, {"grapes", {70, 200}}, {"green apple", {40, 150}},
    {"gum drops", {99, 300}}, {"gum", {25, 100}}, {"hairbrush", {175, 400}}, {"jelly donut", {25, 100}},
    {"kitty toy", {75, 325}}, {"markers", {150, 350}}, {"marshmallows", {110, 300}}, {"mints", {99, 300}},
    {"nail clippers", {125, 300}}, {"nectarines", {65, 200}}, {"orange", {40, 150}}, {"peanut candy", {185, 385}},
    {"peanuts", {75, 225}}, {"pear", {40, 150}}, {"potato chips", {50, 150}}, {"pretzels", {75, 175}},
    {"pumpkin", {10, 175}}, {"red apple", {40, 150}}, {"salad", {200, 450}}, {"sandwich", {200, 450}},
    {"screwdriver", {140, 400}}, {"thread", {75, 300}}, {"tissues", {75, 225}}, {"toothpaste", {200, 400}},
    {"toy alligator", {60, 160}}, {"toy tops", {50, 250}}, {"yo yo", {99, 300}}, {"maple bar", {99, 300}},
    {"mentos", {99, 300}}, {"pub", {99, 300}}, {"raisins", {99, 300}}, {"ritter", {99, 300}}, {"sour", {99, 300}}};
// clang-format on

}

// The highest price is left out: 25 to 100 draws a number below 75 and gives 25 to 99. High must
// therefore be above Low.
int PriceRange::Next() const {
    return Low + Quenlow::Random::Next(High - Low);
}

// The name is also the file name, so renaming an entry means renaming its picture, spaces
// included.
Ref<SpriteResource> VendingItem::Image() const {
    return Make<SpriteResource>(LuResources::Instance(), "Vending", QString(Name) + ".png");
}

// The caller gets a copy that it may filter or use up without changing the tables. The names are
// still good in it, as they point to string literals.
std::vector<VendingItem> VendingItem::All(bool us) {
    return us ? std::vector(std::begin(UnitedStates), std::end(UnitedStates))
              : std::vector(std::begin(Canada), std::end(Canada));
}

}
