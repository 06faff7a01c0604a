#pragma once

#include <string>

#include "creatures/StateBasedAI.h"

class AnimalBehavior;

enum class KState { Invalid = -1, Normal, Chase, Run };

// The guide K on foot: he comes running, stays near the player, and runs back to where he came from. No server knows
// him.
class NpcAIK : public StateBasedAI<KState> {
public:
    using State = KState;

    void EventRun() { SetCurState(State::Run); }  // he leaves

    REFLECTED_COMPONENT(NpcAIK)

protected:
    void DefineStates() override;
    engine::Routine OnStart() override;
    engine::Routine OnBeforeDoingState() override;

private:
    AnimalBehavior& TargetAnimal() const;
    void CrossFade(const std::string& motion);
    engine::Routine NormalDoing();
    engine::Routine ChaseDoing();
    engine::Routine RunDoing();
    bool StepTowards(const Vec3& goal, float seconds);  // false once he is near

    std::string _standMotion = "F_Barehand_Stand";
    std::string _moveMotion = "F_Barehand_Run";
    float _engageDistance = 450;
    float _moveSpeed = 500;
    float _appearDiatanceFromPlayer = 1000;

    Vec3 _initialPos{0};
    engine::Ref<engine::SceneObject> _victim;
};
