#pragma once

#include <cstdint>
#include <string>

#include "core/Point2.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Ref.h"

namespace engine {
class SceneObject;
}

// A thing in the world that the player does something with.
class InteractionObject {
public:
    explicit InteractionObject(engine::SceneObject& target) : _target(&target) {}

    std::string EntityId;
    std::uint16_t EntityType = 0;
    Point2 Tile;

    engine::SceneObject* Target() const { return _target; }
    engine::Vec3 Position() const;  // in the scene; zero once it is gone

private:
    engine::Ref<engine::SceneObject> _target;
};
