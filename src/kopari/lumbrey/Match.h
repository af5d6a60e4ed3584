#pragma once

#include "lumbrey/MoneyView.h"

namespace Lumbrey {

class DropButton;

/// The student moves a heap of coins, all at once, to the container that shows what they are worth.
class Match : public MoneyView {
public:
    void Init(Kopari::KopWindow& window);

    bool HandleCommand(const CommandInfo& command) override;
    /// Praises the student, or puts the coins back on the table.
    void HandleDrop(LuCoin& coins, DropButton& target);

    /// What the containers show: the worth of the coins, and what they would be worth if all those of one kind were
    /// of another. In any order; fewer than asked for if there are not enough kinds.
    static std::vector<int> Amounts(const std::vector<int>& coins, const std::vector<int>& kinds, int count);

    // For the containers.
    using MoneyView::DragManager;
    using MoneyView::ScanCurrency;

protected:
    Ref<Quenlow::SpeechResource> IntroSpeech() const override;
    Ref<ProblemGenerator> GetProblemGenerator(const LuCoinSet& coins) override;
    bool SetProblem(const std::vector<int>& values, const std::vector<int>& differentCoins) override;

private:
    void LayOutTwo(const Quenlow::Rect& room);
    void LayOutFour(const Quenlow::Rect& room);
    void Record(const DropButton& target);

    std::vector<Ref<DropButton>> _targets;
    /// What the coins of the problem are worth, in cents.
    int _worth = 0;
    /// When the problem came.
    Quenlow::TimeSpan _askedAt{};
    int _problemCount = 0;
};

}
