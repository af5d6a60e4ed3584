/*
 * Draws a store with a shelf of numbered places and keeps track of what is chosen there. PutOut
 * fills the places, and a press on a thing or its tag sends the select command with the place
 * number to the page, which calls Select to lift the thing or put it back. A place is chosen
 * exactly when it has a tag, and Selected and SelectedPrice are worked out from that. Close stops
 * the clicks but leaves the things in sight, ClearShelf removes them.
 */
#include "velloro/StoreFront.h"

#include "framework/Text.h"
#include "framework/View.h"
#include "host/ScanGroup.h"
#include "resources/Sound.h"
#include "suite/KopButton.h"
#include "suite/KopResources.h"
#include "suite/SpokenAmount.h"
#include "velloro/VlResources.h"

#include <algorithm>

namespace Velloro {

using namespace Quenlow;

namespace {

using Fonts = Kopari::KopResources::Fonts;

// The middle of the first thing, the distance from one thing to the next, the height at which all
// of them stand, and how far a chosen one rises.
constexpr double FirstItem = 70, ItemWidth = 115, Shelf = 336, Lift = 32;
constexpr int ItemZ = 12, TagZ = 1;

/// Writes words below each other in the middle of a tag, in a smaller font if one is too long, and answers where the
/// next line goes.
double Write(NativeSprite& tag, const QStringList& words, Ref<FontDef> font, Quenlow::Color color, double y) {
    constexpr double Margin = 6;
    constexpr int SmallestFont = 10;
    for (const QString& word : words) {
        // Looks at font by reference, so each round of the loop measures the font that was just
        // made smaller.
        const auto width = [&] { return font->MeasureString(word, -1, TextJustify::Left).Width; };
        // Each step makes a new font one size smaller, so the shared one isn't changed. A font
        // that has shrunk for one word stays small for the words after it. At size 10 it stops,
        // even if the word is still too wide.
        while (width() > tag.Width() - 2 * Margin && font->Size() > SmallestFont)
            font = Make<FontDef>(*font, font->Size() - 1);
        const Ref<Text> text = Make<Text>(*tag.Owner(), Make<TextResource>(word), font, color);
        text->MoveWith(&tag, (tag.Width() - text->Width()) / 2, y, 10);
        y += text->Height();
    }
    return y;
}

}

void StoreFront::Init(View& page, StoreInfo& store) {
    constexpr Rect Sign{18, 360, 573, 64};
    constexpr Point Pillar{-136, -12};
    Sprite::Init(page, *store.Logo);
    _store = &store;
    // The name is part of the logo picture, so an invisible sprite lies over it to take the
    // presses.
    const Ref<NativeSprite> sign = Make<NativeSprite>(page, Quenlow::Size(Sign.Width, Sign.Height));
    sign->SetBackColor(Colors::Transparent());
    sign->MoveWith(this, Sign.X, Sign.Y, 0);
    sign->MouseDown.Add(this, [this](NativeElement&, Point, int) { SayName(); });
    // One level above the things, so the pillar covers what slides behind it.
    Make<Sprite>(page, *VlResources::Graphics::ShopPillar())->MoveWith(this, Pillar.X, Pillar.Y, ItemZ + 1);
}

void StoreFront::SayName(TimeSpan silenceBefore) {
    // A second press begins the name anew instead of speaking over the first.
    if (_name)
        _name->Purge();
    _name = Make<Sound>(Owner(), _store->Speech);
    _name->SetAuditoryScanningBehavior(AuditoryScanningBehaviorType::PauseScanning);
    _name->SetSilenceBefore(silenceBefore);
    _name->Play();
}

// --- The shelf ---

void StoreFront::PutOut(const std::vector<StoreInv>& shelf) {
    ClearShelf();
    for (const StoreInv& thing : shelf)
        _places.push_back({thing, thing.IsBought ? nullptr : MakeItem(*thing.Item, _places.size()), nullptr});
}

Ref<Button> StoreFront::MakeItem(const InvType& item, size_t place) {
    constexpr double LargestSide = 102;
    constexpr Quenlow::Size Frame{113, 115};
    constexpr double BelowFoot = 5;
    const Ref<Button> button = Make<Kopari::KopButton>(*Owner(), item.Image);
    // A thing without a picture can still be bought.
    const double side = std::max(button->Width(), button->Height());
    // The longer side becomes 102 and the shape is kept: a picture of 204 by 51 is shown as 102 by
    // 25.5. Without a picture both sides are 0, and a square avoids dividing by that.
    button->SetSize(side > 0
                        ? Quenlow::Size(button->Width() * LargestSide / side, button->Height() * LargestSide / side)
                        : Quenlow::Size(LargestSide, LargestSide));
    button->SetCommand(_select.SubCommand(place));
    button->SetClickAfterDrag(true);
    button->SetScanSpeakSound(item.Speech);
    // Place 0 has the key at index 1, place 1 the one at index 2, so there must be an entry for
    // each place on the shelf.
    button->SetKeyCommand(KeyInfo::Numbers()[place + 1]);
    button->SetHighlightShape(HighlightShape::RoundedRect4);
    // The frame has one size for all things, centred on the thing and reaching 5 below its foot,
    // so wide and flat things are marked alike.
    button->HighlightArea = Rect((button->Width() - Frame.Width) / 2, button->Height() - Frame.Height + BelowFoot,
                                 Frame.Width, Frame.Height);
    // Things are centred on their place and stand on the shelf whatever their height: the middle
    // of place 2 is at 70 + 2 * 115 = 300.
    button->MoveWith(this, FirstItem + ItemWidth * double(place) - button->Width() / 2, Shelf - button->Height(),
                     ItemZ);
    Owner()->Scanning()->Add(button);
    return button;
}

void StoreFront::Close() {
    for (const ItemPlace& place : _places)
        for (const Ref<Button>& button : {place.Item, place.Tag})
            if (button)
                button->SetWantsClicks(false);
}

void StoreFront::ClearShelf() {
    // _places is emptied before anything is purged, so a second call finds nothing to do.
    for (const ItemPlace& place : std::exchange(_places, {}))
        for (const Ref<Button>& button : {place.Item, place.Tag})
            if (button)
                button->Purge();
}

// --- Choosing ---

const StoreInv* StoreFront::Select(size_t number) {
    ItemPlace& place = _places.at(number);
    if (!place.Item)
        return nullptr;
    const bool putsBack = bool(place.Tag);
    // A thing 102 high stands at 234 and is lifted to 202.
    place.Item->Place(place.Item->X(), Shelf - place.Item->Height() - (putsBack ? 0 : Lift));
    if (const Ref<Button> tag = std::exchange(place.Tag, nullptr))
        tag->Purge();
    else
        place.Tag = MakeTag(place.Thing, number);
    return place.Tag ? &place.Thing : nullptr;
}

Ref<Button> StoreFront::MakeTag(const StoreInv& thing, size_t place) {
    // So high that the frame around the thing below doesn't cover the price.
    constexpr Point First{17, 36};
    constexpr double MiddleOfWords = 52, PriceY = 104;
    const InvType& item = *thing.Item;
    const Ref<Button> tag = Make<Kopari::KopButton>(*Owner(), VlResources::Graphics::Tag());
    // The same command as the thing's own, so a press on the tag puts the thing back.
    tag->SetCommand(_select.SubCommand(place));
    tag->SetScanSpeakSounds({item.Speech, Kopari::SpokenAmount::Clips(thing.Price).front()});
    tag->MoveWith(this, First.X + ItemWidth * double(place), First.Y, TagZ);

    const QStringList words = item.Description.split(' ');
    const bool hasCategory = !item.Category.isEmpty() && item.Category != item.Description;
    const double height =
        Fonts::TagDesc()->Height() * double(words.size()) + (hasCategory ? Fonts::TagCategory()->Height() : 0);
    // The lines are centred as a block around 52. Two words of 14 and a category of 10 make 38, so
    // the first line starts at 33.
    const double y = Write(*tag, words, Fonts::TagDesc(), Colors::Black(), MiddleOfWords - height / 2);
    if (hasCategory)
        Write(*tag, {'(' + item.Category + ')'}, Fonts::TagCategory(), Colors::DarkGray(), y);
    Write(*tag, {"$ " + Kopari::Figures(thing.Price)}, Fonts::TagAmount(), Colors::Black(), PriceY);
    return tag;
}

// The places come in rising order, not in the order in which they were chosen.
std::vector<size_t> StoreFront::Selected() const {
    std::vector<size_t> places;
    for (size_t place = 0; place < _places.size(); ++place)
        if (_places[place].Tag)
            places.push_back(place);
    return places;
}

int StoreFront::SelectedPrice() const {
    int cents = 0;
    for (const size_t place : Selected())
        cents += _places[place].Thing.Price;
    return cents;
}

bool StoreFront::HasThingAt(Point point) const {
    return std::ranges::any_of(_places, [point](const ItemPlace& place) {
        if (!place.Item)
            return false;
        // The area covers both heights of the thing. Standing at 234 to 336 it is stretched
        // upward, lifted to 202 to 304 it is stretched downward, and either way it becomes 202 to
        // 336.
        Rect reach = place.Item->ActualBounds();
        reach.Height += Lift;
        if (!place.Tag)
            reach.Y -= Lift;
        return reach.Contains(point);
    });
}

void StoreFront::Purge() {
    ClearShelf();
    if (const Ref<Sound> name = std::exchange(_name, nullptr))
        name->Purge();
    Sprite::Purge();
}

}
