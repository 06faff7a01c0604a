#pragma once

#include <string>

#include "engine/ui/TouchHandler.h"
#include "shared/Battle.h"
#include "uikit/AnimationWidget.h"

namespace engine::ui {
class Sprite;
}
namespace Logic::Combat {
struct Action;
}
class GlitteringDots;
class ItemIconTex;
class ReservedTweenScale;

// One action of the player in a fight: what it is, whether it is ready, and whether it comes next.
class ActionButton : public AnimationWidget, public engine::ui::TouchHandler {
public:
    using Action = Logic::Combat::Action;
    using ActionGroup = Shared::Battle::ActionGroup;
    using ActionState = Shared::Battle::ActionState;

    // The colours of a state.
    struct Look {
        engine::Color Icon;
        engine::Color Border;
        engine::Color Background;
        REFLECTED
    };

    engine::Signal<ActionButton&> Clicked;
    engine::Signal<ActionButton&, bool> Pressed;  // and released

    void SetAction(const Action& action);
    const std::string& Id() const { return _id; }  // of its action; empty for none
    bool IsAutoAction() const { return _group == ActionGroup::Normal; }
    ActionState CurState() const { return _curState; }
    void SetCurState(ActionState state);
    bool IsClickable() const { return _curState == ActionState::Activated && !_reserved; }
    void Hide();

    // Server times. It is ready again at the end of the first, and strikes again by itself at the end of the second.
    void SetDeactiveTime(double since, double until);
    void UpdateAttackCoolTime(double until);
    bool IsAttackCoolingDown() const { return _attackCoolTimeBeginAt > 0 && _attackCoolTimeEndAt > 0; }

    bool Reserved() const { return _reserved; }
    void PlayOrStopReservedAnim(bool reserved);
    void PlayStartAnim(float delay);  // once, until it is hidden
    void Shake();                     // it can't be done

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;
    void OnClick() override;
    void OnPress(bool isDown) override;

    REFLECTED_COMPONENT(ActionButton)

private:
    void UpdateButtonState();
    void SetLook(const Look& look);
    engine::Color ActionGroupColor() const;
    void SetBorderTween(const engine::Color& before);
    void PlayExecutionEffect();
    void ProcessCooltime();
    float AttackCoolRatio();

    engine::Ref<engine::ui::Sprite> _background;
    engine::Ref<engine::ui::Sprite> _border;
    engine::Ref<engine::ui::Sprite> _cooltime;  // covers what is still to wait
    engine::Ref<engine::ui::Sprite> _icon;
    engine::Ref<ItemIconTex> _weaponIcon;  // of the attack that repeats by itself
    engine::Ref<engine::ui::Sprite> _attackCoolTimeGauge;
    engine::Ref<engine::SceneObject> _sealedIcon;  // not learned
    engine::Ref<AnimationWidget> _executeEffect;   // flashes when it is done
    engine::Ref<GlitteringDots> _reservedEffect;
    engine::Ref<engine::ui::Sprite> _autoActionEffect;  // around the attack that repeats by itself
    engine::Ref<ReservedTweenScale> _reservedPulse;
    Look _notLearned;
    Look _grayed;
    Look _cooltimed;
    Look _activated;
    Look _reservedLook;
    engine::Color _guardActionColor{0.8f, 1, 0.8f, 1};
    engine::Color _activeActionColor{1, 1, 0.8f, 1};
    engine::Color _tackleActionColor{0.8f, 0.8f, 1, 1};
    engine::Color _additionalActionColor{0.8f, 0.8f, 1, 1};

    std::string _id;
    ActionGroup _group = ActionGroup::Invalid;
    ActionState _curState = ActionState::Invalid;
    ActionState _prevTickState = ActionState::Invalid;
    int _enableFrame = 0;
    bool _reserved = false;
    bool _startAnimPlayed = false;
    bool _isCooltime = false;
    double _deactiveTimeSince = 0;
    double _deactiveTimeUntil = 0;
    double _attackCoolTimeBeginAt = -1;  // -1 for none
    double _attackCoolTimeEndAt = -1;
};
