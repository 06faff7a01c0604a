#pragma once

#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "engine/objects/SceneObject.h"
#include "uikit/ListObjectPool.h"

class IStatusEffectSystem;
class StatusEffectIcon;

// The status effects of somebody as rows of small pictures. A tap tells more.
class StatusEffectsControl : public engine::Component {
public:
    enum class StatusType { Player, Target, EventBuff };
    REFLECTED_MEMBER_ENUM(StatusType)

    engine::Signal<> ListUpdated;

    engine::Vec2 GetIconArea() const;  // how much room they take

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(StatusEffectsControl)

private:
    IStatusEffectSystem& System() const;
    void RefreshStatusEffect();
    void ShowStatusEffectDescription(const StatusEffectIcon& icon) const;

    StatusType _statusType = StatusType::Player;
    engine::Ref<StatusEffectIcon> _statusEffectBase;
    int _countPerLine = 6;
    ListObjectPool<StatusEffectIcon> _icons;
};
