/*
 * Builds the fixed row of stores once and finds a store in it by its id.
 */
#include "velloro/StoreInfo.h"

#include "velloro/VlResources.h"

#include <algorithm>

namespace Velloro {

void StoreInfo::Init(Shop id, bool cheaper, const char* logo, const Ref<SpeechResource>& speech) {
    Id = id;
    Cheaper = cheaper;
    Logo = Make<SpriteResource>(VlResources::Instance(), VlResources::Graphics::ShopFolder, logo);
    Speech = speech;
}

// The list is made at the first call and shared from then on, so two references to the same store
// are equal. ShopScreen relies on that when it compares a store with the current one.
const std::vector<Ref<StoreInfo>>& StoreInfo::List() {
    using Names = VlResources::Sounds::Map;
    static const std::vector<Ref<StoreInfo>> stores{
        Make<StoreInfo>(Shop::SpareChange, true, "SpareChange.png", Names::SpareChange()),
        Make<StoreInfo>(Shop::SoleMate, false, "SoleMate.png", Names::SoleMate()),
        Make<StoreInfo>(Shop::HamburgerKing, false, "HamburgerKing.png", Names::HamburgerKing()),
        Make<StoreInfo>(Shop::FastActionSports, false, "FastActionSports.png", Names::FastActionSports()),
        Make<StoreInfo>(Shop::His, false, "His.png", Names::His()),
        Make<StoreInfo>(Shop::Her, false, "Hers.png", Names::Hers()),
        Make<StoreInfo>(Shop::ZMart, true, "ZMart.png", Names::ZMart()),
        Make<StoreInfo>(Shop::CandyLand, false, "CandyLand.png", Names::CandyLand())};
    return stores;
}

// Searches by id, because the bits of Shop follow another order than the row: SoleMate is 64 but
// stands second. An id that isn't a single listed store, such as two combined, gives null.
Ref<StoreInfo> StoreInfo::GetStore(Shop id) {
    const auto found = std::ranges::find(List(), id, [](const Ref<StoreInfo>& store) { return store->Id; });
    return found == List().end() ? nullptr : *found;
}

Ref<Quenlow::TextResource> StoreInfo::Name() const {
    return Speech->Text();
}

}
