#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

#include "engine/documents/Clone.h"
#include "engine/objects/SceneObject.h"

// Small helpers around scene objects, and choices that look random but come out alike on every client.
class KUtility {
public:
    static std::int32_t GetRandomHash(std::int64_t entityId);
    static std::int32_t GetRandomHash(std::int32_t x, std::int32_t y);
    static std::int32_t GetRandomHashRange(std::int32_t min, std::int32_t max, std::int32_t key);  // `max` is left out

    // By exact name, the root itself first, then what lies below it, depth first.
    static engine::SceneObject* FindObjectByName(engine::SceneObject* root, std::string_view name,
                                                 bool includeInactive);

    // After `delay` seconds of game time, as a timed routine of the owner: it ends when the owner is hidden or stops
    // its routines. For what belongs to what is shown. World::CallLater also reaches who is hidden, and
    // Connection::AtServerTime follows the server's clock. A negative delay calls at once.
    static void DelayedCall(engine::Component& owner, std::function<void()> func, float delay);

    template <class T>
    static T* Instantiate(const engine::SceneObject* pattern, engine::SceneObject* parent = nullptr) {
        return pattern ? engine::Clone(*pattern, parent).template Get<T>() : nullptr;
    }
};

// A call that is made once, however often it was asked for in a frame.
class DelayedFunction {
public:
    explicit DelayedFunction(std::function<void()> func, float delay = 0) : _func(std::move(func)), _delay(delay) {}
    void Call(engine::Component& parent);  // at once when the parent is not active

private:
    std::function<void()> _func;
    float _delay;
    int _callFrame = 0;
};
