/*
 * Takes an arrow from the hand to its target and clears it away afterwards. SetWeaponData picks
 * the kind of projectile and loads its model, OnChargedProjectile puts an arrow on the aim basis,
 * and OnShootProjectile lets it go into _projectileList. From then on UpdateProjectiles flies,
 * detonates and removes it, while DamageResultReceived fills in how the shot went. Each shot has
 * its own copy of the projectile set, so a change of weapon doesn't touch arrows already drawn.
 */
#include "player/fights/ProjectileController.h"

#include <algorithm>

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "assets/AssetBundleManager.h"
#include "core/Enums.h"
#include "core/Maths.h"
#include "engine/app/Time.h"
#include "engine/documents/Document.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Trail.h"
#include "messages/entities/Damage.h"
#include "messages/entities/PlayerDisplay.h"
#include "player/fights/DamageableEntity.h"
#include "render/particles/ParticleManager.h"
#include "sound/SoundManager.h"

using engine::SceneObject;
using engine::Time;
using engine::Vec3;
using Shared::Battle::DamageResult;

// One shot from drawing to removal. HitTime marks the step from flight to rest, and Result stays
// Invalid until the server has answered; the two may come in either order.
struct ProjectileController::Projectile {
    engine::Ref<SceneObject> Arrow;
    engine::Ref<SceneObject> Target;  // the part of the body that it flies to
    Vec3 BeginPos{0};
    Vec3 EndPos{0};
    // Asked for life and thickness once the arrow has landed; it may be gone by then.
    DamageableEntityPtr Damageable;
    float BeginTime = -1;
    float HitTime = -1;  // -1 while it flies
    Shared::Battle::DamageResult Result = DamageResult::Invalid;
    std::optional<ProjectileController::ProjectileSet> Set;
    engine::Signal<const Vec3&> Detonated;
    bool IsDetonated = false;
};

ProjectileController::ProjectileController(SceneObject& aimBasis) : _aimBasis(&aimBasis) {}
ProjectileController::~ProjectileController() = default;

void ProjectileController::SetWeaponData(const Messages::WeaponDisplayInfo& info) {
    using ProjectileType = DamageEffectManager::ProjectileType;
    _currentProjectileSet.reset();
    const std::string kind = info.Projectile.value_or("");
    const auto type =
        static_cast<std::size_t>(Utils::Extensions::ToEnum(std::string_view(kind), ProjectileType::Arrow));
    // Weapons that shoot nothing, scenes without the manager and kinds without a set all end up
    // without a projectile. Clearing the path also makes a model still being loaded come too late.
    if (kind.empty() || !DamageEffectManager::HasInstance() ||
        type >= DamageEffectManager::Instance()->ProjectileSets().size()) {
        _arrowPath.clear();
        _arrowObjTemplate = nullptr;
        return;
    }
    ProjectileSet& set = _currentProjectileSet.emplace(DamageEffectManager::Instance()->ProjectileSets()[type]);
    set.Speed = info.ProjectileSpeed.value_or(set.Speed);
    set.ExplosionDelay = info.DetonateDelay.value_or(set.ExplosionDelay);
    SoundManager::PrepareEvent(set.ProjectileGlidingSound);
    SoundManager::PrepareEvent(set.ExplosionSound);
    // The model is already here or on its way.
    if (set.ProjectilePrefab.Path == _arrowPath)
        return;
    _arrowPath = set.ProjectilePrefab.Path;
    _arrowObjTemplate = nullptr;
    AssetBundleManager::RequestAsset<engine::Document>(*this, _arrowPath, [this, path = _arrowPath](auto model) {
        // The weapon may have changed while the model was loading; a late one must not replace the
        // model of the new weapon.
        if (path == _arrowPath)
            _arrowObjTemplate = model;
    });
}

// Counts for arrows drawn from now on, since one already drawn holds its own copy of the set.
void ProjectileController::ModifyProjectileSpeed(float speed) {
    if (_currentProjectileSet)
        _currentProjectileSet->Speed = speed;
}

float ProjectileController::EstimateLaunchingTime(float distance) const {
    // A distance of 1500 at speed 3000 takes 0.5 seconds. Without a projectile or a usable speed
    // it is 0, which also avoids dividing by zero.
    return _currentProjectileSet && _currentProjectileSet->Speed > 0 ? distance / _currentProjectileSet->Speed : 0;
}

// --- Shots

bool ProjectileController::PrepareArrow() {
    if (_arrowObj)
        return true;
    // The model may not be loaded yet; then there is simply no arrow to draw.
    if (!_arrowObjTemplate || !_aimBasis)
        return false;
    SceneObject& arrow = _arrowObjTemplate->Build(_aimBasis.Get());
    arrow.SetLayerOfAll(_aimBasis->Layer());
    arrow.Place().SetLocalPosition(Vec3(0));
    arrow.Place().SetLocalRotation({1, 0, 0, 0});
    _arrowObj = &arrow;
    _arrowObjTrail = _currentProjectileSet ? arrow.FindBelow(_currentProjectileSet->ProjectileTrailName) : nullptr;
    // Hidden while the arrow is in the hand; OnShootProjectile shows it.
    if (_arrowObjTrail)
        _arrowObjTrail->SetActive(false);
    return true;
}

