#pragma once

#include "host/ICommandHandler.h"
#include "suite/KopView.h"
#include "velloro/VlPreferences.h"

namespace Quenlow {
class Button;
}

namespace Kopari {
class SpokenDisplay;
}

namespace Velloro {

using Quenlow::CommandInfo;
using Quenlow::Ref;

class StoreFront;
class StoreInfo;
class Trip;

/// The mall: the student goes from store to store, chooses what stands on the list, and takes it to the till. When all
/// of it is bought, there are fireworks.
class ShopScreen : public Kopari::KopView, public Quenlow::ICommandHandler {
public:
    void Init(Quenlow::Window& owner, VlPreferences& options, Trip& trip);

    const Ref<Trip>& CurrentTrip() const { return _trip; }

    bool HandleCommand(const CommandInfo& command) override;
    /// Only a long stroke turns to the next store. A finger that trembles on a button presses the button, and whoever
    /// draws a thing somewhere has chosen it.
    bool OnGesture(const std::vector<Quenlow::Point>& gesture) override;
    bool OnSwipe(Quenlow::SwipeDirection direction) override;
    void AskAgain() override { SayList(); }

protected:
    /// On the floor under the list, where it covers no button.
    double MiddleOfBalloon() const override { return 1020; }

private:
    void AddAvatar();
    void AddButtons();
    void AddList();
    /// A picture for an amount. A press has it said.
    Ref<Kopari::SpokenDisplay> AddDisplay(const Ref<Kopari::SpriteResource>& picture, Quenlow::Point place,
                                          void (ShopScreen::*say)());
    void Celebrate();

    /// Puts a store and its neighbours on the page.
    void ShowStore(const Ref<StoreInfo>& store);
    /// Goes to the next store (1) or the one before (-1).
    void Walk(int way);
    void Arrive();
    Ref<StoreFront> MakeFront(const Ref<StoreInfo>& store, int position);
    void OpenStore();

    void Select(size_t place);
    void Buy();
    /// Says what is still to be bought.
    void SayList();
    void SayWallet();
    void SaySelected();

    Ref<VlPreferences> _options;
    Ref<Trip> _trip;
    /// The store before, the one that the student is in, and the next one. All three can be seen on a wide screen.
    std::array<Ref<StoreFront>, 3> _fronts;
    /// The one that slides out of sight.
    Ref<StoreFront> _leaving;
    /// What there is to spend, what the chosen things cost, and what is still to be bought.
    Ref<Kopari::SpokenDisplay> _wallet, _tag, _list;
    Ref<Kopari::Amount> _walletAmount, _tagAmount;
    Ref<Quenlow::Button> _btnPrev, _btnMap, _btnPay, _btnNext, _btnExit;

    const CommandInfo _prev = CommandInfo::Create();
    const CommandInfo _map = CommandInfo::Create();
    const CommandInfo _pay = CommandInfo::Create();
    const CommandInfo _next = CommandInfo::Create();
    const CommandInfo _askQuit = CommandInfo::Create();
    const CommandInfo _quit = CommandInfo::Create();
    const CommandInfo _arrived = CommandInfo::Create();
};

}
