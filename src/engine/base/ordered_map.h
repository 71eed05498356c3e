// A map that walks its entries in the order in which their keys first came in.
#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <iterator>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

// What all ordered maps do alike, compiled once: finding entries by the hash of their key, and keeping their order.
class OrderedTable {
 public:
    struct Node {
        size_t Hash;
        uint64_t Age = 0;
        // The next node in the same bucket.
        Node* Next = nullptr;
    };

    size_t Count() const { return m_Order.size() - m_GapSize; }
    Node* Bucket(size_t hash) const { return m_Buckets.empty() ? nullptr : m_Buckets[BucketOf(hash)]; }
    Node* At(size_t index) const {
        if (index >= Count()) FailAt(index);
        return m_Order[index < m_Gap ? index : index + m_GapSize];
    }
    void Append(Node* node);
    void Remove(Node* node);

 private:
    size_t BucketOf(size_t hash) const { return hash * 0x9E3779B97F4A7C15 >> m_HashShift; }
    [[noreturn]] void FailAt(size_t index) const;
    void AddBuckets();

    std::vector<Node*> m_Buckets;
    int m_HashShift = 64;
    // Oldest first, but for a gap where the last removal was made.
    std::vector<Node*> m_Order;
    size_t m_Gap = 0, m_GapSize = 0;
    uint64_t m_NextAge = 0;
};

// Look-up takes constant time. Setting a key again keeps its place; a key that was removed and is added again goes
// last. Entries stay where they are in memory until they are removed. To change the map while walking it, walk by index
// (EntryAt) or over a snapshot (Keys): removing along such a walk is cheap.
template <class K, class V>
class OrderedMap {
    static constexpr bool IsText = std::is_same_v<K, std::string>;
    template <bool IsConst>
    class Walker;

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
    OrderedMap(OrderedMap&& other) noexcept { std::swap(m_Table, other.m_Table); }
    OrderedMap& operator=(OrderedMap other) noexcept {
        std::swap(m_Table, other.m_Table);
        return *this;
    }
    ~OrderedMap() { Clear(); }

    size_t Count() const { return m_Table.Count(); }
    size_t size() const { return Count(); }
    bool empty() const { return Count() == 0; }

    bool Contains(Key key) const { return Find(key); }
    // Null when the key is not there.
    V* TryGet(Key key) {
        Node* node = Find(key);
        return node ? &node->Pair.second : nullptr;
    }
    const V* TryGet(Key key) const { return const_cast<OrderedMap*>(this)->TryGet(key); }

    // Adds an empty value when the key is not there.
    V& operator[](Key key) {
        if (V* value = TryGet(key)) return *value;
        return Append(K(key), V());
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
        Node* node = Find(key);
        if (!node) return false;
        m_Table.Remove(node);
        delete node;
        return true;
    }
    void Clear() {
        OrderedTable table;
        std::swap(table, m_Table);
        for (size_t i = 0; i < table.Count(); ++i) delete static_cast<Node*>(table.At(i));
    }

    // By place, 0 to Count() - 1; anything else throws std::out_of_range.
    Entry& EntryAt(size_t index) { return static_cast<Node*>(m_Table.At(index))->Pair; }
    const Entry& EntryAt(size_t index) const { return static_cast<const Node*>(m_Table.At(index))->Pair; }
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
    static constexpr size_t Nowhere = -1;

    struct Node : OrderedTable::Node {
        Entry Pair;

        Node(size_t hash, K&& key, V&& value) : OrderedTable::Node{hash}, Pair(std::move(key), std::move(value)) {}
    };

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

    // The hash and the equality of the standard library: references to objects that are gone keep theirs.
    static size_t HashOf(Key key) { return std::hash<std::decay_t<Key>>()(key); }

    Node* Find(Key key) const {
        size_t hash = HashOf(key);
        for (auto* node = m_Table.Bucket(hash); node; node = node->Next) {
            auto* found = static_cast<Node*>(node);
            if (node->Hash == hash && std::equal_to<std::decay_t<Key>>()(found->Pair.first, key)) return found;
        }
        return nullptr;
    }

    V& Append(K key, V value) {
        size_t hash = HashOf(key);
        auto node = std::make_unique<Node>(hash, std::move(key), std::move(value));
        m_Table.Append(node.get());
        return node.release()->Pair.second;
    }

    OrderedTable m_Table;
};

}  // namespace engine
