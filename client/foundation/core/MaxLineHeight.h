#pragma once

#include <algorithm>

// How high a line of text is: as high as its highest part, or as the last one of the line before while it has none.
class MaxLineHeight {
public:
    explicit MaxLineHeight(float height) : _last(height) {}

    void Reset() { _value = 0; }  // a new line begins
    void Set(float height) {
        _value = std::max(_value, height);
        _last = height;
    }
    float Get() const { return _value > 0 ? _value : _last; }

    friend float operator+(float y, const MaxLineHeight& height) { return y + height.Get(); }
    friend float operator-(float y, const MaxLineHeight& height) { return y - height.Get(); }

private:
    float _value = 0;
    float _last = 0;
};
