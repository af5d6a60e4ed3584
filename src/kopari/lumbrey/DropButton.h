#pragma once

#include "motion/IDropTarget.h"
#include "suite/KopButton.h"

namespace Lumbrey {

class LuCoin;
class Match;

/// A bank, a box, a pig or a purse with an amount on it, onto which coins are dragged. A press says the amount and
/// answers with it; a finger that rests on it only hears it.
class DropButton : public Kopari::KopButton, public Quenlow::IDropTarget {
public:
    /// Queued on the page, with the target, when it was pressed or chosen with a switch.
    static const Quenlow::CommandInfo& SelectCommand();

    void Init(Match& page, Quenlow::ButtonResource& picture);

    /// In cents.
    int Amount() const { return _amount; }
    void SetAmount(int cents);
    /// "35¢"
    QString AmountText() const;
    /// When the press began that has chosen it.
    Quenlow::TimeSpan ChosenAt() const { return _chosenAt; }
    /// Brings the coins here and drops them.
    void Fetch(LuCoin& coins);

    void Click(bool longPress) override;
    bool WantsToScan() const override;

    Quenlow::Rect ScanPlacementArea() const override { return Bounds(); }
    Quenlow::Rect DropArea() const override { return Bounds(); }
    bool AcceptDrops() const override { return Visible() && Active(); }
    bool HandleDrop(Quenlow::NativeSprite& sprite) override;
    /// Only takes what is let go.
    bool HandleDrag(Quenlow::NativeSprite&) override { return false; }

protected:
    void PlayClickSound() override;
    void OnLongPress() override { PlayClickSound(); }

private:
    Quenlow::Weak<Match> _page;
    int _amount = 0;
    Quenlow::TimeSpan _chosenAt{};
};

}
