#pragma once

#include <string>
#include <string_view>

#include "engine/math/Vectors.h"
#include "engine/objects/Ref.h"
#include "guide/pointing/Parameter.h"

namespace engine {
class SceneObject;
}

namespace Logic::PlayGuide::ClickTarget {

// Knows a task of the interface: in which phase of it the player is, and what he has to tap there. This one points at a
// part of the interface by its path.
class Locator {
public:
    virtual ~Locator() = default;

    void Initialize(Parameters parameters);
    void Process();  // in every frame
    bool IsVisible() const;
    engine::Vec3 GetUIPosition() const;  // from the middle of the screen
    engine::Vec2 GetOffset() const { return {CurrentParameter.x, CurrentParameter.y}; }
    float Rotate() const { return CurrentParameter.rotate; }
    const std::string& CurrentPhase() const { return _currentPhase; }
    engine::SceneObject* TargetTransform() const { return _targetTransform; }

    // Where the hand is drawn: right above the target.
    int PanelDepth() const;
    int PanelLayer() const;

protected:
    static constexpr float AtButtons = 90;  // degrees of the hand that points at a button

    virtual void OnInitialized() {}
    virtual std::string_view SelectPhase() { return "current"; }
    virtual void UpdateTargetTransform();

    const Parameters& AllParameters() const { return _parameters; }
    const Parameter* ParameterOf(std::string_view phase) const { return _parameters.Find(phase); }
    void SetTargetTransform(engine::SceneObject* target) { _targetTransform = target; }
    void PointAt(engine::SceneObject* button);  // with the hand turned
    void Follow(const Locator& inner);          // points where that one does

    Parameter CurrentParameter;  // of the present phase

private:
    Parameters _parameters;
    std::string _currentPhase;
    float _nextVisibleTime = 0;  // game time
    engine::Ref<engine::SceneObject> _targetTransform;
};
}
