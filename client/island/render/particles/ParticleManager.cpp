/*
 * Shows effects from pools, one pool for each path. Emit gives out an id with an entry in
 * _particles and shows the effect at once or when its template has loaded; the entry carries a
 * stop or actions that come in between. Show takes an instance, reused or new, puts it in place
 * and then runs the waiting actions. A pooled instance hidden with an object it followed is queued
 * by its ParticleHelper and goes back under its pool in the next OnFrame.
 */
#include "render/particles/ParticleManager.h"

#include <algorithm>

#include "assets/AssetBundleManager.h"
#include "engine/app/Time.h"
#include "engine/documents/Document.h"
#include "engine/log/Guarded.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Transform.h"
#include "engine/render/ParticleSystem.h"
#include "render/MainCamera.h"
#include "render/particles/ChasingParticleUpdater.h"
#include "render/particles/ParticleController.h"
#include "render/particles/ParticleType.h"

using engine::SceneObject;
using engine::Vec3;

REFLECT(ParticleType, Path)
REFLECT_COMPONENT(ParticleManager, engine::Component, FIELDS(), CALLS())

// An emission on its way. What it refers to may be gone when its template arrives.
struct ParticleManager::Request {
    int Id;
    ParticleEmitParam Param;
    engine::Ref<SceneObject> FollowingParent;
    engine::Ref<SceneObject> ChasingTarget;

    // The raw pointers in Param only tell whether there was a parent or target, and must not be
    // followed; the Refs tell whether it still exists.
    bool IsOrphaned() const {
        return (Param.FollowingParent && !FollowingParent) || (Param.ChasingTarget && !ChasingTarget);
    }
};

void ParticleManager::OnAwake() {
    constexpr unsigned Ripples = 30;
    SetPoolSize("Particle/FX_WaterRipple_standing_ancora_s.prefab", Ripples);
    SetPoolSize("Particle/FX_WaterRipple_standing_ancora.prefab", Ripples);
    if (MainCamera::HasInstance())
        _camForward = MainCamera::Instance()->Place().Forward();
}

int ParticleManager::Emit(std::string_view path, const ParticleEmitParam& param) {
    ParticleManager* manager = path.empty() ? nullptr : Instance();
    return manager ? manager->EmitParticle(path, param) : Invalid;
}

ParticleManager::ParticlePool& ParticleManager::GetOrCreateParticlePool(std::string_view path) {
    if (const auto found = _particlePoolDict.find(path); found != _particlePoolDict.end())
        return *found->second;
    // Loading callbacks keep a reference to the pool, so it must not move or be removed while they
    // wait.
    auto& pool = _particlePoolDict[std::string(path)] = std::make_unique<ParticlePool>();
    pool->Path = path;
    pool->Parent = &Object().Owner().Create(std::string(path), &Object());
    return *pool;
}

void ParticleManager::SetPoolSize(std::string_view path, unsigned count) {
    GetOrCreateParticlePool(path).MaxCount = count;
}

int ParticleManager::EmitParticle(std::string_view path, const ParticleEmitParam& param) {
    ParticlePool& pool = GetOrCreateParticlePool(path);
    const Request request{_nextId++, param, param.FollowingParent, param.ChasingTarget};
    // Creates the entry as NotYetLoaded. Show takes a missing entry for a cancelled effect, so
    // this must come before it.
    _particles[request.Id];
    if (pool.Prefab) {
        Show(pool, request);
        return request.Id;
    }
    AssetBundleManager::RequestAsset<engine::Document>(
        *this, path, [this, &pool, request](const std::shared_ptr<engine::Document>& prefab) {
            if (!prefab)
                return;
            pool.Prefab = prefab;
            Show(pool, request);
        });
    return request.Id;
}

