#pragma once

#include "engine/math/Vectors.h"
#include "shared/Battle.h"

namespace engine {
class SceneObject;
}

// What the components that move bones after the motion ask of the character on their object.
class IPosedBody {
public:
    virtual ~IPosedBody() = default;

    virtual bool IsAlive() const = 0;
    virtual bool WillBeRendered() const = 0;
    virtual bool IsLookAtAvailable() const = 0;  // it stands or goes, and does nothing else with its head
    virtual engine::Vec3 CurrentPosition() const = 0;
    virtual engine::Vec3 InteractionPosition() = 0;  // of what others aim at
    virtual engine::SceneObject* GetBodyPartTransform(Shared::Battle::BodyPart part, bool allowNull) = 0;
};

// Whether bones are worth moving: the character is in view, and near enough to the local player for it to be noticed.
bool IsPoseNoticed(const IPosedBody& body, float cullDistance);
