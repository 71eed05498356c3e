/*
 * Keeps nodes in hash buckets for look-up and in a list by age for walking. Removal leaves a
 * single movable gap in the list, which At skips. The table never frees nodes: the map that
 * allocates them also deletes them.
 */
#include "engine/base/ordered_map.h"

#include <algorithm>
#include <bit>
#include <stdexcept>

namespace engine {

void OrderedTable::Append(Node* node) {
    // Also makes the first buckets; BucketOf needs them, as a shift by 64 bits is undefined.
    if (Count() >= m_Buckets.size()) AddBuckets();
    if (m_Order.size() == m_Order.capacity() && m_GapSize > m_Order.size() / 2) {
        // Instead of growing, the list closes its gap.
        m_Order.erase(m_Order.begin() + m_Gap, m_Order.begin() + m_Gap + m_GapSize);
        // m_Gap may stay where it is: with a size of 0, At finds the same entry on either side.
        m_GapSize = 0;
    }
    // Comes before the bucket is linked: if it throws, no bucket points to the node that the
    // caller then frees.
    m_Order.push_back(node);
    node->Age = m_NextAge++;
    Node*& bucket = m_Buckets[BucketOf(node->Hash)];
    node->Next = std::exchange(bucket, node);
}

void OrderedTable::Remove(Node* node) {
    Node** link = &m_Buckets[BucketOf(node->Hash)];
    while (*link != node) link = &(*link)->Next;
    *link = node->Next;

    size_t index = 0;
    // Ages rise along the list, so a binary search finds the node's place.
    for (size_t end = Count(); index < end;) {
        size_t middle = (index + end) / 2;
        if (At(middle)->Age < node->Age) {
            index = middle + 1;
        } else {
            end = middle;
        }
    }
    // The gap comes to the node and takes it in: a walk that removes moves it a step at a time.
    auto order = m_Order.begin();
    if (index < m_Gap) {
        std::move_backward(order + index, order + m_Gap, order + m_Gap + m_GapSize);
    } else {
        std::move(order + m_Gap + m_GapSize, order + index + m_GapSize, order + m_Gap);
    }
    // With A _ C D E, removing D (index 2) moves C to the left, and the gap covers two slots: A C
    // _ _ E.
    m_Gap = index;
    ++m_GapSize;
}

void OrderedTable::AddBuckets() {
    std::vector<Node*> buckets(std::max<size_t>(8, m_Buckets.size() * 2));
    m_Buckets.swap(buckets);
    // Leaves just the bits that number a bucket: 8 buckets give a shift of 61 and results from 0
    // to 7.
    m_HashShift = 64 - std::countr_zero(m_Buckets.size());
    for (size_t i = 0; i < Count(); ++i) {
        Node* node = At(i);
        node->Next = std::exchange(m_Buckets[BucketOf(node->Hash)], node);
    }
}

void OrderedTable::FailAt(size_t index) const {
    throw std::out_of_range("the map has " + std::to_string(Count()) + " entries, asked for " + std::to_string(index));
}

}  // namespace engine