void ProjectileController::OnChargedProjectile(SceneObject* target, const OnDetonated& detonated) {
    if (!PrepareArrow())
        return;
    const auto projectile = _lastProjectile = std::make_shared<Projectile>();
    projectile->Arrow = _arrowObj;
    projectile->Target = target;
    projectile->Damageable = DamageableEntity::Create(target);
    projectile->Set = _currentProjectileSet;
    if (detonated)
        projectile->Detonated.Add(detonated);
    projectile->Detonated.Add(*this, [this](const Vec3& place) { ProjectileDetonated(place); });
}

void ProjectileController::OnShootProjectile(SceneObject* target, const Vec3& targetPosition,
                                             const OnDetonated& detonated) {
    // A shot without drawing first, so the arrow is made now. If that fails too, there is no shot.
    if (!_arrowObj)
        OnChargedProjectile(target, detonated);
    if (!_arrowObj || !_lastProjectile)
        return;
    Projectile& shot = *_lastProjectile;
    if (target)
        if (const DamageableEntityPtr victim = DamageableEntity::Create(target))
            target = victim->GetBodyPartTransform(LastAttackBodyPart, false, Vec3(0));
    shot.BeginTime = Time::Now;
    shot.Target = target;
    shot.BeginPos = _arrowObj->Place().Position();
    // Only flight in an arc uses this fixed place; straight flight asks the target where it is
    // now.
    shot.EndPos = target ? target->Place().Position() : targetPosition;
    if (shot.Set) {
        SoundManager::PlayEvent(shot.Set->ProjectileGlidingSound, SoundPosition::Fix(shot.BeginPos));
        IntegratedEffect::Emit(shot.Set->ShootProjectileEffect, {.Position = shot.BeginPos});
    }
    _arrowObj->SetParent(nullptr);
    if (_arrowObjTrail)
        _arrowObjTrail->SetActive(true);
    // The hand must be empty, or the next PrepareArrow would take the flying arrow for a drawn
    // one.
    _arrowObj = _arrowObjTrail = nullptr;
    _projectileList.push_back(std::exchange(_lastProjectile, nullptr));
}

// Results come in the order of the shots; the next arrow may be drawn by then.
void ProjectileController::DamageResultReceived(const Messages::Damage& damage) {
    // With two shots unanswered, the first result goes to the older and the second to the younger.
    // A result that finds no shot waiting is dropped.
    const auto shot = std::ranges::find_if(_projectileList,
                                           [](const auto& flying) { return flying->Result == DamageResult::Invalid; });
    if (shot != _projectileList.end())
        (*shot)->Result = damage.Result;
}

void ProjectileController::ForceRemovUnfiredArrow() {
    if (_arrowObj)
        engine::Destroy(*_arrowObj);
    // _lastProjectile may stay, because a shot needs an arrow as well and would go through drawing
    // again, which replaces it.
    _arrowObj = _arrowObjTrail = nullptr;
}

// --- Flight

void ProjectileController::UpdateProjectiles() {
    // Handlers of Detonated run in the middle of this erase, so they must not add, remove or look
    // up shots in the list.
    std::erase_if(_projectileList, [this](const std::shared_ptr<Projectile>& shot) {
        const bool hasArrived = shot->HitTime >= 0;
        // Must come before IsOver, since for an arrow that doesn't stick both fall due in the same
        // update. Landed at 10 with a delay of 2, it explodes in the first update after 12 and is
        // removed right then.
        if (hasArrived && !shot->IsDetonated && (!shot->Set || shot->HitTime + shot->Set->ExplosionDelay < Time::Now))
            Detonate(*shot);
        if (IsOver(*shot)) {
            if (shot->Arrow)
                engine::Destroy(*shot->Arrow);
            return true;
        }
        if (!hasArrived && Fly(*shot)) {
            // Set once for each shot, so the arrow is attached only once. Detonation waits for a
            // later update even without a delay, because the time must have moved on.
            shot->HitTime = Time::Now;
            if (shot->Set && shot->Set->StickToTarget)
                AttachArrowToTarget(*shot);
        }
        return false;
    });
}

// Arrows stay in who was hit for a while, longer if he lives on.
bool ProjectileController::IsOver(const Projectile& shot) {
    if (shot.HitTime < 0)
        return false;
    using enum Shared::Battle::DamageResult;
    // A shot still without an answer doesn't count as a miss and stays for its normal time. If a
    // miss is reported after landing, the next update removes it.
    const bool isMiss = shot.Result == Guarded || shot.Result == Dodged || shot.Result == Missed ||
                        shot.Result == AutoGuarded || shot.Result == AutoDodged;
    if (!shot.Set || isMiss)
        return true;
    // Asked anew each time, so the stay shrinks from 10 to 5 seconds if the victim dies or leaves
    // meanwhile.
    const float stickTime = !shot.Set->StickToTarget                                ? 0.0f
                            : IsHere(shot.Damageable) && shot.Damageable->IsAlive() ? 10.0f
                                                                                    : 5.0f;
    return Time::Now > shot.HitTime + shot.Set->ExplosionDelay + stickTime;
}

