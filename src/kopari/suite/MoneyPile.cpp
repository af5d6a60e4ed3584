#include "suite/MoneyPile.h"

#include <algorithm>

namespace Kopari {

using namespace Quenlow;

std::vector<PlaceOnCounter> SpreadMoney(const std::vector<MoneyOnCounter>& pieces, const Rect& counter) {
    constexpr int CoinsInRow = 3, AboveNotes = 100;
    constexpr double NoteStep = 30, RowStep = 64, CoinsApart = 72;
    double tallest = 0;
    for (const MoneyOnCounter& piece : pieces)
        tallest = std::max(tallest, piece.Size.Height);
    const auto notes = std::ranges::count(pieces, false, &MoneyOnCounter::IsCoin);
    const auto coins = std::ssize(pieces) - notes;
    // The last note shows its whole number, too.
    const double firstRow = notes > 0 ? NoteStep * double(notes) + 10 : 0;
    const double last = coins > 0 ? firstRow + RowStep * double((coins - 1) / CoinsInRow) : firstRow;
    const double squeeze = std::min(1.0, (counter.Height - tallest) / std::max(last, 1.0));

    std::vector<PlaceOnCounter> places;
    int note = 0, coin = 0;
    for (const auto& [size, isCoin] : pieces) {
        double middle = counter.X + counter.Width / 2, y = counter.Y;
        if (isCoin) {
            middle += CoinsApart * (coin % CoinsInRow - 1);
            y += squeeze * (firstRow + RowStep * (coin / CoinsInRow));
        } else {
            y += squeeze * NoteStep * note;
        }
        places.push_back({{middle - size.Width / 2, y}, isCoin ? AboveNotes + coin++ : note++});
    }
    return places;
}

}
