#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "core/KSingleton.h"
#include "engine/math/Vectors.h"

namespace engine {
class Document;
class ParticleSystem;
}

// Shows the particle effects of the world, by the paths of their templates. Effects are used again; one that has to be
// loaded first appears as soon as it is there. The id that comes back stops it.
//
//   _dust = ParticleManager::Emit("Particle/FX_Dust_01.prefab", {.Position = Place().Position()});
//   ParticleManager::Stop(_dust, false);
class ParticleManager : public KSingleton<ParticleManager> {
public:
    static constexpr int Invalid = 0;
    static constexpr float GroundHeight = 5;       // of effects that lie on the ground
    static constexpr float ForwardDistance = 500;  // of those that come towards the camera

    struct ParticleEmitParam {
        engine::Vec3 Position{0};
        engine::Quat Rotation{1, 0, 0, 0};
        engine::Vec3 Scale{0};  // zero keeps that of the template
        engine::SceneObject* FollowingParent = nullptr;
        bool UseLocalPosition = false;
        bool ComeForwardToCamera = false;
        bool GroundDecal = false;
        engine::SceneObject* ChasingTarget = nullptr;  // stays `Position` away from it, turned like the parent
        bool Reusable = true;
        bool Limit = true;  // when there are many, the oldest begins anew
    };

    static int Emit(std::string_view path, const ParticleEmitParam& param);  // 0 for an empty path
    static void Stop(int id, bool immediately);                              // else its living particles play out
    static void Cache(std::string_view path);                                // loads the template ahead

    void SetPoolSize(std::string_view path, unsigned count);  // 0 for any number
    engine::SceneObject* GetParticleIfLoaded(int id) const;
    bool IsShownOrExpected(int id) const;  // false once it was stopped, or is gone with what it followed
    void RegisterAction(int id, std::function<void(engine::SceneObject&)> action);  // now, or as soon as it is there

    void OnFrame() override;

    REFLECTED_COMPONENT(ParticleManager)

protected:
    void OnAwake() override;

private:
    friend class ParticleHelper;

    struct ParticlePool {
        std::string Path;
        engine::Ref<engine::SceneObject> Parent;  // of those that rest
        std::shared_ptr<engine::Document> Prefab;
        struct PooledParticle {
            float LastUsedTime = 0;
            engine::Ref<class ParticleHelper> Helper;
        };
        std::vector<PooledParticle> PooledParticles;
        unsigned MaxCount = 10;
    };
    struct ParticleObject {
        enum class LoadingStatus { NotYetLoaded, WillBeStopped, Loaded };
        LoadingStatus Status = LoadingStatus::NotYetLoaded;
        engine::Ref<engine::SceneObject> Particle;
        std::vector<std::function<void(engine::SceneObject&)>> Loaded;
    };
    struct Request;

    ParticlePool& GetOrCreateParticlePool(std::string_view path);
    int EmitParticle(std::string_view path, const ParticleEmitParam& param);
    void Show(ParticlePool& pool, const Request& request);
    engine::SceneObject& TakeInstance(ParticlePool& pool, const Request& request);
    ParticlePool::PooledParticle& TakeSlot(ParticlePool& pool, bool limit);
    void PutInPlace(engine::SceneObject& particle, const Request& request) const;
    void ReturnLater(ParticleHelper& helper);

    std::map<std::string, std::unique_ptr<ParticlePool>, std::less<>> _particlePoolDict;
    std::vector<engine::Ref<ParticleHelper>> _disabledParticles;
    std::map<int, ParticleObject> _particles;
    std::set<std::string, std::less<>> _cached;
    engine::Vec3 _camForward{0, 0, 1};
    static inline int _nextId = 1;
};

// On each instance of a pool.
class ParticleHelper : public engine::Component {
public:
    int Id = ParticleManager::Invalid;  // for which it plays
    engine::Ref<engine::SceneObject> Pool;
    bool WillBeReturn = false;

    bool IsAlive() const;
    void Play();
    void Stop(bool immediately);

    void OnDisable() override;

private:
    engine::ParticleSystem* Particles() const;
};
