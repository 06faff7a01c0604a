/*
 * Answers questions about a scene object from its tag, its components and the state of the
 * session, and keeps no state of its own. The targeting checks want both the right tag and the
 * right component, while the other checks go by components alone. Friendship also depends on the
 * prologue and on whether PvP is enabled.
 */
#include "combat/ObjectIdentifier.h"

#include "combat/CombatSystem.h"
#include "core/Session.h"
#include "engine/objects/SceneObject.h"
#include "pets/PetAI.h"
#include "player/EntityRef.h"
#include "player/PlayerBehavior.h"
#include "world/ImmovableBase.h"

using engine::SceneObject;

bool ObjectIdentifier::IsTargetableEnemy(const SceneObject* object, bool includePets) {
    const auto* character = object && object->Tag == "Enemy" ? object->Get<CharacterBehavior>() : nullptr;
    // A pet may carry the enemy tag as well, so includePets decides whether it counts.
    return character && character->IsAlive() && (includePets || !object->Get<PetAI>());
}

bool ObjectIdentifier::IsTargetablePlayer(const SceneObject* object) {
    const auto* player = object && object->Tag == "Player" ? object->Get<PlayerBehavior>() : nullptr;
    return player && !player->IsLocalPlayer() && player->GetVisible();
}

bool ObjectIdentifier::IsLocalPlayersPet(const SceneObject* object) {
    const auto* pet = object ? object->Get<PetAI>() : nullptr;
    // Without a local player no pet can be their own, and the check also keeps the dereference
    // valid.
    return pet && PlayerBehavior::LocalPlayer && pet->IsMyMaster(&PlayerBehavior::LocalPlayer->Object());
}

bool ObjectIdentifier::IsDeadBody(const SceneObject* object) {
    const auto* character = object ? object->Get<CharacterBehavior>() : nullptr;
    // A missing object or one without CharacterBehavior is no dead body, so this is not the
    // opposite of being alive.
    return character && !character->IsAlive();
}

// Where players do not fight each other, all of them are friends. A pet is as friendly as its master.
bool ObjectIdentifier::IsAlly(const SceneObject* object) {
    if (Session::IsPrologueMode())
        return true;
    const auto* pet = object ? object->Get<PetAI>() : nullptr;
    if (pet && !CombatSystem::IsPvPEnabled())
        return true;
    // A pet is judged by its master from here on; one without a master ends as no ally.
    const SceneObject* person = pet ? pet->Master() : object;
    const auto* player = person ? person->Get<PlayerBehavior>() : nullptr;
    return player && !CombatSystem::IsHostilePlayer(*player);
}

std::string ObjectIdentifier::GetEntityId(const SceneObject* object) {
    return EntityIdOf(object);
}

std::uint16_t ObjectIdentifier::GetEntityType(const SceneObject* object) {
    // Immovable things are asked first, and 0 stands for an object of neither kind.
    if (const auto* immovable = object ? object->Get<ImmovableBase>() : nullptr)
        return immovable->EntityType;
    const auto* character = object ? object->Get<CharacterBehavior>() : nullptr;
    return static_cast<std::uint16_t>(character ? character->EntityTypeId : 0);
}
