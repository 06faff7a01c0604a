#pragma once

#include "engine/objects/Component.h"

namespace engine::ui {
class Label;
class Sprite;
}

// What island this is: its sign, its name and kind, its climate, and how long it is going to last. A tap opens it
// and closes it again.
class WorldMapEnvWidget : public engine::Component {
public:
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override;

    REFLECTED_COMPONENT(WorldMapEnvWidget)

private:
    void RefreshTime();
    void Extend(bool isExtended);

    engine::Ref<engine::SceneObject> _emblemParent;
    engine::Ref<engine::ui::Label> _levelLabel;
    engine::Ref<engine::ui::Label> _nameLabel;
    engine::Ref<engine::ui::Label> _biomeLabel;
    engine::Ref<engine::ui::Label> _islandLifeTimeLabel;
    engine::Ref<engine::SceneObject> _extendWidget;  // shown only while the panel is open
    engine::Ref<engine::SceneObject> _openerWidget;
    engine::Ref<engine::ui::Sprite> _openerSprite;
    float _timeLabelUpdateAt = 0;
    bool _isExtendView = true;
    int _fullHeight = 0;
};
