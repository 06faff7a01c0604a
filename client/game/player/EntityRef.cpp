/*
 * Reads the id and the reach position of a scene object by asking it for either of two components,
 * so that callers need not know which kind of entity they hold.
 */
#include "player/EntityRef.h"

#include "engine/objects/Transform.h"
#include "player/CharacterBehavior.h"
#include "world/ImmovableBase.h"

std::string EntityIdOf(const engine::SceneObject* object) {
    if (const auto* immovable = object ? object->Get<ImmovableBase>() : nullptr)
        return immovable->EntityId;
    const auto* character = object ? object->Get<CharacterBehavior>() : nullptr;
    return character ? character->EntityId : std::string();
}

engine::Vec3 InteractionPositionOf(const engine::SceneObject* object) {
    if (!object)
        return engine::Vec3(0);
    if (auto* character = object->Get<CharacterBehavior>())
        return character->InteractionPosition();
    // An object with neither component still gives its own place; null gives the origin.
    auto* immovable = object->Get<ImmovableBase>();
    return immovable ? immovable->InteractionPosition() : object->Place().Position();
}
