// The tables of goals and actions: a row for each type, which its traits name.
#pragma once

#include <algorithm>
#include <cstddef>

// Null for a type that doesn't exist.
template <class Kind, size_t N>
constexpr const Kind* FindKind(const Kind (&kinds)[N], int type) {
    auto found = std::ranges::find_if(kinds, [&](const Kind& kind) { return kind.Traits.Type == type; });
    return found == std::end(kinds) ? nullptr : found;
}

template <class Kind, size_t N>
constexpr bool HasEachTypeOnce(const Kind (&kinds)[N], size_t types) {
    for (size_t type = 0; type < types; ++type)
        if (!FindKind(kinds, int(type))) return false;
    return N == types;
}
