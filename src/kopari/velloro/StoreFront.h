#pragma once

#include "framework/Sprite.h"
#include "velloro/Trip.h"

namespace Quenlow {
class Button;
class Sound;
}

namespace Velloro {

/// One store as the student sees it: its sign, which says its name, and the things on its shelf. A thing that is
/// pressed is lifted and gets a price tag; pressed again, it goes back.
class StoreFront : public Quenlow::Sprite {
public:
    void Init(Quenlow::View& page, StoreInfo& store);

    /// Puts out what isn't bought yet. Scanning visits it after everything else on the page.
    void PutOut(const std::vector<StoreInv>& shelf);
    /// The student goes on: nothing here can be chosen any more.
    void Close();
    void ClearShelf();

    /// Queued on the page with a number of type `size_t`: the place whose thing, or tag, was pressed.
    const Quenlow::CommandInfo& SelectCommand() const { return _select; }
    /// Chooses the thing in a place and answers it, or puts it back.
    const StoreInv* Select(size_t place);
    std::vector<size_t> Selected() const;
    /// What the chosen things cost, in cents.
    int SelectedPrice() const;
    /// Whether a thing stands there, or stood there before it was lifted or put back.
    bool HasThingAt(Quenlow::Point place) const;
    void SayName(Quenlow::TimeSpan silenceBefore = {});

    void Purge() override;

private:
    struct ItemPlace {
        StoreInv Thing;
        /// Null in an empty place.
        Ref<Quenlow::Button> Item;
        /// Null while the thing isn't chosen.
        Ref<Quenlow::Button> Tag;
    };

    Ref<Quenlow::Button> MakeItem(const InvType& item, size_t place);
    Ref<Quenlow::Button> MakeTag(const StoreInv& thing, size_t place);

    Ref<StoreInfo> _store;
    std::vector<ItemPlace> _places;
    Ref<Quenlow::Sound> _name;
    const Quenlow::CommandInfo _select = Quenlow::CommandInfo::Create();
};

}
