#pragma once

#include "host/ICommandHandler.h"
#include "lumbrey/LuCoin.h"
#include "motion/IDropTarget.h"

namespace Quenlow {
class Sound;
}

namespace Lumbrey {

class CoinJourney;
class PriceDisplay;
class VendingView;

/// Sells something behind a door. Coins go into its slot; one that would be too much falls out at the bottom. The door
/// opens when the price is paid.
class VendingMachine : public Kopari::ScannableSprite, public Quenlow::ICommandHandler, public Quenlow::IDropTarget {
public:
    struct Inserted {
        int Value;
        /// "25¢"
        QString Name;
        bool Accepted;
    };

    // Queued on the page, with the coin where there is one.
    static const Quenlow::CommandInfo& ScanSelectCommand();
    static const Quenlow::CommandInfo& InsertCommand();
    /// The coin has fallen out and is out of sight.
    static const Quenlow::CommandInfo& RejectCommand();
    /// The door begins to open.
    static const Quenlow::CommandInfo& OpeningCommand();
    static const Quenlow::CommandInfo& OpenCommand();
    /// The door has slid shut.
    static const Quenlow::CommandInfo& CloseCommand();

    void Init(VendingView& page);

    /// Closes the door on something new, at a price in cents.
    void Sell(Quenlow::SpriteResource& item, int price);
    /// Gives all coins up that it has or that are on their way. The item and its price stay.
    void Reset();

    /// Whether the door slides shut then, and isn't just closed.
    bool MoveReset = false;

    int Price() const { return _price; }
    /// "$0.35"
    QString PriceText() const;
    /// What has been paid, in cents.
    int Total() const { return _total; }
    /// All coins that were put in for this payment, in their order.
    const std::vector<Inserted>& InsertedMoney() const { return _inserted; }

    /// "It costs 35 cents"
    Ref<Quenlow::SpeechResource> SpokenPrice() const;
    void SayPrice();
    /// Lets switches and keys ask for the price, and for what has been paid.
    void AddDisplays(Quenlow::ScanGroup& group);

    /// Brings a coin to the slot, and puts it in.
    void Fetch(LuCoin& coin);

    bool HandleCommand(const Quenlow::CommandInfo& command) override;
    /// A press on the slot fetches the coin that is chosen, for students who can't drag.
    void OnMouseDown(Quenlow::Point mouse, int clicks) override;

    // Dragged coins; one that is drawn across the slot is taken at once.
    Quenlow::Rect ScanPlacementArea() const override { return Bounds(); }
    Quenlow::Rect DropArea() const override;
    bool AcceptDrops() const override { return Visible() && !_opened; }
    bool HandleDrop(Quenlow::NativeSprite& sprite) override;
    bool HandleDrag(Quenlow::NativeSprite& sprite) override { return HandleDrop(sprite); }

    // Switch scanning: the slot can be chosen while a coin is.
    void ScanSelect() override;
    bool WantsToScan() const override;
    Ref<Quenlow::NativeSprite> CreateHighlight(Quenlow::Color color) override;

private:
    /// A part that shows only what lies within its bounds.
    Ref<NativeSprite> AddOpening(const Quenlow::Rect& bounds, int z);
    /// Where a coin stands before it goes in.
    Quenlow::Point PlaceInSlot(const LuCoin& coin) const;
    void Receive(CoinJourney& journey);
    void PutIn(LuCoin& coin);
    void Judge(LuCoin& copy);
    void LetFall(LuCoin& copy);
    void Open();
    void SetTotal(int cents);
    void QueueOnPage(const Quenlow::CommandInfo& command, Quenlow::TimeSpan delay = {});

    Quenlow::Weak<VendingView> _page;
    Ref<NativeSprite> _slot, _window;
    Ref<Sprite> _door, _glow, _item;
    Ref<PriceDisplay> _priceDisplay, _totalDisplay;
    Ref<Quenlow::Sound> _coinDrop, _reject, _reveal;
    int _price = 0;
    int _total = 0;
    std::vector<Inserted> _inserted;
    bool _opened = false;
    /// What is seen of the coins in the slot, from the side.
    std::vector<Ref<LuCoin>> _coins;
    /// How many of them aren't judged yet.
    int _judging = 0;
    // What comes next for a coin on its way.
    Quenlow::CommandInfo _judge = Quenlow::CommandInfo::Create(), _letFall = Quenlow::CommandInfo::Create();
};

}
