#pragma once

#include "controls/ModalDialog.h"
#include "lumbrey/LuCoinSet.h"

namespace Lumbrey {

class Currency;

/// The activity's own About box. Coins roll across it and bring the credits, one line after another, without end.
class AboutDialog : public Quenlow::ModalDialog {
public:
    void Init(Kopari::KopWindow& window);

    void PeriodicAction() override;

private:
    /// A text in the middle, and the coin that rolls over it.
    struct Line {
        Ref<Quenlow::Text> Text;
        Ref<Currency> Coin;
    };

    void ShowNext();
    /// Writes a new text so many letters below the top; its coin starts at the left or at the right edge.
    void Show(Line& line, const QString& words, int letters, bool fromLeft);
    /// Moves a coin on; true when it is out of sight.
    bool Roll(const Line& line, double way) const;

    Ref<Quenlow::View> _field;
    Ref<LuCoinSet> _coins;
    size_t _nextCoin = 0;
    /// The credits that are shown, and which of their lines comes next.
    size_t _credits = 0;
    int _nextLine = 0;
    Line _heading, _credit;
    Quenlow::TimeSpan _lastStep{};
};

}
