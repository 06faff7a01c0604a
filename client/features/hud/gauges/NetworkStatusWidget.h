#pragma once

#include <vector>

#include "core/SimpleTimer.h"
#include "engine/objects/SceneObject.h"

namespace engine::ui {
class Label;
class Sprite;
}

// How good the connection is, and what time it is where the player sits.
class NetworkStatusWidget : public engine::Component {
public:
    void OnFirstFrame() override { Refresh(); }
    void OnFrame() override;

    REFLECTED_COMPONENT(NetworkStatusWidget)

private:
    void Refresh();

    std::vector<engine::Ref<engine::ui::Sprite>> _wifiSprites;  // the weakest bar first
    engine::Ref<engine::ui::Label> _networkTypeLabel;
    engine::Ref<engine::ui::Label> _timeLabel;
    SimpleTimer _nextRefresh{2};
};
