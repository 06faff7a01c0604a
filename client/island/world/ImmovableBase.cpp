/*
 * Holds the identity and tile of a fixed thing and gives subclasses common answers about where to
 * reach it and how to mark it. Setting the entity stores the data first and then calls a hook, so
 * overrides can read the new values. Marking runs a routine that brightens the colour in waves
 * until the mark is taken away.
 */
#include "world/ImmovableBase.h"

#include <cmath>

#include "core/KUtility.h"
#include "engine/app/Time.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/physics/Collider.h"
#include "engine/routines/Routine.h"
#include "world/TerrainA6.h"

REFLECT_COMPONENT(ImmovableBase, engine::Component, FIELDS(), CALLS())

void ImmovableBase::SetEntity(std::string entityId, std::uint16_t entityType, const Point2& worldTile) {
    EntityId = std::move(entityId);
    EntityType = entityType;
    WorldTile = worldTile;
    OnSetEntity();
}

// The tile and type stay, so this has a hook of its own and OnSetEntity isn't called again.
void ImmovableBase::UpdateEntityId(std::string entityId) {
    EntityId = std::move(entityId);
    OnUpdateEntityId();
}

engine::Vec3 ImmovableBase::Center() const {
    return TerrainA6::TilePositionToClientPosition(WorldTile, true);
}

engine::SceneObject* ImmovableBase::InteractionTransform() {
    // Looked up once, and a failed search is remembered too. A point added to the model after the
    // first call isn't found.
    if (!std::exchange(_hasInteractionTransform, true))
        _interactionTransform = KUtility::FindObjectByName(&Object(), "interaction_point", true);
    return _interactionTransform;
}

engine::Vec3 ImmovableBase::InteractionPosition() {
    const engine::SceneObject* point = InteractionTransform();
    // Without such a point, 100 above the centre of the tile.
    return point ? point->Place().Position() : Center() + engine::Vec3(0, 100, 0);
}

float ImmovableBase::DistanceFromCollider(const engine::SceneObject& object) {
    const auto* collider = object.GetInChildren<engine::Collider>();
    if (!collider)
        return DefaultInteractionDistance;
    const engine::Vec3 extents = collider->WorldBounds().Extents();
    // Half the diagonal of the collider's footprint, height left out: extents of 30 and 40 give
    // 50.
    return std::hypot(extents.x, extents.z);
}

void ImmovableBase::Selected(bool selected) {
    // Starts the routine when the mark is new; repeated calls with the same value do nothing.
    // Taking the mark away just clears the flag, and Glimmer then ends by itself.
    if (std::exchange(_selected, selected) != selected && selected)
        StartRoutine(Glimmer());
}

engine::Routine ImmovableBase::Glimmer() {
    const float start = engine::Time::Now;
    while (_selected) {
        const engine::Color color = GetDefaultColor();  // it may fade meanwhile
        // Swings between 1 and 1.3, starting at 1.15, with a wave about every 1.6 seconds. The
        // thing is never darker than its own colour.
        const float light = (std::sin((engine::Time::Now - start) * 4) + 1) * 0.15f + 1;
        SetColor({color.R * light, color.G * light, color.B * light, color.A});
        co_await engine::NextFrame();
    }
    // Removes the last brightening, which would otherwise stay.
    SetColor(GetDefaultColor());
}

std::string ImmovableBase::GetName() const {
    return Object().Name;
}
