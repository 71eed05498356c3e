// The tables of goals and actions: a row for each type, which its traits name.
#pragma once

#include <cstddef>

// Null for a type that doesn't exist.
template <class Kind, size_t N>
constexpr const Kind* FindKind(const Kind (&kinds)[N], int type) {
    for (const Kind& kind : kinds)
        if (kind.Traits.Type == type) return &kind;
    return nullptr;
}

// Looks at the rows by their place: under the sanitizers no constant may hang on a pointer to one.
template <class Kind, size_t N>
constexpr bool HasEachTypeOnce(const Kind (&kinds)[N], size_t types) {
    for (size_t type = 0; type < types; ++type) {
        int rows = 0;
        for (size_t i = 0; i < N; ++i) rows += size_t(kinds[i].Traits.Type) == type;
        if (rows != 1) return false;
    }
    return N == types;
}
