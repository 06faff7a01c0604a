#pragma once

#include <algorithm>
#include <cstddef>
#include <vector>

// A grid of flags. Outside it there are none: they read as false, and setting them does nothing.
class BitArray2D {
public:
    BitArray2D() = default;
    BitArray2D(int width, int height) { Resize(width, height); }

    int Width() const { return _width; }
    int Height() const { return _height; }

    // Clears all flags, also when the size stays.
    void Resize(int width, int height) {
        _width = width;
        _height = height;
        _bits.assign(static_cast<std::size_t>(width) * static_cast<std::size_t>(height), false);
    }

    void SetAll(bool value) { _bits.assign(_bits.size(), value); }
    // As many flags as both have, row by row. Grids of another width get them at other places.
    void CopyTo(BitArray2D& target) const {
        std::copy_n(_bits.begin(), std::min(_bits.size(), target._bits.size()), target._bits.begin());
    }

    bool Get(int x, int y) const { return Has(x, y) && _bits[At(x, y)]; }
    void Set(int x, int y, bool value) {
        if (Has(x, y))
            _bits[At(x, y)] = value;
    }

private:
    bool Has(int x, int y) const { return x >= 0 && x < _width && y >= 0 && y < _height; }
    std::size_t At(int x, int y) const {
        return static_cast<std::size_t>(x) + static_cast<std::size_t>(y) * static_cast<std::size_t>(_width);
    }

    std::vector<bool> _bits;  // row by row
    int _width = 0;
    int _height = 0;
};
