#pragma once

#include <vector>

#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "engine/objects/SceneObject.h"

namespace engine::ui {
class Sprite;
}
class IStatusEffectSystem;
class StatusEffectIcon;

// The status effects of somebody as rows of small pictures. A tap tells more.
class StatusEffectsControl : public engine::Component {
public:
    enum class StatusType { Player, Target, EventBuff };
    REFLECTED_MEMBER_ENUM(StatusType)
    enum class Direction { Left, Right };
    REFLECTED_MEMBER_ENUM(Direction)

    engine::Signal<> ListUpdated;

    engine::Vec2 GetIconArea() const;  // how much room they take

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(StatusEffectsControl)

protected:
    using Icons = std::vector<StatusEffectIcon*>;
    const Icons& StatusEffectIcons() const { return _statusEffectIcons; }
    const StatusEffectIcon& StatusEffectBase() const;
    int CountPerLine() const { return _countPerLine; }
    virtual void RefreshStatusEffect(bool instant);

private:
    IStatusEffectSystem& System() const;
    engine::Vec3 GetSlotPosition(int index) const;
    StatusEffectIcon& TakeIcon();
    void Release(StatusEffectIcon& icon);
    void OnFadeEffectFinished(StatusEffectIcon& icon);
    void ShowStatusEffectDescription(StatusEffectIcon& icon);
    void StatusEffectDescriptionEnded();

    StatusType _statusType = StatusType::Player;
    engine::Ref<StatusEffectIcon> _statusEffectBase;
    int _countPerLine = 6;
    float _alertRemainTime = 30;  // seconds before its end in which an effect blinks
    Direction _positionDirection = Direction::Right;
    float _zoomScale = 1.4f;              // of the one that is explained
    bool _alwaysShowDescription = false;  // new ones explain themselves

    Icons _statusEffectIcons;  // those that leave, too
    Icons _statusEffectPool;
    engine::Ref<StatusEffectIcon> _selectedIcon;
    engine::Ref<engine::SceneObject> _target;  // whose effects are shown
};

// A row with an arrow at its end that folds it away.
class FoldingStatusEffectsControl : public StatusEffectsControl {
public:
    void OnFirstFrame() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(FoldingStatusEffectsControl)

protected:
    void RefreshStatusEffect(bool instant) override;

private:
    void SetFold(bool fold);
    float GetArrowPosition() const;

    engine::Ref<engine::ui::Sprite> _arrowSprite;
    float _arrowSpeed = 0.7f;  // seconds over a whole row
    bool _folded = false;
    float _unfolded = 1;  // how far, from 0 to 1
    float _foldTime = 0;
};
