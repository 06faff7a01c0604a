#pragma once

#include <string>

#include "creatures/StateBasedAI.h"

namespace Messages {
struct Damage;
}
namespace engine::ui {
class TweenScale;
}
class AnimalBehavior;

enum class PrologueRaptorState {
    Invalid = -1,
    WaitForBattleBegin,
    WaitForPreparePlayer,
    Normal,
    Chase,
    Flinch,
    Groggy,
    Blow,
    Leap,
    Roaming,
    Dead,
};

// The raptor in the train. It decides for itself, for there is no server: it circles, leaps at the player, and can be
// hurt. It also shows him which button helps.
class PrologueAIRaptor : public StateBasedAI<PrologueRaptorState> {
public:
    using State = PrologueRaptorState;
    static constexpr const char* FakeEntityId = "666";

    void SetAiActivated() { SetCurState(State::WaitForPreparePlayer); }
    void OnTakeDamage(const Messages::Damage& damage, bool isDead);
    Vec3 ClampPos(const Vec3& position) const;  // to where the fight takes place

    REFLECTED_COMPONENT(PrologueAIRaptor)

protected:
    void DefineStates() override;
    engine::Routine OnStart() override;
    engine::Routine OnBeforeDoingState() override;
    bool IsAIEnded() const override { return _isDeadPhase; }
    bool IsTerminalState(State state) const override { return state == State::Dead; }

private:
    AnimalBehavior& TargetAnimal();
    engine::SceneObject* Victim() const;  // the player; null while there is none
    Vec3 ToVictim() const;                // along the ground
    void DecideToAttack();                // or to roam
    void Turn(const Vec3& way);
    void Step(const Vec3& way, float speed);
    void Slide(const Vec3& to, float duration);
    float CurrentClipLength();

    engine::Routine Decide();
    engine::Routine ChaseDoing();
    engine::Routine RoamingDoing();
    engine::Routine LeapDoing();
    engine::Routine GroggyDoing();
    engine::Routine WaitForClip(State next);
    void OnBlow();
    void OnDead();
    void BeginFinalCutScene();
    void MakeDamageToPlayer();

    void PinRootBone(bool isPinned);
    void ShowStrongAttackHelper(bool isShow);
    static void Pulse(const char* button, bool isOn);

    float _attackCoolTime = 4, _engageDistance = 300, _offenseRatio = 0.8f;
    float _hitRatio = 0.5f, _criticalRatio = 0.1f;
    float _roamingRadiusFromPlayer = 500, _maxLeapDist = 500;
    float _groggyTime = 7, _playTrexCutSceneDelay = 1, _deadYaw = -90;
    Vec3 _minArea{0}, _maxArea{0};  // it stays in there
    Vec3 _deadDestPos{0};

    float _attackCoolTimeEnd = 0;
    int _curGroggy = 100;  // below 0 the next blow stuns it
    bool _isDeadPhase = false;
    bool _threatedFlagForGuide = false;
};
