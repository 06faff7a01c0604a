#pragma once

#include <optional>
#include <vector>

#include "engine/math/Vectors.h"
#include "progression/FatigueSystem.h"
#include "ui/UIBase.h"

namespace engine::ui {
class Sprite;
}

// The map around the player, on the HUD. A tap opens the world map.
class MinimapGroup : public UIBase {
public:
    void AttachMapContext();  // the world map gives it back when it closes
    static void OpenWorldMap();
    engine::SceneObject* GetTouchTransform() const { return _minimapTouchBox; }

    void OnFirstFrame() override;

    REFLECTED_COMPONENT(MinimapGroup)

private:
    engine::Ref<engine::SceneObject> _minimapTouchBox;
    engine::Ref<engine::SceneObject> _attachDock;
    engine::Ref<engine::SceneObject> _container;  // makes room for the to-do list
};

// Glows around the minimap while the player is tired, faster and wider when that is dangerous.
class MinimapFatigueWarningWidget : public engine::Component {
public:
    void OnCreate() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(MinimapFatigueWarningWidget)

private:
    void SetState(Logic::Fatigue::State state);

    engine::Ref<engine::ui::Sprite> _warningSprite;
    std::vector<engine::Vec3> _warningSpriteScales;  // how far the pulse goes, by the state
    float _warningAnimationRatio = 0.5f;             // of the pulse's duration, in danger
    float _defaultPeriod = 1;
    std::optional<Logic::Fatigue::State> _state;
};