void ParticleManager::Show(ParticlePool& pool, const Request& request) {
    const auto entry = _particles.find(request.Id);
    if (entry == _particles.end())
        return;
    if (entry->second.Status == ParticleObject::LoadingStatus::WillBeStopped || request.IsOrphaned()) {
        _particles.erase(entry);
        return;
    }
    SceneObject& particle = TakeInstance(pool, request);
    PutInPlace(particle, request);
    ParticleObject& object = _particles[request.Id];
    object.Particle = &particle;
    object.Status = ParticleObject::LoadingStatus::Loaded;
    // The list is moved out first, since an action may stop this very effect and so erase the
    // entry that held it.
    engine::CallAll(std::exchange(object.Loaded, {}), particle);
}

SceneObject& ParticleManager::TakeInstance(ParticlePool& pool, const Request& request) {
    // Such an instance gets no ParticleHelper and no slot here, so Stop destroys it even when not
    // asked to be immediate.
    if (!request.Param.Reusable)
        return pool.Prefab->Build();
    // The reference points into the pool's vector and holds only until another slot is added.
    auto& slot = TakeSlot(pool, request.Param.Limit);
    if (!slot.Helper) {
        slot.Helper = &pool.Prefab->Build(pool.Parent.Get()).AddComponent<ParticleHelper>();
        slot.Helper->Pool = pool.Parent;
    }
    ParticleHelper& helper = *slot.Helper;
    // A helper waiting for its return counts as free and can be taken before OnFrame; left in the
    // queue, it would be stopped there in the middle of its new effect.
    std::erase(_disabledParticles, &helper);
    helper.WillBeReturn = false;
    helper.Object().SetParent(pool.Parent.Get(), false);
    // The former id is forgotten, so that a late Stop with it can't end the new effect. A fresh
    // helper has id 0, which no entry uses.
    _particles.erase(helper.Id);
    helper.Id = request.Id;
    slot.LastUsedTime = engine::Time::Now;
    helper.Play();
    return helper.Object();
}

// The first that rests. Where there may be no more of them, else the one that began longest ago.
ParticleManager::ParticlePool::PooledParticle& ParticleManager::TakeSlot(ParticlePool& pool, bool limit) {
    auto& slots = pool.PooledParticles;
    const auto free =
        std::ranges::find_if(slots, [](const auto& slot) { return !slot.Helper || !slot.Helper->IsAlive(); });
    if (free != slots.end())
        return *free;
    // With MaxCount 10 and ten living effects, an eleventh takes over the slot with the smallest
    // LastUsedTime; without limit, or with MaxCount 0, an eleventh slot is added.
    if (limit && pool.MaxCount != 0 && slots.size() >= pool.MaxCount)
        return *std::ranges::min_element(slots, {}, &ParticlePool::PooledParticle::LastUsedTime);
    return slots.emplace_back();
}

void ParticleManager::PutInPlace(SceneObject& particle, const Request& request) const {
    const ParticleEmitParam& param = request.Param;
    SceneObject* parent = request.FollowingParent.Get();
    engine::Transform& place = particle.Place();
    if (request.ChasingTarget) {
        // The parent comes first, because Chase places the effect at once and turns Position, here
        // an offset, by the parent's rotation.
        particle.SetParent(parent, false);
        auto* updater = particle.Get<ChasingParticleUpdater>();
        (updater ? *updater : particle.AddComponent<ChasingParticleUpdater>())
            .Chase(*request.ChasingTarget, param.Position, param.GroundDecal);
        place.SetLocalRotation(param.Rotation);
    } else {
        Vec3 position = param.Position;
        if (!particle.Get<ParticleController>()) {  // that knows its own height
            if (param.GroundDecal)
                position.y = GroundHeight;
            else if (param.ComeForwardToCamera)
                position -= _camForward * ForwardDistance;
        }
        if (parent) {
            particle.SetParent(parent, false);
            place.SetLocalRotation(param.Rotation);
        } else {
            place.SetRotation(param.Rotation);
        }
        // Under a parent at (10, 0, 0) that is neither turned nor scaled, a position of (1, 0, 0)
        // lands at x = 11 if local and at x = 1 if not.
        if (parent && param.UseLocalPosition)
            place.SetLocalPosition(position);
        else
            place.SetPosition(position);
    }
    if (param.Scale != Vec3(0))
        place.SetLocalScale(param.Scale);
}

