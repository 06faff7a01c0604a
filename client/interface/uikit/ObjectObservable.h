#pragma once

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

#include "engine/objects/SceneObject.h"

// A value that tells the parts of a screen when it changes. One that is hidden then, or gone, is forgotten: it
// subscribes again when it is shown.
template <class T>
class ObjectObservable {
public:
    using StateChangeHandler = std::function<void(const T&)>;

    explicit ObjectObservable(T init = {}) : _value(std::move(init)) {}

    const T& Value() const { return _value; }
    void SetValue(const T& value) {
        if (value == _value || (value != value && _value != _value))  // what is no number counts as itself
            return;
        _value = value;
        std::erase_if(_subscribers, [](const Subscriber& each) { return !each.Object || !each.Object->IsActive(); });
        const std::vector<Subscriber> told(_subscribers.rbegin(), _subscribers.rend());  // they may come and go
        for (const Subscriber& each : told)
            each.Handler(value);
    }

    void Subscribe(engine::SceneObject& object, StateChangeHandler handler) {
        _subscribers.push_back({&object, std::move(handler)});
    }
    void Unsubscribe(const engine::SceneObject& object) {
        std::erase_if(_subscribers, [&](const Subscriber& each) { return each.Object.Get() == &object; });
    }
    void UnsubscribeAll() { _subscribers.clear(); }

private:
    struct Subscriber {
        engine::Ref<engine::SceneObject> Object;
        StateChangeHandler Handler;
    };
    T _value;
    std::vector<Subscriber> _subscribers;
};
