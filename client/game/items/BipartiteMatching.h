#pragma once

#include <vector>

namespace Utils {

// Gives as many keys as possible a value of their own, out of those that each is linked to: units of a recipe and the
// items that can fill them. It is used again and again, without new memory.
//
//   matching.Reset();
//   matching.SetLink(unit, item);
//   if (matching.Match() == units) use(matching.GetLink(0));
//
// Earlier links are preferred: read from the last key to the first, keys with the same links have them in order.
class BipartiteMatching {
public:
    void Reset();
    void SetLink(int start, int end);     // from a key to a value, both counted from 0
    int Match();                          // how many keys have a value
    int GetLink(int index) const;         // the value of a key; -1 for none
    int GetRemainCount(int index) const;  // how many of its links lead to free values

private:
    struct KeyNode {
        std::vector<int> Links;
        bool Visited = false;
        int LinkIndex = -1;  // of the value that it has

        int Value() const { return LinkIndex < 0 ? -1 : Links[static_cast<std::size_t>(LinkIndex)]; }
    };
    struct StackValue {
        int Index;      // of a key
        int LinkIndex;  // that is being tried
    };

    KeyNode& Key(int index) { return _keys[static_cast<std::size_t>(index)]; }
    int& Holder(int value) { return _values[static_cast<std::size_t>(value)]; }
    bool Match(int key);

    std::vector<KeyNode> _keys;
    int _keyCount = 0;
    std::vector<int> _values;  // which key has it; -1 for none
    std::vector<StackValue> _stack;
};
}
