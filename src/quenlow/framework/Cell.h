#pragma once

#include "geometry/Rect.h"

namespace Quenlow {

/// A place in a grid, with the rectangle it takes up on the screen.
struct Cell {
    Rect Bounds = Rect::Empty();
    int Column = 0;
    int Row = 0;

    constexpr Cell() = default;
    constexpr Cell(int column, int row) : Column(column), Row(row) {}
    constexpr Cell(const Rect& bounds, int column, int row) : Bounds(bounds), Column(column), Row(row) {}
    constexpr Cell(const Rect& bounds, const Cell& cell) : Cell(bounds, cell.Column, cell.Row) {}

    /// The same place in the grid is the same cell, wherever it lies on the screen.
    friend constexpr bool operator==(const Cell& a, const Cell& b) { return a.Column == b.Column && a.Row == b.Row; }
};

}
