#pragma once

#include <optional>

#include "core/Point2.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Ref.h"

namespace engine {
class SceneObject;
}
struct WorldPosition;

namespace Logic::Interactions {

// Remembers where something is, for what follows it: a thing that may move and go, or a fixed place.
class TargetPosition {
public:
    void Reset() { *this = {}; }
    void Set(engine::SceneObject* object);
    void Set(const WorldPosition& position);
    void Set(const Point2& tile);  // its middle

    std::optional<engine::Vec3> TryGet() const;  // in the scene; none for nothing, and for what is gone
    engine::Vec3 Get() const { return TryGet().value_or(engine::Vec3(0)); }

private:
    engine::Ref<engine::SceneObject> _object;
    std::optional<engine::Vec3> _position;
};
}
