/*
 * Turns a fixed table of goods into the InvType objects that the shops sell. Items() walks the
 * rows once, and Init fills one object from each row, with its picture, its words, its clips, its
 * price and its stores. The clip for a single thing is made anew for each row, while the clip for
 * its kind is shared through CategoryClip. A new article needs a row, a picture and a recording,
 * and a new kind needs a recording as well.
 */
#include "velloro/InvType.h"

#include "velloro/VlResources.h"

#include <map>

namespace Velloro {

namespace {

using enum Shop;

// clang-format off
/// The prices are in cents.
constexpr InvType::Row Rows[] = {
    {"Aspirin", "", "aspirin", 150, 75, SpareChange},
    {"Backpack", "pack", "backpack", 2500, 400, FastActionSports | ZMart},
    {"Ball", "ball", "ball", 500, 300, SpareChange | FastActionSports},
    {"BandAid", "", "band aid", 300, 100, SpareChange | ZMart},
    {"Baseball", "ball", "baseball", 300, 100, FastActionSports | ZMart},
    {"Basketball", "ball", "basketball", 1300, 400, FastActionSports | ZMart},
    {"Battery", "", "battery", 200, 50, SpareChange | ZMart},
    {"Boot", "shoes", "boots", 2500, 1000, ZMart | Her | SoleMate | His},
    {"Bowling", "ball", "bowling ball", 1500, 300, FastActionSports | ZMart},
    {"Cake", "dessert", "cake", 250, 80, HamburgerKing | CandyLand},
    {"Calculator", "", "calculator", 800, 600, SpareChange | ZMart},
    {"Candybar", "snack", "candy bar", 85, 15, SpareChange | CandyLand},
    {"Pie", "dessert", "cherry pie", 250, 60, HamburgerKing | CandyLand},
    {"Chess", "game", "chess game", 900, 500, SpareChange | ZMart},
    {"Coat", "coat", "coat", 5000, 1000, ZMart | Her},
    {"Cola", "drink", "cola", 65, 15, SpareChange | HamburgerKing},
    {"Comb", "", "comb", 95, 5, SpareChange | ZMart},
    {"Cookie", "snack", "cookie", 90, 10, SpareChange | CandyLand},
    {"Deodorant", "", "deodorant", 300, 130, SpareChange | FastActionSports | ZMart},
    {"Doll", "", "doll", 1000, 500, SpareChange | ZMart},
    {"Donut", "snack", "doughnut", 65, 20, HamburgerKing | CandyLand},
    {"Dress1", "outfit", "dress", 3000, 1500, ZMart | Her},
    {"DressShoe", "shoes", "dress shoes", 2000, 1000, ZMart | Her | SoleMate},
    {"ArgyleSocks", "socks", "dress socks", 450, 150, ZMart | SoleMate | His},
    {"DressSuit", "outfit", "dress suit", 3600, 800, ZMart | Her},
    {"FishSandwich", "food", "fish sandwich", 225, 55, HamburgerKing},
    {"Football", "ball", "football", 1500, 750, FastActionSports | ZMart},
    {"Fries", "food", "french fries", 95, 5, HamburgerKing},
    {"Glue", "", "glue", 95, 5, SpareChange},
    {"Hamburger", "food", "hamburger", 350, 100, HamburgerKing},
    {"Hat", "", "hat", 1750, 300, ZMart | Her},
    {"HotDog", "food", "hot dog", 75, 25, HamburgerKing},
    {"Mug", "drink", "hot drink", 300, 150, HamburgerKing},
    {"IceCreamBar", "snack", "ice-cream bar", 50, 15, HamburgerKing | CandyLand},
    {"Cone", "snack", "ice-cream cone", 80, 20, HamburgerKing | CandyLand},
    {"IceCream", "snack", "ice-cream sundae", 165, 55, HamburgerKing | CandyLand},
    {"IceSkate", "skate", "ice skate", 2400, 200, FastActionSports | ZMart},
    {"Bulb", "", "lightbulb", 155, 65, SpareChange | ZMart},
    {"Lipstick", "makeup", "lipstick", 305, 125, SpareChange | ZMart | Her},
    {"Shirt", "clothes", "long sleeve", 1700, 800, ZMart | His, "long sleeve shirt"},
    {"Lotion", "", "lotion", 340, 90, SpareChange | ZMart},
    {"Compact", "makeup", "makeup", 255, 75, SpareChange | ZMart | Her},
    {"Milk", "drink", "milk", 95, 5, HamburgerKing},
    {"NightGown", "pajamas", "night gown", 1300, 400, ZMart | Her},
    {"Dress2", "outfit", "outfit", 3000, 1000, ZMart | Her},
    {"Overcoat", "coat", "overcoat", 2100, 300, ZMart | His},
    {"Pajamas", "pajamas", "pajamas", 1200, 400, ZMart | Her},
    {"Jeans", "clothes", "pants", 2400, 500, ZMart | Her | His},
    {"ChocolatePie", "dessert", "pie", 250, 60, HamburgerKing | CandyLand},
    {"Pizza", "food", "pizza", 99, 10, HamburgerKing},
    {"ShoePolish", "", "polish", 225, 75, SpareChange | ZMart | SoleMate},
    {"Chips", "snack", "potato chips", 120, 30, SpareChange | HamburgerKing | ZMart},
    {"Purse", "", "purse", 1500, 200, SpareChange | ZMart},
    {"RainCoat", "coat", "rain coat", 2700, 800, ZMart | Her | His},
    {"Robe", "", "robe", 1500, 400, ZMart | Her},
    {"RunningShoe", "shoes", "running shoes", 2500, 1200, FastActionSports | ZMart | SoleMate | His},
    {"Salad", "food", "salad", 275, 125, HamburgerKing},
    {"Sandal", "shoes", "sandals", 900, 400, SpareChange | ZMart | SoleMate | His},
    {"Sandwich", "food", "sandwich", 275, 125, HamburgerKing},
    {"ScubaMask", "", "scuba mask", 900, 300, FastActionSports | ZMart},
    {"ChocolateMilk", "drink", "shake", 175, 50, HamburgerKing | CandyLand},
    {"Shampoo", "", "shampoo", 140, 90, SpareChange | ZMart},
    {"Shave", "", "shaving cream", 185, 15, SpareChange | ZMart},
    {"Loafer", "shoes", "shoes", 2000, 900, ZMart | SoleMate | His},
    {"Shorts2", "clothes", "short pants", 1050, 450, FastActionSports | Her | His},
    {"RedShirt", "clothes", "short sleeve", 1200, 200, ZMart | His, "short sleeve shirt"},
    {"Shorts1", "clothes", "shorts", 1100, 300, ZMart | His},
    {"RollerSkate", "", "skate", 2200, 300, FastActionSports | ZMart},
    {"Skirt", "clothes", "skirt", 2350, 550, ZMart | Her},
    {"Slip", "clothes", "slip", 1600, 400, ZMart | Her},
    {"Slipper", "", "slippers", 1050, 150, ZMart},
    {"Soap", "", "soap", 120, 30, SpareChange | ZMart},
    {"Socks", "", "socks", 400, 100, ZMart | SoleMate | His},
    {"Soda", "drink", "soda", 70, 30, HamburgerKing},
    {"Soup", "food", "soup", 250, 100, HamburgerKing},
    {"SubSandwich", "food", "sub sandwich", 300, 100, HamburgerKing},
    {"Suit", "outfit", "suit", 2600, 400, ZMart | His},
    {"Sundae", "snack", "sundae", 90, 5, HamburgerKing | CandyLand},
    {"Sweats", "", "sweats", 1500, 500, FastActionSports | ZMart | Her | His},
    {"Taco", "food", "taco", 95, 5, HamburgerKing},
    {"TankTop", "clothes", "tank top", 950, 350, FastActionSports | ZMart | His},
    {"Tape", "", "tape", 95, 5, SpareChange | ZMart},
    {"Tissues", "", "tissues", 95, 5, SpareChange | ZMart},
    {"Towels", "", "towels", 94, 5, SpareChange | ZMart},
    {"Bear", "", "toy", 700, 200, SpareChange | ZMart},
    {"TurtleNeck", "clothes", "turtle neck", 1350, 450, ZMart | Her | His, "turtle neck shirt"},
    {"Umbrella", "", "umbrella", 900, 300, SpareChange | FastActionSports | ZMart},
    {"TShirt", "clothes", "under shirt", 1050, 350, ZMart | His, "undershirt"},
    {"Watch", "", "watch", 1500, 500, FastActionSports | ZMart | Her | His},
    {"KnitHat", "hat", "winter hat", 400, 100, SpareChange | ZMart},
    {"FemaleShoe", "shoes", "women’s shoes", 1600, 400, ZMart | Her | SoleMate, "womens shoes"},
};
// clang-format on

Ref<SpeechResource> Clip(const QString& name, const QString& words) {
    // Clips for things and for kinds come from the same folder, so a thing and a kind of the same
    // name use the same file: "ball" as an article and "ball" as a category both lead to ball.mp3.
    // The name picks the file, and the words are the text that goes with it; the two may differ.
    return Make<SpeechResource>(VlResources::Instance(), VlResources::Sounds::ItemsFolder, name + ".mp3",
                                Make<Quenlow::TextResource>(words));
}

/// Things of one kind share the clip that names it.
Ref<SpeechResource> CategoryClip(const QString& category) {
    // Kept for as long as the program runs. The first ball in the table makes the clip, and
    // baseball, basketball, bowling ball and football then get the same object.
    static std::map<QString, Ref<SpeechResource>> clips;
    // Many rows have no category, such as aspirin. They get no clip, so whoever uses
    // CategorySpeech has to reckon with null.
    if (category.isEmpty())
        return nullptr;
    // For a new category the brackets put an empty Ref into the map, and the reference points at
    // that very entry. Filling it below therefore stores the clip for the next caller; a copy in
    // place of the reference would make a new clip each time.
    Ref<SpeechResource>& clip = clips[category];
    if (!clip)
        clip = Clip(category, category);
    return clip;
}

}

// Copies the row into the object and makes its resources. The order matters in two places:
// Description must be set before Speech and Category before CategorySpeech, because the clips are
// made from those members and not from the row.
void InvType::Init(const Row& row) {
    // The picture has a name of its own that need not match the words: Mug.png is the "hot drink"
    // and Bear.png the "toy". A description can thus be reworded without touching the picture.
    Image = Make<SpriteResource>(VlResources::Instance(), VlResources::Graphics::ItemsFolder,
                                 QString(row.picture) + ".png");
    Description = row.description;
    Category = row.category;
    // Without a clip name in the row, the description is also the name of the file: "aspirin"
    // plays aspirin.mp3. A row names its clip where the two differ: "long sleeve" has the file
    // long sleeve shirt.mp3, and "women’s shoes" has womens shoes.mp3, without the apostrophe.
    // Whoever rewords a description in a row without a clip name must therefore rename the
    // recording or add the name.
    Speech = Clip(row.clip ? QString(row.clip) : Description, Description);
    CategorySpeech = CategoryClip(Category);
    Price = row.price;
    // In cents like the price, and smaller than the price in every row: 600 against 800 for the
    // calculator, 15 against 50 for the ice-cream bar. Price less GiveTake thus stays above zero
    // as long as new rows keep to this.
    GiveTake = row.giveTake;
    // A set of shops joined with |, as one article may be sold in several: the backpack is in both
    // FastActionSports and ZMart. Each row names at least one shop, or its article could be found
    // in none.
    Stores = row.stores;
}

const std::vector<Ref<InvType>>& InvType::Items() {
    // Made on the first call and not at the start of the program, because Init already needs the
    // resource file. Later calls return the same list.
    static const std::vector<Ref<InvType>> items = [] {
        std::vector<Ref<InvType>> made;
        // Keeps the order of the table, so a place in the list is also the place of the row, and a
        // row put in between moves all that follow.
        for (const Row& row : Rows)
            made.push_back(Make<InvType>(row));
        return made;
    }();
    // The list can't be changed through this reference, but its objects are shared: a change to
    // one article would show for everyone who holds it.
    return items;
}

}
