/*
 * Matches keys to values by searching, for one key after another, a chain of keys that can each
 * move to another of their links until a free value is reached. Links are set after Reset and
 * before Match, and the getters then read the result. A key that has a value may get a different
 * one later, but does not lose its place.
 */
#include "items/BipartiteMatching.h"

#include <algorithm>

namespace Utils {

void BipartiteMatching::Reset() {
    // The key nodes stay allocated, so _keyCount and not the size of _keys tells which of them are
    // in use.
    _keyCount = 0;
    for (KeyNode& key : _keys) {
        key.Links.clear();
        key.Visited = false;
        key.LinkIndex = -1;
    }
    _values.clear();
}

void BipartiteMatching::SetLink(int start, int end) {
    _keyCount = std::max(_keyCount, start + 1);
    if (_keys.size() < static_cast<std::size_t>(_keyCount))
        _keys.resize(static_cast<std::size_t>(_keyCount));
    if (_values.size() <= static_cast<std::size_t>(end))
        _values.resize(static_cast<std::size_t>(end) + 1, -1);
    Key(start).Links.push_back(end);
}

int BipartiteMatching::Match() {
    int matched = 0;
    for (int key = 0; key < _keyCount; ++key)
        matched += Match(key);
    return matched;
}

// Looks for a way from the key to a free value, on which every key passes its own value on.
bool BipartiteMatching::Match(int wanted) {
    if (Key(wanted).LinkIndex >= 0)
        return true;
    for (int i = 0; i < _keyCount; ++i)
        Key(i).Visited = false;
    _stack.assign(1, {wanted, 0});
    while (!_stack.empty()) {
        auto& [index, tried] = _stack.back();
        KeyNode& key = Key(index);
        const int links = static_cast<int>(key.Links.size());
        key.Visited = true;
        // The wanted key tries all its links; those on the way begin behind the one that they have.
        if (tried == (index == wanted ? links : key.LinkIndex)) {
            _stack.pop_back();
            continue;
        }
        const int holder = Holder(key.Links[static_cast<std::size_t>(tried)]);
        if (holder < 0) {
            // From the top down, each key takes the link it was trying, which the key above it has
            // just given up. With links 0: {0, 1} and 1: {0}, key 0 first takes value 0; for key 1
            // the search then moves key 0 to value 1 and gives value 0 to key 1.
            for (; !_stack.empty(); _stack.pop_back()) {
                KeyNode& moved = Key(_stack.back().Index);
                moved.LinkIndex = _stack.back().LinkIndex;
                Holder(moved.Value()) = _stack.back().Index;
            }
            return true;
        }
        // A visited holder has failed or is already on the way, so the next link is tried. This
        // also moves a key on after the holder pushed for its current link was popped.
        const KeyNode& other = Key(holder);
        if (other.Visited)
            tried = index == wanted ? tried + 1 : (tried + 1) % links;
        else
            _stack.push_back({holder, (other.LinkIndex + 1) % static_cast<int>(other.Links.size())});
    }
    return false;
}

int BipartiteMatching::GetLink(int index) const {
    return index < 0 || index >= _keyCount ? -1 : _keys[static_cast<std::size_t>(index)].Value();
}

int BipartiteMatching::GetRemainCount(int index) const {
    if (index < 0 || index >= _keyCount)
        return 0;
    // Before Match every value is free, so all links count.
    return static_cast<int>(std::ranges::count_if(_keys[static_cast<std::size_t>(index)].Links, [this](int value) {
        return _values[static_cast<std::size_t>(value)] < 0;
    }));
}
}
