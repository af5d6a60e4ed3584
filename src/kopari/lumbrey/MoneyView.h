#pragma once

#include "lumbrey/BaseView.h"
#include "lumbrey/MoneyOptions.h"

namespace Quenlow {
class DragManager;
class NativeSprite;
class ResultGroup;
class Results;
class Sound;
class SpeechResource;
class Text;
class TextResource;
}

namespace Kopari {
class KopProgress;
class KopSpeechBalloon;
}

namespace Lumbrey {

class LuCoin;
class LuCoinSet;
class ProblemGenerator;

/// A game with coins. It says what is to be done, then gives one problem after another: coins lie on the table, the
/// student does something with them, and right answers are praised. After the last problem of the quiz the results are
/// stored and the reward comes; who leaves earlier leaves none. A game derived from it lays out a problem and judges
/// the answers.
class MoneyView : public BaseView {
public:
    /// Where coins lie above everything else on the page.
    static constexpr int CoinLayer = 30000;
    /// How far the frame of a chosen coin reaches beyond it; at the edge of the screen it would be cut off.
    static constexpr double FrameWidth = 12;

    /// The name under which the student's results are kept; null for a game that keeps none.
    void Init(Kopari::KopWindow& window, PageId page, Quenlow::TextResource* resultsName);

    const MoneyOptions& Options() const { return _options; }
    /// Begins the first problem with these settings.
    void SetOptions(const MoneyOptions& options);

    bool HandleCommand(const CommandInfo& command) override;
    /// Scanning doesn't go on while a coin is being dragged.
    void PauseScanning(bool pause, ScanningDelay delay = ScanningDelay::Normal) override;
    /// From a coin that is paid, or a button that has led to the next problem, Tab doesn't go to the way out: whoever
    /// presses Enter then would lose the run.
    bool OnTabFocus(Quenlow::NativeControl* current, bool forward) override;
    void AskAgain() override;
    void Purge() override;
    /// Whoever speaks to the student ends the introduction first.
    void EndIntro();
    /// The page says something that nothing else may speak into: what the student pressed stays silent meanwhile.
    bool IsSpeaking() const;

protected:
    // --- What a game brings along ---

    /// What is to be done; null when there is nothing to say.
    virtual Ref<Quenlow::SpeechResource> IntroSpeech() const = 0;
    /// Asked once, when the page is ready for its first problem. Null for a game without problems.
    virtual Ref<ProblemGenerator> GetProblemGenerator(const LuCoinSet& coins) = 0;
    /// Lays out a problem with these coins, before the base puts them on the table. True when the coins are moved all
    /// together.
    virtual bool SetProblem(const std::vector<int>& values, const std::vector<int>& differentCoins) = 0;
    /// Puts the coins of a problem on the table, in a loose heap, and lets them be dragged and scanned. Those that are
    /// linked move with the first one.
    virtual void PlaceCoins(const std::vector<int>& values, bool link);
    /// The coin is on its way into something, or out of sight there until it is judged.
    virtual bool IsOnItsWay(const LuCoin& coin) const;

    // --- The problems ---

    /// Shows the next problem, or ends the run after the last one.
    void NextProblem();
    /// The problem is solved, though the next one hasn't come yet: whoever leaves now keeps the results of a whole run.
    void SetSolved() { _solved = true; }
    /// Wrong attempts at the current problem; the game counts them.
    int IncorrectAttempts = 0;
    const Ref<Kopari::KopProgress>& Progress() const { return _progress; }

    /// Adds an answer to the results, below a line of text if there is one, and stores it, should the program end now.
    void AddResults(const QString& text, const QString& response, bool correct);

    // --- Coins ---

    /// The kinds that are in play.
    const Ref<LuCoinSet>& CoinSet() const { return _coinSet; }
    /// Where the coins of a problem lie; while it is empty, anywhere on the page.
    Quenlow::Rect CoinBounds;
    const Ref<Quenlow::DragManager>& DragManager() const { return _dragManager; }
    /// Makes coins in place of the last ones: as they fall on a table, turned, some on their backs and in any order; or
    /// neatly, with the side up that tells them apart.
    const std::vector<Ref<LuCoin>>& GetCoins(const std::vector<int>& values, bool asTheyFall);
    /// The coins on the table, in the order in which scanning visits them.
    const std::vector<Ref<LuCoin>>& Coins() const { return _coins; }
    /// "5¢, 5¢, $1"
    QString ListCoins() const;

    /// The coin that the student has chosen, by touch or by switch, and not put anywhere yet.
    Ref<LuCoin> ScanCurrency() const;
    /// While a coin is chosen, scanning visits the places where it can go instead of the coins. Call it with null when
    /// something has taken the coin.
    void SetScanCurrency(LuCoin* coin, bool highlight = true);

    // --- Speech ---

    /// Praises or consoles the student, once the amount has been said that is being spoken. Who is praised has solved
    /// the problem.
    void PlayFeedback(bool positive);
    /// Queued when the praise is over: time for the next problem.
    const CommandInfo& PositiveFeedbackEnded() const { return _positiveFeedbackEnded; }
    /// Speaks an amount, "+" or "=". What can't be spoken takes a second.
    void Play(const Quenlow::Text& text, const CommandInfo& finish = {}, Quenlow::TimeSpan silenceBefore = {});
    /// Ends the feedback or the amount that is being spoken; its command doesn't come any more.
    void EndSpeech();

    /// Starts the first problem.
    void OnMade() override;
    void AfterTransition() override;

private:
    bool IsLastProblem() const;
    /// A coin that is on its way may be the last one that the quiz needs.
    bool MayBeSolvedSoon() const;
    /// Stores the results and the level that the student has reached.
    void EndRun();
    /// Forgets the run, also what is stored already.
    void GiveUpRun();
    /// The student goes on to another problem, or leaves.
    void EndAnswers();
    void BeginSpeech();
    void Select(LuCoin& coin);
    /// Lays a coin on top of its neighbours, so that they don't cover its frame.
    void Raise(LuCoin& coin);

    MoneyOptions _options;
    Ref<LuCoinSet> _coinSet;
    Ref<ProblemGenerator> _problems;
    Ref<Kopari::KopProgress> _progress;
    Ref<Quenlow::DragManager> _dragManager;
    std::vector<Ref<LuCoin>> _coins;
    Quenlow::Weak<LuCoin> _scanCurrency;
    Ref<Quenlow::NativeSprite> _scanHighlight;
    Ref<Quenlow::Results> _results;
    /// What the student answers to the current problem; null when nothing is kept.
    Ref<Quenlow::ResultGroup> _problemResults;
    Ref<Kopari::KopSpeechBalloon> _intro;
    Ref<Quenlow::Sound> _sound;
    CommandInfo _introFinished = CommandInfo::Create();
    CommandInfo _speak = CommandInfo::Create();
    CommandInfo _positiveFeedbackEnded = CommandInfo::Create();
    /// How often a coin was raised.
    int _raised = 0;
    bool _linked = false;
    bool _solved = false;
};

}
