/*
 * Entries lie in one vector in the order they came, and lookups scan it while there are few.
 * Beyond eight, a table of places in that vector is kept, with open addressing and linear probing.
 * Adding appends an entry and then indexes it; removing shifts the later ones and so builds the
 * table anew. Pointers, references and iterators lead into the vector, so adding, removing or
 * clearing can invalidate them.
 */
#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

// A map that keeps the order in which its entries came, as the servers' documents and messages need it.
// Looking something up allocates nothing; maps whose keys are texts are asked with a string_view.
template <class K, class V>
class OrderedMap {
public:
    using Entry = std::pair<K, V>;
    using Asked = std::conditional_t<std::is_base_of_v<std::string, K>, std::string_view, const K&>;
    using iterator = typename std::vector<Entry>::iterator;
    using const_iterator = typename std::vector<Entry>::const_iterator;

    OrderedMap() = default;
    // A key given twice keeps its first place and its last value: {a, 1}, {b, 2}, {a, 3} gives a =
    // 3, then b = 2.
    OrderedMap(std::initializer_list<Entry> entries) {
        for (const Entry& entry : entries)
            (*this)[entry.first] = entry.second;
    }

    // Keys can be reached through these iterators but must not be changed: the table would still
    // hold the entry under its old hash.
    iterator begin() { return _entries.begin(); }
    iterator end() { return _entries.end(); }
    const_iterator begin() const { return _entries.begin(); }
    const_iterator end() const { return _entries.end(); }
    std::size_t size() const { return _entries.size(); }
    bool empty() const { return _entries.empty(); }

    // Null when the key is absent.
    V* Find(Asked key) {
        const std::size_t at = IndexOf(key, _entries.size());
        return at == None ? nullptr : &_entries[at].second;
    }
    const V* Find(Asked key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    bool Contains(Asked key) const { return Find(key) != nullptr; }
    V Get(Asked key, V otherwise = {}) const {
        const V* found = Find(key);
        return found ? *found : otherwise;
    }
    const V& At(Asked key) const {
        if (const V* found = Find(key))
            return *found;
        throw std::out_of_range("no such key");
    }

    V& operator[](Asked key) {
        if (V* found = Find(key))
            return *found;
        _entries.emplace_back(K(key), V{});
        IndexLast();
        return _entries.back().second;
    }

    // False when the key is there already; the map is then unchanged.
    bool Add(K key, V value) {
        if (Find(key))
            return false;
        _entries.emplace_back(std::move(key), std::move(value));
        IndexLast();
        return true;
    }

    bool Remove(Asked key) {
        const std::size_t at = IndexOf(key, _entries.size());
        if (at == None)
            return false;
        _entries.erase(_entries.begin() + static_cast<std::ptrdiff_t>(at));
        // The entries behind the removed one have moved down by one, so their slots would lead to
        // the wrong places without this.
        Reindex();
        return true;
    }

    void Clear(std::size_t expected = 0) {
        _entries.clear();
        _slots.clear();
        _entries.reserve(expected);
    }

    // For readers that fill a key in place: first the key, then IndexKey, which is false for a key held already.
    K& AppendKey() { return _entries.emplace_back().first; }
    bool IndexKey() {
        // The new entry is left out of the search, or it would find itself. On false it stays at
        // the end, not indexed.
        if (IndexOf(_entries.back().first, _entries.size() - 1) != None)
            return false;
        IndexLast();
        return true;
    }
    V& Last() { return _entries.back().second; }

    // Order counts: the same entries in another order are unequal.
    friend bool operator==(const OrderedMap& a, const OrderedMap& b) { return a._entries == b._entries; }

private:
    static constexpr std::size_t None = static_cast<std::size_t>(-1);
    static constexpr std::size_t ScannedSize = 8;  // up to here a scan is faster than a table

    static std::size_t HashOf(Asked key) {
        std::uint64_t hash;
        if constexpr (std::is_same_v<K, std::string>)
            hash = std::hash<std::string_view>()(key);
        else
            hash = std::hash<K>()(key);
        // The table uses the low bits, and standard hashes of whole numbers are often the number
        // itself. Multiplying and shifting brings mixed higher bits down to where the mask takes
        // them.
        return static_cast<std::size_t>((hash * 0x9E3779B97F4A7C15ull) >> 20);
    }

    std::size_t IndexOf(Asked key, std::size_t count) const {
        // `count` limits just the scan. The table needs no limit, since an appended key isn't in
        // it before IndexLast.
        if (_slots.empty()) {
            for (std::size_t i = 0; i < count; ++i)
                if (_entries[i].first == key)
                    return i;
            return None;
        }
        const std::size_t mask = _slots.size() - 1;
        // 0 marks a free slot and ends the search, which is why places are stored plus one. At
        // least half of the slots are free, so the loop comes to an end.
        for (std::size_t slot = HashOf(key) & mask; _slots[slot]; slot = (slot + 1) & mask)
            if (_entries[_slots[slot] - 1].first == key)
                return _slots[slot] - 1;
        return None;
    }

    void IndexLast() {
        if (_entries.size() <= ScannedSize)
            return;
        // The ninth entry finds no table and builds one of 64 slots. That lasts up to 32 entries;
        // the 33rd brings 256.
        if (_entries.size() * 2 > _slots.size())
            Reindex();
        else
            Insert(_entries.size() - 1);
    }

    void Reindex() {
        _slots.clear();
        // Back at eight entries or fewer the table stays empty, which is how IndexOf knows that it
        // has to scan.
        if (_entries.size() <= ScannedSize)
            return;
        std::size_t size = 32;
        while (size < _entries.size() * 4)
            size *= 2;
        _slots.assign(size, 0);
        for (std::size_t i = 0; i < _entries.size(); ++i)
            Insert(i);
    }

    void Insert(std::size_t entry) {
        const std::size_t mask = _slots.size() - 1;
        std::size_t slot = HashOf(_entries[entry].first) & mask;
        // Equal keys aren't looked for here: the callers pass entries whose keys are known to be
        // new.
        while (_slots[slot])
            slot = (slot + 1) & mask;
        _slots[slot] = static_cast<std::uint32_t>(entry + 1);
    }

    std::vector<Entry> _entries;
    std::vector<std::uint32_t> _slots;  // places in _entries, plus one; empty for small maps
};
}
