#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "core/KSingleton.h"
#include "engine/events/Signal.h"
#include "engine/math/Vectors.h"
#include "shared/Battle.h"

namespace engine {
class Mesh;
}
struct InputCommandMessage;
class CharacterBehavior;

namespace UI::Combat {

// One side of a target, as a piece of the ring around it.
class DirectionArc : public engine::Component {
public:
    using DamageDirection = Shared::Battle::DamageDirection;

    void Init(DamageDirection direction);  // once
    DamageDirection Direction() const { return _direction; }

    bool IsSelected = false;
    void Refresh(float radius, const engine::Color& color);
    engine::Vec3 UIPosition() const;  // of its middle, from that of the screen

private:
    DamageDirection _direction = DamageDirection::Invalid;
    std::shared_ptr<engine::Mesh> _mesh;
    float _radius = 0;
};

// The ring on the ground around the player's target, for ways to fight that ask from which side to strike: he touches
// that side. The ring follows the target and turns with it.
class CombatPolicyUI : public KSingleton<CombatPolicyUI> {
public:
    using DamageDirection = Shared::Battle::DamageDirection;

    engine::Signal<DamageDirection> DirectionChanged;  // an arc was touched

    bool IsActivated() const { return _targetCharacter; }
    void SetDirectionEnable(bool use);
    engine::Vec3 ArcUIPosition(DamageDirection direction) const;  // where that side lies on the screen; zero for none
    void SetArcSelection(bool selected, std::optional<DamageDirection> direction = {});  // of all, without one

    void OnFirstFrame() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(CombatPolicyUI)

private:
    void OnChangeTarget();
    void OnPickObject(const InputCommandMessage& message);
    void RefreshArcSprite(DirectionArc& arc) const;
    void FollowTarget(float share);

    engine::Color _normalColor{1, 1, 1, 0.25f};
    engine::Color _selectedColor{1, 0.85f, 0.36f, 0.7f};
    float _circleRadiusFactor = 2.2f;  // of the ring, beside the target's own
    float _minCircleRadius = 140;
    float _maxCircleRadius = 420;
    float _selectedArcFactor = 1.12f;  // how far a selected arc stands out
    float _followTime = 0.15f;         // seconds that the ring lags behind
    float _deltaDistFactor = 0.08f;    // of the ring: so little he may move before it follows
    float _deltaAngle = 6;             // and so little turn, in degrees

    bool _useDirection = false;
    std::array<engine::Ref<DirectionArc>, 4> _arcs;
    engine::Ref<CharacterBehavior> _targetCharacter;
    float _circleRadius = 0;
    engine::Vec3 _previousTargetPos{0};
    float _previousTargetYaw = 0;
};
}
