/*
 * Turns the ids in server messages into characters and buildings and hands each message to whoever
 * it concerns. OnFirstFrame subscribes to the messages; the handlers then look the id up through
 * FindCharacter or FindObject, or offer the message to one manager after another until one takes
 * it. Changes that belong to a certain moment go through AtServerTime and run later, so their
 * handlers copy what they need from the message. The static functions give radii and distances for
 * hits and reach and need no instance.
 */
#include "entities/ObjectManager.h"

#include <cmath>

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "buildings/Artifact.h"
#include "buildings/ArtifactManager.h"
#include "buildings/Blueprint.h"
#include "buildings/kinds/Defensive.h"
#include "combat/CombatSystem.h"
#include "combat/DamageIndicator.h"
#include "combat/TargetStatusEffectSystem.h"
#include "core/Maths.h"
#include "core/Session.h"
#include "crafting/RecipeSystem.h"
#include "creatures/AnimalBehavior.h"
#include "creatures/AnimalManager.h"
#include "engine/objects/ReflectComponent.h"
#include "gamedata/Animals.h"
#include "gamedata/Players.h"
#include "messages/entities/Damage.h"
#include "messages/entities/DisappearEntity.h"
#include "messages/entities/Drawing.h"
#include "messages/entities/Movement.h"
#include "messages/entities/Pet.h"
#include "messages/entities/StatusEffects.h"
#include "messages/entities/Survival.h"
#include "net/Connections.h"
#include "pets/PetAI.h"
#include "pets/PetManager.h"
#include "player/EntityRef.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerController.h"
#include "player/PlayerManager.h"
#include "player/effects/EventBuffStatusEffectSystem.h"
#include "player/effects/PlayerStatusEffectSystem.h"
#include "player/fights/ProjectileController.h"
#include "player/movement/LocalMotionUpdater.h"
#include "render/CameraShaker.h"
#include "render/bones/BoneLookAtTarget.h"
#include "social/SocialSystem.h"
#include "vehicles/VehicleAirBalloon.h"

using engine::SceneObject;
using R7Network::PacketHeader;

REFLECT_COMPONENT(ObjectManager, engine::Component, FIELDS(), CALLS())

namespace {
// Both ends belong to the range: 2000 is still a player, 2001 the first animal.
bool IsPlayer(int entityTypeId) {
    return entityTypeId >= 1000 && entityTypeId <= 2000;
}
bool IsAnimal(int entityTypeId) {
    return entityTypeId > 2000 && entityTypeId <= 3000;
}
// The ids from 3001 to 5999 are in none of the three ranges, so GetBoundRadius answers 1 for them.
bool IsBuilding(int entityTypeId) {
    return entityTypeId >= 6000 && entityTypeId <= 10000;
}
}

void ObjectManager::OnFirstFrame() {
    R7Network::Connection& server = Connections::Frontend();
    server.On<Messages::Move>(*this, &ObjectManager::OnMove);
    server.On<Messages::DisappearEntity>(*this, &ObjectManager::OnDisappearEntity);
    // Pets have a message of their own, but their manager need not exist when it arrives, hence
    // the test before it is passed on.
    server.On<Messages::DisappearPet>(*this, [](const Messages::DisappearPet& message) {
        if (PetManager::Exist())
            PetManager::Instance()->HandleDisappearMsg(message);
    });
    server.On<Messages::Survival>(*this, &ObjectManager::OnSurvival);
    server.On<Messages::SurvivalUpdated>(*this, &ObjectManager::OnSurvivalUpdated);
    server.On<Messages::Damaged>(*this, &ObjectManager::OnDamaged);
    server.On<Messages::CombatInteraction>(*this, &ObjectManager::OnCombatInteraction);
    server.On<Messages::StatusEffects>(*this, &ObjectManager::OnStatusEffects);
    server.On<Messages::PlayerDrawLine>(*this, &ObjectManager::OnPlayerDrawLine);
    PlayerBehavior::BalloonBoarded.Add(*this, &VehicleAirBalloon::Board);
    // For the servers' own logs.
    server.On<Messages::BattleLog>([](const Messages::BattleLog&) {});
    server.On<Messages::LivingLog>([](const Messages::LivingLog&) {});
}

namespace {
PetAI* FindPet(std::string_view id) {
    return PetManager::Exist() ? PetManager::Instance()->GetPet(id) : nullptr;
}
}

// Asks players, animals and pets in this order, and the first who knows the id wins. A manager
// that does not exist yet counts as one that knows nobody.
CharacterBehavior* ObjectManager::FindCharacter(std::string_view id) const {
    if (CharacterBehavior* player =
            PlayerManager::Exist() ? PlayerManager::Instance()->GetPlayerIncludeLocalPlayer(id) : nullptr)
        return player;
    if (CharacterBehavior* animal = AnimalManager::Exist() ? AnimalManager::Instance()->GetAnimal(id) : nullptr)
        return animal;
    const PetAI* pet = FindPet(id);
    // A pet is represented by the animal that its PetAI steers, since callers want a
    // CharacterBehavior.
    return pet ? &pet->TargetAnimal() : nullptr;
}

