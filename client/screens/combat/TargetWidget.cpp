/*
 * Shows the name, portrait and life of the current target, and hides itself when there is none.
 * SetTarget fills it once for each new target; OnLateFrame then follows the life gauge and clears
 * the widget when the target is no longer here.
 */
#include "combat/TargetWidget.h"

#include "combat/TargetPortrait.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Label.h"
#include "hud/gauges/HyperGaugeViewer.h"
#include "player/PlayerBehavior.h"
#include "player/PlayerInfo.h"
#include "social/PlayerInfoManager.h"
#include "text/T.h"

REFLECT_COMPONENT(TargetWidget, engine::Component, FIELDS(_targetHp, _targetName, _targetPortrait), CALLS())

void TargetWidget::SetTarget(const DamageableEntityPtr& target) {
    const bool isShown = IsHere(target);
    if (isShown && IsSame(_target, target))
        return;
    _target = isShown ? target : nullptr;
    Object().SetActive(isShown);
    if (!isShown)
        return;
    if (target->Object()->Get<PlayerBehavior>()) {
        // The bare name stands in until the player's info brings the level. The callback checks
        // the target again, since another may have been chosen meanwhile.
        _targetName->SetText(target->GetName());
        PlayerInfoManager::AwaitPlayerInfo(target->GetEntityId(),
                                           [self = engine::Ref(this), target](const Player::PlayerInfo& player) {
                                               if (self && self->_target == target && player.Valid)
                                                   self->ShowName(player.Name, player.Level);
                                           });
    } else {
        ShowName(target->GetName(), target->GetLevel());
    }
    _targetPortrait->SetPortrait(target);
    // Forgetting the old gauge makes the update below pass false to Set, as for a first gauge; a
    // gauge replaced later on the same target passes true.
    _life = nullptr;
    UpdateTargetLifeGage();
    _targetHp->RemoveTrail();
}

void TargetWidget::ShowName(std::string_view name, int level) {
    _targetName->SetText(L10N::T::Format("{0} [E3494B]{1:lv:}[-]", name, level));
}

void TargetWidget::UpdateTargetLifeGage() {
    const GaugePtr life = _target->GetLife();
    // Set is called only when the target has another gauge than the one drawn, not in each frame.
    if (life && life != _life)
        _targetHp->Set(life, _life != nullptr, _target->GetGaugeScale());
    _life = life;
}

void TargetWidget::OnLateFrame() {
    if (IsHere(_target))
        UpdateTargetLifeGage();
    else
        SetTarget(nullptr);
}
