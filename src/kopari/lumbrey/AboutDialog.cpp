/*
 * Shows groups of credits in an endless round, a heading and one credit at a time, each with a
 * coin rolling across its text. ShowNext picks the words, Show replaces a text and its coin, and
 * PeriodicAction moves both coins by the time that has passed. When both are out of sight,
 * ShowNext goes on to the next credit, or to the next group after the last one.
 */
#include "lumbrey/AboutDialog.h"

#include "framework/Text.h"
#include "geometry/RectUtils.h"
#include "lumbrey/LuCoin.h"
#include "lumbrey/LuResources.h"
#include "suite/KopWindow.h"

#include <numbers>

namespace Lumbrey {

using namespace Quenlow;

namespace {

/// Units in a second.
constexpr double Speed = 200;
constexpr TimeSpan ShortestStep = std::chrono::milliseconds(10);
constexpr int LineZ = 100;

/// Each group begins with its heading.
const std::vector<QStringList>& Credits() {
    using Words = LuSystemLanguage::About;
    // Built at the first call and kept, so the translated headings stay as they were then. Each
    // group needs a heading and at least one credit, because ShowNext reads entry 1 right after
    // changing the group.
    static const std::vector<QStringList> groups{
        {Words::Design()->Text(), "coins and games"},
        {Words::Producer()->Text(), "Quenlow Company"},
        {Words::Programming()->Text(), "built with Qt"},
        {Words::Graphics()->Text(), "Quenlow Company"},
        {Words::Contact()->Text(), "Quenlow Company", "© 2026"},
    };
    return groups;
}

}

void AboutDialog::Init(Kopari::KopWindow& window) {
    ModalDialog::Init(window, LuSystemLanguage::About::Title(), 600, 400);
    SetCloseButton(true);
    _coins = LuCoinSet::CreateSet(window, false);
    _field = Make<View>(*this, ClientBounds());
    _field->SetBackColor(Colors::White());
    const Ref<Text> version = Make<Text>(*_field, Make<TextResource>("Version : " + Quenlow::Window::ProgramVersion()),
                                         nullptr, Colors::Black());
    version->Place(RectUtils::Centered(version->Width(), _field->Width()), _field->Height() - 4 * version->Height());
    // Begins past the end of the last group, so that the first ShowNext wraps round: with five
    // groups, (4 + 1) % 5 = 0, and the first heading appears with its credit.
    _credits = Credits().size() - 1;
    _nextLine = int(Credits().back().size());
    ShowNext();
}

void AboutDialog::ShowNext() {
    if (_nextLine == Credits()[_credits].size()) {
        _credits = (_credits + 1) % Credits().size();
        _nextLine = 1;
        Show(_heading, Credits()[_credits].front(), 1, true);
    }
    Show(_credit, Credits()[_credits][_nextLine++], 3, false);
    _lastStep = Quenlow::Window::Now();
}

void AboutDialog::Show(Line& line, const QString& words, int letters, bool fromLeft) {
    if (line.Text) {
        line.Text->Purge();
        line.Coin->Purge();
    }
    const Ref<FontDef> font = LuResources::Fonts::Big();
    line.Text = Make<Text>(*_field, Make<TextResource>(words), font, Colors::Black());
    line.Text->Place(RectUtils::Centered(line.Text->Width(), _field->Width()), letters * font->Size(), LineZ);
    // Headings and credits share one counter, so the kinds of coin take turns across both. The set
    // must have at least one kind.
    const Ref<LuCoinInfo> kind = _coins->Kinds()[_nextCoin++ % _coins->Kinds().size()];
    line.Coin = _coins->GetCoin(*_field, kind->Value(), false);
    line.Coin->SetWantsToScan(false);
    // The start must fit the direction that PeriodicAction gives: a credit's coin that began at
    // the left would count as out at once.
    line.Coin->Place(fromLeft ? -line.Coin->Width() : _field->Width(),
                     RectUtils::Centered(line.Coin->Height(), line.Text->Y(), line.Text->Height()), LineZ);
}

void AboutDialog::PeriodicAction() {
    ModalDialog::PeriodicAction();
    const TimeSpan elapsed = Quenlow::Window::Now() - _lastStep;
    if (elapsed < ShortestStep)
        return;
    // Calls that come too early leave the time standing, and it adds up. With calls 4 ms apart,
    // the third one moves the coins, by 200 * 0.012 = 2.4 units.
    _lastStep += elapsed;
    const double way = Speed * ToSeconds(elapsed);
    // Both coins must move, so the calls aren't joined with &&, which would skip the second one. A
    // heading's coin that is already out stays out while further credits pass.
    const bool headingIsOut = Roll(_heading, way), creditIsOut = Roll(_credit, -way);
    if (headingIsOut && creditIsOut)
        ShowNext();
}

bool AboutDialog::Roll(const Line& line, double way) const {
    Currency& coin = *line.Coin;
    // The angle follows from the position instead of being added up: where X equals the radius, it
    // is one radian, about 57.3 degrees.
    coin.SetLocation({coin.X() + way, coin.Y()});
    // Its rim goes as far as the coin itself.
    coin.RotateImage(coin.X() / (coin.Width() / 2) * 180 / std::numbers::pi);
    return way < 0 ? coin.X() <= -coin.Width() : coin.X() >= _field->Width();
}

}