SceneObject* ObjectManager::FindObject(std::string_view id) const {
    if (const CharacterBehavior* character = FindCharacter(id))
        return &character->Object();
    const Artifact* building = ArtifactManager::Exist() ? ArtifactManager::Instance()->Find(id) : nullptr;
    return building ? &building->Object() : nullptr;
}

namespace {
// Sets FindEntity while the program's static objects are built, so that other code can look up
// entities without this class. It may be called while there is no ObjectManager and then finds
// nothing. The variable exists only to run the assignment.
[[maybe_unused]] const auto finder = FindEntity = [](std::string_view id) {
    return ObjectManager::HasInstance() ? ObjectManager::Instance()->FindObject(id) : nullptr;
};
}

float ObjectManager::GetBoundRadius(int entityTypeId) {
    if (IsPlayer(entityTypeId))
        return Yaml::PlayerEntity::BoundRadius;
    // At most one of the two lookups is made, as the ranges do not overlap. An id whose data is
    // not found ends at 1 like an unknown one.
    const auto animal = IsAnimal(entityTypeId) ? Yaml::AnimalYaml::Get(entityTypeId) : nullptr;
    const auto building = IsBuilding(entityTypeId) ? RecipeSystem::Instance().GetBlueprint(entityTypeId) : nullptr;
    return animal ? animal->BoundRadius : building ? building->BoundRadius : 1;
}

float ObjectManager::GetTargetRadius(const SceneObject& target) {
    const auto* character = target.Get<CharacterBehavior>();
    // Radii of 40 and 60 give 50.
    return character ? (character->XRadius() + character->YRadius()) / 2 : 0;
}

float ObjectManager::GetTargetRadius(const SceneObject& target, float angle) {
    const auto* character = target.Get<CharacterBehavior>();
    const float radians = glm::radians(angle);
    // At 0 degrees this is YRadius, at 90 XRadius. With an XRadius of 30 and a YRadius of 80 that
    // makes 80 and 30, and about 60 at 45 degrees.
    return character ? std::hypot(character->XRadius() * std::sin(radians), character->YRadius() * std::cos(radians))
                     : 0;
}

// From the centre of the one to the rim of the other: 500 apart with a rim of 80 gives 420. Unless
// both are characters nothing is taken off, and the result is negative if the first stands inside
// the other's ellipse.
float ObjectManager::GetDistanceWithTargetRadius(const SceneObject& from, const SceneObject& target) {
    // Local positions can be compared only if both objects have the same parent space.
    const engine::Vec3 way = target.Place().LocalPosition() - from.Place().LocalPosition();
    const auto* character = from.Get<CharacterBehavior>() ? target.Get<CharacterBehavior>() : nullptr;
    // The target's own yaw is subtracted because its ellipse turns with it.
    const float rim = character ? GetTargetRadius(target, Utils::Maths::CalcYaw(way) - character->CurrentYaw()) : 0;
    return glm::length(way) - rim;
}

void ObjectManager::OnMove(const Messages::Move& message) {
    // Each manager says whether the entity was one of its own, and the next is asked only if not.
    // Those of players and animals must exist by now; only the pets' may be missing.
    if (!PlayerManager::Instance()->HandleMoveMsg(message) && !AnimalManager::Instance()->HandleMoveMsg(message) &&
        PetManager::Exist())
        PetManager::Instance()->HandleMoveMsg(message);
}

void ObjectManager::OnDisappearEntity(const Messages::DisappearEntity& message) {
    if (!PlayerManager::Instance()->HandleDisappearMsg(message) &&
        !AnimalManager::Instance()->HandleDisappearMsg(message)) {
        // What neither players nor animals claim is taken for a building. The signal comes after
        // the manager has dealt with it, and also when there is no manager.
        if (ArtifactManager::Exist())
            ArtifactManager::Instance()->HandleDisappearMsg(message);
        BuildingDisappeared(message);
    }
}

void ObjectManager::OnSurvival(const Messages::Survival& message, const PacketHeader& header) {
    if (CharacterBehavior* character = FindCharacter(message.EntityId))
        Connections::Frontend().AtServerTime(*character, header.Time,
                                             [=] { character->SetSurvivalGauge(message.Life, message.Gauges); });
}

void ObjectManager::OnSurvivalUpdated(const Messages::SurvivalUpdated& message, const PacketHeader& header) {
    if (CharacterBehavior* character = FindCharacter(message.EntityId))
        Connections::Frontend().AtServerTime(*character, header.Time,
                                             [=] { character->UpdateSurvivalGauges(message); });
}

