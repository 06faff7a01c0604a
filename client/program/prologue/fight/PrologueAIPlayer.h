#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"
#include "engine/types/OrderedMap.h"
#include "shared/Battle.h"

namespace Messages {
struct Damage;
}
class AnimalBehavior;
class CharacterBehavior;
class PrologueConnectionHook;

// Fights the prologue's raptor for the player, as the server does it later: it keeps its distance until he has learned
// to dodge, closes in and strikes, and does what he asks for with his buttons.
class PrologueAIPlayer : public engine::Component {
public:
    using Vec3 = engine::Vec3;
    static constexpr const char* DodgeActionSetName = "onehand_dodge_set";
    static constexpr int StrongAttackCountGoal = 2;

    enum class EfxType { Invalid, Attack, Defense, Util };
    REFLECTED_MEMBER_ENUM(EfxType)
    struct ActionInfo {
        bool IsAutoAction = false;
        std::string ActionId;
        EfxType Type = EfxType::Invalid;
    };
    static const engine::OrderedMap<std::string, ActionInfo>& ActionSets();

    // From the one who answers in the server's place.
    void SetConnectionHook(PrologueConnectionHook& hook);
    void BattleEntered(AnimalBehavior& enemy);
    void BattleExited() { _battleMode = false; }
    void BattleReserveAction(const std::string& actionSetId);
    void BattleReserveMove(const Vec3& position);

    void MakeDamageToDino(CharacterBehavior& character, Shared::Battle::BodyPart part, std::string_view animKeyName);
    void ReceiveDamage(const Messages::Damage& damage);  // every blow of the raptor, before it counts
    bool IsDodgeable() const;                            // a blow misses now
    void SetAtackable(bool isAttackable) { _isAttackable = isAttackable; }
    void GetScared();
    void DebugResetBattleCounter(int count) { _strongAttackCount = count; }

    void OnFrame() override;

    REFLECTED_COMPONENT(PrologueAIPlayer)

private:
    void OnTakenDamage(CharacterBehavior* attacker, const Messages::Damage& damage);
    bool IsInRange(float distance) const;
    bool IsLastAttack() const { return _strongAttackCount == 1; }
    void Chase();
    void Swing(const std::string& motion);
    void ReserveDodge();
    void EndDodge();
    static float GetClipLength(const std::string& motion);
    static void SetNextGuideLater(const char* step);

    float _scaredPlayerMoveSpeed = 150, _battleMoveSpeed = 260;
    float _attackCoolTime = 4;
    float _hitRatio = 0.7f, _strongAttackHitRatio = 0.9f;
    std::string _defaultAttackClipName = "Prologue_Twohand_Attack_A";
    std::string _dodgeClipName = "Novice_Dodge";

    engine::Ref<PrologueConnectionHook> _connectionHook;
    engine::Ref<AnimalBehavior> _enemy;
    engine::Ref<CharacterBehavior> _self;  // whose wounds are heard
    bool _battleMode = false;
    Vec3 _moveToPos{0};  // the player has asked for it; the origin for none
    float _lastMoveReserveTime = 0;
    std::string _nextActionSetId, _nextActionMotion;
    float _attackCoolTimeEnd = -1;
    float _lastUpdateTime = 0;
    float _nextScheduleTime = 0;  // it is busy until then
    float _dodgeReserveTimeBegin = 0, _dodgeReserveTimeEnd = 0;
    bool _isDodgeReserved = false;  // its button can't be pressed
    int _dodgeCount = 0;
    bool _dodgeGuideCompleted = false;
    bool _isAttackable = false;
    int _normalAttackCount = 0, _strongAttackCount = 0;
};

// Before the fight: somebody behind a door is attacked, and the player sees it.
class AgentAttackedByRaptor : public engine::Component {
public:
    void OnFirstFrame() override;
    REFLECTED_COMPONENT(AgentAttackedByRaptor)

private:
    engine::Routine Play();

    std::string _targetDoorName = "Trigger_train_06_door_02";
};
