/*
 * Answers whether certain creatures or props are close to the local player. Two of the questions
 * search the scene through Near, which takes a layer mask, a radius and a filter; the third
 * measures the distance to a prop that the caller already has. Without a local player the answers
 * are false or null.
 */
#include "guide/Surroundings.h"

#include <algorithm>

#include <glm/geometric.hpp>

#include "combat/ObjectIdentifier.h"
#include "core/LayerHelper.h"
#include "engine/objects/SceneObject.h"
#include "interaction/InteractionSystem.h"
#include "player/PlayerBehavior.h"
#include "world/ImmovableBase.h"
#include "world/TerrainA6.h"

using engine::SceneObject;
using Utils::LayerHelper;

namespace Logic::PlayGuide::Util {
namespace {
// The filter turns each object it is given into the one to be kept, or into null to leave it out.
// Without a player the list stays empty.
InteractionSystem::Objects Near(std::uint32_t layers, float radius, InteractionSystem::ObjectFilter filter) {
    InteractionSystem::Objects found;
    if (const PlayerBehavior* player = PlayerBehavior::LocalPlayer)
        InteractionSystem::GetNearObjects(player->CurrentPosition(), layers, radius, filter, found);
    return found;
}
}

bool CheckNearAnimal(int typeId) {
    constexpr float Reach = 800;
    const auto isEnemy = [](SceneObject& object) {
        return ObjectIdentifier::IsTargetableEnemy(&object, false) ? &object : nullptr;
    };
    return std::ranges::any_of(Near(LayerHelper::DefaultMask, Reach, isEnemy), [&](const SceneObject* animal) {
        // The filter has already left only enemies that can be targeted, so 0 needs no further
        // test.
        return typeId == 0 || ObjectIdentifier::GetEntityType(animal) == typeId;
    });
}

ImmovableBase* GetNearImmovable(std::span<const int> types, float radius) {
    // What is found may be just a part of a prop, so the filter climbs to the object that holds
    // the ImmovableBase. The loop below can therefore use Get without a check for null.
    const auto immovableOf = [](SceneObject& object) {
        auto* immovable = object.GetInParent<ImmovableBase>();
        return immovable ? &immovable->Object() : nullptr;
    };
    // The first match in the order of the search is returned; distances are not compared here.
    for (SceneObject* object : Near(LayerHelper::PropMask, radius, immovableOf))
        if (auto* immovable = object->Get<ImmovableBase>(); std::ranges::count(types, int{immovable->EntityType}) > 0)
            return immovable;
    return nullptr;
}

bool IsNear(const ImmovableBase& immovable, std::span<const int> types, float radius) {
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    // The place is worked out from the tile and not from a search of the scene, so a prop counts
    // even before a search would meet it.
    const engine::Vec3 place = TerrainA6::TilePositionToClientPosition(immovable.WorldTile, false);
    return player && std::ranges::count(types, int{immovable.EntityType}) > 0 &&
           glm::distance(place, player->CurrentPosition()) < radius;
}
}
