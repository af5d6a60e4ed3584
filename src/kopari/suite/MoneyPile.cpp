/*
 * Lays money out on a counter: notes overlap downwards in the middle, coins lie over them in rows
 * of three that start further down. One row distance and one squeeze factor are worked out for the
 * whole pile first; then each piece gets its place, in the order given.
 */
#include "suite/MoneyPile.h"

#include <algorithm>

namespace Kopari {

using namespace Quenlow;

std::vector<PlaceOnCounter> SpreadMoney(const std::vector<MoneyOnCounter>& pieces, const Rect& counter) {
    constexpr int CoinsInRow = 3, AboveNotes = 100;
    constexpr double NoteStep = 30, ClosestRows = 64, CoinsApart = 72;
    double tallest = 0, tallestCoin = ClosestRows;
    for (const MoneyOnCounter& piece : pieces) {
        tallest = std::max(tallest, piece.Size.Height);
        if (piece.IsCoin)
            tallestCoin = std::max(tallestCoin, piece.Size.Height);
    }
    const int notes = int(std::ranges::count(pieces, false, &MoneyOnCounter::IsCoin));
    // Counts the rows after the first: 3 coins give 0, 4 give 1.
    const int moreRows = std::max(int(pieces.size()) - notes - 1, 0) / CoinsInRow;
    // The last note shows its whole number, too.
    const double firstRow = notes > 0 ? NoteStep * notes + 10 : 0;
    // Some coins have their value written at the lower edge: it stays in sight where there is room.
    const double room = (counter.Height - tallest - firstRow) / std::max(moreRows, 1);
    // tallestCoin starts at ClosestRows, so the upper limit can't fall below the lower one, as
    // clamp requires.
    const double rowStep = std::clamp(room, ClosestRows, tallestCoin);
    const double last = firstRow + rowStep * moreRows;
    // With two notes, four coins and a tallest piece of 100 on a counter 200 high, the second row
    // would start at 70 + 64 = 134. The factor 100 / 134 moves it up to 100, where it just fits.
    const double squeeze = std::min(1.0, (counter.Height - tallest) / std::max(last, 1.0));

    std::vector<PlaceOnCounter> places;
    int note = 0, coin = 0;
    for (const auto& [size, isCoin] : pieces) {
        double middle = counter.X + counter.Width / 2, y = counter.Y;
        if (isCoin) {
            middle += CoinsApart * (coin % CoinsInRow - 1);
            y += squeeze * (firstRow + rowStep * (coin / CoinsInRow));
        } else {
            y += squeeze * NoteStep * note;
        }
        // Coins are numbered from 100, which keeps them above as many as 100 notes.
        places.push_back({{middle - size.Width / 2, y}, isCoin ? AboveNotes + coin++ : note++});
    }
    return places;
}

}
