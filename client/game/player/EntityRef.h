#pragma once

#include <string>
#include <string_view>

#include "engine/math/Vectors.h"
#include "engine/objects/Ref.h"
#include "engine/objects/SceneObject.h"

// Null for who is not in view. Whoever knows people, animals and buildings alike says how: ObjectManager.
using EntityFinder = engine::SceneObject* (*)(std::string_view id);
inline constinit EntityFinder FindEntity = [](std::string_view) -> engine::SceneObject* { return nullptr; };

// The same of whatever stands or walks in the world. Null is nobody, and nowhere.
std::string EntityIdOf(const engine::SceneObject* object);
engine::Vec3 InteractionPositionOf(const engine::SceneObject* object);  // where hands reach for it

// A building, an animal or a person, for whoever needs it for longer than a moment: a window, a question, an answer on
// its way. After a cut line, and after a way far off and back, all of them are made anew, and an `engine::Ref` is empty
// for good. This one finds them again by their id. It is empty while they are out of view.
template <class T>
class EntityRef {
public:
    EntityRef() = default;
    EntityRef(T* entity) : _id(entity ? std::string(entity->EntityId) : std::string()), _body(entity) {}

    const std::string& Id() const { return _id; }  // empty for nobody

    T* Get() const {
        if (!_body && !_id.empty()) {
            const engine::SceneObject* object = FindEntity(_id);
            _body = object ? object->Get<T>() : nullptr;
        }
        return _body;
    }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    operator T*() const { return Get(); }

private:
    std::string _id;
    mutable engine::Ref<T> _body;
};
