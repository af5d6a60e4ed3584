#pragma once

#include "suite/KopButton.h"
#include "suite/MoneyResource.h"
#include "suite/StudentMoney.h"

namespace Quenlow {
class Sprite;
}

namespace Velloro {

using Kopari::CurrencyType;
using Quenlow::Ref;

/// Coins or notes of one kind that lean behind each other. A press on any of them takes the front one; an empty stack
/// isn't seen.
class MoneyStack : public Kopari::KopButton {
public:
    void Init(Quenlow::View& page, Kopari::CountryType country, CurrencyType kind);

    CurrencyType Kind() const { return _kind; }
    const Ref<Kopari::MoneyResource>& Picture() const { return _picture; }
    int Count() const { return Visible() ? 1 + int(_behind.size()) : 0; }
    /// New pieces wait outside the page until the stack is placed.
    void AdjustTo(int count);
    /// All pieces, from the front to the back.
    std::vector<Ref<Quenlow::NativeSprite>> Pieces();
    /// Those that wait outside the page.
    std::vector<Ref<Quenlow::NativeSprite>> NewPieces();

    /// Puts the front piece there and the others behind it, up to the right.
    void SetPosition(Quenlow::Point front, bool animated);
    bool IsMoving() const override;
    /// Takes the front piece off the stack. It lies there as a picture of its own.
    Ref<Quenlow::Sprite> Select();
    /// Lays a piece back on it, where it stands or stood: nothing else comes under a finger that taps on.
    void PutBack();

    /// Money looks alike whether it can be taken or not.
    void SetVisualState(Quenlow::ButtonState) override {}
    void Purge() override;

private:
    Ref<Quenlow::Sprite> MakePiece();

    CurrencyType _kind{};
    Ref<Kopari::MoneyResource> _picture;
    std::vector<Ref<Quenlow::Sprite>> _behind;
    Quenlow::Weak<Quenlow::NativeSprite> _leftPlace;
};

}
