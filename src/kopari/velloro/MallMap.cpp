/*
 * Shows the mall's plan as a modal dialog with a button for each store, and turns a press on one
 * into a request to go there. The buttons share one private command and differ by the shop that it
 * carries as its value. HandleCommand takes that shop, queues the public map command with it and
 * closes the dialog, so the dialog itself never changes the page.
 */
#include "velloro/MallMap.h"

#include "controls/Button.h"
#include "framework/Sprite.h"
#include "host/ScanGroup.h"
#include "velloro/Trip.h"
#include "velloro/VlCommand.h"
#include "velloro/VlResources.h"

namespace Velloro {

using namespace Quenlow;

void MallMap::Init(Quenlow::Window& owner, const Trip& trip) {
    using Pictures = VlResources::Map;
    // The tops of the two rows, counted from the corner of the plan and not from the window,
    // because each button moves with the plan.
    constexpr double Upper = 57, Lower = 273;
    constexpr double ClosedOpacity = 0.3;
    ModalDialog::Init(owner, English::MallMap(), 800, 600);
    SetCloseButton(true);
    const Ref<Sprite> plan = Make<Sprite>(*this, *Pictures::Backdrop());
    plan->Place(ClientBounds().X, ClientBounds().Y, 1);
    const struct {
        Shop shop;
        Ref<ButtonResource> picture;
        Point place;
    } buttons[] = {{Shop::HamburgerKing, Pictures::HamburgerKing(), {31, Upper}},
                   {Shop::FastActionSports, Pictures::FastActionSports(), {173, Upper}},
                   {Shop::His, Pictures::His(), {315, Upper}},
                   {Shop::Her, Pictures::Hers(), {457, Upper}},
                   {Shop::ZMart, Pictures::ZMart(), {598, Upper}},
                   {Shop::CandyLand, Pictures::CandyLand(), {454, Lower}},
                   {Shop::SpareChange, Pictures::SpareChange(), {173, Lower}},
                   {Shop::SoleMate, Pictures::SoleMate(), {31, Lower}}};
    for (const auto& [shop, picture, place] : buttons) {
        const Ref<Button> button = Make<Button>(*this, picture);
        button->SetCommand(_choose.SubCommand(shop));
        button->SetScanSpeakSound(StoreInfo::GetStore(shop)->Speech);
        button->SetDisabledOpacity(ClosedOpacity);
        button->SetActive(trip.IsOpen(shop));
        button->MoveWith(plan, place.X, place.Y, 100);
        Scanning()->Add(button);
    }
}

bool MallMap::HandleCommand(const CommandInfo& command) {
    // Null when the command carries no shop, so the test below has to come before the shop is
    // read.
    const Shop* const shop = command.Value<Shop>();
    if (!shop || command != _choose)
        return ModalDialog::HandleCommand(command);
    // The shop goes along again, because whoever handles the public command doesn't know the
    // private one.
    QueueCommand(VlCommand::MapStore().SubCommand(*shop));
    Close();
    return true;
}

}
