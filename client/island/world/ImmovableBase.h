#pragma once

#include <cstdint>
#include <string>

#include "core/Point2.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

// A thing that stands on a tile and stays there: a building, a tree, a rock.
class ImmovableBase : public engine::Component {
public:
    static constexpr float DefaultInteractionDistance = 100;

    std::string EntityId;  // empty until the server has a reason to name it
    std::uint16_t EntityType = 0;
    Point2 WorldTile;

    void SetEntity(std::string entityId, std::uint16_t entityType, const Point2& worldTile);
    void UpdateEntityId(std::string entityId);

    // Places in the scene: the middle of its tile, and where whoever deals with it reaches to.
    virtual engine::Vec3 Center() const;
    virtual engine::Vec3 InteractionPosition();
    virtual float InteractionDistance() const { return DefaultInteractionDistance; }
    engine::SceneObject* InteractionTransform();  // a place that its model names for that, or null

    virtual engine::Color GetDefaultColor() const { return {}; }
    virtual void SetColor(const engine::Color&) {}
    virtual void Selected(bool selected);  // it glimmers while it is the marked target
    virtual std::string GetName() const;

    // For a building: it stands on a tile now, or no longer, and how it lifts that tile out of the water.
    virtual void OnAttached() {}
    virtual void OnDetached() {}
    virtual void OverrideDepth(float& floor, float& /*d00*/, float& /*d10*/, float& /*d01*/, float& /*d11*/) const {
        floor = 0;
    }

    REFLECTED_COMPONENT(ImmovableBase)

protected:
    virtual void OnSetEntity() {}
    virtual void OnUpdateEntityId() {}

    static float DistanceFromCollider(const engine::SceneObject& object);

private:
    engine::Routine Glimmer();

    bool _selected = false;
    bool _hasInteractionTransform = false;  // it has been looked up
    engine::Ref<engine::SceneObject> _interactionTransform;
};
