#pragma once

#include "engine/math/VectorTypes.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
class Sprite;
}
class VehicleAirBalloon;

// While the player flies: where he would land, whether he may, and how long the flight lasts.
class AirballoonHudControl : public engine::Component {
public:
    void Set(VehicleAirBalloon* target);  // null when he has landed

    void OnLateFrame() override;

    REFLECTED_COMPONENT(AirballoonHudControl)

private:
    void PlaceCrossHair();
    void ShowRemainingTime();

    engine::Ref<engine::ui::Sprite> _crossHair;
    engine::Color _normalColor{1, 1, 1, 0.09f};
    engine::Color _prohibitedColor{1, 0, 0, 0.19f};
    engine::Ref<engine::SceneObject> _timer;
    engine::Ref<engine::ui::Label> _remainTime;
    engine::Ref<VehicleAirBalloon> _target;
};
