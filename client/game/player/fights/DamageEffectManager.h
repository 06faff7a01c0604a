#pragma once

#include <vector>

#include "core/KSingleton.h"
#include "render/effects/IntegratedEffect.h"
#include "shared/Battle.h"

namespace Messages {
struct Damage;
}
class CharacterBehavior;

// What is seen, heard and felt when somebody is hit, by the weapon and by how it went; and what flies when somebody
// shoots.
class DamageEffectManager : public KSingleton<DamageEffectManager> {
public:
    using AttackType = Shared::Battle::AttackType;
    enum class Result { Hit, Critical, Blocked, Miss };
    enum class ProjectileType { Arrow, Stone, Grenade, Catapult, TurretBow };
    REFLECTED_MEMBER_ENUM(ProjectileType)

    struct EffectSet {
        IntegratedEffectType IntegratedEffect;
        int vibrateId = -1;  // -1 for none
        bool OnlyVibrateAtLocalPlayerAttacked = true;
        REFLECTED
    };
    struct DamageEffect {
        std::vector<EffectSet> effectList;  // by Result
        REFLECTED
    };

    // A kind of projectile. Whoever shoots has a copy, which his weapon may change.
    struct ProjectileSet {
        ParticleType ProjectilePrefab;
        std::string ProjectileTrailName = "ArrowTrail";  // the part of it that is seen only in flight
        float Speed = 3000;                              // units a second
        bool CurvedTrajectory = false;                   // to a place on the ground, instead of straight at somebody
        float CurvedTrajectoryHeightRatio = 0.1f;
        bool StickToTarget = false;
        AudioClipType ProjectileGlidingSound;
        IntegratedEffectType ShootProjectileEffect;
        float ExplosionDelay = 0;  // seconds after it has arrived
        ParticleType ExplosionParticle;
        IntegratedEffectType ExplosionEffect;
        AudioClipType ExplosionSound;
        REFLECTED
    };

    void PlayEffectSet(AttackType type, Result result, const engine::Vec3& position, bool isAttackerLocalPlayer) const;
    const std::vector<ProjectileSet>& ProjectileSets() const { return _projectileSets; }  // by ProjectileType

    static Result ConvertToAttackResult(const Messages::Damage& damage);
    // Nothing happens in scenes without such effects.
    static void PlayDamagerEffectSet(const engine::SceneObject* attacker, const Messages::Damage& damage,
                                     const engine::Vec3& position);
    static void PlayDamagerEffectSet(const engine::SceneObject* attacker, const Messages::Damage& damage,
                                     CharacterBehavior& victim);  // where the weapon lands on him

    REFLECTED_COMPONENT(DamageEffectManager)

protected:
    void OnAwake() override;

private:
    static engine::Vec3 WhereItLands(const engine::SceneObject* attacker, const Messages::Damage& damage,
                                     CharacterBehavior& victim);

    std::vector<DamageEffect> _attackedEffects;  // by AttackType
    std::vector<ProjectileSet> _projectileSets;
};
