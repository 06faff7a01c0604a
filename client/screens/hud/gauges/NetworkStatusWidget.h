#pragma once

#include <vector>

#include "core/SimpleTimer.h"
#include "engine/objects/SceneObject.h"

namespace engine::ui {
class Label;
class Sprite;
}

// How good the connection is, what time it is where the player sits, and how full his battery.
class NetworkStatusWidget : public engine::Component {
public:
    void OnFirstFrame() override { Refresh(); }
    void OnFrame() override;

    REFLECTED_COMPONENT(NetworkStatusWidget)

private:
    void Refresh();
    void ShowBattery();

    std::vector<engine::Ref<engine::ui::Sprite>> _wifiSprites;  // the weakest bar first
    engine::Ref<engine::ui::Label> _networkTypeLabel;
    engine::Ref<engine::ui::Label> _timeLabel;
    engine::Ref<engine::SceneObject> _batteryContainer;
    engine::Ref<engine::ui::Sprite> _batteryBorder;
    engine::Ref<engine::ui::Sprite> _batteryUpper;
    engine::Ref<engine::ui::Sprite> _chargeSprite;
    SimpleTimer _nextRefresh{2};
};
