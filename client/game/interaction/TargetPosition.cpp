/*
 * Keeps either an object or a fixed point, not both, since each Set begins with Reset. Tiles and
 * world positions are converted once, when they are set.
 */
#include "interaction/TargetPosition.h"

#include "core/WorldPosition.h"
#include "interaction/InteractionObject.h"
#include "world/TerrainA6.h"

namespace Logic::Interactions {

void TargetPosition::Set(engine::SceneObject* object) {
    Reset();
    _object = object;
}

void TargetPosition::Set(const WorldPosition& position) {
    Reset();
    _position = position.ToClientPosition();
}

void TargetPosition::Set(const Point2& tile) {
    Reset();
    _position = TerrainA6::TilePositionToClientPosition(tile, true);
}

std::optional<engine::Vec3> TargetPosition::TryGet() const {
    // An object's place is worked out at each call, so it follows movement; once the reference is
    // null, the empty _position is the answer.
    return _object ? InteractionObject::GetInteractionPosition(_object, false) : _position;
}
}