void ParticleManager::Stop(int id, bool immediately) {
    ParticleManager* manager = HasInstance() ? Instance() : nullptr;
    const auto found = manager ? manager->_particles.find(id) : std::map<int, ParticleObject>::iterator();
    if (!manager || found == manager->_particles.end())
        return;
    ParticleObject& object = found->second;
    // Show finds this mark when the template arrives and drops the entry.
    if (object.Status != ParticleObject::LoadingStatus::Loaded) {
        object.Status = ParticleObject::LoadingStatus::WillBeStopped;
        return;
    }
    // Kept before the entry is erased. The entry goes before the helper stops, since that can lead
    // through OnDisable to ReturnLater, which erases by id as well.
    const engine::Ref<SceneObject> particle = object.Particle;
    manager->_particles.erase(found);
    if (!particle)
        return;
    if (auto* helper = particle->Get<ParticleHelper>())
        helper->Stop(immediately);
    else
        engine::Destroy(*particle);
}

void ParticleManager::Cache(std::string_view path) {
    ParticleManager* manager = HasInstance() && !path.empty() ? Instance() : nullptr;
    if (!manager || !manager->_cached.emplace(path).second)
        return;
    ParticlePool& pool = manager->GetOrCreateParticlePool(path);
    if (!pool.Prefab)
        AssetBundleManager::RequestAsset<engine::Document>(*manager, path,
                                                           [&pool](const auto& prefab) { pool.Prefab = prefab; });
}

SceneObject* ParticleManager::GetParticleIfLoaded(int id) const {
    const auto found = _particles.find(id);
    return found == _particles.end() ? nullptr : found->second.Particle.Get();
}

bool ParticleManager::IsShownOrExpected(int id) const {
    const auto found = _particles.find(id);
    return found != _particles.end() &&
           (found->second.Particle || found->second.Status == ParticleObject::LoadingStatus::NotYetLoaded);
}

void ParticleManager::RegisterAction(int id, std::function<void(SceneObject&)> action) {
    const auto found = _particles.find(id);
    if (found == _particles.end())
        return;
    // An effect that is there gets the action at once; for one stopped while loading, or gone
    // since, the action is dropped.
    if (SceneObject* particle = found->second.Particle.Get())
        action(*particle);
    else if (found->second.Status == ParticleObject::LoadingStatus::NotYetLoaded)
        found->second.Loaded.push_back(std::move(action));
}

// It was hidden together with what it followed. It can't change its parent at this moment.
void ParticleManager::ReturnLater(ParticleHelper& helper) {
    helper.WillBeReturn = true;
    _particles.erase(helper.Id);
    _disabledParticles.push_back(&helper);
}

void ParticleManager::OnFrame() {
    for (const auto& helper : std::exchange(_disabledParticles, {})) {
        if (!helper)
            continue;
        helper->WillBeReturn = false;
        helper->Object().SetParent(helper->Pool.Get(), false);
        // Away from the hidden parent it would be active again, so it is switched off itself. Its
        // parent is the pool by now, so OnDisable doesn't queue it anew.
        helper->Stop(true);
    }
}

engine::ParticleSystem* ParticleHelper::Particles() const {
    return Object().Get<engine::ParticleSystem>();
}

bool ParticleHelper::IsAlive() const {
    return !WillBeReturn && Object().IsActive() && (!Particles() || Particles()->IsAlive());
}

void ParticleHelper::Play() {
    Object().SetActive(true);
    if (engine::ParticleSystem* particles = Particles())
        particles->Play();
}

void ParticleHelper::Stop(bool immediately) {
    if (immediately || !Particles())
        Object().SetActive(false);
    else
        Particles()->Stop();
}

void ParticleHelper::OnDisable() {
    // A helper switched off under its pool needs no return; one below a followed object does,
    // whether that object was hidden or Stop switched the effect off.
    if (Object().Parent() != Pool.Get() && ParticleManager::HasInstance())
        ParticleManager::Instance()->ReturnLater(*this);
}
