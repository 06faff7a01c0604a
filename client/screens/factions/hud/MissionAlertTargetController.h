#pragma once

#include <string>
#include <vector>

#include "engine/math/Vectors.h"
#include "factions/FactionSystem.h"
#include "player/EntityRef.h"

namespace engine::ui {
class Sprite;
}
class Artifact;
class MapIndicator;

namespace UI {

// A sign over the building where missions go on, also on the map: yellow when that is the place to go, white while the
// player has something to do elsewhere.
class MissionAlertTargetWidget : public engine::Component {
public:
    using MissionState = FactionSystem::MissionState;

    void Set(MissionState state);
    void Meet(Artifact& building);                // it may be the one
    void Release(const MapIndicator& indicator);  // it marks something else from now on
    void UpdateIndicator();
    void UpdatePosition();

    REFLECTED_COMPONENT(MissionAlertTargetWidget)

private:
    void Refresh();

    engine::Ref<engine::SceneObject> _body;
    engine::Ref<engine::ui::Sprite> _icon;      // for the place to go
    engine::Ref<engine::ui::Sprite> _idleIcon;  // for later
    engine::Ref<engine::ui::Sprite> _border;
    engine::Ref<engine::ui::Sprite> _arrow;
    std::string _component;        // such buildings have it
    engine::Vec3 _offset{0};       // in the scene
    MissionState _currentState{};  // Disabled
    EntityRef<Artifact> _building;
    engine::Ref<MapIndicator> _indicator;
};

// Leads to the radio, where missions are given out, and to the store that takes what they ask for.
class MissionAlertTargetController : public engine::Component {
public:
    enum class Type { RadioStation, Delivery };

    void OnFirstFrame() override;
    void OnLateFrame() override;

    REFLECTED_COMPONENT(MissionAlertTargetController)

private:
    MissionAlertTargetWidget& GetWidget(Type type) const { return *_widgets.at(static_cast<std::size_t>(type)); }
    void OnFactionsUpdated();

    std::vector<engine::Ref<MissionAlertTargetWidget>> _widgets;  // by type
};
}
