#pragma once

#include <string>

#include "core/Point2.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class Widget;
}

namespace Logic::Map {

enum class IndicatorType {
    Invalid = -1,
    Death,
    Returning,
    LocalPlayer,
    Player,
    Artifact,
    MyHome,
    Dock,
    GuideDog,
    Pet,
    Warphole,
    POIBiocom,
    Animal,
    ClanFlag,
    Count
};
}

// A marker on the map. It stands on a tile or follows something in the world, and shows as long as nobody has a reason
// to hide it.
class MapIndicator : public engine::Component {
public:
    enum class HideFlag { Reveal = 1, Minimap = 2, Zoom = 4, Type = 8, EntityVisible = 16, Party = 32 };
    enum class Refresh { ClanInfoUpdated, PlayerClanChanged, LevelChanged, MapModeChanged };

    std::string Id;  // among those of its type
    Logic::Map::IndicatorType Type = Logic::Map::IndicatorType::Invalid;
    std::string Tooltip;           // shown at a tap; empty for none
    bool CheckReveal = false;      // only while the player is near
    bool StickToBoundary = false;  // one that is far away stays at the edge of the map

    void SetTarget(engine::SceneObject* worldObject);
    void SetTarget(const Point2& tile);
    void ToggleHideFlag(HideFlag flag, bool hide);
    bool IsHidden() const { return _hideFlag != 0; }
    bool IsHiddenBy(HideFlag flag) const { return (_hideFlag & static_cast<int>(flag)) != 0; }

    engine::Vec2 GetTile() const;
    bool IsValid() const { return _target || (_tile.x >= 0 && _tile.y >= 0); }
    engine::ui::Widget* Widget() const;

    virtual float VisibleZoom() const {
        return 0;
    }                              // the world map shows it only when it is zoomed in farther; 0: always
    virtual void OnInitialized();  // it has come out of the reserve
    virtual void OnUpdate() {}
    virtual void OnRefresh(Refresh /*reason*/) {}

    REFLECTED_COMPONENT(MapIndicator)

private:
    int _hideFlag = 0;
    engine::Ref<engine::SceneObject> _target;
    Point2 _tile{-1, -1};
};
