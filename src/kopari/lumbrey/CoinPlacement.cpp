#include "lumbrey/CoinPlacement.h"

#include "core/Random.h"
#include "files/Error.h"
#include "geometry/RectUtils.h"

#include <algorithm>
#include <map>
#include <optional>

namespace Lumbrey {

using namespace Quenlow;

namespace {

/// Coins grow around the first one in the middle, cell by cell. A cell only tells on which side of its neighbours a
/// coin lies; the coins themselves settle how large it is.
constexpr int Side = 11;
constexpr int Middle = Side * Side / 2;
/// So often a heap is begun anew before it may reach beyond its area.
constexpr int Attempts = 100;
/// What stays free between coins at least, the most by which they stand further apart, and by which they are shifted
/// against a single neighbour.
constexpr double Margin = 2;
constexpr int Looseness = 4;
constexpr int Shift = 10;

struct Cell {
    int row, column;

    Cell(int index) : row(index / Side), column(index % Side) {}
    bool IsBesides(Cell other) const { return std::abs(row - other.row) <= 1 && std::abs(column - other.column) <= 1; }
};

/// What neighbours leave free along one axis.
struct Gap {
    /// The near edge of the coin before and of the coin behind.
    std::optional<double> from, to;
    /// The middle of a neighbour on the other axis.
    double center = 0;

    /// A coin is put close to a neighbour, or anywhere between two; there may be no room for it.
    std::optional<double> Place(double length) const {
        if (from && to && *to - *from < length)
            return std::nullopt;
        if (from && to)
            return *from + Random::Next(int(*to - *from - length));
        if (from)
            return *from + Random::Between(0, Looseness);
        if (to)
            return *to - length - Random::Between(0, Looseness);
        return center - length / 2 - Random::Between(1, Shift);
    }
};

class CoinHeap {
public:
    explicit CoinHeap(const std::vector<Size>& coins) : _coins(coins) { Locate(0, Middle, Bounds(0, {})); }

    /// Finds a cell for the coin; false when none is left in which the heap stays within the limits.
    bool Add(int coin, std::optional<Size> limits) {
        std::vector<int> candidates = _free;
        Random::Shuffle(candidates);
        for (const int cell : candidates) {
            const auto [across, down] = GapsAround(cell);
            const std::optional<double> x = across.Place(_coins[coin].Width + Margin);
            const std::optional<double> y = x ? down.Place(_coins[coin].Height + Margin) : std::nullopt;
            if (!x || !y)
                continue;
            const Rect bounds = Bounds(coin, {*x, *y});
            const Rect all = Rect::Union(_all, bounds);
            if ((limits && (all.Width > limits->Width || all.Height > limits->Height)) || Overlaps(bounds))
                continue;
            Locate(coin, cell, bounds);
            return true;
        }
        return false;
    }

    std::vector<CoinPlacement::Place> Places(const Rect& area) const {
        const Point shift = RectUtils::Centered(_all.Size(), area).Location() - _all.Location();
        std::vector<CoinPlacement::Place> places;
        for (const auto& [cell, coin] : _located)
            places.push_back({coin.index, coin.bounds.Location() + shift});
        return places;
    }

private:
    struct Located {
        int index;
        Rect bounds;
    };

    Rect Bounds(int coin, Point at) const {
        return {at.X, at.Y, _coins[coin].Width + Margin, _coins[coin].Height + Margin};
    }

    bool Overlaps(const Rect& bounds) const {
        return std::ranges::any_of(_located, [&](const auto& entry) {
            const Rect& other = entry.second.bounds;
            return bounds.X < other.Right() && other.X < bounds.Right() && bounds.Y < other.Bottom() &&
                   other.Y < bounds.Bottom();
        });
    }

    void Locate(int coin, int cell, const Rect& bounds) {
        _located[cell] = {coin, bounds};
        _all.Union(bounds);
        std::erase(_free, cell);
        for (int other = 0; other < Side * Side; ++other)
            if (Cell(other).IsBesides(cell) && !_located.contains(other) && !std::ranges::count(_free, other))
                _free.push_back(other);
    }

    /// Neighbours straight beside the cell count before those across a corner.
    std::pair<Gap, Gap> GapsAround(int index) const {
        const Cell cell = index;
        Gap across, down;
        for (const bool straight : {true, false}) {
            for (const auto& [otherIndex, coin] : _located) {
                const Cell other = otherIndex;
                const int right = other.column - cell.column, below = other.row - cell.row;
                if (!other.IsBesides(cell) || straight != (right == 0 || below == 0))
                    continue;
                Limit(across, right, coin.bounds.Left(), coin.bounds.Right());
                Limit(down, below, coin.bounds.Top(), coin.bounds.Bottom());
            }
        }
        return {across, down};
    }

    static void Limit(Gap& gap, int direction, double low, double high) {
        if (direction == 0)
            gap.center = (low + high) / 2;
        else if (direction < 0 && !gap.from)
            gap.from = high;
        else if (direction > 0 && !gap.to)
            gap.to = low;
    }

    const std::vector<Size>& _coins;
    std::map<int, Located> _located;
    /// The empty cells around the coins.
    std::vector<int> _free;
    Rect _all = Rect::Empty();
};

}

std::vector<CoinPlacement::Place> CoinPlacement::Heap(const std::vector<Size>& coins, const Rect& area) {
    if (coins.empty())
        return {};
    for (int attempt = 1;; ++attempt) {
        if (attempt == Attempts + 1)
            Error::WriteLine("CoinPlacement.Heap the area is too small for " + QString::number(coins.size()) +
                             " coins");
        const auto limits = attempt <= Attempts ? std::optional(area.Size()) : std::nullopt;
        CoinHeap heap(coins);
        bool complete = true;
        for (int coin = 1; coin < int(coins.size()) && complete; ++coin)
            complete = heap.Add(coin, limits);
        if (complete)
            return heap.Places(area);
    }
}

}
