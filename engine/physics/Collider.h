#pragma once

#include "engine/math/Bounds.h"
#include "engine/math/Vectors.h"
#include "engine/objects/Component.h"

namespace engine {

// A shape that rays and other queries meet. It follows its object; queries filter by the object's layer.
// A trigger stops nothing: components on its object learn when a solid collider enters, stays and leaves.
class Collider : public Component {
public:
    bool IsTrigger = false;

    engine::Bounds WorldBounds() const;

    void OnEnable() override;
    void OnDisable() override;

    // Call it after changing the shape's size or centre while it is active.
    void ShapeChanged();

    REFLECTED_COMPONENT(Collider)
};

class BoxCollider : public Collider {
public:
    Vec3 Center{0};
    Vec3 Size{1};
    REFLECTED_COMPONENT(BoxCollider)
};

// Stands along the object's y axis; its height includes both ends.
class CapsuleCollider : public Collider {
public:
    Vec3 Center{0};
    float Radius = 0.5f;
    float Height = 2;
    REFLECTED_COMPONENT(CapsuleCollider)
};
}
