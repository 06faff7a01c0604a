#pragma once

#include "ui/UIBase.h"

class AnimationWidget;
class BattleStateEffect;
class ModeButton;

// The frame around a fight: bands at the edges of the screen that tell how it stands, and the buttons to begin or end
// it.
class CombatEffect : public UIBase {
public:
    void OnFirstFrame() override;

    REFLECTED_COMPONENT(CombatEffect)

private:
    void UpdateState();
    void UpdateButtonState();

    engine::Ref<AnimationWidget> _frame;
    engine::Ref<ModeButton> _combatButton;
    engine::Ref<BattleStateEffect> _stateEffect;
    bool _showEffect = false;
};
