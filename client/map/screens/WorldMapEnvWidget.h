#pragma once

#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
}

// What island this is: its sign, its name and kind, its climate, and how long it is going to last.
class WorldMapEnvWidget : public engine::Component {
public:
    void OnEnable() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(WorldMapEnvWidget)

private:
    void RefreshTime();

    engine::Ref<engine::SceneObject> _emblemParent;
    engine::Ref<engine::ui::Label> _levelLabel;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _biomeLabel;
    engine::Ref<engine::ui::Label> _islandLifeTimeLabel;
    float _timeLabelUpdateAt = 0;
};
