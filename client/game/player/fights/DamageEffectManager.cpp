/*
 * Plays the effects and vibration of a hit, chosen from a table by attack type and then by
 * outcome. A damage message is reduced to a Result, the place is either given or worked out from
 * the victim's body, and PlayEffectSet looks up the entry. A critical hit plays a second entry on
 * top of the first. The projectile sets are only kept and precached here; ProjectileController
 * copies them for its shots.
 */
#include "player/fights/DamageEffectManager.h"

#include <algorithm>

#include "core/Maths.h"
#include "core/Vibration.h"
#include "engine/math/VectorTypes.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/Transform.h"
#include "messages/entities/Damage.h"
#include "player/PlayerBehavior.h"

using Shared::Battle::DamageEffects;
using Shared::Battle::DamageResult;

// ProjectileController turns a name into one of these and uses its number as the index into
// _projectileSets, so the sets must stand in the order of the enum.
REFLECT_MEMBER_ENUM(DamageEffectManager, ProjectileType, Arrow, Stone, Grenade, Catapult, TurretBow)
REFLECT(DamageEffectManager::EffectSet, IntegratedEffect, vibrateId, OnlyVibrateAtLocalPlayerAttacked)
REFLECT(DamageEffectManager::DamageEffect, effectList)
REFLECT(DamageEffectManager::ProjectileSet, ProjectilePrefab, ProjectileTrailName, Speed, CurvedTrajectory,
        CurvedTrajectoryHeightRatio, StickToTarget, ProjectileGlidingSound, ShootProjectileEffect, ExplosionDelay,
        ExplosionParticle, ExplosionEffect, ExplosionSound)
REFLECT_COMPONENT(DamageEffectManager, engine::Component, FIELDS(_attackedEffects, _projectileSets), CALLS())

void DamageEffectManager::OnAwake() {
    for (const DamageEffect& weapon : _attackedEffects)
        for (const EffectSet& set : weapon.effectList)
            IntegratedEffect::Precache(set.IntegratedEffect);
    for (const ProjectileSet& set : _projectileSets) {
        IntegratedEffect::Precache(set.ShootProjectileEffect);
        IntegratedEffect::Precache(set.ExplosionEffect);
    }
}

// Never gives Critical, which PlayDamagerEffectSet adds by itself. A result not named here counts
// as a hit only from a value of 1 up; 0 is a miss.
DamageEffectManager::Result DamageEffectManager::ConvertToAttackResult(const Messages::Damage& damage) {
    switch (damage.Result) {
        case DamageResult::Guarded:
        case DamageResult::AutoGuarded:
            return Result::Blocked;
        case DamageResult::Dodged:
        case DamageResult::Missed:
        case DamageResult::AutoDodged:
            return Result::Miss;
        default:
            return damage.Value < 1 ? Result::Miss : Result::Hit;
    }
}

void DamageEffectManager::PlayDamagerEffectSet(const engine::SceneObject* attacker, const Messages::Damage& damage,
                                               const engine::Vec3& position) {
    if (!HasInstance())
        return;
    const PlayerBehavior* player = PlayerBehavior::LocalPlayer;
    // Without a local player nobody's attack counts as his own.
    const bool isOwn = player && attacker == &player->Object();
    Instance()->PlayEffectSet(damage.AttackType, ConvertToAttackResult(damage), position, isOwn);
    const bool isCritical = static_cast<int>(damage.Effects) & static_cast<int>(DamageEffects::Critical);
    // Comes on top of the ordinary outcome: a critical hit for 30 plays Hit and then Critical at
    // the same place.
    if (damage.Value > 0 && isCritical)
        Instance()->PlayEffectSet(damage.AttackType, Result::Critical, position, isOwn);
}

void DamageEffectManager::PlayDamagerEffectSet(const engine::SceneObject* attacker, const Messages::Damage& damage,
                                               CharacterBehavior& victim) {
    PlayDamagerEffectSet(attacker, damage, WhereItLands(attacker, damage, victim));
}

// Bones lie deep in a body. The weapon meets its skin on the attacker's side, no farther than he reaches.
engine::Vec3 DamageEffectManager::WhereItLands(const engine::SceneObject* attacker, const Messages::Damage& damage,
                                               CharacterBehavior& victim) {
    constexpr float Arm = 80, Skin = 0.5f;  // units; share of the radius that the body keeps from others
    // Used without a check, as false asks for a part that is not null.
    const engine::Vec3 bone = victim.GetBodyPartTransform(damage.Part, false)->Place().Position();
    if (!attacker)
        return bone;
    const engine::Vec3 way = Utils::Maths::Make2D(attacker->Place().Position() - bone);
    const float depth = Skin * std::min(victim.XRadius(), victim.YRadius());
    // The point moves from the bone toward the attacker by what his arm lacks, but no deeper than
    // the skin. With radii 40 and 60 the depth is 20: from 50 away it stays on the bone, from 90
    // it moves 10, from 200 it stops at 20.
    return bone + Utils::Maths::Normalized(way) * std::clamp(glm::length(way) - Arm, 0.0f, depth);
}

void DamageEffectManager::PlayEffectSet(AttackType type, Result result, const engine::Vec3& position,
                                        bool isAttackerLocalPlayer) const {
    const auto weapon = static_cast<std::size_t>(type), outcome = static_cast<std::size_t>(result);
    // Types or outcomes without an entry play nothing, so the tables may be shorter than the
    // enums. A negative value becomes a huge index and is turned away too.
    if (weapon >= _attackedEffects.size() || outcome >= _attackedEffects[weapon].effectList.size())
        return;
    const EffectSet& set = _attackedEffects[weapon].effectList[outcome];
    IntegratedEffect::Emit(set.IntegratedEffect, {.Position = position});
    // The flag asks whether the local player is the attacker, not the victim.
    if (set.vibrateId != -1 && (!set.OnlyVibrateAtLocalPlayerAttacked || isAttackerLocalPlayer))
        Vibration::Vibrate(static_cast<Vibration::Id>(set.vibrateId));
}
