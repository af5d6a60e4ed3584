#pragma once

#include "velloro/TillScreen.h"

namespace Velloro {

class Trip;

/// The student pays for what was taken from the shelves, and gets change: it is counted out, named, and goes into the
/// wallet. Then it's back to the mall.
class PayScreen : public TillScreen {
public:
    void Init(Quenlow::Window& owner, Trip& trip);

    bool HandleCommand(const CommandInfo& command) override;
    void PeriodicAction() override;

protected:
    void OnStart() override;
    void OnPay(int cents) override;
    void OnExit() override;

private:
    void GiveChange();
    /// Puts the new money on the counter, notes and coins in a pile.
    void ShowChange();
    void Leave();

    Ref<Trip> _trip;
    int _change = 0;
    bool _isFillingWallet = false;

    const CommandInfo _thanked = CommandInfo::Create();
    const CommandInfo _changeNamed = CommandInfo::Create();
};

}
