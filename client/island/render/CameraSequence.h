#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/app/Time.h"
#include "render/Easing.h"

namespace CameraEffects {

// The keyframes of one thing about the camera. Those that are added in one step begin together with the steps of the
// other sequences; a keyframe that comes when the first has begun starts anew from the value reached.
template <class T>
class Sequence {
public:
    using LerpFunction = std::function<T(const T& begin, const T& end, float ratio)>;
    using SnapshotFunction = std::function<T(const T& value)>;

    Sequence(T value, LerpFunction lerp, SnapshotFunction snapshot = {})
        : Value(std::move(value)), _lerpFunc(std::move(lerp)), _snapFunc(std::move(snapshot)) {}

    T Value;

    void Add(T value, float duration, Ease ease) {
        if (!_startAt.empty() && Now() > _startAt.front()) {
            if (_prevGetIndex != None)
                Update(_prevGetIndex);
            Clear();
        }
        if (_items.empty() && Value == value)
            return;
        if (_startAt.empty())
            _startAt.push_back(Now());
        if (_items.size() <= _sequenceIndex)
            _items.resize(_sequenceIndex + 1);
        _items[_sequenceIndex] = {std::move(value), duration, ease};
    }

    // Ends this step: the next one begins so long after the end of the last keyframe.
    void Delay(float delay) {
        const float end = _items.empty() ? Now() : _startAt[_items.size() - 1] + _items.back().Duration;
        if (_sequenceIndex < _items.size())
            ++_sequenceIndex;
        _startAt.resize(_sequenceIndex);
        _startAt.push_back(end + delay);
    }

    const T& Update() {
        for (std::size_t i = _items.size(); i-- > 0;)
            if (_startAt[i] <= Now())
                return Update(i);
        return Value;
    }

private:
    static constexpr std::size_t None = static_cast<std::size_t>(-1);

    struct Item {
        T Value{};
        float Duration = 0;
        CameraEffects::Ease Ease = CameraEffects::Ease::Linear;
    };

    static float Now() { return engine::Time::Now; }

    const T& Update(std::size_t index) {
        if (index != _prevGetIndex) {
            const T& begin = index == 0 ? Value : _items[index - 1].Value;
            _begin = _snapFunc ? _snapFunc(begin) : begin;
            _prevGetIndex = index;
        }
        const Item item = _items[index];
        const float elapsed = Now() - _startAt[index];
        if (item.Duration > 0 && elapsed <= item.Duration) {
            Value = _lerpFunc(_begin, item.Value, Eased(item.Ease, elapsed / item.Duration));
            return Value;
        }
        Value = item.Value;
        if (item.Duration > 0 && index + 1 == _items.size())
            Clear();
        return Value;
    }

    void Clear() {
        _items.clear();
        _startAt.clear();
        _sequenceIndex = 0;
        _prevGetIndex = None;
    }

    LerpFunction _lerpFunc;
    SnapshotFunction _snapFunc;
    std::vector<Item> _items;
    std::vector<float> _startAt;  // of each step, also of one that is still empty
    std::size_t _sequenceIndex = 0;
    std::size_t _prevGetIndex = None;
    T _begin{};
};
}