// True means arrived. Without a set, an arrow or a positive speed there is nothing to fly, so the
// shot counts as landed at once, and FlyInArc can divide by the speed.
bool ProjectileController::Fly(Projectile& shot) const {
    if (!shot.Set || !shot.Arrow || shot.Set->Speed <= 0)
        return true;
    return shot.Set->CurvedTrajectory ? FlyInArc(shot) : FlyStraight(shot);
}

bool ProjectileController::FlyInArc(Projectile& shot) const {
    constexpr float Gravity = 9.8f;
    // The arc ends at height 0, whatever the height of the target place.
    const Vec3 end(shot.EndPos.x, 0, shot.EndPos.z);
    const float distance = glm::distance(end, shot.BeginPos);
    const float duration = distance / shot.Set->Speed;
    const float share = duration > 0 ? std::clamp((Time::Now - shot.BeginTime) / duration, 0.0f, 1.0f) : 1;
    Vec3 point = glm::mix(shot.BeginPos, end, share);
    // The lift is 0 at both ends and greatest halfway. Over 3000 units with a ratio of 0.1 that is
    // 3000 * 9.8 * 0.25 * 0.1 = 735. Speed changes the duration but not the height.
    point.y += distance * Gravity * share * (1 - share) * shot.Set->CurvedTrajectoryHeightRatio;
    engine::Transform& arrow = shot.Arrow->Place();
    // Turned before it is moved, so that it looks from the old point to the new one. Equal points
    // would give no direction.
    if (point != arrow.Position())
        arrow.LookAt(point);
    arrow.SetPosition(point);
    return share >= 1;
}

// It follows whoever moves.
bool ProjectileController::FlyStraight(Projectile& shot) const {
    // If the target vanishes in flight, the arrow ends where it is.
    if (!shot.Target)
        return true;
    engine::Transform& arrow = shot.Arrow->Place();
    const Vec3 target = shot.Target->Place().Position(), way = target - arrow.Position();
    // The way of one frame, so this expects one update per frame. At speed 3000 and 0.02 seconds
    // it is 60: with 50 left the arrow is put right on the target instead of flying past it.
    const float step = shot.Set->Speed * Time::Delta;
    if (way != Vec3(0))
        arrow.SetRotation(engine::LookRotation(-way));  // models of arrows point backwards
    if (glm::length(way) <= step) {
        arrow.SetPosition(target);
        return true;
    }
    arrow.SetPosition(Utils::Maths::KeepDistancePos(arrow.Position(), target, step));
    return false;
}

void ProjectileController::AttachArrowToTarget(const Projectile& shot) {
    constexpr float Small = 50, Large = 150, Length = 100;
    if (!shot.Target || !shot.Arrow || !IsHere(shot.Damageable))
        return;
    // As a child of the body part it moves along with the victim.
    shot.Arrow->SetParent(shot.Target.Get());
    shot.Arrow->Place().SetLocalPosition(Vec3(0));
    if (auto* trail = shot.Arrow->GetInChildren<engine::Trail>())
        trail->Emit = false;  // it fades where it was flown
    // In thick bodies it shows more of its length.
    const float radius = std::max(shot.Damageable->XRadius(), shot.Damageable->YRadius());
    // Grows from 1 at radius 50 to 1.5 at 150 and no further; radius 100 gives 1.25 and moves the
    // shaft to 125.
    const float scale = 1 + 0.5f * std::clamp((radius - Small) / (Large - Small), 0.0f, 1.0f);
    if (SceneObject* shaft = shot.Arrow->FindBelow("arrow")) {
        shaft->Place().SetLocalPosition({0, 0, Length * scale});
        if (auto* particles = shaft->Get<engine::ParticleSystem>()) {
            // Multiplies the present size, so a second call for the same arrow would enlarge it
            // again.
            particles->StartSize.Low *= scale;
            particles->StartSize.High *= scale;
        }
    }
}

void ProjectileController::Detonate(Projectile& shot) {
    // Set before anything can return, so a shot whose arrow is gone isn't tried again in later
    // updates.
    shot.IsDetonated = true;
    if (!shot.Arrow)
        return;
    const Vec3 place = shot.Arrow->Place().Position();
    // Listeners are told even when there is no set; only the particles, effect and sound need one.
    shot.Detonated(place);
    if (!shot.Set)
        return;
    ParticleManager::Emit(shot.Set->ExplosionParticle, {.Position = place});
    IntegratedEffect::Emit(shot.Set->ExplosionEffect, {.Position = place});
    SoundManager::PlayEvent(shot.Set->ExplosionSound, SoundPosition::Fix(place));
}

void ProjectileController::OnRemoved() {
    ForceRemovUnfiredArrow();
    std::erase_if(_projectileList, [](const std::shared_ptr<Projectile>& shot) {
        // Nothing is flown or detonated here; IsOver alone decides what goes.
        if (!IsOver(*shot))
            return false;
        if (shot->Arrow)
            engine::Destroy(*shot->Arrow);
        return true;
    });
}
