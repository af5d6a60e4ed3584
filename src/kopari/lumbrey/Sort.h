#pragma once

#include "lumbrey/CoinHolder.h"
#include "lumbrey/MoneyView.h"

namespace Lumbrey {

class PeriodicalTimer;

/// The student puts each coin into the holder of its value. When all are in, the amounts fly up and are added aloud.
class Sort : public MoneyView {
public:
    void Init(Kopari::KopWindow& window);

    bool HandleCommand(const CommandInfo& command) override;

    // For the holders.
    using MoneyView::DragManager;
    using MoneyView::ScanCurrency;
    using MoneyView::SetScanCurrency;

protected:
    Ref<SpeechResource> IntroSpeech() const override;
    Ref<ProblemGenerator> GetProblemGenerator(const LuCoinSet& coins) override;
    bool SetProblem(const std::vector<int>& values, const std::vector<int>& differentCoins) override;

private:
    /// A box for coins, and what they are worth.
    struct Place {
        Ref<CoinHolder> Holder;
        Ref<Quenlow::Button> Amount;
    };

    void SetPlaces(size_t count);
    void LayOutPlaces();
    void ShowAmount(const Place& place);

    bool HandleHolder(const CommandInfo& command);
    void OnJudged(const CoinHolder::Result& result);
    void OnAccepted(const CoinHolder& holder);
    void OnAllSorted();

    struct Term {
        Ref<Quenlow::Text> Text;
        /// Its place in the line.
        double X;
        double SpokenScale;
    };

    // The sum: the amounts fly into a line one by one, with "+" between them and "=" and the total at the end.
    void BeginSum();
    Ref<Quenlow::Text> AddToSum(const QString& text);
    void SpreadSum();
    std::vector<Term>::iterator FindTerm(const Quenlow::Text& text);
    void ShowTerm(Quenlow::Text& term);
    void SpeakTerm(Quenlow::Text& term, Quenlow::TimeSpan silenceBefore = {});
    void OnTermSpoken(Quenlow::Text& term);
    void EndProblem();

    std::vector<Place> _places;
    Ref<Quenlow::Button> _skipButton;
    int _remainingCoins = 0;
    int _problemCount = 0;

    /// Only the first try with each coin is an answer.
    std::vector<Quenlow::Weak<LuCoin>> _tried;

    std::vector<Term> _sum;
    const CommandInfo _termArrived = CommandInfo::Create(), _termSpoken = CommandInfo::Create();
    /// Runs from the end of the sum to the next problem.
    Ref<PeriodicalTimer> _pause;
};

}
