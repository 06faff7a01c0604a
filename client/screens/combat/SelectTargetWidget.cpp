/*
 * Shows face and life of one entity with a button to fight it and one to cancel. Set opens or
 * hides the widget, and OnFrame keeps it current and hides it once the entity is gone or dead.
 * Either button hides it before its signal goes out.
 */
#include "combat/SelectTargetWidget.h"

#include "combat/CombatSystem.h"
#include "combat/TargetPortrait.h"
#include "engine/objects/ReflectComponent.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextureWidget.h"
#include "text/T.h"
#include "uikit/SelectableButton.h"

using L10N::T;

REFLECT_COMPONENT(SelectTargetWidget, engine::Component,
                  FIELDS(_portraitTexture, _portraitSprite, _gaugeUpper, _changeTargetButton, _cancelButton), CALLS())

void SelectTargetWidget::OnCreate() {
    _changeTargetButton->Clicked.Add(*this, [this] {
        // Set(nullptr) clears _entity, so the choice is kept aside for the signal. Hiding first
        // also lets a handler call Set with somebody new without having that undone.
        const DamageableEntityPtr chosen = _entity;
        Set(nullptr);
        ChangeTargetClicked(chosen);
    });
    _cancelButton->Clicked.Add(*this, [this] {
        Set(nullptr);
        CancelClicked();
    });
}

void SelectTargetWidget::Set(const DamageableEntityPtr& entity) {
    const bool isShown = IsHere(entity);
    _entity = isShown ? entity : nullptr;
    Object().SetActive(isShown);
    if (!isShown)
        return;
    TargetPortrait::ShowFace(*entity, *_portraitTexture, *_portraitSprite);
    // Fills label and gauge at once instead of a frame later. For a dead entity this hides the
    // widget again.
    OnFrame();
}

void SelectTargetWidget::OnFrame() {
    if (!IsHere(_entity) || !_entity->IsAlive())
        return Set(nullptr);
    _changeTargetButton->SetText(CombatSystem::Instance().CombatMode() ? T::_("타겟 변경") : T::_("전투 시작"));
    if (const GaugePtr life = _entity->GetLife())
        _gaugeUpper->SetFillAmount(life->Ratio());
}
