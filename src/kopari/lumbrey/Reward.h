#pragma once

#include "lumbrey/BaseView.h"

namespace Quenlow {
class Sound;
}

namespace Lumbrey {

class LuCoin;

/// After a whole quiz: praise in large letters, music, and coins that gather and burst apart, four times. Then the menu
/// comes back.
class Reward : public BaseView {
public:
    void Init(Kopari::KopWindow& window);

    bool HandleCommand(const CommandInfo& command) override;
    void Purge() override;

private:
    void AddPraise();
    void AddCoins(const Kopari::KopWindow& window);
    /// Sends the coins to some place on the page, or leaves it after the last time.
    void Gather();
    /// Sends a coin off the page, each to another side.
    void Burst(LuCoin& coin);

    std::vector<Ref<LuCoin>> _coins;
    /// Coins of this run that have come together, and that have left the page again.
    size_t _arrived = 0, _gone = 0;
    int _runs = 0;
    Ref<Quenlow::Sound> _explosion, _praise, _music;
    CommandInfo _coinArrived = CommandInfo::Create();
    CommandInfo _coinGone = CommandInfo::Create();
};

}
