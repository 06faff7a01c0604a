#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "core/CoroutineBinder.h"
#include "core/Gauge.h"
#include "creatures/StateBasedAI.h"
#include "engine/events/Signal.h"

namespace Messages {
struct Movement;
}
namespace Utils {
struct CollisionParam;
}
class AnimalBehavior;
class CharacterBehavior;
class VehiclePet;

enum class PetState {
    Invalid = -1,
    SpawnInCage,
    RoamingInCage,
    IdleInCage,
    SpawnNearMaster,
    Normal,
    Chase,
    Idle,
    Riding,
    Return,
    EatOut,
    Battle,
    Dead,
};

// How a tamed animal keeps its master company. The server says that it exists, whose it is, how hungry it is and how it
// fights; where it walks in between is up to each client.
//
// Its operations stand in two files: what it does (PetAI.cpp) and the ways that it walks (PetWays.cpp).
class PetAI : public StateBasedAI<PetState> {
public:
    using State = PetState;
    enum class HungryState { Good = 0, NoBattle = 1, NoRide = 2 };

    static engine::Signal<PetAI&> Placed;  // it has its place in the world
    static engine::Signal<PetAI&> Gone;

    bool InCage = false;
    std::uint16_t AnimalEntityType = 0;  // what kind of animal it is
    HungryState Hungry = HungryState::Good;

    // `minArea` and `maxArea` are the corners of its cage, if it lives in one.
    void Init(std::uint16_t animalEntityType, bool inCage, const Vec3& minArea, const Vec3& maxArea, GaugePtr hungry);
    void SetMaster(engine::SceneObject* master, bool isRiding);
    void SetHungryGauge(GaugePtr hungry);

    AnimalBehavior& TargetAnimal() const;
    std::string OwnerName() const;
    bool IsRidingState() const { return CurState() == State::Riding; }
    bool IsReturning() const { return CurState() == State::Return; }
    bool IsMyMaster(const engine::SceneObject* object) const { return Master() == object; }

    // What happens to it.
    void BeginRide();
    void EndRide();
    void Return();  // it runs home, and is gone
    void EatOut() { SetCurState(State::EatOut); }
    void BattleBegin();
    void BattleEnd() { SetCurState(State::Normal); }

    // Where it goes to.
    Vec3 CalcChasePosition(const engine::SceneObject& master) const;  // a place of its own in the fan before him
    void Locate(const Vec3& newPos, bool randomYaw);

    void OnDestroy() override;

    REFLECTED_COMPONENT(PetAI)

protected:
    void DefineStates() override;
    void OnAwake() override;
    engine::Routine OnStart() override;
    bool IsTerminalState(State state) const override { return state == State::Return || state == State::Dead; }

private:
    const VehiclePet& Vehicle() const;
    float MoveSpeed() const;
    bool NeedToChaseMaster() const;
    void CrossFade(const std::string& motion, bool loop = true);
    void SetServerMoves(bool areServers);
    void RemovePet();

    void UpdateHungryState();
    engine::Routine CoUpdateHungry();
    void OnSurvivalGaugeUpdated(CharacterBehavior& body);
    void OnSurvivalGaugeInitialized(CharacterBehavior& body);
    engine::Routine SpawnAlreadyDead();
    void MovementProcessed(const Messages::Movement& movement);
    void PutMealDown();
    void TakeMealAway();

    engine::Routine CoPlayMotion(std::string motion, float length, float playbackRate,
                                 std::function<bool()> isOver = {});
    engine::Routine SpawnInCageDoing();
    engine::Routine IdleInCageDoing();
    engine::Routine NormalDoing();
    engine::Routine IdleDoing();
    engine::Routine RidingDoing();
    engine::Routine EatOutDoing();
    engine::Routine BattleDoing();
    engine::Routine DeadDoing();

    engine::Routine SpawnNearMasterDoing();
    engine::Routine StepAside();
    engine::Routine ChaseDoing();
    engine::Routine ReturnDoing();
    engine::Routine RoamingInCageDoing();
    Vec3 CalcRoamingPositionInCage() const;
    void TurnTowards(const Vec3& direction);
    Utils::CollisionParam BodyAt(const Vec3& position, const Vec3& delta) const;
    Vec3 ProcessCollisionWithSliding(const Vec3& beginPos, const Vec3& delta) const;

    static inline int _globalPosIndex = 0;

    int _myPosIndex = 0;  // its place among all pets
    Vec3 _minArea{0}, _maxArea{0};
    engine::Ref<engine::SceneObject> _mealProp;
    bool _isInitiallyLocated = false;
    bool _isOverMaster = false;  // who has just got off
    CoroutineBinder _binder;
    GaugePtr _hungryGauge;
    double _latestMovementEndTime = 0;  // of what the server has told, in its time
};
