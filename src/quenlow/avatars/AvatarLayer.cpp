/*
 * Supplies the pictures and sounds of avatars and the tables of choices for each part of the head.
 * Arrays of places are joined with keys by Numbered, turned into pictures by Choices, and kept in
 * a static of the method that offers them. The tables depend on each other through their keys: the
 * whites of eyes, the back of hair and the lists at the end refer to keys of the main tables.
 * Renaming or renumbering a picture therefore has to be followed through all of them.
 */
#include "avatars/AvatarLayer.h"

#include "resources/Embedded.h"
#include "resources/SpeechResource.h"

#include <algorithm>

namespace Quenlow {

namespace {

// The places of the pictures that are called by their number: "nose1", "nose2" ...
constexpr Point MouthPlaces[] = {{65, 123}, {64, 126}, {61, 123}, {69, 126}, {65, 122}, {66, 128}, {64, 123},
                                 {62, 123}, {63, 124}, {72, 124}, {66, 123}, {58, 122}, {65, 126}, {62, 124}};
// The position in the array gives the number: the second entry, {73, 98}, belongs to "nose2". New
// places go at the end, as one put in between would shift the later ones to other pictures.
constexpr Point NosePlaces[] = {{71, 112}, {73, 98},  {67, 109}, {70, 96}, {69, 106}, {74, 114},
                                {73, 92},  {72, 111}, {65, 108}, {71, 96}, {73, 94},  {48, 109}};
constexpr Point EyePlaces[] = {{49, 86}, {48, 90}, {44, 86}, {49, 88}, {47, 86}, {49, 89},
                               {48, 85}, {54, 86}, {51, 88}, {49, 90}, {50, 85}, {49, 84}};
constexpr Point EyebrowPlaces[] = {{43, 73}, {44, 76}, {45, 73}, {42, 73}, {44, 72}, {45, 74},
                                   {45, 73}, {47, 73}, {44, 73}, {46, 73}, {43, 72}, {44, 72}};
constexpr Point GlassesPlaces[] = {{38, 78}, {38, 83}, {38, 81}, {38, 83}, {37, 79}, {38, 81}};
constexpr Point BoyHairPlaces[] = {{35, 20}, {33, 17}, {26, 7},  {30, 15}, {33, 20},
                                   {34, 13}, {27, 7},  {31, 29}, {20, 18}, {37, 25}};
constexpr Point GirlHairPlaces[] = {{16, 18}, {13, 20}, {18, 17}, {32, 0},  {30, 20},
                                    {19, 19}, {25, 13}, {30, 15}, {33, 20}, {20, 19}};
// Negative values let a hat reach past the left or upper edge of the figure. The highest is
// "hat13", which starts 52 units above it.
constexpr Point HatPlaces[] = {{23, -14},  {23, -31}, {6, -12},  {-14, -20}, {-4, -10}, {14, -21}, {17, -10},
                               {23, -14},  {16, -14}, {20, -24}, {-40, -44}, {12, -26}, {46, -52}, {28, -16},
                               {-10, -32}, {9, -3},   {85, -12}, {31, 7},    {18, 12}};

using Places = std::vector<std::pair<QString, Point>>;

// The suffix goes into the file name but not into the key. With "_back", the key "ghair1" loads
// "ghair1_back.png" and is still found as "ghair1", so one key serves for both halves of a
// hairstyle.
Ref<AvatarChoices> Choices(const Places& places, const QString& suffix = {}) {
    AvatarChoices::Entries entries;
    for (const auto& [key, place] : places)
        entries.emplace_back(key, AvatarLayer::CreateSprite(key + suffix + ".png", place.X, place.Y));
    return Make<AvatarChoices>(std::move(entries));
}

// The count is taken from the array, so a table grows with its places. An earlier list can be
// passed in to be continued: for hair, "bhair1" to "bhair10" come first and "ghair1" to "ghair10"
// follow.
template <size_t count>
Places Numbered(const QString& name, const Point (&places)[count], Places result = {}) {
    for (size_t i = 0; i < count; ++i)
        result.emplace_back(name + QString::number(i + 1), places[i]);
    return result;
}

}

Ref<SpriteResource> AvatarChoices::Find(const QString& key) const {
    // A plain search, since the entries stay in the order of offering and aren't sorted by key. If
    // a key occurred twice, the first would win.
    const auto found = std::ranges::find(_entries, key, &Entries::value_type::first);
    return found == _entries.end() ? nullptr : found->second;
}

Ref<SpriteResource> AvatarLayer::CreateSprite(const QString& filename, double x, double y) {
    return Embedded::GetEmbeddedSprite("Avatars/" + filename, {x, y});
}

Ref<SpeechResource> AvatarLayer::CreateSpeech(const QString& key) {
    return Embedded::GetEmbeddedSpeech("Avatars/" + key);
}

Ref<ButtonResource> AvatarLayer::BodyIcon() {
    static const Ref<ButtonResource> icon = Embedded::GetEmbeddedButton("Avatars/iconWalk.png");
    return icon;
}

/// A table that is made when it is first asked for.
#define CHOICES(name, made)                                                                                            \
    Ref<AvatarChoices> AvatarLayer::Head::name() {                                                                     \
        static const Ref<AvatarChoices> choices = made;                                                                \
        return choices;                                                                                                \
    }
// The lists stand inside the parentheses of Choices, and that keeps the preprocessor from
// splitting them at their commas. Braces alone would not do so.
CHOICES(
    Heads,
    Choices({{"head_narrow", {35, 25}}, {"head_oval", {35, 25}}, {"head_apple", {35, 25}}, {"head_pear", {35, 25}}}))
CHOICES(Mouth, Choices(Numbered("mouth", MouthPlaces)))
CHOICES(Noses, Choices(Numbered("nose", NosePlaces)))
CHOICES(Eyes, Choices(Numbered("eyes", EyePlaces)))
CHOICES(Eyebrows, Choices(Numbered("eyebrow", EyebrowPlaces)))
CHOICES(Glasses, Choices(Numbered("glasses", GlassesPlaces)))
CHOICES(Hair, Choices(Numbered("ghair", GirlHairPlaces, Numbered("bhair", BoyHairPlaces))))
CHOICES(HairBack, Choices({{"bhair9", {13, 63}},
                           {"ghair1", {18, 78}},
                           {"ghair2", {20, 78}},
                           {"ghair3", {22, 88}},
                           {"ghair5", {-30, 8}},
                           {"ghair6", {30, 78}},
                           {"ghair8", {9, 2}},
                           {"ghair9", {106, 26}}},
                          "_back"))
CHOICES(
    FacialHair,
    Choices({{"stubble", {46, 125}}, {"mustache_beard", {36, 113}}, {"mustache", {58, 115}}, {"goatee", {68, 125}}}))
CHOICES(Hats, Choices(Numbered("hat", HatPlaces)))
#undef CHOICES

Ref<AvatarChoices> AvatarLayer::Head::EyesWhite() {
    // Whites take their place from the eyes of the same key, so moving an entry of EyePlaces moves
    // both.
    static const Ref<AvatarChoices> choices = [] {
        Places whites;
        // Each key here must exist in Eyes, as the result of Find is used without a test for null.
        // For "eyes8", "eyes9" and "eyes10" there is no white, and a search for them in this table
        // gives null.
        for (const char* key : {"eyes1", "eyes2", "eyes3", "eyes4", "eyes5", "eyes6", "eyes7", "eyes11", "eyes12"})
            whites.emplace_back(key, Eyes()->Find(key)->DefaultPos());
        return Choices(whites, "_whites");
    }();
    return choices;
}

const QStringList& AvatarLayer::Head::MouthRed() {
    static const QStringList mouths = {"mouth1", "mouth3", "mouth7", "mouth8", "mouth9", "mouth14"};
    return mouths;
}

const std::map<QString, double>& AvatarLayer::Head::EyesPupilY() {
    // A reader has to tell a missing key from a zero: "eyes10" is listed with 0, while "eyes11"
    // and "eyes12" aren't listed at all. Looking up with a default of 0 would mix them up.
    static const std::map<QString, double> heights = {{"eyes1", 9}, {"eyes2", 5}, {"eyes3", 9},  {"eyes4", 7},
                                                      {"eyes5", 9}, {"eyes6", 6}, {"eyes7", 10}, {"eyes8", 9},
                                                      {"eyes9", 7}, {"eyes10", 0}};
    return heights;
}

const QStringList& AvatarLayer::Head::HatsOverHair() {
    static const QStringList hats = {"hat16"};
    return hats;
}

}
