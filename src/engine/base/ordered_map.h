// A map that walks its entries in the order in which their keys first came in.
#pragma once

#include <cstddef>
#include <functional>
#include <initializer_list>
#include <iterator>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

namespace engine {

// Look-up takes constant time. Setting a key again keeps its place; removed and added again, it goes last.
// Entries stay where they are in memory until they are removed. To change the map while walking it, walk by index
// (EntryAt) or over a snapshot (Keys): removing along such a walk is cheap.
template <class K, class V>
class OrderedMap {
    template <bool IsConst>
    class Walker;

    struct TextHash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    static constexpr bool IsText = std::is_same_v<K, std::string>;

 public:
    // for (auto& [key, value] : map)
    using Entry = std::pair<const K, V>;
    using Key = std::conditional_t<IsText, std::string_view, const K&>;
    using value_type = Entry;
    using iterator = Walker<false>;
    using const_iterator = Walker<true>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> entries) {
        for (const Entry& entry : entries) Set(entry.first, entry.second);
    }
    OrderedMap(const OrderedMap& other) {
        for (const Entry& entry : other) Add(entry.first, entry.second);
    }
    OrderedMap(OrderedMap&& other) noexcept { Swap(other); }
    OrderedMap& operator=(OrderedMap other) noexcept {
        Swap(other);
        return *this;
    }

    size_t Count() const { return m_Entries.size(); }
    size_t size() const { return Count(); }
    bool empty() const { return m_Entries.empty(); }

    bool Contains(Key key) const { return m_Entries.find(key) != m_Entries.end(); }
    // Null when the key is not there.
    V* TryGet(Key key) { return ValueOf(m_Entries, key); }
    const V* TryGet(Key key) const { return ValueOf(m_Entries, key); }

    // Adds an empty value when the key is not there.
    V& operator[](Key key) {
        if (V* value = TryGet(key)) return *value;
        return Append(K(key));
    }
    // False, and nothing changes, when the key is there already.
    bool Add(K key, V value) {
        if (Contains(key)) return false;
        Append(std::move(key), std::move(value));
        return true;
    }
    V& Set(K key, V value) {
        if (V* old = TryGet(key)) return *old = std::move(value);
        return Append(std::move(key), std::move(value));
    }

    // False when the key was not there.
    bool Remove(Key key) {
        auto found = m_Entries.find(key);
        if (found == m_Entries.end()) return false;
        MoveGapTo(PlaceOf(&*found));
        ++m_GapEnd;
        // The entry, which may own the key that was passed, goes when the map is in order again.
        auto removed = m_Entries.extract(found);
        return true;
    }
    void Clear() { OrderedMap().Swap(*this); }

    // By place, 0 to Count() - 1; anything else throws.
    Entry& EntryAt(size_t index) { return *SlotAt(index); }
    const Entry& EntryAt(size_t index) const { return *SlotAt(index); }
    Entry& First() { return EntryAt(0); }
    const Entry& First() const { return EntryAt(0); }
    Entry& Last() { return EntryAt(Count() - 1); }
    const Entry& Last() const { return EntryAt(Count() - 1); }

    std::vector<K> Keys() const {
        std::vector<K> keys;
        keys.reserve(Count());
        for (const Entry& entry : *this) keys.push_back(entry.first);
        return keys;
    }

    iterator begin() { return {this, 0}; }
    iterator end() { return {this, Nowhere}; }
    const_iterator begin() const { return {this, 0}; }
    const_iterator end() const { return {this, Nowhere}; }

 private:
    using Entries = std::conditional_t<IsText, std::unordered_map<K, V, TextHash, std::equal_to<>>,
                                       std::unordered_map<K, V, std::hash<K>, std::equal_to<K>>>;
    static constexpr size_t Nowhere = -1;

    // Walks by index, so that a change of the map under a walk never leads it astray in memory.
    template <bool IsConst>
    class Walker {
     public:
        using Map = std::conditional_t<IsConst, const OrderedMap, OrderedMap>;
        using iterator_category = std::forward_iterator_tag;
        using value_type = typename OrderedMap::Entry;
        using difference_type = std::ptrdiff_t;
        using reference = std::conditional_t<IsConst, const value_type&, value_type&>;
        using pointer = std::remove_reference_t<reference>*;

        Walker() = default;
        Walker(Map* map, size_t index) : m_Map(map), m_Index(index) {}

        reference operator*() const { return m_Map->EntryAt(m_Index); }
        pointer operator->() const { return &**this; }
        Walker& operator++() { return ++m_Index, *this; }
        Walker operator++(int) { return {m_Map, m_Index++}; }
        friend bool operator==(const Walker& a, const Walker& b) {
            return a.m_Index == b.m_Index || (a.IsAtEnd() && b.IsAtEnd());
        }

     private:
        bool IsAtEnd() const { return !m_Map || m_Index >= m_Map->Count(); }

        Map* m_Map = nullptr;
        size_t m_Index = Nowhere;
    };

    template <class Map>
    static auto ValueOf(Map& entries, Key key) -> decltype(&entries.begin()->second) {
        auto found = entries.find(key);
        return found == entries.end() ? nullptr : &found->second;
    }

    template <class... Arguments>
    V& Append(K key, Arguments&&... value) {
        // A gap that has grown as long as the rest is closed before the list would grow.
        if (m_Order.size() == m_Order.capacity() && m_GapEnd - m_Gap > m_Order.size() / 2) CloseGap();
        m_Order.push_back(nullptr);
        try {
            m_Order.back() = &*m_Entries.try_emplace(std::move(key), std::forward<Arguments>(value)...).first;
        } catch (...) {
            m_Order.pop_back();
            throw;
        }
        return m_Order.back()->second;
    }

    Entry* SlotAt(size_t index) const {
        if (index >= Count()) throw std::out_of_range("the map has no entry at this place");
        return m_Order[index < m_Gap ? index : index + (m_GapEnd - m_Gap)];
    }

    // Where the entry stands in m_Order, searched outward from the gap: a walk that removes finds it at once.
    size_t PlaceOf(const Entry* entry) const {
        size_t before = m_Gap;
        size_t after = m_GapEnd;
        while (true) {
            if (before > 0 && m_Order[--before] == entry) return before;
            if (after < m_Order.size() && m_Order[after++] == entry) return after - 1;
        }
    }

    // Afterwards the entry that stood at the place is the first one behind the gap.
    void MoveGapTo(size_t place) {
        auto start = m_Order.begin();
        if (place < m_Gap) {
            std::move_backward(start + place, start + m_Gap, start + m_GapEnd);
            m_GapEnd -= m_Gap - place;
            m_Gap = place;
        } else {
            std::move(start + m_GapEnd, start + place, start + m_Gap);
            m_Gap += place - m_GapEnd;
            m_GapEnd = place;
        }
    }
    void CloseGap() {
        m_Order.erase(m_Order.begin() + m_Gap, m_Order.begin() + m_GapEnd);
        m_Gap = m_GapEnd = 0;
    }

    void Swap(OrderedMap& other) noexcept {
        m_Entries.swap(other.m_Entries);
        m_Order.swap(other.m_Order);
        std::swap(m_Gap, other.m_Gap);
        std::swap(m_GapEnd, other.m_GapEnd);
    }

    Entries m_Entries;
    // The entries in order, but for a gap where the last removals were made.
    std::vector<Entry*> m_Order;
    size_t m_Gap = 0, m_GapEnd = 0;
};

}  // namespace engine
