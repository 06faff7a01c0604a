#pragma once

#include "engine/objects/Component.h"
#include "player/fights/DamageableEntity.h"

namespace engine::ui {
class Label;
}
class HyperGaugeViewer;
class TargetPortrait;

// Name, face and life of the player's target.
class TargetWidget : public engine::Component {
public:
    void SetTarget(const DamageableEntityPtr& target);  // null hides it

    void OnLateFrame() override;

    REFLECTED_COMPONENT(TargetWidget)

private:
    void ShowName(std::string_view name, int level);
    void UpdateTargetLifeGage();

    engine::Ref<HyperGaugeViewer> _targetHp;
    engine::Ref<engine::ui::Label> _targetName;
    engine::Ref<TargetPortrait> _targetPortrait;
    DamageableEntityPtr _target;
    GaugePtr _life;  // as it is drawn
};
