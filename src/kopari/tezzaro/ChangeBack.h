#pragma once

#include "tezzaro/ChangeSubPage.h"
#include "tezzaro/ChangeView.h"

#include <map>

namespace Tezzaro {

/// The second step of a sale, and the only one of a quiz: the drawer opens, and the student takes the change out of it
/// piece by piece and hands it over.
class ChangeBack : public ChangeSubPage {
public:
    static constexpr int MostPieces = 30;

    void Init(ChangeView& screen);

    int CorrectAmount() const override { return Screen().Sale().Change(); }
    void OnEnter() override;
    void OnUndo() override;
    bool OnKey(Quenlow::KeyInfo key) override;
    bool HandleCommand(const CommandInfo& command) override;
    void SetActive(bool active) override;
    void Purge() override;

private:
    void Ring();
    void OpenDrawer();
    void AddToDrawer(Kopari::CurrencyType type);
    void Give(Kopari::CurrencyType type);
    /// Lets each piece that was given slide to its place on the counter.
    void SpreadOut();
    /// Nothing given can neither be taken back nor handed over.
    void ShowKeys(bool show);

    std::map<Kopari::CurrencyType, Ref<Kopari::KopButton>> _drawer;

    const CommandInfo _tapeIsUp = CommandInfo::Create();
    const CommandInfo _hasRung = CommandInfo::Create();
    const CommandInfo _isOpen = CommandInfo::Create();
    const CommandInfo _take = CommandInfo::Create();
    const CommandInfo _handedOver = CommandInfo::Create();
    const CommandInfo _printed = CommandInfo::Create();
};

}
