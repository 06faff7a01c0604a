#pragma once

#include <string>

#include "core/Point2.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine::ui {
class Sprite;
}
class PlayerBehavior;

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
    ClanFlag
};
}

// A marker on the map. It stands on a tile or follows something in the world, and shows as long as nobody has a reason
// to hide it.
class MapIndicator : public engine::Component {
public:
    enum HideFlag { Reveal = 1, Minimap = 2, EntityVisible = 16 };

    std::string Id;  // among those of its type
    Logic::Map::IndicatorType Type = Logic::Map::IndicatorType::Invalid;
    bool CheckReveal = false;  // only while the player is near

    void SetTarget(engine::SceneObject* worldObject);
    void SetTarget(const Point2& tile);
    void ToggleHideFlag(HideFlag flag, bool hide);
    bool IsHidden() const { return _hideFlag != 0; }

    engine::Vec2 GetTile() const;
    bool IsValid() const { return _target || (_tile.x >= 0 && _tile.y >= 0); }

    virtual void OnInitialized();  // it has come out of the reserve

    REFLECTED_COMPONENT(MapIndicator)

protected:
    void SetSprite(const std::string& icon, const engine::Color& color, int size, int depth);

private:
    engine::Ref<engine::ui::Sprite> _sprite;
    int _hideFlag = 0;
    engine::Ref<engine::SceneObject> _target;
    Point2 _tile{-1, -1};
};

class MapIconIndicator : public MapIndicator {
public:
    void SetIcon(const std::string& icon, const engine::Color& color, int size, int depth) {
        SetSprite(icon, color, size, depth);
    }

    REFLECTED_COMPONENT(MapIconIndicator)
};

class MapPlayerIndicator : public MapIndicator {
public:
    void SetPlayer(PlayerBehavior* player);

    void OnInitialized() override;

    REFLECTED_COMPONENT(MapPlayerIndicator)

private:
    engine::Ref<PlayerBehavior> _player;
};
