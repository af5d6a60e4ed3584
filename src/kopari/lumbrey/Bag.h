/*
 * A vector whose Get removes a random element and returns it; equal elements count separately, and
 * an empty bag throws.
 */
#pragma once

#include "core/Random.h"

#include <stdexcept>
#include <vector>

namespace Lumbrey {

/// Things that are drawn by chance, each of them once.
template <class T>
class Bag : public std::vector<T> {
public:
    using std::vector<T>::vector;
    Bag() = default;
    Bag(std::vector<T> items) : std::vector<T>(std::move(items)) {}

    bool IsEmpty() const { return this->empty(); }
    T Get() {
        if (IsEmpty())
            throw std::out_of_range("Bag is empty");
        const auto drawn = this->begin() + Quenlow::Random::Next(int(this->size()));
        // Moved out first, because erase closes the gap and overwrites this place.
        T item = std::move(*drawn);
        this->erase(drawn);
        return item;
    }
};

}
