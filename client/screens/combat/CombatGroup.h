#pragma once

#include <optional>
#include <vector>

#include "combat/CombatSystem.h"
#include "player/fights/DamageableEntity.h"
#include "progression/todos/BesideToDos.h"
#include "render/particles/ParticleType.h"
#include "ui/UIBase.h"

namespace engine::ui {
class Label;
}
class CatapultStateWidget;
class ChaseSwitch;
class Inspectors;
class PolicySelector;
class SelectTargetWidget;
class TargetWidget;

namespace UI::Combat {

// The player's view of a battlefield: from farther away than usual, with plates over all who can fight. He taps enemies
// to fight them, and the ground to go there. It is there all the time and shows what suits its view.
//
// Its operations stand in two files: views, targets and touches (CombatGroup.cpp), and who is near (CombatTargets.cpp).
class CombatGroup : public UIBase {
public:
    enum class BattleViewMode {
        Normal,
        Preview,  // a look around before a fight
        Battle,
        Mount,  // from a catapult
    };

    engine::Signal<BattleViewMode> BattleZoomModeChanged;

    BattleViewMode BattleView() const { return _battleView; }
    void BattleZoomView(BattleViewMode mode);

    const DamageableEntityPtr& SelectedTarget() const { return _selectedTarget; }
    void SetSelectedTarget(DamageableEntityPtr target);  // tapped, but not chosen yet

    void OnFirstFrame() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(CombatGroup)

protected:
    void OnScreenResized() override;

private:
    using Entities = std::vector<DamageableEntityPtr>;

    void HideAllUI();
    void RefreshTargetWidget();
    void RefreshBattleZoomButton();
    void MoveCamera(BattleViewMode before);
    void OnChangeCombatMode(bool isCombat);
    void OnChangeCombatState(CombatSystem::State state);
    void OnTryOverZoom(float offset);

    void SelectTarget(DamageableEntityPtr target);  // whom the player fights
    void OnChangeTarget();
    void OnClickChangeTargetButton(const DamageableEntityPtr& entity);

    void OnScreenTouch(engine::SceneObject* touched);
    void OnScreenPress(engine::SceneObject* touched, bool press);
    void OnScreenDrag(engine::SceneObject* touched);
    void TouchScreenInBattle();
    DamageableEntityPtr FindTouched(const engine::Vec3& point) const;
    void TouchScreenInMount();
    static void ShowCatapultWarning(std::string_view text);
    void MoveToCursor(bool enable);
    void MoveTo(const engine::Vec3& position, bool force);
    void ShowMoveCursor(const engine::Vec3& position) const;

    void SetChaseMode(bool isChase, bool instant);

    void CheckKill();
    void FollowTarget();
    void FollowFinger();

    void UpdateNearTargets();
    void UpdateCombatModeTargets(const std::vector<engine::SceneObject*>& objects);
    static void Keep(Entities& entities, const std::vector<engine::SceneObject*>& objects);

    engine::Ref<TargetWidget> _targetWidget;
    engine::Ref<SelectTargetWidget> _selectTargetWidget;
    engine::Ref<CatapultStateWidget> _cataplutStateWidget;
    engine::Ref<engine::SceneObject> _battleZoomButton;
    engine::Ref<engine::SceneObject> _battleZoomIconAlert;  // enemies are near
    engine::Ref<Inspectors> _inspectors;
    engine::Ref<engine::SceneObject> _pressMoveCursorSprite;  // under a finger that chooses where to go
    engine::Ref<engine::ui::Label> _targetDebugLabel;
    ParticleType _selectEffect;        // stays under the target
    ParticleType _moveCursorParticle;  // where the player has sent himself
    engine::Ref<ChaseSwitch> _chaseToggleButton;
    engine::Ref<PolicySelector> _policySelector;

    BattleViewMode _battleView = BattleViewMode::Normal;
    int _selectParticleId = 0;
    DamageableEntityPtr _target;
    DamageableEntityPtr _selectedTarget;
    DamageableEntityPtr _lastKilledTarget;
    std::optional<float> _lastKilledAt;
    float _availableSendMoveRequestAt = 0;
    bool _moveToCursor = false;
    float _combatObjectUpdateAt = 0;
    Entities _enemies;
    Entities _allies;
    bool _isChase = true;  // else the player holds his place; kept from one battle to the next
    float _battleZoom = 0;
    float _prevZoom = 0;  // of the normal view
    BesideToDos _besideToDos;
};
}
