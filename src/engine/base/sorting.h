// For std::stable_sort an order must be strict. Orders that scripts choose may not be.
#pragma once

#include <algorithm>
#include <cstddef>
#include <iterator>
#include <vector>

namespace engine {

// Takes any comparer that answers below, equal to or above 0, also one that contradicts itself. Equal items keep their
// order. When the comparer throws, the list stays as it was.
template <class List, class Compare>
void StableMergeSort(List& list, Compare compare) {
    using Item = typename List::value_type;
    std::vector<Item*> order;
    for (Item& item : list) order.push_back(&item);

    size_t count = order.size();
    std::vector<Item*> merged(count);
    for (size_t width = 1; width < count; width *= 2) {
        for (size_t start = 0; start < count; start += 2 * width) {
            size_t left = start, middle = std::min(start + width, count);
            size_t right = middle, end = std::min(start + 2 * width, count);
            for (size_t place = start; place < end; ++place) {
                bool takesLeft = left < middle && (right == end || compare(*order[left], *order[right]) <= 0);
                merged[place] = order[takesLeft ? left++ : right++];
            }
        }
        order.swap(merged);
    }

    std::vector<Item> sorted;
    sorted.reserve(count);
    for (Item* item : order) sorted.push_back(std::move(*item));
    std::move(sorted.begin(), sorted.end(), std::begin(list));
}

}  // namespace engine
