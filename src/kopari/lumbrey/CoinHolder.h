#pragma once

#include "host/ICommandHandler.h"
#include "lumbrey/LuCoin.h"
#include "motion/IDropTarget.h"

namespace Quenlow {
class Sound;
class Text;
}

namespace Lumbrey {

class Sort;

/// An open box for the coins of one value. A coin that is put in slides down inside; one of another value is thrown out
/// again and flies back to the table.
class CoinHolder : public Kopari::ScannableSprite, public Quenlow::ICommandHandler, public Quenlow::IDropTarget {
public:
    /// How a coin was judged.
    struct Result {
        Quenlow::Weak<CoinHolder> Holder;
        Quenlow::Weak<LuCoin> Coin;
        bool Correct;
    };

    /// Queued on the page, with the holder, when it was pressed or chosen with a switch.
    static const Quenlow::CommandInfo& SelectCommand();
    /// Queued with a `Result` for each coin that was put in.
    static const Quenlow::CommandInfo& ResultsCommand();
    /// Queued with the holder when one more coin lies in it.
    static const Quenlow::CommandInfo& AcceptCommand();

    void Init(Sort& page);

    /// What it is for from now on. It becomes empty.
    void Set(const LuCoinInfo& kind);
    /// In cents.
    int Value() const { return _value; }
    /// "25¢"
    QString Label() const;
    /// What the coins in it are worth, in cents.
    int Total() const { return _value * _accepted; }
    void Empty();
    /// Heard at a press until the holder is for something; then it says its value.
    Ref<Quenlow::Sound> ClickSound;
    /// An inactive holder takes no coins and says nothing.
    void SetActive(bool active) { _active = active; }

    /// Brings a coin to the opening, and puts it in.
    void Fetch(LuCoin& coin);

    bool HandleCommand(const Quenlow::CommandInfo& command) override;
    void OnMouseDown(Quenlow::Point mouse, int clicks) override;
    void OnMouseUp(Quenlow::Point mouse) override;
    void OnMouseEnter(Quenlow::Point mouse) override;
    void OnMouseExit(Quenlow::Point mouse) override;
    void OnFrame() override;

    // Dragged coins. The way to another holder may lead across this one: only what is let go here is taken.
    Quenlow::Rect ScanPlacementArea() const override { return Bounds(); }
    Quenlow::Rect DropArea() const override;
    bool AcceptDrops() const override { return _active && Visible(); }
    bool HandleDrop(Quenlow::NativeSprite& sprite) override;
    bool HandleDrag(Quenlow::NativeSprite&) override { return false; }

    // Switch scanning: a holder can be chosen while a coin is.
    void ScanSelect() override;
    bool WantsToScan() const override;

private:
    void Say();
    void Choose();
    /// Takes a coin that has come to the opening, and has it slide down inside, seen from the side.
    void TakeIn(LuCoin& coin);
    // The steps of a coin that has been taken in.
    void Judge(LuCoin& copy);
    void Accept();
    void ThrowOut(LuCoin& copy);

    Quenlow::Weak<Sort> _page;
    int _value = 0;
    bool _active = true;
    /// When a finger came down that may still choose the holder.
    std::optional<Quenlow::TimeSpan> _pressed;
    /// The coins that were right, and those of them that lie in the stack already.
    int _right = 0, _accepted = 0;
    Ref<Sprite> _frontDown, _glow;
    Ref<Quenlow::Text> _label;
    Ref<Quenlow::Sound> _drop, _bloop;
    /// What the student sees of the coins in the holder.
    std::vector<Ref<LuCoin>> _coins;
    // What comes next for a coin on its way.
    Quenlow::CommandInfo _judge = Quenlow::CommandInfo::Create(), _accept = Quenlow::CommandInfo::Create();
    Quenlow::CommandInfo _throwOut = Quenlow::CommandInfo::Create();
    /// The pressed front comes up again.
    Quenlow::CommandInfo _release = Quenlow::CommandInfo::Create();
};

}
