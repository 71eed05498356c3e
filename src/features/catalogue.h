// Helpers for features that keep indexes of their own over the tables.
#pragma once

#include "engine/base/ordered_map.h"

// The value of the key; without the key null, 0 or an empty list.
template <class V>
const V& ValueOf(const engine::OrderedMap<int, V>& index, int key) {
    static const V none{};
    const V* value = index.TryGet(key);
    return value ? *value : none;
}
