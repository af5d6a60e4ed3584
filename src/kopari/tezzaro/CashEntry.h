#pragma once

#include "tezzaro/ChangeSubPage.h"
#include "tezzaro/ChangeView.h"

namespace Tezzaro {

/// The first step of a sale: the receipt is printed, the customer lays the money on the counter piece by piece, and the
/// student counts it and types the amount.
class CashEntry : public ChangeSubPage {
public:
    void Init(ChangeView& screen);

    int CorrectAmount() const override { return Screen().Sale().Tendered; }
    void OnEnter() override;
    void OnUndo() override;
    bool OnKey(Quenlow::KeyInfo key) override;
    bool HandleCommand(const CommandInfo& command) override;
    void SetActive(bool active) override;
    void Purge() override;

private:
    struct Piece {
        Kopari::CurrencyType Type;
        Quenlow::Point Place;
    };

    void AddKeypad();
    void AddKey(int place);
    /// Four digits are the most.
    void Type(int digit);
    /// What has been typed can be undone. Before that, a switch gets to the customer's money.
    void NoteEntry();
    void ShowBill();
    void LayDownNext();
    /// Finds a place on the counter for each piece of an amount, notes to the left and coins to the right.
    std::vector<Piece> SpreadOut(int cents) const;

    Ref<Quenlow::Sprite> _plate;
    std::vector<Ref<Kopari::KopButton>> _keys;
    /// What the customer still has to lay down, the next piece last.
    std::vector<Piece> _payment;

    const CommandInfo _digit = CommandInfo::Create();
    const CommandInfo _printed = CommandInfo::Create();
    const CommandInfo _nextPiece = CommandInfo::Create();
};

}