void ObjectManager::OnDamaged(const Messages::Damaged& message) {
    // A Ref, not a bare pointer, because the delayed ShowDamage uses it when the attacker may
    // already be destroyed.
    engine::Ref<SceneObject> attacker = FindObject(message.AttackerId);
    if (!attacker)
        return;
    if (auto* shooter = attacker->Get<PlayerBehavior>())  // his arrow, which may still fly, goes there
        shooter->ProjectileController().LastAttackBodyPart = message.Damage.Part;
    if (auto* building = attacker->Get<Artifact>()) {
        SceneObject* victim = FindObject(message.VictimId);
        // The tower shoots at once and is told when the blow lands, while the damage itself waits
        // for that moment below.
        if (auto* tower = building->GetArtifactComponent<Defensive>())
            tower->ShootProjectile(victim, message.Damage.Part, message.EventAt);
        building->SetEnemy(victim);
    }
    Connections::Frontend().AtServerTime(*this, message.EventAt, [=, this] { ShowDamage(message, attacker); });
}

// The attacker may have gone meanwhile: the blow is felt all the same.
void ObjectManager::ShowDamage(const Messages::Damaged& message, SceneObject* attacker) {
    const bool isOwnAttack = message.AttackerId == Session::PlayerId;
    if (auto* shooter = attacker ? attacker->Get<PlayerBehavior>() : nullptr)
        shooter->ProjectileController().DamageResultReceived(message.Damage);
    // Looked up again by id, as the victim may have left since the message came. The indicator
    // below is called even if he has.
    SceneObject* victim = FindObject(message.VictimId);
    if (auto* character = victim ? victim->Get<CharacterBehavior>() : nullptr)
        character->OnTakeDamage(message.Damage, attacker);
    else if (auto* building = victim ? victim->Get<Artifact>() : nullptr)
        building->OnTakeDamage(message.Damage, attacker);
    DamageIndicator::Add(victim, message.Damage, attacker, isOwnAttack);
    // Effects is a set of bits, so a blow can be critical and something else as well.
    const bool isCritical =
        static_cast<int>(message.Damage.Effects) & static_cast<int>(Shared::Battle::DamageEffects::Critical);
    constexpr int LeastShake = 30;
    // Only the player's own critical hits shake the camera, and only if they did damage. A hit of
    // 12 shakes like one of 30, a hit of 250 with its full value.
    if (isOwnAttack && message.Damage.Value >= 1 && isCritical && CameraShaker::Exist())
        CameraShaker::Instance()->DamageShake(std::max(message.Damage.Value, LeastShake));
}

void ObjectManager::OnCombatInteraction(const Messages::CombatInteraction& message, const PacketHeader& header) {
    const SceneObject* object = FindObject(message.EntityId);
    if (!object)
        return;
    // Only the presence of the key counts; its value is not read.
    if (auto* head = object->Get<BoneLookAtTarget>(); head && message.Details.Contains("look_at"))
        head->SetLookTarget(FindObject(message.TargetId), true);
    // Concerns the local player alone: 0 lets him go, any other value holds him. Without the key
    // his state stays as it is.
    if (const std::int64_t* holds = message.Details.Find("hold"); holds && message.EntityId == Session::PlayerId)
        if (LocalMotionUpdater* motions = PlayerController::MotionUpdater())
            motions->Hold(*holds != 0);
    auto* animal = object->Get<AnimalBehavior>();
    if (!animal)
        return;
    // The status is copied into the lambda, because the pointer leads into the message, which does
    // not last until then.
    if (const std::int64_t* status = message.Details.Find("status"))
        Connections::Frontend().AtServerTime(
            *animal, header.Time, [animal, status = static_cast<AnimalStatus>(*status)] { animal->Status = status; });
    constexpr double Milliseconds = 1000;
    // The server counts in milliseconds, the animal in seconds: 1500 becomes 1.5. The notice is
    // passed on at once and carries its own time.
    if (const std::int64_t* attackAt = message.Details.Find("notice_attack"))
        animal->AttackNotice(static_cast<double>(*attackAt) / Milliseconds);
}

void ObjectManager::OnStatusEffects(const Messages::StatusEffects& message, const PacketHeader& header) {
    // The player's own effects go to both of his systems without delay; those of anybody else wait
    // for the time in the header.
    if (message.EntityId == Session::PlayerId) {
        PlayerStatusEffectSystem::Instance().SetStatusEffects(message._StatusEffects);
        EventBuffStatusEffectSystem::Instance().SetStatusEffects(message._StatusEffects);
        return;
    }
    Connections::Frontend().AtServerTime(*this, header.Time, [effects = message._StatusEffects] {
        TargetStatusEffectSystem::Instance().SetStatusEffects(effects);
    });
}

void ObjectManager::OnPlayerDrawLine(const Messages::PlayerDrawLine& message) {
    // With drawing switched off the player stays null, and nothing is added below.
    PlayerBehavior* player =
        PlayerManager::ShowDrawLine ? PlayerManager::Instance()->GetPlayer(message.PlayerId) : nullptr;
    // Blocking is known by id alone, but hostility can be asked only of a player who was found.
    const bool isUnwanted =
        SocialSystem::Instance().IsBlocked(message.PlayerId) || (player && CombatSystem::IsHostilePlayer(*player));
    if (player && player->GetVisible() && !isUnwanted)
        player->AddDrawLineBuffer(message.DrawCommands);
}
