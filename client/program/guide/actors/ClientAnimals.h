#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "messages/entities/Movement.h"
#include "sound/SoundTypes.h"
#include "world/StaticObjectPool.h"

namespace engine {
class Document;
}
class AnimalBehavior;

// Lets an animal of a scene, which no server knows, show what it can and roam about its place. Its ways are made here
// in the form in which the server would send them.
class ClientAnimalActor : public engine::Component, public NotPooled {
public:
    using Vec3 = engine::Vec3;

    struct MotionCandidate {
        std::string Name;
        float Time = 0;  // seconds for which it is repeated; 0 for once
        float Weight = 1;
        REFLECTED
    };

    bool HasBasePosition = false;
    Vec3 BasePosition{0};  // where it belongs: it stays around there
    float BaseYaw = 0;

    void MoveTo(const std::vector<Vec3>& moveTarget);  // one after the other
    bool HasMovingPath() const;
    void Suicide();  // it fades out

    // A walk in steps of half a second: it slows down as long as it turns.
    std::vector<Messages::Location> GeneratePath(const Vec3& start, float yaw, double time, const Vec3& goal) const;

    void OnCreate() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(ClientAnimalActor)

private:
    AnimalBehavior& Body() const;
    void TakeBasePosition();
    void DoRandomAction();
    void Wander();
    Messages::Movement GenerateMovement(const Vec3& start, float yaw, double time, const Vec3& goal) const;

    std::vector<MotionCandidate> _motionList;
    float _wanderRadius = 500;
    std::string _movingMotion;
    float _movingSpeed = 100;
    float _rotateSpeed = 100;   // degrees a second
    float _nextActionTime = 0;  // -1 when it has done enough
};

// Animals that pass by: each appears at its time, walks the whole way and is gone.
class ClientAnimalGroup : public engine::Component {
public:
    struct SpawnInfo {
        engine::Ref<engine::SceneObject> Transform;
        float SpawnTime = 0;  // seconds after the first step
        REFLECTED
    };

    void Play();  // once; scenes call it

    void OnCreate() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(ClientAnimalGroup)

private:
    engine::Routine CoSpawn();
    void Spawn(const SpawnInfo& info);

    std::string _spawnPrefabName;
    std::vector<SpawnInfo> _spawnList;
    std::vector<engine::Ref<engine::SceneObject>> _moveList;
    float _moveRandomRadius = 0;
    AudioClipType _spawnSound;

    std::shared_ptr<engine::Document> _cachedPrefab;
    bool _isPlayed = false;
    std::vector<engine::Ref<ClientAnimalActor>> _animals;
};
