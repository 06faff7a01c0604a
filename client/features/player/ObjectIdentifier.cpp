/*
 * Answers what a scene object is to the local player, and which entity it stands for, from its tag
 * and components. The functions keep no state and accept null. Objects without the needed
 * component give false, an empty id or type 0, except that IsAlly is true for anything in the
 * prologue.
 */
#include "player/ObjectIdentifier.h"

#include "combat/CombatSystem.h"
#include "engine/objects/SceneObject.h"
#include "player/PlayerBehavior.h"
#include "start/GameManager.h"
#include "world/ImmovableBase.h"

using engine::SceneObject;

// Needs both the tag and the component; a dead enemy is no longer a target.
bool ObjectIdentifier::IsTargetableEnemy(const SceneObject* object) {
    const auto* character = object && object->Tag == "Enemy" ? object->Get<CharacterBehavior>() : nullptr;
    return character && character->IsAlive();
}

// Leaves out the local player himself and players who are not visible at present.
bool ObjectIdentifier::IsTargetablePlayer(const SceneObject* object) {
    const auto* player = object && object->Tag == "Player" ? object->Get<PlayerBehavior>() : nullptr;
    return player && !player->IsLocalPlayer() && player->GetVisible();
}

// Does not look at the tag, so a dead player counts as well as a dead enemy.
bool ObjectIdentifier::IsDeadBody(const SceneObject* object) {
    const auto* character = object ? object->Get<CharacterBehavior>() : nullptr;
    return character && !character->IsAlive();
}

// Where players do not fight each other, all of them are friends.
bool ObjectIdentifier::IsAlly(const SceneObject* object) {
    // Stands before the look at the object, so in the prologue even null is an ally.
    if (GameManager::IsPrologueMode())
        return true;
    const auto* player = object ? object->Get<PlayerBehavior>() : nullptr;
    return player && !CombatSystem::IsHostilePlayer(*player);
}

std::string ObjectIdentifier::GetEntityId(const SceneObject* object) {
    // An immovable's id comes first; a character is looked for only without one.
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
