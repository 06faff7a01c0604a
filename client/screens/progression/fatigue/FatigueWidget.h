#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Widget.h"
#include "uikit/ListObjectPool.h"

namespace engine::ui {
class Label;
class Sprite;
}
namespace Logic {
struct FatigueVelocity;
}
namespace StatusEffectData {
class StatusEffect;
}
class KScrollView;

// A status effect that makes something tire the player more, or less.
class FatigueMomentumReason : public engine::ui::Widget {
public:
    void Set(std::string_view text, std::string_view iconSprite);

    REFLECTED_COMPONENT(FatigueMomentumReason)

private:
    engine::Ref<engine::ui::Label> _textLabel;
    engine::Ref<engine::ui::Sprite> _iconSprite;
};

// One thing that tires the player or lets him rest: how fast, and what changes that.
class FatigueMomentum : public engine::ui::Widget {
public:
    struct FatigueReasonStruct {
        std::string Name;
        std::string Icon;
        float Velocity = 0;  // a share of the usual
    };

    void Set(std::string_view title, std::string_view icon, float velocity,
             const std::vector<FatigueReasonStruct>& reasons = {});
    void Set(const Logic::FatigueVelocity& fatigueVelocity);
    void Set(const StatusEffectData::StatusEffect& effect);

    REFLECTED_COMPONENT(FatigueMomentum)

private:
    engine::Ref<engine::ui::Sprite> _fatigueIcon;
    engine::Ref<engine::ui::Label> _fatigueLabel;
    engine::Ref<engine::ui::Label> _fatigueVelocity;
    engine::Ref<engine::ui::Sprite> _velocitySign;
    engine::Ref<FatigueMomentumReason> _fatigueReasonItem;  // the pattern

    ListObjectPool<FatigueMomentumReason> _fatigueReasons;
    int _ownHeight = 0;
};

// Why the player tires, and how fast: the whole, then each cause.
class FatigueWidget : public engine::Component {
public:
    void OnEnable() override;
    void OnDisable() override;

    REFLECTED_COMPONENT(FatigueWidget)

private:
    void OnUpdateFatigue();

    engine::Ref<engine::ui::Label> _totalVelocity;
    engine::Ref<engine::ui::Sprite> _velocitySign;
    engine::Ref<KScrollView> _fatigueMomentums;
    engine::Ref<engine::SceneObject> _noData;
};
