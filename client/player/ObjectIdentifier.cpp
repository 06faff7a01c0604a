/*
 * Tells what a scene object is from its tag and components, and reads the entity id and type from
 * the component that has them. The methods keep no state and accept null, for which they answer
 * false, an empty string or 0.
 */
#include "player/ObjectIdentifier.h"

#include "engine/objects/SceneObject.h"
#include "player/PlayerBehavior.h"
#include "world/ImmovableBase.h"

using engine::SceneObject;

bool ObjectIdentifier::IsTargetableEnemy(const SceneObject* object) {
    // The tag is tested first, so a living character without the "Enemy" tag is no target.
    const auto* character = object && object->Tag == "Enemy" ? object->Get<CharacterBehavior>() : nullptr;
    return character && character->IsAlive();
}

bool ObjectIdentifier::IsTargetablePlayer(const SceneObject* object) {
    // The own avatar and players that are not visible are left out.
    const auto* player = object && object->Tag == "Player" ? object->Get<PlayerBehavior>() : nullptr;
    return player && !player->IsLocalPlayer() && player->GetVisible();
}

bool ObjectIdentifier::IsDeadBody(const SceneObject* object) {
    // The tag does not matter here: a character that is not alive counts, whatever it was.
    const auto* character = object ? object->Get<CharacterBehavior>() : nullptr;
    return character && !character->IsAlive();
}

// Players do not fight each other on these islands.
bool ObjectIdentifier::IsAlly(const SceneObject* object) {
    return object && object->Get<PlayerBehavior>();
}

std::string ObjectIdentifier::GetEntityId(const SceneObject* object) {
    // When an object has both components, the immovable one decides; GetEntityType keeps the same
    // order, so id and type belong together.
    if (const auto* immovable = object ? object->Get<ImmovableBase>() : nullptr)
        return immovable->EntityId;
    const auto* character = object ? object->Get<CharacterBehavior>() : nullptr;
    return character ? character->EntityId : std::string();
}

std::uint16_t ObjectIdentifier::GetEntityType(const SceneObject* object) {
    if (const auto* immovable = object ? object->Get<ImmovableBase>() : nullptr)
        return immovable->EntityType;
    const auto* character = object ? object->Get<CharacterBehavior>() : nullptr;
    return static_cast<std::uint16_t>(character ? character->EntityTypeId : 0);
}
