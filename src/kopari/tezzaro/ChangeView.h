#pragma once

#include "host/ICommandHandler.h"
#include "suite/Amount.h"
#include "suite/KopButton.h"
#include "suite/KopView.h"
#include "tezzaro/Problem.h"
#include "tezzaro/TzPreferences.h"

namespace Quenlow {
class Sprite;
}

namespace Kopari {
class SpokenDisplay;
}

namespace Tezzaro {

using Quenlow::CommandInfo;

class ChangeSubPage;

/// The steps of a sale: the student enters what the customer has paid, then gives the change.
enum class SubPage { CashEntry, CashBack };

/// How far the receipt has come out of its slot.
enum class TapePosition { Down = 90, Middle = 50, Up = 0 };

/// A cash register with a customer in front of it. What the student touches is spoken: the displays, the money on the
/// counter. A wrong amount can be tried again; after the third time the right one is told.
class ChangeView : public Kopari::KopView, public Quenlow::ICommandHandler {
public:
    void Init(Quenlow::Window& owner, TzPreferences& options);

    /// A quiz begins with the open drawer, and takes any change that is given.
    virtual bool IsQuiz() const { return false; }
    const Ref<TzPreferences>& Options() const { return _options; }
    const Problem& Sale() const { return _sale; }
    /// Goes on with a step, in which nothing lies on the counter.
    void EnterSubPage(SubPage page);
    /// The same as soon as what happens at the moment is over, or later.
    void QueueSubPage(SubPage page, Quenlow::TimeSpan delay = {});
    /// The student hands over the change, right or wrong.
    virtual void OnChangeGiven() {}
    /// The customer has it and goes.
    virtual void OnChangeBackFinish();

    bool HandleCommand(const CommandInfo& command) override;
    bool OnKey(Quenlow::KeyInfo key) override;

    // --- For the steps ---

    /// What the student has typed or given so far, in cents. The cashier's display shows it.
    int AmountEntered() const { return _amountEntered; }
    void SetAmountEntered(int cents);
    /// The display on the customer's side. It stands alone unless a second line is asked for.
    void ShowToCustomer(int cents, Kopari::TillType type);
    /// What was paid, and below it, to be taken away, what is due.
    void ShowSubtraction();
    /// Asks the student to do something, and hands the page over. Says what the customer's display shows as well, if
    /// the student can't do without.
    void Ask(Kopari::SpeechResource& request, bool withAmounts);

    void SetTapePosition(TapePosition position);
    void SlideTape(TapePosition position, const CommandInfo& finish);
    void SetDrawerVisible(bool visible);

    const Ref<Kopari::KopButton>& EnterKey() const { return _enterKey; }
    const Ref<Kopari::KopButton>& UndoKey() const { return _undoKey; }
    /// Puts a key into the grid of the keypad, on the plate if there is one, and has it scanned after the others.
    void PlaceKey(Quenlow::Button& key, int column, int row, Quenlow::Sprite* plate);
    /// Has it scanned after the others; the way out always comes last.
    void AddToScanning(Quenlow::Button& key);
    /// Enter and Undo are part of the keypad as long as there is one.
    void PlaceEnterAndUndo(Quenlow::Sprite* plate);
    /// Lets Enter and Undo answer.
    void SetButtonsActive(bool active);
    /// Lets the displays and the money on the counter say their amounts. They do so from the first request on until the
    /// customer is served, also while the student waits for the drawer.
    void SetSpeaksAmounts(bool speaks);

    /// Money to press.
    Ref<Kopari::KopButton> MakeMoneyButton(Kopari::SpriteResource& picture);
    /// Puts a piece of money on top of the others on the counter. It says its value when it is touched.
    Ref<Quenlow::Button> AddMoney(Kopari::CurrencyType type);
    const std::vector<Ref<Quenlow::Button>>& Money() const { return _money; }
    /// Takes the last piece away and answers its value; 0 when there is none.
    int TakeMoney();
    void RemoveMoney();

    void AskAgain() override;
    void OnFrame() override;

protected:
    /// Begins with the first customer.
    virtual void OnStart();
    /// Leaves for the menu.
    virtual void OnExit();
    /// Has the next customer come; false when the money that is switched on allows no sale.
    bool DrawSale();
    /// Beside the counter, so that no money is hidden.
    double MiddleOfBalloon() const override { return 980; }

private:
    void AddRegister();
    void AddKeys();
    void AddDisplays();
    /// Has the whole screen of a display take presses, not only its letters.
    Ref<Kopari::SpokenDisplay> AddScreen(const Quenlow::Rect& bounds, const CommandInfo& pressed);
    /// Tells scanning which displays have something to say, and what they are called.
    void NameScreens();
    bool HandleKey(const CommandInfo& command);
    bool SayTouched(const CommandInfo& command);
    /// With which words a display's sentence begins.
    Ref<Kopari::SpeechResource> LeadOf(const Kopari::Amount& display) const;
    void QueueAmount(const Kopari::Amount& display);
    void SayRequest();
    /// Says what a display shows.
    void Speak(Kopari::Amount& display);
    void CheckAnswer();
    void WarnAboutAnswer();

    Ref<TzPreferences> _options;
    Problem _sale;
    int _amountEntered = 0;
    int _triesWrong = 0;
    bool _buttonsActive = false;
    bool _speaksAmounts = false;
    Ref<ChangeSubPage> _subPage;
    /// What the student was asked to do, and whether the customer's display belongs to it.
    Ref<Kopari::SpeechResource> _request;
    bool _requestHasAmounts = false;

    Ref<Quenlow::Sprite> _drawer, _drawerTop, _drawerFront, _receipt;
    Ref<Kopari::Amount> _registerDisplay, _customerDisplay, _secondLine;
    /// Take the presses of the displays.
    Ref<Kopari::SpokenDisplay> _registerScreen, _customerScreen, _lowerScreen;
    Ref<Kopari::KopButton> _exit, _enterKey, _undoKey;
    std::vector<Ref<Quenlow::Button>> _money;

    // Each page has commands of its own, so that a late one never reaches the page after it.
    const CommandInfo _enter = CommandInfo::Create();
    const CommandInfo _undo = CommandInfo::Create();
    const CommandInfo _sayMoney = CommandInfo::Create();
    const CommandInfo _loadSubPage = CommandInfo::Create();
    const CommandInfo _askQuit = CommandInfo::Create();
    const CommandInfo _quit = CommandInfo::Create();
};

}
